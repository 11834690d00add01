#pragma once
#include <functional>
#include <map>
#include <string>

namespace Host {

/// Something small to look at: `./play --show NAME`. It fills the empty first scene before the first frame.
///
/// At the show's .cpp:  static const Show widgets("widgets", "what screens are made of", [] { ... });
struct Show {
    /// Some need only the frame step and the tables, others the whole game, which starts with them.
    enum Needs { Tables, InGame };
    /// Without `about` the list of shows passes it over. `seconds`: until there is something to see, for a run that only writes a picture.
    Show(const std::string& name, std::string about, std::function<void()> open, double seconds = 1, Needs needs = Tables);

    struct Entry {
        std::string About;
        std::function<void()> Open;
        double Seconds;
        Show::Needs Needs;
    };
    static std::map<std::string, Entry>& All();
    /// A name with a "/" in it is a template's: it is opened alone, with something written in its texts.
    static bool Exists(const std::string& name) { return All().contains(name) || name.find('/') != std::string::npos; }
    static bool NeedsGame(const std::string& name) { return All().contains(name) && All()[name].Needs == InGame; }
    static void Start(const std::string& name);
    static double SecondsToPicture(const std::string& name) { return All().contains(name) ? All()[name].Seconds : 1; }
};

}
