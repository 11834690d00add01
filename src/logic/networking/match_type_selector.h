#pragma once
#include "engine/core/names.h"
#include "tech/flow/flow.h"

namespace Logic {

enum class MatchType : std::int32_t { Local = 0, Multiplayer = 1 };

/// Request to a matchmaking service. `MatchMakingResult` is its reply. Neither is used, because rooms are found by their properties.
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

/// How many results count, and the limits within which the player meets human opponents.
struct MatchTypeDecisionParams {
    std::int32_t WinRateCalcMatchesCount = 0;
    double WinRatePercentageMinValue = 0, WinRatePercentageMaxValue = 100, PlayerDefaultWinRatePercentage = 0;
    std::uint32_t WinStreakBuster = 0, LossStreakBuster = 0;
};

/// Chooses between a human opponent and a bot by the player's latest results. The other functions use the values of the last `Calculate` calls.
class MatchTypeSelector {
public:
    /// Uses the limits of the highest stadium that the player has unlocked.
    MatchTypeSelector();

    /// In whole percent; halves are rounded to the even number.
    double CalculateWinPercentage();
    /// Number of consecutive wins; consecutive losses are negative.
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
