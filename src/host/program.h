#pragma once
#include "engine/core/event.h"
#include "host/options.h"
#include "host/robot.h"
#include "host/touch_script.h"
#include "tech/flow/flow.h"
#include <filesystem>

namespace Host {

/// One run: opens what the options ask for, steps frames until it is over, and lets go of everything.
///
/// With a window, frames are as long as they take. Without one they are all of the same length and come as fast as they can, and the clock
/// goes with them, so that the same options give the same pictures.
class Program {
public:
    explicit Program(Options options);
    ~Program();
    /// The exit code: 1 when a touch could not be made.
    int Run();

private:
    enum class Drawing { None, Hidden, Window };
    void chooseDataFolder();
    void openPainter();
    void setTime() const;
    void open();
    void close();
    void keepLanguage();
    void ended(float seconds);
    double secondsToEnd() const;
    void step();
    void waitForScreen();
    void report() const;

    Options _options;
    const float _frame; // seconds, of a run without a window
    Drawing _drawing = Drawing::None;
    TouchScript _touches;
    std::optional<Robot> _robot;
    std::vector<std::int16_t> _heard; // when the run's sound is asked for
    double _now = 0, _nextPicture = 0; // seconds of game time
    double _frameStart = 0;
    double _secondsToFirstFrame = 0;
    long _megabytesAtFirstFrame = 0;
    Engine::Ref<void> _hook;
    Engine::Ref<Tech::Coroutine> _opening;
    std::filesystem::path _ownFolder; // of this run only
    Engine::Ref<void> _lock;          // on the data folder
};

}
