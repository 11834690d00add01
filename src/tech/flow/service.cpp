/*
 * Runs the frame update, and passes pausing and resuming on to dependants. `_pausedDependants`
 * records the services that were paused because of their owner, so that `Resume` wakes these and
 * leaves alone those that were already paused.
 */
#include "tech/flow/service.h"
#include "tech/flow/registry.h"

namespace Tech::Flow {

float Service::DeltaTimeInSeconds = 0;
Event<float> Service::Updated;

Service::~Service() = default;

std::string Service::ToString() const { return Transient::ToString() + " (status = " + Engine::NameOf(_state) + ")"; }

void Service::UpdateAll(float deltaTimeInSeconds) {
    DeltaTimeInSeconds = deltaTimeInSeconds;
    // Must come before `Step`: it closes the gaps that deleted objects left in the registry.
    // Objects deleted during `Step` remain allocated until a later sweep.
    Registry::Sweep();
    Registry::Step(DeltaTimeInMilliSeconds());
    Updated.Raise(deltaTimeInSeconds);
}

void Service::Pause() {
    if (_state == State::Paused) return Log::Warning("Attempting to pause service when it is already paused.");
    setState(State::Paused);
    if (!_pausedDependants.empty()) {
        std::vector<std::string> names;
        for (const auto& one : _pausedDependants) names.push_back(one->Name);
        Log::Breadcrumb("Pausing when following dependents are already paused: " + Engine::Join(names, ", "));
    }
    for (const auto& dependant : GetAllDependants())
        if (auto* service = dynamic_cast<Service*>(dependant.get()); service && service->_state == State::Running) {
            service->Pause();
            _pausedDependants.push_back(dependant);
        }
}

void Service::Resume() {
    if (_state != State::Paused) return Log::Warning("Attempting to resume service when it is not in paused state.");
    setState(State::Running);
    // The index and the copied reference stay valid even if the list grows while a dependant
    // resumes.
    for (std::size_t i = 0; i < _pausedDependants.size(); ++i) {
        const auto dependant = _pausedDependants[i];
        if (!dependant->IsDeleted()) static_cast<Service&>(*dependant).Resume();
    }
    _pausedDependants.clear();
}

// A running service that joins a paused owner is paused and recorded, too. `Coroutine` overrides
// this, so its timers keep running.
void Service::adopt(const Ref<Transient>& dependant) {
    Transient::adopt(dependant);
    auto* service = dynamic_cast<Service*>(dependant.get());
    if (_state != State::Paused || !service || service->IsDeleted() || service->_state != State::Running) return;
    service->setState(State::Paused);
    _pausedDependants.push_back(dependant);
}

void Service::forget() {
    Transient::forget();
    _pausedDependants.clear();
}

}
