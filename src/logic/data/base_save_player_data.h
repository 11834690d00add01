#pragma once
#include "engine/core/ordered_map.h"
#include "framework/data/player_data.h"
#include "logic/core/globals.h"
#include "logic/data/data_model_type.h"
#include "tech/flow/flow.h"

namespace Logic {

using OrvaneFramework::PlayerDataResult;
using PlayerDataFuture = Ref<Tech::Future<PlayerDataResult>>;

/// A save with one model of each type. To change the save, get a model, modify it and call `SaveAsync`. A load can replace the models. Deleting the
/// store cancels its pending saves.
class BaseSavePlayerData : public Tech::Transient, public OrvaneFramework::IPlayerData {
public:
    /// False: nothing is saved yet, because that could overwrite a save that hasn't been loaded.
    bool SaveDataInitiallyLoaded = false;

    explicit BaseSavePlayerData(std::vector<DataModelType> dataModelTypes, std::string name = "PlayerData")
        : Transient(std::move(name)), _dataModelTypes(std::move(dataModelTypes)) {}

    /// Creates the model with default values if the store has none of this type.
    Ref<IDataModel> GetDataModel(std::type_index type) const override;
    using IPlayerData::GetDataModel;
    /// Returns the models in the order in which they were added. Files and requests contain them in the same order.
    std::vector<Ref<IDataModel>> GetAllDataModels() const override;
    bool HasDateModel(std::type_index type) const { return _dataModels.Has(type); }
    const std::vector<DataModelType>& GetSupportedDataModelTypes() const { return _dataModelTypes; }
    /// Adds a model, or replaces the model of the same type.
    void SetDataModel(const Ref<IDataModel>& dataModel);
    /// Adds all models of `playerData` to this store, and replaces models of the same type. The models aren't copied: both stores then share them.
    void Clone(const OrvaneFramework::IPlayerData& playerData);
    /// Raises `Updated`. Call it after models were replaced.
    void Update();

    void Initialise() override;
    virtual bool HasBackUpFile() const = 0;

protected:
    PlayerDataFuture finished(const char* name, PlayerDataResult result);

    mutable Engine::OrderedMap<std::type_index, Ref<IDataModel>> _dataModels;

private:
    std::vector<DataModelType> _dataModelTypes;
};

/// Returns a model of the player's save. Don't keep the model during a `co_await`, because a load can replace it.
template <class T> Ref<T> Saved() { return Globals::RemotePlayerData->GetDataModel<T>(); }

}
