#pragma once
#include <functional>

/// The player's data at the start and after a deletion; the rest of it is reached through `Globals`.
namespace Logic::PlayerDataBoot {

/// All that a device keeps of its player.
void DeleteFiles();
/// Saves whenever a box changes; once, however often it is asked for.
void SaveOnBoxChange();
/// For the guest who begins after a deletion; developers' options fill it in.
inline std::function<void()> SkipTutorial = [] {};

}
