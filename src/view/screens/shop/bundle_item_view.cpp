/*
 * Shows one offer at a time and keeps its texts, images and countdown up to date. `Show` and
 * `Renew` replace the list, arrows and swipes move through it with `changeOffer`, and all of these
 * lead to `showCurrent`, which leaves the offer's items to `setupParts`. They share `_offers` and
 * `_index`. `Current` needs a list that isn't empty, so the entry points check this first.
 * `Update` runs the countdown, while purchases, taps on cards and the end of an offer are passed
 * to the owner as events.
 */
#include "view/screens/shop/bundle_item_view.h"
#include "engine/core/language.h"
#include "engine/scene/template.h"
#include "engine/ui/canvas.h"
#include "engine/ui/pointer_area.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/popups/gacha_pop_up_presenter.h"
#include "logic/screens/popups/pop_ups.h"
#include "tech/general/game_text.h"
#include "tech/general/time_format_utility.h"
#include "view/core/audio_manager.h"
#include "view/data/meta_game_data.h"
#include "view/screens/shop/shop_campaign_image_handler.h"
#include "view/ui/bag_pictures.h"
#include "view/ui/sprite_lists.h"

namespace View {

using Engine::PointerKind;
using Logic::ConsumableType;
using Logic::Globals;

static const Engine::Components::Known<BundleShopItemLayout> knownBundleShopItemLayout("BundleShopItemLayout");
static const Engine::Components::Known<BundlePartLayout> part("BundlePartLayout");

/// Returns the image of the shop's smallest pack that contains about this amount or more. It looks more like a gift than the icon of a single coin.
Ref<Engine::Sprite> PileOf(ConsumableType type, std::uint32_t amount) {
    const auto icons = Engine::Assets::LoadNow<ShopUIIconsObject>("Miscellaneous/ShopUI/CurrencyItems/ShopUIIconsObject");
    const auto& tables = *Logic::MetaData::Instance;
    std::uint32_t id = 1; // the packs are numbered by size, from 1, and the images are in the same order
    // Each pack that is too small moves `id` past itself, so the result doesn't depend on the
    // order of the rows. A pack of 500 counts as 500 + 100 = 600: it is enough for an amount of
    // 600, but 601 needs the next pack.
    const auto look = [&](const auto& rows) {
        for (const auto& row : rows)
            if (row->Quantity + row->Quantity / 5 < amount) id = std::max(id, row->ID + 1); // 5/6 of the amount is enough
    };
    if (type == ConsumableType::HardCurrency) look(tables.AllHardCurrency);
    else look(tables.AllSoftCurrency);
    const auto& piles = icons->GetData(type);
    // An amount beyond the largest pack gives a number after the last image, and the limit then
    // selects the last one. With 5 images, `id` 6 becomes 5, which is index 4.
    return piles.at(std::min<std::size_t>(id, piles.size()) - 1);
}

/// `place`: number of the offer's part, from 1.
static bool hasCardAt(const Logic::BundleData& offer, std::size_t place) { return offer.CardQuantity != 0 && offer.CardIndex == place; }

BundleItemView::BundleItemView(Tech::Scope& scope, BundleShopItemLayout& layout) : Service("Offers"), _scope(scope), _layout(layout.Self(&layout)) {}

void BundleItemView::Start() {
    Service::Start();
    auto& parts = *_layout;
    On(parts.PurchaseButton->Clicked, &BundleItemView::AttemptToPurchase);
    On(parts.prevButton->Clicked, [this] { changeOffer(-1); });
    On(parts.nextButton->Clicked, [this] { changeOffer(1); });
    for (std::size_t i = 0; i < parts.BundleItems->size(); ++i) {
        const auto& item = *parts.BundleItems->at(i);
        _cards.push_back(AddDependant(Tech::New<BaseCardView>(*_scope, item.Card.Get())));
        // The handler looks up the offer at the time of the tap, so it stays correct when another
        // offer is shown. Only `i` is fixed, and offers number their parts from 1, hence `i + 1`.
        On(item.InfoButton->Clicked, [this, i] {
            if (_offers.empty()) return;
            const auto& offer = *Current();
            if (hasCardAt(offer, i + 1)) OnCardInfoButtonPressed.Raise(Logic::MetaData::Instance->CardCharacterData.At(offer.CardID));
            else if (offer.KitBagIndex == i + 1) showKitBag();
        });
    }

    const auto area = parts.Offer->Add<Engine::PointerArea>();
    area->OnlyAcross = true;
    // Sets the length instead of adding to it, so nothing remains from the previous swipe.
    On(area->On(PointerKind::BeginDrag), [this](const Engine::Pointer& pointer) { _dragged = pointer.Delta.X; });
    On(area->On(PointerKind::Drag), [this](const Engine::Pointer& pointer) { _dragged += pointer.Delta.X; });
    On(area->On(PointerKind::EndDrag), [this] {
        constexpr float SwipeThreshold = 100; // canvas units
        // Converts pixels to canvas units, so that the threshold doesn't depend on the display's
        // resolution. At a scale of 2, a swipe of 250 pixels is 125 units and changes the offer,
        // but 180 pixels are 90 units and don't. A negative length, to the left, leads to the next
        // offer.
        const float way = _dragged / Engine::Canvas::Outermost(_layout->Offer)->Scale();
        if (std::abs(way) > SwipeThreshold) changeOffer(way < 0 ? 1 : -1);
    });
}

void BundleItemView::AttemptToPurchase() {
    if (_offers.empty()) return;
    const auto offer = Current(); // a copy, because the list may change during the purchase
    OnPurchaseButtonPressed.Raise(*offer);
}

// ---- choosing an offer

void BundleItemView::Show(std::vector<Ref<Logic::BundleData>> offers, int index) {
    _offers = std::move(offers);
    // An index after the end selects the last offer: with 3 offers, 7 becomes 2. The empty list is
    // a separate case because `size() - 1` would wrap around to a huge number.
    _index = _offers.empty() ? 0 : std::min(static_cast<std::size_t>(index), _offers.size() - 1);
    Refresh();
}

void BundleItemView::Renew(std::vector<Ref<Logic::BundleData>> offers) {
    // The ID must be read before `Show` replaces the list that `Current` reads.
    const auto shown = _offers.empty() ? 0 : Current()->ID;
    const auto place = std::ranges::find(offers, shown, [](const auto& offer) { return offer->ID; });
    // The old index is only the fallback, and a matching ID replaces it. If offer 13 was shown at
    // index 2, the new list 13, 14 gives index 0 through the ID. The list 14, 15 contains neither
    // the offer nor an index 2, so it starts at 0 too.
    auto index = static_cast<int>(_index < offers.size() ? _index : 0);
    if (place != offers.end()) index = static_cast<int>(place - offers.begin());
    Show(std::move(offers), index);
}

void BundleItemView::changeOffer(int by) {
    // Calculated with a sign, so that one step back from index 0 gives -1 and is rejected instead
    // of wrapping around. The list doesn't continue from its end to its start. An empty list
    // rejects both directions, which protects `showCurrent`.
    const auto next = static_cast<std::ptrdiff_t>(_index) + by;
    if (next < 0 || std::cmp_greater_equal(next, _offers.size())) return;
    _index = static_cast<std::size_t>(next);
    AudioManager::PlayInSection(AudioKey::ui_button_tick_01);
    _layout->Offer->SetActive(false); // hidden and shown again, which restarts its animation
    _layout->Offer->SetActive(true);
    showCurrent();
}

void BundleItemView::Update() {
    Service::Update();
    // A hidden view doesn't check the time, so `Ended` is raised only once the view is visible
    // again.
    if (_offers.empty() || !isVisible()) return;
    updatePurchaseState();
    const auto left = Logic::Offers::TimeLeft(*Current());
    if (left > Engine::TimeSpan{}) return _layout->TimerText->SetValue(Tech::TimeFormatUtility::TimeSpanToStringFormat(left));
    // Nothing here remembers that the event was raised. It is repeated with each update until the
    // offers are replaced or removed, or the view is hidden.
    Ended.Raise();
}

void BundleItemView::updatePurchaseState() {
    const bool arePending = Logic::Saved<Logic::ShopDataModel>()->ArePurchasesPending();
    // Stores the new state and compares it with the old one, so the images are only touched when
    // the state changes.
    if (std::exchange(_arePurchasesPending, arePending) == arePending) return;
    for (const auto& image : *_layout->ImagesToGreyscale) image->SetShading(arePending ? _layout->GreyscaleMaterial.Get() : nullptr);
}

// ---- texts and images

void BundleItemView::UpdatePrices() {
    if (!_offers.empty()) _layout->BundlePurchasePriceText->SetValue(Logic::Offers::PriceOf(Current()->ProductID));
}

void BundleItemView::showCurrent() {
    const auto& parts = *_layout;
    const auto& offer = *Current();
    parts.BundleNameText->SetValue(offer.BundleTitle());
    if (parts.BundleCampaignDescText.Exists()) {
        parts.BundleCampaignDescText->SetValue(offer.CampaignDesc());
        // Switches the parent, so that everything around the text disappears with it for the
        // default style.
        parts.BundleCampaignDescText->Object().Parent().SetActive(offer.BundleStyle != Logic::BundleStyles::Default);
    }
    parts.BundleStyle_RewardOffer->SetActive(offer.BundleStyle == Logic::BundleStyles::RewardOffer);
    // The picture is null for all other styles, and the image's object is then hidden.
    const auto picture =
        offer.BundleStyle == Logic::BundleStyles::Campaign ? ShopCampaignImageHandler::GetLoadedCampaignOfferImages(offer, true) : nullptr;
    parts.BundleCampaignImage->Object().SetActive(picture != nullptr);
    parts.BundleCampaignImage->SetPicture(picture);
    setupParts();

    // Null for an offer that isn't a `SpecialOfferData`. Such an offer is shown as a one-time
    // purchase below.
    const auto* special = dynamic_cast<const Logic::SpecialOfferData*>(&offer);
    const auto words = sash();
    parts.Sash->SetActive(!words.empty());
    parts.BundleSashMessageText->SetValue(words);
    parts.OneTimePurchaseObject->SetActive(!special || !special->RepeatPurchase);
    UpdatePrices();

    parts.multiNavObject->SetActive(_offers.size() > 1);
    parts.prevButton->Object().SetActive(_offers.size() > 1);
    parts.nextButton->Object().SetActive(_offers.size() > 1);
    parts.prevButton->SetInteractable(_index > 0);
    parts.nextButton->SetInteractable(_index + 1 < _offers.size());
    parts.counter->SetValue(std::to_string(_index + 1) + " / " + std::to_string(_offers.size()));
}

// The offer stores a place for each kind of content, so each part looks for the content that has
// its number, and is hidden if there is none. If several kinds had the same place, the card would
// come first, then the kit bag, the gems and the coins.
void BundleItemView::setupParts() {
    const auto& offer = *Current();
    for (std::size_t i = 0; i < _cards.size(); ++i) {
        const auto& item = *_layout->BundleItems->at(i);
        const auto show = [&](const Ref<Engine::Sprite>& picture, const std::string& words) {
            item.Picture->SetPicture(picture);
            item.AmountText->SetValue(words);
        };
        const auto place = i + 1;
        const bool isCard = hasCardAt(offer, place);
        const auto bag = offer.KitBagIndex == place ? Logic::GachaUtility::GetBox(offer.KitBagType, Logic::Offers::StadiumOf(offer)) : nullptr;
        const bool isGems = offer.HardCurrency > 0 && offer.HardCurrencyIndex == place,
                   isCoins = offer.SoftCurrency > 0 && offer.SoftCurrencyIndex == place;
        item.Object().SetActive(isCard || bag || isGems || isCoins);
        item.Card->SetActive(isCard);
        item.Picture->Object().SetActive(!isCard);
        // Coins and gems have no details, and the handler in `Start` only knows cards and kit
        // bags.
        item.InfoButton->SetInteractable(isCard || bag);
        if (isCard) {
            _cards[i]->SetupCard(offer.CardID, 1, false);
            item.AmountText->SetValue("x" + std::to_string(offer.CardQuantity));
        } else if (bag) {
            show(BagPicture(bag->ID), bag->BoxName());
        } else if (isGems || isCoins) {
            const auto amount = static_cast<std::uint32_t>(isGems ? offer.HardCurrency : offer.SoftCurrency);
            show(PileOf(isGems ? ConsumableType::HardCurrency : ConsumableType::SoftCurrency, amount),
                 Tech::CurrencyFormatUtility::UIntToThousandsAndMillions(amount));
        }
    }
}

// Puts the percentage into the message: "+{value}%" with 40 becomes "+40%". If there is no
// positive percentage, the whole message is replaced by the text for a limited time, so that the
// player never sees the placeholder or a zero. An empty message stays empty, which hides the sash.
std::string BundleItemView::sash() const {
    auto words = Current()->SashMessage();
    const std::string place = "{value}";
    const auto at = words.find(place);
    if (at == std::string::npos) return words;
    const auto* special = dynamic_cast<const Logic::SpecialOfferData*>(&*Current());
    const int percentage = special ? special->CalculatePercentageForBundleValue() : 0;
    return percentage <= 0 ? Engine::Language::Get("limited_time") : words.replace(at, place.size(), std::to_string(percentage));
}

void BundleItemView::showKitBag() {
    // The offer is captured at the time of the tap, so the pop-up shows the right kit bag even if
    // the player changes the offer before it arrives.
    On(Globals::PopUps->GetPopup<Logic::GachaPopUpPresenter>()->Arrived, [this, offer = Current()](const Ref<Logic::GachaPopUpPresenter>& popUp) {
        if (!isVisible()) return; // the player has left the shop or closed the offers' pop-up
        if (!Globals::PopUps->CanGiveWay()) return; // the player has tapped the price meanwhile, and is waiting for the store
        popUp->Setup(*offer);
        // If a pop-up is already open, such as the one with the offers, the kit bag's pop-up goes
        // in front of it.
        if (Globals::PopUps->IsShowingPopUp()) Globals::PopUps->ShowInFront(popUp);
        else Globals::PopUps->Show(popUp);
    });
}

}
