#pragma once
#include "engine/core/event.h"
#include "engine/core/names.h"
#include "logic/game/sides/player_card_deck.h"
#include "tech/flow/flow.h"
#include <cstdint>
#include <string>

namespace Logic {

enum class PlayerType : std::uint32_t { Human = 0, AI = 1 };
enum class PlayerState : std::int32_t { InGame = 0, Disconnected = 1 };

/// Names come from other devices and from social networks: as much of one as screens have room for.
std::string FittingName(const std::string& name);

/// One participant of a match. Two records are the same player when name, session id and type are equal: compare records, not pointers.
struct PlayerData {
    PlayerData(std::string playerName, std::string playerID, std::string playerSessionID, std::string playerAvatarURI,
               std::string playerCountryCode, std::int32_t playerTrophiesCount, PlayerCardDeck cardDeck, Logic::PlayerType playerType,
               std::int32_t botID, Logic::PlayerState playerState);

    Engine::Event<Logic::PlayerState> StateChanged;
    bool IsDisconnected = false;
    std::string PlayerName;
    std::string PlayerID;
    /// Tells the players of a match apart; a new one at each start of the app.
    std::string PlayerSessionID;
    /// Empty: the default avatar.
    std::string PlayerAvatarURI;
    std::string PlayerCountryCode;
    /// At the start of the match.
    std::int32_t PlayerTrophiesCount;
    PlayerCardDeck CardDeck;
    Logic::PlayerType PlayerType;
    std::int32_t BotID;

    Logic::PlayerState PlayerState() const { return _playerState; }
    /// A change to Disconnected is refused: losing the connection is not the record's business.
    void SetPlayerState(Logic::PlayerState state);

    bool operator==(const PlayerData& other) const;
    /// Also with none on either side.
    static bool AreEqual(const Engine::Ref<PlayerData>& a, const Engine::Ref<PlayerData>& b) { return a == b || (a && b && *a == *b); }
    std::size_t GetHashCode() const;

    /// His picture, fetched once a run; the default one when there is none. Always arrives.
    Engine::Ref<Tech::Future<Engine::Bytes>> GetPlayerAvatarAsync() const;
    /// Ask for it first.
    const Engine::Bytes& GetLoadedPlayerAvatar() const;
    static void SetPlayerAvatar(Engine::Bytes picture, const std::string& playerID);

    std::string ToString() const;
    Engine::Bytes ToBytes() const;
    /// Throws on bytes that end too early.
    static Engine::Ref<PlayerData> FromBytes(const Engine::Bytes& bytes);

private:
    Logic::PlayerState _playerState = Logic::PlayerState::InGame;
};

namespace SinglePlayerPlayerDataGenerator {
/// The same player with the starter cards.
Engine::Ref<PlayerData> CreateSinglePlayerPlayerData(const PlayerData& active);
}

}

NAMES_OF(Logic::PlayerType, Human, AI);
NAMES_OF(Logic::PlayerState, InGame, Disconnected);
