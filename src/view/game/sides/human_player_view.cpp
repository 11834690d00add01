#include "view/game/sides/human_player_view.h"
#include "engine/core/clock.h"
#include "engine/core/input.h"
#include "logic/core/globals.h"
#include "logic/core/leagues.h"
#include "logic/core/navigation.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/remote/remote_data_web_request_helper.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/ball/cricket_gameplay_ball_mover.h"
#include "logic/game/ball/cricket_gameplay_batter.h"
#include "logic/game/ball/cricket_gameplay_bowler.h"
#include "logic/game/client_game_runner.h"
#include "logic/game/connection/game_disconnection_handler.h"
#include "logic/game/match_currency_deduction_utility.h"
#include "logic/networking/room_connection_manager.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "tech/general/tell.h"
#include "view/core/device_capabilities.h"
#include "view/game/cameras/cinematic_views.h"
#include "view/game/cameras/game_camera_controller.h"
#include "view/game/cricketers/batter_physical.h"
#include "view/game/cricketers/bowler_physical.h"
#include "view/game/stadium/stadium_references.h"

namespace View {

using Logic::BowlerHand;
using Logic::Globals;
using Tech::New;
using Tech::NextFrame;
using Tech::Routine;
namespace Log = Tech::Log;

namespace {

/// Duration of the pause after an over in seconds. It can be shortened to `ShortestApplause`, because the over's result appears after 1.6 s.
constexpr float ApplauseSeconds = 5.5f, ShortestApplause = 1.7f;
/// Duration of the intro in seconds. `IntroSeconds`: in a match with an opponent. `LoneIntroSeconds`: in an event, where a tap skips the intro.
constexpr float IntroSeconds = 2, LoneIntroSeconds = 10;

Ref<Logic::LobbyScreenModel> lobby() { return Globals::ScreenModels->GetDataModel<Logic::LobbyScreenModel>(); }

}

HumanPlayerView::HumanPlayerView(Ref<Logic::PlayerData> playerData, Ref<Logic::IServer> server, Logic::ModeType modeType)
    : WendrockPlayerView(std::move(playerData), server->PacketManager(), "Human Player View"), Wicket(New<View::Wicket>(*Scope, true)),
      Server(std::move(server)), _currentGameModeType(modeType), _scoreGenerator(Logic::ScoreGeneratorFactory::Create(modeType)) {}

void HumanPlayerView::Start() {
    WendrockPlayerView::Start();
    AddDependant(Wicket);
    Clocks = AddDependant(New<Logic::MatchClocks>(*this, GameModel, Server, _currentGameModeType));
    _picks = AddDependant(New<Logic::CardPicks>(*this, *this, GameModel, Server));
    PlayerInput = AddDependant(New<Logic::PlayerGameInput>());
    PlayerInput->SetEnabled(false);
    GameModel->GameStarted();
    On(PlayerInput->HitBallLeft, [this] { _hasHitBallLeft = true; });
    On(PlayerInput->HitBallRight, [this] { _hasHitBallRight = true; });
    On(PlayerHasHitBall, [this](const Logic::PlayerBallStrike& strike) {
        SplitScreenSequence->RunSplitScreen(strike);
        Clocks->GiveLateOpponentTime();
    });
    SplitScreenSequence = AddDependant(New<GameSplitScreenSequence>(*Scope));
    showProgress(0.2f);
    _cameraLoad = NewCoroutine(loadCamera());
}

void HumanPlayerView::moveTo(Logic::GameScreenType screen) {
    const auto& section = Globals::SectionController->CurrentSection;
    if (section) section->TransitionToScreen(static_cast<int>(screen), false);
}

// ---- loading

/// Shows the stadium as soon as it has loaded.
Routine HumanPlayerView::loadCamera() {
    while (!StadiumSceneReferences::Instance) co_await NextFrame();
    StadiumSceneReferences::Instance->SetStadiumForQuality(GameGlobals::DeviceCapabilities->Capabilities->CapabilityLevel());
    co_await Wicket->LoadCamera(StadiumEnvironmentReferences::Instance->BowlerSelectCameraSetup, GameCameraController::ForGood);
}

/// Shows a progress bar in matches with an opponent. In the practice lesson and in events, the loading screen shows a spinner.
void HumanPlayerView::showProgress(float progress) const {
    if (hasOpponent()) Globals::LoadingScreenPresenter->ShowLoadingProgress(progress, "");
}

Routine HumanPlayerView::LoadGame() {
    showProgress(0.4f);
    Log::Info("Register for Pause Event", "Networking");
    On(GameGlobals::EngineMessageProxy->OnPause, [this](bool paused) { Clocks->OnApplicationPause(paused); });
    while (!StadiumSceneReferences::Instance) co_await NextFrame();
    loadPhysicals();
    showProgress(0.6f);
    // Waits for the match's section, which the sounds belong to.
    while (Logic::CurrentSectionType() == Logic::SectionType::None || Logic::CurrentSectionType() == Logic::SectionType::FrontEnd)
        co_await NextFrame();
    showProgress(0.8f);
    co_await loadContent();
    setupGame();
    showProgress(1);
    if (hasOpponent()) Globals::LoadingScreenPresenter->ShowLoadingSpinner("");
    _keepsLoadingScreen = true; // until the first pick or the intro is visible
}

Routine HumanPlayerView::loadContent() {
    const auto content = Scope->Load();
    co_await content;
    co_await _cameraLoad; // otherwise, `Wicket::Setup` would set up the camera a second time
    GameAudio = AddDependant(New<View::GameAudio>(*AudioManager::SectionScope()));
    co_await GameAudio->LoadAllContent();
}

void HumanPlayerView::loadBalls() {
    auto& stadium = *StadiumSceneReferences::Instance;
    stadium.SetStadiumForGameMode(_currentGameModeType);
    Wicket->LoadBalls(stadium.ShowsTimingLine(), _currentGameModeType == Logic::ModeType::Tutorial);
}

void HumanPlayerView::loadPhysicals() {
    loadBalls();
    SplitScreenSequence->LoadPhysicals();
    _introView = AddDependant(New<CinematicIntroView>(*Scope, _currentGameModeType));
    _victoryCinematic = AddDependant(New<CinematicVictoryView>(*Scope));
}

void HumanPlayerView::setupBalls() {
    Wicket->Setup();
    On(Wicket->BallReleased, [this] {
        PlayerInput->SetEnabled(_allowInput);
        Tech::Tell(BallReleased);
    });
    On(Wicket->BallFlies, &HumanPlayerView::checkTap);
    On(HitBall->boundaryTriggered, [this](Logic::ScoreType score, Vector3) { GameAudio->BoundaryTriggered(score); });
    On(Batter->BatterBallStrike, &HumanPlayerView::sendStrike);
    On(Batter->BatterStruck, [this] { GameAudio->BatterStruck(); });
    On(BallMover->BallBounced, [this] { GameAudio->DoBounceSFX(); });
    On(runner().RoundFinished, [this] { HitBall->ignoreTriggersAfterRoundEnd(); });
}

void HumanPlayerView::setupGame() {
    setupBalls();
    On(runner().PlayerRoundScoreReceived, [this](const Logic::PlayerData& player, const Logic::RoundScore& score) {
        if (player == *PlayerData) return;
        Clocks->GiveLateOpponentTime();
        SplitScreenSequence->OpponentScoreReceived(score);
    });
    SplitScreenSequence->SetupGame();
    _introView->Instantiate();
    _victoryCinematic->Instantiate();
}

void HumanPlayerView::hideLoadingScreen() {
    if (!std::exchange(_keepsLoadingScreen, false)) return;
    Globals::LoadingScreenPresenter->SetActive(false);
    Globals::LoadingScreenPresenter->ShowLoadingSpinner(""); // hides the tip, so that it doesn't appear again the next time
}

void HumanPlayerView::NotifyReadyForGame() {
    Clocks->GameRunning = true;
    Server->Send(Logic::ReadyForGame{});
    Clocks->LetOpponentContinue();
}

void HumanPlayerView::Reset() {
    WendrockPlayerView::Reset();
    if (_batterPhysical) _batterPhysical->Reset(BowlerHand::Right);
    if (StadiumSceneReferences::Instance) StadiumSceneReferences::Instance->ResetEffects();
    SplitScreenSequence->Reset();
}

void HumanPlayerView::Resume() {
    WendrockPlayerView::Resume();
    PlayerResumed.Raise();
}

// ---- picks

/// Lets a lesson pause the match. Without a lesson, returns immediately.
Routine HumanPlayerView::pauseForLesson(int milliseconds) {
    if (!OverInterstitialPaused.HasListeners()) co_return;
    co_await Tech::Milliseconds(milliseconds);
    OverInterstitialPaused.Raise();
}

void HumanPlayerView::beginMatch() {
    GameDisconnectionManager = AddDependant(New<Logic::GameDisconnectionHandler>(*this, GameModel, Server));
    takeFees();
    // Stores the player's place in the league, to show after the match whether he has risen. If an earlier rise wasn't shown yet, keeps the older
    // place.
    if (Globals::LeagueManager->IsActive() && !Globals::LeagueManager->ShowLadderPopUp()) Globals::LeagueManager->SetCurrentPlace();
    lobby()->ConnectionFailCount = 0;
    GameDisconnectionManager->SetGameReady();
    if (GameGlobals::RoomConnectionManager) GameGlobals::RoomConnectionManager->UpdateRoomOptionsAfterLobbyCompleted();
    postMatchLog();
}

/// Takes the entry fee, and counts the match as lost until the player wins, so that leaving the match has no advantage.
void HumanPlayerView::takeFees() const {
    Log::Info("HumanPlayerView.SelectBowlersForOver => Do deductions");
    // `DoDeductions` saves the player's data, so all other changes to this data must come first.
    Logic::Saved<Logic::StatsDataModel>()->AddPreGameLost();
    Logic::MatchCurrencyDeductionUtility::DoDeductions(*runner().GameModel.Settings->StadiumData, runner().GetMatchmakingResult(), true, true);
}

void HumanPlayerView::postMatchLog() const {
    const auto& opponent = *runner().GetTarvelOpponent()->PlayerData;
    const auto log = Logic::RemoteDataWebRequestHelper::BuildJsonRequest([&](Logic::ISerialiser& to) {
        to.WriteString(Logic::ThisPhone()->PlayerID, "PlayerId");
        to.WriteInt(PlayerData->PlayerTrophiesCount, "PlayerTrophies");
        to.WriteString(opponent.PlayerType == Logic::PlayerType::AI ? std::string() : opponent.PlayerID, "OpponentId");
        to.WriteInt(opponent.PlayerTrophiesCount, "OpponentTrophies");
        to.WriteString(Engine::NameOf(runner().GetMatchmakingResult()), "MatchType");
        to.WriteUInt(runner().GameModel.Settings->StadiumData->ID, "StadiumId");
    });
    Logic::RemoteDataWebRequestHelper::MakeSetRequestAsync(log, "matchlog");
}

/// Shows the screen on which the player picks his bowler.
void HumanPlayerView::beginPicks() {
    SplitScreenSequence->BowlerSelect();
    if (isFirstMatch()) {
        if (const auto screens = Globals::CurrentScreenController())
            screens->GetScreenPresenterOfType(static_cast<int>(Logic::TutorialScreenType::OnBoardingGameplay))->SetActive(true);
        Logic::Saved<Logic::OnBoardingDataModel>()->UpdateOnBoardingState();
    }
    SecondsLeftForPick = Clocks->SecondsLeftForPick();
    moveTo(Logic::GameScreenType::OverInterstitial);
    GameCam->SwapToCameraBehaviour(StadiumEnvironmentReferences::Instance->BowlerSelectCameraSetup, GameCameraController::ForGood);
    hideLoadingScreen();
    lobby()->GameLoading = false;
    lobby()->GameBackgroundSeconds = 0; // this value is agreed with other teams; the game itself doesn't use it
    _picks->StartStopwatch();
    Clocks->StartPick(true);
}

Routine HumanPlayerView::SelectBowlersForOver(std::uint32_t over) {
    Log::Info("HumanPlayerView.SelectBowlersForOver => Start bowler select");
    if (over == 1) beginMatch();
    GameDisconnectionManager->RefreshForRoundStart(Clocks->SecondsBehind());
    Globals::PopUps->Dismiss(Logic::PopUpScreenType::NetworkConnection);
    Clocks->EndPick();
    Clocks->EndOver();
    Clocks->WatchPicks();
    if (over > 1) {
        const auto shortest = NewTimerInSeconds(ShortestApplause); // unlike the other timer, doesn't count time in the background
        const auto applause = TotalCharacterSelectionTimer = NewTimerInSeconds(Clocks->BeginPause(ApplauseSeconds, ShortestApplause));
        co_await EndOf(applause);
        co_await EndOf(shortest);
    } else {
        Clocks->BeginPause(0, 0);
    }
    beginPicks();
    co_await pauseForLesson(100);
}

Routine HumanPlayerView::SelectBatForOver(std::uint32_t) {
    Clocks->EndPick();
    Tech::Tell(BowlerSelectionComplete);
    constexpr float ForNewPlayer = 3.5f; // he needs more time to look at the bowlers
    const float pause = isFirstMatch() ? ForNewPlayer : Clocks->BeginPause(SecondsBeforeBatter, 0);
    const auto wait = TotalCharacterSelectionTimer = NewTimerInSeconds(pause, "Wait for Bat Select Timer");
    co_await EndOf(wait);
    SecondsLeftForPick = Clocks->SecondsLeftForPick();
    BatSelectionBegins.Raise();
    co_await pauseForLesson(2000);
    _picks->StartStopwatch();
    Clocks->StartPick(false);
}

void HumanPlayerView::ValidateSelectedBowler(const Logic::GameMode& mode) {
    WendrockPlayerView::ValidateSelectedBowler(mode);
    _picks->SendBowler();
    Clocks->LetOpponentContinue();
}
void HumanPlayerView::ValidateSelectedBat(const Logic::GameMode& mode) {
    WendrockPlayerView::ValidateSelectedBat(mode);
    _picks->SendBat();
}

void HumanPlayerView::OnNetworkMessageReceived(const Tech::Networking::NetworkMessage& message) {
    const auto& packet = *message.Packet;
    // A room doesn't return our own packets, so a score in this player's name is forged.
    const bool isFromRoom = Server->ServerType() == Logic::ServerType::RoomService;
    if (isFromRoom && Logic::TypeOf(packet) == Logic::PacketType::PlayerRoundScore &&
        Logic::Read<Logic::PlayerRoundScore>(packet).PlayerSessionID == PlayerData->PlayerSessionID)
        return Log::Warning("HumanPlayerView.OnNetworkMessageReceived => Dropped a score in this player's name");
    WendrockPlayerView::OnNetworkMessageReceived(message);
    if (Logic::TypeOf(packet) == Logic::PacketType::EmojiMessage) EmojiMessageReceived.Raise(Logic::Read<Logic::EmojiMessage>(packet));
}

void HumanPlayerView::NotifyOpponentOfEmoji(Logic::EmojiType emoji) { Server->Send(Logic::EmojiMessage{Logic::ThisPhone()->PlayerID, emoji}); }

// ---- the start of an over

/// Logs the time since the over began to load, and returns it in seconds.
double HumanPlayerView::logLoading(int step) const {
    const double seconds = Engine::Clock::Uptime() - *OverSince;
    Log::Warning("prepare load time " + std::to_string(step) + " - " + Engine::ToText(seconds, 3));
    return seconds;
}

/// Counts the loading time as part of the over, including time in which no frames were drawn.
void HumanPlayerView::countLoading(int step) const {
    const double seconds = logLoading(step);
    if (Clocks->HasTimeLimits()) TotalOverTimer->UpdateTimer(static_cast<float>(seconds * 1000));
}

Routine HumanPlayerView::PrepareForStartOfOver(std::uint32_t over) {
    Tech::Tell(BatSelectionComplete);
    _picks->StopStopwatch();
    Logic::EndClock(TotalCharacterSelectionTimer);
    Clocks->StopWatchingPicks();
    co_await pauseForLesson(2000);
    DoingEarlyRoundEnds = false;
    Clocks->StartOver();
    const auto atLeast = TotalCharacterSelectionTimer = NewTimerInSeconds(3, "Wait for Over Start Timer");
    Log::Info("PrepareForStartOfOver: " + std::to_string(over));
    ++GameModel->StatsTrackingData.OversFaced;

    int step = 1;
    logLoading(step);
    createPlayers();
    for (const auto& part : _playerCreations) {
        co_await part; // an error ends the match, because all figures are needed
        countLoading(++step);
    }
    co_await EndOf(atLeast);
    countLoading(++step);
    introduce(over);
    co_await EndOf(_intro);
    logLoading(++step);

    PlayerHitTimings.clear();
    PlayerOverHitTimings.clear();
    PlayerHitDirections.clear();
    PlayerHitAngles.clear();
    BatActionArray.clear();
    SplitScreenSequence->RunRound();
    Clocks->StartBalls();
}

/// Starts loading all figures of the over at the same time, because some may have to be downloaded.
void HumanPlayerView::createPlayers() {
    _playerCreations = {
        NewCoroutine(createBowler(CurrentOpponentBowlerID), true, "HumanPlayerView.PrepareForStartOfOver.createBowler"),
        NewCoroutine(createBatter(SelectedBatterID), true, "HumanPlayerView.PrepareForStartOfOver.createBatter"),
        NewCoroutine(SplitScreenSequence->PrepareForStartOfOver(SelectedBowlerID, CurrentOpponentBatterID)),
    };
}

Routine HumanPlayerView::createBowler(std::uint32_t id) {
    co_await Wicket->SetBowler(id);
    Tech::Tell(BowlerChanged, id);
}

Routine HumanPlayerView::createBatter(std::uint32_t id) { return Wicket->SetBatter(id); }

Ref<Tech::Coroutine> HumanPlayerView::introduce(std::uint32_t over) {
    return _intro = NewCoroutine(doGameIntro(over), true, "HumanPlayerView.PrepareForStartOfOver.doGameIntro");
}

/// Plays the intro and then shows the match, even if the intro fails.
Routine HumanPlayerView::doGameIntro(std::uint32_t over) {
    co_await EndOf(showIntro(over));
    hideLoadingScreen();
    endIntro();
    moveTo(Logic::GameScreenType::Gameplay);
}

Routine HumanPlayerView::showIntro(std::uint32_t over) {
    Wicket->ClearBalls();
    const auto& bowler = CurrentOpponentBowler();
    const std::size_t toHim = SelectedBatter().BattingHand == BowlerHand::Left ? 8 : 0; // a card's deliveries to left-handers begin at index 8
    const auto& first = Logic::AllBowlingFlights::BowlingFlights().At(bowler.DeliveryIDs.at(toHim));
    Bowler->SetBowler(std::stoi(bowler.BowlerAnimationID), bowler.BowlingHand, first.DeliveryApproach);
    StadiumSceneReferences::Instance->TurnStarted();
    StadiumSceneReferences::Instance->AlignTimingLine(first); // any delivery gives the same line, because all balls of a bowler are equally fast
    // Normally, the lessons are at a later step by now. `SkipHittingTutorial` sets this step; the first over then begins without an intro.
    if (over == 1 && Logic::Saved<Logic::OnBoardingDataModel>()->OnBoardingState <= Logic::OnBoardingStates::Tutorial_Match_Loading) co_return;

    GameAudio->DoGameIntro();
    GameCam->ResetCamera(false);
    GameCam->SetCameraActive(false);
    auto& other = *SplitScreenSequence;
    if (hasOpponent())
        _introView->BeginCinematic(_bowlerPhysical, other.OpponentBowlerPhysical(), _batterPhysical, other.OpponentBatterPhysical(),
                                   GameCam->CameraPhysical);
    else _introView->SimpleIntroCinematic(_bowlerPhysical, _batterPhysical, GameCam->CameraPhysical);
    co_await NextFrame(); // the intro moves the figures in front of its cameras only in the next frame
    hideLoadingScreen();
    moveTo(Logic::GameScreenType::Intro);
    const auto intro = NewTimerInSeconds(hasOpponent() ? IntroSeconds : LoneIntroSeconds, "Intro timer");
    const auto isTouched = [] {
        return std::ranges::any_of(Engine::Input::Touches(), [](const auto& touch) { return touch.Phase == Engine::TouchPhase::Ended; });
    };
    while (!intro->IsDeleted() && (hasOpponent() || !isTouched())) co_await NextFrame();
}

void HumanPlayerView::endIntro() {
    GameCam->SetCameraActive(true);
    SplitScreenSequence->OpponentGameCam->SetCameraActive(hasOpponent());
    _introView->EndCinematic();
}

}
