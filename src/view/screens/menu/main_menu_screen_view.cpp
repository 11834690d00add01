/*
 * Shows the main menu and decides when an offer may cover it. Layout, presenter pair and sample
 * states are registered at the top; `PostLoad` then creates the menu's parts and wires the buttons
 * once, while `EnteredScreen` refreshes the content and starts the parts on every visit. The
 * upsell comes last in that chain: `showOffers` runs only when the post-game checks deliver true
 * through a future, and it hides the menu until the pop-up is dismissed. Between visits `Update`
 * does little, as it refreshes the free rewards only while the menu is active.
 */
#include "view/screens/menu/main_menu_screen_view.h"
#include "engine/core/clock.h"
#include "logic/core/navigation.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/daily_rewards_data_model.h"
#include "logic/data/models/gacha_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/popups/bundle_pop_up_presenter.h"
#include "logic/screens/popups/pop_ups.h"
#include "logic/shop/purchase_manager.h"
#include "tech/general/time_format_utility.h"
#include "view/core/audio_manager.h"
#include "view/core/quenbar_debug.h"
#include "view/screens/built_screens.h"
#include "view/screens/menu/main_menu_post_game_handler.h"
#include "view/screens/shop/shop_campaign_image_handler.h"
#include "view/ui/avatar.h"
#include "view/ui/country_flag_finder.h"

