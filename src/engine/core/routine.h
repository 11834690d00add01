#pragma once
// Coroutines of the game. A function that returns `Routine` can wait for:
//     co_await NextFrame();  co_await Seconds(2);  co_await Milliseconds(100);  co_await EndOfFrame{};
//     co_await task;         co_await OtherRoutine(5);                          co_await someFlowObject;
// Only coroutines of components can wait for `EndOfFrame`. They can't wait for flow objects or `EndOf`. An exception that ends a coroutine is thrown
// again in the coroutine that awaits it, as by an ordinary call. Take parameters by value. After `co_await`, write a call or a variable, never `?:`,
// a lambda or braces with members that need a destructor: g++ 12 destroys such objects twice. Don't add return values to coroutines: g++ 12 crashes
// on `if (co_await x())` in a function without local variables.
#include "engine/core/event.h"
#include "engine/core/task.h"
#include <coroutine>
#include <cstdint>
#include <exception>
#include <stdexcept>
#include <variant>

namespace Engine {

struct NextFrame {};
struct EndOfFrame {};
struct Seconds {
    explicit Seconds(float value) : Value(value) {}
    float Value;
};
struct Milliseconds {
    explicit Milliseconds(std::int32_t value) : Value(value) {}
    std::int32_t Value;
};
class Routine;
/// Waits for an object or a coroutine and ignores its exception. If both are null, the waiting coroutine continues in the same frame.
struct MaybeOver {
    Ref<Listener> Object;
    Ref<Routine> Nested = {};
};

namespace Detail {
template <class T> concept IsLambda = requires { &T::operator(); } && !requires { typename T::result_type; }; // excludes std::function
}

class Routine {
public:
    struct promise_type;
    /// Everything that a coroutine can wait for. `Ref<Listener>`: until this flow object is deleted.
    using Wait = std::variant<NextFrame, EndOfFrame, Seconds, Milliseconds, Ref<TaskState>, Ref<Listener>, MaybeOver, Ref<Routine>>;

    Routine() = default;
    /// Takes a lambda that returns a `Routine`. The lambda is called at the first step and kept until the coroutine ends, so its captures stay valid.
    /// Calling such a lambda directly throws, because its captures would be destroyed before the first wait ends.
    template <class F>
        requires std::is_same_v<std::invoke_result_t<F&>, Routine>
    Routine(F lambda) : _closure(std::make_shared<Kept<F>>(std::move(lambda))) {}
    Routine(Routine&&) noexcept = default;
    /// Swaps both members, so that `other` destroys the old coroutine in the right order: first its frame, then the captures that the frame may use.
    Routine& operator=(Routine&& other) noexcept {
        std::swap(_closure, other._closure);
        _frame = std::move(other._frame);
        return *this;
    }

    /// Runs the coroutine until its next wait. Returns false if the coroutine has ended. If an exception ended it, throws that exception.
    bool Step();
    /// Makes the next `Step` throw `error` at the current `co_await`, because the awaited object has failed.
    void Fail(std::exception_ptr error);
    const Wait& Waiting() const;

#ifdef __SANITIZE_ADDRESS__
    /// In builds with the address sanitizer, called wherever a coroutine begins, waits, continues or ends. Tests throw here to simulate a failure at
    /// that place.
    static inline std::function<void(const void* place)> Passes;
    static void Pass(const void* place) {
        if (Passes) Passes(place);
    }
#else
    static void Pass(const void*) {}
#endif

private:
    struct Closure {
        virtual ~Closure() = default;
        virtual Routine Make() = 0;
        Ref<Closure> Inner;
    };
    template <class F> struct Kept final : Closure {
        explicit Kept(F f) : Function(std::move(f)) {}
        Routine Make() override {
            const auto outer = std::exchange(_called, &Function);
            struct Back {
                const void* Outer;
                ~Back() { _called = Outer; }
            } back{outer};
            return Function();
        }
        F Function;
    };
    struct FrameOwner {
        std::coroutine_handle<promise_type> Handle;
        FrameOwner() = default;
        explicit FrameOwner(std::coroutine_handle<promise_type> handle) : Handle(handle) {}
        FrameOwner(FrameOwner&& other) noexcept : Handle(std::exchange(other.Handle, nullptr)) {}
        FrameOwner& operator=(FrameOwner&& other) noexcept {
            std::swap(Handle, other.Handle);
            return *this;
        }
        ~FrameOwner() {
            if (Handle) Handle.destroy();
        }
    };
    explicit Routine(std::coroutine_handle<promise_type> frame) : _frame(frame) {}
    void begin();

