/*
 * Keeps the list of objects still awaited, fed by `Start` and `AddBlocker`, and deletes the
 * barrier when a removal leaves that list empty.
 */
#include "tech/flow/barrier.h"

namespace Tech::Flow {

void Barrier::Start() {
    Service::Start();
    const auto first = std::exchange(_first, {});
    AddBlockers(first);
    // If the constructor got two objects and both are already deleted, no `Deleted` event will
    // follow, so the barrier must end here. Without any objects, it stays open.
    if (!first.empty() && !IsBlocked()) Delete();
}

void Barrier::forget() {
    Service::forget();
    _blockers.clear();
}

void Barrier::AddBlocker(const Ref<Transient>& transient) {
    if (transient->IsDeleted())
        return Log::Warning("Skip Adding transient: " + transient->ToString() + " as it is already deleted.");
    if (std::find(_blockers.begin(), _blockers.end(), transient) != _blockers.end())
        throw WendrockException("Attempting to add transient to barrier multiple times.");
    _blockers.push_back(transient);
    On(transient->Deleted, [this](Transient& blocker) { RemoveBlocker(blocker); });
}

void Barrier::AddBlockers(const std::vector<Ref<Transient>>& transients) {
    for (const auto& transient : transients) AddBlocker(transient);
}

void Barrier::RemoveBlocker(const Transient& transient) {
    std::erase_if(_blockers, [&](const auto& one) { return one.get() == &transient; });
    if (_blockers.empty()) Delete();
}

}
