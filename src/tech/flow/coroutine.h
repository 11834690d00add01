#pragma once
#include "tech/flow/service.h"

namespace Tech::Flow {

/// Runs a routine, one step a frame, and deletes itself when that ends. While it waits it is paused, until what it waits for is deleted.
/// When it or its owner is deleted, the rest of the routine never runs.
class Coroutine final : public Service {
public:
    static constexpr const char* DefaultCoroutineName = "Coroutine";

    /// With `startImmediately` the code up to the first wait has run when this returns, and an error there goes to the caller.
    explicit Coroutine(Routine routine, bool startImmediately = true, std::string name = DefaultCoroutineName)
        : Service(std::move(name)), _startImmediately(startImmediately), _routine(std::move(routine)) {}

    /// Behind `Deleted`, when an error has ended the routine; not when the coroutine was deleted before that. Who comes later is told
    /// at once. Where nobody else leads the player on, don't start it immediately: an error before the first wait is its caller's.
    Once<Coroutine> BrokenOff;

    void Update() override;
    /// Only the coroutine itself, not what it owns: its timers go on counting.
    void Pause() override;
    /// What it waits for must still end first.
    void Resume() override;
    void Delete() override;

    /// An error ends the routine, and with it whoever awaits that: `co_await` throws it there. Who only waits for its deletion
    /// (`EndOf`, a barrier) goes on, and may ask here.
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
