#pragma once
#include "engine/core/names.h"
#include "tech/flow/flow.h"

namespace Logic {

enum class MatchType : std::int32_t { Local = 0, Multiplayer = 1 };

/// What a service that matches players would be asked, and would answer. None is: rooms are found by their properties.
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

/// By how one plays: the window of results that counts, and the bounds within which one meets people.
struct MatchTypeDecisionParams {
    std::int32_t WinRateCalcMatchesCount = 0;
    double WinRatePercentageMinValue = 0, WinRatePercentageMaxValue = 100, PlayerDefaultWinRatePercentage = 0;
    std::uint32_t WinStreakBuster = 0, LossStreakBuster = 0;
};

/// Whom the player's latest results let him meet. The tests answer from the last calculation.
class MatchTypeSelector {
public:
    /// The bounds are those of the highest stadium that the player has unlocked.
    MatchTypeSelector();

    /// In whole percent; halves go to the even one.
    double CalculateWinPercentage();
    /// Wins in a row, or losses as a negative number.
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
/// Has the web service forget the match that was entered and not finished; true when it has.
Engine::Ref<Tech::Future<bool>> ResetPlayerLostMatch(const std::string& playerID);
}

}

NAMES_OF(Logic::MatchType, {Logic::MatchType::Local, "Local"}, {Logic::MatchType::Multiplayer, "Multiplayer"});
