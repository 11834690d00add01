#pragma once
#include "engine/core/services.h"
#include "engine/net/room_hub.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/meta/meta_data.h"
#include "logic/networking/front_end_dev_options_logic.h"
#include "logic/networking/room_connection_manager.h"
#include "tests/journeys/match_fixture.h"
#include "tests/logic/ear.h"
#include "tests/logic/game/scripted_side.h"
#include "view/core/game_globals.h"
#include "view/game/server_manager.h"

/// The device of another player, who waits in a room at the first stadium. It sends only the packets that the test asks for.
struct OpponentDevice {
    static constexpr const char* Session = "session of Ravi";

    Engine::Ref<Logic::RoomConnectionManager> Rooms =
        Tech::New<Logic::RoomConnectionManager>(Engine::Services::Get<Engine::RoomService>().NewClient());
    Tech::Networking::RoomPacketManager Packets{Rooms->Client};

    OpponentDevice() {
        Logic::FrontEndDevOptionsLogic::Matchmaking = false; // players meet regardless of their trophies
        Packets.Connect(0);
        Rooms->Connect("other");
        EXPECT_TRUE(Engine::Ui::StepUntil([&] { return Rooms->Client->IsConnected(); }));
        Rooms->JoinRoom({Logic::MetaData::Instance->AllStadiums.front()->ID, 0, 20, 20});
        EXPECT_TRUE(Engine::Ui::StepUntil([&] { return Rooms->PlayersInRoomCount() == 1; }));
    }
    ~OpponentDevice() {
        Logic::FrontEndDevOptionsLogic::Matchmaking = true;
        Rooms->Delete();
    }

    void Send(const Engine::Ref<Logic::Packet>& packet) { Packets.SendPacket(packet, ""); }
    void Send(const Logic::WendrockPacket auto& record) { Send(Logic::ToPacket(record)); }
    /// Waits until the player has joined the room, and introduces the opponent.
    void Greet() {
        ASSERT_TRUE(Engine::Ui::StepUntil([&] { return Rooms->PlayersInRoomCount() == 2; }, 20));
        Send(std::make_shared<Logic::Packet>(static_cast<std::uint32_t>(Logic::PacketType::OpponentData),
                                             ScriptedMatch::player("Ravi", Logic::PlayerType::Human)->ToBytes()));
    }
    /// The opponent's picks for an over.
    static Engine::Ref<Logic::Packet> Bowler() { return Logic::ToPacket(Logic::BowlerSelectionData{Session, card(), 1}); }
    static Engine::Ref<Logic::Packet> Batter() { return Logic::ToPacket(Logic::BatSelectionData{Session, card(), 1}); }
    void SendPicks() {
        Send(Bowler());
        Send(Batter());
    }
    void SendScore(std::uint32_t ball, Logic::RoundScore score = {}) { Send(Logic::PlayerRoundScore{Session, ball, score}); }
    void SendEndOfOver(const std::vector<Logic::RoundScore>& balls, std::uint32_t over = 1) { Send(Logic::EndOfPlayerOver{Session, over, balls}); }
    /// Claims the win because of a missing packet of this player.
    void SendClaim() {
        const auto player = Logic::Saved<Logic::PlayerDataModel>()->PlayerSessionID;
        Send(Logic::PlayerStateChange{player, Logic::PlayerState::Disconnected});
    }

private:
    static std::uint32_t card() { return Logic::PlayerCardDeck::CreateDefaultPlayerDeck().CharacterDeckCardIDs.front(); }
};

/// Searches for opponents, and finds players on other devices.
struct OpponentTest : MatchFixture {
    /// Begins a search for an opponent, with a time limit of 1 to 2 s. The player has completed his first matches, so he can meet other people.
    /// `findsBot`: whether a bot is found at the time limit.
    static void Search(bool findsBot = true) {
        Logic::Saved<Logic::StatsDataModel>()->TotalMatches = 10;
        auto& stadium = *Logic::MetaData::Instance->AllStadiums.front();
        stadium.BotFallbackMin = 1;
        stadium.BotFallbackMax = findsBot ? 9 : 0;
        stadium.NoOpponentMax = 2;
        Logic::Globals::SectionController->TransitionToSection(Logic::SectionType::Game, "OpponentTest");
    }
    /// Searches for an opponent, finds `opponent`, and begins the match.
    static void Meet(OpponentDevice& opponent) {
        Search();
        opponent.Greet();
        opponent.Send(Logic::ReadyForGame{});
        ASSERT_TRUE(Engine::Ui::StepUntil([] { return Match()->GameDeductionComplete; }, 20)) << "the match doesn't begin within 20 s";
    }
    /// Ends this device's connection to the room service. The game then reconnects.
    static void DropConnection() {
        auto& hub = dynamic_cast<Engine::RoomHub&>(Engine::Services::Get<Engine::RoomService>());
        hub.Drop(*View::GameGlobals::RoomConnectionManager->Client, Engine::RoomDisconnect::ServerTimeout);
    }
    /// Waits for the menu. Returns false if it doesn't open, or if the match still exists.
    static bool IsMenuAgain() { return WaitFor(Logic::SectionType::FrontEnd) && !View::GameGlobals::ServerManager->Server && !Match()->GameRunner; }
    static bool ReturnsToMenu() {
        Logic::Globals::SectionController->TransitionToSection(Logic::SectionType::FrontEnd, "OpponentTest");
        return IsMenuAgain();
    }
};
