#pragma once
#include "tests/journeys/game_fixture.h"
#include <fcntl.h>
#include <iostream>
#include <sqlite3.h>
#include <sys/wait.h>

struct ChildProcess {
    std::string Name; // what it tries
    std::string Folder; // its copy of the data folder; its output is in the file `Folder` + ".txt"
};

/// A test that starts child processes. Each child continues the test from the current frame, with its own copy of the data folder.
struct ForkingTest : GameTest {
    // keeps databases in memory; otherwise all processes would share the web service's file
    ForkingTest() { sqlite3_vfs_register(sqlite3_vfs_find("memdb"), 1); }
    ~ForkingTest() override { sqlite3_vfs_register(sqlite3_vfs_find("unix"), 1); }

    /// Returns true in the child process.
    bool StartChild(const std::string& name) {
        const ChildProcess child{name, Engine::Files::DataFolder() + "-" + std::to_string(++StartedChildren)};
        std::filesystem::copy(Engine::Files::DataFolder(), child.Folder, std::filesystem::copy_options::recursive);
        std::cout.flush();
        if (const pid_t id = ::fork(); id != 0) {
            RunningChildren[id] = child;
            return false;
        }
        Engine::Files::SetDataFolder(child.Folder);
        RedirectOutput(child.Folder + ".txt");
        return true;
    }
    /// Waits until a child process ends, and deletes its data folder. Returns the child and its exit status, as `wait` does.
    std::pair<ChildProcess, int> AwaitChild() {
        int status = 0;
        const pid_t id = ::wait(&status);
        const auto child = RunningChildren.at(id);
        RunningChildren.erase(id);
        std::filesystem::remove_all(child.Folder);
        return {child, status};
    }
    /// Writes everything that this process prints to a file from now on.
    static void RedirectOutput(const std::string& path) {
        const int file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
        ::dup2(file, STDOUT_FILENO);
        ::dup2(file, STDERR_FILENO);
    }

    std::map<pid_t, ChildProcess> RunningChildren;
    int StartedChildren = 0;
};
