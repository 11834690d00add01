#include "view/screens/menu/main_menu_bundle_offers_view.h"
#include "engine/core/clock.h"
#include "engine/ui/theme.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/main_menu_screen_model.h"
#include "logic/screens/models/shop_screen_model.h"
#include "tech/general/date_time_utility.h"
#include "tech/general/time_format_utility.h"
#include "view/core/audio_manager.h"
#include "view/data/meta_game_data.h"
#include "view/ui/card_sprite_manager.h"

namespace View {

using Logic::Globals;
using Logic::ShopItemType;

constexpr float SecondsOfOne = 13.5f;

static Tech::Ref<Logic::ShopDataModel> shop() { return Globals::RemotePlayerData->GetDataModel<Logic::ShopDataModel>(); }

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
    _offer.reset();
}

void MainMenuBundleOffersView::show() {
    if (_next) _next->Delete();
    std::vector<Engine::Ref<Logic::BundleData>> offers;
    for (const auto& offer : shop()->GetAvailableRewardOffers()) offers.push_back(offer);
    for (const auto& offer : shop()->GetSpecialOffersForSale()) offers.push_back(offer);
    if (_index >= offers.size()) _index = 0;
    Globals::ScreenModels->GetDataModel<Logic::ShopScreenModel>()->GoToBundleShopIndex = static_cast<int>(_index);
    const auto& parts = *_layout;
    parts.BundleButton->Object().SetActive(!offers.empty());
    parts.GemsSaleButton->Object().SetActive(offers.empty());
    _offer = offers.empty() ? nullptr : offers[_index];
    if (!_offer) return;

    const auto special = std::dynamic_pointer_cast<Logic::SpecialOfferData>(_offer);
    _end = special ? Tech::DateTimeUtility::FromDateTimeFormatMetaDataFormat(special->EndDateTimeString) : shop()->GetEndTimeForBundle(*_offer);
    parts.BundleNameText->SetValue(_offer->BundleTitle());
    parts.BundleImage->SetPicture(picture(*_offer));
    _next = NewTimerInSeconds(SecondsOfOne);
    On(_next->Elapsed, [this] {
        ++_index;
        show();
    });
}

/// Each part of an offer has its place on the card; what stands first is what it is about.
Engine::Ref<Engine::Sprite> MainMenuBundleOffersView::picture(const Logic::BundleData& offer) const {
    if (offer.KitBagIndex == 1) {
        const auto reward = dynamic_cast<const Logic::RewardOfferData*>(&offer);
        const auto box = Logic::GachaUtility::GetBox(offer.KitBagType, reward ? static_cast<int>(reward->StadiumUnlocked) : Logic::StadiumsDataModel::PlayerLevel());
        const auto& bags = Globals::ScreenModels->GetDataModel<Logic::MainMenuScreenModel>()->BoxSprites;
        if (box) return bags.at(static_cast<std::size_t>(GameGlobals::MetaData->BoxesData.At(box->ID)->GameData->boxVisualType));
    }
    if (offer.CardIndex == 1)
        return GameGlobals::CardSpriteManager->CollectedCardVisuals.At(GameGlobals::MetaData->CardCharacterData.At(offer.CardID)->GameData->CardVisualCollected);
    return Engine::Theme::Picture(offer.HardCurrencyIndex == 1 ? "hard_currency_icon" : "soft_currency_icon");
}

void MainMenuBundleOffersView::Update() {
    Service::Update();
    if (!_offer || !_layout.Exists()) return;
    const auto left = _end - Engine::Clock::UtcNow();
    if (left >= Engine::TimeSpan{}) return _layout->BundleRemainingTimeText->SetValue(Tech::TimeFormatUtility::TimeSpanToStringFormat(left));
    if (_offer->Type == Logic::BundleTypes::RewardOffer) shop()->RemoveRewardedOfferBundle(*_offer, true);
    show(); // one that is over is no longer listed
}

}
