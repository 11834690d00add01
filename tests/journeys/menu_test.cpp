/*
 * Plays through the front-end menu of the running app with simulated touches and compares the
 * resulting screens, pop-ups, texts and saved values with what a player should get. The tests
 * start in the menu, put the live save models or rule tables into the state they need, act, and
 * then look at the outcome. These models are shared with the app, so an edit has to come before
 * the screen or check that reads it. Time advances through explicit steps and waits, which lets a
 * test act in the middle of a load, a scroll or an animation. A reload of the save replaces the
 * model objects, so they should be fetched again after it.
 */
#include "engine/core/app.h"
#include "engine/ui/text.h"
#include "framework/services/ad_manager.h"
#include "host/open_screen.h"
#include "logic/account/remote_data_background_loader.h"
#include "logic/core/leagues.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/campaign_data_model.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/daily_rewards_data_model.h"
#include "logic/data/models/league_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/player_lost_match_data_model.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/game/game_settings.h"
#include "logic/meta/meta_data.h"
#include "logic/networking/front_end_dev_options_logic.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "logic/screens/models/main_menu_screen_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "tests/journeys/fault.h"
#include "tests/journeys/game_fixture.h"
#include "view/core/audio_manager.h"
#include "view/core/content_download_manager.h"
#include "view/core/game_globals.h"
#include "view/core/quenbar_debug.h"
#include <random>

using Engine::Scenes::Find;
using Engine::Ui::Press;
using Engine::Ui::StepUntil;
using Logic::ConsumableType;
using Logic::FrontEndScreenType;
using Logic::Globals;
using Logic::PopUpScreenType;
using Logic::SectionType;

