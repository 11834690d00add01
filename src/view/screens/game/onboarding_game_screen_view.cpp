/*
 * Leads a new player through the practice and the picks of the first match, one lesson at a time.
 * The saved `OnBoardingState` decides which lesson is due: events of the match open it and pause
 * the match, and the lesson's button closes it, moves the state on and lets the match continue.
 * `EnteredScreen` connects these events, for the practice and the first match separately.
 * Alongside, players who return can sign in or migrate; `checkSaveForProgress` then reads the
 * changed save and either stays in the lessons or leaves for the menu.
 */
#include "view/screens/game/onboarding_game_screen_view.h"
#include "logic/account/account_change.h"
#include "logic/account/process_deep_link_manager.h"
#include "logic/account/user_login_utility.h"
#include "logic/core/build_info.h"
#include "logic/core/scene_pop_ups.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/league_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/game/client_game_runner.h"
#include "logic/leagues/leagues_manager.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/game/over_interstitial_screen_presenter.h"
#include "logic/screens/loading_screen_presenter.h"
#include "view/core/audio_manager.h"
#include "view/game/cameras/game_camera_controller.h"
#include "view/game/cricketers/batting_actions.h"
#include "view/game/sides/tutorial_human_player_view.h"
#include "view/game/tutorial.h"
#include "view/screens/built_screens.h"
#include "view/screens/game/sample_match.h"

