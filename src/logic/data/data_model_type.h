#pragma once
#include "logic/data/model.h"
#include <typeindex>

namespace Logic {

/// A type of saved model: its name in files, and a function that creates a model with default values.
struct DataModelType {
    std::string FullName;
    std::type_index Type;
    Ref<IDataModel> (*Create)();

    template <class T> static DataModelType Of(std::string fullName) {
        return {std::move(fullName), typeid(T), [] { return Ref<IDataModel>(std::make_shared<T>()); }};
    }
    /// Throws if the type is unknown, because a file with such a model couldn't be read.
    static const DataModelType& Find(std::type_index type);
    /// Null if the name is unknown.
    static const DataModelType* FindByName(const std::string& fullName);
};

}
