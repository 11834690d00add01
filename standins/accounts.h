#pragma once
#include "engine/core/json.h"
#include "standins/database.h"

namespace StandIns {

/// Whose game a sign-in or an advertising id leads to. It goes to the one who brings it; who merely still names it takes it only when it leads
/// nowhere. A player whose account has ended is nobody's.
class Accounts {
public:
    explicit Accounts(Database& database);

    /// Before `profile` is kept: the ids in it lead to this player from now on.
    void Link(const std::string& player, const Engine::Json* former, const Engine::Json& profile);
    /// {"PlayerId": ..., "FacebookAppScopedID": ...}
    void Unlink(const Engine::Json& request);
    /// By the one id in the request, under its own name.
    std::optional<std::string> Find(const Engine::Json& request);

    /// No sign-in leads to this player any more.
    void Delete(const std::string& player);

    /// The time to take a deletion back is over.
    static bool HasEnded(const Engine::Json& profile);
    /// It was over before today (UTC), so nothing of the account may be kept. Not on the same day: a phone whose clock is slow would not delete its
    /// game yet, and would find none here.
    static bool HasToBeDeleted(const Engine::Json& profile);

private:
    bool hasEnded(const std::string& player);

    Database& _database;
};

}
