#pragma once
#include "engine/core/event.h"
#include <typeindex>

namespace OrvaneFramework {

/// Base class for data that a screen shares with other code. Each derived type has only one instance, which exists until the app ends.
struct IScreenModel {
    virtual ~IScreenModel() = default;
};

/// Provides the instances of all screen models.
class IScreenModels {
public:
    virtual ~IScreenModels() = default;
    /// Returns the instance of `T`. Creates it on first use.
    template <class T> Engine::Ref<T> GetDataModel() {
        auto& model = place(typeid(T));
        if (!model) model = std::make_shared<T>();
        return std::static_pointer_cast<T>(model);
    }

protected:
    virtual Engine::Ref<IScreenModel>& place(std::type_index type) = 0;
};

}
