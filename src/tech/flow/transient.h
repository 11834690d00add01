#pragma once
// Every long-lived logic object: a name, an owner, what it owns, and one way to end. Whoever waits for something waits for its deletion.
//
// Make one with `New<T>(...)`. A constructor fills fields and calls `On`; what makes objects, starts routines or calls virtuals stands
// in `Start()`, base call first. A deleted object can still be read, hears nothing more, and is freed when the next frame step begins:
// so `this` stays valid in every handler. Only the main thread touches these objects; other threads use `Engine::App::Post`.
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
    /// Who comes after the deletion is told at once.
    Once<Transient> Deleted;

    /// Handed out in order of creation, never reused.
    std::uint32_t ID() const { return _id; }
    bool IsDeleted() const { return _deleted; }
    /// The owner that deletes this object with itself; none when it has none.
    Ref<Transient> Parent() const { return _parent ? _parent->shared_from_this() : nullptr; }
    std::vector<Ref<Transient>> GetAllDependants() const { return _dependants; }
    /// "Loader [Tech.Flow.Transient] (12)"
    virtual std::string ToString() const;

    /// Ends the object: first what it owns, oldest first, then `Deleted`. A second call does nothing. An error of a handler comes out
    /// when all is done, so that nothing is left running without an owner.
    virtual void Delete();

    /// Makes this object the owner. If it is deleted already, the dependant is deleted at once.
    template <class T> Ref<T> AddDependant(Ref<T> dependant) {
        adopt(dependant);
        return dependant;
    }

    // Each makes an object that belongs to this one. What is started at once takes its first step before it has an owner.
    Ref<Transient> NewTransient(std::string name = DefaultTransientName);
    Ref<Barrier> NewBarrier(std::string name = "Barrier");
    Ref<Barrier> NewBarrier(std::string name, const std::vector<Ref<Transient>>& blockers);
    Ref<Coroutine> NewCoroutine(Routine routine, bool startImmediately = true, std::string name = "Coroutine");
    Ref<Timer> NewTimerInMilliSeconds(std::int32_t milliseconds, std::string name = "Timer");
    Ref<Timer> NewTimerInSeconds(float seconds, std::string name = "Timer");
    template <class T> Ref<Future<T>> NewFuture(std::string name = "Future") { return AddDependant(New<Future<T>>(std::move(name))); }

    /// Something to wait for where there is nothing to do.
    static Ref<Transient> DeletedTransient();
    /// Objects that live, not counting deleted ones.
    static std::size_t Count();
    static std::uint32_t GetNextID();
    /// The living objects of a kind, in order of creation.
    template <class T> static std::vector<Ref<T>> IterateOverTransients() {
        std::vector<Ref<T>> found;
        for (const auto& one : living())
            if (auto fit = std::dynamic_pointer_cast<T>(one)) found.push_back(std::move(fit));
        return found;
    }
    /// Deletes everything that is left and frees it: the end of a program or of a test.
    static void EndAll();

    Ref<void> KeepAlive() override { return shared_from_this(); }

    using Stepped::operator new, Stepped::operator delete;
    /// Only for `New`: gives the object its id and its place in the registry, and starts it.
    static Ref<Transient> Begin(Transient* made, Engine::EventHome& home);

protected:
    /// A copy is a new object: same name, no listeners, nothing owned.
    Transient(const Transient& other) : Stepped(), Listener(), enable_shared_from_this(), Name(other.Name) {}
    Transient& operator=(const Transient&) = delete;

    virtual void Start() { _started = true; }
    virtual void adopt(const Ref<Transient>& dependant);
    /// Frees all closures that this object holds or is held by, once nobody can call them any more.
    virtual void forget();

private:
    void disown(const Transient& dependant);
    static std::vector<Ref<Transient>> living();

    bool _deleted = false, _started = false;
    std::uint32_t _id = 0;
    Transient* _parent = nullptr;
    std::vector<Ref<Transient>> _dependants;
    Ref<Transient> _self; // from the start until it is swept
    Engine::EventBase* _events = nullptr;

    friend class Registry;
};

/// The one way to make a flow object.
template <class T, class... A> Ref<T> New(A&&... arguments) {
    Engine::EventHome home;
    T* made = new T(std::forward<A>(arguments)...);
    return Ref<T>(Transient::Begin(made, home), made);
}

/// What `co_await` waits for when the object may be deleted already: that takes no frame, while `co_await object` always takes one.
inline Engine::MaybeOver EndOf(const Ref<Transient>& object) { return {object->IsDeleted() ? nullptr : object}; }

/// A field that points at something owned elsewhere. Using it after that is gone is an error that names the type.
template <class T> class Link {
public:
    Link() = default;
    Link(std::nullptr_t) {}
    template <class U>
        requires std::convertible_to<Ref<U>, Ref<T>>
    Link(const Ref<U>& target) : _target(target) {}
    Link(T& target) : _target(std::shared_ptr<T>(target.shared_from_this(), &target)) {}

    /// False from the deletion on, though the object can still be read for a while.
    bool Exists() const {
        const auto target = _target.lock();
        if (!target) return false;
        if constexpr (std::derived_from<T, Transient>)
            return !target->IsDeleted();
        else
            return true;
    }
    explicit operator bool() const { return Exists(); }
    Ref<T> Get() const { return _target.lock(); } // none when gone
    Ref<T> operator->() const {
        if (auto target = _target.lock()) return target;
        throw WendrockException(Engine::ClassName(typeid(T)) + " is gone");
    }
    T& operator*() const { return *operator->(); }

private:
    std::weak_ptr<T> _target;
};

}

/// The flow types are the library's everyday words.
namespace Tech {
using namespace Flow;
using Engine::EndOfFrame;
using Engine::Milliseconds;
using Engine::NextFrame;
using Engine::Seconds;
}
