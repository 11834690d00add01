/*
 * Runs the game and checks what the player sees of the loading screen and of several pop-ups. The
 * tests call the presenters directly, press buttons as the player would, and then read the scene's
 * objects and the list of opened addresses. For failed loading, they make reads of chosen files
 * throw, and lift this again before the retry. Progress and remaining time change only as frames
 * run, so the checks on them wait first.
 */
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/popups/app_version_pop_ups.h"
#include "logic/screens/popups/pop_ups.h"
#include "tests/journeys/game_fixture.h"

using Engine::Scenes::Find;
using Logic::Globals;
using Logic::PopUpScreenType;

namespace {

struct LoadingAndPopUps : GameTest {
    static Engine::SceneObject part(const std::string& name) { return Find("WendrockMain/ScreenCanvas/LoadingScreen").FindBelow(name); }
    static std::string text(const std::string& name) { return part(name).Get<Engine::Text>()->Value(); }
    static Logic::LoadingScreenPresenter& loader() { return *Globals::LoadingScreenPresenter; }

    static void press(const std::string& name) { PressButton(InPopUp(name)); }
    static void show(PopUpScreenType type) {
        Globals::PopUps->Show(type);
        EXPECT_TRUE(WaitFor(type));
    }
    /// From now on, files with this word in their path can't be read, as on a phone that has too many open files.
    static void failToRead(const std::string& word) {
        Engine::Assets::ReleaseUnused(); // the file may have been read before
        // The handler outlives this call, so it holds its own copy of the word. Only the step
        // "read" throws.
        Engine::Files::OnStep([word](std::string_view step, const std::string& path) {
            if (step == "read" && path.find(word) != std::string::npos) throw Engine::FileError("Too many open files");
        });
    }
    /// Files can be read again.
    void recover() {
        // An empty handler replaces the one that throws. The faults gathered until now were
        // provoked on purpose, so they are dropped too.
        Engine::Files::OnStep({});
        Faults.clear();
    }
};

TEST_F(LoadingAndPopUps, TheLoadingBarShowsTheProgress) {
    StartInMenu();
    loader().SetActive(true);
    // Progress is limited to 0 to 1: -1 gives an empty bar and 7 a full one. The text has up to
    // two decimals without trailing zeros, so 0.35 is "35%" but 0.3333 is "33.33%". The bar itself
    // takes the unrounded value.
    for (const auto& [progress, share, words] :
         {std::tuple(-1.f, 0.f, "0%"), {0.35f, 0.35f, "35%"}, {0.3333f, 0.3333f, "33.33%"}, {7.f, 1.f, "100%"}}) {
        loader().ShowLoadingProgress(progress, "");
        EXPECT_EQ(text("Percentage"), words);
        EXPECT_EQ(part("Fill").Get<Engine::Image>()->Fill(), share);
    }
    EXPECT_FALSE(part("TextBack").Active());
    loader().ShowLoadingProgress(0.5f, "Stadium 1");
    EXPECT_TRUE(part("Text").IsActiveInScene());

    const auto barrier = Globals::SectionController->NewBarrier();
    const auto one = Globals::SectionController->NewTransient(), two = Globals::SectionController->NewTransient();
    // Each of the two blockers counts for half of the progress: deleting the first fills the bar
    // to 0.5, deleting the second to 1.
    barrier->AddBlocker(one);
    barrier->AddBlocker(two);
    loader().ShowLoadingProgress(barrier, "");
    one->Delete();
    Wait(0.1f);
    EXPECT_EQ(part("Fill").Get<Engine::Image>()->Fill(), 0.5f);
    two->Delete();
    Wait(0.1f);
    EXPECT_EQ(part("Fill").Get<Engine::Image>()->Fill(), 1);
}

TEST_F(LoadingAndPopUps, ALoadingScreenThatStaysOpenForTheNextStepIsResetTo0Percent) {
    StartInMenu();
    loader().SetActive(true);
    loader().ShowLoadingProgress(0.5f, "");
    // With this flag, the next SetActive(false) leaves the bar visible and only takes its progress
    // from 50% back to 0%.
    loader().ForceKeepLoaderOn = true;
    loader().SetActive(false);
    EXPECT_TRUE(part("LoadingBar").IsActiveInScene());
    EXPECT_EQ(text("Percentage"), "0%");
}

TEST_F(LoadingAndPopUps, TheLoadingSpinnerReplacesBarAndTips) {
    StartInMenu();
    loader().SetActive(true);
    loader().ShowLoadingProgress(0.5f, "");
    loader().ShowLoadingSpinner("");
    EXPECT_TRUE(part("Spinner").IsActiveInScene());
    EXPECT_FALSE(part("LoadingBar").Active() || part("TipTextPanel").Active());
    loader().SetActive(false);
    EXPECT_FALSE(part("Spinner").IsActiveInScene());
}

TEST_F(LoadingAndPopUps, APopUpThatFailedToLoadCanBeShownLater) {
    StartInMenu();
    const auto load = [] {
        const auto popUp = Globals::PopUps->Show(PopUpScreenType::FeedbackForm);
        // The handle is deleted whether loading succeeds or fails, so this wait ends in both
        // cases. Only HasValueBeenSet tells them apart.
        EXPECT_TRUE(Engine::Ui::StepUntil([&] { return popUp->IsDeleted(); }));
        EXPECT_FALSE(Globals::PopUps->IsLoadingPopup()) << "a pop-up still counts as loading after its loading has ended or failed";
        return popUp->HasValueBeenSet;
    };
    failToRead("Feedback");
    EXPECT_FALSE(load());
    recover();
    EXPECT_TRUE(load());
}

TEST_F(LoadingAndPopUps, IfTheMenusTabsFailToLoadTheyAppearWithTheNextScreen) {
    // Must come before the start, because the tabs load while the menu opens. The menu has to open
    // without them.
    failToRead("BottomNavigation");
    StartInMenu();
    recover();
    // Being able to read the files again doesn't bring the tabs back by itself. The change to the
    // shop below does.
    EXPECT_FALSE(Find("HomeButton"));
    Logic::GotoFrontEndScreen(Logic::FrontEndScreenType::Shop);
    EXPECT_TRUE(Engine::Ui::StepUntil([] { return IsShown("HomeButton"); }));
    PressButton("HomeButton");
    EXPECT_TRUE(WaitFor(Logic::FrontEndScreenType::MainMenu));
}

TEST_F(LoadingAndPopUps, ANewPlayersLoadingBarNeverMovesBack) {
    Start();
    float last = 0;
    // The condition runs after each step and so doubles as a probe of the bar. Standing still is
    // allowed, as only a fill below the last one fails.
    EXPECT_TRUE(Engine::Ui::StepUntil([&] {
        const auto bar = part("LoadingBar");
        if (bar && bar.IsActiveInScene()) {
            const float fill = part("Fill").Get<Engine::Image>()->Fill();
            EXPECT_GE(fill, last);
            last = fill;
        }
        return Globals::IsInitialised && !Find("WendrockMain/ScreenCanvas/LoadingScreen").Active();
    }));
    // The bar must be full when it was last visible. This also fails if it never appeared, since
    // the value would still be 0.
    EXPECT_EQ(last, 1);
}

TEST_F(LoadingAndPopUps, TheLoadingScreenShowsTipsOnlyAfterTheTutorial) {
    Start();
    ASSERT_TRUE(WaitFor(Logic::SectionType::Tutorial));
    loader().ShowLoadingProgress(0.5f, "");
    loader().SetTipText();
    EXPECT_FALSE(part("TipTextPanel").Active());
    // A second start, now with a player who is past the tutorial. The tips must then appear
    // without a call of SetTipText.
    End();
    StartInMenu();
    loader().ShowLoadingProgress(0.5f, "");
    EXPECT_TRUE(part("TipTextPanel").Active());
}

TEST_F(LoadingAndPopUps, AllTipsForThePlayersStadiumAreShownAndNoneTwiceInARow) {
    StartInMenu();
    std::set<std::string> allowed, seen; // allowed: for a player who has only unlocked the first stadium
    // The range includes both ends: a tip for levels 1 to 3 counts, one for 2 to 5 doesn't.
    for (const auto& tip : Logic::MetaData::Instance->AllTipsData)
        if (tip->MinLevel <= 1 && tip->MaxLevel >= 1) allowed.insert(tip->TipText());
    for (int i = 0; i < 200; ++i) {
        const auto last = text("TipText");
        loader().SetTipText();
        EXPECT_NE(text("TipText"), last) << "the same tip was shown twice in a row";
        seen.insert(text("TipText"));
    }
    // Equality checks both directions: no tip for other levels has appeared, and none of the
    // allowed ones is missing after 200 changes.
    EXPECT_EQ(seen, allowed);
}

TEST_F(LoadingAndPopUps, ThePopUpsAboutUpdatesOpenTheAppStore) {
    StartInMenu();
    show(PopUpScreenType::SoftUpdate);
    press("GotoStoreButton");
    EXPECT_EQ(Engine::App::OpenedUrls().back(), "market://details?id=com.orvane.wendrocktarvel");
    EXPECT_TRUE(Globals::PopUps->CurrentPopUp);
    press("CloseButton");
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp);
    show(PopUpScreenType::SoftUpdate);
    PressBack();
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp);

    show(PopUpScreenType::ForceToStore);
    press("GotoStoreButton");
    PressBack();
    EXPECT_TRUE(Globals::PopUps->IsShowing(PopUpScreenType::ForceToStore)) << "the back key has closed the pop-up that demands an update";
    // One address from each press of the store button. Closing the pop-ups and the back key have
    // opened none.
    EXPECT_EQ(Engine::App::OpenedUrls().size(), 2u);
}

