#pragma once
#include "engine/core/routine.h"
#include "engine/scene/component.h"
#include "tech/flow/flow.h"

namespace DevTools {

/// Starts the game and opens a stadium instead of the menu, for the test scenes of developers.
Engine::Routine OpenPlace(int number);
/// Loads a stadium after the game has started.
Engine::Routine LoadPlace(int number);

/// Opens a stadium when this component is created. For scenes that needn't wait until the stadium is open.
class TuningPlace final : public Engine::Component {
    void OnCreate() override { _opening = Tech::New<Tech::Coroutine>(OpenPlace(_number)); }
    void OnDestroy() override { _opening->Delete(); }

    Engine::Field<int> _number{this, "Number", 1};
    Engine::Ref<Tech::Coroutine> _opening;
};

}
