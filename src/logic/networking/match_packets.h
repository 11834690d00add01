#pragma once
#include "logic/game/round_score.h"
#include "logic/game/sides/player_data.h"
#include "logic/networking/wendrock_packet.h"

namespace Logic {

/// The client's handshake with a server on this device.
struct ConnectToServer {
    std::uint32_t ClientVersion = 0;
    PACKET(ConnectToServer, ClientVersion)
};
struct ConnectToServerResponse {
    bool IsConnectedToServer = false;
    std::string GameServerID;
    /// Valid only if `IsConnectedToServer` is false.
    ServerError Error = ServerError::None;
    PACKET(ConnectToServerResponse, IsConnectedToServer, GameServerID, Error)
};

struct ReadyForGame {
    PACKET(ReadyForGame)
};
struct AllPlayersReadyForGame {
    PACKET(AllPlayersReadyForGame)
};

/// Creates the packet that is sent to the opponent when both players are in the room. The payload consists only of the serialised `player`.
Engine::Ref<Packet> OpponentDataPacket(const PlayerData& player);

struct BowlerSelectionData {
    std::string PlayerSessionID;
    std::uint32_t SelectedBowlerID = 0, SelectedBowlerLevel = 0;
    PACKET(BowlerSelection, PlayerSessionID, SelectedBowlerID, SelectedBowlerLevel)
};
struct BatSelectionData {
    std::string PlayerSessionID;
    std::uint32_t SelectedBatID = 0, SelectedBatLevel = 0;
    PACKET(BatSelection, PlayerSessionID, SelectedBatID, SelectedBatLevel)
};

/// The player's reaction to a ball: he hit it, missed it, or didn't tap.
struct PlayerBallStrike {
    std::string PlayerSessionID;
    /// Seconds between the perfect moment and the tap; negative: the tap was early.
    float BallHitPerfectTimeOffset = 0;
    std::int32_t BallHitStrikeAngle = 0;
    std::uint32_t BattingActionID = 0;
    std::int32_t BowlingActionID = 0, SkillDifference = 0, ForceSkillDifference = 0;
    /// "l" or "r"; empty if there was no tap.
    std::string InputDirection;
    PACKET(PlayerBallStrike, PlayerSessionID, BallHitPerfectTimeOffset, BallHitStrikeAngle, BattingActionID, BowlingActionID, SkillDifference,
           ForceSkillDifference, InputDirection)
};

struct PlayerRoundScore {
    std::string PlayerSessionID;
    std::uint32_t RoundNumber = 0;
    Logic::RoundScore RoundScore;
    PACKET(PlayerRoundScore, PlayerSessionID, RoundNumber, RoundScore)
    std::string ToString() const;
};

/// The scores of all balls of an over, including super balls; none if the player bats alone. The packet type is spelled `EndOfPlayerOVer`.
struct EndOfPlayerOver {
    std::string PlayerSessionID;
    std::uint32_t OverNumber = 0;
    std::vector<RoundScore> PlayerRoundScores;
    PACKET(EndOfPlayerOVer, PlayerSessionID, OverNumber, PlayerRoundScores)
    std::string ToString() const;
};
struct ReadyToContinueGame {
    std::string PlayerSessionID;
    /// The over that has just finished.
    std::uint32_t OverNumber = 0;
    PACKET(ReadyToContinueGame, PlayerSessionID, OverNumber)
    std::string ToString() const;
};

struct PlayerStateChange {
    std::string PlayerSessionID;
    PlayerState State = PlayerState::InGame;
    PACKET(PlayerStateChange, PlayerSessionID, State)
    std::string ToString() const;
};

struct EmojiMessage {
    /// The id of the player, not of his session.
    std::string PlayerID;
    Logic::EmojiType EmojiType = EmojiType::Unknown;
    PACKET_TYPE(EmojiMessage)
    void Write(PayloadWriter& to) const;
    void ReadFrom(PayloadReader& from);
};

}
