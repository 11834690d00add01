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

/// Shortens a name so that it fits on the screens, and replaces characters that would damage the layout. Needed because names come from other devices
/// and social networks.
std::string FittingName(const std::string& name);

/// A player in a match. Records with equal name, session id and type describe the same player, so compare records, not pointers.
struct PlayerData {
    PlayerData(std::string playerName, std::string playerID, std::string playerSessionID, std::string playerAvatarURI,
               std::string playerCountryCode, std::int32_t playerTrophiesCount, PlayerCardDeck cardDeck, Logic::PlayerType playerType,
               std::int32_t botID, Logic::PlayerState playerState);

    Engine::Event<Logic::PlayerState> StateChanged;
    /// Always false. For lost connections, see `GameDisconnectionHandler`.
    bool IsDisconnected = false;
    std::string PlayerName;
    std::string PlayerID;
    /// Identifies the player in a match. Changes with each start of the app, and when a load replaces the player's profile.
    std::string PlayerSessionID;
    /// Link to the player's avatar. Empty: the default avatar.
    std::string PlayerAvatarURI;
    std::string PlayerCountryCode;
    /// Number of trophies at the start of the match.
    std::int32_t PlayerTrophiesCount;
    PlayerCardDeck CardDeck;
    Logic::PlayerType PlayerType;
    std::int32_t BotID;

    Logic::PlayerState PlayerState() const { return _playerState; }
    /// Ignores `Disconnected`, because `GameDisconnectionHandler` handles lost connections.
    void SetPlayerState(Logic::PlayerState state);

    bool operator==(const PlayerData& other) const;
    /// Both parameters can be null.
    static bool AreEqual(const Engine::Ref<PlayerData>& a, const Engine::Ref<PlayerData>& b) { return a == b || (a && b && *a == *b); }
    std::size_t GetHashCode() const;

    /// Gets the player's avatar. Downloads it only once until the app ends. If that fails, the future gets the default avatar.
    Engine::Ref<Tech::Future<Engine::Bytes>> GetPlayerAvatarAsync() const;
    /// Returns the avatar that `GetPlayerAvatarAsync` has loaded. Until then, returns the default avatar and logs an error.
    const Engine::Bytes& GetLoadedPlayerAvatar() const;
    static void SetPlayerAvatar(Engine::Bytes picture, const std::string& playerID);

    std::string ToString() const;
    Engine::Bytes ToBytes() const;
    /// Throws if `bytes` is too short.
    static Engine::Ref<PlayerData> FromBytes(const Engine::Bytes& bytes);

private:
    Logic::PlayerState _playerState = Logic::PlayerState::InGame;
};

namespace SinglePlayerPlayerDataGenerator {
/// Returns a copy of the player with the starter cards.
Engine::Ref<PlayerData> CreateSinglePlayerPlayerData(const PlayerData& active);
}

}

NAMES_OF(Logic::PlayerType, Human, AI);
NAMES_OF(Logic::PlayerState, InGame, Disconnected);
