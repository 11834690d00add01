#pragma once
#include "logic/data/remote/remote_save_player_data.h"

namespace Logic {

/// Stores the player's save at the web service.
class LumbrookRemoteSavePlayerData : public RemoteSavePlayerData {
public:
    /// Requests and the backup file contain the models in this order.
    static const std::vector<DataModelType>& RemoteDataModelTypes();

    LumbrookRemoteSavePlayerData();
    /// Creates the models of a new player, with the starting coins and gems.
    void Initialise() override;
};

}
