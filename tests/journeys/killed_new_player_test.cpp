// Kills the app of a new player after any frame from the start to the first saves in the menu, while the web service responds immediately, late or
// never. After the next start, with a working service, the player must be able to continue, and must have everything that was reported as saved.
//   NEW_PLAYER_KILLS=10000 build/debug/test_journeys --gtest_filter='*/NewPlayer.*'    kills the app after each frame that has changed a file
#include "logic/data/consumable_manager.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/data/remote/lumbrook_remote_save_player_data.h"
#include "tests/journeys/kills.h"
#include <iostream>

using namespace Engine;
using Logic::Globals;
using Logic::PlayerDataFuture;

namespace {

std::int64_t& coins() {
    return Logic::Saved<Logic::WalletDataModel>()->Consumables.At(Logic::ConsumableType::SoftCurrency).Value;
}
bool hasId() { return Globals::LocalPlayerData && Logic::SavedHere<Logic::LocalPlayerDataModel>()->HasPlayerID(); }

struct Pace {
    const char* Name;
    const char* Seconds;
    bool IsSilentAfterId;
};

struct NewPlayer : GameTest, testing::WithParamInterface<Pace> {
    /// Starts the app for the first time, repeatedly earns coins and saves, and meanwhile goes from the tutorial to the menu.
    std::vector<Moment> play() {
        std::vector<std::pair<PlayerDataFuture, std::int64_t>> saves;
        std::int64_t saved = 0;
        Script("web_service.seconds", GetParam().Seconds);
        Moments moments([&](bool isNew) {
            if (GetParam().IsSilentAfterId && hasId()) Script("web_service.seconds", "1000");
            for (const auto& [save, amount] : saves)
                if (save->HasValueBeenSet && save->Value.DidSucceed) saved = std::max(saved, amount);
            if (isNew) _savedCoins.push_back(saved);
            else _savedCoins.back() = saved;
        });
        Start();
        EXPECT_TRUE(WaitFor(Logic::SectionType::Tutorial));
        Globals::AssignPlayerIDDoRemoteSaveGlobals(false);
        Logic::Saved<Logic::OnBoardingDataModel>()->UpdateOnBoardingState(Logic::OnBoardingStates::Tutorial_Complete, false, true);
        for (int i = 0; i < 16; ++i) {
            coins() += 10;
            saves.emplace_back(Globals::RemotePlayerData->SaveAsync(), coins());
            if (i == 4) Globals::SectionController->TransitionToSection(Logic::SectionType::FrontEnd, "NewPlayer");
            Wait(0.4f);
        }
        End();
        Script("web_service.seconds", "0");
        auto all = moments.Take();
        std::cout << GetParam().Name << ": " << moments.Frames() << " frames, " << all.size() << " different states of the files\n";
        return all;
    }

    /// Checks the restarted game. Returns the number of the fault that was found; 0: none.
    static int look(std::int64_t savedCoins) {
        if (!Ui::StepUntil(HasStarted, 60)) return 1;
        if (!hasId()) Globals::AssignPlayerIDDoRemoteSaveGlobals(false);
        if (!Ui::StepUntil([] { return hasId() && Globals::RemotePlayerData->SaveDataInitiallyLoaded; }, 60)) return 2;
        if (coins() < savedCoins) return 3;
        const auto save = Globals::RemotePlayerData->SaveAsync();
        if (!Ui::StepUntil([&] { return save->HasValueBeenSet; }, 60) || !save->Value.DidSucceed) return 4;
        return 0;
    }

    std::vector<std::int64_t> _savedCoins; // for each moment, the coins that were reported as saved
};

TEST_P(NewPlayer, ANewPlayerCanContinueNoMatterWhenHisFirstRunIsKilled) {
    const auto moments = play();
    ASSERT_GT(moments.size(), 3u);
    StartAgainAfter(
        moments, KillsWanted("NEW_PLAYER_KILLS", 4),
        [&](const Moment& moment) { return look(_savedCoins.at(static_cast<std::size_t>(&moment - moments.data()))); },
        "1: the game doesn't start, 2: the player gets no id, 3: a save is lost, 4: the next save fails");
}
INSTANTIATE_TEST_SUITE_P(WebService, NewPlayer,
                         testing::Values(Pace{"RespondsImmediately", "0", false}, Pace{"RespondsAfterASecond", "1", false},
                                         Pace{"NeverResponds", "1000", false}, Pace{"StopsRespondingAfterTheId", "0", true}),
                         [](const auto& one) { return std::string(one.param.Name); });
}
