#pragma once
#include "logic/data/remote/other_save.h"

namespace Logic {

/// Asks the player with which save he wants to continue: the save of this device or `other`. `ownLastPlayed`: when he last played on this device;
/// `DateTime::Min()`: just now. Asks again if a change of section closes the pop-up. If the pop-up can't be loaded, `choice` stays `None`.
Tech::Routine AskWhichSave(Engine::Ref<OtherSave> other, Engine::DateTime ownLastPlayed, Engine::Ref<SaveChoice> choice);
/// Like `AskWhichSave`, but for a player who is still in the tutorial on this device.
Tech::Routine AskWhetherToContinue(Engine::Ref<OtherSave> other, Engine::Ref<SaveChoice> choice);
}
