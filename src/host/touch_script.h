#pragma once
#include <string>
#include <vector>

namespace Host {

/// Touches at set times, from a file with lines such as
///
///     # seconds, what, and on which widget
///     1.5 press PlayButton
///     2   drag List 0 -300
///     2.5 finger 1 480 320      puts one down on that pixel, or moves it there
///     2.6 lift 1
///     3   type NameInput Anita
///     4   back
///     4.2 away          leaves the app for a moment
///     4.5 f1            the developers' menu
///     5   read
///     6   picture menu.png
///     7   contrast
///     8   size 960 640      of the screen, from the next frame on
///     8.5 set script.web_service down     a setting, for whatever asks for it from then on
///     9   stray 2000        presses so many things that can be pressed, wherever that leads
class TouchScript {
public:
    TouchScript() = default;
    /// Throws with all faults in one go.
    TouchScript(const std::string& text, const std::string& fileName);

    /// Does what is due. False when a widget could not be reached; the reason is on the error output.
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
    std::vector<Step> _steps; // by time
    std::size_t _next = 0;
};

}
