#pragma once
#include "engine/core/json.h"

namespace StandIns {

class Database;

/// Whom players meet who play alone: others, as they picked and batted before, and people made up.
class Opponents {
public:
    explicit Opponents(Database& database);

    /// How a player picked in a match, and one of his overs.
    Engine::Json KeepPlayer(const Engine::Json& match);
    Engine::Json KeepOver(const Engine::Json& sent);
    /// About as many trophies as the player who asks, and cards that fit the stadium.
    Engine::Json FindPlayer(const Engine::Json& request);
    /// One that gives him about an even chance: who has won much lately meets steadier hands.
    Engine::Json FindOver(const Engine::Json& request);

private:
    Database& _database;
};

}
