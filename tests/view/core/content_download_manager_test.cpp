/*
 * Runs the content download manager against scripted downloads and checks what the player would
 * notice: progress bar, failure message, back key and active stadium. `script` sets how many
 * seconds a download takes and which keys fail, `LoadingView` records the progress, and the
 * callbacks count in `Completed`. The services are put into `Globals` before the manager is
 * initialised. A test then starts a load and runs frames of 0.05 s until its result can be
 * checked.
 */
#include "engine/core/settings.h"
#include "logic/core/app_services_handler.h"
#include "logic/screens/back_button_handler.h"
#include "logic/screens/loading_screen_presenter.h"
#include "tests/journeys/fault.h"
#include "tests/view/core/view_services_fixture.h"
#include "view/core/content_download_manager.h"

namespace {

// A loading screen that draws nothing. It keeps the progress values in the order of their arrival,
// so that tests can look at the latest one or at the whole course.
struct LoadingView : ViewOf<Logic::ILoadingSceenView> {
    bool IsShowingProgressBar() const override { return false; }
    void ShowLoadingSpinner(const std::string&) override {}
    void ShowLoadingProgress(const std::string&, const Ref<Tech::Barrier>&) override {}
    void ShowLoadingProgress(const std::string& text, float progress) override {
        Shown.push_back(progress);
        // Stays true after the first text that isn't empty, even if later calls pass an empty one.
        HasShownText |= !text.empty();
    }
    void SetTipText() override {}
    void ShowTips() override {}
    std::vector<float> Shown;
    bool HasShownText = false;
};

struct ContentDownloads : ViewServicesTest {
    ContentDownloads() {
        Globals::AppServicesHandler = std::make_shared<Logic::AppServicesHandler>();
        New<Tech::Coroutine>(Globals::AppServicesHandler->InitialiseAsync());
        Globals::BackButtonHandler = New<Logic::BackButtonHandler>();
        // `Bar` can be used here although it is declared further down, because member initialisers
        // run before the constructor's body.
        Globals::LoadingScreenPresenter = New<Logic::LoadingScreenPresenter>(Bar);
        Globals::LoadingScreenPresenter->SetActive(true);
        Manager->Initialize();
        step(5);
    }
    // The script lives in the global settings and not in the fixture. Without this reset, the next
    // test would inherit slow or failing downloads.
    ~ContentDownloads() override {
        script("failing", "");
        script("seconds", "0");
    }
    // `failing` takes several keys, separated by spaces.
    static void script(const std::string& name, const std::string& value) { Engine::Config::Set("script.content." + name, value); }
    static bool isShowingFailure() { return popUps().IsShowing(PopUpScreenType::OKError); }
    static void unloadStadium() {
        if (const auto scene = Engine::Scenes::Active(); scene.Index != 0) Engine::Scenes::Unload(scene); // 0: no stadium is loaded
        step(3);
    }
    // Passes no callback for failures, so a failure has to appear as a pop-up.
    void loadCharacters() {
        Manager->LoadCharacterTemplates("Characters_Remote", [this] { ++Completed; });
    }

