#pragma once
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
    bool IsOver() const { return _next == _steps.size(); }
    double LastTime() const { return _steps.empty() ? 0 : _steps.back().Time; }
    bool WritesPictures() const;

private:
    struct Step {
        double Time = 0;
        std::string What, Path, Text;
        float X = 0, Y = 0;
        int Line = 0;
    };
    static bool read(Step& step, const std::string& rest);
    bool take(const Step& step) const;

    std::string _file;
    std::vector<Step> _steps; // sorted by time
    std::size_t _next = 0;
};

}
