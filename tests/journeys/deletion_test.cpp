// Tests the deletion of an account. The player can cancel the deletion for seven days after his request.
#include "logic/core/localization_manager.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/settings_data_model.h"
#include "logic/data/remote/remote_save_player_data.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/popups/pop_ups.h"
#include "tests/journeys/fault.h"
#include "tests/journeys/way_home.h"

using Engine::Scenes::Find;
using Logic::Globals;

namespace {

// Drives the deletion pop-up as a player would, then compares the deletion date in the save with
// the device's own copy. The tests switch the scripted web service off and on, and move the
// engine's clock instead of waiting for days. Whether an account survives is judged by its
// `PlayerID`: a deletion shows up as a different id. Service state, clock and saved data carry
// over between the steps of a test, so their order matters.
struct Deletion : GameTest {
    // The date of the deletion, in the player's save and in this device's own data; `Min`: none.
    static Engine::DateTime inSave() { return Logic::Saved<Logic::PlayerDataModel>()->AccountDeleteDate; }
    static Engine::DateTime onDevice() { return Logic::SavedHere<Logic::LocalPlayerDataModel>()->AccountDeleteDate; }
    // True as soon as no remote save is waiting to be sent. It doesn't look at the deletion
    // request in particular, so another unsent save also makes it false.
    static bool isConfirmed() { return !Logic::RemoteSave().IsUnsent(); }
    /// Saves that the player has seen the cup's announcement. Otherwise, it would open first after a restart.
    static void saveSeenAnnouncement() {
        const auto save = Globals::RemotePlayerData->SaveAsync();
        // A failed `ASSERT_TRUE` in this helper leaves only the helper; the calling test goes on.
        ASSERT_TRUE(Engine::Ui::StepUntil([&] { return save->IsDeleted() && isConfirmed(); }));
    }
    /// Opens the pop-up in which the player can request the deletion.
    static void open() {
        Globals::PopUps->Show(Logic::PopUpScreenType::DeleteInformation);
        ASSERT_TRUE(WaitFor(Logic::PopUpScreenType::DeleteInformation));
        Wait(0.5f);
    }
    static void press(const std::string& name) {
        PressButton(name);
        Wait(0.5f);
    }
};

TEST_F(Deletion, AnAccountDeletionIsScheduledForSevenDaysLaterAndCanBeCancelled) {
    StartInMenu();
    open();
    PressBack();
    EXPECT_TRUE(Globals::PopUps->IsShowing(Logic::PopUpScreenType::DeleteInformation))
        << "the back key has closed the pop-up about the deletion of the account";
    press("OkButton");
    // The date was set when the button was pressed, at least half a second ago, so slightly less
    // than 7 days remain. The tolerance of 0.01 days is about 14 minutes.
    for (const auto date : {inSave(), onDevice()}) EXPECT_NEAR((date - Engine::Clock::UtcNow()).TotalDays(), 7, 0.01);
    EXPECT_TRUE(Find("AccountDeletionRequestedPanel").IsActiveInScene());
    EXPECT_FALSE(Find("AccountDeletionPanel").IsActiveInScene());
    press("RestoreButton");
    for (const auto date : {inSave(), onDevice()}) EXPECT_EQ(date, Engine::DateTime::Min());
    press("OkCancelledButton");
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp);
}

TEST_F(Deletion, ThePlayerSeesWhetherTheWebServiceHasConfirmedHisRequest) {
    StartInMenu();
    const std::string panels = "WendrockMain/ScreenCanvas/PopUp/DeleteInformationPopup/Panel/Body/Content/";
    const auto reads = [&panels](const char* panel) { return TextOf(panels + panel + "/Message"); };
    // Everything from the start must be sent before the service goes down. Otherwise, an older
    // save could be the unsent one, rather than the request.
    ASSERT_TRUE(Engine::Ui::StepUntil(isConfirmed));
    open();
    Script("web_service", "down");
    FillDisk("RemoteSaveBackUp"); // an unconfirmed request must be recognised even if the disk is too full for its backup file
    press("OkButton");
    EXPECT_EQ(reads("AccountDeletionRequestedPanel"), Engine::Language::Get("delete_account_requested_offline"));
    Script("web_service", "");
    ASSERT_TRUE(Engine::Ui::StepUntil(isConfirmed, 60));
    // Ends the full disk only now, so the confirmation above had to arrive while the disk was
    // still full.
    Engine::Files::OnStep({});
    Wait(0.1f);
    // No button was pressed since the offline message: the open panel must change its text by
    // itself.
    EXPECT_EQ(reads("AccountDeletionRequestedPanel"), Engine::Language::Get("delete_account_requested"));
    Script("web_service", "down");
    press("RestoreButton");
    EXPECT_EQ(reads("AccountDeletionCancelledPanel"), Engine::Language::Get("delete_account_cancelled_offline"));
}

