#include "engine/core/event.h"
#include <gtest/gtest.h>

using namespace Engine;

TEST(EventTest, AHandlerMayEndTheEventThatCallsIt) {
    struct Ear : Listener {
        using Listener::On;
    } ear;
    auto event = std::make_unique<Event<>>();
    int heard = 0;
    ear.On(*event, [&] { event.reset(); });
    ear.On(*event, [&] { ++heard; });
    Ear().On(*event, [&] { heard += 100; }); // has gone already
    event->Raise();
    EXPECT_EQ(heard, 1);
}
