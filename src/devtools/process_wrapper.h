#pragma once
#include <functional>
#include <string>
#include <vector>

/// Runs another program and waits for it. No shell reads the arguments, and its standard input is empty.
namespace DevTools::ProcessWrapper {

struct StartInfo {
    std::string ExePath;
    std::vector<std::string> Arguments;
};

StartInfo createDefaultStartInfo(const std::string& exePath);
/// All that it wrote, without the newlines at the end. One that can't be started is a `std::system_error`, here and below.
std::string runProcessAndReturnOutput(const StartInfo& startInfo);
/// Tells each line as it comes, or logs it, and gives the exit code. After the time-out the program is killed; -1: there is none.
int startAndWaitForProcess(const StartInfo& startInfo, int timeOutTimeInMilliSeconds = -1, std::function<void(const std::string& line)> tell = {});

}
