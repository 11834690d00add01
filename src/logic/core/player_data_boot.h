#pragma once
#include <functional>

/// The player's data at the start and after a deletion; the rest of it is reached through `Globals`.
namespace Logic::PlayerDataBoot {

/// All that a device keeps of its player.
void DeleteFiles();
/// Saves at the end of each frame in which a box has changed: never in the middle of what a match or a purchase gives. Once, however often it
/// is asked for.
void SaveOnBoxChange();
/// For the guest who begins after a deletion; developers' options fill it in.
inline std::function<void()> SkipTutorial = [] {};

}
