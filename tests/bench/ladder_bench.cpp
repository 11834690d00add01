// module: host
// Measures a league's leaderboard with its fifty rows: the longest frame while it is created and while it scrolls, and its draw calls. Fails above 33
// ms or 60 draw calls, because a phone would stutter. Measures processor time, so that other programs don't count.
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/device.h"
#include "engine/core/files.h"
#include "engine/core/input.h"
#include "engine/core/settings.h"
#include "engine/render/painter.h"
#include "engine/scene/scenes.h"
#include "host/open_screen.h"
#include "host/start.h"
#include "tests/bench/seconds.h"
#include <algorithm>
#include <cstdio>
#include <filesystem>

using namespace Engine;

static double millisecondsOfFrame() {
    const double start = threadSeconds();
    App::Step(1 / 60.f);
    return (threadSeconds() - start) * 1000;
}

int main() {
    constexpr double LongestFrame = 33;
    constexpr int MostDraws = 60;
    const auto folder = std::filesystem::temp_directory_path() / "ladder_bench";
    std::filesystem::create_directories(folder);
    Files::SetDataFolder(folder.string());
    Display().Size = {1600, 720};
    Clock::Set(Host::UsualStart(), TimeSpan::FromMinutes(330));
    Config::Set("debug.DisableTutorial", "true");
    Render::Use(Render::NewPainter("bench", Display().Size, true));
    Host::StartServices();
    Host::StartGame();
    const auto opening = Host::OpenScreen("SocialLeaderboard");
    while (!opening->IsDeleted()) App::Step(1 / 60.f);

    const auto rows = [] { return Scenes::Find("SocialLeaderboardScreen").Child("LeagueLayout/ActivePanel/LadderLayout/Content").Children().size(); };
    double building = 0, scrolling = 0;
    for (int frame = 0; frame < 240; ++frame) building = std::max(building, millisecondsOfFrame());
    int draws = 0;
    for (int pull = 0; pull < 12; ++pull) { // scrolls up and down, and counts the draw calls after each step
        const float from = pull % 4 < 2 ? 500.f : 200.f, to = 700 - from;
        for (int frame = 0; frame <= 12; ++frame) {
            const Vector2 at{900, from + (to - from) * static_cast<float>(frame) / 12};
            Input::TouchAt(at, frame == 0 ? TouchPhase::Began : frame == 12 ? TouchPhase::Ended : TouchPhase::Moved);
            scrolling = std::max(scrolling, millisecondsOfFrame());
        }
        Render::Current()->Capture();
        draws = std::max(draws, Render::Current()->Painted().CanvasDraws);
    }
    std::printf("leaderboard with %zu rows: the longest frame takes %.1f ms while it is created and %.1f ms while it scrolls, %d draw calls\n",
                rows(), building, scrolling, draws);
    Host::EndGame();
    Render::Use(nullptr);
    std::filesystem::remove_all(folder);
    const bool isLight = std::max(building, scrolling) <= LongestFrame && draws <= MostDraws;
    if (!isLight) std::printf("FAILED: at most %.0f ms and %d draw calls are allowed\n", LongestFrame, MostDraws);
    return isLight ? 0 : 1;
}
