#pragma once
#include "engine/core/routine.h"

/// Applies the options of `QuenbarDebug` at the start. Store builds use the defaults, with which these functions change nothing.
namespace View::DeveloperHooks {

/// Called before the player's data is loaded.
void PreLoad();
/// Called after the player's data was loaded.
Engine::Routine PostLoad();
/// Marks the tutorial of a new player as complete, and gives him the tutorial's kit bag. Does nothing unless `DisableTutorial` is set.
void SkipTutorial();

}
