#include "logic/game/ball/player_game_input.h"
#include "engine/core/device.h"
#include "engine/core/input.h"
#include "tests/logic/ear.h"
#include "tests/logic/player_fixture.h"

using namespace Logic;

TEST_F(PlayerTest, ATapIsReportedOnceInTheFrameInWhichTheTouchBegins) {
    const auto input = Tech::New<PlayerGameInput>();
    std::string taps;
    Ear ear;
    ear.On(input->HitBallLeft, [&taps] { taps += 'l'; });
    ear.On(input->HitBallRight, [&taps] { taps += 'r'; });
    const float middle = Engine::Display().Size.X / 2;
    const auto touch = [&](float x, int finger) {
        Engine::Input::TouchAt({x, 5}, Engine::TouchPhase::Began, finger);
        Engine::Input::BeginFrame();
        input->Update();
    };
    touch(middle - 1, 0); // the input isn't enabled yet
    input->SetEnabled(true);
    input->Update(); // still the frame in which the touch began
    touch(middle, 1);
    Engine::Input::BeginFrame();
    input->Update(); // both fingers still touch the screen
    EXPECT_EQ(taps, "lr");
    Engine::Input::Reset();
}
