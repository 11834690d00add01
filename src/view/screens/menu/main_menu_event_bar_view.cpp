/*
 * Alternates the main menu's bar between the running campaign and the running event, and hides it
 * if there is neither. Entering the menu, the arrows and the timer all go through `move`, which
 * ends the old slide's timer and countdown, collects what is running and fills the slides. The
 * counting of the last match's runs is separate: `CheckCampaignProgress` starts it, it continues
 * across slide changes, and `move` leaves the campaign's parts alone while `_countingRuns` is set.
 * `CheckCampaignBeforePlay` uses the same test and announcement as the timer, but for the play
 * button.
 */
#include "view/screens/menu/main_menu_event_bar_view.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/navigation.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/campaign_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/models/limited_attempt_menu_screen_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "tech/general/time_format_utility.h"
#include "view/core/audio_manager.h"
#include "view/core/quenbar_debug.h"
#include "view/data/meta_game_data.h"
#include "view/ui/bag_pictures.h"
#include "view/ui/card_sprite_manager.h"

namespace View {

using Logic::FrontEndScreenType;
using Logic::Globals;
using Logic::PopUpScreenType;

// At 0.02 s per run, a gain of 50 runs takes about one second to count up.
constexpr float SecondsPerSlide = 10, SecondsPerRun = 0.02f;

MainMenuEventBarView::MainMenuEventBarView(MainMenuEventBarLayout& layout, Logic::FrontEndSection& section)
    : Transient("Main Menu Event Bar"), _layout(layout.Self(&layout)), _section(section) {
    On(layout.leftButton->Clicked, [this] { move(-1); });
    On(layout.rightButton->Clicked, [this] { move(1); });
    const auto open = [this](FrontEndScreenType screen, std::uint32_t eventID, const char* name) {
        AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
        _section->TransitionToScreen(screen);
        Logic::AnalyticsUtility::LogMainMenuBannerClick(static_cast<int>(eventID), name);
    };
    On(layout.CampaignButton->Clicked, [open] {
        // Looked up at the tap, not when the slide was shown, so a tap does nothing if the
        // campaign has ended in between.
        if (const auto running = Logic::CampaignDataModel::GetCurrentActiveCampaign()) open(FrontEndScreenType::Campaign, running->ID, "run_chaser");
    });
    On(layout.limitedAttemptEventButton->Clicked, [open] {
        const auto running = Logic::Saved<Logic::LimitedAttemptDataModel>()->GetCurrentActiveLimitedAttemptData();
        if (!running) return;
        Globals::ScreenModels->GetDataModel<Logic::LimitedAttemptMenuScreenModel>()->LimitedAttemptEntryPoint = "MainMenu";
        open(FrontEndScreenType::LimitedAttempt, running->ID, "big_shot");
    });
}

// Each elapsed timer starts its successor through `move`, so deleting the current one stops the
// whole chain.
void MainMenuEventBarView::ExitScreen() {
    endSlide();
    if (_countingRuns) _countingRuns->Delete();
}

void MainMenuEventBarView::endSlide() {
    if (_nextSlide) _nextSlide->Delete();
    if (_countdown) _countdown->Delete();
}

/// True if a campaign has begun, but the player's runs don't count for it yet.
static bool doesCampaignWait() {
    if (GameGlobals::Debug->DisableTutorial) return false; // a developer wants to play without an announcement
    return Logic::CampaignDataModel::IsCampaignActive() && !Logic::Saved<Logic::CampaignDataModel>()->HasPlayerSeenCampaign() &&
           Logic::Saved<Logic::OnBoardingDataModel>()->IsOnBoardingComplete();
}

/// Announces a campaign, unless the player opens another screen meanwhile. His runs count for a campaign only after this announcement. Calls `orElse`
/// if the announcement can't be loaded.
static Tech::Routine announceCampaign(std::function<void()> orElse) {
    // Remembered before the waits below, so that a change of screen during loading can be noticed
    // afterwards.
    const auto screen = Logic::CurrentFrontEndScreen();
    const auto popUp = Globals::PopUps->GetPopup(PopUpScreenType::Campaign);
    co_await EndOf(popUp);
    while (OrvaneFramework::ScreenController::IsScreenLoaderShown()) co_await Tech::NextFrame(); // the player has opened another screen
    // Also skips `orElse`: a match must not start from a screen that the player has already left.
    if (Logic::CurrentFrontEndScreen() != screen || Globals::LoadingScreenPresenter->IsActive()) co_return;
    // At most one of the two happens: a failed load calls `orElse`, and a loaded pop-up is shown
    // unless another one is already open.
    if (!popUp->Value && orElse) orElse();
    if (popUp->Value && !Globals::PopUps->IsShowingPopUp()) Globals::PopUps->Show(popUp->Value);
}

void CheckCampaignBeforePlay(Tech::Transient& view, std::function<void()> play) {
    // Comes before the checks, as in `move`, so that they judge the campaign's state after this
    // call.
    Logic::Saved<Logic::CampaignDataModel>()->BeginRunningCampaign();
    if (!doesCampaignWait()) play();
    else if (Logic::Saved<Logic::CampaignDataModel>()->OwesBag()) Logic::GotoFrontEndScreen(FrontEndScreenType::Campaign);
    else view.NewCoroutine(announceCampaign(std::move(play)));
}

void MainMenuEventBarView::move(int by) {
    // Ending the old timer first gives the new slide its full time, even if the player presses an
    // arrow shortly before the change.
    endSlide();
    _nextSlide = NewTimerInSeconds(SecondsPerSlide);
    On(_nextSlide->Elapsed, [this] { // runs even if there is nothing to change to, because a campaign or an event may have begun
        move(1);
        // Needs no fallback: if the announcement can't be loaded, the next timer tries again. An
        // owed bag holds the announcement back, as it does in `CheckCampaignBeforePlay`.
        if (doesCampaignWait() && !Logic::Saved<Logic::CampaignDataModel>()->OwesBag()) NewCoroutine(announceCampaign({}));
    });
    Logic::Saved<Logic::CampaignDataModel>()->BeginRunningCampaign();
    const auto& parts = *_layout;
    std::vector<Engine::SceneObject> running;
    const auto event = Logic::Saved<Logic::LimitedAttemptDataModel>()->GetCurrentActiveLimitedAttemptData();
    if (Logic::CampaignDataModel::IsCampaignActive()) running.push_back(parts.CampaignButton->Object());
    if (event) running.push_back(parts.limitedAttemptEventButton->Object());
    parts.Object().SetActive(!running.empty());
    if (running.empty()) return;

    const int count = static_cast<int>(running.size());
    // Adding `count` keeps the sum from going negative on a step back, because `%` keeps the sign.
    // With two slides, the first `move(1)` gives (-1 + 1 + 2) % 2 = 0, the campaign; a step back
    // from there gives (0 - 1 + 2) % 2 = 1, the event. If only one slide is left, the result is 0.
    _index = (_index + by + count) % count;
    // Goes through both slides, not just `running`, so that one whose campaign or event has ended
    // is hidden as well.
    for (const auto& slide : {parts.CampaignButton->Object(), parts.limitedAttemptEventButton->Object()})
        slide.SetActive(slide == running[static_cast<std::size_t>(_index)]);
    if (Logic::CampaignDataModel::IsCampaignActive() && !_countingRuns) showCampaign(); // `countRuns` updates the runs itself
    if (event) showEvent(*event);
    for (const auto& arrow : {parts.leftButton.Get(), parts.rightButton.Get()}) arrow->Object().SetActive(count > 1);
}

void MainMenuEventBarView::showEvent(const Logic::LimitedAttemptData& event) {
    const auto& bowler = *GameGlobals::MetaData->CardCharacterData.At(event.BowlerID)->GameData;
    _layout->LimitedAttemptBowlerImage->SetPicture(GameGlobals::CardSpriteManager->CollectedCardVisuals.At(bowler.CardVisualCollected));
    // `move` has already ended the previous countdown in `endSlide`, so no two of them write the
    // text at once.
    _countdown = NewCoroutine(countDown());
}

/// Shows the time until the event ends.
Tech::Routine MainMenuEventBarView::countDown() {
    // Has no end of its own; `endSlide` deletes the coroutine. The text is written before the
    // first wait, so the slide doesn't show an old time for a second.
    while (true) {
        const auto left = Logic::Saved<Logic::LimitedAttemptDataModel>()->GetEventFinishTime();
        _layout->LimitedAttemptTimeText->SetValue(Tech::TimeFormatUtility::TimeSpanToStringFormat(left));
        co_await Tech::Seconds(1);
    }
}

/// Returns the runs of the last milestone whose bag the player has received; 0 if there is none.
static int runsOfLastBag() {
    const auto level = Logic::Saved<Logic::CampaignDataModel>()->GetPreviousCampaignLevelData();
    return level ? static_cast<int>(level->Target) : 0;
}

// Needs a running campaign, because the player's campaign is dereferenced without a check. `move`
// tests this before the call.
void MainMenuEventBarView::showCampaign() {
    const auto& parts = *_layout;
    const auto campaign = Logic::Saved<Logic::CampaignDataModel>();
    parts.CampaignNameText->SetKey(campaign->GetPlayersCampaign()->Name);
    parts.LastMatchRunsSceneObject->SetActive(false);
    const auto next = campaign->GetNextRunsMilestone();
    parts.CampaignBagImage->Object().SetActive(next != 0);
    // 0 means that no milestone is left. The bar is then full and has no bag, and `showRuns` isn't
    // called, as it would have no target.
    if (next == 0) {
        parts.CampaignRunsProgressText->SetKey("COMPLETED");
        parts.CampaignRunsProgressFillBar->SetFill(1);
        return;
    }
    if (const auto level = campaign->GetNextCampaignLevelData())
        if (const auto box = Logic::GachaUtility::GetBox(level->RewardBoxType, Logic::StadiumsDataModel::PlayerLevel(), level->RewardBoxSkin))
            parts.CampaignBagImage->SetPicture(BagPicture(box->ID));
    showRuns(campaign->GetCurrentRunsEarned(), runsOfLastBag(), static_cast<int>(next));
}

void MainMenuEventBarView::showRuns(int runs, int from, int to) {
    _layout->CampaignRunsProgressText->SetValue(std::to_string(runs) + " / " + std::to_string(to));
    // The bar covers only the stretch between two bags, while the text shows the total. With 130
    // runs, the last bag at 100 and the next at 200, the text is "130 / 200" and the fill 30 / 100
    // = 0.3. `max` prevents a division by zero.
    _layout->CampaignRunsProgressFillBar->SetFill(static_cast<float>(runs - from) / static_cast<float>(std::max(1, to - from)));
}

void MainMenuEventBarView::CheckCampaignProgress() {
    // Fills in the name and the bag first, since `countRuns` changes only the numbers, the bar and
    // the gain.
    showCampaign();
    const auto campaign = Logic::Saved<Logic::CampaignDataModel>();
    const int last = campaign->GetLastMatchRuns();
    if (last > 0 && campaign->GetNextRunsMilestone() > 0) _countingRuns = NewCoroutine(countRuns(last));
}

Tech::Routine MainMenuEventBarView::countRuns(int lastMatch) {
    const auto campaign = Logic::Saved<Logic::CampaignDataModel>();
    // Read once, before the waits, so that the whole count keeps the same start, end and target.
    const int runs = campaign->GetCurrentRunsEarned(), from = runsOfLastBag(), next = static_cast<int>(campaign->GetNextRunsMilestone());
    const auto isCovered = [] { return Globals::PopUps->IsShowingPopUp() || Globals::PopUps->IsLoadingPopup(); };
    showRuns(runs - lastMatch, from, next);
    // Waits for one frame at least, then until no pop-up is open or loading, so that the player
    // sees the count from its start.
    do co_await Tech::NextFrame();
    while (isCovered());
    _layout->LastMatchRunsText->SetValue("+" + std::to_string(lastMatch));
    _layout->LastMatchRunsSceneObject->SetActive(true);
    // Done before the count, not after it: if the player leaves halfway, the next visit doesn't
    // count the same gain again.
    Logic::Saved<Logic::CampaignDataModel>()->ResetLastMatchRuns(); // not `campaign`, because the save may have been reloaded meanwhile
    Globals::RemotePlayerData->SaveAsync();
    float passed = 0; // measured, because a frame may take longer than `SecondsPerRun`
    // With 130 runs, 30 of them new, `shown` starts at 100. After 0.05 s, 0.05 / 0.02 is cut to 2,
    // which gives 102. `min` stops it at 130 after a long frame.
    for (int shown = runs - lastMatch; shown < runs; shown = std::min(runs, runs - lastMatch + static_cast<int>(passed / SecondsPerRun))) {
        showRuns(shown, from, next);
        do co_await Tech::NextFrame();
        while (isCovered());
        // Adds only the frame after which the wait ended, so time spent behind a pop-up doesn't
        // move the count on.
        passed += Tech::Service::DeltaTimeInSeconds;
    }
    // The loop ends as soon as `shown` reaches `runs`, without having shown that last number.
    showRuns(runs, from, next);
}

}
