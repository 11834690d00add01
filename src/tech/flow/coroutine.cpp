#include "tech/flow/flow.h"

namespace Tech::Flow {

void Coroutine::Start() {
    Service::Start();
    if (_startImmediately) Update();
}

void Coroutine::forget() {
    Service::forget();
    _routine = {};
}

void Coroutine::Update() {
    Tick.Raise();
    if (IsDeleted()) return;
    if (!step()) return Delete();
    if (IsDeleted()) return; // by its own step
    std::visit(
        [this](const auto& wait) {
            using T = std::remove_cvref_t<decltype(wait)>;
            if constexpr (std::is_same_v<T, Engine::Milliseconds>)
                waitFor(*NewTimerInMilliSeconds(wait.Value));
            else if constexpr (std::is_same_v<T, Engine::Seconds>)
                waitFor(*NewTimerInSeconds(wait.Value));
            else if constexpr (std::is_same_v<T, Ref<Routine>>)
                waitFor(*NewCoroutine(std::move(*wait)));
            else if constexpr (std::is_same_v<T, Ref<Engine::Listener>>)
                waitFor(dynamic_cast<Transient&>(*wait));
            else if constexpr (std::is_same_v<T, Ref<Engine::TaskState>>) {
                if (!wait->IsDone) waitUntil(wait->Done);
            } else if constexpr (std::is_same_v<T, Engine::EndOfFrame>)
                throw WendrockException("A coroutine can't wait for the end of the frame; a component's routine can.");
        },
        _routine.Waiting());
}

bool Coroutine::step() {
    try {
        return _routine.Step();
    } catch (...) {
        _hasBrokenOff = true;
        throw;
    }
}

void Coroutine::ThrowIfBrokenOff() const {
    if (_hasBrokenOff) throw WendrockException(Name + " broke off");
}

void Coroutine::waitFor(Transient& object) {
    if (!object.IsDeleted()) waitUntil(object.Deleted); // else it goes on in the next frame
}

Engine::MaybeOver GoodEndOf(const Ref<Coroutine>& coroutine) {
    auto end = EndOf(coroutine);
    end.Check = [coroutine] { coroutine->ThrowIfBrokenOff(); };
    return end;
}

template <class E> void Coroutine::waitUntil(E& over) {
    Pause();
    _isWaiting = true;
    On(over, [this] {
        _isWaiting = false;
        Resume();
    });
}

void Coroutine::Pause() {
    if (ServiceState() == State::Paused)
        Log::Warning("Attempting to pause coroutine '" + Name + "' of type '" + Engine::ClassNameOf(*this) + "' when it is already paused.");
    setState(State::Paused);
}

void Coroutine::Resume() {
    if (_isWaiting) return; // its own step had paused its owner, who goes on now
    if (ServiceState() != State::Paused)
        Log::Warning("Attempting to resume coroutine '" + Name + "' of type '" + Engine::ClassNameOf(*this) +
                     "' when it is not in paused state.");
    setState(State::Running);
}

}