namespace {

// The helpers are static so that the tests' lambdas can call them without capturing `this`. An
// ASSERT that fails inside a helper returns from the helper only; the calling test goes on unless
// it wraps the call in ASSERT_NO_FATAL_FAILURE.
struct Menu : GameTest {
    // Overwrites the balance instead of adding to it, so a test knows the exact sum whatever the
    // save contained before.
    static void own(int coins) { Logic::Saved<Logic::WalletDataModel>()->Consumables.At(ConsumableType::SoftCurrency).Value = coins; }
    // Reads the text on screen, with its thousands separator, as in "1,000". It can lag behind the
    // saved balance while the counter is still counting.
    static std::string coinsAtTheTop() { return TextOf("TopConsumablesScreen/Coins/Text"); }
    /// Opens the choice of stadiums, which begins to present this stadium as new.
    static void beginPresentationOf(std::uint32_t stadium) {
        // Must be set before the screen opens, because a value other than 0 is what makes a
        // presentation due. It goes back to 0 when the presentation has ended.
        Logic::Saved<Logic::PlayerDataModel>()->LevelUnlockRevealID = stadium;
        ASSERT_TRUE(Pressed("PlayButton"));
        ASSERT_TRUE(WaitFor(FrontEndScreenType::LevelSelect));
        // Long enough for the presentation to begin and much shorter than its 2 s, so whatever the
        // caller does next happens in the middle of it.
        Wait(0.3f);
    }
    /// Opens the choice of stadiums after the third one was unlocked, and shortens its presentation with a tap.
    static void unlockThirdStadium() {
        Logic::Saved<Logic::StadiumsDataModel>()->HighestStadiumOrderUnlocked = 3;
        beginPresentationOf(3);
        ASSERT_TRUE(Pressed("RevealBlockerObject"));
    }
    // The path of the object whose direct children are the cards, such as "Stadium 1" and "Event".
    // Callers append "/" and a card's name to reach one card.
    static std::string strip() { return Find("LevelSelectCarousel").Child("Viewport/Content").Path(); }
    static void openStadiums() {
        PressButton("PlayButton");
        ASSERT_TRUE(WaitFor(FrontEndScreenType::LevelSelect));
        Wait(1); // until the row of stadiums has stopped scrolling
    }
    /// The name of the pop-up that is shown, or of the screen if there is no pop-up.
    static std::string shown() {
        // `value()` needs a current front-end screen, so without a pop-up this may be called only
        // while the menu is open. In a failure message it is evaluated only if the check fails.
        return Globals::PopUps->CurrentPopUp ? Engine::NameOf(Globals::PopUps->CurrentPopUp->Type())
                                             : Engine::NameOf(Logic::CurrentFrontEndScreen().value());
    }
    /// Makes an ad follow the next match.
    static void showAdAfterMatch() {
        // A reference, because the app reads the same table; changes to a copy would have no
        // effect on it.
        auto& rules = *Logic::MetaData::Instance->AdvertisingConstantData;
        rules.InterstitialAfterMatch = true;
        rules.InterstitialAdTimer = 0;
        Logic::Saved<Logic::StadiumsDataModel>()->HighestStadiumOrderUnlocked = 2; // players at the first stadium see no such ads
        Globals::AdsManager->RequestInterstital("");
        Wait(1); // until the ad has loaded
    }
    /// Returns from a match to the menu, but without the checks and pop-ups that follow a match.
    static void leaveMatch() {
        Globals::SectionController->TransitionToSection(SectionType::FrontEnd, "Test");
        ASSERT_TRUE(WaitFor(SectionType::FrontEnd));
    }
    // Dismissing one pop-up can make another one current, hence the loop. No step of the app runs
    // in between, so the loop ends only because a dismissal changes `CurrentPopUp` at once.
    static void closePopUps() {
        while (Globals::PopUps->CurrentPopUp) Globals::PopUps->DismissCurrentPopup();
    }
    /// Leaves the app for so long that the return reloads the save.
    static void leaveForLong() {
        // Waits for pending work on the save to end first, so that the reload after the return
        // isn't mixed up with an earlier upload or download.
        ASSERT_TRUE(StepUntil([] { return !Globals::RemotePlayerData->HasBackUpFile() && !Logic::RemoteDataBackgroundLoader::IsDownloading(); }, 60));
        BeAway(31);
    }
};

TEST_F(Menu, TwoTapsStartAMatchAtTheBestAffordableStadium) {
    StartInMenu();
    // The third stadium is unlocked but too expensive. This separates the best affordable stadium,
    // number 2, from the best unlocked one, number 3.
    Logic::Saved<Logic::StadiumsDataModel>()->HighestStadiumOrderUnlocked = 3;
    own(500); // enough for the second stadium, but not for the third
    openStadiums();
    PressButton(StadiumButton(2));
    ASSERT_TRUE(StepUntil([] { return Logic::CurrentSectionType() == SectionType::Game; }, 30));
    EXPECT_EQ(Globals::ScreenModels->GetDataModel<Logic::LobbyScreenModel>()->GameSettings->StadiumData->Order, 2u);
}

TEST_F(Menu, TheSoundOfTheTapThatStartsAMatchContinuesWhenTheMenuCloses) {
    StartInMenu();
    openStadiums();
    PressButton(StadiumButton(1));
    ASSERT_TRUE(StepUntil([] { return Logic::CurrentSectionType() != SectionType::FrontEnd; }, 0.3f)); // the sound lasts 0.55 s
    // At most 0.3 s have passed since the tap, so the check comes after about 0.4 s at the latest.
    // A sound of 0.55 s must still be playing then, unless closing the menu has cut it off.
    Wait(0.1f);
    // The sound is searched for among all live audio objects by the name of its clip. One without
    // a source is skipped before the source is used.
    EXPECT_TRUE(std::ranges::any_of(Tech::Transient::IterateOverTransients<View::Audio>(), [](const auto& sound) {
        return sound->Source && sound->Source->IsPlaying() && sound->Source->Clip()->Name == "ui_match_find";
    }));
}

TEST_F(Menu, AllCricketersAreDownloadedBeforeTheFirstMatchAgainstAHuman) {
    StartInMenu();
    Logic::FrontEndDevOptionsLogic::Matchmaking = false; // lets a new player meet humans instead of scripted bots, until the next start
    openStadiums();
    ASSERT_TRUE(Pressed(StadiumButton(1)));
    // The wait ends in the step in which the match opens, and the check follows directly.
    // Cricketers that arrive later therefore count as missing.
    ASSERT_TRUE(StepUntil([] { return Logic::CurrentSectionType() == SectionType::Game; }, 30));
    EXPECT_TRUE(View::GameGlobals::ContentDownloadManager->CheckIfCharactersLoaded())
        << "some cricketers are missing, so the opponent may have a cricketer that can't be shown";
}

TEST_F(Menu, APlayerWithTooFewCoinsIsLedToTheShopAndCanCollectFreeCoins) {
    StartInMenu();
    own(49); // one coin less than the fee
    openStadiums();
    ASSERT_TRUE(Pressed(StadiumButton(1)));
    ASSERT_TRUE(WaitFor(PopUpScreenType::Go));
    Wait(0.5f);
    ASSERT_TRUE(Pressed("GoButton"));
    ASSERT_TRUE(WaitFor(FrontEndScreenType::Shop));
    Wait(0.5f);
    ASSERT_TRUE(Pressed("HomeButton"));
    ASSERT_TRUE(WaitFor(FrontEndScreenType::MainMenu));
    Wait(0.5f);
    ASSERT_TRUE(Pressed("FreeRewardsButton"));
    ASSERT_TRUE(WaitFor(PopUpScreenType::FreeRewards));
    Wait(0.5f);
    ASSERT_TRUE(Pressed("CollectFreeRewardButton"));
    // No step runs between the tap and this check, so the coins must be credited by the tap
    // itself. The expected sum reads the reward after it was collected, which requires that
    // collecting doesn't move on to the next reward.
    EXPECT_EQ(Globals::ConsumablesManager->GetSoftCurrencyAmount(),
              49 + Logic::Saved<Logic::DailyRewardsDataModel>()->GetCurrentRewardData().FreeRewardValue);
    Wait(0.1f);
    EXPECT_FALSE(Press("CollectFreeRewardButton")) << "the free reward could be collected twice";
}

TEST_F(Menu, ASwipeMovesTheStadiumsByOneCardUnlessItIsVeryShort) {
    StartInMenu();
    Logic::Saved<Logic::StadiumsDataModel>()->HighestStadiumOrderUnlocked = 4;
    own(60); // enough for the first stadium only
    openStadiums();
    EXPECT_FALSE(Press(StadiumButton(2))) << "a tap on a stadium's card at the side has started a match";
    const auto middle = Engine::Display().Size * 0.5f;
    // Climbs from the object at the centre of the display to the direct child of the row, because
    // a touch there hits some part inside the card. The result is "nothing" if the centre is empty
    // or the climb passes the root without meeting the row.
    const auto inTheMiddle = [&] {
        auto card = Engine::Ui::At(middle);
        while (card && card.Parent().Path() != strip()) card = card.Parent();
        return card ? card.Name() : "nothing";
    };
    EXPECT_EQ(inTheMiddle(), "Stadium 1");
    // `middle.X` is half the display's width. A drag this long must still move the row by one card
    // only, from "Stadium 1" to "Event".
    ASSERT_TRUE(Engine::Ui::Drag(strip() + "/Stadium 1", {-middle.X, 0}));
    Wait(1);
    EXPECT_EQ(inTheMiddle(), "Event") << "the event's card isn't next to the suggested stadium's card";
    // 3% of half the width, which is 1.5% of the whole width. The row must spring back to the card
    // it showed before.
    ASSERT_TRUE(Engine::Ui::Drag(strip() + "/Event", {-middle.X * 0.03f, 0}));
    Wait(1);
    EXPECT_EQ(inTheMiddle(), "Event") << "a very short swipe has moved the cards";
    // A swipe below the cards also moves them, even before the finger is lifted.
    const auto sizeOfNext = [] { return Find(strip() + "/Stadium 2").LocalScale().X; };
    const float before = sizeOfNext();
    // 0.34 of half the height is 17% of the height, measured from the bottom edge, which lies
    // below the cards.
    Engine::Vector2 finger{middle.X, middle.Y * 0.34f};
    Engine::Input::TouchAt(finger, Engine::TouchPhase::Began);
    // 20 moves of 1/25 of half the width add up to 80% of it, or 40% of the display's width,
    // within a third of a second.
    for (int i = 0; i < 20; ++i) {
        Engine::App::Step(1 / 60.f);
        Engine::Input::TouchAt(finger += {-middle.X / 25, 0}, Engine::TouchPhase::Moved);
    }
    // Has to be checked before the touch ends. Afterwards the row would settle on the next card
    // anyway, and the check would say nothing about following the finger.
    EXPECT_GT(sizeOfNext(), before + 0.05f);
    Engine::Input::TouchAt(finger, Engine::TouchPhase::Ended);
    Wait(1);
    EXPECT_EQ(inTheMiddle(), "Stadium 2");
    ASSERT_TRUE(Pressed("BackButton"));
    EXPECT_TRUE(WaitFor(FrontEndScreenType::MainMenu));
}

/// The next screen has a button for the event at the same place. If the second tap pressed it, the player's next "Play" would open the event.
TEST_F(Menu, ADoubleTapOnPlayDoesntSelectTheEventOnTheNextScreen) {
    StartInMenu();
    // The card in the middle is drawn larger than those at its sides, so comparing two scales
    // tells which of them is selected.
    const auto isEventInTheMiddle = [] { return Find(strip() + "/Event").LocalScale().X > Find(strip() + "/Stadium 1").LocalScale().X; };
    // Measured before the first tap, since the button is gone once the next screen is open. The
    // second tap needs the same point, whatever lies there by then, so the touches go to a
    // position and not to a named object.
    const auto box = Engine::Rect::Of(Find("PlayButton")).OnScreen();
    const auto tap = [place = box.Min + box.Size() * 0.5f] {
        Engine::Input::TouchAt(place, Engine::TouchPhase::Began);
        Wait(0.05f);
        Engine::Input::TouchAt(place, Engine::TouchPhase::Ended);
        Wait(0.1f);
    };
    tap();
    ASSERT_TRUE(WaitFor(FrontEndScreenType::LevelSelect));
    tap();
    Wait(1);
    EXPECT_FALSE(isEventInTheMiddle());
    // The counterpart of the check above: a deliberate tap on the event's button does select the
    // event. Without it, the test would also pass if the comparison of the cards could not become
    // true.
    ASSERT_TRUE(Pressed("LimitedAttemptButton"));
    Wait(1);
    EXPECT_TRUE(isEventInTheMiddle());
}

TEST_F(Menu, ATapEndsThePresentationOfANewStadium) {
    StartInMenu();
    unlockThirdStadium();
    // About 0.3 s of the presentation have passed at the tap, so without the tap some 1.7 s would
    // remain. A limit of 1 s is met only if the tap has shortened it.
    ASSERT_TRUE(WaitFor(PopUpScreenType::Bundle, 1)) << "the tap didn't shorten the presentation, which lasts 2 s";
    EXPECT_EQ(Logic::Saved<Logic::PlayerDataModel>()->LevelUnlockRevealID, 0u);
    EXPECT_EQ(Logic::Saved<Logic::ShopDataModel>()->GetAvailableRewardOffers().size(), 1u)
        << "the offer for a new stadium isn't available after its presentation";
}

/// The presentation is repeated at the next start.
TEST_F(Menu, ANewStadiumIsLoggedOnceIfTheAppEndsWhileItsOfferLoads) {
    Engine::Device().Platform = Engine::Platform::Android; // analytics are sent only on phones
    StartInMenu();
    int logged = 0;
    // Adds the events of the current run to `logged`, so it has to be called once in each run:
    // before `End()` in the first, and after the offer has appeared in the second.
    const auto count = [&] {
        for (const auto& event : AnalyticsService().Events) logged += event.Name == "level_up";
    };
    unlockThirdStadium();
    // A single step lets the app handle the tap, but leaves the offer no time to load. The stadium
    // is still marked as new then, which is the state in which the app is to end.
    Engine::App::Step(1 / 60.f);
    EXPECT_EQ(Logic::Saved<Logic::PlayerDataModel>()->LevelUnlockRevealID, 3u) << "the offer has already loaded";
    count();
    End();
    StartInMenu();
    unlockThirdStadium();
    ASSERT_TRUE(WaitFor(PopUpScreenType::Bundle));
    count();
    // 0 would mean that the new stadium wasn't logged at all, and 2 that the repeated presentation
    // logged it again.
    EXPECT_EQ(logged, 1);
}

TEST_F(Menu, AStadiumCanBeChosenAfterAReloadHasInterruptedThePresentationOfANewStadium) {
    StartInMenu();
    beginPresentationOf(1);
    leaveForLong();
    ASSERT_TRUE(WaitFor(FrontEndScreenType::MainMenu));
    Wait(1);
    Logic::Saved<Logic::PlayerDataModel>()->LevelUnlockRevealID = 0; // as in the save of another phone
    openStadiums();
    // This tap is the actual check. Anything that the interrupted presentation had left in front
    // of the cards would catch it.
    PressButton(StadiumButton(1));
}

TEST_F(Menu, AStadiumCanBeChosenAfterAnExceptionInThePresentationOfANewStadium) {
    if (!Fault::CanHappen) GTEST_SKIP() << "needs a debug build";
    StartInMenu();
    // Has to exist before the stadiums open, because the exception must strike during the
    // presentation that begins there.
    const Fault fault("reveal level_select_screen_view.cpp", 2);
    beginPresentationOf(1);
    Wait(1); // until the row of stadiums has stopped scrolling
    EXPECT_TRUE(fault.HasHappened());
    PressButton(StadiumButton(1));
    // The provoked exception is expected, so it is removed from the collected errors.
    Faults.clear();
}

/// The player can't open these screens again, and the form would lose his text.
TEST_F(Menu, AReloadDoesntCloseAPrizeAnIntroductionOrTheFeedbackForm) {
    StartInMenu();
    // A download that is already running has to end before the web service is slowed down, or it
    // would take part in the timing of the next steps.
    ASSERT_TRUE(StepUntil([] { return !Logic::RemoteDataBackgroundLoader::IsDownloading(); }, 60));
    Script("web_service.seconds", "2");
    Logic::GotoFrontEndScreen(FrontEndScreenType::LeagueReveal);
    leaveForLong(); // while the introduction loads
    Wait(5);
    Script("web_service.seconds", "0");
    // The introduction was still loading when the player left. It must be open afterwards, not
    // replaced by the main menu.
    EXPECT_EQ(shown(), "LeagueReveal");
    Logic::GotoFrontEndScreen(FrontEndScreenType::MainMenu);
    for (const auto* name : {"FeedbackForm", "GachaReward", "LeagueReward", "LeagueReveal"}) {
        SCOPED_TRACE(name);
        const auto opened = Host::OpenScreen(name);
        // The screen is fully open once this routine has ended. Leaving earlier would repeat the
        // case above, a screen that is still loading.
        ASSERT_TRUE(StepUntil([&] { return opened->IsDeleted(); }));
        leaveForLong();
        // A reload creates new model objects, so a different object proves that it took place even
        // if the coins are the same. The old one is noted after the return because the reload
        // finishes only in later steps.
        const auto before = Logic::Saved<Logic::WalletDataModel>();
        EXPECT_TRUE(StepUntil([&] { return Logic::Saved<Logic::WalletDataModel>() != before; }, 10)) << "the save wasn't reloaded";
        Wait(1);
        EXPECT_EQ(shown(), name);
    }
}

TEST_F(Menu, AReloadClosesAllPopUps) {
    StartInMenu();
    Globals::PopUps->Show(PopUpScreenType::Campaign);
    Globals::PopUps->GetPopup(PopUpScreenType::YesNo); // loads the pop-up that is shown in front later
    ASSERT_TRUE(WaitFor(PopUpScreenType::Campaign));
    Wait(1);
    Globals::PopUps->ShowInFront(PopUpScreenType::YesNo);
    leaveForLong();
    // Stops in the first step in which the loading screen is active, so that a pop-up which closes
    // a little later is still noticed. Both the ordinary pop-up and the one in front of it must be
    // gone by then.
    ASSERT_TRUE(StepUntil([] { return Globals::LoadingScreenPresenter->IsActive(); }, 1));
    EXPECT_FALSE(Globals::PopUps->IsShowingPopUp()) << shown() << " is shown above the loading screen";
}

TEST_F(Menu, ANewPlayerIdDoesntHideTheLoadingScreenWhileTheMenuLoads) {
    StartInMenu();
    OpenMatch();
    ReturnFromMatch();
    // The routine runs alongside the loading of the menu, since both advance with the same steps.
    // Its handle is kept to find out later whether it has ended.
    const auto id = Tech::New<Tech::Coroutine>(Globals::AssignLocalPlayerID(true));
    const auto isOpen = [] { return Globals::SectionController->CurrentSection != nullptr; };
    // Ends at whichever comes first, the open menu or the hidden loading screen. The next check
    // then tells which one it was.
    ASSERT_TRUE(StepUntil([&] { return isOpen() || !Globals::LoadingScreenPresenter->IsActive(); }, 30)) << "the menu doesn't open within 30 s";
    EXPECT_TRUE(isOpen()) << "the loading screen was hidden before the menu was open";
    EXPECT_TRUE(id->IsDeleted()) << "the id arrived too late for this test";
}

/// On each visit, the menu opens at most one pop-up or screen by itself, the most urgent one. From the third case on, each case adds a pop-up or
/// screen that is more urgent than all before.
TEST_F(Menu, TheMenuOpensTheMostUrgentPopUpOrScreenFirst) {
    StartInMenu();
    const auto menu = Globals::ScreenModels->GetDataModel<Logic::MainMenuScreenModel>();
    const auto& tables = *Logic::MetaData::Instance;
    // The menu decides what to open when it is entered, so each case leaves it for the settings
    // and comes back. The second of waiting gives the chosen pop-up or screen time to load.
    const auto comeBack = [] {
        for (const auto screen : {FrontEndScreenType::Settings, FrontEndScreenType::MainMenu}) {
            ASSERT_TRUE(GoTo(screen));
        }
        Wait(1);
    };

    // A league's result is ready. The first time, the introduction to leagues opens before it.
    Logic::Saved<Logic::LeagueDataModel>()->HasCollectedReward = false;
    // The order of the cases matters, since what one case makes due stays in the save for the
    // next. In the first, a campaign and the league's result are both due, and the campaign wins.
    // The second marks the campaign as announced, so the introduction to leagues gets its turn.
    const struct {
        std::string Shown;
        std::function<void()> MakeDue;
    } cases[] = {
        {"Campaign",
         [] { Logic::Saved<Logic::CampaignDataModel>()->HasShownInitialCampaignLaunch = false; }}, // a campaign runs, but wasn't announced yet
        {"LeagueReveal", [] { Logic::Saved<Logic::CampaignDataModel>()->HasShownInitialCampaignLaunch = true; }},
        {"LimitedAttemptGachaReward", [] { Logic::Saved<Logic::LimitedAttemptDataModel>()->RewardIDReadyToCollect = 2; }},
        {"SoftUpdate", [&] { tables.ParsedConstantData->MinimumRecommendedBuild = "99.0.0"; }},
        {"MatchReconciliation",
         [&] { Logic::Saved<Logic::PlayerLostMatchDataModel>()->SetMatchEntered(*tables.AllStadiums.front(), 0, Logic::MatchmakingResult::User); }},
        {"DeleteInformation", [] { Logic::SavedHere<Logic::LocalPlayerDataModel>()->FlagAccountForDeletion(); }},
        {"UserMigration", [&] { menu->HasMigrationRewardToCollect = true; }},
    };
    for (const auto& one : cases) {
        one.MakeDue();
        comeBack();
        EXPECT_EQ(shown(), one.Shown);
        // Expected to be false in the first case, where the campaign takes precedence, and true
        // from the second case on, where the introduction has been shown.
        EXPECT_EQ(Logic::SavedHere<Logic::LocalPlayerDataModel>()->HasSeenLeagueReveal, one.Shown != "Campaign")
            << "the introduction to leagues counts as seen before it was shown, or doesn't count as seen afterwards";
        if (Globals::PopUps->CurrentPopUp) Globals::PopUps->DismissCurrentPopup();
        EXPECT_FALSE(Globals::PopUps->CurrentPopUp) << "another pop-up has opened as soon as the first one was closed";
        Wait(1);
    }
    // The third case set this to 2. It must be back at 0, which means that no reward is waiting,
    // once that reward has been shown.
    EXPECT_EQ(Logic::Saved<Logic::LimitedAttemptDataModel>()->RewardIDReadyToCollect, 0u) << "the event's reward can be collected twice";
}

TEST_F(Menu, AnUpdateNoticeThatIsStillLoadingWhenThePlayerLeavesTheMenuAppearsOnHisReturn) {
    StartInMenu();
    // Far above the version of the running app, so the notice of an update becomes due.
    Logic::MetaData::Instance->ParsedConstantData->MinimumRecommendedBuild = "99.0.0";
    ASSERT_TRUE(GoTo(FrontEndScreenType::Settings));
    ASSERT_TRUE(GoTo(FrontEndScreenType::MainMenu));
    // The player has to leave exactly while the notice is loading. Once it had opened, the test
    // would no longer cover a notice that finishes loading on another screen.
    ASSERT_TRUE(StepUntil([] { return Globals::PopUps->GetPopUp(PopUpScreenType::SoftUpdate)->IsLoading(); }));
    ASSERT_TRUE(GoTo(FrontEndScreenType::Settings));
    Wait(1);
    EXPECT_FALSE(Globals::PopUps->IsShowingPopUp());
    ASSERT_TRUE(GoTo(FrontEndScreenType::MainMenu));
    EXPECT_TRUE(WaitFor(PopUpScreenType::SoftUpdate));
}

TEST_F(Menu, AnErrorInTheChecksAfterAMatchDoesntBlockTheMenu) {
    // Throws in a single query and does nothing elsewhere, so the error has one known source and a
    // text that can be recognised.
    struct Broken : Logic::ILeaguesManager {
        void RefreshData() override {}
        void Initialise() override {}
        void SetCurrentPlace() override {}
        bool ShowLadderPopUp() const override { throw std::runtime_error("no ladder"); }
    };
    StartInMenu();
    OpenMatch();
    // Replaced only after the match has opened. The start and the way into the match use the real
    // manager, and the checks on the return meet this one.
    Globals::LeagueManager = std::make_shared<Broken>();
    ReturnFromMatch();
    EXPECT_TRUE(WaitFor(SectionType::FrontEnd));
    EXPECT_TRUE(Pressed("PlayButton"));
    // The menu must not simply swallow the error: its text has to be among the collected errors.
    // After that it is removed, as it was expected.
    EXPECT_NE(Faults.find("no ladder"), std::string::npos);
    Faults = "";
}

TEST_F(Menu, TheReportOfALostMatchIsShownUntilItIsConfirmed) {
    StartInMenu();
    const auto lost = Logic::Saved<Logic::PlayerLostMatchDataModel>();
    lost->SetMatchEntered(*Logic::MetaData::Instance->AllStadiums.at(2), 0, Logic::MatchmakingResult::User);
    // Shows that the report uses the recorded fee and not the one from the stadium's table: 2500
    // must appear as "-2.5k".
    lost->EntryFee = 2500; // no stadium has this fee
    Globals::PopUps->Show(PopUpScreenType::MatchReconciliation);
    ASSERT_TRUE(WaitFor(PopUpScreenType::MatchReconciliation));
    Wait(0.5f);
    EXPECT_EQ(TextOf("EntryFee"), "-2.5k");
    EXPECT_EQ(TextOf("TrophyFee"), "0") << "the report of a lost match shows lost trophies, although the player had none at this stadium";
    // Going back closes the report without confirming it, so the record must remain and the report
    // can be shown again. Only the button below deletes the record.
    PressBack();
    EXPECT_TRUE(lost->HasLostMatchRecorded());
    Globals::PopUps->Show(PopUpScreenType::MatchReconciliation);
    ASSERT_TRUE(WaitFor(PopUpScreenType::MatchReconciliation));
    Wait(0.5f);
    ASSERT_TRUE(Pressed("ConfirmationButton"));
    EXPECT_FALSE(lost->HasLostMatchRecorded());
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp);
}

