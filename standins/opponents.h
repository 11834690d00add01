#pragma once
#include "engine/core/json.h"

namespace StandIns {

class Database;

/// Provides opponents for matches against a bot: recordings of real players, or generated players.
class Opponents {
public:
    explicit Opponents(Database& database);

    /// These functions store recordings of real players: the deck and the picks of a player in a match, and an over in which he has batted.
    Engine::Json KeepPlayer(const Engine::Json& match);
    Engine::Json KeepOver(const Engine::Json& sent);
    /// Returns an opponent who has about as many trophies as the player, and cards that suit the stadium.
    Engine::Json FindPlayer(const Engine::Json& request);
    /// Returns an over of the opponent. The more matches the player has won lately, the more runs this over has, so that his chance to win stays
    /// about even.
    Engine::Json FindOver(const Engine::Json& request);

private:
    Database& _database;
};

}
