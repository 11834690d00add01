#pragma once
#include "engine/core/files.h"
#include "standins/league_week.h"

namespace StandIns {

class Database;

/// Weekly leagues, the world ranking, and the part of a player's data that others may see. Generated players fill the free places, so that every
/// league is full.
class Ladders {
public:
    explicit Ladders(Database& database) : _database(database) {}

    /// Returns the player's league data. The first request after the end of a week begins a new one.
    Engine::Json GetLeague(const Engine::Json& request);
    Engine::Json CollectReward(const Engine::Json& request);
    /// `address`: URL of this service, for the addresses of its pictures.
    Engine::Json GetLadder(const Engine::Json& request, const std::string& address);
    Engine::Json GetWorld(const Engine::Json& request, const std::string& address);
    Engine::Json FindFriend(const Engine::Json& request);

    /// Returns the portrait of a generated player, or nothing if `path` doesn't name one.
    static std::optional<Engine::Bytes> FaceAt(const std::string& path);

private:
    std::optional<Engine::Json> model(const std::string& player, const std::string& name);
    void keepLeague(const std::string& player, const Engine::Json& league);
    Ranked known(const std::string& player);
    std::vector<Ranked> ladder(const std::string& player, int league, Engine::DateTime weekEnd, Engine::DateTime at);

    Database& _database;
};

}
