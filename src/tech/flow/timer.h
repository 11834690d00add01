#pragma once
#include "tech/flow/service.h"

namespace Tech::Flow {

/// Counts frame time. Raises `Elapsed` at the first update after its duration has passed, so up to a frame late, and then deletes itself.
class Timer final : public Service {
public:
    static constexpr const char* DefaultTimerName = "Timer";

    /// With a duration of 0, returns a deleted timer, which never raises `Elapsed`. Throws if the duration is negative.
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
    /// Sets the elapsed time, for example to add the time that the app spent in the background.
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
