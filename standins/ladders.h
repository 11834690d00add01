#pragma once
#include "engine/core/files.h"
#include "standins/league_week.h"

namespace StandIns {

class Database;

/// The weekly leagues, the world's best, and what players may see of each other. Who plays alone has a full league too: people who are made
/// up take the places that nobody has.
class Ladders {
public:
    explicit Ladders(Database& database) : _database(database) {}

    /// The player's league data; after Monday that of the new week.
    Engine::Json GetLeague(const Engine::Json& request);
    Engine::Json CollectReward(const Engine::Json& request);
    /// `address`: where this service is reached, for the faces.
    Engine::Json GetLadder(const Engine::Json& request, const std::string& address);
    Engine::Json GetWorld(const Engine::Json& request, const std::string& address);
    Engine::Json FindFriend(const Engine::Json& request);

    /// The picture of a face; none when there is no such one.
    static std::optional<Engine::Bytes> FaceAt(const std::string& path);

private:
    std::optional<Engine::Json> model(const std::string& player, const std::string& name);
    void keepLeague(const std::string& player, const Engine::Json& league);
    Ranked known(const std::string& player);
    std::vector<Ranked> ladder(const std::string& player, int league, Engine::DateTime weekEnd, Engine::DateTime at);

    Database& _database;
};

}
