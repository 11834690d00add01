#pragma once
#include "engine/core/date_time.h"
#include "engine/core/maths.h"
#include <optional>
#include <string>
#include <vector>

namespace Host {

/// What the command line asks for.
struct Options {
    bool WantsHelp = false;
    bool IsHeadless = false;
    bool WritesLog = false;
    std::optional<double> Seconds; // of game time, then the program ends
    std::string Picture, Sound;
    double Every = 0, From = 0;
    Engine::Vector2 Size{1280, 720};
    std::string Language;
    std::string Data;
    std::string Show, Open;
    std::string Do;
    std::optional<double> Robot; // milliseconds
    bool PlaysEvent = false, DoesChores = false;
    int Seed = 1;
    int Frames = 0; // a second; 0: as many as the display shows, and 60 without one
    int Matches = 0; // 0: as many as there is time for
    int Stadium = 0; // 0: as far as the player has come
    std::optional<Engine::DateTime> Clock;
    std::vector<std::pair<std::string, std::string>> Settings;
    bool IsPartner = false, IsStoreBuild = false;

    /// Throws with a text for the player, all faults in one go.
    static Options Read(const std::vector<std::string>& words);
    static std::string Help();
};

}
