/*
 * Starts a program with its standard output connected to a pipe, and collects that output until
 * the program exits or its time is up. `Process` owns the pipe's reading end and the child's id;
 * its destructor kills a child that still runs. `follow` alternates between checking for the exit
 * and reading, and passes each piece of text on. One public function joins the pieces into a
 * string, the other cuts them into lines and applies the timeout.
 */
#include "devtools/process_wrapper.h"
#include "engine/core/text.h"
#include "tech/general/log.h"
#include <chrono>
#include <csignal>
#include <fcntl.h>
#include <poll.h>
#include <spawn.h>
#include <sys/wait.h>
#include <system_error>
#include <thread>
#include <unistd.h>

namespace DevTools::ProcessWrapper {

namespace {

using Clock = std::chrono::steady_clock;
using std::chrono::milliseconds;

// Takes an error number, because `posix_spawnp` returns its error while `pipe2` leaves it in
// `errno`.
void check(int error, const std::string& what) {
    if (error != 0) throw std::system_error(error, std::generic_category(), what);
}

class Process {
public:
    explicit Process(const StartInfo& info) {
        int pipe[2];
        // Close-on-exec keeps both ends out of started programs. The copy that `dup2` makes as
        // standard output lacks this flag and stays open.
        check(pipe2(pipe, O_CLOEXEC) == 0 ? 0 : errno, "pipe");
        _output = pipe[0];
        std::vector<char*> words{const_cast<char*>(info.ExePath.c_str())};
        for (const auto& word : info.Arguments) words.push_back(const_cast<char*>(word.c_str()));
        words.push_back(nullptr);
        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        posix_spawn_file_actions_addopen(&actions, STDIN_FILENO, "/dev/null", O_RDONLY, 0);
        posix_spawn_file_actions_adddup2(&actions, pipe[1], STDOUT_FILENO);
        const int error = posix_spawnp(&_id, info.ExePath.c_str(), &actions, nullptr, words.data(), environ);
        posix_spawn_file_actions_destroy(&actions);
        // While this process held the writing end, the output would never end.
        close(pipe[1]);
        // If the constructor throws, the destructor doesn't run, so the reading end must be closed
        // here.
        if (error != 0) close(_output);
        check(error, info.ExePath);
    }
    ~Process() {
        close(_output);
        if (!HasExited()) Kill();
    }
    Process(const Process&) = delete;

    /// Waits for output and returns it. Empty after a timeout, or at the end of the output.
    std::string Read(int milliseconds) {
        pollfd waiting{_output, POLLIN, 0};
        if (_isAtEnd || poll(&waiting, 1, milliseconds) <= 0) return {};
        char text[4096];
        const auto count = read(_output, text, sizeof text);
        // A count of 0 is the end of the output. An interrupted read is tried again later; other
        // errors count as the end.
        _isAtEnd = count == 0 || (count < 0 && errno != EINTR);
        return {text, text + std::max<ssize_t>(0, count)};
    }
    bool IsAtEnd() const { return _isAtEnd; }
    // Remembers the exit, because `waitpid` reports it only once and the system may then reuse the
    // id.
    bool HasExited() { return _hasExited || (_hasExited = waitpid(_id, &_status, WNOHANG) == _id); }
    void Kill() {
        kill(_id, SIGKILL);
        while (waitpid(_id, &_status, 0) < 0 && errno == EINTR) {}
        _hasExited = true;
    }
    // Valid only after the exit. A process killed by signal 9 gives 128 + 9 = 137.
    int ExitCode() const { return WIFEXITED(_status) ? WEXITSTATUS(_status) : 128 + WTERMSIG(_status); }

private:
    pid_t _id = 0;
    int _output = -1, _status = 0;
    bool _isAtEnd = false, _hasExited = false;
};

/// Reads until the process has exited, not until its output ends: the process may close its output earlier, or another process may keep it open.
void follow(Process& process, const std::function<void(const std::string&)>& heard, const std::function<bool()>& isLate) {
    while (!process.HasExited()) {
        if (isLate()) return;
        // At the end of the output `Read` returns at once, so without the pause this loop would
        // keep a processor busy.
        if (process.IsAtEnd()) std::this_thread::sleep_for(milliseconds(2));
        else if (const auto text = process.Read(20); !text.empty()) heard(text);
    }
    // Fetches, without waiting, what the process wrote just before it exited.
    for (auto text = process.Read(0); !text.empty(); text = process.Read(0)) heard(text);
}

}

StartInfo createDefaultStartInfo(const std::string& exePath) { return {exePath, {}}; }

std::string runProcessAndReturnOutput(const StartInfo& startInfo) {
    Process process(startInfo);
    std::string output;
    follow(process, [&](const std::string& text) { output += text; }, [] { return false; });
    // For "ab\r\n" this erases from index 2. If nothing but newlines is found, `npos` + 1 wraps to
    // 0 and the string becomes empty.
    output.erase(output.find_last_not_of("\r\n") + 1);
    return output;
}

int startAndWaitForProcess(const StartInfo& startInfo, int timeOutTimeInMilliSeconds, std::function<void(const std::string&)> tell) {
    Tech::Log::Info(Engine::Join(startInfo.Arguments, " "));
    if (!tell) tell = [](const std::string& line) { Tech::Log::Info("Process: " + line); };
    const auto end = Clock::now() + milliseconds(timeOutTimeInMilliSeconds);
    Process process(startInfo);
    std::string line;
    follow(process,
           [&](const std::string& text) {
               for (const char c : text) {
                   // A line may arrive in several pieces, so `line` keeps its beginning between
                   // calls.
                   if (c == '\n') tell(std::exchange(line, ""));
                   else line += c;
               }
           },
           [&] { return timeOutTimeInMilliSeconds != -1 && Clock::now() >= end; });
    // The last line may lack a newline.
    if (!line.empty()) tell(line);
    if (!process.HasExited()) {
        process.Kill();
        Tech::Log::Error("Process Exceeded its wait time and has been killed.");
    }
    return process.ExitCode();
}

}
