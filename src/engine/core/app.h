#pragma once
// The running program: its frames, its life in the system, and the way in for answers from elsewhere.
//
// One frame: posted answers, then pause, focus and link notices; touches and keys; physics in fixed steps; components in order of
// creation, the main one last; late steps; layout; drawing, and showing what was drawn; routines that wait for the end of the frame.
// Rooms hook their work into a phase with `During`. An error that leaves a callback is caught at `Guard` and written to the console;
// the next callback and the next frame run.
#include "engine/core/event.h"
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

namespace Engine {

enum class Phase { Answers, Input, Physics, Components, Late, Arrange, Draw, Show, End, Free };

namespace App {

/// From any thread: runs `work` at the start of the next frame, in the order posted.
void Post(std::function<void()> work);

/// Length of this frame, the same all through it. Holds none of the time in the background, and at most 0.2 s when measured.
float FrameSeconds();
/// The physics step.
inline constexpr float FixedSeconds = 0.02f;

/// Runs one frame of the given length. The host calls it, and tests.
void Step(float seconds);
/// While held, a run without a window goes no faster than real time: for what talks over a socket.
[[nodiscard]] Ref<void> KeepRealTime();
bool KeepsRealTime();
/// Runs one frame as long as has passed since the last one: for runs that keep real time.
void StepMeasured();
/// The same by somebody else's clock.
void StepFor(double seconds);
/// Since the start: what measured frames lasted beyond 0.2 s. The device stood still, and all that counts frames is late by so much.
double MissedSeconds();
std::uint64_t FrameNumber();
/// Work of a room in each frame; `work` gets the frame's seconds. Lives until the returned hold goes.
[[nodiscard]] Ref<void> During(Phase phase, std::function<void(float)> work);
/// Writes the exception that is being handled to the console.
void WriteCaught();
/// Runs a callback of the game. What it throws is written to the console as an exception and ends only this callback.
template <class F> bool Guard(F&& callback) {
    try {
        callback();
        return true;
    } catch (...) {
        WriteCaught();
    }
    return false;
}

/// Three numbers, such as "1.2.10"; a setting of the build.
const std::string& Version();
void SetVersion(std::string version); // for tests
void Quit();
bool IsQuitting();
/// Frames a second that the game asks for; 0 before it asked.
void SetFrameRate(int framesPerSecond);
int FrameRate();
void SetKeepAwake(bool on);

/// Also `market://` and the game's own schemes.
void OpenUrl(const std::string& url);
void SetClipboard(const std::string& text);
/// Answers at once.
bool IsInstalled(const std::string& appId);
/// The link that started the app, if one did. Links to the running app come through `LinkOpened`.
const std::optional<std::string>& LaunchLink();
extern Event<const std::string&> LinkOpened;
/// Addresses that were opened, newest last: there is no browser to look at in a test.
const std::vector<std::string>& OpenedUrls();
const std::string& Clipboard();

/// What only the system can do. The host fills in what it has; the rest does nothing.
struct SystemCalls {
    std::function<void(const std::string& url)> OpenUrl;
    std::function<void(const std::string& text)> SetClipboard;
    std::function<bool(const std::string& appId)> IsInstalled;
    std::function<void(bool on)> SetKeepAwake;
};
void Use(SystemCalls calls);

/// The folder that holds `content/` and `config/`: the one named by the environment variable WENDROCK_HOME, else the first that has
/// both, upwards from the program and then from the working directory.
const std::string& HomeFolder();

/// Notices of the system. `Paused(true)` ends before the app is suspended; no frame runs while paused.
extern Event<bool> Paused;
extern Event<bool> Focused;
extern Event<> Quitting;
/// The host and tests bring these about; told at the start of the next frame, a pause at once.
void Pause(bool on);
void Focus(bool on);
void OpenLink(const std::string& link);

/// Forgets everything a run left here; each test starts so.
void Reset();

}

/// The two switches that choose between builds; settings here ("edition.store_build" and "edition.partner" in `config/`), so that
/// every run can be either.
namespace Edition {
bool IsStoreBuild();
bool IsPartner();
void Set(bool storeBuild, bool partner);
}

}
