// room: host
// From the program's begin to the main menu, without drawing: where the time goes.
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/console.h"
#include "engine/core/device.h"
#include "engine/core/files.h"
#include "engine/core/services.h"
#include "engine/core/services/analytics.h"
#include "engine/core/settings.h"
#include "engine/ui/ui.h"
#include "host/start.h"
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace Engine;

static auto start = std::chrono::steady_clock::now();
static bool isInMenu = false;

static double milliseconds() {
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}
static long megabytes() {
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss / 1024;
}
static void print(const std::string& what) { std::printf("%7.1f ms %4ld MB  %s\n", milliseconds(), megabytes(), what.c_str()); }

/// Hears of each stage of the start.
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

static bool startToMenu() {
    start = std::chrono::steady_clock::now();
    Host::StartServices();
    print("services");
    Services::Use<HostedAnalytics>(std::make_shared<Stages>());
    Host::StartGame();
    return Ui::StepUntil([] { return isInMenu; }, 60);
}

int main() {
    const auto folder = std::filesystem::temp_directory_path() / ("wendrock-start-bench-" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    Files::SetDataFolder(folder.string());
    Console::ShowFrom({});
    Clock::Set(DateTime(2025, 9, 1, 12), TimeSpan::FromMinutes(330));
    Device().Platform = Platform::Android; // only phones tell their stages
    Config::Set("debug.DisableTutorial", "true");
    std::printf("a new player:\n");
    std::fflush(stdout);
    if (fork() == 0) {
        const bool arrived = startToMenu();
        Ui::StepUntil([] { return false; }, 3); // until the account is made
        Host::EndGame();
        std::fflush(stdout);
        _exit(arrived ? 0 : 1);
    }
    int status = 0;
    wait(&status);
    std::printf("the same player again:\n");
    const bool arrived = startToMenu() && status == 0;
    const double taken = milliseconds();
    const long memory = megabytes();
    std::printf("start to menu: %.0f ms (at most 250), %ld MB (at most 50)%s\n", taken, memory, arrived ? "" : ", but it was not reached");
    Host::EndGame();
    std::filesystem::remove_all(folder);
    return arrived && taken <= 250 && memory <= 50 ? 0 : 1;
}
