#pragma once
#include "engine/core/json.h"
#include "standins/database.h"

namespace StandIns {

/// Finds players by their sign-in and advertising ids. An id belongs to the player to whose profile it was added last. A profile that merely still
/// contains the id gets it only if no other active account has it. Ended accounts can't be found.
class Accounts {
public:
    explicit Accounts(Database& database);

    /// Links the ids of a profile to the player. Called before `profile` replaces `former`, which is null at first.
    void Link(const std::string& player, const Engine::Json* former, const Engine::Json& profile);
    /// Removes the player's ids that the request names: {"PlayerId": ..., "FacebookAppScopedID": ...}
    void Unlink(const Engine::Json& request);
    /// Finds the player by the sign-in or advertising id in the request.
    std::optional<std::string> Find(const Engine::Json& request);

    /// Removes all ids of the player.
    void Delete(const std::string& player);

    /// True once the player can no longer cancel the requested deletion.
    static bool HasEnded(const Engine::Json& profile);
    /// True from the day after the end (UTC), when the account's data must be deleted. Not on the same day: a phone whose clock is slow wouldn't
    /// delete its game yet, and would find none here.
    static bool HasToBeDeleted(const Engine::Json& profile);

private:
    bool hasEnded(const std::string& player);

    Database& _database;
};

}
