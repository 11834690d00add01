/*
 * Keeps the player's match statistics: totals, streaks, recent results and recent balls.
 * `AddPreGameLost` first counts a match as lost, then `HandleData` adds its numbers and, after a
 * win, turns that loss into a win. They must therefore be called in this order, once each per
 * match. `WinLossResults` has the newest entry first, while the ball records have it last.
 * `PlayerBowlerStats` separately keeps the latest overs of one bowler.
 */
#include "logic/data/models/stats_data_model.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/meta/meta_data.h"
#include "tech/general/log.h"
#include <numeric>

namespace Logic {

/// Creates match results with the default win rate, so that matchmaking has results even before the first match.
static std::vector<bool> defaultResults(std::size_t count, double rate) {
    std::vector<bool> results;
    int wins = 0;
    for (std::size_t i = 0; i < count; ++i) {
        // Adds a win whenever the share of wins so far is below the rate. Example: a rate of 0.5
        // gives win, loss, loss, win, loss, win. The first result is always a win, which also
        // avoids a division by zero.
        const bool isWin = i == 0 || rate > static_cast<float>(wins) / static_cast<float>(i);
        results.push_back(isWin);
        wins += isWin;
    }
    return results;
}

/// Maximum number of stored match results. Clamped, because a wrong value in the table could use up all memory.
static std::size_t maxResults() {
    return static_cast<std::size_t>(std::clamp(MetaData::Instance->ParsedConstantData->WinRateCalcMatchesCount, 1, 1000));
}

StatsDataModel::StatsDataModel()
    : WinLossResults(defaultResults(maxResults(), MetaData::Instance->ParsedConstantData->PlayerDefaultWinRatePercentage / 100)) {}

void StatsDataModel::Fields(StoredFields& fields) {
    fields("TotalWinnings", TotalWinnings)("TotalMatches", TotalMatches)("TotalWins", TotalWins)("WinPercentage", WinPercentage);
    fields("CurrentWinStreak", CurrentWinStreak)("LongestWinStreak", LongestWinStreak)("TotalSixes", TotalSixes);
    fields("TotalBallsFaced", TotalBallsFaced)("TotalRuns", TotalRuns)("TotalFours", TotalFours)("BestTrophyCount", BestTrophyCount);
    fields("TotalTimesDismissed", TotalTimesDismissed)("TotalRoundsWon", TotalRoundsWon)("WinLossResults", WinLossResults);
    fields("MatchesLastRoundsGacha", MatchesLastRoundsGacha);
    fields.Since(2)("BallRecordTimingWindows", BallRecordTimingWindows)("BallRecordHitMiss", BallRecordHitMiss);
}

void StatsDataModel::Deserialise(IDeserialiser& deserialiser) {
    StoredModel::Deserialise(deserialiser);
    if (WinLossResults.empty()) WinLossResults.push_back(false); // `HandleData` needs an entry for the current match
}

void StatsDataModel::updateWinPercentage() {
    // Without the test, a player with no matches would get 0 / 0, which is not a number.
    WinPercentage = TotalMatches == 0 ? 0 : static_cast<float>(TotalWins) / static_cast<float>(TotalMatches) * 100;
}

// Counts the loss in advance, so it stands if the match is never finished. The streak is set aside
// in `_cachedWinStreak`, from which a win can continue it.
void StatsDataModel::AddPreGameLost() {
    ++TotalMatches;
    WinLossResults.insert(WinLossResults.begin(), false);
    _cachedWinStreak = std::exchange(CurrentWinStreak, 0);
    // Drops the oldest results at the end. The minimum prevents `resize` from adding false losses
    // to a short list.
    WinLossResults.resize(std::min(WinLossResults.size(), maxResults()));
    updateWinPercentage();
}

// Doesn't increase `TotalMatches`, because `AddPreGameLost` has already counted this match.
void StatsDataModel::HandleData(const StatsTrackingData& match) {
    TotalWinnings += match.Winnings;
    TotalSixes += match.TotalSixes;
    TotalBallsFaced += match.BallsFaced;
    TotalRuns += match.HighestMatchScore;
    TotalFours += match.TotalFours;
    TotalTimesDismissed += match.TotalDismissals;
    TotalRoundsWon += match.TotalRoundsWon;
    if (match.WasWin) {
        ++TotalWins;
        // Example: a streak of 4 was set to 0 before the match, and a win makes it 5. After a
        // loss, it simply stays 0.
        CurrentWinStreak = _cachedWinStreak + 1;
        WinLossResults.front() = true;
    }
    LongestWinStreak = std::max(LongestWinStreak, CurrentWinStreak);
    updateWinPercentage();

    // Reads the current total, so the trophies of this match must be added before the call if they
    // are to count for the record.
    const int trophies = Globals::ConsumablesManager->GetTrophiesAmount();
    if (trophies > BestTrophyCount) {
        BestTrophyCount = trophies;
        Tech::Log::Info("New Highest Trophy Count : " + std::to_string(trophies));
    } else {
        Tech::Log::Info("Trophy Count Lower : " + std::to_string(trophies) + " Best Trophies : " + std::to_string(BestTrophyCount));
    }
}

/// False during the practice before the first match, because practice balls aren't recorded.
static bool countsBalls() {
    // Relies on the order of the enum values: every state from the start of the tutorial match
    // onwards counts.
    return Saved<OnBoardingDataModel>()->OnBoardingState >= OnBoardingStates::Tutorial_Match_Start;
}

template <class T> static void record(std::vector<T>& balls, T ball) {
    balls.push_back(ball);
    if (balls.size() > StatsDataModel::BallRecordSize) balls.erase(balls.begin());
}

void StatsDataModel::AddBallHitTiming(int timing) {
    // Limits the timing to the range from -7 to 7, so one extreme value can't dominate the
    // average: 12 is stored as 7.
    if (countsBalls()) record(BallRecordTimingWindows, std::clamp(timing, -7, 7));
}

void StatsDataModel::AddBallHitSuccess(bool didHit) {
    if (countsBalls()) record(BallRecordHitMiss, didHit);
}

static float toOneDecimal(float value) {
    // A value exactly in the middle goes to the even digit, for example 2.25 to 2.2.
    return static_cast<float>(Engine::RoundHalfToEven(value * 10.0f) / 10);
}

float StatsDataModel::GetBallRecordTimingAverage() const {
    // Distinguishes "no balls yet" from a real average of 0. Callers must test with `std::isnan`,
    // because this value is unequal even to itself.
    if (BallRecordTimingWindows.empty()) return std::numeric_limits<float>::quiet_NaN();
    int sum = 0;
    // Uses absolute values, so that opposite errors don't cancel out: -3 and 3 give an average of
    // 3, not 0.
    for (const int timing : BallRecordTimingWindows) sum += std::abs(timing);
    return toOneDecimal(static_cast<float>(sum) / static_cast<float>(BallRecordTimingWindows.size()));
}

float StatsDataModel::GetBallRecordHitPercentage() const {
    if (BallRecordHitMiss.empty()) return std::numeric_limits<float>::quiet_NaN();
    const auto hits = std::ranges::count(BallRecordHitMiss, true);
    return toOneDecimal(static_cast<float>(hits) / static_cast<float>(BallRecordHitMiss.size()) * 100);
}

std::string StatsDataModel::WinPercentageText() const { return Engine::ToText(WinPercentage, 1) + "%"; }

float StatsDataModel::RecentWinRate() const {
    // The list can be shorter or longer than the number in the table, so the smaller one applies.
    // Since the newest result is first, counting from the beginning covers the latest matches.
    const auto count = std::min<std::ptrdiff_t>(std::ssize(WinLossResults), MetaData::Instance->ParsedConstantData->WinRateCalcMatchesCount);
    if (count <= 0) return 0;
    const auto wins = std::count(WinLossResults.begin(), WinLossResults.begin() + count, true);
    // Rounds to a whole percentage: 2 wins in 3 matches give 67.
    return std::nearbyint(static_cast<float>(wins) / static_cast<float>(count) * 100);
}

std::string StatsDataModel::ToString() const {
    std::string text = "TotalWinnings: " + std::to_string(TotalWinnings);
    const auto add = [&text](const char* name, const std::string& value) { text += std::string(", ") + name + ": " + value; };
    add("TotalMatches", std::to_string(TotalMatches));
    add("TotalWins", std::to_string(TotalWins));
    add("WinPercentage", Engine::ToText(WinPercentage));
    add("CurrentWinStreak", std::to_string(CurrentWinStreak));
    add("LongestWinStreak", std::to_string(LongestWinStreak));
    add("TotalSixes", std::to_string(TotalSixes));
    add("TotalBallsFaced", std::to_string(TotalBallsFaced));
    add("TotalRuns", std::to_string(TotalRuns));
    add("TotalFours", std::to_string(TotalFours));
    add("BestTrophyCount", std::to_string(BestTrophyCount));
    return text;
}

Ref<StatsDataModel> StatsDataModel::CreateExampleDataModel() {
    auto model = std::make_shared<StatsDataModel>();
    model->TotalWinnings = 1000;
    model->TotalMatches = 20;
    model->TotalWins = 2;
    // Set directly, not calculated: `updateWinPercentage` would give 10 for 2 wins in 20 matches.
    model->WinPercentage = 52.7f;
    model->CurrentWinStreak = model->LongestWinStreak = 20;
    model->TotalSixes = model->TotalFours = model->TotalRuns = model->TotalBallsFaced = 20;
    model->BestTrophyCount = 20;
    model->TotalTimesDismissed = 5;
    model->TotalRoundsWon = 3;
    model->WinLossResults = {true, false, true};
    model->MatchesLastRoundsGacha = 20;
    return model;
}

PlayerBowlerStats::PlayerBowlerStats(IDeserialiser& deserialiser) {
    // The names must be the same as in `Serialise`.
    BowlerID = deserialiser.ReadUInt("BowlerID");
    OverHistory = deserialiser.ReadIntArray("OverHistory");
}

void PlayerBowlerStats::Serialise(ISerialiser& serialiser) const {
    serialiser.WriteUInt(BowlerID, "BowlerID");
    serialiser.WriteIntArray(OverHistory, "OverHistory");
}

void PlayerBowlerStats::AddLastOverToScore(int overScore) {
    OverHistory.push_back(overScore);
    // Keeps the latest ten overs, so the average follows the bowler's recent form.
    if (OverHistory.size() > 10) OverHistory.erase(OverHistory.begin());
}

float PlayerBowlerStats::GetAverageRunRate() const {
    // Returns 0 without any overs, unlike the ball averages above. Otherwise, overs of 6, 4 and 11
    // runs give 7.
    if (OverHistory.empty()) return 0;
    return static_cast<float>(std::accumulate(OverHistory.begin(), OverHistory.end(), 0)) / static_cast<float>(OverHistory.size());
}

}
