// The app of a new player ends after any frame between the icon and the menu, while the web service answers at once, late or never. The next
// start, with a service that works, may leave nobody stuck and lose nothing that was reported as saved.
//   NEW_PLAYER_KILLS=10000 build/debug/test_journeys --gtest_filter='*NewPlayer*'    after every frame that left another disk behind
#include "engine/core/settings.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/data/remote/lumbrook_remote_save_player_data.h"
#include "tests/journeys/game_fixture.h"
#include <fstream>
#include <iostream>
#include <sys/wait.h>

using namespace Engine;
using Logic::Globals;
using Logic::PlayerDataFuture;

namespace {

using Folder = std::map<std::string, std::string>;

Folder readFolder(const std::string& path) {
    Folder files;
    for (const auto& entry : std::filesystem::directory_iterator(path)) {
        std::ifstream file(entry.path(), std::ios::binary);
        files[entry.path().filename().string()].assign(std::istreambuf_iterator<char>(file), {});
    }
    return files;
}

/// What an app leaves behind that ends here. Frames that change nothing on the disk are all the same to the next start.
struct Moment {
    int Frame;
    Folder Disk;
    std::int64_t SavedCoins;
};

std::int64_t& coins() {
    return Globals::RemotePlayerData->GetDataModel<Logic::WalletDataModel>()->Consumables.At(Logic::ConsumableType::SoftCurrency).Value;
}
bool hasId() { return Globals::LocalPlayerData && Globals::LocalPlayerData->GetDataModel<Logic::LocalPlayerDataModel>()->HasPlayerID(); }

struct Pace {
    const char* Name;
    const char* Seconds;
    bool IsSilentAfterId;
};

struct NewPlayer : GameTest, testing::WithParamInterface<Pace> {
    ~NewPlayer() override { Config::Set(PaceKey, "0"); }

    /// Plays from the icon into the menu, earns and saves, and keeps each state of the disk.
    std::vector<Moment> play() {
        std::vector<Moment> moments;
        std::vector<std::pair<PlayerDataFuture, std::int64_t>> saves;
        std::int64_t saved = 0;
        int frame = 0;
        Config::Set(PaceKey, GetParam().Seconds);
        const auto watch = App::During(Phase::End, [&](float) {
            if (GetParam().IsSilentAfterId && hasId()) Config::Set(PaceKey, "1000");
            for (const auto& [save, amount] : saves)
                if (save->HasValueBeenSet && save->Value.DidSucceed) saved = std::max(saved, amount);
            auto disk = readFolder(Files::DataFolder());
            ++frame;
            if (moments.empty() || moments.back().Disk != disk)
                moments.push_back({frame, std::move(disk), saved});
            else
                moments.back().SavedCoins = saved;
        });
        Start();
        EXPECT_TRUE(WaitFor(Logic::SectionType::Tutorial));
        Globals::AssignPlayerIDDoRemoteSaveGlobals(false);
        Globals::RemotePlayerData->GetDataModel<Logic::OnBoardingDataModel>()->UpdateOnBoardingState(Logic::OnBoardingStates::Tutorial_Complete, false, true);
        for (int i = 0; i < 16; ++i) {
            coins() += 10;
            saves.emplace_back(Globals::RemotePlayerData->SaveAsync(), coins());
            if (i == 4) Globals::SectionController->TransitionToSection(Logic::SectionType::FrontEnd, "NewPlayer");
            Wait(0.4f);
        }
        End();
        std::cout << GetParam().Name << ": " << frame << " frames, " << moments.size() << " different disks\n";
        Config::Set(PaceKey, "0");
        return moments;
    }

    /// In a process of its own. 0: all is well.
    static int startAgain(const Moment& moment) {
        const std::string folder = Files::DataFolder() + "/after-" + std::to_string(moment.Frame);
        std::filesystem::create_directories(folder);
        for (const auto& [name, bytes] : moment.Disk) std::ofstream(folder + "/" + name, std::ios::binary) << bytes;
        Files::SetDataFolder(folder);
        Host::StartServices();
        Host::StartGame();
        if (!Ui::StepUntil([] { return Globals::IsInitialised && Logic::CurrentSectionType() != Logic::SectionType::None; }, 60)) return 1;
        if (!hasId()) Globals::AssignPlayerIDDoRemoteSaveGlobals(false);
        if (!Ui::StepUntil([] { return hasId() && Globals::RemotePlayerData->SaveDataInitiallyLoaded; }, 60)) return 2;
        if (coins() < moment.SavedCoins) return 3;
        const auto save = Globals::RemotePlayerData->SaveAsync();
        if (!Ui::StepUntil([&] { return save->HasValueBeenSet; }, 60) || !save->Value.DidSucceed) return 4;
        return 0;
    }

    static constexpr const char* PaceKey = "script.web_service.seconds";
};

TEST_P(NewPlayer, GoesOnWhereverTheFirstRunWasKilled) {
    const auto moments = play();
    ASSERT_GT(moments.size(), 3u);
    const char* wanted = std::getenv("NEW_PLAYER_KILLS");
    const std::size_t kills = wanted ? std::stoul(wanted) : 4, step = std::max<std::size_t>(1, moments.size() / kills);
    std::map<pid_t, int> running; // to the frame after which the first run ended
    const auto collect = [&] {
        int status = 0;
        const auto child = ::wait(&status);
        const int result = WIFEXITED(status) ? WEXITSTATUS(status) : 100 + WTERMSIG(status);
        EXPECT_EQ(result, 0) << "killed after frame " << running[child]
                             << " (1: the game doesn't open, 2: nothing can be saved, 3: a save is lost, 4: the next save fails)";
        running.erase(child);
    };
    for (std::size_t i = step - 1; i < moments.size(); i += step) {
        if (running.size() == 3) collect();
        const pid_t child = ::fork();
        if (child == 0) ::_exit(startAgain(moments[i]));
        running[child] = moments[i].Frame;
    }
    while (!running.empty()) collect();
}
INSTANTIATE_TEST_SUITE_P(WebService, NewPlayer,
                         testing::Values(Pace{"AnswersAtOnce", "0", false}, Pace{"AnswersAfterASecond", "1", false}, Pace{"NeverAnswers", "1000", false},
                                         Pace{"IsSilentAfterTheId", "0", true}),
                         [](const auto& one) { return std::string(one.param.Name); });

}
