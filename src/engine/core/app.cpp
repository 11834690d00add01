#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/console.h"
#include "engine/core/input.h"
#include "engine/core/settings.h"
#include <filesystem>
#include <map>
#include <mutex>

namespace Engine {

namespace {

using Hook = std::function<void(float)>;

struct State {
    float FrameSeconds = 0;
    std::uint64_t Frame = 0;
    std::map<Phase, std::vector<std::weak_ptr<Hook>>> Hooks;
    std::string Version;
    bool Quitting = false, Paused = false;
    bool RaisedPaused = false; // the argument of the last `Paused.Raise`; differs from `Paused` between the end of a pause and the next frame
    int FrameRate = 0;
    std::optional<double> LastMeasured;
    double Missed = 0;
    std::optional<std::string> LaunchLink;
    std::vector<std::string> OpenedUrls;
    std::string Clipboard;
    std::weak_ptr<void> RealTime;
    std::optional<bool> IsStoreBuild, IsPartner; // settings of the edition; nullopt: not read yet
};
State state;

// `Reset` keeps these two.
App::SystemCalls systemCalls;
std::string homeFolder;

/// In seconds. A longer frame counts as 0.2 s, so that the game doesn't jump after a slow frame. The first frame is slow, because it compiles
/// shaders.
constexpr double LongestMeasuredFrame = 0.2;

std::mutex postedLock;
std::vector<std::function<void()>> posted;

bool isOn(const std::string& key) { return Config::Get(key) == "yes"; }

std::string findHome() {
    if (const char* named = std::getenv("WENDROCK_HOME"); named && *named) return named;
    std::error_code none;
    for (const auto& start : {std::filesystem::read_symlink("/proc/self/exe", none).parent_path(), std::filesystem::current_path(none)})
        for (auto folder = start; !folder.empty(); folder = folder.parent_path()) {
            if (std::filesystem::is_directory(folder / "content", none) && std::filesystem::is_directory(folder / "config", none))
                return folder.string();
            if (folder == folder.parent_path()) break;
        }
    return ".";
}

void runPosted() {
    std::vector<std::function<void()>> work;
    {
        const std::lock_guard hold(postedLock);
        work.swap(posted);
    }
    for (auto& one : work) {
        App::Guard(one);
        one = nullptr; // destroys the captures of this function before the next function runs
    }
}

void run(Phase phase) {
    auto& hooks = state.Hooks[phase];
    std::erase_if(hooks, [](const auto& hook) { return hook.expired(); });
    for (std::size_t i = 0, end = hooks.size(); i < end; ++i) // not an iterator, because a hook can call `During`
        if (const auto hook = hooks[i].lock()) App::Guard([&hook] { (*hook)(state.FrameSeconds); });
}

}

namespace App {

Event<const std::string&> LinkOpened;
Event<bool> Paused;
Event<bool> Focused;
Event<> Quitting;

void Post(std::function<void()> work) {
    const std::lock_guard hold(postedLock);
    posted.push_back(std::move(work));
}

float FrameSeconds() { return state.FrameSeconds; }
std::uint64_t FrameNumber() { return state.Frame; }

void Step(float seconds) {
    if (state.Paused) return;
    state.FrameSeconds = seconds;
    ++state.Frame;
    Clock::Advance(seconds);
    runPosted();
    run(Phase::Answers);
    Input::BeginFrame();
    for (const Phase phase : {Phase::Input, Phase::Physics, Phase::Components, Phase::Late, Phase::Arrange, Phase::Draw, Phase::Show,
                              Phase::End, Phase::Free})
        run(phase);
}

Ref<void> KeepRealTime() {
    auto held = state.RealTime.lock();
    if (!held) state.RealTime = held = std::make_shared<char>();
    return held;
}
bool KeepsRealTime() { return !state.RealTime.expired(); }

void StepMeasured() {
    const double now = Clock::Uptime(), last = state.LastMeasured.value_or(now);
    state.LastMeasured = now;
    StepFor(now - last);
}
void StepFor(double seconds) {
    const double counted = std::min(seconds, LongestMeasuredFrame);
    if (!state.Paused) state.Missed += seconds - counted;
    Step(static_cast<float>(counted));
}
double MissedSeconds() { return state.Missed; }

Ref<void> During(Phase phase, std::function<void(float)> work) {
    auto hook = std::make_shared<Hook>(std::move(work));
    state.Hooks[phase].push_back(hook);
    return hook;
}

void WriteCaught() {
    try {
        throw;
    } catch (const std::exception& error) {
        Console::Write(error);
    } catch (...) {
        Console::Write(LogKind::Exception, "Something that is no error was thrown");
    }
}

const std::string& Version() {
    if (state.Version.empty()) state.Version = Config::Get("app.version");
    return state.Version;
}
void SetVersion(std::string version) { state.Version = std::move(version); }
void Quit() {
    if (std::exchange(state.Quitting, true)) return;
    Guard([] { Quitting.Raise(); });
}
bool IsQuitting() { return state.Quitting; }
void SetFrameRate(int framesPerSecond) { state.FrameRate = framesPerSecond; }
int FrameRate() { return state.FrameRate; }
void SetKeepAwake(bool on) {
    if (systemCalls.SetKeepAwake) systemCalls.SetKeepAwake(on);
}

void OpenUrl(const std::string& url) {
    state.OpenedUrls.push_back(url);
    if (systemCalls.OpenUrl) systemCalls.OpenUrl(url);
}
void SetClipboard(const std::string& text) {
    state.Clipboard = text;
    if (systemCalls.SetClipboard) systemCalls.SetClipboard(text);
}
bool IsInstalled(const std::string& appId) { return systemCalls.IsInstalled && systemCalls.IsInstalled(appId); }
const std::optional<std::string>& LaunchLink() { return state.LaunchLink; }
const std::vector<std::string>& OpenedUrls() { return state.OpenedUrls; }
const std::string& Clipboard() { return state.Clipboard; }
void Use(SystemCalls calls) { systemCalls = std::move(calls); }

const std::string& HomeFolder() {
    if (homeFolder.empty()) homeFolder = findHome();
    return homeFolder;
}

void Pause(bool on) {
    if (state.Paused == on) return;
    // The beginning of a pause is raised immediately, before the system suspends the app. The end is raised in the next frame.
    if (on) {
        if (!std::exchange(state.RaisedPaused, true)) Guard([] { Paused.Raise(true); });
        state.Paused = true;
    } else {
        state.Paused = false;
        state.LastMeasured.reset(); // so that the next frame doesn't include the time in the background
        Post([] {
            if (!state.Paused && std::exchange(state.RaisedPaused, false)) Paused.Raise(false);
        });
    }
}

void Focus(bool on) {
    Post([on] { Focused.Raise(on); });
}

void OpenLink(const std::string& link) {
    if (state.Frame == 0)
        state.LaunchLink = link;
    else
        Post([link] { LinkOpened.Raise(link); });
}

void Reset() {
    runPosted(); // otherwise, this work would run in the next test
    auto hooks = std::move(state.Hooks); // some modules, such as `Stage`, call `During` only once per process
    state = {};
    state.Hooks = std::move(hooks);
    Input::Reset();
    Clock::UseSystem();
}

}

namespace Edition {
bool IsStoreBuild() {
    if (!state.IsStoreBuild) state.IsStoreBuild = isOn("edition.store_build");
    return *state.IsStoreBuild;
}
bool IsPartner() {
    if (!state.IsPartner) state.IsPartner = isOn("edition.partner");
    return *state.IsPartner;
}
void Set(bool storeBuild, bool partner) {
    state.IsStoreBuild = storeBuild;
    state.IsPartner = partner;
}
}

}
