#pragma once
#include "logic/data/model.h"

namespace Logic {

/// Detects saves that a newer version of the game has written, for example on the player's other phone. Most such saves can still be read.
struct NewerSave {
    /// True: the last read failed because a newer version has written the save. A retry doesn't help: the player must update the game.
    static inline bool IsInTheWay = false;

    /// Calls `read`. If `read` throws and one of `models` has a newer version, sets `IsInTheWay`. `read` may add models to the list.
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
