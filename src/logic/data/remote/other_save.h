#pragma once
#include "logic/data/model.h"
#include "logic/data/player_ids_data.h"
#include "logic/data/remote/known_save.h"
#include "tech/flow/flow.h"

namespace Logic {

/// Another save of the same person, as the web service holds it: read to be offered, and taken only when he says so.
class OtherSave {
public:
    std::string PlayerID;
    SaveName Name;

    /// None when a part can't be read. Has no effect outside.
    static Ref<OtherSave> Read(const std::string& reply);
    template <class T> Ref<T> Get() const {
        for (const auto& model : _models)
            if (const auto wanted = std::dynamic_pointer_cast<T>(model)) return wanted;
        return {};
    }
    const std::vector<Ref<IDataModel>>& Models() const { return _models; }
    /// The first moment when nobody knows.
    DateTime LastPlayed() const;

    /// Before the save of `chosenPlayerID` is taken: over when the service has confirmed the device's own game. False in `isSafe`: it hasn't, so take
    /// nothing.
    static Tech::Routine SecureOwnGame(std::string chosenPlayerID, Ref<bool> isSafe);
    /// From here on the device goes on with this save, also when the app ends now. Save in the same frame. False: the disk refuses, and the
    /// player keeps his own game. Who moves here from the other edition is owed a reward, once.
    bool Take(bool isMove = false) const;

private:
    std::vector<Ref<IDataModel>> _models;
};

}
