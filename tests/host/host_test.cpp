/*
 * Checks the program that runs the game on a computer: its options, its start and end, its output
 * files, the simulated phone dialogs, and the scripts that operate the game by touch. Most tests
 * fill in `Options`, construct a `Host::Program` and, if frames are needed, call `Run`. The app,
 * input, display and scenes are shared by the whole process, so tests that depend on a fresh state
 * call `App::Reset` first. Tests that need another home folder run their check in a process of its
 * own.
 */
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/device.h"
#include "engine/core/files.h"
#include "engine/core/input.h"
#include "engine/core/settings.h"
#include "engine/input/window_events.h"
#include "engine/render/painter.h"
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"
#include "engine/ui/button.h"
#include "engine/ui/text_input.h"
#include "host/options.h"
#include "host/output_file.h"
#include "host/pictures.h"
#include "host/program.h"
#include "host/sheet.h"
#include "host/touch_script.h"
#include "logic/core/globals.h"
#include "logic/game/client_game_runner.h"
#include "logic/screens/models/game_screen_model.h"
#include "tests/blank_painter.h"
#include <SDL2/SDL.h>
#include <filesystem>
#include <gtest/gtest.h>

using namespace Engine;
using Host::Options;

namespace {

// Returns the message with which the options are rejected, or an empty string if they are
// accepted. Exceptions of other types aren't caught and fail the test.
std::string faultOf(const std::vector<std::string>& words) {
    try {
        Options::Read(words);
    } catch (const std::invalid_argument& error) {
        return error.what();
    }
    return "";
}

TEST(HostOptions, OptionsWithValuesOfAllTypesAreRead) {
    const auto options = Options::Read({"--size", "960x640", "--seconds", "2.5", "--picture", "a b.png", "--every", "0.5", "--language", "hi",
                                        "--clock", "2025-09-01T18:30", "--partner", "--show", "widgets"});
    EXPECT_EQ(options.Size, (Vector2{960, 640}));
    EXPECT_EQ(options.Seconds, 2.5);
    EXPECT_EQ(options.Picture, "a b.png");
    EXPECT_EQ(options.Every, 0.5);
    EXPECT_EQ(options.Show, "widgets");
    EXPECT_EQ(options.Language, "hi");
    EXPECT_EQ(options.Clock, DateTime(2025, 9, 1, 18, 30));
    EXPECT_TRUE(options.IsPartner);
    EXPECT_FALSE(options.IsHeadless || options.IsStoreBuild);
    EXPECT_FALSE(Options::Read({}).Seconds) << "without --seconds, a run with a window would end by itself";
}

TEST(HostOptions, AllInvalidOptionsAreReportedInOneMessage) {
    // Each option has a different fault. For example, 4294967297 is 2^32 + 1, which would silently
    // become 1 in 32 bits; "--every 1" is a valid number but lacks the picture it refers to; and
    // "--data" comes last, so no value follows it.
    const std::string faults = faultOf({"--size", "0x5", "--seconds", "soon", "--what", "--language", "fr", "--every", "1", "--show", "nothing",
                                        "--matches", "3", "--stadium", "15", "--seed", "4294967297", "--data"});
    for (const char* part : {"1280x720", "not \"soon\"", "no option --what", "en or hi", "--every needs --picture", "no show nothing",
                             "--matches needs --robot", "not \"15\"", "not \"4294967297\"", "--data needs"})
        EXPECT_NE(faults.find(part), std::string::npos) << part << " is missing in the error message:\n" << faults;
    // Covers a missing height, words instead of numbers, a third number, and sizes that are too
    // large or negative.
    for (const char* size : {"1280", "1280x", "axb", "1280x720x3", "99999x2", "-5x100"}) EXPECT_NE(faultOf({"--size", size}), "") << size;
}

TEST(HostOptions, ARunThatSkipsTheTutorialUsesATemporaryPlayerUnlessItHasADataFolder) {
    for (const auto& [words, creates] :
         std::vector<std::pair<std::vector<std::string>, bool>>{{{}, false},
                                                                {{"--robot", "40"}, false},
                                                                {{"--robot", "40", "--stadium", "2"}, true},
                                                                {{"--open", "Shop"}, true},
                                                                {{"--show", "nets", "--robot", "40"}, true},
                                                                {{"--robot", "40", "--stadium", "2", "--data", "x"}, false}})
        EXPECT_EQ(Options::Read(words).CreatesPlayer(), creates) << testing::PrintToString(words);
}

/// Lets the robot play for 20 s, and returns the number of the stadium of its match; 0: no match has begun.
std::uint32_t stadiumOfRobot(Options options) {
    App::Reset();
    options.Robot = 40;
    options.IsHeadless = true;
    options.Seconds = 20;
    Host::Program program(options);
    EXPECT_EQ(program.Run(), 0);
    // The match is looked up through the globals after the run, while `program` still exists.
    const auto match = Logic::Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameRunner;
    return match ? match->GameModel.Settings->StadiumData->Order : 0;
}

TEST(HostProgram, TheRobotSkipsTheTutorialAndStartsAtTheGivenStadium) {
    Options options;
    options.Stadium = 2;
    EXPECT_EQ(stadiumOfRobot(options), 2u);
}

TEST(HostProgram, TheRobotLeavesAScreenOpenedByAnOptionAndStartsAMatch) {
    // The sample data of the match summary belongs to a player at the third stadium.
    for (const auto& [screen, stadium] : {std::pair("SocialLeaderboard", 1u), {"Settings", 1u}, {"MatchSummary", 3u}}) {
        Options options;
        options.Open = screen;
        EXPECT_EQ(stadiumOfRobot(options), stadium) << screen;
    }
}

/// Runs each test in a new process, because a process determines the home folder only once.
struct HostProgramDeathTest : testing::Test {
    // In this style, GoogleTest starts the test binary again and runs the test up to its
    // `EXPECT_EXIT`. The lines above that check are therefore executed in both processes.
    HostProgramDeathTest() { GTEST_FLAG_SET(death_test_style, "threadsafe"); }
};

TEST_F(HostProgramDeathTest, TheErrorOfAMissingContentFolderContainsItsPath) {
    setenv("WENDROCK_HOME", "/missing-home", 1);
    // Turns the exception into an exit code and a text on the error stream, since these are what
    // the parent process can check. If nothing is thrown, the function returns, and `EXPECT_EXIT`
    // reports a failure.
    const auto start = [] {
        try {
            Host::Program{Options()};
        } catch (const std::exception& error) {
            std::cerr << error.what();
            std::exit(2);
        }
    };
    EXPECT_EXIT(start(), testing::ExitedWithCode(2), "The folder \"content\" is missing.*/missing-home");
    unsetenv("WENDROCK_HOME");
}

TEST_F(HostProgramDeathTest, ARunWithTheUsersOwnSavesStartsAtTheCurrentTime) {
    // The name contains the process ID, so the child computes another `home` than its parent. It
    // therefore recognises the inherited folder by the prefix alone.
    const auto prefix = testing::TempDir() + "own-", home = prefix + std::to_string(getpid());
    const char* named = std::getenv("WENDROCK_HOME");
    if (!named || !std::string(named).starts_with(prefix)) { // the new process uses the folder that this process has created
        std::filesystem::create_directory(home);
        // The new home borrows content and settings through links but has no saves yet.
        // `App::HomeFolder` must be called before the variable is set, because the links have to
        // point into the real project.
        for (const char* part : {"content", "config"}) std::filesystem::create_directory_symlink(App::HomeFolder() + "/" + part, home + "/" + part);
        setenv("WENDROCK_HOME", home.c_str(), 1);
    }
    const auto start = [] {
        const auto now = Clock::UtcNow();
        Options options;
        options.IsHeadless = true;
        const Host::Program program(options);
        // Passes if the game's clock is within 10 minutes of the time read before the start, which
        // leaves room for slow loading. `_Exit` ends the child at once, without running
        // destructors.
        std::_Exit(std::abs((Clock::UtcNow() - now).TotalSeconds()) < 600 ? 0 : 1);
    };
    EXPECT_EXIT(start(), testing::ExitedWithCode(0), "");
    unsetenv("WENDROCK_HOME");
    // Only the parent gets here, as the child ends within `start`, so the folder isn't deleted
    // while the child uses it.
    std::filesystem::remove_all(home);
}

TEST(HostProgram, ASecondInstanceWithTheSameSavesDoesntStart) {
    Options options;
    options.Show = "widgets";
    options.IsHeadless = true;
    options.Data = testing::TempDir() + "shared-" + std::to_string(getpid());
    {
        // The block limits the lifetime of `first`: it exists while `second` is tried and has
        // ended before `later` starts.
        const Host::Program first(options);
        try {
            const Host::Program second(options);
            ADD_FAILURE() << "two instances of the game have opened the same saves";
        } catch (const std::runtime_error& error) {
            // The text is checked too, because another runtime error during the start would also
            // land here.
            EXPECT_NE(std::string(error.what()).find("Another game is open with the saves in " + options.Data), std::string::npos) << error.what();
        }
    }
    { const Host::Program later(options); } // must not throw, because the first instance has ended
    std::filesystem::remove_all(options.Data);
}

TEST(HostProgram, TheSimulatedPhoneKeepsItsIdAfterTheRunThatCreatesItsFolder) {
    Options options;
    options.Show = "widgets";
    options.IsHeadless = true;
    options.Data = "phone-" + std::to_string(getpid()); // a relative path, as users type it
    const auto idOfRun = [&options] {
        const Host::Program program(options);
        // The ID is read before `program` is destroyed. The first run has to create the folder and
        // the second finds it, and both must arrive at the same ID.
        return Device().Id;
    };
    const auto first = idOfRun();
    EXPECT_EQ(idOfRun(), first);
    std::filesystem::remove_all(options.Data);
}

TEST(HostProgram, ASeriesOfImagesEndsWithAnImageOfTheLastFrameAtEachFrameRate) {
    struct CountingPainter : BlankPainter {
        int Images = 0;
        // Counts the requests for an image, so the test needs neither a graphics card nor files.
        Ref<Texture> Capture() override {
            ++Images;
            return {};
        }
    };
    Options options;
    options.Show = "widgets";
    options.Picture = "none.png"; // isn't written, because the painter returns no image
    // Images are due at 0.5 s and 1 s, thus two in a run of 1 s. The second one falls on the end
    // of the run.
    options.Every = options.From = 0.5;
    options.Seconds = 1;
    // At 20, 50 and 60 frames per second, 0.5 s is frame 10, 25 and 30. The length of a frame,
    // such as 1/60 s, has no exact binary value, so a rounding error in the summed time could lose
    // the last image or add one.
    for (const int frames : {20, 50, 60}) {
        App::Reset();
        options.Frames = frames;
        const auto painter = std::make_shared<CountingPainter>();
        Render::Use(painter);
        Host::Program(options).Run();
        EXPECT_EQ(painter->Images, 2) << frames << " frames per second";
    }
}

TEST(HostProgram, ARobotsRunCanBeEndedBeforeTheScreenOfAnOptionIsOpen) {
    App::Reset();
    Options options;
    options.Open = "Settings";
    options.Robot = 40;
    options.IsHeadless = true;
    Host::Program program(options);
    // Quits before the first frame, when the robot hasn't seen the requested screen yet. The run
    // must still end, and with the exit code of a success.
    App::Quit();
    EXPECT_EQ(program.Run(), 0);
}

TEST(HostProgram, APlayerNameInTheSettingsReplacesTheExampleName) {
    Options options;
    options.Show = "widgets";
    options.IsHeadless = true;
    options.Settings = {{"debug.PlayerName", "Asha"}};
    const Host::Program program(options);
    EXPECT_EQ(Config::Get("debug.PlayerName"), "Asha");
}

TEST(HostProgram, UnknownSettingsAreRejectedBeforeTheGameStarts) {
    Options options;
    // Only two names are wrong: "app.versoin" has swapped letters, and "debug.disableTutorial"
    // differs from a valid name just by its lower-case d.
    options.Settings = {{"script.any", ""},   {"debug.PlayerName", "Asha"}, {"debug.DisableTutorial", "true"},
                        {"app.version", "9"}, {"app.versoin", "9"},         {"debug.disableTutorial", "true"}};
    try {
        const Host::Program program(options);
        ADD_FAILURE() << "the game has started";
    } catch (const std::invalid_argument& error) {
        // Both faults are listed in the given order, and the next line already starts with "The
        // files", so none of the four other settings was rejected.
        EXPECT_TRUE(std::string(error.what()).starts_with("There is no setting app.versoin\nThere is no setting debug.disableTutorial\nThe files"))
            << error.what();
    }
}

TEST(HostOutputFile, AnOutputIsWrittenIntoTheExistingFileInsteadOfReplacingIt) {
    namespace fs = std::filesystem;
    const fs::path folder = testing::TempDir() + "output-" + std::to_string(getpid());
    // The folder "new" doesn't exist yet, so writing has to create it.
    Host::WriteOutput(folder / "new" / "sound.wav", ToBytes("longer"));
    fs::create_symlink(folder / "new" / "sound.wav", folder / "link.wav"); // stands for /dev/null, which a failing test would replace
    Host::WriteOutput(folder / "link.wav", ToBytes("sound"));
    EXPECT_TRUE(fs::is_symlink(folder / "link.wav"));
    // "sound" is one letter shorter than "longer". If the old content weren't cut off, the file
    // would now contain "soundr".
    EXPECT_EQ(ToString(Files::Read(folder / "new" / "sound.wav")), "sound");
    EXPECT_THROW(Host::WriteOutput(folder, ToBytes("sound")), FileError);
    // On Linux, this device can be opened, but each write fails as if the disk were full. An error
    // that occurs only while writing must be reported as well.
    EXPECT_THROW(Host::WriteOutput("/dev/full", ToBytes("sound")), FileError);
    fs::remove_all(folder);
}

TEST(HostPictures, FileNamesAreSortedByTheTimeThatTheyContain) {
    EXPECT_EQ(Host::NameAt("shots/ball.png", 1.5), "shots/ball-0001.50.png");
    // Names are compared as text, so the seconds need leading zeros: "0009.50" comes before
    // "0010.00", whereas "9.50" would come after "10.00".
    EXPECT_LT(Host::NameAt("ball.png", 9.5), Host::NameAt("ball.png", 10));
}

TEST(HostSheet, ASimulatedPhoneDialogPausesTheAppUntilTheUserChoosesAButton) {
    App::Reset();
    Display().Size = {1280, 720};
    Render::Use(std::make_shared<BlankPainter>());
    struct Watcher : Listener {
        std::string Told;
        Watcher() {
            On(App::Paused, [this](bool isPaused) { Told += isPaused ? "away " : "back "; });
        }
    } watcher;
    const auto tap = [](Vector2 place) {
        Input::TouchAt(place, TouchPhase::Began);
        Input::TouchAt(place, TouchPhase::Ended);
    };
    // Places on the display of 1280x720 set above: x = 640 is its middle, and the two buttons
    // differ in height only. They depend on the sheet's layout and must be adapted if it changes.
    const Vector2 outside{640, 650}, pay{640, 204}, cancel{640, 88};
    const Host::Sheet sheet{"Gems", {"₹89", "No money is taken."}, {"Pay", "Cancel"}};
    // This tap is made before the dialog opens and hits no button, so it must not count as an
    // answer.
    tap(outside);
    bool hasPaid = false;
    const auto payLater = [&] { // `Ask` calls it in each frame; a tap in the same frame as the last one would be ignored
        if (!std::exchange(hasPaid, true)) tap(pay);
        return false;
    };
    // The result is the index of the chosen button: 0 is "Pay", 1 is "Cancel".
    EXPECT_EQ(sheet.Ask(payLater), 0u);
    App::Step(0.1f);
    EXPECT_EQ(watcher.Told, "away back ");
    tap(cancel);
    EXPECT_EQ(sheet.Ask(), 1u);
    // The back key gives the same answer as "Cancel".
    Input::Press(Key::Back);
    EXPECT_EQ(sheet.Ask(), 1u);
    // The painter and the display size belong to the whole process, so they are reset for the
    // tests that follow.
    Render::Use(nullptr);
    App::Reset();
}

TEST(HostWindow, TheBackKeyFirstEndsTextInputAndThenReachesTheGame) {
    // Allows events to be queued without opening a window.
    SDL_InitSubSystem(SDL_INIT_EVENTS);
    bool isWriting = true;
    // The first function tells whether a text is being entered, and the last one ends the input.
    const Input::Writing writing{[&] { return isWriting; }, {}, {}, [&] { isWriting = false; }};
    // `isWriting` is deliberately not set again: the first Escape key finds a text input and is
    // used up by ending it, the second finds none and reaches the game as the back key.
    for (const bool reachesGame : {false, true}) {
        SDL_Event key{};
        key.type = SDL_KEYDOWN;
        key.key.keysym.sym = SDLK_ESCAPE;
        SDL_PushEvent(&key);
        Input::ReadWindow(writing);
        EXPECT_FALSE(isWriting);
        App::Step(1 / 60.f);
        EXPECT_EQ(Input::Pressed(Key::Back), reachesGame);
    }
    SDL_QuitSubSystem(SDL_INIT_EVENTS);
}

struct TouchScriptTest : testing::Test, Listener {
    void SetUp() override {
        App::Reset();
        Scenes::Clear();
        // Every test gets new widgets, so text or clicks from one script can't influence the next.
        // `Strokes` counts the clicks on the bat button.
        const auto widgets = Scenes::Create(Assets::LoadNow<Template>("Shows/Widgets"));
        On(widgets.FindBelow("BatButton").Get<Button>()->Clicked, [this] { ++Strokes; });
    }
    void TearDown() override { Scenes::Clear(); }
    int Strokes = 0;
};

TEST_F(TouchScriptTest, EachCommandIsExecutedAtItsTime) {
    Host::TouchScript script(Files::ReadText(App::HomeFolder() + "/tests/host/example.do"), "example.do");
    EXPECT_TRUE(script.WritesPictures());
    // `Do` executes the commands that are due by the given time. The button is pressed between 0.4
    // s and 0.6 s, and 99 s is late enough for all the rest.
    EXPECT_TRUE(script.Do(0.4));
    EXPECT_EQ(Strokes, 0);
    EXPECT_TRUE(script.Do(0.6));
    EXPECT_EQ(Strokes, 1);
    EXPECT_TRUE(script.Do(99));
    EXPECT_EQ(Scenes::Find("NameInput").Get<TextInput>()->Value(), "Anita Rao");
    EXPECT_EQ(Config::Get("script.web_service"), "down");
    // Undoes the script's change, because the settings are shared with later tests.
    Config::Set("script.web_service", "");
}

TEST_F(TouchScriptTest, AFingerIsLiftedEvenIfItWasPutDownInTheSameFrame) {
    // All three commands are due by 2 s, so one call puts the finger down, moves it and lifts it
    // again.
    EXPECT_TRUE(Host::TouchScript("1 finger 1 300 200\n1 finger 1 310 200\n1.01 lift 1", "a.do").Do(2));
    App::Step(1 / 60.f);
    // The touch has to be visible for at least one frame, or the game would miss it; the lift
    // follows within the next three.
    ASSERT_EQ(Input::Touches().size(), 1u);
    for (int frame = 0; frame < 3; ++frame) App::Step(1 / 60.f);
    EXPECT_TRUE(Input::Touches().empty());
}

TEST_F(TouchScriptTest, InvalidLinesAndMissingWidgetsAreReported) {
    try {
        Host::TouchScript("soon press A\n1 press\n1 drag A x 3\n1 dance\n2 back\n2 back A\n2 size 960 9\n2 finger A 1 2\n2 size 9000 960", "bad.do");
        FAIL();
    } catch (const std::invalid_argument& error) {
        const std::string faults = error.what();
        for (const char* place : {"bad.do:1:", "bad.do:2:", "bad.do:3:", "bad.do:4:", "bad.do:6:", "bad.do:7:", "bad.do:8:", "bad.do:9:"})
            EXPECT_NE(faults.find(place), std::string::npos) << faults;
        EXPECT_EQ(faults.find("bad.do:5:"), std::string::npos);
    }
    testing::internal::CaptureStderr();
    // This script is well formed, and whether a widget exists is known only when the command is
    // executed. The fault is therefore printed with its line, and `Do` returns false.
    EXPECT_FALSE(Host::TouchScript("1 press Window", "a.do").Do(1));
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "a.do:1: there is no Window\n");
}

}
