/*
 * Checks the developers' tools that write source code, run other programs, share files and search
 * folders. The tests are independent of each other and work with real processes and files instead
 * of substitutes. Temporary folders have the process number in their names, so test programs that
 * run at the same time don't share them. The logger and the data folder are global, so the tests
 * that replace them also set them again at the end.
 */
#include "devtools/code_generation_utility.h"
#include "devtools/code_generator.h"
#include "devtools/directory.h"
#include "devtools/process_wrapper.h"
#include "devtools/windows_native_share.h"
#include "engine/core/files.h"
#include "tech/general/log.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <sstream>
#include <unistd.h>

using namespace DevTools;

TEST(CodeGenerator, LinesBetweenBracesAreIndented) {
    const auto text = std::make_shared<std::ostringstream>();
    {
        CodeGenerator code(text);
        code.WriteUsingStatement("Game");
        code.WriteNamespace("Data");
        code.WriteOpeningBrace();
        code.WriteClassName("Table", false);
        // A line without text still gets the current indentation, which is why the expected text
        // contains a line with a single tab.
        code.WriteLine();
        code.WriteClosingBrace(";");
        code.WriteClosingBrace(); // without an opening brace
        // The surplus brace is written, but the level stays at 0 instead of becoming negative.
        EXPECT_EQ(code.IndentLevel, 0);
    }
    EXPECT_EQ(text->str(), "using Game;\nnamespace Data\n{\n\tpublic class Table\n\t\n};\n}\n");
}

TEST(CodeGenerationUtility, IdentifiersAreCreatedFromWords) {
    using namespace CodeGenerationUtility;
    // The first word becomes lowercase and later words get one capital, so "BOWLER" turns into
    // "Bowler". The leading underscore also makes a valid name of "2nd", which
    // `ValidateCodeSafeName` rejects on its own.
    EXPECT_EQ(GetCodeSafeName({"fast", "BOWLER", "one"}), "_fastBowlerOne");
    EXPECT_EQ(GetCodeSafeName({"off-spin"}), "_offspin");
    EXPECT_EQ(GetCodeSafeName({"", "2nd"}), "_2nd");
    EXPECT_FALSE(ValidateCodeSafeName("2nd"));
    EXPECT_FALSE(ValidateCodeSafeName(""));
    EXPECT_EQ(GetWordStartingUppercase("offSpin"), "OffSpin");
    // Unlike the function above, this one also changes the remaining letters to lowercase, so the
    // inner capital of "offSpin" is lost.
    EXPECT_EQ(GetLowercaseWordStartingUppercase("offSpin"), "Offspin");
    EXPECT_EQ(GetWordStartingLowercase(""), "");
}

TEST(ProcessWrapper, AProgramRunsWithoutAShellAndItsOutputIsReturned) {
    auto echo = ProcessWrapper::createDefaultStartInfo("printf");
    // A shell would replace `$HOME` and end the command at the semicolon. The program `printf`
    // converts each `\n` itself and prints two newlines at the end, which the returned text no
    // longer has.
    echo.Arguments = {"%s\\n%s\\n\\n", "$HOME; a", "b"};
    EXPECT_EQ(ProcessWrapper::runProcessAndReturnOutput(echo), "$HOME; a\nb");
    EXPECT_THROW(ProcessWrapper::runProcessAndReturnOutput({"no-such-program", {}}), std::system_error);
}

TEST(ProcessWrapper, EachOutputLineIsLoggedAndTheProgramIsKilledAfterATimeout) {
    const auto logger = std::make_shared<Tech::EngineLogger>();
    Tech::Log::Intitialise(logger);
    // The second line has no newline at its end and must be logged nevertheless. The result is the
    // program's exit code, here 3.
    EXPECT_EQ(ProcessWrapper::startAndWaitForProcess({"sh", {"-c", "echo one; printf two; exit 3"}}), 3);
    const auto lines = logger->GetLogBuffer();
    ASSERT_GE(lines.size(), 2u);
    EXPECT_TRUE(lines[lines.size() - 2].ends_with("Process: one"));
    EXPECT_TRUE(lines.back().ends_with("Process: two"));
    // Left alone, `sleep` would end with 0 after a minute, so another result shows that it was
    // stopped.
    EXPECT_NE(ProcessWrapper::startAndWaitForProcess({"sleep", {"60"}}, 50), 0);
    Tech::Log::Intitialise(std::make_shared<Tech::DummyLogger>());
}

TEST(WindowsNativeShare, AllFilesArePassedToTheShareProgram) {
    const auto top = std::filesystem::temp_directory_path() / ("wendrock-share-" + std::to_string(getpid()));
    const auto program = top / "Tools" / "WindowsShare.exe";
    std::filesystem::create_directories(top / "data");
    std::filesystem::create_directories(program.parent_path());
    // Stands in for the share program and returns the number of its arguments. If the first name
    // were split at its spaces, the result would be 4 instead of 2.
    Engine::Files::Write(program.string(), Engine::ToBytes("#!/bin/sh\nexit $#\n"));
    std::filesystem::permissions(program, std::filesystem::perms::owner_all);
    const auto before = Engine::Files::DataFolder();
    // The share program is found relative to this folder: `Tools` has to lie beside `data`, not in
    // it.
    Engine::Files::SetDataFolder((top / "data").string());
    EXPECT_EQ(WindowsNativeShare::Share({"six and out.png", "score.png"}), 2);
    Engine::Files::SetDataFolder(before);
    std::filesystem::remove_all(top);
}

TEST(Directory, FilesAreFoundByPattern) {
    const auto top = std::filesystem::temp_directory_path() / ("wendrock-files-" + std::to_string(getpid()));
    std::filesystem::create_directories(top / "below");
    for (const char* name : {"a.txt", "ab.txt", "a.cpp", "below/a.txt"}) Engine::Files::Write((top / name).string(), {});
    const auto count = [&](const char* pattern, SearchOption option) { return Directory().GetFiles(top.string(), pattern, option).size(); };
    EXPECT_EQ(count("*.txt", SearchOption::TopDirectoryOnly), 2u);
    // `?` stands for exactly one character, so "ab.txt" doesn't match, but "a.txt" is found in
    // both folders.
    EXPECT_EQ(count("?.txt", SearchOption::AllDirectories), 2u);
    EXPECT_EQ(count("*", SearchOption::AllDirectories), 4u);
    // The pattern is compared with the file's name alone. Otherwise "below/a.txt" would match
    // "b*".
    EXPECT_EQ(count("b*", SearchOption::AllDirectories), 0u);
    std::filesystem::remove_all(top);
    // A missing folder causes an exception and isn't treated like an empty one.
    EXPECT_ANY_THROW(count("*", SearchOption::TopDirectoryOnly));
}
