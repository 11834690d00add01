#include "engine/core/task.h"
#include "engine/core/app.h"

namespace Engine {

void DoneEvent::Join(Ref<Handler> handler) {
    if (!Over) return Event<>::Join(std::move(handler));
    App::Post([handler] { Tell(*handler); });
}

void TaskState::End() {
    const auto keep = shared_from_this(); // a handler may let the last copy go
    IsDone = true;
    Progress = 1;
    Done.Over = true;
    Done.Raise();
    Done.Clear();
}

}
