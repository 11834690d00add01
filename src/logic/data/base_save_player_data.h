#pragma once
#include "engine/core/ordered_map.h"
#include "framework/data/player_data.h"
#include "logic/core/globals.h"
#include "logic/data/data_model_type.h"
#include "tech/flow/flow.h"

namespace Logic {

using OrvaneFramework::PlayerDataResult;
using PlayerDataFuture = Ref<Tech::Flow::Future<PlayerDataResult>>;

/// One save: a model of each kind. Ask for a model, change it, save. A load replaces the models, so ask again instead of keeping one.
/// Deleting a store ends it with all saves that still wait.
class BaseSavePlayerData : public Tech::Flow::Transient, public OrvaneFramework::IPlayerData {
public:
    /// Whether the store may be saved yet.
    bool SaveDataInitiallyLoaded = false;

    explicit BaseSavePlayerData(std::vector<DataModelType> dataModelTypes, std::string name = "PlayerData")
        : Transient(std::move(name)), _dataModelTypes(std::move(dataModelTypes)) {}

    /// Made with its defaults when there is none yet.
    Ref<IDataModel> GetDataModel(std::type_index type) const override;
    using IPlayerData::GetDataModel;
    /// In the order they came, which is their order in files and messages.
    std::vector<Ref<IDataModel>> GetAllDataModels() const override;
    bool HasDateModel(std::type_index type) const { return _dataModels.Has(type); }
    const std::vector<DataModelType>& GetSupportedDataModelTypes() const { return _dataModelTypes; }
    /// Takes the place of the one of its kind.
    void SetDataModel(const Ref<IDataModel>& dataModel);
    /// Shares all models of the other store.
    void Clone(const OrvaneFramework::IPlayerData& playerData);
    /// Tells those who listen that models were replaced from outside.
    void Update();

    void Initialise() override;
    virtual bool HasBackUpFile() const = 0;

protected:
    PlayerDataFuture finished(const char* name, PlayerDataResult result);

    mutable Engine::OrderedMap<std::type_index, Ref<IDataModel>> _dataModels;

private:
    std::vector<DataModelType> _dataModelTypes;
};

/// What the player has of a kind, kept by the web service. A load makes all of these anew: after a wait, ask again.
template <class T> Ref<T> Saved() { return Globals::RemotePlayerData->GetDataModel<T>(); }

}
