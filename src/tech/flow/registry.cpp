#include "tech/flow/registry.h"
#include "engine/core/errors.h"
#include "tech/flow/service.h"
#include <bit>
#include <limits>

namespace Tech::Flow {

void Registry::Add(const Ref<Transient>& made) {
    constexpr auto most = std::numeric_limits<std::uint32_t>::max();
    if (_nextId == most) throw std::runtime_error("Unable to make transient as we have had maximum limit of " + std::to_string(most));
    made->_id = _nextId++;
    made->_slot = _all.size();
    made->_self = made;
    _all.push_back(made.get());
    if (_awake.size() * 64 < _all.size()) _awake.push_back(0);
    SetAwake(*made, made->_awake);
}

void Registry::SetAwake(const Stepped& one, bool awake) {
    if (one._slot == Stepped::NoSlot) return;
    const auto bit = std::uint64_t{1} << one._slot % 64;
    if (awake)
        _awake[one._slot / 64] |= bit;
    else
        _awake[one._slot / 64] &= ~bit;
}

void Registry::Step(float milliseconds) {
    Engine::Errors errors;
    const std::size_t end = _all.size();
    for (std::size_t first = 0; first < end; first += 64) {
        for (std::uint64_t awake = _awake[first / 64]; awake;) {
            const auto bit = static_cast<std::size_t>(std::countr_zero(awake));
            if (first + bit >= end) break;
            awake &= awake - 1;
            auto* one = _all[first + bit];
            __builtin_prefetch(_all[std::min(first + bit + 16, end - 1)]);
            // Fast path for timers without `Tick` listeners, because there can be thousands of them.
            if (one->_elapsed + milliseconds < one->_duration && one->Tick.IsEmpty()) {
                one->_elapsed += milliseconds;
                continue;
            }
            errors.Attempt([one] { static_cast<Service*>(one)->Update(); });
            awake = _awake[first / 64] & (~std::uint64_t{1} << bit); // read again, because an update can wake or suspend other objects
        }
    }
    errors.Rethrow();
}

void Registry::End(Transient& deleted) {
    if (deleted._slot == Stepped::NoSlot) return;
    _ended.push_back(&deleted);
    SetAwake(deleted, false); // a deleted object must not be updated any more in this frame, because its widgets may be destroyed
}

void Registry::Sweep() {
    if (_ended.empty()) return;
    const auto ended = std::exchange(_ended, {});
    std::vector<Ref<Transient>> selves;
    selves.reserve(ended.size());
    for (auto* one : ended) {
        _all[one->_slot] = nullptr;
        one->_slot = Stepped::NoSlot;
        selves.push_back(std::move(one->_self));
    }
    // The first gap is usually near the end, because new objects are deleted more often than old ones.
    const auto firstGap = std::find(_all.begin(), _all.end(), nullptr);
    _all.erase(std::remove(firstGap, _all.end(), nullptr), _all.end());
    _awake.resize((_all.size() + 63) / 64);
    for (auto slot = static_cast<std::size_t>(firstGap - _all.begin()); slot < _all.size(); ++slot) {
        _all[slot]->_slot = slot;
        SetAwake(*_all[slot], _all[slot]->_awake);
    }
    // Destroys the event handlers of all deleted objects before any of these objects is freed, because destructors of captured values may still use
    // them.
    for (const auto& self : selves) self->forget();
}

}
