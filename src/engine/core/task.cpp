/*
 * Tells listeners that a task has ended: those already joined immediately, later ones through
 * `App::Post`.
 */
#include "engine/core/task.h"
#include "engine/core/app.h"

namespace Engine {

void DoneEvent::Join(Ref<Line> line) {
    if (!_over) return Event<>::Join(std::move(line));
    App::Post([line] { Tell(static_cast<Handler&>(*line)); });
}

void DoneEvent::Happen() {
    // Set before the loop, so that a listener which joins from inside a handler is posted, not
    // lost.
    _over = true;
    if (const auto lines = std::exchange(_lines, nullptr))
        for (const auto& line : *lines) App::Guard([&line] { Tell(static_cast<Handler&>(*line)); });
}

void TaskState::End() {
    const auto keep = shared_from_this(); // a handler may release the last reference
    IsDone = true;
    Progress = 1;
    Done.Happen();
}

}
