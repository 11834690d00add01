#pragma once
#include "engine/core/event.h"
#include <typeindex>

namespace OrvaneFramework {

/// Marks what a screen and others share. One object of each type, for the whole run.
struct IScreenModel {
    virtual ~IScreenModel() = default;
};

/// Where screens take their models from.
class IScreenModels {
public:
    virtual ~IScreenModels() = default;
    /// Made when first asked for.
    template <class T> Engine::Ref<T> GetDataModel() {
        auto& model = place(typeid(T));
        if (!model) model = std::make_shared<T>();
        return std::static_pointer_cast<T>(model);
    }

protected:
    virtual Engine::Ref<IScreenModel>& place(std::type_index type) = 0;
};

}
