/*
 * Checks files, settings and configuration against a real file system. The fixture gives each test
 * a new temporary folder and makes it the data folder, which `Files`, `Settings` and `Config` then
 * use. `OnStep` lets a test fail a write at a chosen step, and a change of the data folder shows
 * what was really stored on disk.
 */
#include "engine/core/files.h"
#include "engine/core/settings.h"
#include <filesystem>
#include <gtest/gtest.h>

using namespace Engine;

namespace {

struct FilesTest : testing::Test {
    FilesTest() {
        folder = std::filesystem::temp_directory_path() / "wendrock-files-XXXXXX";
        // `mkdtemp` replaces the six X in place, so `folder` contains the real name afterwards.
        if (!mkdtemp(folder.data())) throw std::runtime_error("Can't create a temporary folder");
        Files::SetDataFolder(folder);
    }
    ~FilesTest() override {
        // Removes the hook even if a test ended early by an exception: its lambda refers to local
        // variables of the test.
        Files::OnStep({});
        std::filesystem::remove_all(folder);
    }
    std::string folder;
};

TEST_F(FilesTest, IfWritingFailsAtAnyStepTheFileStillHasItsCompleteOldOrNewContent) {
    Files::Write("save", ToBytes("old"));
    // The steps in the order in which `Write` reaches them. Until the rename, the new content
    // isn't under the final name, so a failure leaves "old". When the flush of the folder fails,
    // the rename is already done: `Write` throws, yet "newer" is there.
    for (const std::string bad : {"open", "write", "flush", "rename", "flush folder"}) {
        Files::OnStep([&](std::string_view step, const std::string&) {
            if (step == bad) throw FileError("no space left");
        });
        EXPECT_THROW(Files::Write("save", ToBytes("newer")), FileError);
        Files::OnStep({});
        EXPECT_EQ(Files::ReadText("save"), bad == "flush folder" ? "newer" : "old") << bad;
        // A failed write must not leave a temporary file behind, which would be listed here.
        EXPECT_EQ(Files::List(""), std::vector<std::string>{"save"});
        Files::Write("save", ToBytes("old"));
    }
}

TEST_F(FilesTest, TheDataFolderCanBeRelative) {
    // The current folder belongs to the whole process, so it is restored at the end, before the
    // fixture deletes the folder.
    const auto before = std::filesystem::current_path();
    std::filesystem::current_path(folder);
    Files::SetDataFolder("new");
    Files::Write("inner/save", ToBytes("x"));
    EXPECT_EQ(Files::ReadText("inner/save"), "x");
    EXPECT_EQ(Files::List(""), std::vector<std::string>{"inner"});
    std::filesystem::current_path(before);
}

TEST_F(FilesTest, AnErrorContainsTheNameOfTheFile) {
    try {
        Files::Read("missing.sav");
        FAIL();
    } catch (const FileError& error) {
        // Position 0: the message begins with the name as the caller passed it. It must not reveal
        // the full path, as the next check shows.
        EXPECT_EQ(std::string(error.what()).find("Could not read missing.sav"), 0u);
        EXPECT_EQ(std::string(error.what()).find(folder), std::string::npos);
    }
    // Deleting a file that doesn't exist is no error, in contrast to reading it.
    Files::Delete("missing.sav");
    EXPECT_THROW(Files::Read(folder), FileError);
}

TEST_F(FilesTest, ASettingAboveTheRangeOfIntegersCountsAsAbsent) {
    // The number has 20 digits, while the largest 64-bit integer has 19. The caller gets its
    // default of 7, not an exception or a wrapped number.
    Files::Write("settings.json", ToBytes("{\"launches\":99999999999999999999}"));
    EXPECT_EQ(Settings::Get("launches", std::int64_t{7}), 7);
}

TEST_F(FilesTest, SettingsArePersistentAndAnAbsentSettingReturnsTheDefaultValue) {
    EXPECT_FALSE(Settings::Has("FIRST_LAUNCH"));
    EXPECT_EQ(Settings::Get("FIRST_LAUNCH", std::int64_t{-1}), -1);
    // Stores 0 and asks with the default -1 later, so that a stored zero can be told from an
    // absent setting.
    Settings::Set("FIRST_LAUNCH", std::int64_t{0});
    Settings::Set("name", "Asha \"A\"");
    const std::string first = folder;
    // Going to another folder and back makes the settings come from the file again, which proves
    // that `Set` has stored them.
    Files::SetDataFolder(first + "/other");
    EXPECT_FALSE(Settings::Has("name"));
    Files::SetDataFolder(first);
    EXPECT_EQ(Settings::Get("FIRST_LAUNCH", std::int64_t{-1}), 0);
    EXPECT_EQ(Settings::Get("name", std::string()), "Asha \"A\"");
    Files::Write("settings.json", ToBytes("{damaged"));
    Files::SetDataFolder(first + "/other");
    // Uses the settings in the other folder, because otherwise those still in memory from the
    // first folder could answer the last check.
    Settings::Has("x");
    Files::SetDataFolder(first);
    EXPECT_FALSE(Settings::Has("name")) << "settings were read from a damaged file";
}

TEST_F(FilesTest, TheErrorForAMissingConfigKeyContainsTheKey) {
    // A line is split at its first equals sign, so the value keeps the second one. The line
    // without an equals sign doesn't stop the loading.
    Files::Write("a.conf", ToBytes("# comment\nweb.address = http://localhost/x=1\nnonsense\n"));
    Config::Load("a.conf");
    EXPECT_EQ(Config::Get("web.address"), "http://localhost/x=1");
    try {
        Config::Get("web.salt");
        FAIL();
    } catch (const std::runtime_error& error) {
        EXPECT_NE(std::string(error.what()).find("web.salt"), std::string::npos);
    }
}

}
