#pragma once
#include "tech/flow/transient.h"

namespace Tech::Flow {

/// All flow objects in order of creation, who of them is stepped, and who waits to be freed. Only for the flow types themselves.
class Registry {
public:
    /// Gives the object its id and its place.
    static void Add(const Ref<Transient>& made);
    static void SetAwake(const Stepped& one, bool awake);
    /// Steps all who are awake. Who is made during it waits for the next; who is deleted has had his last.
    /// An error of one stops nobody else, and comes out at the end.
    static void Step(float milliseconds);
    /// The object lives on until the next sweep, which frees it.
    static void End(Transient& deleted);
    static void Sweep();

    static std::uint32_t NextId() { return _nextId; }
    static std::size_t Count() { return _all.size() - _ended.size(); }
    static const std::vector<Transient*>& All() { return _all; }

private:
    static inline std::uint32_t _nextId = 0;
    static inline std::vector<Transient*> _all;
    static inline std::vector<std::uint64_t> _awake; // a bit for each of them, so that sleepers aren't touched
    static inline std::vector<Transient*> _ended;    // deleted since the last sweep
};

}
