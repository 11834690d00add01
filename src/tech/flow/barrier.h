#pragma once
#include "tech/flow/service.h"

namespace Tech::Flow {

/// Waits for several objects, called blockers: the barrier deletes itself when the last blocker has been deleted or removed, or if the constructor
/// gets only deleted objects. It doesn't own the blockers. If a barrier never gets a blocker, the caller must delete it. `AddBlocker` ignores objects
/// that are already deleted.
class Barrier final : public Service {
public:
    static constexpr const char* DefaultbarrierName = "Barrier";

    explicit Barrier(std::string name = DefaultbarrierName) : Service(std::move(name)) {}
    Barrier(std::string name, std::vector<Ref<Transient>> blockers) : Service(std::move(name)), _first(std::move(blockers)) {}

    /// The remaining blockers, in the order they were added.
    const std::vector<Ref<Transient>>& BlockingTransients() const { return _blockers; }
    bool IsBlocked() const { return !_blockers.empty(); }

    void AddBlocker(const Ref<Transient>& transient);
    void AddBlockers(const std::vector<Ref<Transient>>& transients);
    void RemoveBlocker(const Transient& transient);

protected:
    void Start() override;
    void forget() override;

private:
    std::vector<Ref<Transient>> _first, _blockers;
};

}
