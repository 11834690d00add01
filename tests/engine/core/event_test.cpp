/*
 * Checks what an event guarantees when its handlers interfere with the call in progress: they
 * destroy the event, destroy a listener, remove a handler or throw. A listener registers handlers
 * with `On`, `Raise` calls them in the order of registration, and the destruction of the listener
 * ends its registrations.
 */
#include "engine/core/console.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

struct EventEar : Listener {
    using Listener::On;
};

TEST(EventTest, AHandlerCanDestroyTheEventThatCallsIt) {
    EventEar ear;
    auto event = std::make_unique<Event<>>();
    int heard = 0;
    // Destroys the event while its `Raise` is still running. The next handler must be called
    // nevertheless, so `Raise` can't depend on the memory of the event after a handler returns.
    ear.On(*event, [&] { event.reset(); });
    ear.On(*event, [&] { ++heard; });
    EventEar().On(*event, [&] { heard += 100; }); // this listener is already destroyed
    event->Raise();
    EXPECT_EQ(heard, 1);
}

TEST(EventTest, AnExceptionInOneHandlerDoesntStopTheOtherHandlers) {
    EventEar ear, log;
    Event<> event;
    int heard = 0, told = 0;
    // `Raise` rethrows the first exception and writes the later one to the console. Handlers of
    // the console that fail must not cause further console lines, or the reports would never end;
    // `told` stays 1 for that reason.
    log.On(Console::Written, [&] {
        ++told;
        throw std::runtime_error("the log's own");
    });
    log.On(Console::Written, [] { throw std::runtime_error("another"); });
    ear.On(event, [] { throw std::runtime_error("first"); });
    ear.On(event, [&] { ++heard; });
    ear.On(event, [] { throw std::runtime_error("second"); });
    ear.On(event, [&] { ++heard; });
    try {
        event.Raise();
        FAIL() << "`Raise` didn't rethrow the exception of a handler";
    } catch (const std::runtime_error& error) {
        EXPECT_STREQ(error.what(), "first");
    }
    EXPECT_EQ(heard, 2);
    EXPECT_EQ(told, 1) << "the exception of the second failed handler wasn't written to the console exactly once";
}

TEST(EventTest, AHandlerCanDestroyAnotherListenerWhichIsThenNotCalled) {
    Event<> event;
    EventEar first;
    auto second = std::make_unique<EventEar>();
    std::string told;
    first.On(event, [&] {
        told += "1";
        // Takes effect within the same `Raise`: the handler of `second` comes next in order, but
        // may refer to what was destroyed with its listener. In the second `Raise`, the pointer is
        // already null and `reset` does nothing.
        second.reset();
    });
    second->On(event, [&] { told += "2"; });
    event.Raise();
    event.Raise();
    EXPECT_EQ(told, "11");
}

TEST(EventTest, ARemovedHandlerIsCalledOnlyByARaiseInProgress) {
    Event<> event;
    EventEar ear;
    int heard = 0;
    Ref<Line> line;
    // Captures `line` by reference, because it is assigned only after this handler is registered.
    ear.On(event, [&] { event.Remove(line); });
    line = ear.On(event, [&] { ++heard; });
    event.Raise();
    // A handler removed during a `Raise` is still called once, unlike that of a destroyed
    // listener, since its listener still exists.
    EXPECT_EQ(heard, 1);
    event.Raise();
    EXPECT_EQ(heard, 1);
}

TEST(EventTest, AnEventLosesTheHandlersOfADestroyedListener) {
    Event<> event;
    auto ear = std::make_unique<EventEar>();
    ear->On(event, [] {});
    EXPECT_TRUE(event.HasListeners());
    ear.reset();
    EXPECT_FALSE(event.HasListeners());
}

}
