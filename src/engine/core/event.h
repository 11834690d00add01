#pragma once
// Events and those who listen to them. A listener names an event and a handler, and keeps nothing:
// the line between them is cut when either end goes.
#include "engine/core/errors.h"
#include <concepts>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

namespace Engine {

template <class T> using Ref = std::shared_ptr<T>;

class Listener;

/// One handler's place in an event.
struct Line {
    explicit Line(Listener& to) : To(&to) {}
    virtual ~Line() = default;
    /// Frees the handler with all it captured. Never called while the handler runs.
    virtual void Drop() = 0;

    Listener* To;
    bool Live = true;
};

class EventBase;

/// While an object is being constructed: its room in memory, and the events that lie in it. So that the object can close
/// its own events when it ends, and cycles through captured references fall.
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
    /// A copied object starts without listeners of its own; an assigned one keeps its listeners.
    EventBase(const EventBase&) : EventBase() {}
    EventBase& operator=(const EventBase&) { return *this; }

    bool HasListeners() const;
    /// Nobody has ever listened, or all were taken out: quicker than `HasListeners`, for what happens thousands of times a frame.
    bool IsEmpty() const { return !_lines; }
    /// Takes one handler out. A raise under way still calls it.
    void Remove(const Ref<Line>& line);
    /// Takes all handlers out. A raise under way still calls them.
    void Clear() { _lines.reset(); }
    /// Ends the event for good: all handlers are freed, also those of a copied list.
    void Close();
    EventBase* NextInHome() const { return _next; }

protected:
    EventBase() {
        if (auto* home = EventHome::Top; home && home->Holds(this)) _next = std::exchange(home->First, this);
    }
    ~EventBase() = default;

    void add(Ref<Line> line);
    void removeDead();

    /// A change during a raise works on a new list, so the raise goes on over the old one.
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

    /// Calls those who listen now, in the order in which they came. One handler's error is never another one's silence: it comes out
    /// when all have been told.
    void Raise(A... arguments) {
        if (_lines) [[unlikely]]
            walk(arguments...);
    }
    /// `line` is a `Handler`.
    void Join(Ref<Line> line) { add(std::move(line)); }
    /// Calls one handler, unless its listener has ended.
    static bool Tell(Handler& handler, A... arguments);

private:
    void walk(A... arguments);
};

/// An event that happens once. Who comes late is told at once, and not kept.
template <class T> class Once : public Event<T&> {
public:
    /// From here on it counts as having happened; `Raise` tells those who came before.
    void Happen(T& subject) { _subject = &subject; }
    void Join(Ref<Line> line) {
        if (_subject) static_cast<typename Event<T&>::Handler&>(*line).Call(*_subject);
        else Event<T&>::Join(std::move(line));
    }

private:
    T* _subject = nullptr;
};

namespace Detail {
/// A handler: a callable or a method of its listener, with all of the event's arguments or none.
template <class F, class... A> struct Bound final : Event<A...>::Handler {
    Bound(Listener& to, F&& f) : Event<A...>::Handler(to), Function(std::move(f)) {}
    ~Bound() override { Bound::Drop(); }
    void Drop() override {
        if (std::exchange(IsThere, false)) Function.~F();
    }
    void Call(A... arguments) override {
        if (!IsThere) return;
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
    union { // dropped before the line goes
        F Function;
    };
    bool IsThere = true;
};
}

/// Base of all that can listen: flow objects and components.
class Listener {
public:
    virtual ~Listener();
    /// What a routine of this object holds while it runs; nothing for objects that the engine keeps.
    virtual Ref<void> KeepAlive() { return {}; }

protected:
    Listener() = default;
    Listener(const Listener&) {}
    Listener& operator=(const Listener&) { return *this; }

    /// Listens. `handler` is a callable or a method of this object; it may leave out the event's arguments.
    /// Capture by value. The line comes back for the rare case that it must end before both ends do (`event.Remove`).
    template <class E, class F> Ref<Line> On(E& event, F handler) { return join(event, std::move(handler), event); }

    void cutLines();
    /// True: hears nothing more.
    bool _deaf = false;

private:
    template <class E, class F, class... A> Ref<Line> join(E& event, F handler, Event<A...>&) {
        // As a plain line, so that the same code counts the uses of all.
        Ref<Line> line(static_cast<Line*>(new Detail::Bound<F, A...>(*this, std::move(handler))));
        remember(line);
        event.Join(line);
        return line;
    }
    void remember(const Ref<Line>& line);

    std::vector<std::weak_ptr<Line>> _heard;
    template <class...> friend class Event;
};

template <class... A> bool Event<A...>::Tell(Handler& handler, A... arguments) {
    if (!handler.Live || handler.To->_deaf) return false;
    handler.Call(arguments...);
    return true;
}

template <class... A> void Event<A...>::walk(A... arguments) {
    removeDead(); // before the first handler: one of them may end this event
    const auto now = _lines;
    Errors errors;
    for (const auto& line : *now) errors.Attempt([&] { Tell(static_cast<Handler&>(*line), arguments...); });
    errors.Rethrow();
}

}
