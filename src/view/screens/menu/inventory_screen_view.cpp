#include "view/screens/menu/inventory_screen_view.h"
#include "engine/scene/template.h"
#include "engine/ui/canvas.h"
#include "engine/ui/grid.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/meta/meta_data.h"
#include "logic/shop/card_sale.h"
#include "view/core/audio_manager.h"
#include "view/screens/built_screens.h"

namespace View {

static const Engine::Layouts::For<InventoryScreenLayout> layoutOfCards("Menus/Inventory/CardsScreen");
static const Engine::Components::Known<InventoryGroupLayout> inventoryGroupLayout("InventoryGroupLayout");
static const BuiltScreen builtCardInventory(Logic::FrontEndScreenType::CardInventory, Pair<Logic::InventoryScreenPresenter, InventoryScreenView>);

static Ref<Logic::CardsDataModel> cards() { return Logic::Saved<Logic::CardsDataModel>(); }

/// Leaves only the cards of a new player, because earlier samples may have added others.
static void removeCollectedCards() { cards()->OwnedCards = Logic::CardsDataModel().OwnedCards; }
/// Gives the player only the starter cards and every `step`-th other card, with different numbers of copies.
static void collect(std::uint32_t step) {
    removeCollectedCards();
    const auto& known = Logic::MetaData::Instance->CardCharacterData;
    for (std::uint32_t id = 1; id < Logic::CardsDataModel::EventBatter; id += step)
        if (known.Has(id) && known.At(id)->CardRarity != Logic::CardRarity::Starter) cards()->AddCards(id, static_cast<int>(id % 5) * 4 + 1);
    Logic::Saved<Logic::WalletDataModel>()->Consumables.At(Logic::ConsumableType::SoftCurrency).Value = 12450;
}
static const Sample someCards(Logic::FrontEndScreenType::CardInventory, "", [] { collect(2); });
static const Sample allCards(Logic::FrontEndScreenType::CardInventory, "all", [] { collect(1); });
static const Sample oneCard(Logic::FrontEndScreenType::CardInventory, "card", [] { collect(2); }, {"CardsScreen/Cards/Content/Team/Card1/Card"});
/// A sample that compares a swing bowler's card with the card "Hamza" in the deck. Some swing bowlers are better than Hamza, others are worse.
static Sample besideHamza(const std::string& state, std::uint32_t step, const std::string& card) {
    const auto prepare = [step] {
        constexpr std::uint32_t Beginner = 43, Hamza = 45;
        collect(step);
        cards()->PutCardInDeck(Logic::CardType::CardCharacter, Hamza, Beginner);
    };
    return {Logic::FrontEndScreenType::CardInventory, state, prepare, {"CardsScreen/Cards/Content/" + card + "/Card"}};
}
static const Sample isBetter = besideHamza("better", 1, "Group1/Card4"), isWorse = besideHamza("worse", 1, "Group1/Card3"),
                    isNotOwned = besideHamza("not_owned", 2, "Group1/Card3");
static const Sample newcomersCards(Logic::FrontEndScreenType::CardInventory, "newcomer", removeCollectedCards);

// ---- set-up

/// Returns the categories in the order of the screen, from top to bottom.
static std::vector<Ref<Logic::CardCharacterCategoryData>> categories() {
    auto all = Logic::MetaData::Instance->AllCardCharacterCategoryData;
    std::ranges::stable_sort(all, {}, &Logic::CardCharacterCategoryData::SortOrder);
    return all;
}

void InventoryScreenView::PostLoad() {
    SectionScreenView::PostLoad();
    const auto& parts = layout<InventoryScreenLayout>();
    for (const auto& place : *parts.PlayerBowlerDeckCardParents) _deck.push_back(makeCard(place, &InventoryScreenView::onDeckCardClicked));

    const auto all = categories();
    for (std::size_t i = 0; i < std::min(all.size(), parts.Groups->size()); ++i) makeGroup(*parts.Groups->at(i), all[i]->ID);

    _detail = AddDependant(Tech::New<CardDetailPopupView>(*this, parts.Detail.Get()));
    On(_detail->CardUpdated, [this] {
        AudioManager::PlayInSection(AudioKey::ui_card_upgrade_01);
        update();
    });
    On(_detail->CardPutInDeck, [this] {
        AudioManager::PlayInSection(AudioKey::ui_card_buy_01);
        update();
        if (cards()->GetNumberOfCardsThatAreNew() > 0) scrollToCardToShow(); // scrolls to the next new card, which may be outside the visible part
    });
    On(_detail->PopupClosed, [this] {
        AudioManager::PlayInSection(AudioKey::ui_button_back_01);
        PopupSetActive.Raise(false);
    });
}

void InventoryScreenView::makeGroup(InventoryGroupLayout& group, std::uint32_t category) {
    std::vector<Ref<Logic::CardCharacter>> own;
    for (const auto& card : Logic::MetaData::Instance->AllCardCharacterData)
        if (card->ID != Logic::CardsDataModel::EventBatter && static_cast<std::uint32_t>(card->CardCategory) == category) own.push_back(card);
    std::ranges::stable_sort(own, {}, &Logic::CardCharacter::CardUnlockLevel);
    // cards in categories with more than six have a larger minimum width, because the names on many small cards would be hard to read
    if (own.size() > 6) group.Object().Get<Engine::Grid>()->SetCellSize({240, 366});
    auto places = *group.cards;
    while (places.size() < own.size()) {
        places.push_back(places.front().Clone(group.Object()));
        places.back().SetName("Card" + std::to_string(places.size()));
    }
    group.cards = places; // the robot finds the cards in this list
    for (std::size_t i = 0; i < own.size(); ++i) _collection.emplace_back(own[i]->ID, makeCard(places[i], &InventoryScreenView::onCardClicked));
}

Ref<BaseCardView> InventoryScreenView::makeCard(const Engine::SceneObject& place, void (InventoryScreenView::*clicked)(std::uint32_t)) {
    const auto card = AddDependant(Tech::New<BaseCardView>(*this, place));
    On(card->OnCardSelected, [this, clicked](const BaseCardView& chosen) { (this->*clicked)(chosen.CardID); });
    return card;
}

void InventoryScreenView::EnteredScreen() {
    SectionScreenView::EnteredScreen();
    _detail->SetActive(false); // the screen's `SetActive` has just shown all its physicals, including the pop-up
    const auto all = categories();
    const auto& groups = *layout<InventoryScreenLayout>().Groups;
    for (std::size_t i = 0; i < std::min(all.size(), groups.size()); ++i) { // sets the texts again, because the language may have changed
        groups[i]->groupNameText->SetValue(all[i]->Name());
        groups[i]->tipText->SetValue(all[i]->TipText());
    }
    update();
    scrollToCardToShow();
}

// ---- updates

/// Scrolls to the card that the player probably looks for. If there is none, shows the top of the list, with the deck.
void InventoryScreenView::scrollToCardToShow() {
    if (const auto card = cardToShow()) scrollTo(card->SceneObject);
    else layout<InventoryScreenLayout>().List->SetScrollPosition({0, 1});
}

/// Returns the first new card, because the tab's badge counts new and upgradable cards. If there is none, and no card of the deck can be upgraded,
/// returns the first card that can be upgraded.
Ref<BaseCardView> InventoryScreenView::cardToShow() const {
    const auto find = [this](const auto& isWanted) -> Ref<BaseCardView> {
        for (const auto& [id, view] : _collection)
            if (const auto* owned = cards()->OwnedCards.Find(id); owned && isWanted(*owned)) return view;
        return nullptr;
    };
    const auto canLevelUp = [](const Ref<Logic::InventoryCardData>& card) { return card->CanCardLevelUp(); };
    if (auto card = find([](const Ref<Logic::InventoryCardData>& card) { return card->IsNewCard; })) return card;
    return std::ranges::any_of(cards()->GetCharacterCardDeck(), canLevelUp) ? nullptr : find(canLevelUp);
}

void InventoryScreenView::scrollTo(const Engine::SceneObject& card) {
    const auto list = layout<InventoryScreenLayout>().List.Get();
    Engine::Canvas::Outermost(list->Object())->Arrange(); // calculates the positions of the rows, which are used below
    const auto content = list->Content();
    const float seen = list->Place().Size().Y, hidden = Engine::Rect::Of(content).Size().Y - seen;
    if (hidden <= 0) return;
    constexpr float Badge = 16; // in canvas units: how far a card's lock or level badge extends above the card, at most
    const auto edges = [](const Engine::SceneObject& one) {
        const auto corners = Engine::Rect::Of(one).Corners();
        const float at = one.Parent().LocalPosition().Y + one.LocalPosition().Y;
        return std::pair(-at - corners.Max.Y, -at - corners.Min.Y);
    };
    float end = edges(card).second;
    const auto others = card.Parent().Children();
    // If the group has another row below, the list fades out at its lower end, where the card's progress bar would be. `+ 1`: for rounding errors.
    if (std::ranges::any_of(others, [&](const auto& other) { return edges(other).second > end + 1; })) end += Engine::ScrollArea::FadedHeight;
    float start = hidden; // chosen so that no row is cut off at the top
    for (const auto& group : content.Children())
        for (const auto& other : group.Children())
            if (const float top = edges(other).first; top >= end - seen) start = std::min(start, top);
    list->SetScrollPosition({0, 1 - std::clamp((start - Badge) / hidden, 0.f, 1.f)});
}

static void showOwned(BaseCardView& view, const Logic::InventoryCardData& card) {
    view.SetupCard(card);
    view.CheckNewCardIndicator(card);
}

void InventoryScreenView::update() {
    _onSale.clear();
    for (const auto& sale : Logic::CardSale::OfToday()) _onSale.insert(sale.Card->ID);
    const auto deck = cards()->GetCharacterCardDeck();
    for (std::size_t i = 0; i < std::min(deck.size(), _deck.size()); ++i) {
        showOwned(*_deck[i], *deck[i]);
        _deck[i]->ActivateSelectedState(false);
        _deck[i]->Layout().CardOnSaleObject->SetActive(_onSale.contains(deck[i]->CardID));
    }
    for (const auto& [id, view] : _collection) {
        const auto* owned = cards()->OwnedCards.Find(id);
        if (owned) {
            showOwned(*view, **owned);
        } else {
            view->SetupCard(id, 0, false);
            view->Layout().CardLevelObject->SetActive(false);
            view->Layout().CardJustEarnedObject->SetActive(false); // still shown if the card was new in another save
        }
        view->ActivateSelectedState(owned && (*owned)->IsInDeck);
        view->SetMaterial(owned ? nullptr : layout<InventoryScreenLayout>().GreyscaleTintMaterial.Get());
        view->Layout()._CardCountFillBar->Object().SetActive(owned != nullptr);
        view->Layout().CardOnSaleObject->SetActive(_onSale.contains(id));
    }
}

// ---- touches

void InventoryScreenView::onCardClicked(std::uint32_t cardID) {
    const auto* owned = cards()->OwnedCards.Find(cardID);
    if (owned && (*owned)->IsInDeck) onDeckCardClicked(cardID);
    else compare(cardID);
    if (!owned || !(*owned)->IsNewCard) return;
    cards()->NewCardSeen(cardID);
    for (const auto& [id, view] : _collection)
        if (id == cardID) view->CheckNewCardIndicator(**owned); // `update` would be too slow in the frame that opens the card's details
}

void InventoryScreenView::onDeckCardClicked(std::uint32_t cardID) {
    _detail->SetupCard(*cards()->OwnedCards.At(cardID), _onSale.contains(cardID));
    PopupSetActive.Raise(true);
}

/// Compares the card with the card of the same category in the deck.
void InventoryScreenView::compare(std::uint32_t cardID) {
    const auto category = Logic::MetaData::Instance->CardCharacterData.At(cardID)->CardCategory;
    const auto deck = cards()->GetCharacterCardDeck();
    const auto rival = std::ranges::find_if(deck, [category](const auto& card) { return card->CardData().CardCategory == category; });
    if (rival == deck.end()) return;
    const auto* owned = cards()->OwnedCards.Find(cardID);
    _detail->SetupCard(owned ? **owned : Logic::InventoryCardData(cardID), owned != nullptr, **rival, _onSale);
    PopupSetActive.Raise(true);
}

void InventoryScreenView::OnCollectedCardClicked(std::uint32_t cardID) { compare(cardID); }

void InventoryScreenView::ResetPopups() { _detail->GoBack(); }

}
