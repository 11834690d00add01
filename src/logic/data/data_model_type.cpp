/*
 * Links the type of a stored model to its name in files. Saving looks up by type and loading by
 * name, and both take the first match in one list. So a type can have several names: the first is
 * written, the others are only read.
 */
#include "logic/data/data_model_type.h"
#include "logic/data/local_save_data_model.h"
#include "logic/data/local_save_player_data.h"
#include "logic/data/models/local_shop_data_model.h"
#include "logic/data/remote/lumbrook_remote_save_player_data.h"

namespace Logic {

static const std::vector<DataModelType>& all() {
    // Filled once and then constant, so the references and pointers that the look-ups return stay
    // valid.
    static const std::vector<DataModelType> types = [] {
        auto list = LumbrookRemoteSavePlayerData::RemoteDataModelTypes();
        for (const auto& type : LocalSavePlayerData::LocalDataModelTypes()) list.push_back(type);
        list.push_back(DataModelType::Of<LocalSaveDataModel>("Wendrock.Logic.Data.LocalSaveDataModel"));
        // Old files contain this model under one of these two names.
        list.push_back(DataModelType::Of<LocalShopDataModel>("Wendrock.Logic.Data.Models.LocalShopDataModel"));
        // Lets files with this name load. `Find` never returns this entry, because the one above
        // has the same type.
        list.push_back(DataModelType::Of<LocalShopDataModel>("Wendrock.Logic.Data.LocalShopDataModel"));
        return list;
    }();
    return types;
}

const DataModelType& DataModelType::Find(std::type_index type) {
    for (const auto& known : all())
        if (known.Type == type) return known;
    throw std::invalid_argument("DataModelType.Find => Not a stored model: " + std::string(type.name()));
}

const DataModelType* DataModelType::FindByName(const std::string& fullName) {
    for (const auto& known : all())
        if (known.FullName == fullName) return &known;
    return nullptr;
}

}
