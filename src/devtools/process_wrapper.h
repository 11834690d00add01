#pragma once
#include <functional>
#include <string>
#include <vector>

/// Runs another program and waits for it, without a shell. The program's standard input is empty.
namespace DevTools::ProcessWrapper {

struct StartInfo {
    std::string ExePath;
    std::vector<std::string> Arguments;
};

StartInfo createDefaultStartInfo(const std::string& exePath);
/// Returns the program's output without the newlines at the end. Like `startAndWaitForProcess`, throws `std::system_error` if the program can't be
/// started.
std::string runProcessAndReturnOutput(const StartInfo& startInfo);
/// Calls `tell` for each line of output. If `tell` is empty, logs the lines. Kills the program after the timeout; -1: no timeout. Returns the exit
/// code.
int startAndWaitForProcess(const StartInfo& startInfo, int timeOutTimeInMilliSeconds = -1, std::function<void(const std::string& line)> tell = {});

}