namespace View {

using Logic::FrontEndScreenType;
using Logic::Globals;
using Logic::PopUpScreenType;

static const Engine::Layouts::For<MainMenuScreenLayout> menu("Menus/MainMenu");
static const BuiltScreen builtMainMenu(FrontEndScreenType::MainMenu, Pair<Logic::MainMenuScreenPresenter, MainMenuScreenView>);

static const Sample fullOfBags(FrontEndScreenType::MainMenu, "bags", [] {
    const auto bags = Logic::Saved<Logic::GachaDataModel>();
    for (int i = 0; i < Logic::GachaDataModel::TotalSlots; ++i) {
        auto& slot = *bags->Slots[static_cast<std::size_t>(i)];
        // The slot's index also picks the box type, so the slots get different boxes.
        slot.GachaData = Logic::GachaFactory::CreateGacha(static_cast<Logic::BoxTypes>(i), 3, "");
        // Slot 0 is ready to open, slot 1 is unlocking, and slots 2 and 3 are waiting. The array
        // has four entries and `[]` doesn't check the index, so `TotalSlots` must not exceed four
        // unless states are added here.
        slot.SlotState =
            std::array{Logic::GachaSlotState::BoxReadyToOpen, Logic::GachaSlotState::UnlockingGacha, Logic::GachaSlotState::HasBoxNotUnlocking,
                       Logic::GachaSlotState::HasBoxNotUnlocking}[static_cast<std::size_t>(i)];
        // 135 minutes is 2 hours 15 minutes, so a countdown has both hours and minutes to show.
        slot.OpenTime = Engine::Clock::UtcNow() + Engine::TimeSpan::FromMinutes(135);
    }
    bags->CurrentFreeGachaCount = 2;
    const auto needed = static_cast<int>(bags->CurrentRoundsNeeded);
    bags->AddRounds(needed, needed, 3);
    Logic::Saved<Logic::CardsDataModel>()->AddCards(20, 1); // a new card, which the navigation bar announces
});

/// Amounts that no player will have for years, to check that the menu has enough room for the numbers.
static const Sample rich(FrontEndScreenType::MainMenu, "rich", [] {
    // A reference, so the amounts are written straight into the saved wallet.
    auto& has = Logic::Saved<Logic::WalletDataModel>()->Consumables;
    has.At(Logic::ConsumableType::SoftCurrency).Value = 9999999;
    has.At(Logic::ConsumableType::HardCurrency).Value = 99999;
    has.At(Logic::ConsumableType::Trophies).Value = 9999;
});

MainMenuScreenView::MainMenuScreenView(Logic::FrontEndSection& section) : SectionScreenView(section, "MainMenuScreenView") {}

void MainMenuScreenView::CreatePhysicals() {
    SectionScreenView::CreatePhysicals();
    // Decided once, when the menu is created. If the tutorial is completed later, `_lessons` stays
    // set and is still called on each visit, but it has no lesson for the completed state and
    // hides them all.
    if (!Logic::Saved<Logic::OnBoardingDataModel>()->IsOnBoardingComplete()) _lessons = Tech::New<OnBoardingMenuScreenView>(*this);
}

void MainMenuScreenView::PostLoad() {
    if (_lessons) _lessons->Instantiate(); // before the base function, which hides the menu and the lessons
    SectionScreenView::PostLoad();
    auto& parts = layout<MainMenuScreenLayout>();
    _postGame = AddDependant(Tech::New<MainMenuPostGameHandler>(*this, *Section));
    _offers = AddDependant(Tech::New<MainMenuBundleOffersView>(*parts.Offers, *Section));
    _eventBar = AddDependant(Tech::New<MainMenuEventBarView>(*parts.EventBar, *Section));
    _bags = AddDependant(Tech::New<GachaScreenView>(*this));
    _bags->PostLoad(*parts.GachaParent);
    // Shared by the menu's own buttons: a tap is dropped while a pop-up is showing, otherwise the
    // sound plays and the action follows. `then` is copied into the handler, because the handler
    // outlives this function.
    const auto press = [this](Button& button, std::function<void()> then) {
        On(button.Clicked, [then] {
            if (Globals::PopUps->IsShowingPopUp()) return; // the player tapped the button just before a pop-up appeared
            AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
            then();
        });
    };
    // `ModeMenuButtonPressed` is handed over as a callback instead of being raised here, so that
    // the campaign check comes before the mode menu.
    press(*parts.PlayButton, [this] {
        Model->OnStartButtonPressed();
        CheckCampaignBeforePlay(*this, [this] { ModeMenuButtonPressed.Raise(); });
    });
    press(*parts.MainPlayerProfileButton, [this] { ProfileButtonPressed.Raise(); });
    press(*parts.FreeRewardsButton, [] { Globals::PopUps->Show(PopUpScreenType::FreeRewards); });
    AddTips(*this, *this, *parts.onScreenTipsLayouts);
    // Loaded player data can bring another name, picture and country, so the profile is redrawn
    // without waiting for the next visit.
    On(Globals::RemotePlayerData->Updated, &MainMenuScreenView::showProfile);
}

void MainMenuScreenView::EnteredScreen() {
    SectionScreenView::EnteredScreen();
    GameGlobals::AudioManager->PlayBackgroundMusic(true);
    showProfile();
    showFreeRewards();
    _eventBar->EnteredScreen();
    _offers->Begin();
    if (_lessons) _lessons->ShowOnBoardingMenu();
    const auto free = NewFuture<bool>("Menu is free");
    // Subscribed before the checks start, so that an answer given at once isn't missed. If the
    // checks fail or are cancelled, no value is set and no offer follows on this visit.
    On(free->Arrived, [this](bool isFree) {
        if (isFree) showOffers();
    });
    _postGame->EnteredScreen(free);
}

void MainMenuScreenView::showOffers() {
    if (GameGlobals::Debug->DisableTutorial) return; // a developer has opened a certain screen, which an offer would cover
    // Gives up instead of waiting: if purchases aren't ready or a pop-up is open or loading, the
    // next chance is the next visit to the menu.
    if (!Globals::PurchaseManager->HasFinishedInitialising() || Globals::PopUps->IsShowingPopUp() || Globals::PopUps->IsLoadingPopup()) return;
    const auto offers = Logic::Offers::TakeUpsell(ShopCampaignImageHandler::CanShow);
    if (offers.empty()) return;
    // The pop-up may finish loading after this function has returned, so the handler holds its own
    // copy of the chosen offers.
    On(Globals::PopUps->GetPopup<Logic::BundlePopUpScreenPresenter>()->Arrived, [this, offers](const Ref<Logic::BundlePopUpScreenPresenter>& popUp) {
        // The state tested above may have changed during loading, so it is tested again, together
        // with whether the menu is still active and not behind the loading screen.
        const bool isMenuOpen = Physical->SceneObject.IsActiveInScene() && !OrvaneFramework::ScreenController::IsScreenLoaderShown();
        if (!isMenuOpen || Globals::PopUps->IsShowingPopUp()) return; // the player has opened something else meanwhile
        popUp->SetupMultiOfferUpsell(offers);
        Globals::PopUps->Show(popUp);
        if (!popUp->IsActive()) return; // the offer has just ended
        // Hidden only once the pop-up is known to be active, because its `Dismissed` event is what
        // brings the menu back.
        setShown(false);
        On(popUp->Dismissed, [this] { setShown(true); });
    });
}

/// Shows or hides the menu and its bars. All are hidden while an offer is shown.
void MainMenuScreenView::setShown(bool isShown) {
    if (Logic::CurrentFrontEndScreen() != FrontEndScreenType::MainMenu) return; // another screen is open, and controls the bars
    Section->SetTopConsumablesBarActive(isShown);
    Section->SetBottomNavigationBarActive(isShown);
    // While the object is inactive, `Update` skips the free rewards.
    Physical->SceneObject.SetActive(isShown);
}

void MainMenuScreenView::ExitedScreen() {
    SectionScreenView::ExitedScreen();
    _postGame->ExitScreen();
    _offers->ExitScreen();
    _eventBar->ExitScreen();
}

void MainMenuScreenView::Update() {
    SectionScreenView::Update();
    // Repeated each frame, so that the countdown runs and gives way to the number as soon as it
    // ends. `HasLoaded` is tested first, so that `Physical` isn't used too early.
    if (HasLoaded() && Physical->SceneObject.IsActiveInScene()) showFreeRewards();
}

void MainMenuScreenView::showProfile() {
    const auto& parts = layout<MainMenuScreenLayout>();
    const auto player = Logic::Saved<Logic::PlayerDataModel>();
    parts.MainPlayerNameText->SetValue(player->PlayerName);
    parts.MainPlayerAvatarImage->SetPicture(OwnFace());
    const auto& flag = GameGlobals::CountryFlagFinder->GetFlagForCountryCode(player->CountryCode);
    parts.MainPlayerFlagImage->SetPicture(flag);
    // The profile screen's `showFlag` writes this field too, so a change of flag there reaches the
    // menu's model before the menu is entered again.
    Model->FlagSprite = flag;
}

/// Shows the number of available free rewards. If there are none, shows the time until the next free coins.
void MainMenuScreenView::showFreeRewards() {
    const auto& parts = layout<MainMenuScreenLayout>();
    const bool isOffered = Logic::MetaData::Instance->AdvertisingConstantData->ShowStack;
    parts.FreeRewardsButton->Object().SetActive(isOffered);
    if (!isOffered) return;
    const auto rewards = Logic::Saved<Logic::DailyRewardsDataModel>();
    // Must come before the counters are read, so that a reset that is due is already included in
    // the numbers below.
    rewards->CheckStackReset();
    const auto untilCoins = rewards->FreeRewardRefreshTime - Engine::Clock::UtcNow();
    // Capped, so that a counter above the stack's size can't make the difference negative: with 5
    // videos and a counter of 7, `watched` is 5 and no video is left.
    const auto watched = std::min(rewards->CurrentRewardStackNumber, rewards->VideosInStack);
    // The comparison adds 1 when the free coins are due. With 5 videos, 2 of them watched, and a
    // refresh time that passed 10 seconds ago, this is 3 + 1 = 4.
    const int waiting = static_cast<int>(rewards->VideosInStack - watched) + (untilCoins <= Engine::TimeSpan{});
    parts.FreeRewardsNotifObject->SetActive(waiting > 0);
    parts.FreeRewardsNotifText->SetValue(std::to_string(waiting));
    parts.FreeRewardsRefreshTimeText->Object().SetActive(waiting == 0);
    // A count of 0 implies that the coins aren't due yet, so the formatted time is always positive
    // here.
    if (waiting == 0) parts.FreeRewardsRefreshTimeText->SetValue(Tech::TimeFormatUtility::TimeSpanToStringFormat(untilCoins));
}

}
