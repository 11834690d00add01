#pragma once
// The running program: frames, pause and resume, and results from other threads.
//
// Order of a frame: posted work, including resume, focus and link events; replies of services; touches and keys; physics in fixed steps; components
// in order of creation, the main component (see `Component::IsMain`) last; late updates; layout; drawing and presenting; coroutines that wait for the
// end of the frame; release of destroyed objects. Modules add work to a phase with `During`.
// `Guard` catches exceptions of callbacks and writes them to the console; the next callback and the next frame still run.
#include "engine/core/event.h"
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

namespace Engine {

enum class Phase { Answers, Input, Physics, Components, Late, Arrange, Draw, Show, End, Free };

namespace App {

/// Runs `work` at the start of the next frame, in the order posted. Can be called from any thread.
void Post(std::function<void()> work);

/// Length of the current frame in seconds. Excludes time in the background; a measured frame counts at most 0.2 s.
float FrameSeconds();
/// Length of a physics step.
inline constexpr float FixedSeconds = 0.02f;

/// Runs one frame of the given length. Called by the host and by tests.
void Step(float seconds);
/// While the returned object exists, a run without a window is no faster than real time. Needed by code that waits for data from sockets.
[[nodiscard]] Ref<void> KeepRealTime();
bool KeepsRealTime();
/// Runs one frame whose length is the time since the last frame. For runs in real time.
void StepMeasured();
/// Like `StepMeasured`, but the caller has measured the seconds since the last frame.
void StepFor(double seconds);
/// Measured frames longer than 0.2 s count as 0.2 s. Returns the sum of the seconds left out since the start. Clocks that add up the lengths of
/// frames are late by this much.
double MissedSeconds();
std::uint64_t FrameNumber();
/// Runs `work` in this phase of each frame until the returned object is released. The argument is the frame's length in seconds.
[[nodiscard]] Ref<void> During(Phase phase, std::function<void(float)> work);
/// Writes the exception currently being handled to the console.
void WriteCaught();
/// Runs a callback. If it throws, the exception is written to the console, and the result is false.
template <class F> bool Guard(F&& callback) {
    try {
        callback();
        return true;
    } catch (...) {
        WriteCaught();
    }
    return false;
}

/// The setting "app.version" in `config/`: three numbers, such as "1.2.10".
const std::string& Version();
void SetVersion(std::string version); // for tests
void Quit();
bool IsQuitting();
/// The frame rate that the game has requested, in frames per second; 0: none yet.
void SetFrameRate(int framesPerSecond);
int FrameRate();
void SetKeepAwake(bool on);

/// Opens a web page, the app store (`market://`) or another app. On a desktop, only web pages and the game's other edition can be opened.
void OpenUrl(const std::string& url);
void SetClipboard(const std::string& text);
bool IsInstalled(const std::string& appId);
/// The link that started the app, if any. Links opened later arrive through `LinkOpened`.
const std::optional<std::string>& LaunchLink();
extern Event<const std::string&> LinkOpened;
/// All addresses passed to `OpenUrl`, newest last. For tests.
const std::vector<std::string>& OpenedUrls();
const std::string& Clipboard();

/// Functions of the operating system. The host sets the functions that it supports; unset functions do nothing.
struct SystemCalls {
    std::function<void(const std::string& url)> OpenUrl;
    std::function<void(const std::string& text)> SetClipboard;
    std::function<bool(const std::string& appId)> IsInstalled;
    std::function<void(bool on)> SetKeepAwake;
};
void Use(SystemCalls calls);

/// The folder that contains `content/` and `config/`: the environment variable WENDROCK_HOME, if it is set. Otherwise, searches the program's folder
/// and its parents, then the working directory and its parents.
const std::string& HomeFolder();

/// The system suspends the app only after all listeners of `Paused(true)` have returned. No frame runs while the app is paused. `Quitting` is raised
/// by `Quit`.
extern Event<bool> Paused;
extern Event<bool> Focused;
extern Event<> Quitting;
/// `Pause(true)` raises its event immediately. The other calls raise their events at the start of the next frame. Before the first frame, `OpenLink`
/// sets `LaunchLink` instead.
void Pause(bool on);
void Focus(bool on);
void OpenLink(const std::string& link);

/// Resets the state of the app between tests. Work added with `During` remains.
void Reset();

}

/// The two settings that distinguish the editions of the game: "edition.store_build" and "edition.partner" in `config/`. The same program can run as
/// any edition.
namespace Edition {
bool IsStoreBuild();
bool IsPartner();
void Set(bool storeBuild, bool partner);
}

}
