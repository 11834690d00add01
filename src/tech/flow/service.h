#pragma once
#include "tech/flow/transient.h"

namespace Tech::Flow {

/// An object that is updated once per frame while its state is `Running`. If it is created during an update, its first update follows in the next
/// frame.
class Service : public Transient {
public:
    enum class State : std::int32_t { NotStarted = 0, Running = 1, Paused = 2, UnKnown = 3 };

    explicit Service(std::string name = "Service") : Transient(std::move(name)) { setAwake(true); }
    ~Service() override;

    using Stepped::Tick;
    State ServiceState() const { return _state; }
    std::string ToString() const override;

    /// Called once per frame while the service is running. Overrides must raise `Tick`, usually by first calling the base function.
    virtual void Update() { Tick.Raise(); }
    /// Pauses this service and all running services that it owns. `Resume` resumes them, but no services that were paused separately.
    virtual void Pause();
    virtual void Resume();

    static float DeltaTimeInSeconds;
    static float DeltaTimeInMilliSeconds() { return DeltaTimeInSeconds * 1000; }
    /// Raised after all services were updated, but not if one of them has thrown an exception. Argument: duration of the frame in seconds.
    static Event<float> Updated;
    /// Updates all running services. If a service throws, the exception is thrown after the others were updated.
    static void UpdateAll(float deltaTimeInSeconds);

protected:
    Service(const Service& other) : Transient(other) { setAwake(true); }

    void adopt(const Ref<Transient>& dependant) override;
    void forget() override;
    void setState(State state) {
        _state = state;
        setAwake(state == State::Running);
    }

private:
    State _state = State::Running;
    std::vector<Ref<Transient>> _pausedDependants;
};

}

NAMES_OF(Tech::Flow::Service::State, NotStarted, Running, Paused, UnKnown);
