/*
 * Books the result of a finished match into the player's data and then saves it. The mode decides
 * the path: matches with head-to-head rules update prizes, statistics and league, while a limited
 * attempt only submits its score. `StatsTrackingData` of the game screen's model carries the
 * result: `reward` fills in the win, and the data models read it afterwards. Everything is booked
 * before the first wait, so the first save already contains it.
 */
#include "logic/game/game_rewards_handler.h"
#include "engine/core/app.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/globals.h"
#include "logic/core/leagues.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/campaign_data_model.h"
#include "logic/data/models/league_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/player_lost_match_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/game/client_game_runner.h"
#include "logic/game/match_currency_deduction_utility.h"
#include "logic/screens/models/game_screen_model.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "logic/screens/models/main_menu_screen_model.h"

namespace Logic::GameRewardsHandler {

namespace {

using Engine::App::Guard; // catches exceptions, so that a failed step doesn't prevent the next steps

// Works only while the game screen's model still holds the match's `GameRunner`, because the
// opponent's type decides under which source the income is logged.
void earn(ConsumableType type, int amount, bool doValidation) {
    Globals::ConsumablesManager->AddConsumable(type, amount, doValidation);
    const auto& runner = *Globals::ScreenModels->GetDataModel<GameScreenModel>()->GameRunner;
    const bool isGhost = runner.GetTarvelOpponent()->PlayerData->PlayerType == PlayerType::AI;
    AnalyticsUtility::LogEarnVirtualCurrency(type, isGhost ? CurrencyEarnType::Match_Prize_Ghost : CurrencyEarnType::Match_Prize_Opponent, amount);
}

void reward(const Stadium& stadium, GameScreenModel& screen) {
    const int spent = MatchCurrencyDeductionUtility::TrophiesDeducted;
    screen.StatsTrackingData.WasWin = true;
    screen.StatsTrackingData.Winnings = stadium.Prize;
    // `spent` is added on top of the returned number: with 10 deducted and 25 returned, the total
    // is 35. A total of 0 isn't booked below.
    screen.TrophiesRewarded = spent + Saved<StadiumsDataModel>()->AddVictoryTrophiesForStadium(stadium, spent);
    earn(ConsumableType::SoftCurrency, static_cast<int>(stadium.Prize), false);
    if (screen.TrophiesRewarded > 0) earn(ConsumableType::Trophies, screen.TrophiesRewarded, true);
    auto& slots = *Globals::GachasManager->GachaSlotManager;
    // True only if a slot was free and adding the box threw no exception. `TotalWins` is read
    // before `settleMatch` hands this match to `StatsDataModel`. With 3 wins there, the player
    // still gets an onboarding box, and from 4 on a normal one.
    screen.IsBoxAdded = slots.CanAddGacha() && Guard([&] {
                            const int order = static_cast<int>(stadium.Order);
                            if (Saved<StatsDataModel>()->TotalWins > 3) slots.AddGacha(order);
                            else slots.AddOnBoardingGacha(order);
                        });
    Globals::ScreenModels->GetDataModel<MainMenuScreenModel>()->DidJustWinGame = true;
}

/// Returns the local player's record from the start of the match. The saved profile isn't used, because its session id changes if the save is loaded
/// again during the match.
const PlayerData& localPlayer(const GameScreenModel& screen) { return *screen.GameRunner->HumanPlayerView->PlayerData; }

// The order matters: `TotalRoundsWon` and the fields set by `reward` must be complete before the
// league, statistics and campaign models receive `stats`. An exception in one of the two guarded
// steps is caught, but one in an unguarded step skips all later steps and the save.
void settleMatch(const GameModel& game, GameScreenModel& screen) {
    const auto& player = localPlayer(screen);
    const auto& stadium = *game.Settings->StadiumData;
    auto& stats = screen.StatsTrackingData;
    stats.TotalRoundsWon = PlayerGameStandings::getTotalRoundsWon(*game.ScoreModel->GetScoreForPlayer(player));
    if (PlayerStandingsUtility::GetPositionForPlayer(*game.ScoreModel->GameStandings(), player) == 1) reward(stadium, screen);
    Saved<PlayerLostMatchDataModel>()->SetMatchCompleted();
    Saved<LeagueDataModel>()->AddMatchStats(stats);
    Saved<StatsDataModel>()->HandleData(stats);
    Guard([&] { Saved<CampaignDataModel>()->HandleData(stats); });
    Guard([&] { Globals::GachasManager->RoundsGachaManager->AddRounds(stats.TotalRoundsWon, static_cast<int>(stadium.Order)); });
    if (stats.WasWin) Saved<StadiumsDataModel>()->WasStadiumUnlocked(); // last, because this call saves all changes if it unlocks a stadium
}

// Without a score for the local player, nothing is stored. If the lobby has no active attempt
// data, the score counts, because there is no id to compare.
void settleAttempt(const GameModel& game, const GameScreenModel& screen) {
    const auto score = game.ScoreModel->GetScoreForPlayer(localPlayer(screen));
    const auto attempts = Saved<LimitedAttemptDataModel>();
    const auto& played = Globals::ScreenModels->GetDataModel<LobbyScreenModel>()->ActiveLimitedAttemptData;
    const bool hasNextBegun = played && attempts->LimitedAttemptID != played->ID; // the attempt's score must not count for the next event
    if (score && !hasNextBegun) attempts->UpdateHighestScore(score->TotalScore);
}

}

Tech::Routine CalculateRewards(Engine::Ref<GameModel> gameModel) {
    // This reference stays valid across the waits below, because the coroutine holds `gameModel`
    // by value.
    const auto& mode = gameModel->Mode();
    Globals::ScreenModels->GetDataModel<MainMenuScreenModel>()->LastGameMode = mode.Type;
    const auto screen = Globals::ScreenModels->GetDataModel<GameScreenModel>();
    if (mode.UsesHeadToHeadRules()) settleMatch(*gameModel, *screen);
    else if (mode.UsesSinglePlayerRules()) settleAttempt(*gameModel, *screen);
    else throw std::logic_error("Game mode " + Engine::NameOf(mode.Type));

    // Limits the waiting, not the save itself: if a save is still running after 7.5 s, the loop
    // ends without waiting for its result.
    const auto patience = Tech::Timer::CreateTimerForDurationInSeconds(7.5f);
    auto save = Globals::RemotePlayerData->SaveAsync();
    while (!patience->IsDeleted()) {
        // A deleted save is a finished one. After a failure, the next attempt starts at once, but
        // its result is first checked in the next frame, so there is at most one new attempt per
        // frame.
        if (save->IsDeleted()) {
            if (save->Value.DidSucceed) {
                const bool isInLeague = mode.UsesHeadToHeadRules() && Saved<OnBoardingDataModel>()->IsOnBoardingComplete();
                // Reached only after a successful save. If the time runs out first, the league
                // data isn't reset here.
                if (isInLeague && Globals::LeagueManager && Globals::LeagueManager->IsActive()) LeagueDataModel::Reset();
                co_return;
            }
            save = Globals::RemotePlayerData->SaveAsync();
        }
        co_await Tech::NextFrame();
    }
}

}
