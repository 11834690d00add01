#pragma once
#include "engine/core/clock.h"
#include "engine/core/routine.h"
#include "framework/data/player_data.h"
#include <functional>

/// Loads the player's data at the start and after an account deletion. `Globals` has more functions for this, such as `loadPlayerData`.
namespace Logic::PlayerDataBoot {

/// Loads the remote save, and retries until it succeeds. After each failure, calls `hasFailed`, and shows a pop-up with the cause and a retry button.
Engine::Routine LoadRemote(std::string location, std::function<void(const OrvaneFramework::PlayerDataResult&)> hasFailed);
/// Shows a pop-up that leads to the app store for an update. Never ends.
Engine::Routine WaitForUpdate();
/// Deletes all files with the player's data on this device.
void DeleteFiles();
/// True if an account deletion was requested and can't be cancelled any more. Uses the web service's date, because players change their clocks.
bool IsDue(Engine::DateTime deletionDate);
/// True if an account deletion is requested, or if it must be requested again because the request didn't reach the service in time. The main menu
/// then shows a pop-up.
bool IsDeletionOpen();
/// Asks the web service whether the account deletion is due, because the player may have cancelled it on another device. Retries until the service
/// answers. If the service doesn't know the player, this device's date counts.
Engine::Routine AskWhetherDeletionIsDue(Engine::Ref<bool> isDue);
/// Requests a player id once, and saves the game with it. To retry until there is an id, use `Globals::AssignPlayerIDDoRemoteSave`.
Engine::Routine TryToBecomeKnown(Engine::Ref<bool> isKnown);
/// From this call on, saves at the end of each frame in which a box has changed, because an immediate save could contain only a part of a reward.
/// Calling it again has no further effect.
void SaveOnBoxChange();
/// Called for the new guest after an account deletion. Set by the developer options.
inline std::function<void()> SkipTutorial = [] {};

}
