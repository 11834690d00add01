/*
 * Hands a component's coroutines to the current stage, with the component as owner.
 */
#include "engine/scene/component.h"
#include "engine/scene/stage.h"

namespace Engine {

void Component::Run(Routine routine) { Stage::Current().Run(*this, std::move(routine)); }
void Component::StopRoutines() { Stage::Current().StopRoutines(*this); }

}
