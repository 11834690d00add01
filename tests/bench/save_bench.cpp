// module: logic
// Compares the time for saving a player who has all cards with the time for only writing and flushing the same bytes. Fails if saving takes more than
// three times as long.
#include "engine/core/clock.h"
#include "logic/core/globals.h"
#include "logic/data/local_save_player_data.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/meta_data_model.h"
#include "logic/data/remote/lumbrook_remote_save_player_data.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/screen_models.h"
#include "tests/bench/seconds.h"
#include <algorithm>
#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <unistd.h>

using namespace Logic;

/// Returns the median, because other programs that use the disk can slow some runs.
static double middle(std::vector<double>& times) {
    const auto half = times.begin() + static_cast<std::ptrdiff_t>(times.size() / 2);
    std::ranges::nth_element(times, half);
    return *half;
}

int main() {
    const auto folder = std::filesystem::temp_directory_path() / "wendrock-save-bench";
    Engine::Files::SetDataFolder(folder.string());
    MetaData::Initialise(false);
    MetaData::Instance->LoadConstants();
    MetaData::Instance->LoadData();
    Globals::ScreenModels = std::make_shared<ScreenModels>();
    Globals::SetPlayerData(Tech::New<LocalSavePlayerData>(), Tech::New<LumbrookRemoteSavePlayerData>());
    Globals::LocalPlayerData->Initialise();
    Globals::RemotePlayerData->Initialise();
    for (const auto& card : MetaData::Instance->AllCardCharacterData)
        if (card->ID < 90) Saved<CardsDataModel>()->AddCards(card->ID, 20);

    RemoteSaveBackUpHandler handler;
    const auto save = [&handler] {
        const auto file = handler.CreateBackUpData(*Globals::RemotePlayerData, LumbrookRemoteSavePlayerData::RemoteDataModelTypes());
        file->Initialise();
        if (!file->SaveAsync()->Value.DidSucceed) std::abort();
        file->Delete();
        Tech::Service::UpdateAll(0); // frees deleted objects, as each frame does
    };
    Saved<MetaDataModel>()->SetSaveDateTime();
    save();
    const auto bytes = Engine::Files::Read(RemoteSaveBackUpHandler::BackUpFilePath());
    const auto write = [&] {
        const int file = open((folder / "floor.bin").c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
        if (::write(file, bytes.data(), bytes.size()) < 0 || fsync(file) != 0) std::abort();
        close(file);
    };
    const bool isQuick = isOnce(10, [&] {
        std::vector<double> floors, costs;
        for (int i = 0; i < 101; ++i) { // alternates between both, because other programs that use the disk then slow them equally
            floors.push_back(secondsOf(write));
            costs.push_back(secondsOf(save));
        }
        const double floor = middle(floors), cost = middle(costs);
        std::printf("saving a player with all cards (%zu bytes): %.0f us, %.2f times writing and flushing the bytes (at most 3)\n", bytes.size(),
                    cost * 1e6, cost / floor);
        return cost <= 3 * floor;
    });
    std::filesystem::remove_all(folder);
    Globals::Clear();
    Tech::Transient::EndAll();
    return isQuick ? 0 : 1;
}
