#pragma once
#include "logic/data/model.h"

namespace Logic {

/// A save that a newer version of the game wrote, on his other phone or before this one was set up. Most can be read all the same.
struct NewerSave {
    /// The last reading broke off at one: no other try helps, only an update.
    static inline bool IsInTheWay = false;

    /// Reads `models`, which may still be added meanwhile.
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