TEST_F(Menu, TheCoinCounterCountsUpAfterAMatch) {
    StartInMenu();
    own(1000);
    // Lets the counter reach 1,000 before the match, since it is the number last shown that it
    // starts from on the return.
    Wait(1);
    EXPECT_EQ(coinsAtTheTop(), "1,000");
    OpenMatch();
    own(1500);
    leaveMatch();
    // Right after the return the old number must still be there, although the save already holds
    // 1500. Within half a second the counter climbs to 1,500 and shows the difference, 1500 - 1000
    // = 500, beside it.
    EXPECT_EQ(coinsAtTheTop(), "1,000");
    Wait(0.5f);
    EXPECT_EQ(coinsAtTheTop(), "1,500");
    EXPECT_EQ(TextOf("SoftCurrencyEarnedText"), "+500");
}

TEST_F(Menu, TheCardsButtonIsMarkedUntilThePlayerHasSeenHisNewCards) {
    StartInMenu();
    // Waits briefly before it looks, so that the view has had time to react to the change made
    // just before.
    const auto isPointedOut = [] {
        Wait(0.1f);
        return Find("CardsNewCardTextObject").IsActiveInScene();
    };
    EXPECT_FALSE(isPointedOut());
    Logic::Saved<Logic::CardsDataModel>()->AddCards(20, 1);
    EXPECT_TRUE(isPointedOut());
    ASSERT_TRUE(Pressed("CardsButton"));
    ASSERT_TRUE(WaitFor(FrontEndScreenType::CardInventory));
    EXPECT_FALSE(isPointedOut());
    Logic::Saved<Logic::CardsDataModel>()->AddCards(20, 1); // another copy isn't a new card
    EXPECT_FALSE(isPointedOut());
    // A card that the player didn't own yet brings the mark back, even while the screen with the
    // cards is still open.
    Logic::Saved<Logic::CardsDataModel>()->AddCards(21, 1);
    EXPECT_TRUE(isPointedOut());
}

