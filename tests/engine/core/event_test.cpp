#include "engine/core/console.h"
#include <gtest/gtest.h>

using namespace Engine;

TEST(EventTest, AHandlerCanDestroyTheEventThatCallsIt) {
    struct Ear : Listener {
        using Listener::On;
    } ear;
    auto event = std::make_unique<Event<>>();
    int heard = 0;
    ear.On(*event, [&] { event.reset(); });
    ear.On(*event, [&] { ++heard; });
    Ear().On(*event, [&] { heard += 100; }); // this listener is already destroyed
    event->Raise();
    EXPECT_EQ(heard, 1);
}

TEST(EventTest, AnExceptionInOneHandlerDoesntStopTheOtherHandlers) {
    struct Ear : Listener {
        using Listener::On;
    } ear, log;
    Event<> event;
    int heard = 0, told = 0;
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
