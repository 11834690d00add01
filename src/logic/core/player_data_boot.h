#pragma once
#include "tech/flow/flow.h"

/// What the player starts with, and who the player is.
namespace Logic::PlayerDataBoot {

/// A first launch makes a guest; later ones read the saves, the web service's copy only when this install has ever saved there. A save
/// that can't be read stops the start; a service that can't be reached is asked again whenever the player wants.
Engine::Routine loadPlayerData();
/// All that a device keeps of its player.
void DeleteFiles();
/// Everything of the player on this device goes, and a fresh guest begins.
Engine::Routine DeleteSaveData();

/// Asks the web service until it gives an id, and keeps it.
Engine::Routine AssignLocalPlayerID(bool canDisableLoading);
/// The first save under a new id.
Engine::Routine DoRemoteSaveForPlayerID();
/// One after the other.
Engine::Routine AssignPlayerIDDoRemoteSave(bool canDisableLoading);
/// The same, whatever becomes of who asked.
void AssignPlayerIDDoRemoteSaveGlobals(bool canDisableLoading);

/// "Guest0004711"
std::string CreateGuestPlayerName();
/// Saves whenever a box changes; once, however often it is asked for.
void SaveOnBoxChange();

}