TEST_F(Menu, ABagThatBecomesReadyDuringAMatchIsShownAsReady) {
    StartInMenu();
    // Slots are counted from 0 here, but from 1 in the names of the objects, so this is "Slot1"
    // below.
    Globals::GachasManager->GachaSlotManager->StartUnlockingGacha(0);
    OpenMatch();
    // Moves the clock on without running the app in between, so the bag's waiting time ends while
    // no menu is there to notice it.
    Engine::Clock::Jump(3600);
    ReturnFromMatch();
    ASSERT_TRUE(StepUntil([] { return IsShown("Slot1"); }));
    EXPECT_TRUE(Find("Slot1").Child("UnlockedState").Active()) << "a bag that became ready during a match isn't shown as ready";
}

// The screen is passed by value because it is used after the routine was suspended, when a
// reference to the caller's variable could be dangling.
Tech::Routine openLater(FrontEndScreenType screen) {
    co_await Tech::NextFrame(); // all views were already updated in this frame, so the screen's first update comes in the next one
    Logic::GotoFrontEndScreen(screen);
}

/// Players notice even a single frame with wrong contents.
TEST_F(Menu, AMenuScreenIsCompleteInItsFirstFrame) {
    Engine::Display().Size = {1280, 960}; // at this size, rows of cards wrap
    StartInMenu();
    Logic::Saved<Logic::CardsDataModel>()->AddCards(20, 1);
    // Writes one line for each visible text, with its position in whole pixels, its path and its
    // contents. A text that is merely moved by a late layout therefore counts as a difference,
    // just like a wrong word.
    const auto look = [] {
        std::string all;
        for (const auto& text : Find("WendrockMain/ScreenCanvas/Screens").GetAllBelow<Engine::Text>()) {
            if (!text->Object().IsActiveInScene()) continue;
            const auto at = Engine::Rect::Of(text->Object()).ToPixels().Origin;
            all += fmt::format("{:.0f} {:.0f} {}: {}\n", at.X, at.Y, text->Object().Path(), text->Value());
        }
        return all;
    };
    using enum FrontEndScreenType;
    for (const auto screen : {Shop, LimitedAttempt, Campaign, CardInventory}) {
        Tech::New<Tech::Coroutine>(openLater(screen));
        ASSERT_TRUE(WaitFor(screen));
        // Taken as soon as the screen counts as open, without another step. A step in between
        // would hide the very frame that this test is about.
        const auto first = look();
        Wait(0.1f);
        EXPECT_EQ(first, look()) << Engine::NameOf(screen);
    }
}

