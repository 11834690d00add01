#pragma once
#include "tech/flow/transient.h"

namespace Tech::Flow {

/// A value that arrives later. To wait for it, wait until the future is deleted: `SetValue` stores the value, and then deletes the future. If the
/// future is deleted without a value, for example because the operation was cancelled, `HasValueBeenSet` is false.
template <class T> class Future : public Transient {
public:
    static constexpr const char* DefaultFutureName = "Future";

    /// By convention, the name is "Future: " followed by the name of the operation.
    explicit Future(std::string name = DefaultFutureName) : Transient(std::move(name)) {
        // This listener is the first one, so `Arrived` is raised before waiting coroutines continue.
        On(Deleted, [this] {
            if (!HasValueBeenSet) return;
            Arrived.Happen(Value);
            Arrived.Raise(Value);
        });
    }

    T Value{};
    bool HasValueBeenSet = false;
    /// Raised once, with the value. A listener added later is called immediately.
    Once<T> Arrived;

    /// Deletes the future when `work` is deleted, so that no caller waits for ever if `work` fails.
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
