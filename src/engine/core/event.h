#pragma once
// Events and listeners. A subscription ends when the event or the listener is destroyed, so listeners needn't unsubscribe.
#include "engine/core/errors.h"
#include <concepts>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

namespace Engine {

template <class T> using Ref = std::shared_ptr<T>;

class Listener;

/// The subscription of one handler to one event.
struct Line {
    explicit Line(Listener& to) : To(&to) {}
    virtual ~Line() = default;
    /// Ends the subscription, and destroys the handler with its captures. Must not be called while the handler runs.
    virtual void Drop() = 0;

    Listener* To;
    bool Live = true;
};

class EventBase;

/// Collects the events that are members of a flow object under construction. When the deleted object is freed, it closes these events. This breaks
/// reference cycles through the handlers' captures.
struct EventHome {
    EventHome() : _outer(std::exchange(Top, this)) {}
    ~EventHome() { Top = _outer; }
    EventHome(const EventHome&) = delete;
    bool Holds(const void* place) const { return place >= Begin && place < End; }

    static inline thread_local EventHome* Top = nullptr;
    const void* Begin = nullptr;
    const void* End = nullptr;
    EventBase* First = nullptr;

private:
    EventHome* _outer;
};

class EventBase {
public:
    /// A copy has no listeners; assignment keeps the target's listeners.
    EventBase(const EventBase&) : EventBase() {}
    EventBase& operator=(const EventBase&) { return *this; }

    bool HasListeners() const;
    /// True if no listener was added since the construction, `Clear` or `Close`. Faster than `HasListeners`, for code that checks thousands of events
    /// in each frame.
    bool IsEmpty() const { return !_lines; }
    /// Removes a handler. A `Raise` in progress still calls it.
    void Remove(const Ref<Line>& line);
    /// Removes all handlers. A `Raise` in progress still calls them.
    void Clear() { _lines.reset(); }
    /// Removes and destroys all handlers. A `Raise` in progress doesn't call them any more.
    void Close();
    EventBase* NextInHome() const { return _next; }

protected:
    EventBase() {
        if (auto* home = EventHome::Top; home && home->Holds(this)) _next = std::exchange(home->First, this);
    }
    ~EventBase() = default;

    void add(Ref<Line> line);
    void removeDead();

    /// The handlers. If they change during a `Raise`, the list is copied, and the `Raise` continues with the old list.
    Ref<std::vector<Ref<Line>>> _lines;

private:
    EventBase* _next = nullptr;
};

template <class... A> class Event : public EventBase {
public:
    struct Handler : Line {
        using Line::Line;
        virtual void Call(A... arguments) = 0;
    };

    /// Calls all current listeners in the order of subscription. If handlers throw, the other handlers are still called, and then the first exception
    /// is thrown.
    void Raise(A... arguments) {
        if (_lines) [[unlikely]]
            walk(arguments...);
    }
    /// `line` must be a `Handler` of this event's type.
    void Join(Ref<Line> line) { add(std::move(line)); }
    /// Calls a handler, unless its subscription has ended or its listener was deleted.
    static void Tell(Handler& handler, A... arguments);

private:
    void walk(A... arguments);
};

/// An event that happens once. A listener added later is called immediately.
template <class T> class Once : public Event<T&> {
public:
    /// Marks the event as happened. Call `Raise` afterwards for the existing listeners.
    void Happen(T& subject) { _subject = &subject; }
    void Join(Ref<Line> line) {
        if (_subject) static_cast<typename Event<T&>::Handler&>(*line).Call(*_subject);
        else Event<T&>::Join(std::move(line));
    }

private:
    T* _subject = nullptr;
};

namespace Detail {
/// A handler that calls a function object or a method of its listener, with all of the event's arguments or none.
template <class F, class... A> struct Bound final : Event<A...>::Handler {
    Bound(Listener& to, F&& f) : Event<A...>::Handler(to), Function(std::move(f)) {}
    ~Bound() override { Bound::Drop(); }
    void Drop() override {
        if (std::exchange(this->Live, false)) Function.~F();
    }
    void Call(A... arguments) override {
        if constexpr (std::is_member_function_pointer_v<F>) callMethod(Function, std::forward<A>(arguments)...);
        else if constexpr (std::invocable<F&, A...>) Function(std::forward<A>(arguments)...);
        else Function();
    }
    template <class C, class R, class... P> void callMethod(R (C::*method)(P...), A... arguments) {
        auto* self = static_cast<C*>(this->To);
        if constexpr (sizeof...(P) == 0)
            (self->*method)();
        else
            (self->*method)(std::forward<A>(arguments)...);
    }
    union { // a union, so that `Drop` can destroy `Function` before this object is destroyed
        F Function;
    };
};
}

/// Base of all classes that can subscribe to events, such as flow objects and components.
class Listener {
public:
    virtual ~Listener();
    /// Returns a reference that a coroutine of this object holds until it ends, so that the object stays valid. Null: the coroutine doesn't keep the
    /// object alive.
    virtual Ref<void> KeepAlive() { return {}; }

protected:
    Listener() = default;
    Listener(const Listener&) {}
    Listener& operator=(const Listener&) { return *this; }

    /// Subscribes to an event. `handler` is a function object or a method of this object, and may omit the event's arguments.
    /// Capture by value. The result is needed only to unsubscribe early, with `event.Remove`.
    template <class E, class F> Ref<Line> On(E& event, F handler) { return join(event, std::move(handler), event); }

    void cutLines();
    /// True: none of this listener's handlers is called any more.
    bool _deaf = false;

private:
    /// The last parameter is `event` again. It only determines the argument types `A`.
    template <class E, class F, class... A> Ref<Line> join(E& event, F handler, Event<A...>&) {
        // Converted to the base class first, so that all handler types share one implementation of the reference counter.
        Ref<Line> line(static_cast<Line*>(new Detail::Bound<F, A...>(*this, std::move(handler))));
        remember(line);
        event.Join(line);
        return line;
    }
    void remember(const Ref<Line>& line);

    std::vector<std::weak_ptr<Line>> _heard;
    template <class...> friend class Event;
};

template <class... A> void Event<A...>::Tell(Handler& handler, A... arguments) {
    if (handler.Live && !handler.To->_deaf) handler.Call(arguments...);
}

template <class... A> void Event<A...>::walk(A... arguments) {
    removeDead(); // before the first handler, because a handler may destroy this event
    const auto now = _lines;
    Errors errors;
    for (const auto& line : *now) errors.Attempt([&] { Tell(static_cast<Handler&>(*line), arguments...); });
    errors.Rethrow();
}

}