TEST_F(Menu, ThePlayButtonIsUsableWithinOneAndAHalfSecondsAfterAMatch) {
    StartInMenu();
    OpenMatch();
    ReturnFromMatch();
    const auto place = Engine::Display().Size * Engine::Vector2{0.85f, 0.1f}; // on the button
    // Asks what a touch at this place would hit. Searching for the button by name would also find
    // it while something in front of it still catches the touches.
    EXPECT_TRUE(StepUntil([&] { return Engine::Ui::At(place).Name() == "PlayButton"; }, 1.5f));
    EXPECT_FALSE(Globals::ScreenModels->GetDataModel<Logic::MainMenuScreenModel>()->WasInGame)
        << "the button is usable before the menu has checked what to show after the match";
}

TEST_F(Menu, AfterAMatchTheIntroductionToLeaguesOpensOnlyAfterTheAd) {
    StartInMenu();
    OpenMatch();
    showAdAfterMatch();
    Logic::Saved<Logic::LeagueDataModel>()->HasCollectedReward = false;
    bool isOver = false;
    // Connected before the return to the menu, so that the end of the ad can't be missed. The two
    // checks of `isOver` then place it between the waiting pop-up and the introduction.
    On(Globals::AdsManager->InterstitalFinished, [&] { isOver = true; });
    ReturnFromMatch();
    ASSERT_TRUE(WaitFor(PopUpScreenType::Waiting));
    EXPECT_FALSE(isOver);
    ASSERT_TRUE(WaitFor(FrontEndScreenType::LeagueReveal));
    EXPECT_TRUE(isOver);
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp);
}

