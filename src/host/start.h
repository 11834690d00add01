#pragma once

namespace Host {

/// Puts what is outside the phone in place, and the texts.
void StartServices();
/// The game, as a player starts it.
void StartGame();
/// Only what shows need: the frame step and the game's data.
void StartShow();
/// Lets go of all of it.
void EndGame();

}
