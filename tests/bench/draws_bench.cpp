// module: host
// Counts the draw calls of each screen and pop-up in each of its states, and of a match at each stadium. Fails above 60 draw calls in a menu, and
// above 100 draw calls or 160,000 triangles in a match. Also measures the time of a frame: fails if a match takes more than five times as long as the
// main menu, or if the main menu takes more than twice as long after a match.
//     draws_bench [PART OF A NAME]
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/console.h"
#include "engine/core/device.h"
#include "engine/core/files.h"
#include "engine/core/settings.h"
#include "engine/render/painter.h"
#include "engine/ui/ui.h"
#include "host/open_screen.h"
#include "host/robot.h"
#include "host/start.h"
#include "logic/core/navigation.h"
#include "logic/networking/packet_type.h"
#include "tests/bench/processes.h"
#include "tests/bench/seconds.h"
#include "view/core/content_system.h"
#include "view/game/stadium/stadium_references.h"
#include <algorithm>
#include <filesystem>
#include <span>
#include <string>

using namespace Engine;

namespace {

constexpr int MostInMenus = 60, MostInMatches = 100, MostTriangles = 160'000;
// The longest allowed time of a frame in a match, and in the main menu after a match, as a multiple of the main menu's before the match.
constexpr double TimesInMatch = 5, TimesAfterMatch = 2;
constexpr int Parts = 4; // processes per screen size; each opens only some screens, as a player does in one run
constexpr int MatchesAtOnce = 5; // processes that play matches at the same time
constexpr Vector2 Sizes[] = {{2400, 1080}, {1000, 750}};

/// Runs the whole game for a new player, on a phone with this screen size.
struct Game {
    Game(Vector2 size, const std::string& name)
        : Folder(std::filesystem::temp_directory_path() / ("wendrock-draws-" + name + "-" + std::to_string(getpid()))) {
        std::filesystem::create_directories(Folder);
        Files::SetDataFolder(Folder.string());
        Console::ShowFrom({});
        Clock::Set(Host::UsualStart(), TimeSpan::FromMinutes(330));
        Config::Set("debug.DisableTutorial", "true");
        Display().Size = size;
        Render::Use(Render::NewPainter("bench", size, true));
        Host::StartServices();
        Host::StartGame();
    }
    ~Game() {
        Host::EndGame();
        Render::Use(nullptr);
        std::filesystem::remove_all(Folder);
    }
    /// Runs and draws a frame. `Draws` of the result includes the canvases.
    static Painter::Work Painted() {
        App::Step(1 / 60.f);
        Render::Current()->Capture();
        auto work = Render::Current()->Painted();
        work.Draws += work.CanvasDraws;
        return work;
    }
    const std::filesystem::path Folder;
};

/// Returns false, and prints a line, if `count` is too high.
bool isWithin(const std::string& what, int count, const char* of, int most) {
    if (count > most) std::printf("%s: %d %s (at most %d)\n", what.c_str(), count, of, most);
    return count <= most;
}

/// Returns false if the screen can't be opened. Its measurements would be those of the previous screen.
bool open(const std::string& name) {
    const auto opened = Host::OpenScreen(name);
    const bool isOpen = Ui::StepUntil([&] { return opened->IsDeleted(); }, 60) && !opened->HasBrokenOff();
    if (!isOpen) std::printf("%s can't be opened\n", name.c_str());
    return isOpen;
}

bool screens(Vector2 size, int part, const std::string& wanted) {
    const Game game(size, std::to_string(static_cast<int>(size.X)) + "-" + std::to_string(part));
    bool isLight = true;
    int most = 0, count = 0;
    auto names = Host::ScreensToOpen();
    const auto showsStadium = [](const std::string& name) {
        constexpr const char* Screens[] = {"Gameplay", "GameRewards", "Intro", "Lobby", "OnBoardingGameplay"};
        return std::ranges::any_of(Screens, [&name](const char* screen) { return name.starts_with(screen); });
    };
    // these screens come last, so that their stadium can't affect the results of the menus
    std::ranges::stable_partition(names, [&](const auto& name) { return !showsStadium(name); });
    const auto all = static_cast<int>(names.size()), begin = all * part / Parts, end = all * (part + 1) / Parts;
    for (const auto& name : std::span(names).subspan(begin, end - begin)) {
        if (name.find(wanted) == name.npos) continue;
        if (!open(name)) {
            isLight = false;
            continue;
        }
        const int first = Game::Painted().Draws; // includes the transition from the previous screen
        Ui::StepUntil([] { return false; }, 1); // waits for the end of animations
        const int draws = std::max(first, Game::Painted().Draws);
        most = std::max(most, draws);
        ++count;
        isLight &= isWithin(name + " at " + std::to_string(static_cast<int>(size.X)) + " x " + std::to_string(static_cast<int>(size.Y)), draws,
                            "draw calls", showsStadium(name) ? MostInMatches : MostInMenus);
    }
    std::printf("%d screens at %.0f x %.0f: at most %d draw calls\n", count, static_cast<double>(size.X), static_cast<double>(size.Y), most);
    return isLight;
}

/// Plays a match and measures one frame per second.
bool match(int level) {
    const Game game(Sizes[0], "match" + std::to_string(level));
    const std::string name = "a match at stadium " + std::to_string(level);
    Painter::Work most, weak;
    Host::Robot robot(40, 1);
    robot.PlayAt(level);
    const auto isInMatch = [] { return Logic::CurrentSectionType() == Logic::SectionType::Game; };
    if (!Ui::StepUntil([&] { return isInMatch() || (robot.Step(), false); }, 600)) {
        std::printf("%s doesn't begin\n", name.c_str());
        return false;
    }
    for (int frame = 1; isInMatch(); ++frame) {
        robot.Step();
        App::Step(1 / 60.f);
        if (frame % 60 != 0 || !isInMatch()) continue;
        const auto now = Game::Painted();
        if (const auto& place = View::StadiumSceneReferences::Instance; place && now.Triangles > most.Triangles) {
            place->SetStadiumForQuality(Logic::DeviceCapabilityLevel::Low);
            weak = Game::Painted();
            place->SetStadiumForQuality(Logic::DeviceCapabilityLevel::High);
        }
        most = {std::max(most.Draws, now.Draws), std::max(most.Triangles, now.Triangles)};
    }
    std::printf("%s: at most %d draw calls and %d triangles; on a weak phone %d triangles in %d draw calls\n", name.c_str(), most.Draws,
                most.Triangles, weak.Triangles, weak.Draws);
    const bool hasFewDraws = isWithin(name, most.Draws, "draw calls", MostInMatches);
    return isWithin(name, most.Triangles, "triangles", MostTriangles) && hasFewDraws;
}

/// Measures the fastest of 600 frames, without the work of OpenGL, which a phone does in parallel.
bool frames() {
    const Game game(Sizes[0], "frames");
    bool areOpen = true;
    const auto quickest = [&areOpen](const char* screen) {
        areOpen &= open(screen);
        Ui::StepUntil([] { return false; }, 1); // waits until the screen is complete
        double seconds = 1;
        for (int frame = 0; frame < 600; ++frame) seconds = std::min(seconds, secondsOf([] { App::Step(1 / 60.f); }));
        return seconds;
    };
    const double menu = quickest("MainMenu"), match = quickest("Gameplay"), after = quickest("MainMenu");
    std::printf(
        "fastest frame: main menu %.0f us, match %.0f us (at most %.0f times as long), main menu after the match %.0f us (at most %.0f times)\n",
        menu * 1e6, match * 1e6, TimesInMatch, after * 1e6, TimesAfterMatch);
    return areOpen && match <= TimesInMatch * menu && after <= TimesAfterMatch * menu;
}

}

int main(int argc, char** argv) {
    const std::string wanted = argc > 1 ? argv[1] : "";
    if (std::ranges::none_of(Host::ScreensToOpen(), [&](const auto& name) { return name.find(wanted) != name.npos; })) {
        std::printf("No screen's name contains \"%s\"\n", wanted.c_str());
        return 1;
    }
    const bool isMenuWanted = std::string("MainMenu").find(wanted) != wanted.npos;
    bool isLight = !isMenuWanted || inProcesses(1, [](int) { return frames(); });
    isLight &= inProcesses(static_cast<int>(std::size(Sizes)) * Parts, [&](int one) { return screens(Sizes[one / Parts], one % Parts, wanted); });
    const int stadiums = wanted.empty() ? View::ContentSystem::StadiumCount() : 0;
    for (int first = 1; first <= stadiums; first += MatchesAtOnce)
        isLight &= inProcesses(std::min(MatchesAtOnce, stadiums + 1 - first), [&](int part) { return match(first + part); });
    return isLight ? 0 : 1;
}
