#pragma once
// What the frame step touches of an object, together in one cache line: a frame may go over thousands of them.
#include "engine/core/event.h"
#include <cstddef>

namespace Tech::Flow {

using Engine::Event;

class Stepped {
protected:
    virtual ~Stepped() = default;
    /// Whether the frame step calls this object.
    void setAwake(bool awake);

    // Milliseconds; only timers count them.
    float _elapsed = 0;
    float _duration = 0;

public:
    /// Raised at every step of a service.
    Event<> Tick;

    static void* operator new(std::size_t size);
    static void operator delete(void* place, std::size_t size);

private:
    static constexpr std::size_t NoSlot = static_cast<std::size_t>(-1);

    std::size_t _slot = NoSlot; // in the registry
    bool _awake = false;
    friend class Registry;
};

}
