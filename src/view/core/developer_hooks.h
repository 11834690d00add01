#pragma once
#include "engine/core/routine.h"

/// What the options of `QuenbarDebug` change about a start. Builds that ship run with the defaults, so there all of it does nothing.
namespace View::DeveloperHooks {

/// Before the player's data are read.
void PreLoad();
/// After.
Engine::Routine PostLoad();
/// For a player who begins afresh: past the tutorial, with the kit bag that it gives.
void SkipTutorial();

}
