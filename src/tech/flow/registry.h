#pragma once
#include "tech/flow/transient.h"

namespace Tech::Flow {

/// All flow objects in order of creation. Updates the awake objects (running services) in each frame, and frees deleted objects. Used only by the
/// flow types.
class Registry {
public:
    /// Registers an object and sets its id.
    static void Add(const Ref<Transient>& made);
    static void SetAwake(const Stepped& one, bool awake);
    /// Updates all awake objects. Objects created meanwhile are first updated in the next frame; deleted ones are skipped. If an object throws, the
    /// others are still updated, and the exception is thrown at the end.
    static void Step(float milliseconds);
    /// Marks an object as deleted. The next `Sweep` frees it.
    static void End(Transient& deleted);
    static void Sweep();

    static std::uint32_t NextId() { return _nextId; }
    static std::size_t Count() { return _all.size() - _ended.size(); }
    static const std::vector<Transient*>& All() { return _all; }

private:
    static inline std::uint32_t _nextId = 0;
    static inline std::vector<Transient*> _all;
    static inline std::vector<std::uint64_t> _awake; // one bit per object, so that `Step` reads only the objects that are awake
    static inline std::vector<Transient*> _ended;    // objects that were deleted since the last `Sweep`
};

}
