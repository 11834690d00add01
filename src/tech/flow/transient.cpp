#include "tech/flow/flow.h"
#include <limits>
#include <memory_resource>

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

void* Transient::operator new(std::size_t size) {
    void* place = roomFor(size).allocate(size, CacheLine);
    if (auto* home = Engine::EventHome::Top) {
        home->Begin = place;
        home->End = static_cast<char*>(place) + size;
    }
    return place;
}

void Transient::operator delete(void* place, std::size_t size) { roomFor(size).deallocate(place, size, CacheLine); }

Ref<Transient> Transient::Begin(Transient* made, Engine::EventHome& home) {
    Ref<Transient> self(made);
    constexpr auto most = std::numeric_limits<std::uint32_t>::max();
    if (_nextId == most) throw std::runtime_error("Unable to make transient as we have had maximum limit of " + std::to_string(most));
    made->_events = home.First;
    home.Begin = home.End = nullptr; // what `Start` makes is not part of the object
    made->_id = _nextId++;
    made->_slot = _all.size();
    made->_self = self;
    _all.push_back(made);
    if (_awake.size() * 64 < _all.size()) _awake.push_back(0);
    made->setAwake(made->_awakeNow);
    try {
        made->Start();
        if (!made->_started) throw std::logic_error(Engine::ClassNameOf(*made) + "::Start must call the one of its base");
    } catch (...) {
        const auto error = std::current_exception();
        try {
            made->Delete();
        } catch (const std::exception& second) {
            Log::Error("Failed to delete transient '" + made->ToString() + "' with exception: " + second.what());
        }
        std::rethrow_exception(error);
    }
    return self;
}

std::string Transient::ToString() const { return Name + " [" + Engine::ClassNameOf(*this) + "] (" + std::to_string(_id) + ")"; }

void Transient::adopt(const Ref<Transient>& dependant) {
    if (_deleted) return dependant->Delete();
    if (dependant->_parent) dependant->_parent->disown(*dependant);
    if (dependant->_deleted) return;
    dependant->_parent = this;
    _dependants.push_back(dependant);
}

void Transient::disown(const Transient& dependant) {
    std::erase_if(_dependants, [&](const auto& one) { return one.get() == &dependant; });
}

void Transient::Delete() {
    if (std::exchange(_deleted, true)) return;
    Deleted.Happen(*this);
    std::exception_ptr error;
    const auto attempt = [&error](auto&& work) {
        try {
            work();
        } catch (...) {
            if (!error) error = std::current_exception();
        }
    };
    // Taken out first: a handler may move a dependant elsewhere, or delete this object's owner.
    for (const auto dependants = std::exchange(_dependants, {}); const auto& dependant : dependants)
        if (dependant->_parent == this) attempt([&] { dependant->Delete(); });
    if (_parent) std::exchange(_parent, nullptr)->disown(*this);
    attempt([&] { Deleted.Raise(*this); });
    _deaf = true;
    if (_slot != NoSlot) _ended.push_back(this);
    if (error) std::rethrow_exception(error);
}

void Transient::setAwake(bool awake) {
    _awakeNow = awake;
    if (_slot == NoSlot) return;
    const auto bit = std::uint64_t{1} << _slot % 64;
    if (awake)
        _awake[_slot / 64] |= bit;
    else
        _awake[_slot / 64] &= ~bit;
}

void Transient::forget() {
    for (auto* event = _events; event;) {
        auto* next = event->NextInHome();
        event->Close();
        event = next;
    }
    cutLines();
}

void Transient::sweep() {
    if (_ended.empty()) return;
    const auto ended = std::exchange(_ended, {});
    std::vector<Ref<Transient>> selves;
    selves.reserve(ended.size());
    for (auto* one : ended) {
        _all[one->_slot] = nullptr;
        one->_slot = NoSlot;
        selves.push_back(std::move(one->_self));
    }
    const auto firstGap = std::find(_all.begin(), _all.end(), nullptr); // mostly near the end: what lives long is old
    _all.erase(std::remove(firstGap, _all.end(), nullptr), _all.end());
    _awake.resize((_all.size() + 63) / 64);
    for (auto slot = static_cast<std::size_t>(firstGap - _all.begin()); slot < _all.size(); ++slot) {
        _all[slot]->_slot = slot;
        _all[slot]->setAwake(_all[slot]->_awakeNow);
    }
    // All closures go before any object does, so that none finds another half gone.
    for (const auto& self : selves) self->forget();
}

void Transient::EndAll() {
    while (Count() > 0) {
        for (std::size_t i = 0; i < _all.size(); ++i)
            if (!_all[i]->_parent) try {
                    _all[i]->Delete();
                } catch (const std::exception& error) {
                    Log::Error(std::string("Failed to delete transient with exception: ") + error.what());
                }
        sweep();
    }
    sweep();
}

Ref<Transient> Transient::DeletedTransient() {
    auto transient = New<Transient>();
    transient->Delete();
    return transient;
}

Ref<Transient> Transient::NewTransient(std::string name) { return AddDependant(New<Transient>(std::move(name))); }
Ref<Barrier> Transient::NewBarrier(std::string name) { return AddDependant(New<Barrier>(std::move(name))); }
Ref<Barrier> Transient::NewBarrier(std::string name, const std::vector<Ref<Transient>>& blockers) {
    return AddDependant(New<Barrier>(std::move(name), blockers));
}
Ref<Coroutine> Transient::NewCoroutine(Routine routine, bool startImmediately, std::string name) {
    return AddDependant(New<Coroutine>(std::move(routine), startImmediately, std::move(name)));
}
Ref<Timer> Transient::NewTimerInMilliSeconds(std::int32_t milliseconds, std::string name) {
    return AddDependant(Timer::CreateTimerForDurationInMilliSeconds(static_cast<float>(milliseconds), std::move(name)));
}
Ref<Timer> Transient::NewTimerInSeconds(float seconds, std::string name) {
    return AddDependant(Timer::CreateTimerForDurationInSeconds(seconds, std::move(name)));
}

}
