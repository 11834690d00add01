/*
 * Keeps the models in a map by type. Asking for a missing type creates a default model and keeps
 * it, even through a const store. Callers share the stored models, so what they change in one is
 * part of the next save without a call to `SetDataModel`.
 */
#include "logic/data/base_save_player_data.h"
#include "tech/general/log.h"

namespace Logic {

Ref<IDataModel> BaseSavePlayerData::GetDataModel(std::type_index type) const {
    if (const auto* model = _dataModels.Find(type)) return *model;
    return _dataModels.Add(type, DataModelType::Find(type).Create());
}

std::vector<Ref<IDataModel>> BaseSavePlayerData::GetAllDataModels() const {
    std::vector<Ref<IDataModel>> models;
    for (const auto& [type, model] : _dataModels) models.push_back(model);
    return models;
}

void BaseSavePlayerData::SetDataModel(const Ref<IDataModel>& dataModel) {
    const auto& model = *dataModel;
    _dataModels.Set(typeid(model), dataModel);
}

void BaseSavePlayerData::Clone(const OrvaneFramework::IPlayerData& playerData) {
    for (const auto& model : playerData.GetAllDataModels()) SetDataModel(model);
}

void BaseSavePlayerData::Update() {
    Tech::Log::Info("BaseSavePlayerData.Update");
    Updated.Raise();
}

void BaseSavePlayerData::Initialise() {
    SaveDataInitiallyLoaded = false;
    // Called only for its effect: it creates the missing models in the order of the list, and
    // leaves present ones as they are.
    for (const auto& type : _dataModelTypes) GetDataModel(type.Type);
}

PlayerDataFuture BaseSavePlayerData::finished(const char* name, PlayerDataResult result) {
    auto future = Tech::New<Tech::Future<PlayerDataResult>>(name);
    future->SetValue(std::move(result));
    return future;
}

}
