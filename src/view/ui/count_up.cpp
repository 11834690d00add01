/*
 * Reports progress frame by frame until the time is up or a finger goes down.
 */
#include "view/ui/count_up.h"
#include "engine/core/input.h"

namespace View {

static bool isTouched() {
    const auto& touches = Engine::Input::Touches();
    return std::any_of(touches.begin(), touches.end(), [](const Engine::Touch& touch) { return touch.Phase == Engine::TouchPhase::Began; });
}

Tech::Routine CountUp(float seconds, std::function<void(float share)> show) {
    // If `seconds` is 0, the loop is skipped, and nothing is divided by 0.
    for (float passed = 0; passed < seconds && !isTouched(); passed += Tech::Service::DeltaTimeInSeconds) {
        show(passed / seconds);
        co_await Tech::NextFrame();
    }
    // The loop ends before 1, so the final value is shown here.
    show(1);
}

}