/// The save is reloaded when the player returns from the ad. A loading screen would close the result, which he can't open again.
TEST_F(Menu, TheLeaguesResultStaysOpenIfTheAdBeforeItTookMoreThan30Seconds) {
    StartInMenu();
    OpenMatch();
    showAdAfterMatch();
    Logic::Saved<Logic::LeagueDataModel>()->HasCollectedReward = false;
    Logic::Saved<Logic::LeagueDataModel>()->PreviousWeekPlace = 30; // a place without a prize
    // Otherwise the introduction to leagues would open in place of the result.
    Logic::SavedHere<Logic::LocalPlayerDataModel>()->HasSeenLeagueReveal = true;
    // The reload replaces the models in memory, so the edits above have to be saved first or they
    // would be lost.
    Globals::RemotePlayerData->SaveAsync();
    Script("ads.closes", "no"); // the ad counts as ended 5 s after the return
    ReturnFromMatch();
    ASSERT_TRUE(StepUntil([] { return Globals::AdsManager->IsShowingAd(); }));
    // The ad counts as ended 5 s after the return, and the result opens then. With 6 s for the web
    // service, the reload ends about a second later, while the result is on screen.
    Script("web_service.seconds", "6"); // so that the reload ends after the result has opened
    leaveForLong();
    ASSERT_TRUE(WaitFor(FrontEndScreenType::LeagueReward));
    // Longer than the 6 s of the web service, so the reload is over when the result is checked.
    Wait(8);
    EXPECT_EQ(shown(), "LeagueReward");
}

