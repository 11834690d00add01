#include "engine/core/app.h"
#include <filesystem>
#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

namespace fs = std::filesystem;

/// Runs the tools in a copy of the project, because a tool that misinterprets its arguments could overwrite many files.
struct ToolsTest : testing::Test {
    ToolsTest() {
        fs::create_directories(Copy);
        for (const char* part : {"config", "content", "docs", "src", "tools", "test", "CMakePresets.json"})
            fs::copy(Home / part, Copy / part, fs::copy_options::recursive);
    }
    ~ToolsTest() override { fs::remove_all(Copy); }
    /// Returns the exit code.
    int Run(const std::string& command) const {
        return WEXITSTATUS(
            std::system(fmt::format("cd '{}' && PYTHONDONTWRITEBYTECODE=1 {} >'{}.txt' 2>&1", Copy.string(), command, Copy.string()).c_str()));
    }
    const fs::path Home = Engine::App::HomeFolder(), Copy = fs::path(testing::TempDir()) / fmt::format("tools-{}", getpid());
};

TEST_F(ToolsTest, EachToolHasAHelpTextAndRejectsUnknownOptionsWithoutChangingFiles) {
    std::vector<std::string> tools{"./test"};
    for (const auto& entry : fs::recursive_directory_iterator(Copy / "tools")) {
        const auto name = fs::relative(entry, Copy).string();
        const bool canRun = (entry.status().permissions() & fs::perms::owner_exec) != fs::perms::none;
        if (entry.is_regular_file() && canRun && name != "tools/cached") tools.push_back(name); // `tools/cached` passes its options to the compiler
    }
    ASSERT_GT(tools.size(), 20u);
    for (const auto& tool : tools) {
        EXPECT_EQ(Run(tool + " --help"), 0) << tool;
        EXPECT_GT(fs::file_size(Copy.string() + ".txt"), 50u) << tool;
        const auto wrong = tool.ends_with("/run") ? " nonsense" : " --nonsense"; // tools named "run" pass unknown options to a program
        EXPECT_EQ(Run(tool + wrong), 2) << tool;
    }
    EXPECT_EQ(
        Run(fmt::format(
            "diff -rq -x __pycache__ '{0}/content' content && diff -rq -x __pycache__ '{0}/src' src && diff -rq -x __pycache__ '{0}/tools' tools",
            Home.string())),
        0);
    fs::remove(Copy.string() + ".txt");
}

}
