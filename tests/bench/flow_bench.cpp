// module: tech/flow
// What waiting costs: a frame over many sleeping routines, and a routine that goes on every frame. Each beside its floor of the same run.
#include "tech/flow/flow.h"
#include "tests/bench/measure.h"
#include <cstdio>

using namespace Tech;

namespace {

constexpr int Many = 10'000;
constexpr float Frame = 1 / 60.0f;

/// The best of many short runs, by turns, so that what else the machine does hits both alike; a few at a time, so that neither suffers
/// from what the other left in the caches.
struct Pair {
    double Ours = 1e9, Floor = 1e9;
    void Measure(auto&& ours, auto&& floor) {
        for (int turn = 0; turn < 100; ++turn) {
            for (int i = 0; i < 5; ++i) Floor = std::min(Floor, secondsOf(floor));
            for (int i = 0; i < 5; ++i) Ours = std::min(Ours, secondsOf(ours));
        }
    }
};

/// As large as a flow object, counting as a timer does, and no more. Two classes, so that the calls stay virtual.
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

/// A coroutine with nothing around it.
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
    std::printf("a frame over %d routines that wait on as many timers: %.1f us, %.2f times a bare loop (%.1f us), %zu allocations\n", Many,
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
    std::printf("a routine that goes on every frame: %.1f ns, %.2f times a bare resume (%.1f ns), %.1f ns more\n", step.Ours / Many * 1e9,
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