/// After a match, the menu shows no offer until the player returns from another menu screen, such as the shop.
TEST_F(Menu, TheMenuShowsAnOfferAfterAVisitToTheShopButNotAfterAMatch) {
    StartInMenu();
    View::GameGlobals::Debug->DisableTutorial = false; // `true` would also suppress offers
    OpenMatch();
    ReturnFromMatch();
    ASSERT_TRUE(WaitFor(SectionType::FrontEnd));
    Wait(1);
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp);
    ASSERT_TRUE(Pressed("StoreButton"));
    ASSERT_TRUE(WaitFor(FrontEndScreenType::Shop));
    Wait(0.5f);
    ASSERT_TRUE(Pressed("HomeButton"));
    ASSERT_TRUE(WaitFor(PopUpScreenType::Bundle));
    // Both buttons must be hidden; a single visible one makes the condition true and the check
    // fail.
    EXPECT_FALSE(Find("PlayButton").IsActiveInScene() || Find("HomeButton").IsActiveInScene()) << "the menu's buttons are visible behind the offer";
    PressBack();
    Wait(0.5f);
    EXPECT_TRUE(Find("HomeButton").IsActiveInScene());
    // A second way out of the menu and back, this time through the stadiums. The offer has already
    // been shown, so this return must bring up nothing.
    EXPECT_TRUE(Pressed("PlayButton"));
    ASSERT_TRUE(WaitFor(FrontEndScreenType::LevelSelect));
    Wait(0.5f);
    PressBack();
    ASSERT_TRUE(WaitFor(FrontEndScreenType::MainMenu));
    Wait(1);
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp) << "the offers are shown at each return to the menu";
}

