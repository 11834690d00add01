/*
 * Turns a received packet into a text that describes its first fault, or into an empty text if
 * none is found. findFault picks the record type by the packet's id, decodes the payload and
 * passes the record to the matching faultOf overload. Overloads for larger records call those for
 * their parts, such as scores, players and settings. Exceptions thrown on the way also end up as
 * fault texts.
 */
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/player_data_model.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/client_game_runner.h"
#include "logic/game/sides/peer_check.h"
#include "logic/meta/meta_data.h"
#include "logic/networking/lobby_packets.h"
#include "logic/networking/match_packets.h"
#include "logic/screens/models/game_screen_model.h"
#include <cmath>
#include <limits>

/// Checks all received packets before listeners get them. So listeners needn't check whether cards, levels and deliveries exist.
namespace Logic {

static std::string faultOf(const BowlerSelectionData& pick) { return FindFaultOfCard(pick.SelectedBowlerID, pick.SelectedBowlerLevel); }
static std::string faultOf(const BatSelectionData& pick) { return FindFaultOfCard(pick.SelectedBatID, pick.SelectedBatLevel); }
static std::string faultOf(const PlayerBallStrike& strike) {
    // NaN and the infinities are valid bit patterns of a float, so they can arrive in a packet,
    // and calculations with them would spread further.
    if (!std::isfinite(strike.BallHitPerfectTimeOffset)) return "a strike with an invalid time";
    return AllBowlingFlights::BowlingFlights().Has(strike.BowlingActionID) ? "" : "an unknown delivery";
}
static std::string faultOf(const RoundScore& score) { return score.IsPossible() ? "" : "an impossible score for a ball"; }
/// Number of balls in an over of the current match. Super balls have numbers in the same range.
static std::uint32_t ballsAnOver() {
    // If there is no match, the largest number is returned, so the comparison with it rejects no
    // ball.
    const auto match = Globals::ScreenModels ? Globals::ScreenModels->GetDataModel<GameScreenModel>()->GameRunner : nullptr;
    return match ? match->GameModel.Mode().NumberOfRounds : std::numeric_limits<std::uint32_t>::max();
}
static std::string faultOf(const PlayerRoundScore& ball) {
    // The number of balls itself is still accepted: with 6 balls in an over, 6 passes and 7 is a
    // fault.
    if (ball.RoundNumber > ballsAnOver()) return "a ball after the end of the over";
    return faultOf(ball.RoundScore);
}
static std::string faultOf(const EndOfPlayerOver& over) {
    for (const auto& score : over.PlayerRoundScores)
        if (auto fault = faultOf(score); !fault.empty()) return fault;
    return "";
}
static std::string faultOf(const std::vector<Engine::Ref<PlayerData>>& players) { // `players` may include bots and the local player
    for (const auto& player : players)
        if (auto fault = FindFaultOfDeck(player->CardDeck); !fault.empty()) return fault;
    return "";
}
static std::string faultOf(const GameSettings& settings) { return settings.StadiumData ? "" : "an unknown stadium"; }
// Puts the player into a list of one, so that it gets the same deck check as the players of a
// lobby.
template <PacketType Type> static std::string faultOf(const PlayerPacket<Type>& packet) { return faultOf(std::vector{packet.Player}); }
static std::string faultOf(const ConnectToGameAck& lobby) { return faultOf(lobby.PlayersInLobby); }
static std::string faultOf(const GameData& game) {
    const auto fault = faultOf(game.Players);
    return fault.empty() ? faultOf(*game.Settings) : fault;
}
static std::string faultOf(const ConnectToGameForMatchMaking& wish) {
    const auto fault = faultOf(std::vector{wish.PlayerData});
    return fault.empty() ? faultOf(*wish.GameSettings) : fault;
}
// Takes the record types without an overload of their own, such as ReadyForGame. Overload
// resolution prefers the more specific functions above. A new record type therefore passes without
// a check of its content until it gets its own overload.
template <class T> static std::string faultOf(const T&) { return ""; }

// Tries the types in turn. The comma expression makes the match true even if the fault is empty,
// so the search stops at the first type whose id fits, and only that type is decoded. An id
// outside the list gives the text for an unknown packet.
template <class... T> static std::string findFaultAmong(const Packet& packet) {
    std::string fault;
    const bool known = ((TypeOf(packet) == T::ID && (fault = faultOf(Read<T>(packet)), true)) || ...);
    return known ? fault : "not a packet of a match";
}

static std::string ownSessionID() {
    return Globals::RemotePlayerData ? Saved<PlayerDataModel>()->PlayerSessionID : "";
}

static std::string findFault(const Packet& packet) try {
    // This payload is a bare serialised player without a record type, so it can't go through the
    // list below. It is also compared with the player's own session id.
    if (TypeOf(packet) == PacketType::OpponentData) return FindFaultOfPeer(*PlayerData::FromBytes(packet.Payload), ownSessionID());
    auto fault = findFaultAmong<ConnectToServer, ConnectToServerResponse, ReadyForGame, AllPlayersReadyForGame, BowlerSelectionData, BatSelectionData,
                                PlayerBallStrike, PlayerRoundScore, EndOfPlayerOver, ReadyToContinueGame, PlayerStateChange, EmojiMessage,
                                ConnectToGameForMatchMaking, ConnectToGameAck, PlayerJoinedLobby, PlayerLeftLobby, GameData>(packet);
    // An empty text must stay empty because it means that no fault was found. Otherwise the type
    // is put in front, as in "PlayerBallStrike: an unknown delivery".
    return fault.empty() ? fault : Engine::NameOf(TypeOf(packet)) + ": " + fault;
} catch (const std::exception& error) {
    return Engine::NameOf(TypeOf(packet)) + ": " + error.what();
}

// The variable exists only so that its initialiser runs and sets both function pointers. findFault
// is static and is reached through this pointer alone.
static const bool filledIn = [] {
    Packet::NameOfID = [](std::uint32_t id) { return Engine::NameOf(static_cast<PacketType>(id)); };
    Packet::FindFault = findFault;
    return true;
}();

}
