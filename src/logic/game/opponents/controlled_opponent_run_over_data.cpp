/*
 * Looks up the batter and the winner of an over in a fixed table and adds fixed balls and timings
 * for six balls.
 */
#include "logic/game/opponents/controlled_opponent_run_over_data.h"
#include "tech/general/log.h"

namespace Logic::ControlledOpponentRunOverData {

OpponentRunOverData GetControlledOverDataForRound(int match, int over) {
    struct Over {
        std::uint32_t Batter;
        bool BotWins = false;
    };
    static constexpr Over script[5][3] = {{{19}, {2}, {13}}, {{2}, {7}, {13}}, {{15}, {2, true}, {7}}, {{2, true}, {11}, {13}}, {{2}, {7}, {13}}};
    Tech::Log::Info("GetControlledOverDataForRound => Match " + std::to_string(match) + " - Round " + std::to_string(over));
    // Matches 0 to 3 have their own rows. Other numbers, even negative ones, get the fifth row and
    // the later timings. Match 2, over 2 gives batter 2 and a win for the bot.
    const bool isScripted = match >= 0 && match <= 3;
    const auto& row = script[isScripted ? match : 4];
    const auto& played = row[over >= 1 && over <= 3 ? over - 1 : 0]; // all later overs are like the first over

    OpponentRunOverData data;
    data.SelectedBatterID = played.Batter;
    data.BotWinRound = played.BotWins;
    data.BallArray = {0, 1, 2, 0, 1, 2};
    data.OverHitTimings = isScripted ? std::vector<std::int32_t>{10, 20, 30, 40, 50, 60} : std::vector<std::int32_t>{17, 27, 37, 47, 57, 67};
    // `CanBePlayed` rejects an over if `BotScoreTimings` or `BallScoreArray` has fewer entries
    // than balls.
    data.BotScoreTimings = data.ShotAngleArray = data.BattingActionArray = data.BallScoreArray = std::vector<std::int32_t>(6);
    data.ShotSelectionArray.resize(6);
    return data;
}

}
