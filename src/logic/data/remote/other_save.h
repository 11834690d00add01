#pragma once
#include "logic/data/model.h"
#include "logic/data/player_ids_data.h"
#include "logic/data/remote/known_save.h"
#include "tech/flow/flow.h"

namespace Logic {

/// A save of the web service with which the player could continue. Reading it changes nothing; `Take` replaces the save of this device.
class OtherSave {
public:
    std::string PlayerID;
    SaveName Name;

    /// Returns null if the reply contains no models or a model can't be read. Changes nothing on this device.
    static Ref<OtherSave> Read(const std::string& reply);
    template <class T> Ref<T> Get() const {
        for (const auto& model : _models)
            if (const auto wanted = std::dynamic_pointer_cast<T>(model)) return wanted;
        return {};
    }
    const std::vector<Ref<IDataModel>>& Models() const { return _models; }
    /// The day on which the player last played; `DateTime::Min()` if unknown.
    DateTime LastPlayed() const;

    /// Call it before `Take`. Sends the save of this device to the service, so that it isn't lost. Sets `isSafe` to false if this fails: then don't
    /// call `Take`. `chosenPlayerID`: the player id of the save that will be taken.
    static Tech::Routine SecureOwnGame(std::string chosenPlayerID, Ref<bool> isSafe);
    /// Replaces the save of this device permanently. Call `SaveAsync` in the same frame. Returns false and keeps the old save if the disk can't be
    /// written. `isMove`: true if the player migrates from the standard edition of the game. He gets a reward for the first migration.
    bool Take(bool isMove = false) const;

private:
    std::vector<Ref<IDataModel>> _models;
};

}
