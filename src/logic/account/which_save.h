#pragma once
#include "logic/data/remote/other_save.h"

namespace Logic {

/// Which of his two saves the player goes on with: the one that this device holds, last played at `ownLastPlayed` (the first moment: just now), or
/// the other. Over when he has chosen, however often a change of section takes the question away. None in `choice`: he can't be asked.
Tech::Routine AskWhichSave(Engine::Ref<OtherSave> other, Engine::DateTime ownLastPlayed, Engine::Ref<SaveChoice> choice);
/// The same for who has hardly begun here.
Tech::Routine AskWhetherToGoOnWith(Engine::Ref<OtherSave> other, Engine::Ref<SaveChoice> choice);

}
