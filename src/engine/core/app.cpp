#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/console.h"
#include <mutex>

namespace Engine {

namespace {

struct Hook {
    Phase When;
    std::function<void(float)> Work;
};

struct State {
    float FrameSeconds = 0;
    std::uint64_t Frame = 0;
    std::vector<std::weak_ptr<Hook>> Hooks;
    std::string Version = "1.2.10";
    bool Quitting = false, Paused = false;
    int FrameRate = 0;
    std::optional<std::string> LaunchLink;
    std::vector<std::string> OpenedUrls;
};
State state;

std::mutex postedLock;
std::vector<std::function<void()>> posted;

bool storeBuild = false, partner = false;

void runPosted() {
    std::vector<std::function<void()>> work;
    {
        const std::lock_guard hold(postedLock);
        work.swap(posted);
    }
    for (auto& one : work) {
        App::Guard(one);
        one = nullptr; // what it held goes now, in order
    }
}

void run(Phase phase) {
    bool gone = false;
    for (std::size_t i = 0, end = state.Hooks.size(); i < end; ++i) {
        const auto hook = state.Hooks[i].lock();
        if (!hook) {
            gone = true;
        } else if (hook->When == phase) {
            try {
                hook->Work(state.FrameSeconds);
            } catch (const std::exception& error) {
                Console::Write(error);
            }
        }
    }
    if (gone) std::erase_if(state.Hooks, [](const auto& hook) { return hook.expired(); });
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
    for (const Phase phase : {Phase::Answers, Phase::Input, Phase::Physics, Phase::Components, Phase::Late, Phase::Arrange, Phase::Draw,
                              Phase::End, Phase::Free})
        run(phase);
}

Ref<void> During(Phase phase, std::function<void(float)> work) {
    auto hook = std::make_shared<Hook>(Hook{phase, std::move(work)});
    state.Hooks.push_back(hook);
    return hook;
}

bool Guard(const std::function<void()>& callback) {
    try {
        callback();
        return true;
    } catch (const std::exception& error) {
        Console::Write(error);
    } catch (...) {
        Console::Write(LogKind::Exception, "Something that is no error was thrown");
    }
    return false;
}

const std::string& Version() { return state.Version; }
void SetVersion(std::string version) { state.Version = std::move(version); }
void Quit() {
    if (std::exchange(state.Quitting, true)) return;
    Guard([] { Quitting.Raise(); });
}
bool IsQuitting() { return state.Quitting; }
void SetFrameRate(int framesPerSecond) { state.FrameRate = framesPerSecond; }
int FrameRate() { return state.FrameRate; }
void SetKeepAwake(bool) {}

void OpenUrl(const std::string& url) { state.OpenedUrls.push_back(url); }
void SetClipboard(const std::string&) {}
bool IsInstalled(const std::string&) { return false; }
const std::optional<std::string>& LaunchLink() { return state.LaunchLink; }
const std::vector<std::string>& OpenedUrls() { return state.OpenedUrls; }

void Pause(bool on) {
    if (state.Paused == on) return;
    // Going: told at once, before the system stops us. Coming back: with the next frame.
    if (on) {
        Guard([] { Paused.Raise(true); });
        state.Paused = true;
    } else {
        state.Paused = false;
        Post([] { Paused.Raise(false); });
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
    runPosted();
    auto hooks = std::move(state.Hooks); // rooms hook in once for the whole process
    state = {};
    state.Hooks = std::move(hooks);
    for (auto* event : std::initializer_list<EventBase*>{&LinkOpened, &Paused, &Focused, &Quitting, &Console::Written}) event->Clear();
    Clock::UseSystem();
}

}

namespace Edition {
bool IsStoreBuild() { return storeBuild; }
bool IsPartner() { return partner; }
void Set(bool store, bool partnerEdition) {
    storeBuild = store;
    partner = partnerEdition;
}
}

}
