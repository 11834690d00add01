#pragma once

/// The player's data at the start and after a deletion; the rest of it is reached through `Globals`.
namespace Logic::PlayerDataBoot {

/// All that a device keeps of its player.
void DeleteFiles();
/// Saves whenever a box changes; once, however often it is asked for.
void SaveOnBoxChange();

}