    Ref<LoadingView> Bar = New<LoadingView>();
    Ref<View::ContentDownloadManager> Manager = New<View::ContentDownloadManager>();
    int Completed = 0;
};

TEST_F(ContentDownloads, ADownloadedStadiumShowsItsProgressAndBecomesTheActiveScene) {
    Manager->LoadSceneAsync("Levels/Level_1", [] {});
    step(5);
    EXPECT_FALSE(Bar->HasShownText) << "a download text has appeared while a stadium was loaded that is already on the phone";
    script("seconds", "2");
    Manager->LoadSceneAsync("Levels/Level_2", [this] { ++Completed; });
    // 20 frames are 1 s, half of the scripted 2 s, hence the expected progress of 0.5.
    step(20);
    EXPECT_TRUE(Manager->IsKeyBeingDownloaded("Levels/Level_2"));
    EXPECT_TRUE(Globals::BackButtonHandler->IsEventOnly());
    ASSERT_FALSE(Bar->Shown.empty());
    EXPECT_NEAR(Bar->Shown.back(), 0.5f, 0.06f);
    EXPECT_TRUE(Bar->HasShownText);
    EXPECT_EQ(Completed, 0);
    // 50 frames, or 2.5 s, have now passed, so the download is over and the scene has had time to
    // become active.
    step(30);
    EXPECT_EQ(Completed, 1);
    EXPECT_EQ(Bar->Shown.back(), 1);
    EXPECT_EQ(Engine::Scenes::Active().Name, "Levels/Level_2");
    EXPECT_FALSE(Globals::BackButtonHandler->IsEventOnly());
    EXPECT_FALSE(Manager->CheckIfDownloadingInProcess());
}

TEST_F(ContentDownloads, TheDurationsOfSeveralDownloadsAreAddedUp) {
    script("seconds", "2");
    Manager->LoadSceneAsync("Levels/Level_2", [] {});
    step(50);
    EXPECT_FALSE(Manager->IfDownloadTimeIsAboveThreshold());
    script("seconds", "8");
    Manager->LoadSceneAsync("Levels/Level_3", [] {});
    // 170 frames are 8.5 s, enough for the second download. Neither download reaches 10 s alone,
    // so the limit is met only if the manager keeps the first one's time.
    step(170);
    EXPECT_TRUE(Manager->IfDownloadTimeIsAboveThreshold()) << "two downloads of 2 s and 8 s together don't reach the limit of 10 s";
    Manager->ResetDownloadTime();
    EXPECT_FALSE(Manager->IfDownloadTimeIsAboveThreshold());
}

/// A lobby keeps the back key reserved while it loads its stadium.
TEST_F(ContentDownloads, TheEndOfADownloadDoesntReleaseTheBackKeyIfAScreenHasReservedIt) {
    // The token is held until the end of the test, so the key must stay reserved even after the
    // download has given up its own reservation.
    const auto token = Globals::BackButtonHandler->SetEventOnly();
    Manager->LoadSceneAsync("Levels/Level_1", [this] { ++Completed; });
    step(5);
    EXPECT_EQ(Completed, 1);
    EXPECT_TRUE(Globals::BackButtonHandler->IsEventOnly());
}

/// Downloads the cricketers slowly, and then loads a stadium that is already on the phone. The progress of the first cricketer used to fill the whole
/// bar.
TEST_F(ContentDownloads, TheProgressBarShowsTheDownloadOfAllCricketersAndNeverMovesBack) {
    script("seconds", "1");
    // The second load starts inside the first one's callback, while the same bar is showing. If it
    // reported its own progress from 0, the sorted check at the end would fail.
    Manager->LoadCharacterTemplates("Characters_Remote", [this] {
        script("seconds", "0");
        Manager->LoadSceneAsync("Levels/Level_2", [this] { ++Completed; });
    });
    for (int tenth = 1; tenth < 10; ++tenth) {
        step(2 * static_cast<int>(Manager->totalDownloadableTemplates)); // a tenth of the download: each template takes 1 s, which is 20 frames
        // After the third pass, for example, 6 of 20 frames per template have run, so the bar
        // should show 0.3. The tolerance is half the distance between two passes.
        EXPECT_NEAR(Bar->Shown.back(), static_cast<float>(tenth) / 10, 0.05f);
    }
    step(400);
    EXPECT_EQ(Completed, 1);
    EXPECT_TRUE(std::ranges::is_sorted(Bar->Shown));
}

TEST_F(ContentDownloads, AllCricketersAreAvailableAfterTheDownload) {
    // Characters 1, 2 and 7 can be used without a download, but 3 can't, so one missing character
    // makes the whole deck count as not loaded.
    EXPECT_TRUE(Manager->IfAllCharactersInDeckLoaded({1, 2, 7}));
    EXPECT_FALSE(Manager->IfAllCharactersInDeckLoaded({1, 2, 3}));
    const auto get = [&](const std::string& key) {
        const auto found = Manager->GetTemplate(key);
        // The template arrives some frames after the request, so its value can't be read straight
        // away.
        step(6);
        return found->Value;
    };
    EXPECT_FALSE(get("Game/Batter/Characters/Batter_12"));
    loadCharacters();
    step(400);
    EXPECT_EQ(Completed, 1);
    EXPECT_TRUE(Manager->IfAllCharactersInDeckLoaded({1, 2, 3}));
    EXPECT_TRUE(get("Game/Batter/Characters/Batter_12"));
    EXPECT_TRUE(get("Game/Bowler/BowlerCharacters/BowlerObj_01")) << "a cricketer that is included in the app isn't available";
    EXPECT_TRUE(Manager->CheckIfCharactersLoaded()) << "cricketers count as missing, although all were downloaded";
}

TEST_F(ContentDownloads, AFailedDownloadIsReportedOnceAndUnblocksTheScreen) {
    // Each case names the keys that fail and the call that starts the download. The last case has
    // no failing key: there, the second request fails because the first is still running.
    const struct {
        const char *What, *Failing;
        std::function<void()> Start;
    } cases[] = {
        {"a stadium", "Levels/Level_2", [this] { Manager->LoadSceneAsync("Levels/Level_2", [this] { ++Completed; }); }},
        {"a stadium that doesn't exist", "", [this] { Manager->LoadSceneAsync("Levels/Level_77", [this] { ++Completed; }); }},
        {"the list of cricketers", "Characters_Remote", [this] { loadCharacters(); }},
        {"two cricketers", "Game/Batter/Characters/Batter_10 Game/Batter/Characters/Batter_12", [this] { loadCharacters(); }},
        {"cricketers that are already being downloaded", "",
         [this] {
             script("seconds", "1"); // otherwise, the first download would already load another cricketer when the second one begins
             loadCharacters();
             step(5);
             loadCharacters();
         }},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.What);
        script("failing", one.Failing);
        Globals::LoadingScreenPresenter->SetActive(true);
        Globals::LoadingScreenPresenter->ForceKeepLoaderOn = true; // a failure must close the loading screen nevertheless
        // Emptied for each case, so that the count below covers a single failure. Two failing
        // cricketers must still give one report.
        CrashReports::Reports.clear();
        one.Start();
        step(50);
        EXPECT_TRUE(isShowingFailure());
        EXPECT_FALSE(Bar->IsShown);
        EXPECT_EQ(std::count(CrashReports::Reports.begin(), CrashReports::Reports.end(), "Download failed"), 1);
        // Lets whatever is still downloading finish quickly, so that the checks for leftovers
        // don't meet a download of the last case.
        script("seconds", "0");
        step(500);
        EXPECT_FALSE(Manager->CheckIfDownloadingInProcess());
        EXPECT_FALSE(Globals::BackButtonHandler->IsEventOnly());
        // Otherwise, the next case could mistake this pop-up for its own.
        popUps().DismissCurrentPopup();
        step(3);
    }
    // Holds for the last case too, where neither the first request nor the second may report
    // success.
    EXPECT_EQ(Completed, 0);
}

