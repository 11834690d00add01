#include "view/screens/game/gameplay_screen_view.h"
#include "engine/core/app.h"
#include "framework/services/ad_manager.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/navigation.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/game/connection/game_disconnection_handler.h"
#include "logic/game/game_rewards_handler.h"
#include "logic/game/opponents/ghost_data.h"
#include "logic/meta/meta_data.h"
#include "logic/meta/spread_sheet_data.h"
#include "logic/networking/match_type_selector.h"
#include "logic/screens/game/lobby_screen_presenter.h"
#include "logic/screens/models/limited_attempt_menu_screen_model.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "view/core/dev_logs.h"
#include "view/game/cricketers/batting_actions.h"
#include "view/screens/game/game_ball_score_view.h"
#include "view/screens/game/network_connectivity_poller.h"

namespace View {

using Logic::Globals;
using Logic::OnBoardingDataModel;
using Logic::PlayerDataModel;
using Logic::StatsDataModel;
namespace Log = Tech::Log;

void GameplayScreenView::Start() {
    SectionScreenView::Start();
    On(Deleted, [this] { Model->GameRunner = nullptr; }); // breaks a reference cycle: the model owns the match, and the match's sides own the model
}

Routine GameplayScreenView::LoadAllContent() {
    co_await SectionScreenView::LoadAllContent();
    AddDependant(Tech::New<NetworkConnectivityPoller>());
}

Routine GameplayScreenView::LoadGameplayScreenView() {
    Log::Info("GameplayScreenView.LoadGameplayScreenView");
    const auto runner = Model->GameRunner;
    // may still be true from an earlier match; the connection handler resets this flag, but an event has no connection handler
    Model->EarlyDisconnectException = false;
    for (const auto& view : _playerTransients) view->Delete(); // deletes the sides of an earlier match, which was cancelled in the lobby
    _playerTransients = runner->TakeOwnershipOfPlayers(*this);
    AddDependant(runner); // deletes the match together with this screen; otherwise, the match would continue to load
    if (!_hasLoadedGameAssets) co_await LoadBattingActions(Model, AssetManager);
    _hasLoadedGameAssets = true;
    Log::Info("GameplayScreenView.LoadGameplayScreenView 2");
    co_await runner->LoadGame();
    Log::Info("GameplayScreenView.LoadGameplayScreenView 3");
    On(runner->GameStarted, [this] { onGameStart(); });
    On(runner->GameFinished, &GameplayScreenView::gameFinished);
    _humanPlayerView = std::dynamic_pointer_cast<View::HumanPlayerView>(runner->HumanPlayerView);
    if (!_humanPlayerView) throw std::logic_error("The local player's side isn't a HumanPlayerView");
    On(_humanPlayerView->PlayerVictoryComplete, [this] { Section->TransitionToScreen(Logic::GameScreenType::GameRewards); });
    On(runner->OverFinished, [this] { onEndOfOver(); });
    Log::Info("GameplayScreenView.LoadGameplayScreenView 4");
    finishLoad();
}

void GameplayScreenView::MakeHud(std::uint32_t) {
    auto& parts = layout<BaseGameplayScreenLayout>();
    replace(_timingBar, Tech::New<TimingBarView>(*parts._TimingLayout, true));
    if (parts._OpponentTimingLayout.IsSet) replace(_opponentTimingBar, Tech::New<TimingBarView>(*parts._OpponentTimingLayout, false));
    replace(_generalGameUI, Tech::New<GeneralGameplayUIView>(parts));
}

void GameplayScreenView::finishLoad() {
    MakeHud(Model->GameRunner->GameModel.Mode().NumberOfOvers);
    _timingBar->Follow(_humanPlayerView);
    if (_opponentTimingBar) _opponentTimingBar->Follow(_humanPlayerView);
    _generalGameUI->Follow(*Model->GameRunner, _humanPlayerView);
    Model->StatsTrackingData = {};
}

void GameplayScreenView::EnteredScreen() {
    SectionScreenView::EnteredScreen();
    const auto runner = Model->GameRunner;
    // This screen is also entered in each over, after the match was deleted (to celebrate an early victory), and in samples without a match.
    if (!runner || runner->IsDeleted() || runner->IsRunning()) return;
    On(runner->Deleted, &GameplayScreenView::endBrokenMatch);
    runner->RunGame();
}

void GameplayScreenView::onGameStart() {
    Log::Info("Game Started. IsRestaring: False");
    SetActive(false);
    const auto& runner = *Model->GameRunner;
    _humanPlayerView->GameAudio->GameStarted();
    Model->PlayersCurrentTrohies = runner.HumanPlayerView->PlayerData->PlayerTrophiesCount;
    Model->OpponentCurrentTrohies = runner.GetTarvelOpponent()->PlayerData->PlayerTrophiesCount;
    if (runner.GameModel.Mode().UsesSinglePlayerRules()) return logAttemptStart();
    const auto& stadium = *runner.GameModel.Settings->StadiumData;
    Logic::AnalyticsUtility::LogMatchStart(static_cast<int>(stadium.Order), stadium.NameInEnglish(), runner.GetMatchmakingResult());
    DevLogs::Log("MatchMaking Result : " + Engine::NameOf(runner.GetMatchmakingResult()));
}

void GameplayScreenView::logAttemptStart() const {
    const auto attempts = Logic::Saved<Logic::LimitedAttemptDataModel>();
    const auto& event = *Globals::ScreenModels->GetDataModel<Logic::LobbyScreenModel>()->ActiveLimitedAttemptData;
    const auto& from = Globals::ScreenModels->GetDataModel<Logic::LimitedAttemptMenuScreenModel>()->LimitedAttemptEntryPoint;
    Logic::AnalyticsUtility::LogLimitedAttemptMatchStart(event.ID, event.BowlerID, attempts->TotalAttempts + 1, from, attempts->PurchaseMade);
}

void GameplayScreenView::logAttemptFinish() const {
    const auto attempts = Logic::Saved<Logic::LimitedAttemptDataModel>();
    const auto& event = *Globals::ScreenModels->GetDataModel<Logic::LobbyScreenModel>()->ActiveLimitedAttemptData;
    const int runs = Model->GameScorerModel().GetScoreForPlayer(*Model->Player)->TotalScore;
    Logic::AnalyticsUtility::LogLimitedAttemptMatchFinish(event.ID, event.BowlerID, attempts->TotalAttempts, runs,
                                                          Model->StatsTrackingData.TotalSixes, attempts->PurchaseMade,
                                                          attempts->RewardIDReadyToCollect);
}

// ---- recordings for bots

bool GameplayScreenView::mayUpload() const {
    return Logic::MetaData::Instance->ParsedConstantData->SendGhostData && Logic::Saved<OnBoardingDataModel>()->IsOnBoardingComplete() &&
           Model->GameRunner->GameModel.Mode().CanSendGhostData();
}

void GameplayScreenView::onEndOfOver() {
    if (mayUpload()) sendGhostOverData(Model->GameRunner->GameModel.CurrentOver - 1); // `CurrentOver` is already the next over
}

void GameplayScreenView::sendGhostOverData(std::uint32_t over) const {
    const auto& view = *_humanPlayerView;
    Logic::GhostOverData data(view, Model->GameRunner->GameModel, over);
    data.Trophies = static_cast<std::uint32_t>(Globals::ConsumablesManager->GetTrophiesAmount());
    const auto& ids = data.Bowler->DeliveryIDs; // contains all deliveries of the over
    for (const auto* delivery : view.GetCurrentDeliveries())
        data.BallArray.push_back(static_cast<std::uint32_t>(std::ranges::find(ids, delivery->ID) - ids.begin()));
    data.TimingArray = view.PlayerHitTimings;
    data.OverTimingArray = view.PlayerOverHitTimings;
    data.ShotSelectionArray = view.PlayerHitDirections;
    data.ShotAngleArray = view.PlayerHitAngles;
    data.BatActionArray = view.BatActionArray;
    data.Send();
}

/// Sends a recording of the opponent; after a match against a bot, a recording of the player.
void GameplayScreenView::sendGhostData(bool hasPlayerWon) const {
    const auto& view = *_humanPlayerView;
    const auto& runner = *Model->GameRunner;
    const auto& opponent = *runner.GetTarvelOpponent()->PlayerData;
    const bool isBot = opponent.PlayerType == Logic::PlayerType::AI;
    Logic::GhostData data;
    data.Trophies = static_cast<std::uint32_t>(std::max(isBot ? view.PlayerData->PlayerTrophiesCount : opponent.PlayerTrophiesCount, 0));
    data.StadiumID = runner.GameModel.Settings->StadiumData->ID;
    data.LobbyMatchupTiming = Globals::ScreenModels->GetDataModel<Logic::LobbyScreenModel>()->LobbyMatchupTiming;
    data.Deck = isBot ? PlayerDataModel::GetPlayerCardDeck() : opponent.CardDeck;
    data.BowlerSelections = isBot ? view.GetPreviousBowlerIDs() : view.GetPreviousOpponentBowlerIDs();
    data.BowlerSelectionTimings = isBot ? view.BowlerSelectionTimings : view.OpponentBowlerSelectionTimings;
    data.BatterSelectionTimings = isBot ? view.BatterSelectionTimings : view.OpponentBatterSelectionTimings;
    if (!isBot && hasPlayerWon && Model->EarlyDisconnectException) { // the opponent has left, or has stalled
        const auto balls = Model->GameScorerModel().GetScoreForPlayer(opponent)->GetRoundScoresForLastOver().size();
        const auto completeOvers = runner.GameModel.CurrentOver - 2; // `CurrentOver` is already one more than the over that he has left
        data.DisconnectBallNumber = static_cast<std::uint32_t>(balls) + completeOvers * runner.GameModel.Mode().NumberOfRounds;
    }
    data.Send();
}

// ---- the end

void GameplayScreenView::gameFinished(const Logic::EndOfGameData& data) {
    _isFinished = true;
    const auto runner = Model->GameRunner;
    const bool hasPlayerWon = *data.Winner == *runner->HumanPlayerView->PlayerData;
    // The coroutine's first part gives the rewards and runs immediately. If it fails, the player must still be able to leave the match.
    Engine::App::Guard([&] { NewCoroutine(Logic::GameRewardsHandler::CalculateRewards(Ref<Logic::GameModel>(runner, &runner->GameModel))); });
    if (!Model->EarlyDisconnectException) endPlayedMatch(hasPlayerWon);
    else if (!hasPlayerWon) Section->TransitionToScreen(Logic::GameScreenType::GameRewards); // the player's side celebrates an early victory itself
    logFinish(hasPlayerWon);
    if (Globals::AdsManager->CanShowInterstitial(OrvaneFramework::DisplayAdTypes::FromGame)) {
        Globals::AdsManager->RequestInterstital(Logic::AdPlacementUtility::GetPlacmentString(Logic::AdPlacementTypes::DisplayAdvertising));
    }
    if (mayUpload()) sendGhostData(hasPlayerWon);
    DevLogs::ResetLogs();
}

void GameplayScreenView::endPlayedMatch(bool hasPlayerWon) {
    On(NewTimerInSeconds(GameBallScoreView::VisibleSeconds, "Victory delay timer")->Elapsed, [this, hasPlayerWon] {
        if (Engine::App::Guard([&] { showVictory(hasPlayerWon); })) return;
        // unsubscribes first: if the celebration has already begun, its end must not change the screen again
        _humanPlayerView->PlayerVictoryComplete.Clear();
        Section->TransitionToScreen(Logic::GameScreenType::GameRewards);
    });
    _humanPlayerView->ClearAllTimeoutTimers();
    if (const auto& connection = _humanPlayerView->GameDisconnectionManager)
        connection->SetGameComplete(); // a connection that is lost later must not decide the match again
}

/// Called when the match is deleted. If the match has no winner and wasn't cancelled, an error has ended it. The player then leaves the match,
/// because otherwise no other screen would open.
void GameplayScreenView::endBrokenMatch() {
    if (_isFinished || IsDeleted() || !_humanPlayerView || _humanPlayerView->IsDeleted()) return;
    if (const auto& handler = _humanPlayerView->GameDisconnectionManager)
        handler->DisconnectFromTimeout("The match has broken off");
    else if (Model->GameRunner->GameModel.Mode().UsesSinglePlayerRules()) // returns to the menu, because an event has no opponent who could win
        Globals::SectionController->TransitionToSection(Logic::SectionType::FrontEnd, "GameplayScreenView.endBrokenMatch");
    else if (const auto lobby = std::dynamic_pointer_cast<Logic::LobbyScreenPresenter>(Section->ScreenController()->ActiveScreen()))
        lobby->Search->GiveUp(); // the player hasn't paid the entry fee yet, so the match is only cancelled
}

void GameplayScreenView::showVictory(bool hasPlayerWon) {
    _humanPlayerView->DoGameVictory(hasPlayerWon);
    const bool isEvent = Model->GameRunner->GameModel.Mode().UsesSinglePlayerRules();
    _humanPlayerView->GameAudio->PlayFanfare(isEvent ? Logic::Saved<Logic::LimitedAttemptDataModel>()->RewardIDReadyToCollect != 0 : hasPlayerWon);
}

void GameplayScreenView::logFinish(bool hasPlayerWon) const {
    using Logic::MatchResult;
    const auto& runner = *Model->GameRunner;
    if (runner.GameModel.Mode().UsesSinglePlayerRules()) return logAttemptFinish();
    const auto& stadium = *runner.GameModel.Settings->StadiumData;
    const auto stats = Logic::Saved<StatsDataModel>();
    const auto result = Model->EarlyDisconnectException ? (hasPlayerWon ? MatchResult::Win_Disconnect : MatchResult::Lose_Disconnect)
                                                         : (hasPlayerWon ? MatchResult::Win : MatchResult::Lose);
    if (!stats->BallRecordTimingWindows.empty()) {
        Logic::AnalyticsUtility::SetBallRecordTimingAverage(stats->GetBallRecordTimingAverage());
        Logic::AnalyticsUtility::SetBallRecordHitPercent(stats->GetBallRecordHitPercentage());
    }
    Logic::AnalyticsUtility::LogMatchFinish(static_cast<int>(stadium.Order), stadium.NameInEnglish(), runner.GetMatchmakingResult(), result,
                                            Model->StatsTrackingData);
    Logic::AnalyticsUtility::LogMatchFinishedAnalytics(static_cast<std::uint32_t>(stats->TotalMatches), static_cast<std::uint32_t>(stats->TotalWins),
                                                       static_cast<std::uint32_t>(Globals::ConsumablesManager->GetTrophiesAmount()),
                                                       static_cast<std::uint32_t>(Logic::MatchTypeSelector().CalculateWinPercentage()));
}

}
