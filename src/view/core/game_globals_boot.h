#pragma once
#include "engine/core/routine.h"
#include "engine/scene/scene_object.h"

namespace Logic {
class LoadingScreenPresenter;
}

/// Fills `GameGlobals`, before the logic side begins.
namespace View::GameGlobalsBoot {

/// Around the first scene's main object.
void Initialise(const Engine::SceneObject& root);
Engine::Routine LoadAsync(Engine::Ref<Logic::LoadingScreenPresenter> loadingScreenPresenter);
bool IsInitialised();
/// Joins what the logic side knows of stadiums, bags and cards with their looks; once its tables are there.
void CombineData();
/// The end of a program or of a test.
void Clear();

}
