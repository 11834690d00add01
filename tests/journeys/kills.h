#pragma once
#include "engine/core/app.h"
#include "tests/journeys/game_fixture.h"
#include <fstream>
#include <functional>
#include <iostream>
#include <sys/wait.h>

/// The files that remain if the app is killed after frame `Frame`: those of the game and of the stand-in web service, which share a folder.
struct Moment {
    using Folder = std::map<std::string, std::string>;

    int Frame = 0;
    Folder Disk;

    static Folder Read(const std::string& path) {
        Folder files;
        for (const auto& entry : std::filesystem::directory_iterator(path)) {
            if (!entry.is_regular_file()) continue;
            auto& bytes = files[entry.path().filename().string()];
            bytes.resize(entry.file_size()); // reads the whole file in one call, which is fast enough to run after every frame
            std::ifstream(entry.path(), std::ios::binary).read(bytes.data(), static_cast<std::streamsize>(bytes.size()));
        }
        return files;
    }
};

/// Records a moment after the first frame and after each frame that has changed a file, until `Take`. Calls `each` after every frame; `isNew`: a
/// moment was recorded.
class Moments {
public:
    explicit Moments(std::function<void(bool isNew)> each = {}) : _each(std::move(each)) {
        _line = Engine::App::During(Engine::Phase::End, [this](float) {
            ++_frame;
            auto disk = Moment::Read(Engine::Files::DataFolder());
            const bool isNew = _all.empty() || _all.back().Disk != disk;
            if (isNew) _all.push_back({_frame, std::move(disk)});
            if (_each) _each(isNew);
        });
    }
    /// Ends the recording and returns the moments.
    std::vector<Moment> Take() {
        _line = nullptr;
        return std::move(_all);
    }
    int Frames() const { return _frame; }

private:
    std::vector<Moment> _all;
    std::function<void(bool)> _each;
    int _frame = 0;
    Engine::Ref<void> _line;
};

/// Returns how often a test kills the app: the value of this environment variable, or `usual` if it isn't set.
inline std::size_t KillsWanted(const char* variable, std::size_t usual) {
    const char* wanted = std::getenv(variable);
    return wanted ? std::stoul(wanted) : usual;
}

/// Restarts the game about `kills` times, each time in its own process and with the files of another moment. The moments are evenly spread. `look`
/// checks the restarted game and returns the number of a fault; 0: none. `faults` explains these numbers.
inline void StartAgainAfter(const std::vector<Moment>& moments, std::size_t kills, const std::function<int(const Moment&)>& look,
                            const std::string& faults) {
    const std::size_t step = std::max<std::size_t>(1, moments.size() / std::max<std::size_t>(1, kills));
    std::map<pid_t, int> running; // process -> frame after which the app was killed
    int total = 0;
    const auto collect = [&] {
        int status = 0;
        const auto child = ::wait(&status);
        const int result = WIFEXITED(status) ? WEXITSTATUS(status) : 100 + WTERMSIG(status);
        EXPECT_EQ(result, 0) << "killed after frame " << running[child] << " (" << faults << ")";
        running.erase(child);
    };
    for (std::size_t i = step - 1; i < moments.size(); i += step) {
        if (running.size() == 3) collect();
        const pid_t child = ::fork();
        if (child == 0) {
            const std::string folder = Engine::Files::DataFolder() + "/after-" + std::to_string(moments[i].Frame);
            std::filesystem::create_directories(folder);
            for (const auto& [name, bytes] : moments[i].Disk) std::ofstream(folder + "/" + name, std::ios::binary) << bytes;
            Engine::Files::SetDataFolder(folder);
            Host::StartServices();
            Host::StartGame();
            ::_exit(look(moments[i]));
        }
        running[child] = moments[i].Frame;
        ++total;
    }
    while (!running.empty()) collect();
    std::cout << total << " kills\n";
}
