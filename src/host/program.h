#pragma once
#include "engine/core/event.h"
#include "host/options.h"
#include "host/robot.h"
#include "host/touch_script.h"
#include "tech/flow/flow.h"
#include <filesystem>

namespace Host {

/// A run of the program: starts the game with the given options, executes its frames until the end, and closes everything.
///
/// With a window, the game runs in real time. Without a window, all frames have the same length on the game's clock and run as fast as possible, so
/// the same options give the same images. Exception: `App::KeepRealTime`, for example while a request is sent over the network.
class Program {
public:
    explicit Program(Options options);
    ~Program();
    /// Returns the exit code. 1: a command of the touch script has failed.
    int Run();

private:
    void chooseDataFolder();
    void openPainter();
    void setTime() const;
    void open();
    void close();
    void keepLanguage();
    bool hasReached(double time) const;
    void ended(float seconds);
    double secondsToEnd() const;
    void step();
    void waitForScreen();
    void report() const;

    Options _options;
    const float _frame; // length of a frame without a window, in seconds
    bool _hasWindow = false;
    TouchScript _touches;
    std::optional<Robot> _robot;
    std::vector<std::int16_t> _heard; // the recorded sound, for `--sound`
    double _now = 0; // seconds of game time
    double _nextPicture; // time of the next image written by `--every`
    double _frameStart = 0;
    double _secondsToFirstFrame = 0;
    long _megabytesAtFirstFrame = 0;
    Engine::Ref<void> _hook;
    Engine::Ref<Tech::Coroutine> _opening;
    std::filesystem::path _ownFolder; // temporary data folder, deleted after the run; empty: the run uses a permanent folder
    Engine::Ref<void> _lock;          // locks the data folder
};

}
