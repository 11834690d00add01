#pragma once
#include "framework/screens/screen_model.h"
#include <unordered_map>

namespace Logic {

/// Base of the game's screen models.
struct EmptyScreenModel : OrvaneFramework::IScreenModel {};

/// One object of each kind of screen model. Made when first asked for and never freed, so what callers leave in it outlives sections.
class ScreenModels final : public OrvaneFramework::IScreenModels {
    Engine::Ref<OrvaneFramework::IScreenModel>& place(std::type_index type) override { return _dataModels[type]; }
    std::unordered_map<std::type_index, Engine::Ref<OrvaneFramework::IScreenModel>> _dataModels;
};

}