    Ref<Closure> _closure; // the lambda with its captures; declared before `_frame`, so that it is destroyed after the frame, which uses the captures
    FrameOwner _frame;
    static inline thread_local const void* _called = nullptr;
};

/// Waits for `routine` and ignores its exception, even if the first step throws it.
inline MaybeOver EndOf(Routine routine) { return {nullptr, std::make_shared<Routine>(std::move(routine))}; }

struct Routine::promise_type {
    promise_type() = default;
    template <class S, class... A> explicit promise_type(S&& self, A&&...) {
        using T = std::remove_cvref_t<decltype((self))>; // S isn't used, because g++ 12 deduces it wrongly
        if constexpr (std::derived_from<T, Listener>)
            Self = const_cast<T&>(self).KeepAlive();
        else if constexpr (Detail::IsLambda<T>) {
            if (static_cast<const void*>(&self) != _called) throw std::logic_error("Pass the coroutine's lambda itself instead of calling it");
        }
    }

    Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
    struct Begin : std::suspend_always {
        void await_resume() const { Pass(__builtin_return_address(0)); }
    };
    Begin initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() { Pass(__builtin_return_address(0)); }
    void unhandled_exception() { throw; }

    /// The awaiter of each `co_await`.
    struct Suspend {
        promise_type& Promise;
        bool IsOver = false;
        bool await_ready() const {
            Pass(__builtin_return_address(0));
            return IsOver;
        }
        void await_suspend(std::coroutine_handle<>) const noexcept {}
        void await_resume() const {
            Pass(__builtin_return_address(0));
            if (Promise.Error) std::rethrow_exception(std::exchange(Promise.Error, nullptr));
        }
    };
    Suspend await_transform(NextFrame wait) { return waitFor(wait); }
    Suspend await_transform(EndOfFrame wait) { return waitFor(wait); }
    Suspend await_transform(Seconds wait) { return waitFor(wait); }
    Suspend await_transform(Milliseconds wait) { return waitFor(wait); }
    Suspend await_transform(Routine nested) { return waitFor(std::make_shared<Routine>(std::move(nested))); }
    template <class T> Suspend await_transform(const Task<T>& task) { return waitFor(task.State()); }
    template <std::derived_from<Listener> T> Suspend await_transform(const Ref<T>& object) {
        if (!object) throw std::invalid_argument("A coroutine can't wait for a null object");
        return waitFor(Ref<Listener>(object));
    }
    Suspend await_transform(const MaybeOver& wait) {
        if (!wait.Object && !wait.Nested) return {*this, true};
        return waitFor(wait);
    }

    Ref<void> Self;
    Wait Waiting;
    std::exception_ptr Error;

private:
    Suspend waitFor(Wait wait) {
        Waiting = std::move(wait);
        return {*this};
    }
};

}

namespace Engine::Detail {
/// Whether all parameters are passed by value. Only the object of a member function and the lambda itself may be references.
template <class First, class... Rest> constexpr bool ByValue() {
    using T = std::remove_cvref_t<First>;
    if constexpr ((std::is_reference_v<Rest> || ...))
        return false;
    else if constexpr (!std::is_reference_v<First>)
        return true;
    else if constexpr (requires { sizeof(T); })
        return std::derived_from<T, Listener> || IsLambda<T>;
    else
        return true; // an incomplete type: `First` is a lambda
}
}

template <class First, class... Rest> struct std::coroutine_traits<Engine::Routine, First, Rest...> {
    static_assert(Engine::Detail::ByValue<First, Rest...>(), "a coroutine must take its parameters by value");
    using promise_type = Engine::Routine::promise_type;
};
