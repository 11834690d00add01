#pragma once
#include "tech/flow/transient.h"

namespace Tech::Flow {

/// One value that arrives later. Setting it deletes the future, so waiting for it is waiting for its deletion. Deleted without a value,
/// it tells its waiters that the work was given up: they go on and find `HasValueBeenSet` false.
template <class T> class Future : public Transient {
public:
    static constexpr const char* DefaultFutureName = "Future";

    /// Callers name it "Future: " and the operation that returns it.
    explicit Future(std::string name = DefaultFutureName) : Transient(std::move(name)) {
        // First of all listeners, so that the value is told before anybody who waits goes on.
        On(Deleted, [this] {
            if (!HasValueBeenSet) return;
            Arrived.Happen(Value);
            Arrived.Raise(Value);
        });
    }

    T Value{};
    bool HasValueBeenSet = false;
    /// Once, with the value; who comes late is told at once.
    Once<T> Arrived;

    /// Given up at the latest when `work` ends: what breaks off sets no value, and nobody may wait for that.
    void EndWith(Transient& work) {
        On(work.Deleted, [this] { Delete(); });
    }
    void SetValue(T value) {
        if (HasValueBeenSet) throw std::logic_error("Value has already been set for Future: " + Name);
        Value = std::move(value);
        HasValueBeenSet = true;
        if (IsDeleted()) Arrived.Happen(Value);
        Delete();
    }
};

}
