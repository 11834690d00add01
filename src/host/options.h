#pragma once
#include "engine/core/date_time.h"
#include "engine/core/maths.h"
#include <optional>
#include <string>
#include <vector>

namespace Host {

/// True if frames of this size in pixels can be drawn.
inline bool CanDraw(double width, double height) { return width >= 16 && height >= 16 && width <= 8192 && height <= 8192; }

/// The options of the command line.
struct Options {
    bool WantsHelp = false;
    bool IsHeadless = false;
    bool WritesLog = false;
    std::optional<double> Seconds; // game time after which the program ends
    std::string Picture, Sound;
    double Every = 0, From = 0;
    Engine::Vector2 Size{1280, 720};
    std::string Language;
    std::string Data;
    std::string Show, Open;
    std::string Do;
    std::optional<double> Robot; // by how many milliseconds the robot's taps vary
    bool PlaysEvent = false, DoesChores = false;
    int Seed = 1;
    int Frames = 0; // frames per second; 0: the display's rate, or 60 without a window
    int Matches = 0; // number of matches that the robot plays; 0: no limit
    int Stadium = 0; // stadium at which the robot begins; 0: the one that the game suggests
    std::optional<Engine::DateTime> Clock;
    std::vector<std::pair<std::string, std::string>> Settings;
    bool IsPartner = false, IsStoreBuild = false;

    bool SkipsTutorial() const { return !Open.empty() || !Show.empty() || Stadium > 0; }
    /// True: the run uses a new player, who is deleted afterwards. False: the run uses the saves in `Data`, or the user's own saves.
    bool CreatesPlayer() const { return Data.empty() && SkipsTutorial(); }

    /// Throws one exception that lists all errors in the command line.
    static Options Read(const std::vector<std::string>& words);
    static std::string Help();
};

}
