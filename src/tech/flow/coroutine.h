#pragma once
#include "tech/flow/service.h"

namespace Tech::Flow {

/// Runs a `Routine`, one step per frame, and deletes itself when the code has ended. While the coroutine waits for a time or an object, its state is
/// `Paused`. If the coroutine or its owner is deleted, the code never continues after a wait.
class Coroutine final : public Service {
public:
    static constexpr const char* DefaultCoroutineName = "Coroutine";

    /// `startImmediately` true: runs the code up to the first wait immediately, and throws its exceptions in the caller. False: the code starts at
    /// the coroutine's first update.
    explicit Coroutine(Routine routine, bool startImmediately = true, std::string name = DefaultCoroutineName)
        : Service(std::move(name)), _startImmediately(startImmediately), _routine(std::move(routine)) {}

    /// Raised after `Deleted` if an exception has ended the coroutine. A listener added later is called immediately. To handle all errors with this
    /// event, use `startImmediately = false`: otherwise, exceptions before the first wait are thrown in the caller.
    Once<Coroutine> BrokenOff;

    void Update() override;
    /// Pauses only the coroutine, not the objects that it owns, such as timers.
    void Pause() override;
    /// Has no effect while the coroutine waits for a time or an object: it continues when the wait ends.
    void Resume() override;
    void Delete() override;

    /// True if an exception has ended the coroutine. `co_await` throws the exception again in the waiting coroutine. `EndOf` and barriers don't throw
    /// it: check this function after waiting with them.
    bool HasBrokenOff() const { return _error != nullptr; }
    void ThrowIfBrokenOff() const;

protected:
    void Start() override;
    void adopt(const Ref<Transient>& dependant) override { Transient::adopt(dependant); }
    void forget() override;

private:
    bool step();
    void waitFor(Transient& object);
    void startNested(Routine routine);
    void await(const Ref<Transient>& object);
    template <class E> void waitUntil(E& over);

    bool _startImmediately, _isWaiting = false;
    Routine _routine;
    Ref<Coroutine> _awaited;
    std::exception_ptr _error;
};
}
