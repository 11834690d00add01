#pragma once
#include "logic/meta/records/events.h"
#include "tech/flow/flow.h"

/// One try at an event, whose stadium is the open scene and whose players are loaded. It is spent when the match begins.
namespace View::LimitedAttemptGameEntry {

/// From the event's page into the match. Whatever breaks off on the way leads back to that page, also when the menu has ended meanwhile.
void Enter(Engine::Ref<Logic::LimitedAttemptData> event);

/// Makes the match and moves to its section.
Tech::Routine StartLimitedAttempt(Engine::Ref<Logic::LimitedAttemptData> event);
/// The rest, once that section has loaded.
Tech::Routine OnLimitedAttemptSectionLoaded();

}