/// The player requests the deletion while the web service is unavailable, and returns only after the deletion's date.
TEST_F(Deletion, AnAccountIsntDeletedIfTheWebServiceHasntConfirmedTheRequest) {
    StartInMenu();
    const auto player = Logic::SavedHere<Logic::LocalPlayerDataModel>()->PlayerID;
    const auto asksAgain = [] { return IsShown("AccountDeletionPanel"); };
    saveSeenAnnouncement();
    // Both rounds share one test, so each must end with the pop-up closed and no date left. The
    // restart in the first round leaves a running game for the second.
    for (const bool wasClosed : {true, false}) {
        SCOPED_TRACE(wasClosed ? "the app was closed" : "the app was in the background");
        open();
        Script("web_service", "down");
        press("OkButton");
        Wait(1);
        if (wasClosed) End();
        else Engine::App::Pause(true);
        // Eight days are one more than the deletion's seven, so the date has already passed when
        // the player returns.
        Engine::Clock::Advance(8 * 86400);
        Script("web_service", "");
        if (wasClosed) Start();
        else Engine::App::Pause(false);
        ASSERT_TRUE(Engine::Ui::StepUntil(asksAgain, 90)) << Engine::Ui::Read();
        // Gives a late deletion time to happen before the id is compared.
        Wait(5);
        EXPECT_TRUE(asksAgain());
        EXPECT_EQ(Logic::SavedHere<Logic::LocalPlayerDataModel>()->PlayerID, player);
        for (const auto date : {inSave(), onDevice()}) EXPECT_EQ(date, Engine::DateTime::Min());
        press("CancelButton");
        EXPECT_FALSE(Globals::PopUps->IsShowing(Logic::PopUpScreenType::DeleteInformation));
    }
}

TEST_F(Deletion, AnOpenGameDeletesTheAccountOnItsDateButKeepsItsLanguage) {
    StartInMenu();
    Logic::SavedHere<Logic::SettingsDataModel>()->ChangeLanguageSettings(); // to Hindi
    const auto player = Logic::SavedHere<Logic::LocalPlayerDataModel>()->PlayerID;
    open();
    press("OkButton");
    // Stops two seconds before the date (604800 - 2 = 604798 seconds), so that it passes while the
    // game is open.
    Engine::Clock::Advance(7 * 86400 - 2);
    ASSERT_TRUE(Engine::Ui::StepUntil([&] { return Logic::SavedHere<Logic::LocalPlayerDataModel>()->PlayerID != player; }, 60)) << Engine::Ui::Read();
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << "the menu didn't open after the old account was deleted";
    EXPECT_EQ(onDevice(), Engine::DateTime::Min());
    // The restart proves that the language was stored and not just kept in memory.
    End();
    Start();
    ASSERT_TRUE(Engine::Ui::StepUntil(HasStarted, 60));
    EXPECT_EQ(Logic::LocalizationManager::GetLanguageIdentifier(), "hi")
        << "after the deletion, the game doesn't use the language that was selected before";
}

TEST_F(Deletion, TheOldMenuIsCoveredUntilTheTutorialOfTheNewGuestBegins) {
    StartInMenu();
    saveSeenAnnouncement();
    End();
    Start(); // this start doesn't skip the tutorial
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd));
    open();
    press("OkButton");
    Engine::Clock::Advance(7 * 86400 - 2);
    const auto isCovered = [] { return Globals::LoadingScreenPresenter->IsActive(); };
    // Wait for the cover to appear first. Without this, the next wait could end at once, before
    // the deletion has begun.
    ASSERT_TRUE(Engine::Ui::StepUntil(isCovered, 10));
    ASSERT_TRUE(Engine::Ui::StepUntil([&] { return !isCovered(); }, 60));
    EXPECT_EQ(Logic::CurrentSectionType(), Logic::SectionType::Tutorial);
    Wait(3);
    EXPECT_EQ(Globals::CurrentScreenController()->ActiveScreen()->ScreenID(), static_cast<int>(Logic::TutorialScreenType::OnBoardingGameplay));
}

/// The game can't continue after an error during the deletion. It must ask for a restart; otherwise the loading screen would stay open forever.
TEST_F(Deletion, AnAccountDeletionInterruptedByAnErrorIsCompletedAfterARestart) {
    if (!Fault::CanHappen) GTEST_SKIP() << "needs a debug build";
    for (const bool isAway : {false, true}) {
        SCOPED_TRACE(isAway ? "the app was in the background" : "the game was open");
        StartInMenu();
        const auto player = Logic::SavedHere<Logic::LocalPlayerDataModel>()->PlayerID;
        open();
        press("OkButton");
        // An unconfirmed request wouldn't lead to a deletion, so the fault would never be reached.
        ASSERT_TRUE(Engine::Ui::StepUntil(isConfirmed));
        const Fault fault("loadPlayerData player_data_boot.cpp");
        if (isAway) {
            Globals::PopUps->DismissCurrentPopup();
            BeAway(8 * 86400);
        } else {
            Engine::Clock::Advance(7 * 86400 - 2);
        }
        ASSERT_TRUE(Engine::Ui::StepUntil(WayHome::IsToldToRestart)) << Engine::Ui::Read();
        // Shows that the request to restart came after the planned fault. Check this before the
        // faults are cleared.
        EXPECT_TRUE(fault.HasHappened());
        // Must come before the restart, or loading the player's data could fail again.
        Faults.clear();
        End();
        Start();
        ASSERT_TRUE(WaitFor(Logic::SectionType::Tutorial)) << Engine::Ui::Read();
        EXPECT_NE(Logic::SavedHere<Logic::LocalPlayerDataModel>()->PlayerID, player);
        End();
    }
}

}
