#include "tech/flow/registry.h"
#include <memory_resource>
#include <unordered_map>

namespace Tech::Flow {

namespace {
/// Objects of one size, so mostly of one class, lie side by side, each from the start of a cache line: a frame over thousands of timers
/// costs twice as much when other objects lie between them. Checked builds take each from the system, which sees a use after the end.
std::pmr::memory_resource& roomFor([[maybe_unused]] std::size_t size) {
#ifdef __SANITIZE_ADDRESS__
    return *std::pmr::new_delete_resource();
#else
    static auto& rooms = *new std::unordered_map<std::size_t, std::pmr::unsynchronized_pool_resource>; // outlives what is left at exit
    return rooms[size];
#endif
}
constexpr std::size_t CacheLine = 64;
}

void* Stepped::operator new(std::size_t size) {
    void* place = roomFor(size).allocate(size, CacheLine);
    if (auto* home = Engine::EventHome::Top) {
        home->Begin = place;
        home->End = static_cast<char*>(place) + size;
    }
    return place;
}

void Stepped::operator delete(void* place, std::size_t size) { roomFor(size).deallocate(place, size, CacheLine); }

void Stepped::setAwake(bool awake) {
    _awake = awake;
    Registry::SetAwake(*this, awake);
}

}
