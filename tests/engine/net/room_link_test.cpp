#include "engine/core/app.h"
#include "engine/net/room_link.h"
#include <gtest/gtest.h>
#include <thread>

using namespace Engine;

TEST(RoomLink, MayBeForgottenBeforeItHasFailed) {
    RoomLink::To("127.0.0.1:1"); // where nobody is
    for (int i = 0; i < 100; ++i) {
        App::Step(0.01f);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}
