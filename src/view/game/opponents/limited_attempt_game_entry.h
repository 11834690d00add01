#pragma once
#include "logic/meta/records/events.h"
#include "tech/flow/flow.h"

/// Starts an attempt at an event. The event's stadium must be the active scene, and the event's cricketers must be downloaded. The attempt counts as
/// used when the match begins.
namespace View::LimitedAttemptGameEntry {

/// Goes from the event's page to the match. After an error, returns to that page, even if the menu's section has been deleted meanwhile.
void Enter(Engine::Ref<Logic::LimitedAttemptData> event);

/// Creates the match and changes to its section.
Tech::Routine StartLimitedAttempt(Engine::Ref<Logic::LimitedAttemptData> event);
/// Loads and shows the match. Called when its section has loaded.
Tech::Routine OnLimitedAttemptSectionLoaded();

}
