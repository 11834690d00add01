/*
 * Takes the main menu through the current offers one after the other, or shows a button to the
 * shop's hard currency if there are none. `Begin` and the timer both lead to `show`, which
 * restarts the timer, reads the list of offers anew and fills the layout from the offer at
 * `_index`. `Update` refreshes the remaining time and calls `show` early when the offer ends.
 * `_index` outlives `ExitScreen`, so the next `Begin` continues at the same position.
 */
#include "view/screens/menu/main_menu_bundle_offers_view.h"
#include "engine/ui/theme.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/shop_screen_model.h"
#include "tech/general/time_format_utility.h"
#include "view/core/audio_manager.h"
#include "view/data/meta_game_data.h"
#include "view/screens/shop/shop_campaign_image_handler.h"
#include "view/ui/bag_pictures.h"
#include "view/ui/card_sprite_manager.h"

namespace View {

using Logic::Globals;
using Logic::ShopItemType;

constexpr float SecondsOfOneOffer = 13.5f;

MainMenuBundleOffersView::MainMenuBundleOffersView(MainMenuBundleOffersLayout& layout, Logic::FrontEndSection& section)
    : Service("Main Menu Offers"), _layout(layout.Self(&layout)), _section(section) {
    const auto open = [this](ShopItemType items) {
        AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
        Globals::ScreenModels->GetDataModel<Logic::ShopScreenModel>()->GotoShopItems(items);
        _section->TransitionToScreen(Logic::FrontEndScreenType::Shop);
    };
    On(layout.BundleButton->Clicked, [open] { open(ShopItemType::Bundles); });
    On(layout.GemsSaleButton->Clicked, [open] { open(ShopItemType::HardCurrency); });
}

void MainMenuBundleOffersView::Begin() { show(); }

void MainMenuBundleOffersView::ExitScreen() {
    if (_next) _next->Delete();
    // Without an offer, `Update` returns early. Otherwise it could call `show` after the exit and
    // start a new timer.
    _offer.reset();
}

void MainMenuBundleOffersView::show() {
    // `show` also runs before the timer has elapsed, from `Begin` or `Update`. A second timer left
    // running would advance `_index` too.
    if (_next) _next->Delete();
    _next = NewTimerInSeconds(SecondsOfOneOffer);
    On(_next->Elapsed, [this] {
        ++_index;
        show();
    });
    const auto offers = ShopCampaignImageHandler::OffersOnShow();
    // Wraps around, and also covers a list that has become shorter. With 3 offers, index 3 becomes
    // 0; with an empty list, the index is 0 too.
    if (_index >= offers.size()) _index = 0;
    Globals::ScreenModels->GetDataModel<Logic::ShopScreenModel>()->GoToBundleShopIndex = static_cast<int>(_index);
    const auto& parts = *_layout;
    parts.BundleButton->Object().SetActive(!offers.empty());
    parts.GemsSaleButton->Object().SetActive(offers.empty());
    _offer = offers.empty() ? nullptr : offers[_index];
    if (!_offer) return;

    const bool isCampaign = _offer->BundleStyle == Logic::BundleStyles::Campaign;
    parts.BundleNameText->SetValue(_offer->BundleTitle());
    parts.BundleImage->Object().SetActive(!isCampaign);
    parts.BundleImage->SetPicture(picture(*_offer));
    parts.CampaignOfferImage->Object().SetActive(isCampaign);
    if (isCampaign) parts.CampaignOfferImage->SetPicture(ShopCampaignImageHandler::GetLoadedCampaignOfferImages(*_offer, false));
    parts.RewardOfferStyle->SetActive(_offer->BundleStyle == Logic::BundleStyles::RewardOffer);
}

/// Returns the image of the offer's main part, which is the part with the index 1.
Engine::Ref<Engine::Sprite> MainMenuBundleOffersView::picture(const Logic::BundleData& offer) const {
    // If no box is found for the bag, the checks below go on and end at the soft currency icon at
    // the latest.
    if (offer.KitBagIndex == 1) {
        const auto box = Logic::GachaUtility::GetBox(offer.KitBagType, Logic::Offers::StadiumOf(offer));
        if (box) return BagPicture(box->ID);
    }
    if (offer.CardIndex == 1)
        return GameGlobals::CardSpriteManager->CollectedCardVisuals.At(
            GameGlobals::MetaData->CardCharacterData.At(offer.CardID)->GameData->CardVisualCollected);
    return Engine::Theme::Picture(offer.HardCurrencyIndex == 1 ? "hard_currency_icon" : "soft_currency_icon");
}

void MainMenuBundleOffersView::Update() {
    Service::Update();
    if (!_offer || !_layout.Exists()) return;
    const auto left = Logic::Offers::TimeLeft(*_offer);
    // `_index` isn't advanced here: once the ended offer has left the list, the same position
    // holds the one after it.
    if (left > Engine::TimeSpan{}) _layout->BundleRemainingTimeText->SetValue(Tech::TimeFormatUtility::TimeSpanToStringFormat(left));
    else show(); // the offer has ended: shows the next one
}

}
