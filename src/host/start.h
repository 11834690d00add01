#pragma once
#include "engine/core/date_time.h"

namespace Host {

/// When a run begins that has a clock of its own: noon of the second Friday in the schedule of `content/remote`. A campaign, an event and
/// offers are on.
Engine::DateTime UsualStart();

/// Puts what is outside the phone in place, and the texts.
void StartServices();
/// The game, as a player starts it.
void StartGame();
/// Only what shows need: the frame step and the game's data.
void StartShow();
/// Lets go of all of it.
void EndGame();

}
