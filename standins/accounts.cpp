/*
 * Maps sign-in and advertising ids to players through the table `links`, in which a pair of key
 * and value has one holder. `Link` fills the table from a profile, `Find` reads it, and `Unlink`
 * and `Delete` remove rows. Whether a holder still counts is looked up in the saved models, so an
 * ended account is passed over even while its links remain.
 */
#include "standins/accounts.h"
#include "engine/core/clock.h"
#include "engine/core/text.h"
#include <set>

namespace StandIns {

using Engine::Json;

namespace {
const std::set<std::string> keys{"GAID", "FacebookAppScopedID", "GooglePlayGamesProviderID", "AppleSignInProviderID"};

std::set<std::pair<std::string, std::string>> idsIn(const Json* profile) {
    std::set<std::pair<std::string, std::string>> ids;
    const auto* list = profile ? profile->Find("IDs") : nullptr;
    if (!list) return ids;
    for (const auto& id : list->Items) {
        const auto &key = id.At("Key").Text, &value = id.At("Value").Text;
        if (keys.contains(key) && value.find_first_not_of("0-") != value.npos) ids.emplace(key, value); // phones without an advertising id send zeros
    }
    return ids;
}
}

Accounts::Accounts(Database& database) : _database(database) {
    _database.Run("CREATE TABLE IF NOT EXISTS links (key TEXT, value TEXT, player TEXT, PRIMARY KEY (key, value))");
}

void Accounts::Link(const std::string& player, const Json* former, const Json& profile) {
    const auto before = idsIn(former);
    for (const auto& id : idsIn(&profile)) {
        const auto& [key, value] = id;
        const auto holder = _database.One("SELECT player FROM links WHERE key = ? AND value = ?", {key, value});
        // An id that is new in this profile moves to the player. One that `former` already had
        // stays with its holder: if A and B share an id and B got it last, A's next save doesn't
        // take it back unless B has ended or has saved nothing.
        if (!before.contains(id) || !holder || hasEnded(*holder) || !hasSaved(*holder))
            _database.Run("INSERT OR REPLACE INTO links VALUES (?, ?, ?)", {key, value, player});
    }
}

void Accounts::Unlink(const Json& request) {
    const auto& player = request.At("PlayerId").Text;
    for (const auto& [key, value] : request.Members)
        _database.Run("DELETE FROM links WHERE key = ? AND value = ? AND player = ?", {key, value.Text, player});
}

std::optional<std::string> Accounts::Find(const Json& request) {
    for (const auto& [name, value] : request.Members) {
        const std::string key = name == "gaid" ? "GAID" : name;
        if (!keys.contains(key)) continue;
        const auto player = _database.One("SELECT player FROM links WHERE key = ? AND value = ?", {key, value.Text});
        // An ended holder doesn't stop the search: the next id in the request may lead to another
        // account.
        if (player && !hasEnded(*player)) return player;
    }
    return {};
}

void Accounts::Delete(const std::string& player) { _database.Run("DELETE FROM links WHERE player = ?", {player}); }

// A missing, unreadable or default date means no end. For an end at 10:00 on 5 March, `HasEnded`
// is true just after 10:00, but `HasToBeDeleted` passes midnight of the current day and so turns
// true on 6 March.
static bool endsBefore(Engine::DateTime time, const Json& profile) {
    const auto* date = profile.Find("AccountDeleteDate");
    const auto end = date ? Engine::DateTime::Parse(date->Text, "yyyy-MM-dd HH:mm:ss") : std::nullopt;
    return end && *end != Engine::DateTime() && *end < time;
}

bool Accounts::HasEnded(const Json& profile) { return endsBefore(Engine::Clock::UtcNow(), profile); }
bool Accounts::HasToBeDeleted(const Json& profile) { return endsBefore(Engine::Clock::UtcNow().Date(), profile); }

bool Accounts::hasSaved(const std::string& player) {
    return _database.One("SELECT player FROM models WHERE player = ? AND name IN ('Save', 'wallet')", {player}).has_value();
}

bool Accounts::hasEnded(const std::string& player) {
    const auto profile = _database.One("SELECT json FROM models WHERE player = ? AND name = 'player'", {player});
    return profile && HasEnded(Json::Parse(*profile));
}

}
