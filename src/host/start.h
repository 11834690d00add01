#pragma once

namespace Host {

/// Puts what is outside the phone in place, fills the game's locators as far as they exist, and makes the main object of the first scene.
void StartGame();
/// Lets go of all of it.
void EndGame();

}
