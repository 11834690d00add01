#pragma once
#include "tech/flow/service.h"

namespace Tech::Flow {

/// Runs a `Routine`, one step per frame, and deletes itself at the end. Paused while it waits. If the coroutine or its owner is deleted, the rest of
/// its code never runs.
class Coroutine final : public Service {
public:
    static constexpr const char* DefaultCoroutineName = "Coroutine";

    /// `startImmediately`: runs the code up to the first wait immediately, and throws its exceptions in the caller.
    explicit Coroutine(Routine routine, bool startImmediately = true, std::string name = DefaultCoroutineName)
        : Service(std::move(name)), _startImmediately(startImmediately), _routine(std::move(routine)) {}

    /// Raised after `Deleted` if an exception has ended the coroutine. A listener added later is called immediately. If this event must handle all
    /// errors, use `startImmediately = false`, because exceptions before the first wait are otherwise thrown in the caller.
    Once<Coroutine> BrokenOff;

    void Update() override;
    /// Pauses only the coroutine, not the objects that it owns, such as timers.
    void Pause() override;
    /// If the coroutine is waiting, it continues only after that wait has ended.
    void Resume() override;
    void Delete() override;

    /// True if an exception has ended the coroutine. `co_await` throws it again in the awaiting coroutine. A coroutine that only waits for the end
    /// (`EndOf`, a barrier) continues, and can check this.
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
