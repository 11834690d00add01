#pragma once
#include "engine/core/routine.h"

/// Applies the options of `QuenbarDebug` at the start. Store builds use the defaults, with which these functions change nothing.
namespace View::DeveloperHooks {

/// Called before the player's data is loaded.
void PreLoad();
/// Called after the player's data was loaded.
Engine::Routine PostLoad();
/// If `DisableTutorial` is set: marks a new player's tutorial as complete, gives him the tutorial's kit bag, and applies `PresetMatchNumber`.
void SkipTutorial();

}
