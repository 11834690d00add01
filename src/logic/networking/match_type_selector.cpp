/*
 * Decides from saved results whether the next match is played locally or against another player,
 * and asks the web service to reset a lost match. The constructor copies the limits from the meta
 * data once. The two Calculate functions then store a win rate and a signed streak, and
 * GetMatchType compares these with the limits. Until they have run, both values are 0.
 */
#include "logic/networking/match_type_selector.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/data/remote/remote_data_web_request_helper.h"
#include "logic/meta/meta_data.h"
#include "logic/networking/front_end_dev_options_logic.h"
#include <cmath>

namespace Logic {

namespace {

/// Returns the saved match results, newest first. Normally, there are at most `count`. If there are more, leaves out the newest ones.
std::vector<bool> latestResults(std::int32_t count) {
    auto results = Saved<StatsDataModel>()->WinLossResults;
    // A negative count is treated as 0, because its conversion to an unsigned size would give a
    // huge number and keep every result.
    if (results.size() > static_cast<std::size_t>(std::max(count, 0))) results.erase(results.begin(), results.end() - std::max(count, 0));
    return results;
}

}

MatchTypeSelector::MatchTypeSelector() {
    const auto& data = *MetaData::Instance;
    _params.WinRateCalcMatchesCount = data.ParsedConstantData->WinRateCalcMatchesCount;
    _params.PlayerDefaultWinRatePercentage = data.ParsedConstantData->PlayerDefaultWinRatePercentage;
    // Without a stadium, the win rate limits keep their defaults of 0 and 100, so a percentage
    // within that range doesn't lead to a bot either.
    if (const auto stadium = data.StadiumAt(StadiumsDataModel::PlayerLevel())) {
        _params.WinRatePercentageMinValue = stadium->WinRateMinPercentage;
        _params.WinRatePercentageMaxValue = stadium->WinRateMaxPercentage;
        _params.WinStreakBuster = stadium->WinStreakBuster;
        _params.LossStreakBuster = stadium->LossStreakBuster;
    } else {
        _params.WinStreakBuster = _params.LossStreakBuster = 9999; // no streak leads to a bot
    }
}

double MatchTypeSelector::CalculateWinPercentage() {
    if (!FrontEndDevOptionsLogic::Matchmaking) return _winPercentage = _params.PlayerDefaultWinRatePercentage;
    return _winPercentage = Saved<StatsDataModel>()->RecentWinRate();
}

// Counts how many results from the front equal the first one, then makes the number negative if
// the first is a loss. Win, win, loss gives 2; loss, loss, loss, win gives -3; no results give 0.
std::int32_t MatchTypeSelector::CalculateCurrentStreak() {
    _currentStreak = 0;
    if (!FrontEndDevOptionsLogic::Matchmaking) return 0;
    const auto results = latestResults(_params.WinRateCalcMatchesCount);
    while (static_cast<std::size_t>(_currentStreak) < results.size() && results[static_cast<std::size_t>(_currentStreak)] == results.front())
        ++_currentStreak;
    if (!results.empty() && !results.front()) _currentStreak = -_currentStreak;
    return _currentStreak;
}

MatchType MatchTypeSelector::GetMatchType() const {
    // The 64-bit type avoids an overflow for the lowest 32-bit number and keeps the comparison
    // with the unsigned limits signed.
    const auto length = std::abs(std::int64_t{_currentStreak});
    const bool isStreak = length >= (_currentStreak > 0 ? _params.WinStreakBuster : _params.LossStreakBuster);
    // A streak counts as soon as it reaches its limit, while a win rate must lie outside its
    // limits. With a win limit of 3, three wins lead to Local; a win rate equal to the minimum
    // doesn't.
    return isStreak || IsWinPercentageLessThanMin() || IsWinPercentageGreaterThanMax() ? MatchType::Local : MatchType::Multiplayer;
}

Engine::Ref<Tech::Future<bool>> PlayerLostMatchRequest::ResetPlayerLostMatch(const std::string& playerID) {
    const auto isReset = Tech::New<Tech::Future<bool>>("Future: SendFriendsData");
    const auto json = RemoteDataWebRequestHelper::BuildJsonRequest([&](OrvaneFramework::ISerialiser& to) { to.WriteString(playerID, "PlayerId"); });
    const auto reply = isReset->AddDependant(RemoteDataWebRequestHelper::MakeResetRequestAsync(json, "playerlostmatch"));
    // The futures are passed as parameters because a coroutine keeps copies of its parameters.
    // Captures would belong to the temporary lambda, which is gone before the answer arrives.
    Tech::New<Tech::Coroutine>([](Engine::Ref<Tech::Future<bool>> result, RemoteDataFuture answer) -> Tech::Routine {
        co_await EndOf(answer);
        // The caller's future may have been deleted during the wait, and then it must not be given
        // a value.
        if (!result->IsDeleted()) result->SetValue(answer->Value.Result == RemoteDataResult::Success);
    }(isReset, reply));
    return isReset;
}

}
