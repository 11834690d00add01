#pragma once
#include "engine/core/event.h"
#include "framework/screens/screen_model.h"
#include <typeindex>
#include <unordered_map>

namespace Logic {

/// Base of the game's screen models.
struct EmptyScreenModel : OrvaneFramework::IScreenModel {};

/// One object of each kind of screen model. Made when first asked for and never freed, so what callers leave in it outlives sections.
class ScreenModels {
public:
    template <class T> Engine::Ref<T> GetDataModel() {
        auto& model = _dataModels[typeid(T)];
        if (!model) model = std::make_shared<T>();
        return std::static_pointer_cast<T>(model);
    }

private:
    std::unordered_map<std::type_index, Engine::Ref<OrvaneFramework::IScreenModel>> _dataModels;
};

}
