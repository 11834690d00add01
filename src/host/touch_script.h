#pragma once
#include "engine/core/maths.h"
#include <map>
#include <string>
#include <vector>

namespace Host {

/// Simulates touches at given times, from a file with lines such as
///
///     # seconds of game time, command, widget
///     1.5 press PlayButton
///     2   drag List 0 -300
///     2.5 finger 1 480 320      puts finger 1 down at this pixel, or moves it there
///     2.6 lift 1
///     3   type NameInput Anita
///     4   back
///     4.2 away          leaves the app for a moment
///     4.5 f1            opens or closes the developer menu
///     5   read          prints the texts of all active objects
///     6   picture menu.png
///     7   contrast      prints the texts with a low contrast
///     8   size 960 640      changes the screen's size
///     8.5 set script.web_service down     changes a setting
///     9   stray 2000        2000 random touches, mostly of buttons
class TouchScript {
public:
    TouchScript() = default;
    /// Throws one error that lists all invalid lines.
    TouchScript(const std::string& text, const std::string& fileName);

    /// Executes the commands that are due. If a command fails, returns false and prints the reason to standard error.
    bool Do(double now);
    double LastTime() const { return _steps.empty() ? 0 : _steps.back().Time; }
    bool WritesPictures() const;

private:
    struct Command;
    struct Step {
        double Time = 0;
        int Line = 0;
        const Command* What = nullptr;
        std::string Name, Text;
        int Number = 0;
        Engine::Vector2 Place;
    };
    static const Command* find(std::string_view name);
    static bool read(Step& step, std::string arguments);

    std::string _file;
    std::vector<Step> _steps; // sorted by time
    std::size_t _next = 0;
    std::map<int, Engine::Vector2> _down; // the fingers that touch the screen, with their positions
};

}
