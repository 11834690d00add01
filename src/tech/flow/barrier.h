#pragma once
#include "tech/flow/service.h"

namespace Tech::Flow {

/// One wait for several objects: deletes itself when the last of them is deleted. It doesn't own them.
/// Made empty, it stays; whoever adds blockers one by one deletes it when none was left to wait for.
class Barrier final : public Service {
public:
    static constexpr const char* DefaultbarrierName = "Barrier";

    explicit Barrier(std::string name = DefaultbarrierName) : Service(std::move(name)) {}
    Barrier(std::string name, std::vector<Ref<Transient>> blockers) : Service(std::move(name)), _first(std::move(blockers)) {}

    /// Those not yet deleted, in the order they were added.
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
