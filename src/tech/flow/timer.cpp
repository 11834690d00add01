#include "tech/flow/timer.h"

namespace Tech::Flow {

Ref<Timer> Timer::CreateTimerForDurationInMilliSeconds(float milliseconds, std::string name) {
    if (!(milliseconds >= 0)) throw std::invalid_argument("Attempting to start a timer with a negative duration.");
    auto timer = New<Timer>(milliseconds, std::move(name));
    if (milliseconds == 0) timer->Delete();
    return timer;
}

Ref<Timer> Timer::CreateTimerForDurationInSeconds(float seconds, std::string name) {
    return CreateTimerForDurationInMilliSeconds(seconds * 1000, std::move(name));
}

void Timer::elapse() {
    if (IsDeleted()) return; // deleted by a listener of `Tick`
    try {
        Elapsed.Raise(*this);
    } catch (...) {
        Delete(); // otherwise the timer would raise `Elapsed` again in each frame
        throw;
    }
    Delete();
}

}
