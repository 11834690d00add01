#include "tech/flow/flow.h"
#include "engine/core/app.h"

namespace Tech::Flow {

void Coroutine::Start() {
    Service::Start();
    if (_startImmediately) Update();
}

void Coroutine::Delete() {
    if (IsDeleted()) return;
    const bool hasBrokenOff = HasBrokenOff();
    Engine::Errors errors;
    errors.Attempt([this] { Service::Delete(); });
    if (hasBrokenOff) {
        BrokenOff.Happen(*this);
        errors.Attempt([this] { BrokenOff.Raise(*this); });
    }
    errors.Rethrow();
}

void Coroutine::forget() {
    Service::forget();
    _routine = {};
    _awaited = nullptr;
}

void Coroutine::Update() {
    Tick.Raise();
    if (IsDeleted()) return;
    if (!step()) return Delete();
    if (IsDeleted()) return; // deleted by its own step
    std::visit(
        [this](const auto& wait) {
            using T = std::remove_cvref_t<decltype(wait)>;
            if constexpr (std::is_same_v<T, Engine::Milliseconds>)
                waitFor(*NewTimerInMilliSeconds(wait.Value));
            else if constexpr (std::is_same_v<T, Engine::Seconds>)
                waitFor(*NewTimerInSeconds(wait.Value));
            else if constexpr (std::is_same_v<T, Ref<Routine>>) startNested(std::move(*wait));
            else if constexpr (std::is_same_v<T, Ref<Engine::Listener>>) await(std::dynamic_pointer_cast<Transient>(wait));
            else if constexpr (std::is_same_v<T, Engine::MaybeOver>)
                Engine::App::Guard([&] { waitFor(wait.Object ? dynamic_cast<Transient&>(*wait.Object) : *NewCoroutine(std::move(*wait.Nested))); });
            else if constexpr (std::is_same_v<T, Ref<Engine::TaskState>>) {
                if (!wait->IsDone) waitUntil(wait->Done);
            } else if constexpr (std::is_same_v<T, Engine::EndOfFrame>)
                throw WendrockException("Only a component's coroutine can wait for the end of the frame.");
        },
        _routine.Waiting());
}

bool Coroutine::step() {
    if (_error) return false;
    std::exception_ptr told;
    if (_awaited) {
        told = std::exchange(_awaited, nullptr)->_error;
        if (told) _routine.Fail(told);
    }
    try {
        return _routine.Step();
    } catch (...) {
        _error = std::current_exception();
        if (_error == told) return false; // not thrown again, because the awaited coroutine has already thrown this exception
        // If the step has paused the owner, this coroutine is paused, too. It must run once more, because the next `Update` deletes it.
        if (!IsDeleted()) setState(State::Running);
        throw;
    }
}

void Coroutine::ThrowIfBrokenOff() const {
    if (_error) throw WendrockException(Name + " broke off");
}

void Coroutine::startNested(Routine routine) {
    try {
        await(NewCoroutine(std::move(routine)));
    } catch (...) {
        _routine.Fail(std::current_exception()); // thrown by the first step of the nested coroutine
    }
}

void Coroutine::await(const Ref<Transient>& object) {
    _awaited = std::dynamic_pointer_cast<Coroutine>(object);
    waitFor(*object);
}

void Coroutine::waitFor(Transient& object) {
    if (!object.IsDeleted()) waitUntil(object.Deleted); // if the object is already deleted, the coroutine continues in the next frame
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
    if (_isWaiting) return; // the coroutine's owner was resumed, but the wait hasn't ended yet
    if (ServiceState() != State::Paused)
        Log::Warning("Attempting to resume coroutine '" + Name + "' of type '" + Engine::ClassNameOf(*this) +
                     "' when it is not in paused state.");
    setState(State::Running);
}

}
