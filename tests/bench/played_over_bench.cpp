// module: host
// Measures how much faster than in real time the whole game plays an over without drawing: figures, physics, screens, the balls of both players and
// the stand-ins for services. A robot bats.
//     played_over_bench [MATCHES]
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/console.h"
#include "engine/core/files.h"
#include "engine/core/settings.h"
#include "host/robot.h"
#include "host/start.h"
#include "logic/core/globals.h"
#include "logic/game/client_game_runner.h"
#include "logic/screens/models/game_screen_model.h"
#include "tests/bench/seconds.h"
#include <cstdio>
#include <filesystem>
#include <unistd.h>

using namespace Engine;

namespace {

/// Measures each over and keeps the fastest, because other programs can slow some overs.
struct Overs : Listener {
    double Began = 0, SpentBefore = 0, Best = 0;
    std::weak_ptr<Logic::ClientGameRunner> Followed;

    void Follow() {
        const auto runner = Logic::Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameRunner;
        if (!runner || runner == Followed.lock()) return;
        Followed = runner;
        On(runner->OverStarted, [this] {
            Began = Clock::Uptime();
            SpentBefore = spentSeconds();
        });
        On(runner->OverFinished, [this] { Best = std::max(Best, (Clock::Uptime() - Began) / (spentSeconds() - SpentBefore)); });
    }
};

}

int main(int argc, char** argv) {
    const auto folder = std::filesystem::temp_directory_path() / ("wendrock-over-bench-" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    Files::SetDataFolder(folder.string());
    Console::ShowFrom({});
    Clock::Set(Host::UsualStart(), TimeSpan::FromMinutes(330));
    Config::Set("debug.DisableTutorial", "true");
    Host::StartServices();
    Host::StartGame();
    Overs overs;
    {
        Host::Robot robot(40, argc > 1 ? std::atoi(argv[1]) : 4);
        while (!robot.IsOver()) {
            robot.Step();
            App::Step(1 / 60.f);
            overs.Follow();
        }
    }
    Host::EndGame();
    std::filesystem::remove_all(folder);
    std::printf("the fastest over ran %.0f times as fast as in real time (at least 200)\n", overs.Best);
    return overs.Best >= 200 ? 0 : 1; // half the speed on slow processors
}
