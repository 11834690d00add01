/*
 * Carries a flow object through its life: it is registered and started, can pass from one owner to
 * another, is deleted, and is later freed. Deleting and freeing are separate steps. `Delete` first
 * ends the owned objects, then raises `Deleted` and hands the object to the registry, while
 * `EndAll` repeats deletion and sweeping until nothing is left.
 */
#include "tech/flow/flow.h"
#include "tech/flow/registry.h"

namespace Tech::Flow {

Ref<Transient> Transient::Begin(Transient* made, Engine::EventHome& home) {
    // Takes ownership of the raw pointer first, so that `shared_from_this` already works inside
    // `Start`.
    Ref<Transient> self(made);
    Registry::Add(self);
    made->_events = home.First;
    home.Begin = home.End = nullptr; // stops collecting events, because `_events` has taken the list
    try {
        made->Start();
        if (!made->_started) throw std::logic_error(Engine::ClassNameOf(*made) + "::Start must call Start of its base class");
    } catch (...) {
        // Saved before `Delete` runs, so that the caller gets the error from `Start`. A standard
        // exception thrown while deleting is only logged.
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

Transient::~Transient() = default;

std::string Transient::ToString() const { return Name + " [" + Engine::ClassNameOf(*this) + "] (" + std::to_string(_id) + ")"; }

void Transient::adopt(const Ref<Transient>& dependant) {
    if (_deleted) return dependant->Delete();
    // Leaves the previous owner first, so that an object is in one list at a time. Adding it again
    // to the same owner moves it to the end.
    if (dependant->_parent) dependant->_parent->disown(*dependant);
    // A deleted object gets no owner, for example a timer that was created with a duration of 0.
    if (dependant->_deleted) return;
    dependant->_parent = this;
    _dependants.push_back(dependant);
}

void Transient::disown(const Transient& dependant) {
    std::erase_if(_dependants, [&](const auto& one) { return one.get() == &dependant; });
}

void Transient::Delete() {
    // The flag is set before anything else, so that a handler that calls `Delete` again returns
    // here instead of starting a second round.
    if (std::exchange(_deleted, true)) return;
    Deleted.Happen(*this);
    Engine::Errors errors;
    // Iterates over a local list, because deleted dependants remove themselves from `_dependants`. Skips those that now have another owner.
    for (const auto dependants = std::exchange(_dependants, {}); const auto& dependant : dependants)
        if (dependant->_parent == this) errors.Attempt([&] { dependant->Delete(); });
    if (_parent) std::exchange(_parent, nullptr)->disown(*this);
    errors.Attempt([&] { Deleted.Raise(*this); });
    _deaf = true;
    Registry::End(*this);
    // Errors are thrown only now, so that a failing handler can't keep the object from leaving its
    // owner or reaching `Registry::End`.
    errors.Rethrow();
}

void Transient::forget() {
    for (auto* event = _events; event;) {
        // Read before `Close`, so that the walk doesn't depend on what `Close` leaves in the
        // event.
        auto* next = event->NextInHome();
        event->Close();
        event = next;
    }
    cutLines();
}

std::size_t Transient::Count() { return Registry::Count(); }
std::uint32_t Transient::GetNextID() { return Registry::NextId(); }

// The list holds strong references, so callers can delete or create objects while they iterate
// over it.
std::vector<Ref<Transient>> Transient::living() {
    std::vector<Ref<Transient>> found;
    for (auto* one : Registry::All())
        if (!one->_deleted) found.push_back(one->_self);
    return found;
}

// Runs in rounds, because handlers can create new objects during deletion. Owned objects are
// skipped, as their owner deletes them.
void Transient::EndAll() {
    while (Count() > 0) {
        for (const auto& one : living()) {
            if (one->_parent) continue;
            try {
                one->Delete();
            } catch (const std::exception& error) {
                Log::Error(std::string("Failed to delete transient with exception: ") + error.what());
            }
        }
        Registry::Sweep();
    }
    // Needed if the loop never ran: `Count` excludes deleted objects, which may still wait to be
    // freed.
    Registry::Sweep();
}

Ref<Transient> Transient::DeletedTransient() {
    auto transient = New<Transient>();
    transient->Delete();
    return transient;
}

// In this and the following functions, `Start` runs before the object is adopted, so `Parent()` is
// still null there.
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
