#pragma once
#include "engine/core/routine.h"
#include "engine/scene/component.h"
#include "tech/flow/flow.h"

namespace DevTools {

/// Starts the game and opens a stadium in place of its menu, for scenes that try something there.
Engine::Routine OpenPlace(int number);
/// Another one, once the game runs.
Engine::Routine LoadPlace(int number);

/// The same for a scene that waits for nothing else.
class TuningPlace final : public Engine::Component {
    void OnCreate() override { _opening = Tech::New<Tech::Coroutine>(OpenPlace(_number)); }
    void OnDestroy() override { _opening->Delete(); }

    Engine::Field<int> _number{this, "Number", 1};
    Engine::Ref<Tech::Coroutine> _opening;
};

}
