#include "view/screens/game/head_to_head_gameplay_screen_view.h"
#include "engine/core/device.h"
#include "generated/assets/asset_keys.h"
#include "logic/analytics/onboarding_analytics_utility.h"
#include "logic/game/ball/batting_dev_tools.h"
#include "logic/game/ball/cricket_gameplay_batter.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "view/game/cameras/game_camera_controller.h"
#include "view/screens/built_screens.h"
#include "view/screens/game/limited_attempt_gameplay_screen_view.h"
#include "view/ui/avatar.h"

namespace View {

using Logic::Globals;
namespace Log = Tech::Log;

static const BuiltScreen builtGameplay(Logic::GameScreenType::Gameplay, [](Logic::GameSection& section) {
    return Tech::New<Logic::GameplayScreenPresenter>(GameplayScreenViewFactory::Create(section), section);
});

Tech::AssetKey HeadToHeadGameplayScreenView::TemplateKey() const {
    return Generated::_Assets::_Menus::_Game::GameplayScreen::HeadToHeadGameplayScreen;
}

Ref<GameplayScreenView> GameplayScreenViewFactory::Create(Logic::GameSection& section) {
    const auto& settings = Globals::ScreenModels->GetDataModel<Logic::LobbyScreenModel>()->GameSettings; // null in some samples
    if (!settings || settings->Mode.UsesHeadToHeadRules()) return Tech::New<HeadToHeadGameplayScreenView>(section);
    if (settings->Mode.UsesSinglePlayerRules()) return Tech::New<LimitedAttemptGameplayScreenView>(section);
    throw std::logic_error("Gameplay Screen View : " + Engine::NameOf(settings->Mode.Type));
}

// ---- loading

void HeadToHeadGameplayScreenView::PostLoad() {
    GameplayScreenView::PostLoad();
    // This listener is agreed, but has no effect: `OnSetupBowlerCard` is raised only if the player bats alone. `startOver` shows the cards.
    On(Model->OnSetupBowlerCard, [this] { showMatchUps(); });
}

void HeadToHeadGameplayScreenView::MakeHud(std::uint32_t overs) {
    GameplayScreenView::MakeHud(overs);
    replace(_hud, Tech::New<HeadToHeadHud>(layout<HeadToHeadGameplayLayout>(), overs));
}

/// Takes at least 4 s, so that the player has time to look at his opponent.
Routine HeadToHeadGameplayScreenView::LoadGameplayScreenView() {
    const auto least = NewTimerInSeconds(4);
    Log::Info("HeadToHeadGameplayScreenView.LoadGameplayScreenView");
    co_await GameplayScreenView::LoadGameplayScreenView();
    co_await EndOf(least);
    Log::Info("HeadToHeadGameplayScreenView.LoadGameplayScreenView 4");
}

void HeadToHeadGameplayScreenView::finishLoad() {
    GameplayScreenView::finishLoad();
    followMatch();
    followOpponent();
}

void HeadToHeadGameplayScreenView::followMatch() {
    auto& runner = *Model->GameRunner;
    On(runner.GameStarted, [this] { showPlayers(); });
    On(runner.RoundFinished, [this] { showOwnScore(); });
    On(runner.OverStarted, [this] { startOver(); });
    On(runner.OverFinished, [this](const Logic::EndOfOverData& data) {
        endReplay();
        const auto score = Model->GameScorerModel().GetScoreForPlayer(*Model->Player);
        const auto index = static_cast<std::int32_t>(data.OverNumber) - 2; // `OverNumber` is already the next over, and indices begin with 0
        endOver(data.OverNumber, score->AllStandingsForOvers.at(index) == 1);
    });
    const auto& view = HumanPlayerView();
    On(view->StartOfRound, [this] { startBall(); });
    On(view->BallReleased, [this] { _hud->ReleaseBall(); });
    On(view->StartOfSuperBallRound, [this] {
        GeneralGameUI()->ShowSuperBall(Model->GameRunner->GameModel.InSuperBallFatigue());
        _hud->StartSuperBall();
        HumanPlayerView()->GameAudio->DoSuperBallSFX();
    });
    On(view->PlayerVictoryBegins, [this] {
        // the opponent's camera is switched off, so its area would be empty
        layout<HeadToHeadGameplayLayout>().OpponentPicture->Object().Parent().SetActive(false);
        showEarlyVictory();
    });
    On(view->CurrentOverBallStatesUpdated, [this] { showBalls(Side::Player, *HumanPlayerView()); });
    On(view->PlayerConnectivityIssues, [this](bool isPoor) {
        Log::Info(std::string("Player poor connection = ") + (isPoor ? "True" : "False"));
        _hud->SetPlayerConnection(isPoor);
    });
}

void HeadToHeadGameplayScreenView::followOpponent() {
    auto& opponent = dynamic_cast<WendrockPlayerView&>(*Model->GameRunner->GetTarvelOpponent());
    On(opponent.CurrentOverBallStatesUpdated, [this, view = &opponent] { showBalls(Side::Opponent, *view); });
    auto& splitScreen = *HumanPlayerView()->SplitScreenSequence;
    On(splitScreen.EndOfOpponentRound, &HeadToHeadGameplayScreenView::showOpponentScore);
    On(splitScreen.OpponentPacketReceived, [this] { _hud->OpponentHeard(); });
    On(splitScreen.SplitScreenRoundBegins, [this] {
        _hud->OpponentHeard();
        _hud->SetOpponentForward(_isBallOver);
    });
    On(HumanPlayerView()->GameCam->BallIsOver, [this] {
        _isBallOver = true;
        _hud->SetOpponentForward(HumanPlayerView()->SplitScreenSequence->SequenceIsRunning());
    });
    On(splitScreen.OnSplitScreenPause, [this] { _hud->PauseOpponent(); });
    On(splitScreen.OnConnectionProblems, [this] { _hud->OpponentSilent(); });
    On(splitScreen.OpponentBatter->BatterBallStrike,
       [this](const Logic::HitBallLaunchData& strike) { GeneralGameUI()->ShowMiss(strike.battingShotResult, true); });
}

void HeadToHeadGameplayScreenView::ExitedScreen() {
    GameplayScreenView::ExitedScreen();
    if (_hud) _hud->HideOverResult(); // hides the result now, because this screen is shown again if the player wins during the next picks
}

// ---- an over

void HeadToHeadGameplayScreenView::showPlayers() {
    for (const auto& player : Model->GameScorerModel().AllPlayers()) {
        const bool isOwn = *player == *Model->Player;
        _hud->ShowPlayer(isOwn ? Side::Player : Side::Opponent, *player, isOwn ? Model->PlayersCurrentTrohies : Model->OpponentCurrentTrohies,
                         AvatarOf(*player));
    }
}

void HeadToHeadGameplayScreenView::startOver() {
    _hud->StartOver();
    GeneralGameUI()->HideSuperBall();
    GeneralGameUI()->SetControls(true);
    showMatchUps();
}

void HeadToHeadGameplayScreenView::showMatchUps() {
    const auto& view = *Model->GameRunner->HumanPlayerView;
    _hud->ShowMatchUps({view.CurrentOpponentBowlerID, view.CurrentOpponentBowlerLevel, view.SelectedBatterID, view.SelectedBatterLevel},
                       {view.SelectedBowlerID, view.SelectedBowlerLevel, view.CurrentOpponentBatterID, view.CurrentOpponentBatterLevel});
}

void HeadToHeadGameplayScreenView::startBall() {
    _isBallOver = false;
    _hud->SetOpponentForward(false);
    const auto& game = Model->GameRunner->GameModel;
    Logic::OnboardingAnalyticsUtility::LogMatchBall(game.CurrentTurn);
    _hud->StartBall(game.InSuperBall, 1 - game.StrengthLeft());
}

/// It is agreed that a wicket, which counts -2 runs, sounds like 3 runs.
static AudioKey soundOf(int runs) {
    if (runs == 6) return AudioKey::score_6_shine;
    return runs >= 0 && runs <= 2 ? AudioKey::ui_score_displayed_low : AudioKey::ui_score_displayed_mid;
}

void HeadToHeadGameplayScreenView::showOwnScore() {
    const auto score = Model->GameScorerModel().GetScoreForPlayer(*Model->Player);
    const auto ball = score->GetLastRoundScore();
    Log::Info("onEndOfRound => Update player score to " + std::to_string(score->ScoreForCurrentOver()));
    if (HumanPlayerView()->DoingEarlyRoundEnds) return; // the over's time is up: the remaining balls end immediately, and their results aren't shown
    _hud->ShowBallScore(Side::Player, ball, score->ScoreForCurrentOver());
    AudioManager::PlayInSection(soundOf(ball.Score));
}

/// Shows the opponent's runs up to this ball. Later balls, which weren't shown yet, don't count. The runs of super balls are added to the runs of the
/// over.
void HeadToHeadGameplayScreenView::showOpponentScore(std::uint32_t ball, const Logic::RoundScore& score) {
    const auto& game = Model->GameRunner->GameModel;
    const auto opponent = Model->GameScorerModel().GetScoreForPlayer(*Model->GameRunner->GetTarvelOpponent()->PlayerData);
    const auto sum = game.InSuperBall ? opponent->ScoreForCurrentOver() : opponent->GetScoreForOverWithoutSuperBall(game.CurrentOver, ball);
    Log::Info("onEndOfRound => Update opponent score to " + std::to_string(sum));
    _hud->ShowBallScore(Side::Opponent, score, sum);
}

void HeadToHeadGameplayScreenView::showBalls(Side side, const WendrockPlayerView& view) { _hud->ShowBalls(side, view.CurrentOverBallStates); }

/// A late over can end while the opponent's balls are still replayed. Shows his last ball with the final score instead.
void HeadToHeadGameplayScreenView::endReplay() {
    const auto& view = HumanPlayerView();
    if (!view->SplitScreenSequence->SequenceIsRunning()) return;
    view->SplitScreenSequence->DoGameEndSequence();
    const auto score = Model->GameScorerModel().GetScoreForPlayer(*Model->GameRunner->GetTarvelOpponent()->PlayerData);
    _hud->ShowBallScore(Side::Opponent, score->GetLastRoundScore(), score->ScoreForCurrentOver());
}

void HeadToHeadGameplayScreenView::endOver(std::uint32_t nextOver, bool hasWonOver) {
    _hud->EndOver();
    GeneralGameUI()->HideSuperBall();
    GeneralGameUI()->SetControls(false);
    constexpr float Delay = GameBallScoreView::VisibleSeconds + 0.1f; // the result of the last ball must disappear first
    On(NewTimerInSeconds(Delay)->Elapsed, [this, nextOver, hasWonOver] {
        if (!Physical->SceneObject.IsActiveInScene()) return; // the player has lost the match meanwhile, for example by a lost connection
        const auto& scores = Model->GameScorerModel();
        HeadToHeadHud::OverResult result{.NextOver = nextOver, .HasWonOver = hasWonOver, .IsMatchOver = scores.IsWinConditionMet()};
        for (const auto& line : *scores.GameStandings()) {
            const bool isOwn = *line.Player == *Model->Player;
            (isOwn ? result.OwnOvers : result.OtherOvers) = Logic::PlayerGameStandings::getTotalRoundsWon(*scores.GetScoreForPlayer(*line.Player));
            if (isOwn) result.HasWonMatch = line.PlayerWon;
        }
        HumanPlayerView()->DoRoundEnd(hasWonOver, result.IsMatchOver);
        _hud->ShowOverResult(result);
        AudioManager::PlayInSection(AudioKey::ui_kitbag_reward_card_special_01, 0.25f);
    });
}

/// If the match ended early, the player has won it: after a defeat by a lost connection, the rewards open without a celebration.
void HeadToHeadGameplayScreenView::showEarlyVictory() {
    if (!Model->EarlyDisconnectException) return;
    endOver(Model->GameRunner->GameModel.CurrentOver, true);
    _hud->SetScore(Side::Opponent, "X");
}

// ---- each frame

void HeadToHeadGameplayScreenView::Update() {
    GameplayScreenView::Update();
    const auto& view = HumanPlayerView();
    if (!view || view->IsDeleted()) return; // the match hasn't loaded yet, or was cancelled
    if (const auto camera = view->SplitScreenSequence->OpponentGameCam->CameraPhysical->Camera()) PlaceOpponentCamera(*camera);
    const auto& clock = view->TotalOverTimer;
    if (!clock || clock->IsDeleted()) return;
    const float left = clock->RemainingTimeInSeconds();
    _hud->ShowOverClock(left);
    _hud->ShowDeveloperClock(Logic::BattingDevTools::ShowGameTimers ? std::optional(left) : std::nullopt);
}

void HeadToHeadGameplayScreenView::PlaceOpponentCamera(Engine::Camera& camera) const {
    const auto box = layout<HeadToHeadGameplayLayout>().OpponentPicture->OnScreen();
    const auto screen = Engine::Display().Size;
    camera.SetArea({box.Min.X / screen.X, box.Min.Y / screen.Y, box.Size().X / screen.X, box.Size().Y / screen.Y});
}

}
