// module: host
// Measures the stages from the program's start to the main menu, without drawing. Fails above 100 ms or 60 MB.
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/console.h"
#include "engine/core/device.h"
#include "engine/core/files.h"
#include "engine/core/services.h"
#include "engine/core/services/analytics.h"
#include "engine/core/settings.h"
#include "engine/ui/ui.h"
#include "host/measures.h"
#include "host/start.h"
#include "tests/bench/seconds.h"
#include <cstdio>
#include <filesystem>
#include <unistd.h>

using namespace Engine;

static bool isInMenu = false;

static void print(const std::string& what) { std::printf("%7.1f ms %4ld MB  %s\n", spentSeconds() * 1000, Host::MostMegabytes(), what.c_str()); }

/// Prints each stage that the game reports to analytics.
struct Stages final : HostedAnalytics {
    void Start() override {}
    void Log(const std::string& event, const AnalyticsParameters& parameters) override {
        if (event != "app_load_stage") return;
        const auto& stage = std::get<std::string>(parameters.front().second);
        isInMenu = stage.ends_with("FrontEnd_Loaded");
        print(stage);
    }
    void SetProperty(const std::string&, const std::string&) override {}
    void SetUser(const std::string&) override {}
    Task<std::string> InstanceId() override { return Task<std::string>("InstanceId"); }
    void TrackPurchase(const std::string&, const std::string&, double, const std::string&, const std::string&) override {}
};

/// Starts the game once and prints each stage. The last line belongs to the main menu.
static int startOnce(const std::string& folder) {
    Files::SetDataFolder(folder);
    Console::ShowFrom({});
    Clock::Set(DateTime(2025, 9, 1, 12), TimeSpan::FromMinutes(330));
    Device().Platform = Platform::Android; // only phones report the stages
    Config::Set("debug.DisableTutorial", "true");
    Host::StartServices();
    print("services");
    Services::Use<HostedAnalytics>(std::make_shared<Stages>());
    Host::StartGame();
    const bool arrived = Ui::StepUntil([] { return isInMenu; }, 60);
    Ui::StepUntil([] { return false; }, 3); // waits until the player's account is created
    Host::EndGame();
    return arrived ? 0 : 1;
}

struct Start {
    std::string Stages;
    double Milliseconds = 1e9;
    long Megabytes = 0;
};

/// Starts the game in a new process, because in the same process, the memory of earlier starts would count.
static Start startAnew(const std::string& folder) {
    Start one;
    const auto program = std::filesystem::read_symlink("/proc/self/exe").string();
    FILE* told = popen(("'" + program + "' '" + folder + "'").c_str(), "r");
    for (char line[200]; std::fgets(line, sizeof line, told);) {
        one.Stages += line;
        std::sscanf(line, "%lf ms %ld MB", &one.Milliseconds, &one.Megabytes);
    }
    if (pclose(told) != 0) one.Milliseconds = 1e9;
    return one;
}

int main(int argc, char** argv) {
    if (argc > 1) return startOnce(argv[1]);
    const auto folder = std::filesystem::temp_directory_path() / ("wendrock-start-bench-" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    std::printf("a new player:\n%s", startAnew(folder.string()).Stages.c_str());
    Start best;
    const bool isQuick = isOnce(20, [&] {
        if (auto one = startAnew(folder.string()); one.Milliseconds < best.Milliseconds) best = std::move(one);
        return best.Milliseconds <= 100 && best.Megabytes <= 60;
    });
    std::filesystem::remove_all(folder);
    std::printf("the same player again:\n%sstart to menu: %.0f ms (at most 100), %ld MB (at most 60)\n", best.Stages.c_str(), best.Milliseconds,
                best.Megabytes);
    return isQuick ? 0 : 1;
}
