#pragma once
#include "engine/core/json.h"

namespace StandIns {

class Database;

/// Chooses opponents for matches against a bot: recorded players, or generated ones.
class Opponents {
public:
    explicit Opponents(Database& database);

    /// Store a player's picks in a match, and an over that he batted.
    Engine::Json KeepPlayer(const Engine::Json& match);
    Engine::Json KeepOver(const Engine::Json& sent);
    /// Returns an opponent with about as many trophies as the player, and with cards that suit the stadium.
    Engine::Json FindPlayer(const Engine::Json& request);
    /// Returns an opponent's over that gives the player about an even chance: the more he has won lately, the better it is.
    Engine::Json FindOver(const Engine::Json& request);

private:
    Database& _database;
};

}
