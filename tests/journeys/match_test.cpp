#include "host/robot.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/player_lost_match_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/meta/meta_data.h"
#include "logic/networking/match_packets.h"
#include "logic/screens/models/game_screen_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "logic/game/client_game_runner.h"
#include "tests/journeys/game_fixture.h"
#include "view/core/game_globals.h"
#include "view/game/server_manager.h"

using Logic::Globals;
using Logic::PacketType;

namespace {

template <class T> Engine::Ref<T> saved() { return Globals::RemotePlayerData->GetDataModel<T>(); }

struct MatchTest : GameTest {
    /// What the player himself has sent.
    std::vector<PacketType> Sent;
    /// The pop-ups that he has seen.
    std::string Told;

    static bool IsBackInMenu() { return Logic::CurrentSectionType() == Logic::SectionType::FrontEnd && !Globals::SectionController->IsTransitioning(); }

    void Play(const std::function<bool()>& isOver) {
        Host::Robot robot(30, 0);
        std::weak_ptr<Logic::IServer> heard;
        for (int frame = 0; frame < 30 * 600 && !isOver(); ++frame) {
            if (const auto& popUp = Globals::PopUps->CurrentPopUp; popUp && Told.find(Engine::NameOf(popUp->Type())) == std::string::npos) Told += " " + Engine::NameOf(popUp->Type());
            robot.Step();
            Engine::App::Step(1 / 30.f);
            const auto server = View::GameGlobals::ServerManager->Server;
            if (server && server != heard.lock()) listen(*server);
            heard = server;
        }
        ASSERT_TRUE(isOver()) << "The match hangs";
    }

private:
    void listen(Logic::IServer& server) {
        On(server.PacketManager().MessageReceived, [this, own = saved<Logic::PlayerDataModel>()->GetPlayerData()->PlayerSessionID](const Tech::Networking::NetworkMessage& message) {
            const auto& packet = *message.Packet;
            const auto note = [&](const auto& record) {
                if (record.PlayerSessionID == own) Sent.push_back(Logic::TypeOf(packet));
            };
            switch (Logic::TypeOf(packet)) {
            case PacketType::BowlerSelection: return note(Logic::Read<Logic::BowlerSelectionData>(packet));
            case PacketType::BatSelection: return note(Logic::Read<Logic::BatSelectionData>(packet));
            case PacketType::PlayerBallStrike: return note(Logic::Read<Logic::PlayerBallStrike>(packet));
            case PacketType::PlayerRoundScore: return note(Logic::Read<Logic::PlayerRoundScore>(packet));
            case PacketType::EndOfPlayerOVer: return note(Logic::Read<Logic::EndOfPlayerOver>(packet));
            case PacketType::ReadyToContinueGame: return note(Logic::Read<Logic::ReadyToContinueGame>(packet));
            default: return;
            }
        });
    }
};

}

TEST_F(MatchTest, IsPlayedToItsEndAndSettledOnce) {
    StartInMenu();
    const auto coins = Globals::ConsumablesManager->GetSoftCurrencyAmount();
    const int trophies = Globals::ConsumablesManager->GetTrophiesAmount();
    Play([] { return saved<Logic::StatsDataModel>()->TotalMatches == 1 && IsBackInMenu(); });

    using enum PacketType;
    std::vector<PacketType> over{BowlerSelection, BatSelection};
    for (int ball = 0; ball < 6; ++ball) over.insert(over.end(), {PlayerBallStrike, PlayerRoundScore});
    over.insert(over.end(), {EndOfPlayerOVer, ReadyToContinueGame});
    ASSERT_GE(Sent.size(), over.size());
    EXPECT_EQ(std::vector(Sent.begin(), Sent.begin() + static_cast<std::ptrdiff_t>(over.size())), over);

    const auto& stadium = *Logic::MetaData::Instance->AllStadiums.front();
    const auto stats = saved<Logic::StatsDataModel>();
    const bool hasWon = stats->TotalWins == 1;
    EXPECT_EQ(Globals::ConsumablesManager->GetSoftCurrencyAmount(), coins - stadium.EntryFee + (hasWon ? stadium.Prize : 0));
    EXPECT_EQ(Globals::ConsumablesManager->GetTrophiesAmount(), hasWon ? trophies + stadium.TrophiesWin : std::max(0, trophies - stadium.TrophiesLoss));
    EXPECT_EQ(stats->WinLossResults.front(), hasWon);
    EXPECT_FALSE(saved<Logic::PlayerLostMatchDataModel>()->HasLostMatchRecorded());
}

/// Whoever ends the app in a match has paid for it, and is told so when he comes back.
TEST_F(MatchTest, IsLostWhenTheAppEnds) {
    StartInMenu();
    const auto coins = Globals::ConsumablesManager->GetSoftCurrencyAmount();
    Play([] { return saved<Logic::PlayerLostMatchDataModel>()->HasLostMatchRecorded(); });
    Wait(2);
    End();
    Start();
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd));
    EXPECT_EQ(Globals::ConsumablesManager->GetSoftCurrencyAmount(), coins - Logic::MetaData::Instance->AllStadiums.front()->EntryFee);
    EXPECT_TRUE(saved<Logic::PlayerLostMatchDataModel>()->HasLostMatchRecorded());
    EXPECT_FALSE(saved<Logic::StatsDataModel>()->WinLossResults.front());
}

/// What decides a match when the exchange stalls, and what the player is told.
TEST_F(MatchTest, IsDecidedByWhoeverBreaksOff) {
    const auto goAway = [](double seconds) {
        Engine::App::Pause(true);
        Engine::Clock::Advance(seconds);
        Engine::App::Pause(false);
    };
    const auto setNetwork = [](Engine::Reach reach) { return [reach] { Engine::Network::SetReach(reach); }; };
    struct Case {
        const char* Name;
        std::function<void()> Happens;
        const char* Ends;
    };
    StartInMenu();
    saved<Logic::StatsDataModel>()->TotalMatches = 10; // past the scripted opponents
    const auto screen = Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>();
    for (const Case& test : {Case{"the network is gone", setNetwork(Engine::Reach::None), "lost NetworkConnection"},
                             Case{"30 seconds away", [&] { goAway(31); }, "lost NetworkConnectionBackground"},
                             Case{"10 seconds away, and the clock set forward", [&] { goAway(10), Engine::Clock::Jump(86400); }, "played"},
                             Case{"the clock set back", [] { Engine::Clock::Jump(-86400); }, "played"}}) {
        SCOPED_TRACE(test.Name);
        Play([&] { return screen->GameRunner && screen->GameRunner->GameModel.CurrentTurn == 2; });
        Told.clear();
        test.Happens();
        Play(IsBackInMenu);
        setNetwork(Engine::Reach::Local)();
        const char* result = saved<Logic::StatsDataModel>()->WinLossResults.front() ? "won" : "lost";
        EXPECT_EQ((screen->EarlyDisconnectException ? result : "played") + Told, test.Ends);
    }
}
