#pragma once
#include <functional>
#include <map>
#include <string>

namespace Host {

/// A small scene for developers, started by `./play --show NAME` before the first frame.
///
/// Define it in the show's .cpp file:  static const Show widgets("widgets", "the widgets of all screens", [] { ... });
struct Show {
    /// `Tables`: the show needs only the game's tables, so the game isn't started. `InGame`: the game is started before the show.
    enum Needs { Tables, InGame };
    /// `about`: the description for `--help`; empty: not listed. `seconds`: default time of the image in a run that writes only one image.
    Show(const std::string& name, std::string about, std::function<void()> open, double seconds = 1, Needs needs = Tables);

    struct Entry {
        std::string About;
        std::function<void()> Open;
        double Seconds;
        Show::Needs Needs;
    };
    static std::map<std::string, Entry>& All();
    /// A name with a "/" is the path of a template, which is shown alone, with example texts.
    static bool Exists(const std::string& name) { return All().contains(name) || name.find('/') != std::string::npos; }
    static bool NeedsGame(const std::string& name) { return All().contains(name) && All()[name].Needs == InGame; }
    static void Start(const std::string& name);
    static double SecondsToPicture(const std::string& name) { return All().contains(name) ? All()[name].Seconds : 1; }
};

}
