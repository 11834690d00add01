#pragma once
#include "engine/net/room_hub.h"
#include "logic/game/opponents/room_game_creator.h"
#include "logic/networking/front_end_dev_options_logic.h"
#include "tests/logic/game/match_fixture.h"

/// The opponent's device: only its connection to the room, without a game.
struct Peer : Tech::Transient {
    Engine::Ref<Logic::RoomConnectionManager> Rooms;
    Tech::Networking::RoomPacketManager Packets;
    std::string Heard, OwnSent;

    /// Records in `OwnSent` the types of the packets that the tested device sends. `Heard` doesn't contain the tested device's player data: both
    /// devices run in this process with the same session id, and a device rejects data with its own session id.
    void Watch(Tech::Networking::RoomPacketManager& own) {
        On(own.MessageSent,
           [this](const Tech::Networking::NetworkMessage& message) { OwnSent += Engine::NameOf(Logic::TypeOf(*message.Packet)) + " "; });
    }
    explicit Peer(Engine::RoomService& service) : Rooms(Tech::New<Logic::RoomConnectionManager>(service.NewClient())), Packets(Rooms->Client) {
        On(Packets.MessageReceived, [this](const Tech::Networking::NetworkMessage& message) {
            Heard += Logic::TypeOf(*message.Packet) == Logic::PacketType::EmojiMessage
                         ? std::to_string(static_cast<int>(Logic::Read<Logic::EmojiMessage>(*message.Packet).EmojiType))
                         : Engine::NameOf(Logic::TypeOf(*message.Packet)) + " ";
        });
        Packets.Connect(0);
    }
    void Send(const Engine::Ref<Logic::Packet>& packet) { Packets.SendPacket(packet, ""); }
    void SendRecord(const Engine::Ref<Logic::PlayerData>& player) { Send(Logic::OpponentDataPacket(*player)); }
};

/// Two devices that are connected to a service for rooms. The opponent's device, `Other`, runs no game.
struct RoomMatchTest : MatchTest {
    Engine::RoomHub Hub;
    Engine::Ref<Logic::RoomConnectionManager> Rooms = Tech::New<Logic::RoomConnectionManager>(Hub.NewClient());
    Engine::Ref<Peer> Other = Tech::New<Peer>(Hub);
    Engine::Ref<Logic::RoomServer> Server = Tech::New<Logic::RoomServer>(Rooms);
    Engine::Ref<Sides> Factory = std::make_shared<Sides>(Server);
    static constexpr int Trophies = 20;

    RoomMatchTest() {
        Logic::SavedHere<Logic::LocalPlayerDataModel>()->SetPlayerID("own");
        Other->Watch(static_cast<Tech::Networking::RoomPacketManager&>(Server->PacketManager()));
        const auto own = Server->Connect(), others = Other->Rooms->Connect("other");
        step(5);
        EXPECT_TRUE(own->Value && others->Value);
    }
    ~RoomMatchTest() override { Logic::FrontEndDevOptionsLogic::Matchmaking = true; }

    /// The network is gone, and the room service has noticed that this device is disconnected.
    void goOffline() {
        Engine::Network::SetReach(Engine::Reach::None);
        Hub.Drop(*Rooms->Client, Engine::RoomDisconnect::ServerTimeout);
    }
    static Logic::MatchmakingData wish() { return {Logic::MetaData::Instance->AllStadiums.front()->ID, Trophies, 20, 20}; }
    Engine::Ref<Logic::RoomGameCreator> creator() {
        const auto settings = std::make_shared<Logic::GameSettings>(Logic::RoundBasedMode(3), Logic::MetaData::Instance->AllStadiums.front(),
                                                                    Logic::MatchMakingBracketType::Neutral);
        return Tech::New<Logic::RoomGameCreator>(Server, remote<Logic::PlayerDataModel>()->GetPlayerData(), settings, Factory, Trophies);
    }
    Engine::Ref<Peer> newPeer(const std::string& name) {
        const auto peer = Tech::New<Peer>(Hub);
        peer->Rooms->Connect(name);
        step(5);
        return peer;
    }
    /// Enters the room in which `Other` waits, and creates the match.
    Logic::GameCreationResult meet() {
        Other->Rooms->JoinRoom(wish());
        step(5);
        const auto game = creator()->CreateGame();
        step(10);
        Other->SendRecord(ScriptedMatch::player("Ravi", Logic::PlayerType::Human));
        step(5);
        EXPECT_TRUE(game->HasValueBeenSet);
        return game->Value;
    }
    /// Starts the match against Ravi, and sends his picks for the first over. Tests send Ravi's balls through `Other`.
    Engine::Ref<Logic::ClientGameRunner> begin(const std::function<Logic::RoundScore(std::uint32_t ball)>& play, std::uint16_t overs = 3) {
        const auto runner = std::dynamic_pointer_cast<Logic::ClientGameRunner>(meet().GameRunner);
        runner->GameModel.Settings->Mode.NumberOfOvers = overs;
        const auto own = Factory->Made.at(0), other = Factory->Made.at(1);
        own->Runner = runner;
        own->Play = [play](std::uint32_t, std::uint32_t ball) { return play(ball); };
        other->IsPicking = false;
        runner->RunGame();
        const auto& ravi = other->PlayerData->PlayerSessionID;
        const auto card = other->PlayerData->CardDeck.CharacterDeckCardIDs.front(), level = other->PlayerData->CardDeck.CharacterDeckLevels.front();
        for (const auto& packet : {Logic::ToPacket(Logic::ReadyForGame{}), Logic::ToPacket(Logic::BowlerSelectionData{ravi, card, level}),
                                   Logic::ToPacket(Logic::BatSelectionData{ravi, card, level})})
            Other->Send(packet);
        other->SetBowlingDataForRound(card, 1); // any bowler; without one, Ravi's side can't play a ball
        return runner;
    }
    void emoji(int number) { Server->Send(Logic::EmojiMessage{"own", static_cast<Logic::EmojiType>(number)}); }
};
