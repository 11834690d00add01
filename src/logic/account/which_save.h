#pragma once
#include "logic/data/remote/other_save.h"

namespace Logic {

/// Asks the player which save to continue with: this device's, last played at `ownLastPlayed` (`DateTime::Min()`: just now), or `other`. Asks again
/// if a change of section closes the pop-up. `None` in `choice`: the pop-up couldn't be loaded.
Tech::Routine AskWhichSave(Engine::Ref<OtherSave> other, Engine::DateTime ownLastPlayed, Engine::Ref<SaveChoice> choice);
/// Like `AskWhichSave`, for a player who is still in the tutorial on this device.
Tech::Routine AskWhetherToGoOnWith(Engine::Ref<OtherSave> other, Engine::Ref<SaveChoice> choice);

}
