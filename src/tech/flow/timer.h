#pragma once
#include "tech/flow/service.h"

namespace Tech::Flow {

/// Counts frame time, raises `Elapsed` when its duration is reached, and deletes itself. Nothing carries over: by how much it ran past
/// its duration only the handlers of `Elapsed` see.
class Timer final : public Service {
public:
    static constexpr const char* DefaultTimerName = "Timer";

    /// Of 0: comes back deleted and never elapses. Below 0 is an error.
    static Ref<Timer> CreateTimerForDurationInMilliSeconds(float milliseconds, std::string name = DefaultTimerName);
    static Ref<Timer> CreateTimerForDurationInSeconds(float seconds, std::string name = DefaultTimerName);
    Timer(float milliseconds, std::string name) : Service(std::move(name)) { _duration = milliseconds; }

    Event<Timer&> Elapsed;

    float DurationInMilliSeconds() const { return _duration; }
    float ElapsedTimeInMilliSeconds() const { return _elapsed; }
    float ElapsedTimeInSeconds() const { return _elapsed / 1000; }
    float DurationInSecnods() const { return _duration / 1000; }
    float NormalisedProgress() const { return _elapsed / _duration; }
    float RemainingTimeInSeconds() const { return (_duration - _elapsed) / 1000; }
    /// Sets the time counted so far, to add what passed in the background.
    void UpdateTimer(float milliseconds) { _elapsed = milliseconds; }

    void Update() override {
        _elapsed += DeltaTimeInMilliSeconds();
        Tick.Raise();
        if (_elapsed >= _duration) elapse();
    }

private:
    void elapse();
};

}
