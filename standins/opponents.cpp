#include "standins/opponents.h"
#include "engine/core/dice.h"
#include "standins/database.h"
#include "standins/saves.h"
#include <algorithm>
#include <cmath>

namespace StandIns {

using Engine::Json;
using Engine::Dice::Range;

namespace {

template <class T> Json list(int count, T next) {
    Json values = Json::Array();
    for (int i = 0; i < count; ++i) values.Items.emplace_back(next(i));
    return values;
}

/// Returns a random number. The numbers have approximately a normal distribution with mean 0 and standard deviation 1.
double scatter() {
    double sum = -6;
    for (int i = 0; i < 12; ++i) sum += Range(0.f, 1.f);
    return sum;
}

/// Returns the player's recent win rate, from -0.5 (no wins) to 0.5 (only wins).
double luckOf(const Json& request) { return std::clamp(request.At("RecentWinRate").ToDouble(), 0.0, 100.0) / 100 - 0.5; }

Json invent(const Json& request) {
    static constexpr std::pair<const char*, const char*> people[] = {
        {"Aarav", "IN"}, {"Diya", "IN"}, {"Kabir", "IN"}, {"Sana", "IN"}, {"Vihaan", "IN"}, {"Nisha", "IN"}, {"Farhan", "PK"}, {"Hina", "PK"},
        {"Rakib", "BD"}, {"Mitu", "BD"}, {"Kasun", "LK"}, {"Dilini", "LK"}, {"Grace", "GB"}, {"Callum", "GB"}, {"Mia", "AU"}, {"Jack", "AU"},
        {"Thabo", "ZA"}, {"Anika", "ZA"}, {"Aroha", "NZ"}, {"Liam", "NZ"}, {"Shanice", "BB"}, {"Omari", "JM"}, {"Rashid", "AF"}, {"Zara", "AE"}};
    const auto [name, country] = people[Range(0, static_cast<int>(std::size(people)))];
    // Limited, because a request may contain any numbers. There are 13 stadiums.
    const auto stadium = static_cast<int>(std::clamp<std::int64_t>(request.At("StadiumID").ToInt(), 1, 13));
    const auto trophies = std::clamp<std::int64_t>(request.At("TrophyCount").ToInt(), 0, 1000000);
    // About the card level of real players at this stadium. If the player has won often lately, the opponent's cards are better.
    const int level = stadium * 7 / 10 + static_cast<int>(10 * luckOf(request));
    const auto seconds = [](int) { return static_cast<double>(Range(3, 10)) / 2; };

    Json opponent = Json::Object();
    opponent.Add("PlayerName", name);
    opponent.Add("PlayerAvatarURI", "");
    opponent.Add("PlayerCountryCode", country);
    opponent.Add("PlayerTrophiesCount",
                 std::max<std::int64_t>(0, trophies + Range(-static_cast<int>(trophies / 10) - 2, static_cast<int>(trophies / 10) + 4)));
    // Each of the eight categories has six cards, the weakest first. From the third stadium on, players no longer use the weakest card.
    opponent.Add("CardDeckIDs", list(8, [&](int slot) { return 6 * slot + 1 + Range(stadium < 3 ? 0 : 1, std::min(stadium + 1, 6)); }));
    opponent.Add("CardDeckLevels", list(8, [&](int) { return std::clamp(level + Range(0, 3), 1, 10); }));
    opponent.Add("BowlerSelectionIndicies", list(5, [first = Range(0, 8)](int over) { return (first + 3 * over) % 8; })); // five different ones
    opponent.Add("BowlerSelectionTimings", list(5, seconds));
    opponent.Add("BatterSelectionTimings", list(5, seconds));
    opponent.Add("LobbyMatchupTiming", Range(2, 7));
    opponent.Add("DisconnectBall", 0);
    return opponent;
}

/// Returns how much the taps of a generated opponent vary around the perfect moment, as standard deviation in frames of 1/30 s.
double spreadOf(const Json& request) {
    const double trophies = std::clamp(request.At("TrophyCount").ToDouble(), 0.0, 3000.0);
    const double usual = 1.9 - trophies / 3000 * 0.8; // more trophies: better opponents
    const double forBeginners = 4 * std::max(0.0, 1 - trophies / 100); // more spread against players with less than 100 trophies
    return usual * std::max(0.1, 1 - 3 * luckOf(request)) + forBeginners;
}

Json inventOver(const Json& request) {
    const double spread = spreadOf(request);
    const auto& batters = request.At("BatterIDArray").Items;
    Json over = Json::Object();
    over.Add("BatterID", batters.at(static_cast<std::size_t>(Range(0, static_cast<int>(batters.size())))));
    over.Add("BallArray", list(6, [](int) { return Range(0, 6); })); // which of the bowler's six deliveries
    over.Add("TimingArray", list(6, [spread](int) { return static_cast<int>(std::lround(scatter() * spread)); }));
    over.Add("OverTimingArray", list(6, [](int ball) { return 9 + 10 * ball; })); // seconds since the start of the over
    // Empty: the batter doesn't play a shot. The game replaces "l" by the side that suits the delivery.
    over.Add("ShotSelectionArray", list(6, [](int) { return Range(0, 100) < 5 ? "" : "l"; }));
    over.Add("AngleArray", list(6, [](int) { return 0; }));
    over.Add("BattingActionArray", list(6, [](int) { return 0; }));
    over.Add("BallScoreArray", list(6, [](int ball) { return ball % 3 == 2 ? 4 : 1; })); // used only if there is no time left to bat the ball
    over.Add("BowlerID", request.At("BowlerID"));
    over.Add("RoundScore", 12); // sum of `BallScoreArray`
    over.Add("OverFound", false);
    over.Add("AppVersion", request.At("AppVersion"));
    return over;
}

/// Returns a random row. SQL can't choose it, because its random numbers don't depend on the run's seed.
Json oneOf(const std::vector<Database::Row>& rows) {
    return Json::Parse(rows[static_cast<std::size_t>(Range(0, static_cast<int>(rows.size())))].front());
}

std::string idsOf(const Json& list) {
    std::string ids = " ";
    for (const auto& id : list.Items) ids += id.Text + " ";
    return ids;
}

}

/// True if a recording is too long to be stored. Real ones have about 500 bytes. Games download recordings during a match, so they must be short.
static bool isTooLong(const Json& sent) { return sent.Write().size() > 4096; }

Opponents::Opponents(Database& database) : _database(database) {
    _database.Run("CREATE TABLE IF NOT EXISTS opponents (stadium INTEGER, trophies INTEGER, json TEXT)");
    _database.Run("CREATE TABLE IF NOT EXISTS overs (bowler INTEGER, batter INTEGER, trophies INTEGER, json TEXT)");
    if (_database.One("PRAGMA user_version") != "0") return;
    // Deletes overs of bots, which older versions of this service have stored.
    _database.Run("DELETE FROM overs WHERE instr(json, '\"IsPlayer\":false')");
    _database.Run("PRAGMA user_version = 1");
}

Json Opponents::KeepPlayer(const Json& match) {
    if (isTooLong(match)) return Json::Object();
    _database.Run("INSERT INTO opponents VALUES (?, ?, ?)", {match.At("StadiumID").Text, match.At("Trophies").Text, match.Write()});
    return Json::Object();
}

/// Ignores the overs of bots, which the game also sends.
Json Opponents::KeepOver(const Json& sent) {
    if (isTooLong(sent) || !sent.At("IsPlayer").ToBool()) return Json::Object();
    std::int64_t runs = 0; // The sum is calculated here, because `FindOver` chooses overs by it, and the sent sum may be wrong.
    for (const auto& ball : sent.At("BallScoreArray").Items) {
        const auto score = ball.ToInt();
        const bool isPossible = score == -2 || (score >= 0 && score <= 6 && score != 5); // -2: a wicket
        if (!isPossible) return Json::Object(); // the game would reject this over
        runs += score;
    }
    auto over = sent;
    std::erase_if(over.Members, [](const auto& member) { return member.first == "RoundScore"; });
    over.Add("RoundScore", runs);
    _database.Run("INSERT INTO overs VALUES (?, ?, ?, ?)",
                  {over.At("BowlerID").Text, over.At("BatterID").Text, over.At("Trophies").Text, over.Write()});
    return Json::Object();
}

Json Opponents::FindPlayer(const Json& request) {
    auto opponent = invent(request);
    const auto recorded = _database.Run("SELECT json FROM opponents WHERE stadium = ? ORDER BY abs(trophies - ?) LIMIT 20",
                                        {request.At("StadiumID").Text, request.At("TrophyCount").Text});
    if (recorded.empty() || Range(0, 2) == 0) return opponent;
    const auto match = oneOf(recorded);
    // Copied into the invented opponent, because a recording has no name, country or avatar, and the game reads the members in a fixed order. Lists
    // are empty if the recorded match ended early.
    for (auto& [name, value] : opponent.Members)
        if (const auto* kept = match.Find(name); kept && !(kept->Type == Json::Kind::Array && kept->Items.empty())) value = *kept;
    return opponent;
}

Json Opponents::FindOver(const Json& request) {
    auto over = inventOver(request);
    auto recorded = _database.Run("SELECT json FROM (SELECT json FROM overs WHERE bowler = ? AND instr(?, ' ' || batter || ' ') ORDER BY "
                                  "abs(trophies - ?) LIMIT 20) ORDER BY json_extract(json, '$.RoundScore')",
                                  {request.At("BowlerID").Text, idsOf(request.At("BatterIDArray")), request.At("TrophyCount").Text});
    if (recorded.empty() || Range(0, 2) == 0) return over;
    const double luck = luckOf(request);
    // Number of overs to choose from. After many wins, only the overs with most runs are left; after many losses, only those with fewest runs.
    const auto choices = 1 + std::lround(static_cast<double>(recorded.size() - 1) * (1 - 2 * std::abs(luck)));
    if (luck > 0) std::ranges::reverse(recorded);
    recorded.resize(static_cast<std::size_t>(choices));
    const auto kept = oneOf(recorded);
    for (auto& [name, value] : over.Members)
        // This member is called `AngleArrays` in uploads, but `AngleArray` in replies.
        if (const auto* known = kept.Find(name == "AngleArray" ? "AngleArrays" : name)) value = *known;
    Saves::Replace(over, "OverFound", true);
    return over;
}

}
