/*
 * Holds the rules of a league week as functions without state or database access: when it ends,
 * how a ladder is ranked, who moves up or down, and what the next league data looks like.
 * `MovementOf` needs rows that `Rank` has sorted, and its result reaches `NextLeagueWeek` in
 * `last`.
 */
#include "standins/league_week.h"
#include "engine/core/text.h"
#include <algorithm>
#include <limits>

namespace StandIns {

using Engine::DateTime;
using Engine::Json;

std::int64_t FigureOf(const Json& saved, std::string_view name) {
    const auto* value = saved.Find(name);
    const auto figure = value && value->Type == Json::Kind::Integer ? Engine::ParseInt(value->Text).value_or(0) : 0;
    // Figures outside 0 to 4294967295 count as 0, like missing ones and those that aren't
    // integers.
    return figure >= 0 && figure <= std::numeric_limits<std::uint32_t>::max() ? figure : 0;
}

DateTime EndOfWeek(DateTime now) {
    // Day 3 gives (8 - 3) % 7 = 5 days. Day 1 gives 0, which becomes 7: otherwise the new week
    // would already be over when it begins.
    const int days = (8 - now.DayOfWeek()) % 7;
    return now.Date() + Engine::TimeSpan::FromDays(days == 0 ? 7 : days);
}

void Rank(std::vector<Ranked>& ladder) {
    std::ranges::sort(ladder, [](const Ranked& a, const Ranked& b) {
        // Swapped sides sort earnings and matches downwards. The id settles ties, so the order is
        // the same in each request.
        return std::tie(b.Earnings, b.Matches, a.Id) < std::tie(a.Earnings, a.Matches, b.Id);
    });
}

int MovementOf(const std::vector<Ranked>& ladder, std::size_t place, const LeagueRules& rules) {
    const auto rows = static_cast<std::int64_t>(ladder.size());
    const auto idle = std::ranges::count(ladder, 0, &Ranked::Matches);
    // Idle players can enlarge the relegation zone: with 50 rows, a limit of 10 and 14 idle rows,
    // the places 36 to 49 go down. It is checked before promotion and wins if both apply.
    const auto down = rules.Relegation == 0 ? 0 : std::min<std::int64_t>(rows, std::max<std::int64_t>(rules.Relegation, idle));
    if (std::cmp_greater_equal(place, rows - down)) return -1;
    return std::cmp_less(place, rules.Promotion) ? 1 : 0;
}

bool IsWeekOver(const Json& league, DateTime now) {
    const auto *state = league.Find("LeagueState"), *end = league.Find("EndLeagueDate");
    const auto endDate = end ? DateTime::Parse(end->Text, "yyyy-MM-dd HH:mm:ss") : std::nullopt;
    return state && state->ToBool() && endDate && *endDate <= now;
}

Json NextLeagueWeek(const std::optional<Json>& old, const std::optional<LastPlace>& last, DateTime now) {
    const Json before = old.value_or(Json::Object());
    const auto league = std::clamp<std::int64_t>(FigureOf(before, "LeagueID"), 1, HighestLeague);
    const auto earnings = FigureOf(before, "CurrentWeeklyEarnings");
    const bool hasPlayed = FigureOf(before, "CurrentMatchesPlayed") > 0;
    const bool isOver = last.has_value();
    const auto kept = [&before](const char* name, Json otherwise) {
        const auto* value = before.Find(name);
        return value ? *value : otherwise;
    };
    // Without a match, a player can't rise but can still fall. The clamp keeps him in the lowest
    // or highest league.
    const auto newLeague =
        !isOver ? league : std::clamp<std::int64_t>(league + (hasPlayed ? last->Movement : std::min(last->Movement, 0)), 1, HighestLeague);

    Json next = Json::Object();
    next.Add("DataVersion", 2);
    next.Add("LeagueID", newLeague);
    next.Add("LeagueNumber", kept("LeagueNumber", 1));
    next.Add("CurrentWeeklyEarnings", isOver ? 0 : earnings);
    next.Add("CurrentMatchesPlayed", isOver ? 0 : FigureOf(before, "CurrentMatchesPlayed"));
    next.Add("HighestWeeklyEarnings", std::max(FigureOf(before, "HighestWeeklyEarnings"), earnings));
    next.Add("HighestLeagueReached", std::max(FigureOf(before, "HighestLeagueReached"), newLeague));
    next.Add("PreviousWeekLeagueID", isOver ? league : std::max<std::int64_t>(1, FigureOf(before, "PreviousWeekLeagueID")));
    next.Add("PreviousWeekEarning", isOver ? earnings : FigureOf(before, "PreviousWeekEarning"));
    // Place 0 marks a week without matches; `Ladders::ladder` then leaves him out of that week.
    next.Add("PreviousLeaguePlace", isOver ? (hasPlayed ? last->Place : 0) : old ? FigureOf(before, "PreviousLeaguePlace") : 0);
    for (const char* flag :
         {"MenuFirstTapAnalytic", "WelcomeFirstTapAnalytic", "WelcomeSecondTapAnalytic", "JoinedLeagueAnalytic", "ViewAllLeagueAnalytic"})
        next.Add(flag, kept(flag, false));
    next.Add("IsInLeague", true);
    // Counted from now rather than from the old date, so a player who was away for weeks joins the
    // current one.
    next.Add("EndLeagueDate", EndOfWeek(now).ToText("yyyy-MM-dd HH:mm:ss"));
    // Without a match there is nothing to collect, so the reward counts as collected.
    next.Add("HasCollectedReward", isOver ? Json(!hasPlayed) : kept("HasCollectedReward", true));
    next.Add("LeagueState", true);
    next.Add("MigratedThisWeek", isOver ? Json(false) : kept("MigratedThisWeek", false));
    return next;
}

}
