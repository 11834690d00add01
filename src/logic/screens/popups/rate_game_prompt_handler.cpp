/*
 * Decides whether the store's rating dialog is due, waits until nothing covers the main menu, then
 * runs the dialog through the review service. `CheckPopupConditions` decides and starts
 * `showOnceFree`, which polls the menu and hands over to `openReview`. The saved onboarding data
 * links one visit to the next: the check reads it, and `openReview` reports the prompt and its
 * completion back to it. The coroutines are started on the owner and don't touch the handler
 * itself.
 */
#include "logic/screens/popups/rate_game_prompt_handler.h"
#include "engine/core/app.h"
#include "engine/core/services.h"
#include "engine/core/services/review.h"
#include "framework/screens/screen_controller.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/navigation.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/popups/app_version_pop_ups.h"
#include "logic/screens/popups/message_pop_ups.h"
#include "logic/screens/popups/pop_ups.h"

namespace Logic {

static Tech::Ref<OnBoardingDataModel> onboarding() { return Saved<OnBoardingDataModel>(); }
static int totalWins() { return Saved<StatsDataModel>()->TotalWins; }
// Reads both numbers at the moment of the call, so it matters whether a stage is logged before or
// after the saved data changes.
static void logStage(const std::string& stage) {
    AnalyticsUtility::LogRatingPromptStage(stage, onboarding()->NumberOfTimesRatingPromptShown, totalWins());
}

/// Returns the row for this app version, or else the default row. Null if a remote table has neither.
static Tech::Ref<RateGamePromptData> rowOfThisVersion() {
    Tech::Ref<RateGamePromptData> found;
    const auto& rows = MetaData::Instance->AllRateGamePromptData;
    // The default row is only a fallback. If there are several, `!found` keeps the first.
    for (const auto& row : rows)
        if (!found && row->StoreID == "default") found = row;
    // Replaces the fallback. There is no `!found` here, so the last of several matching rows wins.
    for (const auto& row : rows)
        if (row->StoreID == "google" && row->VersionID == Engine::App::Version()) found = row;
    return found;
}

// The number of prompts so far is the index of the next win threshold. With thresholds 3 and 10,
// the first prompt needs 3 wins and the second 10; a count of 2 is past the end, so no prompt
// follows.
bool RateGamePromptHandler::CheckPopupConditions() {
    const auto player = onboarding();
    if (player->HasPlayerRatedGame || !player->IsOnBoardingComplete()) return false;
    const auto row = rowOfThisVersion();
    const int count = player->NumberOfTimesRatingPromptShown;
    // `std::cmp_greater_equal` compares by true value, so a negative count wouldn't be caught by
    // the size test. It needs its own test before the cast to `std::size_t` below.
    if (!row || count < 0 || std::cmp_greater_equal(count, row->TotalWinsBeforeShowing.size())) return false;
    if (std::cmp_less(totalWins(), row->TotalWinsBeforeShowing[static_cast<std::size_t>(count)])) return false;
    // Returns true right away, while the dialog may still have to wait for a free menu.
    _owner.NewCoroutine(showOnceFree(_owner));
    return true;
}

/// False if the dialog would cover a pop-up or another screen, even one that is still loading.
static bool isMenuFree() {
    return CurrentFrontEndScreen() == FrontEndScreenType::MainMenu && !OrvaneFramework::ScreenController::IsScreenLoaderShown() &&
           !Globals::PopUps->IsShowingPopUp() && !Globals::PopUps->IsLoadingPopup();
}

// Takes the link by value, because a coroutine keeps its own copy of such a parameter while it is
// suspended.
Tech::Routine RateGamePromptHandler::showOnceFree(Tech::Link<Tech::Transient> owner) {
    const auto pause = owner->NewTimerInMilliSeconds(500);
    co_await pause;
    while (!isMenuFree()) co_await Tech::NextFrame();
    // Nothing suspends between the last check of the menu and this call, so the request starts
    // while the menu is free.
    show(*owner);
}

// The second log line only means that the coroutine was started. The dialog may still be running
// then.
void RateGamePromptHandler::show(Tech::Transient& owner) {
    Tech::Log::Info("openNewAndroidReviewPage coroutine start");
    owner.NewCoroutine(openReview());
    Tech::Log::Info("openNewAndroidReviewPage coroutine end");
}

Tech::Routine RateGamePromptHandler::openReview() {
    auto& review = Engine::Services::Get<Engine::Review>();
    Tech::Log::Info("openNewAndroidReviewPage Show new Android rate prompt start!");
    // The request can take several frames, during which the player may open something. That is why
    // the menu is checked again before the launch.
    const auto request = review.Request();
    while (!request.IsDone()) co_await Tech::NextFrame();
    // A failed request also counts. Otherwise, on phones without this dialog, each return from a match would skip the ad and the league's pop-up.
    if (!request.Error() && !isMenuFree()) co_return; // the dialog is due again after the next match
    // Comes before the launch, so a launch that fails has also been reported as a prompt. The
    // analytics line below then reads the updated data.
    onboarding()->RatingsPromptShown();
    logStage("Rating_No_Question");
    if (request.Error()) {
        Tech::Log::Error("openNewAndroidReviewPage requestFlowOperation.Error:" + request.Error()->Kind);
        co_return;
    }
    const auto launch = review.Launch();
    while (!launch.IsDone()) co_await Tech::NextFrame();
    if (launch.Error()) {
        Tech::Log::Error("openNewAndroidReviewPage launchFlowOperation.Error:" + launch.Error()->Kind);
        co_return;
    }
    Tech::Log::Info("openNewAndroidReviewPage how new Android rate prompt complete!");
    co_await Tech::NextFrame();
    // Reached only if both the request and the launch ended without an error. Google Play doesn't
    // tell the app whether the player left a rating, so completing the flow is what gets recorded.
    onboarding()->PlayerGoesToGameRating();
}

// The pop-up may arrive later, so texts, display and answers are set up in the callback.
// "Question_Rejected" is logged once this follow-up question is shown, before the player answers
// it.
void RateGamePromptHandler::AskWhatWentWrong() {
    On(Globals::PopUps->GetPopup<YesNoPopUpPresenter>()->Arrived, [this](const Engine::Ref<YesNoPopUpPresenter>& question) {
        question->SetPopUp("that_makes_us_sad", "we_would_really_like_to_know", "Yes", "No");
        Globals::PopUps->Show(question);
        logStage("Question_Rejected");
        On(question->Confirmed, [] {
            logStage("Feedback_Accepted");
            Globals::PopUps->Show(PopUpScreenType::FeedbackForm);
        });
        On(question->Declined, [] {
            logStage("Feedback_Rejected");
            Globals::PopUps->DismissCurrentPopup();
        });
    });
}

// Records the visit to the store at once, without waiting to learn whether the player rated the
// game.
void RateGamePromptHandler::RateInStore() {
    logStage("Rating_Accepted");
    OpenStorePage();
    onboarding()->PlayerGoesToGameRating();
}

}
