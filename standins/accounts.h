#pragma once
#include "engine/core/json.h"
#include "standins/database.h"

namespace StandIns {

/// Finds players by their sign-in and advertising ids. If several profiles contain the same id, it leads to the player whose profile got it last. If
/// he deletes his account or removes the id, the id leads to the first of the other players whose profile is saved again. Deleted accounts can't be
/// found.
class Accounts {
public:
    explicit Accounts(Database& database);

    /// Links the ids in `profile` to the player, except ids that another player got later. Called before `profile` replaces the saved profile
    /// `former`; `former` null: the player has never saved.
    void Link(const std::string& player, const Engine::Json* former, const Engine::Json& profile);
    /// Removes the ids in the request from the player: {"PlayerId": ..., "FacebookAppScopedID": ...}
    void Unlink(const Engine::Json& request);
    /// Finds the player by the sign-in or advertising id in the request.
    std::optional<std::string> Find(const Engine::Json& request);

    /// Removes all ids of the player.
    void Delete(const std::string& player);

    /// True if the player has requested the account's deletion and can no longer cancel it.
    static bool HasEnded(const Engine::Json& profile);
    /// True from the day (UTC) after the end of the account: the service must then delete the account's data. Until then, phones with a slow clock
    /// still need the data.
    static bool HasToBeDeleted(const Engine::Json& profile);

private:
    bool hasEnded(const std::string& player);
    /// False for a player who was created but isn't used: the game repeats the request for a new player if it gets no reply.
    bool hasSaved(const std::string& player);

    Database& _database;
};

}
