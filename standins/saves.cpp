/*
 * Stores each player's models as JSON text, one database row per player and model name.
 */
#include "standins/saves.h"
#include "standins/database.h"

namespace StandIns {

using Engine::Json;

Saves::Saves(Database& database) : _database(database) {
    _database.Run("CREATE TABLE IF NOT EXISTS models (player TEXT, name TEXT, json TEXT, PRIMARY KEY (player, name))");
}

std::optional<Json> Saves::Find(const std::string& player, const std::string& name) {
    const auto json = _database.One("SELECT json FROM models WHERE player = ? AND name = ?", {player, name});
    return json ? std::optional(Json::Parse(*json)) : std::nullopt;
}

// The primary key makes this overwrite an older model with the same name.
void Saves::Keep(const std::string& player, const std::string& name, const Json& model) {
    _database.Run("INSERT OR REPLACE INTO models VALUES (?, ?, ?)", {player, name, model.Write()});
}

// Changes only the model in memory; `Keep` must be called to store it.
void Saves::Replace(Json& model, std::string_view member, const Json& value) {
    for (auto& [name, old] : model.Members)
        if (name == member) old = value;
}

}
