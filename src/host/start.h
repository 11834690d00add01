#pragma once
#include "engine/core/date_time.h"

namespace Host {

/// The default start time of tests, and of runs without a window: noon (UTC) of the second Friday in the schedule of `content/remote`. A campaign, an
/// event and offers are active then. A run with the user's own saves starts at the current time instead.
Engine::DateTime UsualStart();

/// Loads the built-in texts, and starts the stand-ins for outside services.
void StartServices();
/// Starts the game as on a phone.
void StartGame();
/// Starts only the parts that most shows need: the game's tables and coroutines.
void StartShow();
/// Ends everything that the functions above have started.
void EndGame();

}
