#pragma once
#include "logic/meta/records/events.h"
#include "tech/flow/flow.h"

namespace View::LimitedAttemptGameEntry {

/// One try at an event, whose stadium is the open scene and whose players are loaded: makes the match and moves to its section. The try is spent when
/// the match begins.
Tech::Routine StartLimitedAttempt(Engine::Ref<Logic::LimitedAttemptData> event);
/// The rest, once that section has loaded: the gameplay screen starts it.
Tech::Routine OnLimitedAttemptSectionLoaded();

}
