// No save may be lost: these tests kill the process while it saves, simulate a power cut before each step of saving, and fill the disk.
//   SAVE_KILLS=10000 build/debug/test_logic_data --gtest_filter='*SurvivingSaves*'    more kills
#include "logic/data/models/meta_data_model.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/data/remote/remote_save_backup_handler.h"
#include "tests/logic/player_fixture.h"
#include <csignal>
#include <fstream>
#include <set>
#include <sys/wait.h>

using namespace Logic;

namespace {

using Contents = std::map<std::string, Engine::Bytes>; // of all files in the data folder, by name

/// Reads the files without `Engine::Files`, which is tested here.
Contents readFolder() {
    Contents files;
    for (const auto& entry : std::filesystem::directory_iterator(PlayerTest::Folder)) {
        std::ifstream file(entry.path(), std::ios::binary);
        files[entry.path().filename().string()].assign(std::istreambuf_iterator<char>(file), {});
    }
    return files;
}

void restore(const Contents& files) {
    std::filesystem::remove_all(PlayerTest::Folder);
    std::filesystem::create_directories(PlayerTest::Folder);
    for (const auto& [name, bytes] : files) std::ofstream(PlayerTest::Folder + "/" + name, std::ios::binary) << Engine::ToString(bytes);
}

/// One of the files that store a player's data. `generation`: the number of the save, which is stored as part of the data.
struct SaveFile {
    const char* Name;
    std::function<PlayerDataResult(int generation)> Save;
    /// Returns the stored generation, or nothing if the file can't be read.
    std::function<std::optional<int>()> Load;
};

std::ostream& operator<<(std::ostream& out, const SaveFile& file) {
    return out << file.Name;
}

PlayerDataResult saveLocal(int generation) {
    const auto player = SavedHere<LocalPlayerDataModel>();
    player->PreviousPlace = generation;
    player->LastMatchLogs.assign(static_cast<std::size_t>(generation % 7 * 3000), 'x'); // varies the length of the file
    return Globals::LocalPlayerData->SaveAsync()->Value;
}

std::optional<int> loadLocal() {
    const auto store = Tech::New<LocalSavePlayerData>();
    const auto result = store->LoadAsync()->Value;
    const int place = store->GetDataModel<LocalPlayerDataModel>()->PreviousPlace;
    store->Delete();
    return result.DidSucceed ? std::optional(place) : std::nullopt;
}

PlayerDataResult saveBackUp(int generation) {
    Saved<WalletDataModel>()->Consumables.At(ConsumableType::SoftCurrency).Value = generation;
    Saved<MetaDataModel>()->SetSaveDateTime();
    const auto store = RemoteSaveBackUpHandler().CreateBackUpData(*Globals::RemotePlayerData, LumbrookRemoteSavePlayerData::RemoteDataModelTypes());
    store->Initialise();
    const auto result = store->SaveAsync()->Value;
    store->Delete();
    return result;
}

std::optional<int> loadBackUp() {
    const auto store = RemoteSaveBackUpHandler().CreateBackUpData(LumbrookRemoteSavePlayerData::RemoteDataModelTypes());
    const auto result = store->LoadAsync()->Value;
    const auto coins = store->GetDataModel<WalletDataModel>()->Consumables.At(ConsumableType::SoftCurrency).IntValue();
    store->Delete();
    return result.DidSucceed ? std::optional(coins) : std::nullopt;
}

struct SurvivingSaves : PlayerTest, testing::WithParamInterface<SaveFile> {};

INSTANTIATE_TEST_SUITE_P(Files, SurvivingSaves,
                         testing::Values(SaveFile{"LocalPlayerData", saveLocal, loadLocal},
                                         SaveFile{"RemoteSaveBackUp", saveBackUp, loadBackUp}),
                         [](const auto& info) { return std::string(info.param.Name); });

}

// A child process saves in a loop and reports each finished save through a pipe. It is killed after a different delay each time.
TEST_P(SurvivingSaves, AKilledProcessLosesNoFinishedSave) {
    const auto& file = GetParam();
    const char* wanted = std::getenv("SAVE_KILLS");
    const int kills = wanted ? std::atoi(wanted) : 40;
    ASSERT_TRUE(file.Save(1).DidSucceed);
    int last = 1;
    for (int i = 0; i < kills; ++i) {
        int line[2];
        ASSERT_EQ(pipe(line), 0);
        const auto child = fork();
        if (child == 0) {
            close(line[0]);
            for (int generation = last + 1;; ++generation) {
                if (!file.Save(generation).DidSucceed) _exit(1);
                if (::write(line[1], &generation, sizeof generation) != sizeof generation) _exit(1);
            }
        }
        close(line[1]);
        int reported;
        // Waits for the first finished save, so that the child is killed while it saves.
        ASSERT_EQ(::read(line[0], &reported, sizeof reported), static_cast<ssize_t>(sizeof reported)) << "the child couldn't save";
        usleep(static_cast<useconds_t>(i * 7919 % 3000));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        for (int next; ::read(line[0], &next, sizeof next) == static_cast<ssize_t>(sizeof next);) reported = next;
        close(line[0]);
        const auto found = file.Load();
        ASSERT_TRUE(found) << "kill " << i << ": the save can't be read";
        ASSERT_GE(*found, reported) << "kill " << i << ": a save that was reported as done is missing";
        last = *found;
    }
}

