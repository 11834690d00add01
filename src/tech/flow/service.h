#pragma once
#include "tech/flow/transient.h"

namespace Tech::Flow {

/// An object that is stepped once a frame while it runs. What is made during a step takes its first one in the next frame.
class Service : public Transient {
public:
    enum class State : std::int32_t { NotStarted = 0, Running = 1, Paused = 2, UnKnown = 3 };

    explicit Service(std::string name = "Service") : Transient(std::move(name)) { setAwake(true); }
    ~Service() override;

    using Stepped::Tick;
    State ServiceState() const { return _state; }
    std::string ToString() const override;

    /// One step. An override calls this one first, so that `Tick` is raised.
    virtual void Update() { Tick.Raise(); }
    /// Also pauses the services it owns that run now; `Resume` lets exactly those go on.
    virtual void Pause();
    virtual void Resume();

    static float DeltaTimeInSeconds;
    static float DeltaTimeInMilliSeconds() { return DeltaTimeInSeconds * 1000; }
    /// After every frame step, with its seconds.
    static Event<float> Updated;
    /// The frame step. An error of a service comes out when all others have been stepped.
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
