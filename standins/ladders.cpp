/*
 * Answers the league, ranking and friend requests from the saved models in the database. `ladder`
 * gathers the real players of one league week, cuts out the player's group, fills it with
 * generated players and ranks it. `GetLeague` uses that to close a finished week and `GetLadder`
 * to show the running one, while `GetWorld` ranks everybody by trophies. The rows of real players
 * come from `known`, and places are positions in the sorted rows, counted from 0 until they are
 * written to a reply.
 */
#include "standins/ladders.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "standins/accounts.h"
#include "standins/database.h"
#include <algorithm>
#include <fstream>
#include <limits>
#include <sstream>

namespace StandIns {

using Engine::DateTime;
using Engine::Json;
using Engine::TimeSpan;

static constexpr std::size_t FullLeague = 50;

// A missing model counts as 0, like a missing or unusable figure, so callers needn't check for
// players without a save.
static std::int64_t number(const std::optional<Json>& model, std::string_view name) { return model ? FigureOf(*model, name) : 0; }
static std::string text(const std::optional<Json>& model, std::string_view name) {
    const auto* value = model ? model->Find(name) : nullptr;
    return value ? value->Text : "";
}

/// Reads a file from the folder `content`. Doesn't use `Engine::Files`, because tests simulate disk errors there.
static std::string contentFile(const std::string& path) {
    // If the file can't be opened, the result is empty, which `FaceAt` takes as a missing
    // portrait.
    std::ifstream file(Engine::App::HomeFolder() + "/content/" + path, std::ios::binary);
    std::ostringstream all;
    all << file.rdbuf(); // much faster than reading single characters
    return std::move(all).str();
}

static LeagueRules rulesOf(std::int64_t league) {
    // Parsed at the first call and kept until the program ends, so later changes to the file have
    // no effect before a restart.
    static const auto table = Json::Parse(contentFile("tables/standard/leagues.json"));
    for (const auto& row : table.Items)
        if (row.At("ID").ToInt() == league) return {static_cast<int>(row.At("Promotion").ToInt()), static_cast<int>(row.At("Relegation").ToInt())};
    throw std::runtime_error("No rules for league " + std::to_string(league));
}

/// Returns `text`, or an empty text if it would take more than `most` bytes of a reply. Games accept only leaderboards of up to 64 KB, so long texts
/// of one player could make the leaderboard unusable for all.
static std::string brief(std::string text, std::size_t most) { return Json(text).Write().size() > most ? "" : text; }

// Builds the row of a real player from his saved profile and wallet. Earnings and matches aren't
// filled in here: `ladder` adds them, because they depend on the week.
Ranked Ladders::known(const std::string& player) {
    const auto profile = _saves.Find(player, "player");
    // Just the text "false" hides the picture; a profile without this setting shows it.
    const bool hidesFace = text(profile, "UseSocialLoginAvatar") == "false";
    return {player, brief(text(profile, "PlayerName"), 200), brief(text(profile, "CountryCode"), 200),
            hidesFace ? "" : brief(text(profile, "AvatarURI"), 500), number(_saves.Find(player, "wallet"), "Trophies")};
}

/// True if the player's account has ended. Such players are hidden from others.
static bool hasEnded(const std::optional<Json>& profile) { return profile && Accounts::HasEnded(*profile); }

// Returns the size of the ladder if the player isn't in it, so callers must not use the result as
// an index unchecked.
static std::size_t placeOf(const std::vector<Ranked>& ladder, const std::string& player) {
    return static_cast<std::size_t>(std::ranges::find(ladder, player, &Ranked::Id) - ladder.begin());
}

/// Returns the 50 rows of the player's group. The real players of a league are divided into groups of 50, and generated players fill the free places.
/// `weekEnd`: selects the week. `at`: time until which the matches of generated players count.
std::vector<Ranked> Ladders::ladder(const std::string& player, int league, DateTime weekEnd, DateTime at) {
    // A player who has already begun the next week has `next` as his end date, and his results for
    // this week have moved to the `Previous...` members. Without the second date, he would vanish
    // from the ladder of those who ask later.
    const auto end = weekEnd.ToText("yyyy-MM-dd HH:mm:ss"), next = (weekEnd + TimeSpan::FromDays(7)).ToText("yyyy-MM-dd HH:mm:ss");
    std::vector<Ranked> rows;
    // The order is independent of earnings, so playing matches doesn't move a player to another
    // group.
    for (const auto& row :
         _database.Run("SELECT player, json FROM models JOIN players ON id = player WHERE name = 'leagues' ORDER BY players.rowid")) {
        const std::optional data = Json::Parse(row[1]);
        const auto ends = text(data, "EndLeagueDate");
        const bool isHere = ends == end && number(data, "LeagueID") == league && text(data, "LeagueState") == "true";
        // True for players who have already begun the next week.
        const bool wasHere = ends == next && number(data, "PreviousWeekLeagueID") == league && number(data, "PreviousLeaguePlace") > 0;
        // The profile is loaded last, and thus just for players who belong to this league and
        // week.
        if ((!isHere && !wasHere) || hasEnded(_saves.Find(row[0], "player"))) continue;
        rows.push_back(known(row[0]));
        rows.back().Earnings = number(data, isHere ? "CurrentWeeklyEarnings" : "PreviousWeekEarning");
        rows.back().Matches = isHere ? number(data, "CurrentMatchesPlayed") : 1; // the save only shows that he has played in the previous week
    }
    // The integer division finds the start of the group: place 73 gives 73 / 50 * 50 = 50, so the
    // group has the rows 50 to 99. This must happen before ranking, while the rows are still in
    // the order of the database.
    const auto first = rows.begin() + static_cast<std::ptrdiff_t>(placeOf(rows, player) / FullLeague * FullLeague);
    // The braces build a new vector before the old one is replaced, so the iterators into `rows`
    // remain valid during the copy.
    rows = {first, first + std::min<std::ptrdiff_t>(FullLeague, rows.end() - first)};
    for (auto& other : MadeUpPlayers::OfLeague(league, weekEnd, at)) // only names that no real player in the group has
        if (rows.size() < FullLeague && std::ranges::find(rows, other.Name, &Ranked::Name) == rows.end()) rows.push_back(std::move(other));
    // Ranked after the free places are filled, so that a row's index is its place among real and
    // generated players.
    Rank(rows);
    return rows;
}

Json Ladders::GetLeague(const Json& request) {
    const auto& player = request.At("PlayerId").Text;
    const auto old = _saves.Find(player, "leagues");
    const auto now = Engine::Clock::UtcNow();
    std::optional<LastPlace> last;
    if (old && IsWeekOver(*old, now)) {
        // `IsWeekOver` is true only if this date can be parsed, so there is a value to
        // dereference.
        const auto weekEnd = *DateTime::Parse(text(old, "EndLeagueDate"), "yyyy-MM-dd HH:mm:ss");
        const auto league = std::clamp<std::int64_t>(number(old, "LeagueID"), 1, HighestLeague);
        // The end of the week is also the time up to which generated matches count. The final
        // places therefore don't depend on how late the player returns.
        const auto rows = ladder(player, static_cast<int>(league), weekEnd, weekEnd);
        const auto place = placeOf(rows, player);
        // The place shown to the player counts from 1, while `MovementOf` expects the index from
        // 0.
        last = {static_cast<std::int64_t>(place) + 1, MovementOf(rows, place, rulesOf(league))};
    }
    auto next = NextLeagueWeek(old, last, now);
    _saves.Keep(player, "leagues", next);
    // Added after saving: the id belongs to the reply, not to the stored model.
    next.Members.insert(next.Members.begin(), {"PlayerId", Json(player)});
    return next;
}

Json Ladders::CollectReward(const Json& request) {
    const auto& player = request.At("PlayerId").Text;
    auto league = _saves.Find(player, "leagues");
    if (!league) throw std::invalid_argument("No league yet");
    // The flag is the one value taken from the request; the other league data stays as saved.
    Saves::Replace(*league, "HasCollectedReward", request.At("HasCollectedReward"));
    _saves.Keep(player, "leagues", *league);
    return Json::Object();
}

/// Returns the URL of a player's avatar image. This service has the portraits of generated players.
static std::string face(const Ranked& player, const std::string& address) {
    return player.Face.starts_with("portraits/") ? address + "/api/tarvel/" + player.Face : player.Face;
}

Json Ladders::GetLadder(const Json& request, const std::string& address) {
    const auto& player = request.At("PlayerId").Text;
    const auto league = _saves.Find(player, "leagues");
    const auto weekEnd = DateTime::Parse(text(league, "EndLeagueDate"), "yyyy-MM-dd HH:mm:ss");
    if (!weekEnd) throw std::invalid_argument("No league yet");
    Json rows = Json::Array();
    // Unlike in `GetLeague`, generated matches count up to now, so the ladder changes during the
    // week.
    for (const auto& row : ladder(player, static_cast<int>(number(league, "LeagueID")), *weekEnd, Engine::Clock::UtcNow())) {
        Json one = Json::Object();
        one.Add("PlayerId", row.Id);
        one.Add("PlayerName", row.Name);
        one.Add("CountryCode", row.Country);
        // The game saves earnings as an unsigned number, but reads them from a leaderboard as a signed one.
        one.Add("CurrentWeeklyEarnings", std::min<std::int64_t>(row.Earnings, std::numeric_limits<std::int32_t>::max()));
        // The row isn't in the list yet, so the first one gets 0 + 1 = 1.
        one.Add("Rank", static_cast<std::int64_t>(rows.Items.size()) + 1);
        one.Add("AvatarURI", face(row, address));
        one.Add("CurrentMatchesPlayed", row.Matches);
        one.Add("Trophies", row.Trophies);
        rows.Items.push_back(std::move(one));
    }
    Json data = Json::Object();
    data.Add("League", std::move(rows));
    return data;
}

Json Ladders::GetWorld(const Json& request, const std::string& address) {
    const auto& player = request.At("PlayerId").Text;
    auto world = MadeUpPlayers::OfWorld();
    for (const auto& row : _database.Run("SELECT id FROM players"))
        if (!hasEnded(_saves.Find(row[0], "player"))) world.push_back(known(row[0]));
    // Sorts by falling trophies. With equal trophies, generated players stay ahead of real ones,
    // because they were put in first.
    std::ranges::stable_sort(world, std::greater<>(), &Ranked::Trophies);
    const auto list = [&](std::size_t first, std::size_t count) {
        Json rows = Json::Array();
        for (std::size_t i = first; i < std::min(first + count, world.size()); ++i) {
            Json one = Json::Object();
            one.Add("PlayerName", world[i].Name);
            one.Add("PlayerId", world[i].Id);
            one.Add("CountryCode", world[i].Country);
            one.Add("Trophies", world[i].Trophies);
            one.Add("Rank", static_cast<std::int64_t>(i) + 1);
            one.Add("AvatarURI", face(world[i], address));
            rows.Items.push_back(std::move(one));
        }
        return rows;
    };
    constexpr std::size_t shown = 51;
    const auto place = placeOf(world, player);
    Json data = Json::Object();
    data.Add("Top10", list(0, 10));
    // Puts the player in the middle of 51 rows where possible: place 100 gives the rows 75 to 125.
    // Places below 25 start at 0, as the unsigned subtraction would wrap around. Near the end, the
    // window moves back to stay full: with 300 players, place 290 starts at 249 instead of 265. A
    // player who isn't in the ranking gets its last 51 rows.
    data.Add("User", list(std::min(place < shown / 2 ? 0 : place - shown / 2, world.size() - shown), shown));
    return data;
}

Json Ladders::FindFriend(const Json& request) {
    const auto& id = request.At("FriendID").Text;
    // Ids that aren't in the table `players` may belong to generated players, whose record is made
    // on request.
    if (!_database.One("SELECT id FROM players WHERE id = ?", {id})) {
        auto record = MadeUpPlayers::RecordOf(id, Engine::Clock::UtcNow());
        if (!record) throw std::invalid_argument("Unknown player");
        return std::move(*record);
    }
    if (hasEnded(_saves.Find(id, "player"))) throw std::invalid_argument("Deleted player");
    const auto stats = _saves.Find(id, "stats"), cards = _saves.Find(id, "cards"), league = _saves.Find(id, "leagues");
    if (!stats || !cards || !league) throw std::invalid_argument("Nothing to show yet");
    Json data = Json::Object();
    data.Add("PlayerId", id);
    for (const auto& member : stats->Members) data.Members.push_back(member);
    // The pointers lead into `cards`, which must stay unchanged while `deck` is in use.
    std::vector<const Json*> deck;
    for (const auto& [name, list] : cards->Members)
        for (const auto& card : list.Items)
            if (const auto* isPicked = card.Find("IsInDeck"); isPicked && isPicked->ToBool()) deck.push_back(&card);
    // Sorted once for both lists below, so that the same index in `CardIDs` and `CardLevels` means
    // the same card.
    std::ranges::sort(deck, {}, [](const Json* card) { return card->At("DeckIndex").ToInt(); });
    for (const auto& [name, from] : {std::pair("CardIDs", "CardID"), std::pair("CardLevels", "CardLevel")}) {
        Json values = Json::Array();
        for (const auto* card : deck) values.Items.push_back(card->At(from));
        data.Add(name, std::move(values));
    }
    auto leagues = *league;
    leagues.Members.insert(leagues.Members.begin(), {"PlayerId", Json(id)});
    data.Add("Leagues", std::move(leagues));
    return data;
}

std::optional<Engine::Bytes> Ladders::FaceAt(const std::string& path) {
    const auto isDigit = [](char letter) { return letter >= '0' && letter <= '9'; };
    // The length is checked first, so that the characters 10 and 11 exist. Only these two digits
    // reach the file name: "portraits/07.png" leads to "card_bat_07.png", and a path of another
    // form gives nullopt.
    if (path.size() != std::string_view("portraits/07.png").size() || !path.starts_with("portraits/") || !path.ends_with(".png") ||
        !isDigit(path[10]) || !isDigit(path[11]))
        return {};
    const auto picture = contentFile("pictures/Miscellaneous/CardSprites/CollectedCardVisual/card_bat_" + path.substr(10, 2) + ".png");
    return picture.empty() ? std::nullopt : std::optional(Engine::ToBytes(picture));
}

}