namespace {

/// Collects what the disk may contain after a power cut before each step of a save. All or half of the bytes that weren't flushed may be missing.
/// Until the folder is flushed, a replaced file may still have its old content.
struct Disk {
    std::vector<std::pair<std::string, Contents>> Cuts; // when the power is cut, and what the disk then contains

    void Step(std::string_view step, const std::string& path) {
        const auto name = std::filesystem::path(path).filename().string();
        AddCuts("before " + std::string(step));
        if (step == "open") _unflushed.insert(name);
        if (step == "flush") _flushing = name;
        if (step == "rename") {
            _replaced.try_emplace(name, readFolder().at(name));
            // The unflushed bytes of the temporary file now belong to this name.
            if (std::erase_if(_unflushed, [&](const auto& beside) { return beside.starts_with(name + "."); }) != 0) _unflushed.insert(name);
        }
        if (step == "flush folder") _flushesFolder = true;
    }
    void AddCuts(const std::string& when) {
        // A flush is complete when the next step begins.
        if (!_flushing.empty()) _unflushed.erase(std::exchange(_flushing, ""));
        if (std::exchange(_flushesFolder, false)) _replaced.clear();
        const auto now = readFolder();
        Cuts.emplace_back(when, now);
        for (const auto& name : _unflushed)
            for (const std::size_t part : {std::size_t{0}, now.at(name).size() / 2}) {
                auto cut = now;
                cut[name].resize(part);
                Cuts.emplace_back(when + ", " + name + " cut", cut);
            }
        for (const auto& [name, old] : _replaced) {
            auto cut = now;
            cut[name] = old;
            Cuts.emplace_back(when + ", old " + name, cut);
        }
    }

private:
    std::set<std::string> _unflushed;
    Contents _replaced; // old files whose replacement may be undone, because the folder hasn't been flushed
    std::string _flushing;
    bool _flushesFolder = false;
};

}

TEST_P(SurvivingSaves, APowerCutAtAnyStepLosesNoFinishedSave) {
    const auto& file = GetParam();
    ASSERT_TRUE(file.Save(1).DidSucceed);
    Disk disk;
    Engine::Files::OnStep([&](std::string_view step, const std::string& path) { disk.Step(step, path); });
    ASSERT_TRUE(file.Save(2).DidSucceed);
    Engine::Files::OnStep({});
    const auto duringSave = disk.Cuts.size();
    disk.AddCuts("after the save was reported as done");
    ASSERT_GT(duringSave, 0u) << "the steps of the save weren't recorded";
    for (std::size_t i = 0; i < disk.Cuts.size(); ++i) {
        SCOPED_TRACE("power cut " + disk.Cuts[i].first);
        restore(disk.Cuts[i].second);
        const auto found = file.Load();
        ASSERT_TRUE(found) << "the save can't be read after a power cut";
        EXPECT_GE(*found, i < duringSave ? 1 : 2);
        EXPECT_TRUE(file.Save(3).DidSucceed) << "files left by the power cut prevent the next save";
    }
}

TEST_P(SurvivingSaves, AFullDiskKeepsTheOldSaveAndReportsAnError) {
    const auto& file = GetParam();
    ASSERT_TRUE(file.Save(1).DidSucceed);
    const auto files = readFolder().size();
    for (const std::string fails : {"open", "write", "flush", "rename"}) {
        SCOPED_TRACE(fails);
        Engine::Files::OnStep([&](std::string_view step, const std::string&) {
            if (step == fails) throw Engine::FileError("No space left on device");
        });
        const auto result = file.Save(2);
        Engine::Files::OnStep({});
        EXPECT_FALSE(result.DidSucceed);
        EXPECT_EQ(result.ErrorMessage, "Failed to save Local Save Data with exception: No space left on device");
        EXPECT_EQ(file.Load(), 1);
        EXPECT_EQ(readFolder().size(), files) << "a save that failed on a full disk left a temporary file";
    }
    EXPECT_TRUE(file.Save(3).DidSucceed);
    EXPECT_EQ(file.Load(), 3);
}
