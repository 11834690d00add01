#pragma once
#include "framework/screens/screen_model.h"
#include <unordered_map>

namespace Logic {

/// Base of the game's screen models.
struct EmptyScreenModel : OrvaneFramework::IScreenModel {};

/// Holds one object of each type of screen model. These objects are created on first use and never deleted, so their data remains when the section
/// changes.
class ScreenModels final : public OrvaneFramework::IScreenModels {
    Engine::Ref<OrvaneFramework::IScreenModel>& place(std::type_index type) override { return _dataModels[type]; }
    std::unordered_map<std::type_index, Engine::Ref<OrvaneFramework::IScreenModel>> _dataModels;
};

}