namespace View {

using Logic::Globals;
using Logic::ModeType;
using OrvaneFramework::UserLoginTypes;
using States = Logic::OnBoardingStates;
namespace Log = Tech::Log;

static const Engine::Layouts::For<OnBoardingGameScreenLayout> onBoardingGameScreenLayout("Menus/Tutorial/TutorialGameScreen");
static const BuiltScreen builtOnBoardingGameplay(Logic::TutorialScreenType::OnBoardingGameplay,
                                                 Pair<Logic::OnBoardingGameScreenPresenter, OnBoardingGameScreenView>);

/// The cards that are picked for a new player.
static constexpr std::uint32_t FirstBowler = 31, FirstBatter = 1;

// Asked for anew at each use, because a sign-in reloads the save while this screen is open.
static Ref<Logic::OnBoardingDataModel> progress() { return Logic::Saved<Logic::OnBoardingDataModel>(); }

static Sample sample(const std::string& name, States state) {
    return {Logic::TutorialScreenType::OnBoardingGameplay, name, [state] {
                // Must be set before the screen opens, because `EnteredScreen` shows the lesson of
                // the saved state.
                progress()->OnBoardingState = state;
                Tech::New<Tech::Coroutine>(WhenOpen<OnBoardingGameScreenView>([](const Ref<OnBoardingGameScreenView>& screen) {
                    ShowGround(screen, screen->SectionScope.Get(), 1, {{FirstBatter, FirstBowler}});
                }));
            }};
}
static const Sample samples[]{sample("", States::WendrockIntro),
                              sample("right", States::PracticeRightHit),
                              sample("six", States::LearnToHitLeft),
                              sample("left", States::PracticeLeftHit),
                              sample("match", States::HeadToMatch),
                              sample("team", States::OverInterstitialIntroduction),
                              sample("bowler", States::OverInterstitialBowlerSelect),
                              sample("wait", States::OverInterstitialBowlerWait),
                              sample("batter", States::OverInterstitialBatterSelect),
                              sample("duel", States::OverInterstitialFinalStep)};

Tech::AssetKey OnBoardingGameScreenView::TemplateKey() const { return Generated::_Assets::_Menus::Tutorial::TutorialGameScreen; }

void OnBoardingGameScreenView::PostLoad() {
    SectionScreenView::PostLoad();
    const auto& parts = layout<OnBoardingGameScreenLayout>();
    // A state that isn't listed has no panel; `showLesson` then only closes the open one.
    _lessons = {{States::WendrockIntro, parts.WendrockIntro},
                {States::PracticeRightHit, parts.PracticeRightHit},
                {States::LearnToHitLeft, parts.LearnToHitLeft},
                {States::PracticeLeftHit, parts.PracticeLeftHit},
                {States::HeadToMatch, parts.HeadToMatch},
                {States::OverInterstitialIntroduction, parts.YourTeam},
                {States::OverInterstitialBowlerSelect, parts.YourBestBowler},
                {States::OverInterstitialBowlerWait, parts.OpponentBowlerSelect},
                {States::OverInterstitialBatterSelect, parts.YourBestBatter},
                {States::OverInterstitialFinalStep, parts.BowlerBatterSelectDisplay}};
    // Not every lesson has a button. The state is copied into the handler, because the loop's
    // reference doesn't outlive the loop.
    for (const auto& [state, lesson] : _lessons)
        if (lesson->StateButton.Exists()) On(lesson->StateButton->Clicked, [this, step = state] { pressed(step); });
    closeLessons();
    bindAccounts();
}

Routine OnBoardingGameScreenView::LoadOnBoardingScreenView() {
    Log::Info("OnBoardingGameScreenView.LoadOnBoardingScreenView");
    // Unlike `EnteredScreen`, this needs a match with a runner. The match is loaded only when the
    // batting actions are there.
    co_await LoadBattingActions(_match, AssetManager);
    _match->GameRunner->TakeOwnershipOfPlayers(*this);
    co_await _match->GameRunner->LoadGame();
}

/// Called twice in the practice: as the section's first screen, and when the match has loaded. The first call starts the match, which waits
/// until it has loaded.
void OnBoardingGameScreenView::EnteredScreen() {
    SectionScreenView::EnteredScreen();
    // Each branch below must connect its events only once, although this method runs repeatedly.
    // In the practice, the check that the match isn't running yet ensures this. In the first match
    // `_followsPicks` does; it is set within the condition itself, and only if mode and running
    // match fit.
    const auto runner = _match->GameRunner;
    if (!runner) { // true in a sample, which has no match
        Globals::LoadingScreenPresenter->SetActive(false);
        return showLesson(progress()->OnBoardingState);
    }
    const auto mode = runner->GameModel.Mode().Type;
    if (mode == ModeType::Tutorial && !runner->IsRunning()) {
        AddDependant(runner);
        need(*runner->RunGame());
        const auto player = std::dynamic_pointer_cast<TutorialHumanPlayerView>(runner->HumanPlayerView);
        On(player->StartOfRound, [this] { onRoundStarted(); });
        // Opens the practice lessons: the state has moved on before the ball, so the lesson shown
        // here is the one for the hit.
        On(player->TutorialBallPaused, [this] { showLesson(progress()->OnBoardingState); });
        On(runner->RoundFinished, [this] { onRoundEnd(); });
    } else if (mode == ModeType::FirstMatchMode && runner->IsRunning() && !std::exchange(_followsPicks, true)) {
        On(runner->Deleted, [this] { // when the match is deleted, a lesson may still be open
            closeLessons();
            SetActive(false);
        });
        const auto player = std::dynamic_pointer_cast<HumanPlayerView>(runner->HumanPlayerView);
        On(player->OverInterstitialPaused, &OnBoardingGameScreenView::onInterstitialPaused);
        On(player->BatSelectionBegins, [this] { onBatSelectionBegin(); });
    }
}

/// Shows a message if `part` fails, because the player couldn't continue.
void OnBoardingGameScreenView::need(Tech::Coroutine& part) {
    On(part.BrokenOff, [] { Globals::ScenePopUps->ShowDataIssues("A lesson failed"); });
}

// ---- pausing the match

void OnBoardingGameScreenView::pauseMatch() {
    // Pausing often follows a delay, and the player may have closed the lesson by then. Without an
    // open lesson there would be no button to resume the match, so it keeps running.
    const bool isTaught = std::ranges::any_of(_lessons, [](const auto& one) { return one.second->Object().Active(); });
    if (isTaught && _match->GameRunner->ServiceState() != Tech::Service::State::Paused) _match->GameRunner->Pause();
}
void OnBoardingGameScreenView::resumeMatch() {
    // Does nothing if the match isn't paused, so a lesson can end before its delayed pause has
    // come.
    if (_match->GameRunner->ServiceState() == Tech::Service::State::Paused) _match->GameRunner->Resume();
}

void OnBoardingGameScreenView::onRoundStarted() {
    // Only the two explaining lessons open at the start of a round; later states are past them.
    if (progress()->OnBoardingState > States::LearnToHitLeft) return;
    On(NewTimerInSeconds(0.5f)->Elapsed, [this] { // the player first sees the ground
        // The lesson must be open before `pauseMatch`, which does nothing without one.
        showLesson(progress()->OnBoardingState);
        pauseMatch();
    });
}

/// Continues with the next lesson, even if the ball failed with an error.
void OnBoardingGameScreenView::onRoundEnd() {
    if (progress()->OnBoardingState >= States::HeadToMatch) return;
    const bool isFirst = progress()->OnBoardingState < States::LearnToHitLeft;
    // Sets a fixed target instead of the next step, so a round that ended early can't leave the
    // state behind. From `WendrockIntro` or `PracticeRightHit` it goes to `LearnToHitLeft`, from
    // `LearnToHitLeft` or `PracticeLeftHit` to `HeadToMatch`.
    progress()->UpdateOnBoardingState(isFirst ? States::LearnToHitLeft : States::HeadToMatch, true, true);
    // After the first ball nothing is shown yet, because `onRoundStarted` opens the next lesson
    // with the next round.
    if (!isFirst) showLesson(States::HeadToMatch);
}

void OnBoardingGameScreenView::onInterstitialPaused() {
    Log::Info("onInterstitialPaused");
    const auto state = progress()->OnBoardingState;
    // In other states a lesson may already be open; it stays, and the match is paused for it.
    if (state == States::OverInterstitialIntroduction || state == States::OverInterstitialFinalStep) showLesson(state);
    pauseMatch();
}

void OnBoardingGameScreenView::onBatSelectionBegin() {
    // Batters are also selected when this lesson is long past, and the state must not move then.
    if (progress()->OnBoardingState != States::OverInterstitialBowlerWait) return;
    progress()->UpdateOnBoardingState();
    showLesson(progress()->OnBoardingState);
}

// ---- returning players

void OnBoardingGameScreenView::bindAccounts() {
    const auto& parts = layout<OnBoardingGameScreenLayout>();
    On(parts.SocialLoginButton->Clicked, [this] { DoLoginInOnboarding(UserLoginTypes::Facebook); });
    On(parts.GamesServiceLoginButton->Clicked, [this] { DoLoginInOnboarding(UserLoginTypes::GooglePlay); });
    On(parts.AppleLoginButton->Clicked, [this] { DoLoginInOnboarding(UserLoginTypes::Apple); });
    showAccounts(true);
    On(parts.DeepLinkButton->Clicked, [] { Globals::ProcessDeepLinkManager->OpenDeepLinkToOldApp(); });
    // Declining is treated like a migration that has ended: the offer closes, the sign-in buttons
    // return, and the save is checked.
    On(parts.DeepLinkCancelButton->Clicked, [this] { onDeepLinkStatusChange(false); });
    On(Globals::ProcessDeepLinkManager->DeepLinkProcessRunning, &OnBoardingGameScreenView::onDeepLinkStatusChange);
    On(Globals::UserLoginManager->LogInStatusChanged, [this](bool isLoggedIn, UserLoginTypes) { onLoggedInChanged(isLoggedIn); });
}

void OnBoardingGameScreenView::showAccounts(bool on) {
    const auto& parts = layout<OnBoardingGameScreenLayout>();
    parts.SocialLoginPanel->SetActive(on);
    // These two panels also depend on whether the service is in use at all; the social one
    // doesn't.
    parts.GamesServiceLoginPanel->SetActive(on && Logic::UserLoginUtility::UseGamesServiceLogin);
    parts.AppleLoginPanel->SetActive(on && Logic::UserLoginUtility::UseAppleLogin);
}

void OnBoardingGameScreenView::DoLoginInOnboarding(UserLoginTypes type) {
    if (!Globals::UserLoginManager->GetUserLogin(type)) return; // some builds don't contain all sign-in services
    // Connected before the sign-in starts, so that an update during it isn't missed. A retry keeps
    // the existing connection, because a second one would call the check twice.
    if (!_saveUpdated) _saveUpdated = On(Globals::RemotePlayerData->Updated, &OnBoardingGameScreenView::checkSaveForProgress);
    Globals::UserLoginManager->Login(type, "FromOnboardingLaunch");
}

/// If the player is logged out again, the sign-in has failed, and he can retry.
void OnBoardingGameScreenView::onLoggedInChanged(bool isLoggedIn) {
    showAccounts(!isLoggedIn);
    // confirms the sign-in; a player without an earlier save gets no other confirmation
    layout<OnBoardingGameScreenLayout>().SignedInDisplay->SetActive(isLoggedIn);
    if (isLoggedIn && !_accountLinked) _accountLinked = On(Globals::UserLoginManager->AccountLinked, &OnBoardingGameScreenView::checkSaveForProgress);
}

void OnBoardingGameScreenView::checkForUserMigration() {
    const bool isOffered = Logic::MetaData::Instance->ParsedConstantData->MigrationActive && !Logic::Saved<Logic::PlayerDataModel>()->Migrated &&
                           Globals::ProcessDeepLinkManager->OtherAppInstalled();
    layout<OnBoardingGameScreenLayout>().DeepLinkPanel->SetActive(isOffered);
    if (!isOffered) return;
    Log::Error("Other app found!");
    // The offer takes the place of the sign-in buttons until `onDeepLinkStatusChange(false)`
    // brings them back.
    showAccounts(false);
}

void OnBoardingGameScreenView::onDeepLinkStatusChange(bool isRunning) {
    Globals::LoadingScreenPresenter->SetActive(isRunning);
    layout<OnBoardingGameScreenLayout>().DeepLinkPanel->SetActive(false);
    showAccounts(!isRunning);
    // The save is checked only when the process has ended, because it may have changed the
    // progress.
    if (!isRunning) checkSaveForProgress();
}

void OnBoardingGameScreenView::checkSaveForProgress() {
    // Whichever event came first, both connections are taken off here. `std::exchange` empties the
    // field at the same time, so a further call removes nothing twice and a new sign-in can
    // connect again.
    if (const auto line = std::exchange(_saveUpdated, nullptr)) Globals::RemotePlayerData->Updated.Remove(line);
    if (const auto line = std::exchange(_accountLinked, nullptr)) Globals::UserLoginManager->AccountLinked.Remove(line);
    // Several events can lead here, but the screen may be left only once.
    if (_isLeaving) return;
    if (progress()->IsOnBoardingComplete()) {
        if (const auto leagues = Logic::LeaguesManager::Get(); leagues && !leagues->IsInitialised) {
            leagues->Initialise();
            Logic::LeagueDataModel::Reset();
        }
    } else {
        Logic::Saved<Logic::StatsDataModel>()->TotalMatches = 0; // chooses the first of the scripted opponents
        // Here the save holds no progress past the introduction, so the player stays and begins
        // with the first lesson.
        if (progress()->OnBoardingState < States::PracticeRightHit) return progress()->UpdateOnBoardingState(States::WendrockIntro, false, true);
        // A player in the middle of the practice also stays. Only one who has finished the
        // practice goes on to the menu, even if later steps are still open.
        if (!progress()->IsOnBoardingGameTutorialComplete()) return;
    }
    _isLeaving = true;
    need(*NewCoroutine(leaveForMenu())); // starts immediately, because an open pop-up may have paused this screen
}

/// Opens the menu, because the save has changed. First waits until the sign-in or migration has finished, because it may still show messages.
Routine OnBoardingGameScreenView::leaveForMenu() {
    closeLessons();
    Globals::LoadingScreenPresenter->SetTipText();
    Globals::LoadingScreenPresenter->SetActive(true);
    while (Logic::AccountChange::IsUnderWay()) co_await Tech::NextFrame();
    // A section change that has already begun is left alone, so that no second one is started on
    // top of it.
    if (!Globals::SectionController->IsTransitioning())
        Globals::SectionController->TransitionToSection(Logic::SectionType::FrontEnd, "OnBoardingGameScreenView.checkSaveForProgress");
}

// ---- lessons

void OnBoardingGameScreenView::showLesson(States state) {
    // Closing first keeps at most one lesson open.
    closeLessons();
    Physical->SceneObject.SetSiblingIndex(std::numeric_limits<int>::max()); // drawn above objects that were added meanwhile
    // `pick` shows this object while the chosen card is presented; a new lesson must not stay
    // behind it.
    layout<OnBoardingGameScreenLayout>().UIBlockerObject->SetActive(false);
    Log::Info("updateScreenForOnboardingState " + Engine::NameOf(state));
    // During play there is nothing to teach, so the whole screen is hidden.
    if (state == States::Tutorial_Match_Gameplay) return SetActive(false);
    for (const auto& [own, lesson] : _lessons)
        if (own == state) {
            lesson->Object().SetActive(true);
            AudioManager::PlayInSection(AudioKey::ui_popup_open);
        }
    if (state == States::WendrockIntro && Logic::BuildInfo::IsKesuBuild()) checkForUserMigration();
}

void OnBoardingGameScreenView::closeLessons() {
    for (const auto& [state, lesson] : _lessons) lesson->Object().SetActive(false);
}

/// Ignores a second touch in the same frame, because the lesson is already closed.
void OnBoardingGameScreenView::pressed(States lesson) {
    // Always finds an entry, because the buttons that lead here were connected from this same
    // list.
    auto place = std::ranges::find(_lessons, lesson, &decltype(_lessons)::value_type::first);
    // A sign-in reloads the save, even if it fails. The new state may be before the first lesson, whose button would then do nothing.
    if (lesson == States::WendrockIntro && progress()->OnBoardingState < lesson) progress()->UpdateOnBoardingState(lesson, false, true);
    // The state rejects a button whose step is already over, and the panel's visibility rejects a
    // second press while the state is still the same, as in the practice hits.
    if (progress()->OnBoardingState != lesson || !place->second->Object().Active()) return;
    Log::Info("actionOnBoardingState => " + Engine::NameOf(lesson));
    closeLessons();
    AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
    if (!_match->GameRunner) { // in a sample, a touch shows the next lesson
        // After the last lesson the samples begin again with the first.
        if (++place == _lessons.end()) place = _lessons.begin();
        progress()->OnBoardingState = place->first;
        return showLesson(place->first);
    }
    endLesson(lesson);
}

void OnBoardingGameScreenView::endLesson(States lesson) {
    switch (lesson) {
    case States::WendrockIntro:
    case States::LearnToHitLeft:
        // The state moves on before the match does, because `TutorialBallPaused` shows the lesson
        // of whatever state is saved at that moment.
        progress()->UpdateOnBoardingState();
        resumeMatch();
        break;
    case States::PracticeRightHit:
    // The state isn't changed here; `onRoundEnd` does that when the ball has been played.
    case States::PracticeLeftHit: strikeBall(); break;
    case States::HeadToMatch: headToFirstMatch(); break;
    case States::OverInterstitialBowlerSelect: need(*NewCoroutine(pick(true), false)); break;
    case States::OverInterstitialBatterSelect: need(*NewCoroutine(pick(false), false)); break;
    default: // `OverInterstitialIntroduction` and `OverInterstitialFinalStep`
        resumeMatch();
        progress()->UpdateOnBoardingState();
        showLesson(progress()->OnBoardingState);
        // it is agreed that the match is paused only 0.5 s after the next lesson has opened
        if (lesson == States::OverInterstitialIntroduction) On(NewTimerInSeconds(0.5f)->Elapsed, &OnBoardingGameScreenView::pauseMatch);
    }
}

void OnBoardingGameScreenView::strikeBall() {
    // The ball can't be played while the match is paused for the lesson.
    resumeMatch();
    // Pressing the button is enough: the score of 6 is handed over directly and doesn't depend on
    // the player's timing.
    std::dynamic_pointer_cast<HumanPlayerView>(_match->GameRunner->HumanPlayerView)->ForceDevScore(6);
}

void OnBoardingGameScreenView::headToFirstMatch() {
    progress()->UpdateOnBoardingState(); // from `HeadToMatch` to `Tutorial_Match_Loading`, and then to `Tutorial_Match_Start`
    progress()->UpdateOnBoardingState();
    std::dynamic_pointer_cast<HumanPlayerView>(_match->GameRunner->HumanPlayerView)->GameCam->ResetCamera(false);
    Tech::New<Tech::Coroutine>(Tutorial::MoveFromTutorialToFirstMatch()); // this coroutine has no owner, because it deletes this screen
}

Routine OnBoardingGameScreenView::pick(bool isBowler) {
    // Held by this coroutine, so that the runner can still be asked after the wait whether the
    // match was deleted meanwhile.
    const auto runner = _match->GameRunner;
    const auto picks = _match->OverInterstitialView.lock();
    // The lesson had paused the match, which must run again for the pick to go on.
    resumeMatch();
    if (isBowler) {
        picks->SetPlayerBowlerUI(FirstBowler, 1, true);
        progress()->UpdateOnBoardingState(); // it is agreed that this step ends before the pick is confirmed, but the batter's step afterwards
    } else {
        picks->SetPlayerBatterUI(FirstBatter, 1, true);
    }
    // Stays up for the three seconds in which the card is shown but not yet confirmed.
    layout<OnBoardingGameScreenLayout>().UIBlockerObject->SetActive(true);
    co_await NewTimerInSeconds(3); // owned by this screen, so that the timer is paused with it
    // If the match is gone, the pick must neither be confirmed nor move the state.
    if (runner->IsDeleted()) co_return;
    layout<OnBoardingGameScreenLayout>().UIBlockerObject->SetActive(false);
    if (isBowler) {
        picks->SelectPlayerBowler();
        // Confirming the bowler may already have started the batter's selection.
        // `onBatSelectionBegin` has then moved the state on and opened its lesson, which this one
        // would close again.
        if (progress()->OnBoardingState == States::OverInterstitialBowlerWait) showLesson(States::OverInterstitialBowlerWait);
    } else {
        picks->SelectPlayerBatter();
        // Shows no lesson itself; `onInterstitialPaused` opens the final step when the match
        // pauses there.
        progress()->UpdateOnBoardingState();
    }
}

}
