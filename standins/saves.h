#pragma once
#include "engine/core/json.h"
#include <optional>

namespace StandIns {

class Database;

/// The saves of all players. A save consists of models, such as "wallet".
class Saves {
public:
    explicit Saves(Database& database);

    std::optional<Engine::Json> Find(const std::string& player, const std::string& name);
    void Keep(const std::string& player, const std::string& name, const Engine::Json& model);

    /// Changes a member of a model; does nothing if there is no such member. The member keeps its place, because the game reads the members in the
    /// order in which it has written them.
    static void Replace(Engine::Json& model, std::string_view member, const Engine::Json& value);

private:
    Database& _database;
};

}