TEST_F(Menu, AnOfferThatIsStillLoadingDoesntAppearAboveAnotherScreen) {
    StartInMenu();
    View::GameGlobals::Debug->DisableTutorial = false; // `true` would also suppress offers
    ASSERT_TRUE(GoTo(FrontEndScreenType::Settings));
    ASSERT_TRUE(GoTo(FrontEndScreenType::MainMenu));
    ASSERT_TRUE(StepUntil([] { return Globals::PopUps->GetPopUp(PopUpScreenType::Bundle)->IsLoading(); }));
    Logic::GotoFrontEndScreen(FrontEndScreenType::LeagueReveal); // this screen must load, too
    // Here the wait is meant to run out. It looks after each step for 2 s, so it also catches an
    // offer that appears only briefly.
    EXPECT_FALSE(StepUntil([] { return Globals::PopUps->IsShowingPopUp(); }, 2));
    EXPECT_TRUE(IsAt(FrontEndScreenType::LeagueReveal));
}

/// Taps and swipes at random places. These touches must cause no exception, and afterwards the player must still be able to choose a match.
///   TOUCHES=10000 TOUCH_SEED=7 build/debug/test_journeys --gtest_filter='*Touches*'    more touches, at other places
TEST_F(Menu, AThousandRandomTouchesCauseNoError) {
    StartInMenu();
    const char *wanted = std::getenv("TOUCHES"), *seed = std::getenv("TOUCH_SEED");
    const int touches = wanted ? std::atoi(wanted) : 1000;
    // The default seed is fixed, so the same touches come in each run and an error can be
    // reproduced.
    std::mt19937 chance(seed ? static_cast<unsigned>(std::atoi(seed)) : 5);
    const auto size = Engine::Display().Size;
    std::uniform_real_distribution<float> across(0, size.X), up(0, size.Y);
    for (int i = 0; i < touches; ++i) {
        // The braces matter: they guarantee that the horizontal position is drawn before the
        // vertical one. In a call with parentheses the order would be up to the compiler, and the
        // same seed could lead to other places.
        const Engine::Vector2 at{across(chance), up(chance)};
        Engine::Input::TouchAt(at, Engine::TouchPhase::Began);
        Engine::App::Step(1 / 60.f);
        // Every fifth touch, beginning with the first, moves sideways before it ends, which makes
        // 200 swipes in 1000 touches. The extra step lets the app see the movement as a frame of
        // its own.
        if (i % 5 == 0) {
            Engine::Input::TouchAt({across(chance), at.Y}, Engine::TouchPhase::Moved);
            Engine::App::Step(1 / 60.f);
        }
        Engine::Input::TouchAt(at, Engine::TouchPhase::Ended);
        Wait(0.1f);
        // A match may be left only when it is fully open. During a transition or behind the
        // loading screen, the loop just continues with the next touch.
        const bool isLoading = Globals::SectionController->IsTransitioning() || Globals::LoadingScreenPresenter->IsActive();
        if (Logic::CurrentSectionType() == SectionType::Game && !isLoading) {
            // Stops the whole test if the match can't be left. The ASSERT inside the helper alone
            // would end only the helper, and the touches would go on.
            ASSERT_NO_FATAL_FAILURE(leaveMatch());
        }
    }
    // The last touch may have started a change between menu and match, so this has to finish
    // before it is clear which of the two must be left.
    ASSERT_TRUE(StepUntil([] { return !Globals::SectionController->IsTransitioning(); }, 30));
    if (Logic::CurrentSectionType() == SectionType::Game) leaveMatch();
    ASSERT_TRUE(WaitFor(SectionType::FrontEnd)) << Engine::Ui::Read();
    closePopUps();
    Logic::GotoFrontEndScreen(FrontEndScreenType::MainMenu);
    Wait(2); // the menu may open another pop-up
    closePopUps();
    openStadiums();
}

}
