#include "tech/flow/service.h"
#include <bit>

namespace Tech::Flow {

float Service::DeltaTimeInSeconds = 0;
Event<float> Service::Updated;

std::string Service::ToString() const { return Transient::ToString() + " (status = " + Engine::NameOf(_state) + ")"; }

void Service::UpdateAll(float deltaTimeInSeconds) {
    DeltaTimeInSeconds = deltaTimeInSeconds;
    sweep();
    const float milliseconds = DeltaTimeInMilliSeconds();
    const std::size_t end = _all.size(); // who is made from here on waits for the next frame
    for (std::size_t first = 0; first < end; first += 64) {
        for (std::uint64_t awake = _awake[first / 64]; awake;) {
            const auto bit = static_cast<std::size_t>(std::countr_zero(awake));
            if (first + bit >= end) break;
            awake &= awake - 1;
            auto* one = _all[first + bit];
            __builtin_prefetch(_all[std::min(first + bit + 16, end - 1)]);
            // A timer that nobody watches only counts until its time is up: done here, as a frame may have thousands of them.
            if (one->_elapsed + milliseconds < one->_duration && one->Tick.IsEmpty()) {
                one->_elapsed += milliseconds;
                continue;
            }
            static_cast<Service*>(one)->Update();
            awake = _awake[first / 64] & (~std::uint64_t{1} << bit); // a step may wake others, or send them to sleep
        }
    }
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
    for (std::size_t i = 0; i < _pausedDependants.size(); ++i) {
        const auto dependant = _pausedDependants[i];
        if (!dependant->IsDeleted()) static_cast<Service&>(*dependant).Resume();
    }
    _pausedDependants.clear();
}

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
