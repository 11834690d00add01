#include "standins/league_week.h"
#include <algorithm>

namespace StandIns {

using Engine::DateTime;
using Engine::Json;

static std::int64_t number(const Json& league, std::string_view name) {
    const auto* value = league.Find(name);
    return value ? value->ToInt() : 0;
}

static DateTime nextMonday(DateTime now) {
    const int days = (8 - now.DayOfWeek()) % 7;
    return now.Date() + Engine::TimeSpan::FromDays(days == 0 ? 7 : days);
}

Json NextLeagueWeek(const std::optional<Json>& old, const std::vector<Json>& rivals, DateTime now) {
    constexpr std::int64_t highestLeague = 13, placesThatGoUp = 10;
    const Json before = old.value_or(Json::Object());
    const auto league = std::max<std::int64_t>(1, number(before, "LeagueID"));
    const auto earnings = number(before, "CurrentWeeklyEarnings");
    const bool hasPlayed = number(before, "CurrentMatchesPlayed") > 0;
    const auto* state = before.Find("LeagueState");
    const auto* end = before.Find("EndLeagueDate");
    const auto endDate = end ? DateTime::Parse(end->Text, "yyyy-MM-dd HH:mm:ss") : std::nullopt;
    const bool isOver = state && state->ToBool() && endDate && *endDate <= now;

    const auto place = 1 + std::ranges::count_if(rivals, [&](const Json& rival) {
                           return number(rival, "LeagueID") == league && number(rival, "CurrentWeeklyEarnings") > earnings;
                       });
    const auto kept = [&before](const char* name, Json otherwise) {
        const auto* value = before.Find(name);
        return value ? *value : otherwise;
    };
    const bool goesUp = isOver && hasPlayed && place <= placesThatGoUp;
    const auto newLeague = goesUp ? std::min(league + 1, highestLeague) : league;

    Json next = Json::Object();
    next.Add("DataVersion", 2);
    next.Add("LeagueID", newLeague);
    next.Add("LeagueNumber", kept("LeagueNumber", 1));
    next.Add("CurrentWeeklyEarnings", isOver ? 0 : earnings);
    next.Add("CurrentMatchesPlayed", isOver ? 0 : number(before, "CurrentMatchesPlayed"));
    next.Add("HighestWeeklyEarnings", std::max(number(before, "HighestWeeklyEarnings"), earnings));
    next.Add("HighestLeagueReached", std::max(number(before, "HighestLeagueReached"), newLeague));
    next.Add("PreviousWeekLeagueID", isOver ? league : std::max<std::int64_t>(1, number(before, "PreviousWeekLeagueID")));
    next.Add("PreviousWeekEarning", isOver ? earnings : number(before, "PreviousWeekEarning"));
    next.Add("PreviousLeaguePlace", isOver ? (hasPlayed ? place : 0) : old ? number(before, "PreviousLeaguePlace") : 0);
    for (const char* flag :
         {"MenuFirstTapAnalytic", "WelcomeFirstTapAnalytic", "WelcomeSecondTapAnalytic", "JoinedLeagueAnalytic", "ViewAllLeagueAnalytic"})
        next.Add(flag, kept(flag, false));
    next.Add("IsInLeague", true);
    const auto weekEnd = !isOver && state && state->ToBool() && endDate ? *endDate : nextMonday(now);
    next.Add("EndLeagueDate", weekEnd.ToText("yyyy-MM-dd HH:mm:ss"));
    next.Add("HasCollectedReward", isOver ? Json(!hasPlayed) : kept("HasCollectedReward", true));
    next.Add("LeagueState", true);
    next.Add("MigratedThisWeek", isOver ? Json(false) : kept("MigratedThisWeek", false));
    return next;
}

}
