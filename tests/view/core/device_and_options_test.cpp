/*
 * Checks how hardware values become a performance level and a system version, how debug options
 * pass through the settings, how log texts are wrapped, and which vibrations play. Much of this
 * state is global: the device, the display, the settings, the logs and the record of vibrations.
 * The tests therefore set the values first, then create or call the code that reads them, and put
 * back or allow for what they share.
 */
#include "engine/core/device.h"
#include "engine/core/settings.h"
#include "engine/media/vibration.h"
#include "tests/view/core/view_services_fixture.h"
#include "view/core/dev_logs.h"
#include "view/core/device_capabilities.h"
#include "view/core/quenbar_debug.h"
#include "view/core/vibration_manager.h"

using View::DeviceCapabilityLevel;
using enum View::DeviceCapabilityLevel;

namespace {

// Lets a test overwrite the global device description, and restores it afterwards.
struct DeviceTest : testing::Test {
    ~DeviceTest() override { Engine::Device() = Before; }
    // Builds a new object on each call, so the result reflects the device values set just before.
    static Ref<const View::IDeviceCapabilities> capabilities() { return View::DeviceCapabilities(View::DeviceCapabilitiesFactory()).Capabilities; }
    // Copied while the fixture is constructed, before the test's body can change the device.
    const Engine::DeviceInfo Before = Engine::Device();
};

TEST_F(DeviceTest, ThePerformanceLevelOfAnAndroidPhoneDependsOnItsHardware) {
    auto& device = Engine::Device();
    device.Platform = Engine::Platform::Android;
    // The processor's points fit MHz times cores divided by 500: 2000 x 8 gives 32 and 2500 x 4
    // gives 20, while 3200 x 8 would give 51.2 and is cut to 50. The medium level begins at 31
    // points, so 2499 MHz, which falls just short of 20 points, is too slow.
    const struct {
        int MHz, Cores, GraphicsMb, MemoryMb;
        const char* Graphics;
        DeviceCapabilityLevel Level;
    } cases[] = {
        {2000, 8, 512, 3000, "", Medium},        // points for processor, graphics and memory: 32 + 10 + 6
        {3200, 8, 1024, 4800, "", High},         // 50 + 20 + 9 points; processor and graphics can't get more
        {2500, 4, 512, 0, "", Medium},           // 20 + 10 + 1 points: just enough for the medium level
        {2499, 4, 512, 0, "", Low},              // slightly too few points for the medium level
        {3200, 8, 2048, 8000, "Mali-T830", Low}, // a slow graphics chip, recognised only by this exact name
        {3200, 8, 2048, 8000, "mali-t830", High},
    };
    for (const auto& one : cases) {
        device.CpuMHz = one.MHz, device.CpuCount = one.Cores, device.GraphicsMemoryMb = one.GraphicsMb, device.MemoryMb = one.MemoryMb;
        device.GraphicsName = one.Graphics;
        EXPECT_EQ(capabilities()->CapabilityLevel(), one.Level) << one.MHz << " MHz, " << one.Graphics;
    }
}

TEST_F(DeviceTest, TheVersionOfTheOperatingSystemIsReadFromItsName) {
    // -1 stands for a version that couldn't be read. On Android, the number must follow "Android
    // OS"; a third number is ignored, and a minor version that isn't a number becomes 0.
    const struct {
        Engine::Platform Platform;
        const char* Text;
        int Major, Minor;
    } cases[] = {
        {Engine::Platform::Android, "Android OS 11 / API-30 (RP1A/5)", 11, 0},
        {Engine::Platform::Android, "Android OS 8.1.0 / API-27", 8, 1},
        {Engine::Platform::Android, "Android OS 9.x", 9, 0},
        {Engine::Platform::Android, "Android", -1, -1},
        {Engine::Platform::Android, "Linux 6.1", -1, -1},
        {Engine::Platform::IPhone, "17.2", 17, 2},
        {Engine::Platform::IPhone, "17.2.1", -1, -1}, // agreed: on iPhones, only versions with two numbers are read
        {Engine::Platform::IPhone, "", -1, -1},
        {Engine::Platform::Other, "17.2", -1, -1},
    };
    for (const auto& one : cases) {
        Engine::Device().Platform = one.Platform;
        Engine::Device().OsText = one.Text;
        const auto device = capabilities();
        // Comparing pairs shows both numbers if either is wrong.
        EXPECT_EQ(std::pair(device->MajorOS(), device->MinorOS()), std::pair(one.Major, one.Minor)) << one.Text;
    }
}

TEST_F(DeviceTest, AnIPhoneWithMoreThanAGigabyteOfMemoryIsHighEnd) {
    auto& device = Engine::Device();
    device.Platform = Engine::Platform::IPhone;
    device.MemoryMb = 1024;
    EXPECT_EQ(capabilities()->CapabilityLevel(), Medium);
    // Must be checked before the memory is raised, because finding a high-end iPhone also writes
    // the graphics tier into the device.
    EXPECT_EQ(device.GraphicsTier, Before.GraphicsTier);
    device.MemoryMb = 1025;
    EXPECT_EQ(capabilities()->CapabilityLevel(), High);
    EXPECT_EQ(device.GraphicsTier, 3);
}

TEST_F(DeviceTest, TheDescriptionOfADeviceContainsItsLevelVersionAndModel) {
    auto& device = Engine::Device();
    device.Platform = Engine::Platform::IPhone;
    // One megabyte above the limit, hence the level "High" in the text.
    device.MemoryMb = 1025;
    device.OsText = "17.2";
    device.Model = "Phone";
    EXPECT_EQ(capabilities()->ToString(), "CapabilityLevel: High,\nMajor OS Version: 17,\nMinor OS Version: 2,\nDeviceModel: Phone");
}

TEST(QuenbarDebug, DebugOptionsAreReadFromTheSettingsExceptInStoreBuilds) {
    // The first argument chooses a store build. It is off here, so the settings below are read.
    Engine::Edition::Set(false, false);
    View::QuenbarDebug debug;
    // Without simulated network issues, there are no packet options at all, and the result is
    // null.
    EXPECT_FALSE(debug.CreatePacketManagerDebugOptions());
    Engine::Config::Set("debug.DisableTutorial", "true");
    Engine::Config::Set("debug.DefaultGameMode", "HeadToHead");
    Engine::Config::Set("debug.EnableSimulatedNetworkIssues", "true");
    Engine::Config::Set("debug.SimulateLatency", "true");
    Engine::Config::Set("debug.MaxSimulatedLatencyInMilliSeconds", "250");
    Engine::Config::Set("debug.PresetMatchNumber", "many");
    // Set before loading, so that an option kept despite the unreadable "many" can be told from
    // one that was reset.
    debug.PresetMatchNumber = 4;
    debug.Load();
    EXPECT_TRUE(debug.DisableTutorial);
    EXPECT_EQ(debug.DefaultGameMode, Logic::ModeType::HeadToHead);
    EXPECT_EQ(debug.PresetMatchNumber, 4) << "an invalid value in the settings has changed a debug option";
    const auto network = debug.CreatePacketManagerDebugOptions();
    ASSERT_TRUE(network);
    EXPECT_TRUE(network->SimulateLatency);
    EXPECT_EQ(network->MaxSimulatedLatencyInMilliSeconds, 250);
    debug.CustomServerIPAddress = "10.0.0.2";
    debug.Save();
    // A new object reads the settings in its constructor, which proves that `Save` wrote the
    // address there and not just into `debug`.
    EXPECT_EQ(View::QuenbarDebug().CustomServerIPAddress, "10.0.0.2");
    Engine::Edition::Set(true, false);
    // The setting is still "true" at this point; the store build ignores it.
    EXPECT_FALSE(View::QuenbarDebug().DisableTutorial);
    // Has to come before the last check. In a store build the option would be false even if
    // `Reset` did nothing.
    Engine::Edition::Set(false, false);
    debug.Reset();
    EXPECT_FALSE(View::QuenbarDebug().DisableTutorial);
}

TEST(DevLogs, LongTextsAreWrapped) {
    using namespace View::DevLogs;
    Engine::Display().Size = {600, 300};
    Init();
    ResetLogs();
    Log("short");
    // Each logged text begins with a dash and ends with a line break.
    EXPECT_EQ(Text(), "- short\n");
    EXPECT_EQ(BreakStringIntoLines("a,b:c", 500), std::vector<std::string>{"a b c "}); // a line may also end at punctuation, which becomes a space
    const std::string wide(60, 'W');
    // It is agreed that an empty line comes before a first word that is longer than a line.
    EXPECT_EQ(BreakStringIntoLines(wide + " b", 500), (std::vector<std::string>{"", wide + " ", "b "}));
    ResetLogs();
    std::string text;
    // 150 characters, too many for one line on a display 600 wide.
    for (int i = 0; i < 30; ++i) text += "word ";
    Log(text);
    EXPECT_GT(std::count(Text().begin(), Text().end(), '\n'), 1);
    // The search starts at position 1 to skip the dash that begins the text.
    EXPECT_EQ(Text().find("- ", 1), std::string::npos) << "a wrapped log text has a dash at the start of a later line";
    ResetLogs();
    // The display is shared with other tests, so it gets its default values back.
    Engine::Display() = {};
}

TEST(DevLogs, AResetClearsTheLogsAndTheTimer) {
    using namespace View::DevLogs;
    Init();
    Log("short");
    UpdateTime("5 sec");
    EXPECT_EQ(TimerText(), "5 sec");
    ResetLogs();
    // The joined text is empty only if both parts are.
    EXPECT_EQ(Text() + TimerText(), "");
}

struct VibrationManager : ViewServicesTest {};

TEST_F(VibrationManager, AVibrationPlaysItsPatternUnlessVibrationsAreSwitchedOff) {
    const View::VibrationManager vibration;
    // The record isn't emptied between tests, so the new entries are counted from here.
    const auto before = Engine::Vibration::Played().size();
    vibration.VibratePop();
    vibration.VibrateNope();
    settings().PlayingVibrations = false;
    vibration.Vibrate();
    const auto& all = Engine::Vibration::Played();
    // Two entries for three calls: the one made after the switch must add nothing. The test stops
    // here if entries are missing, because the next lines index them.
    ASSERT_EQ(all.size(), before + 2);
    EXPECT_EQ(all[before], (std::vector{0, 50}));
    EXPECT_EQ(all[before + 1], (std::vector{0, 50, 50, 50}));
}

}
