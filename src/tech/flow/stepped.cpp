#include "tech/flow/registry.h"
#include <memory_resource>
#include <unordered_map>

namespace Tech::Flow {

namespace {
/// Returns the memory pool for objects of this size. Objects of a class are thus close together, which makes updating thousands of timers twice as
/// fast. Builds with the address sanitizer allocate each object separately, so that the sanitizer finds accesses to freed objects.
std::pmr::memory_resource& roomFor([[maybe_unused]] std::size_t size) {
#ifdef __SANITIZE_ADDRESS__
    return *std::pmr::new_delete_resource();
#else
    // The pools are never freed, because objects may still exist at exit.
    static auto& rooms = *new std::unordered_map<std::size_t, std::pmr::unsynchronized_pool_resource>;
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
