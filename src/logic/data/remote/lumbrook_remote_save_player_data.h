#pragma once
#include "logic/data/remote/remote_save_player_data.h"

namespace Logic {

/// The game's remote store.
class LumbrookRemoteSavePlayerData : public RemoteSavePlayerData {
public:
    /// Their order is that of the payloads and of the backup file.
    static const std::vector<DataModelType>& RemoteDataModelTypes();

    LumbrookRemoteSavePlayerData();
    /// Also gives a new player the starting coins and gems.
    void Initialise() override;
};

}
