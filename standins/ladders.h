#pragma once
#include "engine/core/files.h"
#include "standins/league_week.h"
#include "standins/saves.h"

namespace StandIns {

/// Weekly leagues, the world ranking, and the data of a player that others may see. Generated players fill the free places, so that each league is
/// full.
class Ladders {
public:
    explicit Ladders(Database& database) : _database(database), _saves(database) {}

    /// Returns the player's league data. The first request after the end of a week begins a new week for him.
    Engine::Json GetLeague(const Engine::Json& request);
    Engine::Json CollectReward(const Engine::Json& request);
    /// `address`: URL of this service, from which the URLs of the portraits are built.
    Engine::Json GetLadder(const Engine::Json& request, const std::string& address);
    Engine::Json GetWorld(const Engine::Json& request, const std::string& address);
    Engine::Json FindFriend(const Engine::Json& request);

    /// Returns the portrait of a generated player; nullopt if there is no portrait with this path.
    static std::optional<Engine::Bytes> FaceAt(const std::string& path);

private:
    Ranked known(const std::string& player);
    std::vector<Ranked> ladder(const std::string& player, int league, Engine::DateTime weekEnd, Engine::DateTime at);

    Database& _database;
    Saves _saves;
};

}
