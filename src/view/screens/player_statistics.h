#pragma once
#include "logic/data/models/stats_data_model.h"

namespace View {

/// Shows a player's statistics on his profile, or in the pop-up that other players see. Both layouts use the same names.
template <class TLayout> void ShowStatistics(const TLayout& parts, const Logic::StatsDataModel& stats) {
    parts.TotalRunsText->SetValue(std::to_string(stats.TotalRuns));
    parts.TotalSixesText->SetValue(std::to_string(stats.TotalSixes));
    parts.MatchesWonText->SetValue(std::to_string(stats.TotalWins));
    parts.MatchesPlayedText->SetValue(std::to_string(stats.TotalMatches));
    parts.BallsFacedText->SetValue(std::to_string(stats.TotalBallsFaced));
    parts.WinStreakText->SetValue(std::to_string(stats.CurrentWinStreak));
    parts.LongestStreakText->SetValue(std::to_string(stats.LongestWinStreak));
    parts.DismissalsText->SetValue(std::to_string(stats.TotalTimesDismissed));
    parts.RoundsWonText->SetValue(std::to_string(stats.TotalRoundsWon));
    parts.WinPercentText->SetValue(stats.WinPercentageText());
}

}