/// The callback may open the next section, which can fail.
TEST_F(ContentDownloads, AnExceptionInTheCallbackCountsAsAFailedDownloadAndAllowsARetry) {
    const auto objects = Engine::Scenes::ObjectCount();
    // The counter rises before the exception is thrown, so it is 1 after the failure and 2 after
    // the successful retry.
    const auto next = [this] {
        if (Completed++ == 0) throw std::runtime_error("no section today");
    };
    int failed = 0;
    const auto fail = [&failed] { ++failed; };
    // Two kinds of download, each with and without a failure callback, give four combinations.
    for (const auto& load : std::initializer_list<std::function<void(const std::function<void()>&)>>{
             [&](const auto& onFailed) { Manager->LoadSceneAsync("Levels/Level_2", next, onFailed); },
             [&](const auto& onFailed) { Manager->LoadCharacterTemplates("Characters_Remote", next, onFailed); }})
        for (const bool handlesFailure : {false, true}) {
            Completed = failed = 0;
            Globals::LoadingScreenPresenter->SetActive(true);
            load(handlesFailure ? fail : std::function<void()>());
            // The exception must still leave the frame in which the callback ran. It also ends
            // this `step` early, so the next line runs the frames needed for cleaning up.
            EXPECT_THROW(step(200), std::runtime_error);
            step(5);
            // `failed` is compared with a bool, so it must be exactly 1 if a callback was given
            // and 0 if not.
            EXPECT_EQ(failed, handlesFailure);
            EXPECT_EQ(isShowingFailure(), !handlesFailure);
            EXPECT_EQ(Bar->IsShown, handlesFailure)
                << "after a failed download, the loading screen must stay open only if the caller handles the failure";
            EXPECT_FALSE(Manager->CheckIfDownloadingInProcess());
            EXPECT_FALSE(Globals::BackButtonHandler->IsEventOnly());
            EXPECT_EQ(Engine::Scenes::Active().Index, 0);
            EXPECT_EQ(Engine::Scenes::ObjectCount(), objects) << "scene objects are left after a failed download";
            popUps().DismissCurrentPopup();
            load({});
            step(200);
            EXPECT_EQ(Completed, 2);
            // The next combination again expects scene 0 and the object count taken at the start.
            unloadStadium();
        }
}

/// Throws an exception at each point of a download in turn. An exception after the download's end used to unload the stadium that was already in use.
TEST_F(ContentDownloads, ADownloadCallsExactlyOneOfItsCallbacksAndKeepsItsResult) {
    if (!Fault::CanHappen) GTEST_SKIP() << "needs a debug build";
    int failed = 0;
    const auto complete = [this] { ++Completed; };
    const auto fail = [&failed] { ++failed; };
    // For each coroutine, `time` counts up from 1 and moves the fault one point further, until a
    // run passes without the fault happening.
    for (const std::string coroutine : {"loadScene", "loadKeysFromGroup"})
        for (int time = 1;; ++time) {
            SCOPED_TRACE(coroutine + " " + std::to_string(time));
            const bool isStadium = coroutine == "loadScene";
            const Fault fault(coroutine + " content_download_manager.cpp", time);
            Completed = failed = 0;
            isStadium ? Manager->LoadSceneAsync("Levels/Level_2", complete, fail)
                      : Manager->LoadCharacterTemplates("Characters_Remote", complete, fail);
            // Each frame has its own guard, so an exception in one frame doesn't keep the others
            // from running.
            for (int i = 0; i < 200; ++i) Engine::App::Guard([] { step(1); });
            EXPECT_EQ(Completed + failed, 1);
            // A stadium may be active only after a successful stadium download. A failed one must
            // leave none behind, and cricketers never load one.
            EXPECT_EQ(Engine::Scenes::Active().Index != 0, isStadium && Completed == 1);
            EXPECT_FALSE(Globals::BackButtonHandler->IsEventOnly());
            unloadStadium();
            // The fault lay beyond the last point, so this run was a normal download and the
            // coroutine is done. If that happens in the first round, the name matched nothing and
            // the test would have proved nothing.
            if (!fault.HasHappened()) {
                EXPECT_GT(time, 1) << "no such coroutine";
                break;
            }
        }
}
}
