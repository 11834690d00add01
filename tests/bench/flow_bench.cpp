// module: tech/flow
// Measures a frame with many coroutines that wait for timers, and the time of a coroutine that continues in each frame. Compares each result with the
// minimal code for the same task.
#include "tech/flow/flow.h"
#include "tests/bench/measure.h"
#include <cstdio>

using namespace Tech;

namespace {

constexpr int Many = 10'000;
constexpr float Frame = 1 / 60.0f;

/// The times of the game's code and of the minimal code for the same task. Keeps the fastest of many short runs. Alternates between both, because
/// other programs then slow them equally. Runs each five times in a row, because the first run has cold caches.
struct Pair {
    double Ours = 1e9, Floor = 1e9;
    void Measure(auto&& ours, auto&& floor) {
        for (int turn = 0; turn < 100; ++turn) {
            for (int i = 0; i < 5; ++i) Floor = std::min(Floor, secondsOf(floor));
            for (int i = 0; i < 5; ++i) Ours = std::min(Ours, secondsOf(ours));
        }
    }
};

/// Base of objects that have the size of `Timer` and `Coroutine`, but only count. There are two derived classes, so that the compiler can't replace
/// the virtual calls by direct ones.
struct Bare {
    virtual ~Bare() = default;
    virtual void Update(float milliseconds) = 0;
    float Elapsed = 0, Duration = 1e9f;
};
struct BareTimer final : Bare {
    void Update(float milliseconds) override {
        Elapsed += milliseconds;
        if (Elapsed >= Duration) [[unlikely]]
            Duration = 0;
    }
    char Rest[sizeof(Timer) - sizeof(Bare)]{};
};
struct BareCoroutine final : Bare {
    void Update(float) override { ++Duration; }
    char Rest[sizeof(Coroutine) - sizeof(Bare)]{};
};

Routine sleep() { co_await Seconds(1e6f); }

Routine goOn() {
    for (;;) co_await NextFrame();
}

/// A C++ coroutine without the classes of tech/flow.
struct Plain {
    struct promise_type {
        Plain get_return_object() { return {std::coroutine_handle<promise_type>::from_promise(*this)}; }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        std::suspend_always yield_value(int) { return {}; }
        void return_void() {}
        void unhandled_exception() { std::abort(); }
    };
    std::coroutine_handle<promise_type> Handle;
};

Plain plain() {
    for (;;) co_yield 0;
}

bool sleepers() {
    std::vector<std::unique_ptr<Bare>> waiting, bare;
    for (int i = 0; i < Many; ++i) {
        waiting.push_back(std::make_unique<BareCoroutine>());
        bare.push_back(std::make_unique<BareTimer>());
    }
    for (int i = 0; i < Many; ++i) New<Coroutine>(sleep());
    Service::UpdateAll(Frame);
    const std::size_t before = allocations;
    Service::UpdateAll(Frame);
    const std::size_t allocated = allocations - before;

    Pair frame;
    frame.Measure([] { Service::UpdateAll(Frame); },
                  [&] {
                      for (const auto& one : bare) one->Update(Frame * 1000);
                  });
    std::printf("a frame with %d coroutines that wait for timers: %.1f us, %.2f times a minimal loop (%.1f us), %zu allocations\n", Many,
                frame.Ours * 1e6, frame.Ours / frame.Floor, frame.Floor * 1e6, allocated);
    Transient::EndAll();
    return allocated == 0;
}

void yielders() {
    std::vector<Plain> bare;
    for (int i = 0; i < Many; ++i) {
        bare.push_back(plain());
        New<Coroutine>(goOn());
    }
    Service::UpdateAll(Frame);
    Pair step;
    step.Measure([] { Service::UpdateAll(Frame); },
                 [&] {
                     for (const auto& one : bare) one.Handle.resume();
                 });
    std::printf("a coroutine that continues in each frame: %.1f ns, %.2f times a plain resume (%.1f ns), %.1f ns more\n", step.Ours / Many * 1e9,
                step.Ours / step.Floor, step.Floor / Many * 1e9, (step.Ours - step.Floor) / Many * 1e9);
    for (const auto& one : bare) one.Handle.destroy();
    Transient::EndAll();
}

}

int main() {
    const bool isQuiet = sleepers();
    yielders();
    return isQuiet ? 0 : 1;
}
