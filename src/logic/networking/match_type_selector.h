#pragma once
#include "engine/core/names.h"
#include "tech/flow/flow.h"

namespace Logic {

enum class MatchType : std::int32_t { Local = 0, Multiplayer = 1 };

/// Request to a matchmaking service; `MatchMakingResult` is the reply. Both are unused, because devices search for a room by its properties.
struct MatchMakingRequestModel {
    std::uint32_t StadiumId = 0;
    std::uint8_t MaxPlayersCount = 0;
    std::int32_t TrophyCount = 0;
};
enum class MatchMakingFailedReason : std::int32_t { RoomCreateFailed = 0, NoPlayerFound = 1 };
struct MatchMakingResult {
    bool IsSucceeded = false;
    std::optional<MatchMakingFailedReason> FailedReason;
};
struct PlayerStatsModel {
    float WinPercentage = 0;
};

/// How many match results count, and the limits within which the player gets human opponents.
struct MatchTypeDecisionParams {
    std::int32_t WinRateCalcMatchesCount = 0;
    double WinRatePercentageMinValue = 0, WinRatePercentageMaxValue = 100, PlayerDefaultWinRatePercentage = 0;
    std::uint32_t WinStreakBuster = 0, LossStreakBuster = 0;
};

/// Chooses between a human opponent and a bot, based on the player's latest results. Call both `Calculate` functions first: `GetMatchType` and the
/// `Is` functions use their results.
class MatchTypeSelector {
public:
    /// Uses the limits of the highest stadium that the player has unlocked.
    MatchTypeSelector();

    /// Returns a whole number of percent; halves are rounded to the even number.
    double CalculateWinPercentage();
    /// Returns the number of consecutive wins, or the negative number of consecutive losses.
    std::int32_t CalculateCurrentStreak();
    MatchType GetMatchType() const;
    bool IsWinPercentageLessThanMin() const { return _winPercentage < _params.WinRatePercentageMinValue; }
    bool IsWinPercentageGreaterThanMax() const { return _winPercentage > _params.WinRatePercentageMaxValue; }
    bool IsUserOnWinStreak() const { return _currentStreak > 0 && _currentStreak >= std::int64_t{_params.WinStreakBuster}; }
    bool IsUserOnLosingStreak() const { return _currentStreak < 0 && -std::int64_t{_currentStreak} >= std::int64_t{_params.LossStreakBuster}; }
    const MatchTypeDecisionParams& GetMatchTypeParams() const { return _params; }

private:
    MatchTypeDecisionParams _params;
    double _winPercentage = 0;
    std::int32_t _currentStreak = 0;
};

namespace PlayerLostMatchRequest {
/// Deletes the web service's record of a match that the player hasn't finished. The result is true if that succeeded.
Engine::Ref<Tech::Future<bool>> ResetPlayerLostMatch(const std::string& playerID);
}

}

NAMES_OF(Logic::MatchType, {Logic::MatchType::Local, "Local"}, {Logic::MatchType::Multiplayer, "Multiplayer"});
