#pragma once
#include "logic/data/models/stats_data_model.h"
#include "tech/general/game_text.h"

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

/// Returns the player's last results as letters, "W" or "L"; the latest result is the last. Empty if he has none: then, the layout's text is shown,
/// which is otherwise hidden.
template <class TLayout> std::string ShowResultsText(const TLayout& parts, const Logic::StatsDataModel& stats) {
    const auto results = Tech::WinLossRecordUtility::WinLossRecordToString(stats.WinLossResults, stats.TotalMatches);
    const bool hasResults = results != "N/A";
    parts.WinLossResultsText->SetValue(results);
    parts.WinLossResultsText->Object().SetActive(!hasResults);
    return hasResults ? results : "";
}

}
