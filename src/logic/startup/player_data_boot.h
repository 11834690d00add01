#pragma once
#include "engine/core/clock.h"
#include "engine/core/routine.h"
#include "framework/data/player_data.h"
#include <functional>

/// Functions that load, reload and delete the player's data. `Globals` has more of them, such as `loadPlayerData`.
namespace Logic::PlayerDataBoot {

/// Loads the remote save, and retries until it succeeds. After each failure, calls `onFailure`, and shows a pop-up with the cause and a retry button.
/// If only a newer version of the app can read the save, calls `WaitForUpdate` instead.
Engine::Routine LoadRemote(std::string location, std::function<void(const OrvaneFramework::PlayerDataResult&)> onFailure);
/// Shows a pop-up that leads to the app store for an update. Never returns.
Engine::Routine WaitForUpdate();
/// Deletes the player's files on this device: the local data, the backup file of his save, and the avatar image.
void DeleteFiles();
/// Returns the advertising id in the player's save; empty if there is none.
std::string AdvertisingID();
/// False for an empty id, and for the zeros that a phone returns if its owner doesn't allow tracking.
bool IsUsableAdvertisingID(const std::string& id);
/// True if an account deletion was requested and can no longer be cancelled. Uses the date of the web service, because players can change the clock
/// of their phone.
bool IsDue(Engine::DateTime deletionDate);
/// True if an account deletion is requested, or if the player must request it again because the first request didn't reach the service in time. The
/// main menu then shows a pop-up.
bool IsDeletionOpen();
/// Asks the web service whether the account deletion is due, because the player may have cancelled it on another device. Retries until the service
/// replies. If the service doesn't know the player, the date on this device counts.
Engine::Routine AskWhetherDeletionIsDue(Engine::Ref<bool> isDue);
/// Requests a player id, without a retry pop-up, and saves the player's data with it. If it is unknown whether the player has an earlier save, first
/// searches for it and lets him choose. Sets `isKnown` to false if there is no id. To retry until the service has assigned an id, use
/// `Globals::AssignPlayerIDDoRemoteSave`.
Engine::Routine TryToBecomeKnown(Engine::Ref<bool> isKnown);
/// After this call, the player's data is saved at the end of each frame in which a box has changed, unless other code has saved it after the change.
/// An immediate save could contain only a part of a reward. Further calls change nothing.
void SaveOnBoxChange();
/// Called for the new guest after an account deletion. Does nothing unless the developer option to skip the tutorial is on.
inline std::function<void()> SkipTutorial = [] {};

}
