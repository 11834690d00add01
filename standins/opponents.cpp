#include "standins/opponents.h"
#include "engine/core/dice.h"
#include <algorithm>

namespace StandIns {

using Engine::Json;
using Engine::Dice::Range;

template <class T> static Json list(int count, T next) {
    Json values = Json::Array();
    for (int i = 0; i < count; ++i) values.Items.emplace_back(next(i));
    return values;
}

Json InventOpponent(const Json& request) {
    static constexpr std::pair<const char*, const char*> people[] = {
        {"Aarav", "IN"}, {"Diya", "IN"}, {"Kabir", "IN"}, {"Sana", "IN"}, {"Vihaan", "IN"}, {"Nisha", "IN"}, {"Farhan", "PK"}, {"Hina", "PK"},
        {"Rakib", "BD"}, {"Mitu", "BD"}, {"Kasun", "LK"}, {"Dilini", "LK"}, {"Grace", "GB"}, {"Callum", "GB"}, {"Mia", "AU"}, {"Jack", "AU"},
        {"Thabo", "ZA"}, {"Anika", "ZA"}, {"Aroha", "NZ"}, {"Liam", "NZ"}, {"Shanice", "BB"}, {"Omari", "JM"}, {"Rashid", "AF"}, {"Zara", "AE"}};
    const auto [name, country] = people[Range(0, static_cast<int>(std::size(people)))];
    const auto stadium = static_cast<int>(std::clamp<std::int64_t>(request.At("StadiumID").ToInt(), 1, 10));
    const auto trophies = std::clamp<std::int64_t>(request.At("TrophyCount").ToInt(), 0, 1000000);
    const auto seconds = [](int) { return static_cast<double>(Range(3, 10)) / 2; };

    Json opponent = Json::Object();
    opponent.Add("PlayerName", name);
    opponent.Add("PlayerAvatarURI", "");
    opponent.Add("PlayerCountryCode", country);
    opponent.Add("PlayerTrophiesCount", std::max<std::int64_t>(0, trophies + Range(-static_cast<int>(trophies / 10) - 2, static_cast<int>(trophies / 10) + 4)));
    // Six cards of each of the eight categories, the plainest first.
    opponent.Add("CardDeckIDs", list(8, [&](int slot) { return 6 * slot + 1 + Range(0, std::min(stadium + 1, 6)); }));
    opponent.Add("CardDeckLevels", list(8, [&](int) { return std::clamp(stadium / 2 + Range(0, 3), 1, 10); }));
    opponent.Add("BowlerSelectionIndicies", list(5, [first = Range(0, 8)](int over) { return (first + 3 * over) % 8; }));
    opponent.Add("BowlerSelectionTimings", list(5, seconds));
    opponent.Add("BatterSelectionTimings", list(5, seconds));
    opponent.Add("LobbyMatchupTiming", Range(2, 7));
    opponent.Add("DisconnectBall", 0);
    return opponent;
}

}
