#pragma once
#include "engine/core/clock.h"
#include "engine/core/routine.h"
#include "framework/data/player_data.h"
#include <functional>

/// The player's data at the start and after a deletion; the rest of it is reached through `Globals`.
namespace Logic::PlayerDataBoot {

/// Reads the remote save until it succeeds: after each failure the player sees whose trouble it is, and tries again.
Engine::Routine LoadRemote(std::string location, std::function<void(const OrvaneFramework::PlayerDataResult&)> hasFailed);
/// Sends him to the store for the version that can go on, and never ends.
Engine::Routine WaitForUpdate();
/// All that a device keeps of its player.
void DeleteFiles();
/// A deletion was asked for, and by the web service's day the time to take it back is over.
bool IsDue(Engine::DateTime deletionDate);
/// Until he takes it back, the menu shows how many days are left, or asks again when the service hasn't heard of it in time.
bool IsDeletionOpen();
/// The date on this device may be out of date: the player takes a deletion back wherever he is signed in. Over when the service has answered;
/// until then the player is asked to try again. A game that the service doesn't know has only its own date.
Engine::Routine AskWhetherDeletionIsDue(Engine::Ref<bool> isDue);
/// Asks once for a player id and saves under it. Who can wait until there is one uses `Globals::AssignPlayerIDDoRemoteSave`.
Engine::Routine TryToBecomeKnown(Engine::Ref<bool> isKnown);
/// Saves at the end of each frame in which a box has changed: never in the middle of what a match or a purchase gives. Once, however often it
/// is asked for.
void SaveOnBoxChange();
/// For the guest who begins after a deletion; developers' options fill it in.
inline std::function<void()> SkipTutorial = [] {};

}
