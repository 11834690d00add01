#pragma once
#include "logic/screens/models/game_screen_model.h"
#include "tech/scene/scope.h"

namespace View {

/// Loads all shots into `AllBatActions` and `MissAction` of the model.
Tech::Routine LoadBattingActions(Engine::Ref<Logic::GameScreenModel> model, Engine::Ref<Tech::IAssetManager> assetManager);

}
