#pragma once
#include "logic/data/model.h"
#include <set>

namespace Engine {
class Json;
}

namespace Logic {

/// What the web service holds of a player, as far as this device knows. Once it holds something else, he has played on another device since.
struct KnownSave {
    /// Of purse, cards and statistics, one of which changes with all that he does: as last confirmed or read, and as sent since, because an
    /// answer may have been lost.
    std::set<std::string> Hashes;
    /// To the second.
    DateTime AccountDeleteDate;

    static KnownSave Of(const std::vector<Ref<IDataModel>>& models);
    static KnownSave Of(const Engine::Json& reply);
    /// Also when the service holds no save at all.
    bool Holds(const KnownSave& atService) const;
};

}
