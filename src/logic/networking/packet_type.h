/*
 * Defines the numbers that stand for packet types, emojis, device levels and server errors in the
 * network code, together with their names as text. The enums fix the underlying integer types, and
 * the name lists at the end let logs and fault texts show a word instead of a number. A new
 * enumerator has to be entered in both places to have a number and a name.
 */
#pragma once
#include "engine/core/names.h"

namespace Logic {

/// Packet ids, as they are sent. Never reuse an id, not even the id of an unused packet type.
enum class PacketType : std::uint32_t {
    // Only the first id is written out, and the others count up from it: ConnectToGameAck is 3 and
    // GameData is 6. A new type belongs at the end. If one were inserted before GameData, GameData
    // would become 7 and all later ids would shift too, so devices with different lists would
    // misread each other's packets.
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
    // The numbers form two groups, 0 to 4 and 100 to 103, so either can grow without renumbering
    // the other. Unknown is the largest 16-bit number, which keeps it away from both.
    Angry = 0, Cry, Laugh, Scared, ThumbsUp, GoodLuck = 100, Thanks, WellPlayed, Wow, Unknown = 65535
};
enum class DeviceCapabilityLevel : std::uint16_t { Low = 0, Medium, High };

/// Result of connecting to a server or of creating a match.
enum class ServerError : std::uint32_t {
    // None is 0, and the rest count up to 11 for the last one. ConnectToServerResponse carries
    // this value in a packet, so inserting an error in the middle would change the meaning of the
    // later numbers.
    None = 0, FailedToConnect, IncompatibleVersion, Disconnected, NoInternet, TimedOut_Server, TimedOut_DataMissing, TimedOut_Packet,
    PlayerCount_TooMany, PlayerCount_TooFew, PlayerCount_Zero, Planned_No_Opponent_Found,
};

}

// The names are the exact spellings of the enumerators, including `EndOfPlayerOVer`, and they
// appear in logs and fault texts. Renaming an enumerator therefore changes those texts, but not
// the id that is sent.
NAMES_OF(Logic::PacketType, ConnectToServer, ConnectToServerResponse, ConnectToGame, ConnectToGameAck, PlayerJoinedLobby, PlayerLeftLobby,
         GameData, ReadyForOver, OverStart, ReadyForRound, RoundStart, PlayerRoundScore, OverResults, PlayerBallStrike, PlayerStateChange,
         LatencyUpdate, ReadyForGame, FindGameServer, FindGameServerResponse, BowlerSelection, BatSelection, BowlerDeliveryData,
         AllPlayersReadyForGame, ReservedPlayerSessions, ReservedPlayerSessionsAck, AddAIToGame, AddAIToGameResponse,
         ConnectToGameForMatchMaking, InGameStatusUpdate, CreateFriendChallenge, CreateFriendChallengeResponse, CreateFriendChallengeResult,
         NotifyFriendChallenge, NotifyFriendChallengeResponse, CancelFriendChallengeRequest, CancelFriendChallengeResponse,
         GetFriendsInGameStatusesRequest, GetFriendsInGameStatusesResponse, RegisterNewSocialUser, NotifyNewSocialUser, EmojiMessage,
         ReconnectToGame, ReconnectToGameResponse, OpponentData, EndOfPlayerOVer, ReadyToContinueGame);
NAMES_OF(Logic::EmojiType, Angry, Cry, Laugh, Scared, ThumbsUp, GoodLuck, Thanks, WellPlayed, Wow, Unknown);
NAMES_OF(Logic::DeviceCapabilityLevel, Low, Medium, High);
NAMES_OF(Logic::ServerError, None, FailedToConnect, IncompatibleVersion, Disconnected, NoInternet, TimedOut_Server, TimedOut_DataMissing,
         TimedOut_Packet, PlayerCount_TooMany, PlayerCount_TooFew, PlayerCount_Zero, Planned_No_Opponent_Found);
