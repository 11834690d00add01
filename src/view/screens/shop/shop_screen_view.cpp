#include "view/screens/shop/shop_screen_view.h"
#include "engine/core/clock.h"
#include "engine/scene/template.h"
#include "engine/ui/canvas.h"
#include "engine/ui/pointer_area.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/meta/meta_data.h"
#include "logic/shop/coin_sale.h"
#include "logic/shop/purchase_manager.h"
#include "tech/general/time_format_utility.h"
#include "view/core/audio_manager.h"
#include "view/screens/built_screens.h"
#include "view/screens/shop/shop_campaign_image_handler.h"

namespace View {

using Logic::Globals;

static const Engine::Layouts::For<ShopScreenLayout> layoutOfShop("Menus/ShopScreen");
static const Engine::Components::Known<ShopPanelLayout> shopPanel("ShopPanelLayout");
static const BuiltScreen builtShop(Logic::FrontEndScreenType::Shop, Pair<Logic::ShopScreenPresenter, ShopScreenView>);

// ---- samples

static void prepareShop(int coins, int gems) {
    auto& wallet = Logic::Saved<Logic::WalletDataModel>()->Consumables;
    wallet.At(Logic::ConsumableType::SoftCurrency).Value = coins;
    wallet.At(Logic::ConsumableType::HardCurrency).Value = gems;
    Logic::Saved<Logic::StadiumsDataModel>()->HighestStadiumOrderUnlocked = 3;
    wallet.At(Logic::ConsumableType::Trophies).Value = 800;
    // A time in the past makes the shop choose new cards, which fit the progress set above.
    Logic::Saved<Logic::ShopDataModel>()->ResetTime = Engine::Clock::LocalNow() - Engine::TimeSpan::FromSeconds(1);
}
static void openOn(Logic::ShopItemType type) {
    prepareShop(12450, 3240);
    Globals::ScreenModels->GetDataModel<Logic::ShopScreenModel>()->GotoShopItems(type);
}
static const Sample usualShop(Logic::FrontEndScreenType::Shop, "", [] { prepareShop(12450, 340); });
static const Sample atCoins(Logic::FrontEndScreenType::Shop, "coins", [] { openOn(Logic::ShopItemType::SoftCurrency); });
static const Sample atBags(Logic::FrontEndScreenType::Shop, "bags", [] { openOn(Logic::ShopItemType::Bags); });
static const Sample withoutCoins(Logic::FrontEndScreenType::Shop, "late", [] {
    openOn(Logic::ShopItemType::SoftCurrency);
    Logic::Saved<Logic::StadiumsDataModel>()->HighestStadiumOrderUnlocked = 10; // coins are sold only at the first stadiums
});
static const Sample completeShop(Logic::FrontEndScreenType::Shop, "complete", [] {
    openOn(Logic::ShopItemType::Cards);
    for (const auto& card : Logic::MetaData::Instance->AllCardCharacterUpgradesData) {
        Logic::Saved<Logic::CardsDataModel>()->AddCards(card->ID, 1);
        Logic::Saved<Logic::CardsDataModel>()->OwnedCards.At(card->ID)->CardLevel = 10;
    }
});
static const Sample shopAfterStadium(Logic::FrontEndScreenType::Shop, "reward", [] {
    prepareShop(12450, 30);
    Logic::Saved<Logic::ShopDataModel>()->AddRewardedOfferBundle(*Logic::MetaData::Instance->AllRewardOrders.front());
});

// ---- set-up

void ShopScreenView::CreatePhysicals() {
    SectionScreenView::CreatePhysicals();
    _masterSoftCurrencyItemView = Tech::New<ShopItemView>(*this, ShopUIKey::CurrencyItemSoft);
    _masterHardCurrencyItemView = Tech::New<ShopItemView>(*this, ShopUIKey::CurrencyItemHard);
    _masterGachaItemView = Tech::New<ShopItemView>(*this, ShopUIKey::CurrencyItemBox);
    _masterCardItemView = Tech::New<ShopItemView>(*this, ShopUIKey::CurrencyItemCard);
}

void ShopScreenView::PostLoad() {
    SectionScreenView::PostLoad();
    makeItems();
    makeOffers();
    makeCardDetail();
    listenToTabs();
    const auto refreshIfSeen = [this] {
        if (Physical->SceneObject.IsActiveInScene()) refresh();
    };
    On(Logic::ConsumableManager::ConsumablesChanged, refreshIfSeen);
    On(Globals::PurchaseManager->Initialised, refreshIfSeen); // the prices are known now
    On(Globals::PurchaseManager->PurchaseProcessed, [this](const Logic::ProductData&, bool isCompleted, const std::string&, const std::string&) {
        if (isCompleted) layout<ShopScreenLayout>().PurchaseDisablesAds->SetActive(false);
    });
}

void ShopScreenView::makeOffers() {
    auto& parts = layout<ShopScreenLayout>();
    _bundles = AddDependant(Tech::New<BundleItemView>(*this, *parts.Bundle));
    const auto tile = parts.Bundle->Offer.Get();
    On(_bundles->OnPurchaseButtonPressed, [tile](const Logic::BundleData& offer) {
        if (!AcceptTap(tile)) return;
        AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
        Logic::Offers::Buy(offer, "FromStore");
    });
    On(tile.Get<Engine::PointerArea>()->On(Engine::PointerKind::Click), [this] { _bundles->AttemptToPurchase(); });
    On(_bundles->OnCardInfoButtonPressed, [this](const auto& card) { cardItemClicked(card, BowlerCardBuyView::ForInformation); });
    On(_bundles->Ended, [this] { updateBundles(); });
    On(Model->OnAddBundle, [this] { updateBundles(); });
}

void ShopScreenView::makeCardDetail() {
    _bowlerCardDetailView = AddDependant(Tech::New<BowlerCardBuyView>(*this, layout<ShopScreenLayout>().CardDetail.Get()));
    On(_bowlerCardDetailView->CardPurchased, [this] {
        updateCards();
        updateBundles(); // the player may now have too many copies for an offer with the same card
    });
    On(_bowlerCardDetailView->OnCloseButtonPressed, [this] { Section->SetBottomNavigationBarActive(true); });
}

void ShopScreenView::listenToTabs() {
    for (const auto& [button, type] : tabs())
        On(button->Clicked, [this, type = type] {
            AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
            Model->GotoShopItems(type);
        });
    On(Model->OnGotoShopItems, [this](ShopItemType type) {
        if (!Physical->SceneObject.IsActiveInScene()) return; // the shop isn't open yet: it will open at this tab
        Model->CancelFirstEntry();
        _bowlerCardDetailView->CloseView();
        scrollTo(type, 0.2f);
    });
}

void ShopScreenView::makeItems() {
    const auto& parts = layout<ShopScreenLayout>();
    const auto& tables = *Logic::MetaData::Instance;
    const auto add = [this]<class T>(Ref<T> item) {
        _items.push_back(item);
        return AddDependant(item);
    };
    for (const auto& row : tables.AllSoftCurrency)
        add(Tech::New<SoftCurrencyItemPresenter>(*_masterSoftCurrencyItemView, parts.SoftCurrencyPanel->Content.Get(), row));
    for (const auto& row : tables.AllHardCurrency)
        add(Tech::New<HardCurrencyItemPresenter>(*_masterHardCurrencyItemView, parts.HardCurrencyPanel->Content.Get(), row));
    std::set<Logic::BoxTypes> bags; // the types that already have an item; the table has a row for each type and stadium
    for (const auto& row : tables.AllBoxCurrency)
        if (row->IsActive && bags.insert(row->Type).second)
            add(Tech::New<GachaItemPresenter>(*_masterGachaItemView, parts.BagsPanel->Content.Get(), row->Type));

    const auto addCard = [&](const ShopPanelLayout& shelf, int index) {
        const auto card = add(Tech::New<CardShopItemPresenter>(*_masterCardItemView, shelf.Content.Get(), index));
        On(card->PurchaseButtonClicked, &ShopScreenView::cardItemClicked);
        return card;
    };
    constexpr int EventsCard = Logic::ShopDataModel::LimitedAttemptTally; // the lower indices belong to today's cards
    for (int i = 0; i < EventsCard; ++i) _cardShopItemPresenters.push_back(addCard(*parts.CardsPanel, i));
    _limitedAttemptCardItemPresenter = addCard(*parts.LimitedAttemptPanel, EventsCard);
}

// ---- entering and leaving

void ShopScreenView::EnteredScreen() {
    SectionScreenView::EnteredScreen();
    // A request to open the shop at a tab is valid for one visit only.
    const bool isAsked = std::exchange(Model->DoShopItemTypeEntry, false);
    const auto asked = isAsked ? Model->EntryShopItemType : ShopItemType::Bundles;
    _bowlerCardDetailView->SetActive(false); // the activation of the screen has shown it
    updateCards();
    updateBundles();
    _bundles->Show(_bundles->Offers(), Model->GoToBundleShopIndex);
    refresh();
    const auto& rules = *Logic::MetaData::Instance->AdvertisingConstantData;
    layout<ShopScreenLayout>().PurchaseDisablesAds->SetActive(rules.PurchaseDisablesAdsText &&
                                                              !Logic::Saved<Logic::ShopDataModel>()->HasMadePurchaseThatDisablesAds);
    Section->UpdateBottomNavigationSelected(Logic::FrontEndScreenType::Shop);
    noteShopSeen();
    scrollTo(asked, 0);
    Update(); // shows the timers and the selected tab already in the first frame
}

void ShopScreenView::ExitedScreen() {
    SectionScreenView::ExitedScreen();
    _bowlerCardDetailView->CloseView();
    noteShopSeen(); // the cards may have changed while the shop was open
}

void ShopScreenView::noteShopSeen() {
    if (std::exchange(Logic::Saved<Logic::ShopDataModel>()->HasShopReset, false)) Globals::RemotePlayerData->SaveAsync();
}

void ShopScreenView::Update() {
    SectionScreenView::Update();
    if (!HasLoaded() || !Physical->SceneObject.IsActiveInScene()) return;
    const auto shop = Logic::Saved<Logic::ShopDataModel>();
    // Another save was loaded, or midnight has passed.
    if (shop->ResetTime != _shownResetTime || shop->ResetTime < Engine::Clock::LocalNow()) updateCards();
    const auto& parts = layout<ShopScreenLayout>();
    parts.ShopResetTimer->SetValue(shop->GetTimeLeft());
    const auto attempts = Logic::Saved<Logic::LimitedAttemptDataModel>();
    if (attempts->GetCurrentActiveLimitedAttemptData() != _event) updateLimitedAttempt();
    parts.LimitedAttemptTimeRemainingText->SetValue(Tech::TimeFormatUtility::TimeSpanToStringFormat(attempts->GetEventFinishTime()));
    if (std::exchange(_arePurchasesPending, shop->ArePurchasesPending()) && !_arePurchasesPending)
        updateBundles(); // the bought offer may no longer be available
    showTab();
}

// ---- items on sale

void ShopScreenView::refresh() {
    const auto& parts = layout<ShopScreenLayout>();
    const bool hasCoins = Logic::CoinSale::IsOn();
    parts.SoftCurrencyPanel->Object().SetActive(hasCoins);
    parts.CoinsButton->Object().SetActive(hasCoins);
    for (const auto& item : _items) item->SetupUI();
    _bundles->UpdatePrices();
}

void ShopScreenView::updateCards() {
    const auto shop = Logic::Saved<Logic::ShopDataModel>();
    const auto cards = shop->GetCardsforSale(); // also chooses new cards after midnight
    _shownResetTime = shop->ResetTime;
    for (std::size_t i = 0; i < _cardShopItemPresenters.size(); ++i) _cardShopItemPresenters[i]->Setup(i < cards.size() ? cards[i] : nullptr);
    updateLimitedAttempt();
}

void ShopScreenView::updateLimitedAttempt() {
    const auto attempts = Logic::Saved<Logic::LimitedAttemptDataModel>();
    _event = attempts->GetCurrentActiveLimitedAttemptData();
    const auto* card = _event && attempts->CanSellCardInShop() ? Logic::MetaData::Instance->CardCharacterData.Find(_event->BowlerID) : nullptr;
    layout<ShopScreenLayout>().LimitedAttemptPanel->Object().SetActive(card != nullptr);
    _limitedAttemptCardItemPresenter->Setup(card ? *card : nullptr);
    _bowlerCardDetailView->CheckSale();
}

void ShopScreenView::updateBundles() {
    const auto offers = ShopCampaignImageHandler::OffersOnShow();
    const auto& parts = layout<ShopScreenLayout>();
    const bool hadOffers = parts.SpecialOffersPanel->Active();
    parts.SpecialOffersPanel->SetActive(!offers.empty());
    parts.BundleButton->Object().SetActive(!offers.empty());
    _bundles->Renew(offers);
    // Agreed: if the player is looking at the last offer when it ends, the page scrolls to the kit bags.
    if (hadOffers && offers.empty() && _lit == ShopItemType::Bundles) scrollTo(ShopItemType::Bags, 0.2f);
}

void ShopScreenView::cardItemClicked(const Ref<Logic::CardCharacter>& card, int index) {
    Section->SetBottomNavigationBarActive(false);
    _bowlerCardDetailView->SetupCardPopUp(card, index);
}

// ---- the page

/// Returns the tabs, in the order of their shelves on the page.
std::array<std::pair<Engine::Handle<Engine::Button>, Logic::ShopItemType>, 5> ShopScreenView::tabs() const {
    const auto& parts = layout<ShopScreenLayout>();
    return {{{parts.BundleButton, ShopItemType::Bundles},
             {parts.CardsButton, ShopItemType::Cards},
             {parts.CoinsButton, ShopItemType::SoftCurrency},
             {parts.GemsButton, ShopItemType::HardCurrency},
             {parts.GachaButton, ShopItemType::Bags}}};
}

Engine::SceneObject ShopScreenView::panelOf(ShopItemType type) const {
    const auto& parts = layout<ShopScreenLayout>();
    switch (type) {
    case ShopItemType::SoftCurrency: return parts.SoftCurrencyPanel->Object();
    case ShopItemType::HardCurrency: return parts.HardCurrencyPanel->Object();
    case ShopItemType::Bags: return parts.BagsPanel->Object();
    case ShopItemType::Cards: return parts.CardsPanel->Object();
    case ShopItemType::Bundles: return parts.SpecialOffersPanel;
    case ShopItemType::Limited_Attempt_Cards: break;
    }
    return {};
}

/// Returns the panel's distance from the top of the page, in canvas units.
static float topOf(const Engine::SceneObject& panel) { return -(panel.LocalPosition().Y + Engine::Rect::Of(panel).Corners().Max.Y); }
/// Returns how far the page can be scrolled, in canvas units. Not positive if the whole page is visible.
static float scrollRange(const Engine::ScrollArea& page) { return Engine::Rect::Of(page.Content()).Size().Y - page.Place().Size().Y; }

void ShopScreenView::scrollTo(ShopItemType type, float seconds) {
    if (type == ShopItemType::Limited_Attempt_Cards) return; // these cards have no tab
    // Coins aren't on sale while kit bags give more coins for the same gems, or if no pack has more coins than the next free reward.
    if (type == ShopItemType::SoftCurrency && !panelOf(type).Active()) type = ShopItemType::Bags;
    const auto page = layout<ShopScreenLayout>().scrollview.Get();
    Engine::Canvas::Outermost(page->Object())->Arrange(); // shelves that have just appeared have no position yet
    const auto panel = panelOf(type);
    const float range = scrollRange(*page);
    _asked = type;
    _askedPlace = !panel.Active() || range <= 0 ? 1 : 1 - std::clamp(topOf(panel) / range, 0.f, 1.f);
    if (_glide) _glide->Delete();
    _glide = NewCoroutine(glide(_askedPlace, seconds));
}

Routine ShopScreenView::glide(float to, float seconds) {
    const auto page = layout<ShopScreenLayout>().scrollview.Get();
    const float from = page->ScrollPosition().Y;
    const bool wasHeld = page->IsHeld(); // the player can press a tab while another finger holds the page
    for (float passed = DeltaTimeInSeconds; passed < seconds; passed += DeltaTimeInSeconds) {
        const float share = passed / seconds;
        page->SetScrollPosition({0, from + (to - from) * share * (2 - share)});
        co_await Tech::NextFrame();
        if (page->IsHeld() && !wasHeld) co_return; // the player scrolls the page himself
    }
    page->SetScrollPosition({0, to});
}

void ShopScreenView::showTab() {
    const auto& parts = layout<ShopScreenLayout>();
    const auto page = parts.scrollview.Get();
    const float place = page->ScrollPosition().Y;
    auto lit = _asked;
    if ((!_glide || _glide->IsDeleted()) && std::abs(place - _askedPlace) > 0.01f) {
        const float seen = (1 - place) * scrollRange(*page);
        for (const auto& [button, type] : tabs()) {
            const auto panel = panelOf(type);
            // Chooses the lowest shelf that begins above the visible part, or at most half its own height below the upper edge.
            if (panel.Active() && topOf(panel) <= seen + Engine::Rect::Of(panel).Size().Y / 2) lit = type;
        }
    }
    _lit = lit == ShopItemType::Bundles && !panelOf(lit).Active() ? ShopItemType::Cards : lit; // without offers, the page begins with the cards
    for (const auto& [button, type] : tabs()) button->Object().Child("Chosen").SetActive(type == _lit);
}

}
