#pragma once
#include "engine/core/names.h"

namespace Logic {

/// Ids on the wire: never reuse one, also not of those that nothing sends.
enum class PacketType : std::uint32_t {
    ConnectToServer = 0, ConnectToServerResponse, ConnectToGame, ConnectToGameAck, PlayerJoinedLobby, PlayerLeftLobby, GameData, ReadyForOver,
    OverStart, ReadyForRound, RoundStart, PlayerRoundScore, OverResults, PlayerBallStrike, PlayerStateChange, LatencyUpdate, ReadyForGame,
    FindGameServer, FindGameServerResponse, BowlerSelection, BatSelection, BowlerDeliveryData, AllPlayersReadyForGame, ReservedPlayerSessions,
    ReservedPlayerSessionsAck, AddAIToGame, AddAIToGameResponse, ConnectToGameForMatchMaking, InGameStatusUpdate, CreateFriendChallenge,
    CreateFriendChallengeResponse, CreateFriendChallengeResult, NotifyFriendChallenge, NotifyFriendChallengeResponse,
    CancelFriendChallengeRequest, CancelFriendChallengeResponse, GetFriendsInGameStatusesRequest, GetFriendsInGameStatusesResponse,
    RegisterNewSocialUser, NotifyNewSocialUser, EmojiMessage, ReconnectToGame, ReconnectToGameResponse, OpponentData, EndOfPlayerOVer,
    ReadyToContinueGame,
};

enum class EmojiType : std::uint16_t {
    Angry = 0, Cry, Laugh, Scared, ThumbsUp, GoodLuck = 100, Thanks, WellPlayed, Wow, Unknown = 65535
};
enum class DeviceCapabilityLevel : std::uint16_t { Low = 0, Medium, High };

/// How connecting to a server, or making a match, ended.
enum class ServerError : std::uint32_t {
    None = 0, FailedToConnect, IncompatibleVersion, Disconnected, NoInternet, TimedOut_Server, TimedOut_DataMissing, TimedOut_Packet,
    PlayerCount_TooMany, PlayerCount_TooFew, PlayerCount_Zero, Planned_No_Opponent_Found,
};

}

#define N(NAME) {Logic::PacketType::NAME, #NAME}
NAMES_OF(Logic::PacketType, N(ConnectToServer), N(ConnectToServerResponse), N(ConnectToGame), N(ConnectToGameAck), N(PlayerJoinedLobby),
         N(PlayerLeftLobby), N(GameData), N(ReadyForOver), N(OverStart), N(ReadyForRound), N(RoundStart), N(PlayerRoundScore), N(OverResults),
         N(PlayerBallStrike), N(PlayerStateChange), N(LatencyUpdate), N(ReadyForGame), N(FindGameServer), N(FindGameServerResponse),
         N(BowlerSelection), N(BatSelection), N(BowlerDeliveryData), N(AllPlayersReadyForGame), N(ReservedPlayerSessions),
         N(ReservedPlayerSessionsAck), N(AddAIToGame), N(AddAIToGameResponse), N(ConnectToGameForMatchMaking), N(InGameStatusUpdate),
         N(CreateFriendChallenge), N(CreateFriendChallengeResponse), N(CreateFriendChallengeResult), N(NotifyFriendChallenge),
         N(NotifyFriendChallengeResponse), N(CancelFriendChallengeRequest), N(CancelFriendChallengeResponse),
         N(GetFriendsInGameStatusesRequest), N(GetFriendsInGameStatusesResponse), N(RegisterNewSocialUser), N(NotifyNewSocialUser),
         N(EmojiMessage), N(ReconnectToGame), N(ReconnectToGameResponse), N(OpponentData), N(EndOfPlayerOVer), N(ReadyToContinueGame));
#undef N
#define N(NAME) {Logic::EmojiType::NAME, #NAME}
NAMES_OF(Logic::EmojiType, N(Angry), N(Cry), N(Laugh), N(Scared), N(ThumbsUp), N(GoodLuck), N(Thanks), N(WellPlayed), N(Wow), N(Unknown));
#undef N
NAMES_OF(Logic::DeviceCapabilityLevel, {Logic::DeviceCapabilityLevel::Low, "Low"}, {Logic::DeviceCapabilityLevel::Medium, "Medium"},
         {Logic::DeviceCapabilityLevel::High, "High"});
#define N(NAME) {Logic::ServerError::NAME, #NAME}
NAMES_OF(Logic::ServerError, N(None), N(FailedToConnect), N(IncompatibleVersion), N(Disconnected), N(NoInternet), N(TimedOut_Server),
         N(TimedOut_DataMissing), N(TimedOut_Packet), N(PlayerCount_TooMany), N(PlayerCount_TooFew), N(PlayerCount_Zero),
         N(Planned_No_Opponent_Found));
#undef N
