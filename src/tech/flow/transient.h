#pragma once
// Base of long-lived game objects. Each has a name, can have an owner, and can own other objects. To wait for an object means to wait for its
// deletion.
//
// Create objects with `New<T>(...)`. A constructor may only initialise fields and call `On`. Code that adds owned objects, starts coroutines or calls
// virtual functions belongs in `Start()`, after the base call. A deleted object receives no more events, and is freed at the beginning of the next
// `Service::UpdateAll`, so `this` stays valid in every handler. Use these objects only on the main thread; other threads call `Engine::App::Post`.
#include "engine/core/names.h"
#include "engine/core/routine.h"
#include "tech/flow/stepped.h"
#include "tech/general/log.h"
#include <cstdint>
#include <string>
#include <vector>

namespace Tech::Flow {

using Engine::Once;
using Engine::Ref;
using Engine::Routine;

class Transient;
class Service;
class Barrier;
class Coroutine;
class Timer;
template <class T> class Future;

template <class T, class... A> Ref<T> New(A&&... arguments);

class Transient : protected Stepped, public Engine::Listener, public std::enable_shared_from_this<Transient> {
public:
    static constexpr const char* DefaultTransientName = "Transient";

    explicit Transient(std::string name = DefaultTransientName) : Name(std::move(name)) {}
    ~Transient() override;

    std::string Name;
    /// Raised when the object is deleted. A listener added later is called immediately.
    Once<Transient> Deleted;

    /// Ids increase in order of creation and are never reused.
    std::uint32_t ID() const { return _id; }
    bool IsDeleted() const { return _deleted; }
    /// The owner: when it is deleted, this object is deleted, too. Null: no owner.
    Ref<Transient> Parent() const { return _parent ? _parent->shared_from_this() : nullptr; }
    std::vector<Ref<Transient>> GetAllDependants() const { return _dependants; }
    /// Name, class and id, such as "Loader [Tech.Flow.Transient] (12)".
    virtual std::string ToString() const;

    /// Deletes the objects that this one owns, in the order they were added, then raises `Deleted`. A second call does nothing. If a handler throws,
    /// all owned objects are still deleted, and the exception is thrown at the end.
    virtual void Delete();

    /// Makes this object the owner of `dependant`. If this object is already deleted, deletes `dependant` immediately.
    template <class T> Ref<T> AddDependant(Ref<T> dependant) {
        adopt(dependant);
        return dependant;
    }

    // These functions create an object owned by this one. A coroutine that starts immediately runs its first step before it has an owner.
    Ref<Transient> NewTransient(std::string name = DefaultTransientName);
    Ref<Barrier> NewBarrier(std::string name = "Barrier");
    Ref<Barrier> NewBarrier(std::string name, const std::vector<Ref<Transient>>& blockers);
    Ref<Coroutine> NewCoroutine(Routine routine, bool startImmediately = true, std::string name = "Coroutine");
    Ref<Timer> NewTimerInMilliSeconds(std::int32_t milliseconds, std::string name = "Timer");
    Ref<Timer> NewTimerInSeconds(float seconds, std::string name = "Timer");
    template <class T> Ref<Future<T>> NewFuture(std::string name = "Future") { return AddDependant(New<Future<T>>(std::move(name))); }

    /// A deleted object, to return if there is nothing to wait for.
    static Ref<Transient> DeletedTransient();
    /// Number of objects, excluding deleted ones.
    static std::size_t Count();
    /// Returns the id that the next object will get, without reserving it.
    static std::uint32_t GetNextID();
    /// All objects of a type that aren't deleted, in order of creation.
    template <class T> static std::vector<Ref<T>> IterateOverTransients() {
        std::vector<Ref<T>> found;
        for (const auto& one : living())
            if (auto fit = std::dynamic_pointer_cast<T>(one)) found.push_back(std::move(fit));
        return found;
    }
    /// Deletes and frees all remaining objects, at the end of the program or of a test.
    static void EndAll();

    Ref<void> KeepAlive() override { return shared_from_this(); }

    using Stepped::operator new, Stepped::operator delete;
    /// Registers and starts the object. Called only by `New`.
    static Ref<Transient> Begin(Transient* made, Engine::EventHome& home);

protected:
    /// A copy has the same name, but no listeners and no dependants.
    Transient(const Transient& other) : Stepped(), Listener(), enable_shared_from_this(), Name(other.Name) {}
    Transient& operator=(const Transient&) = delete;

    virtual void Start() { _started = true; }
    virtual void adopt(const Ref<Transient>& dependant);
    /// Called when the deleted object is freed. Destroys the handlers that it has added to events, and all handlers of its own events.
    virtual void forget();

private:
    void disown(const Transient& dependant);
    static std::vector<Ref<Transient>> living();

    bool _deleted = false, _started = false;
    std::uint32_t _id = 0;
    Transient* _parent = nullptr;
    std::vector<Ref<Transient>> _dependants;
    Ref<Transient> _self; // keeps the object alive until `Sweep` frees it
    Engine::EventBase* _events = nullptr;

    friend class Registry;
};

/// Creates and starts a flow object. `arguments` go to its constructor.
template <class T, class... A> Ref<T> New(A&&... arguments) {
    Engine::EventHome home;
    T* made = new T(std::forward<A>(arguments)...);
    return Ref<T>(Transient::Begin(made, home), made);
}

/// `co_await EndOf(object)` waits until the object is deleted, and doesn't throw the exception of a failed coroutine. If the object is already
/// deleted, the waiting coroutine continues in the same frame; with `co_await object`, it continues in the next one.
inline Engine::MaybeOver EndOf(const Ref<Transient>& object) { return {object->IsDeleted() ? nullptr : object}; }

/// A weak reference to an object with another owner. Using it after the object was freed throws an error with the type's name.
template <class T> class Link {
public:
    Link() = default;
    Link(std::nullptr_t) {}
    template <class U>
        requires std::convertible_to<Ref<U>, Ref<T>>
    Link(const Ref<U>& target) : _target(target) {}
    Link(T& target) : _target(std::shared_ptr<T>(target.shared_from_this(), &target)) {}

    /// False once the object is deleted. The object can still be accessed until it is freed, at the beginning of the next `Service::UpdateAll`.
    bool Exists() const {
        const auto target = _target.lock();
        return target && !target->IsDeleted();
    }
    explicit operator bool() const { return Exists(); }
    Ref<T> Get() const { return _target.lock(); } // null if freed
    Ref<T> operator->() const {
        if (auto target = _target.lock()) return target;
        throw WendrockException(Engine::ClassName(typeid(T)) + " was already freed");
    }
    T& operator*() const { return *operator->(); }

private:
    std::weak_ptr<T> _target;
};

}

/// The flow types are used everywhere, so they are available directly in `Tech`.
namespace Tech {
using namespace Flow;
using Engine::EndOfFrame;
using Engine::Milliseconds;
using Engine::NextFrame;
using Engine::Seconds;
}