TEST_F(LoadingAndPopUps, ARetiredEditionShowsItsRemainingTimeAndThenCantBePlayed) {
    StartInMenu();
    // The next midnight in UTC, so at 15:00 the edition has 9 hours left.
    const auto tomorrow = Engine::Clock::UtcNow().Date() + Engine::TimeSpan::FromDays(1);
    Logic::MetaData::Instance->ParsedConstantData->MigrationEndDate = tomorrow.ToText("dd/MM/yyyy");
    const auto popUp = Globals::PopUps->GetPopup<Logic::GameRetiredPopUpScreenPresenter>();
    // This loads the pop-up without showing it. Its Value is used only after loading has ended.
    ASSERT_TRUE(Engine::Ui::StepUntil([&] { return popUp->IsDeleted(); }));
    popUp->Value->SetupPopup(false);
    show(PopUpScreenType::GameRetired);
    press("CloseButtonA");
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp);

    show(PopUpScreenType::GameRetired);
    const auto left = [] { return TextOf(InPopUp("RetiredRemainingTimeText")); };
    const auto before = left();
    Engine::Clock::Jump(3600);
    Wait(0.1f);
    EXPECT_NE(left(), before);
    PressBack(); // doesn't close the pop-up
    press("DownloadButtonA");
    EXPECT_NE(Engine::App::OpenedUrls().back().find("id=com.wendrock.tarvel"), std::string::npos);
    // The rest is computed only now, because the jump of an hour and the frames since then have
    // already used up part of the day.
    Engine::Clock::Jump((tomorrow - Engine::Clock::UtcNow()).TotalSeconds());
    Wait(0.1f);
    // The same button closed the pop-up before the end date. Now pressing it must have no effect.
    EXPECT_FALSE(Engine::Ui::Press(InPopUp("CloseButtonA")));
    press("DownloadButtonB2");
    EXPECT_TRUE(Globals::PopUps->CurrentPopUp) << "the download button has closed the pop-up of an edition that can't be played any more";
    // Setting up the pop-up again while it is open must offer the button that opens the other
    // edition.
    popUp->Value->SetupPopup(true); // the other edition is installed
    press("OpenButtonB1");
    EXPECT_TRUE(Engine::Ui::StepUntil([] { return Engine::App::OpenedUrls().back().find("://migration?") != std::string::npos; }))
        << "the button doesn't open the other edition";
}

}
