#pragma once
#include "logic/data/model.h"

namespace Logic {

/// Detects saves of a newer version of the game, for example from the player's other or previous phone. Most of them can be read nevertheless.
struct NewerSave {
    /// True: the last read failed at such a save. A retry doesn't help, the player has to update the game.
    static inline bool IsInTheWay = false;

    /// Calls `read`, and sets `IsInTheWay` if it throws while one of `models` has a newer version. `read` may add to `models`.
    template <class F> static void Watch(const std::vector<Ref<IDataModel>>& models, F read) {
        IsInTheWay = false;
        try {
            read();
        } catch (...) {
            if (std::ranges::any_of(models, isNewer)) IsInTheWay = true;
            throw;
        }
    }

private:
    static bool isNewer(const Ref<IDataModel>& model) {
        const auto* read = dynamic_cast<const BaseDataModel*>(model.get());
        return read && read->DeserialisedVersion > read->Version();
    }
};

}
