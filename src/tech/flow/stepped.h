#pragma once
// `Stepped` holds the members that are read in each frame. They fit into one cache line, which makes updating thousands of objects faster.
#include "engine/core/event.h"
#include <cstddef>

namespace Tech::Flow {

using Engine::Event;

class Stepped {
protected:
    virtual ~Stepped() = default;
    /// Sets whether the object is updated in each frame.
    void setAwake(bool awake);

    // In milliseconds. Used only by timers.
    float _elapsed = 0;
    float _duration = 0;

public:
    /// Raised at each update of a service.
    Event<> Tick;

    static void* operator new(std::size_t size);
    static void operator delete(void* place, std::size_t size);

private:
    static constexpr std::size_t NoSlot = static_cast<std::size_t>(-1);

    std::size_t _slot = NoSlot; // index in the registry
    bool _awake = false;
    friend class Registry;
};

}
