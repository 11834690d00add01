#pragma once
#include "logic/data/model.h"
#include <typeindex>

namespace Logic {

/// A kind of saved model: the name it has in files, and how to make an empty one.
struct DataModelType {
    std::string FullName;
    std::type_index Type;
    Ref<IDataModel> (*Create)();

    template <class T> static DataModelType Of(std::string fullName) {
        return {std::move(fullName), typeid(T), [] { return Ref<IDataModel>(std::make_shared<T>()); }};
    }
    /// An unknown one is an error: it could not be read back.
    static const DataModelType& Find(std::type_index type);
    /// None for a name that no model of ours has.
    static const DataModelType* FindByName(const std::string& fullName);
};

}
