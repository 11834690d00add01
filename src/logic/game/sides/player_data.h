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

/// Shortens a name to fit on the screens, and removes characters that would disturb them. Needed because names come from other devices and social
/// networks.
std::string FittingName(const std::string& name);

/// A player in a match. Two records with the same name, session id and type are the same player, so compare records, not pointers.
struct PlayerData {
    PlayerData(std::string playerName, std::string playerID, std::string playerSessionID, std::string playerAvatarURI,
               std::string playerCountryCode, std::int32_t playerTrophiesCount, PlayerCardDeck cardDeck, Logic::PlayerType playerType,
               std::int32_t botID, Logic::PlayerState playerState);

    Engine::Event<Logic::PlayerState> StateChanged;
    bool IsDisconnected = false;
    std::string PlayerName;
    std::string PlayerID;
    /// Identifies the player in a match. Changes with each start of the app.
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
    /// Ignores `Disconnected`, because lost connections are handled by `GameDisconnectionHandler`.
    void SetPlayerState(Logic::PlayerState state);

    bool operator==(const PlayerData& other) const;
    /// Both can be null.
    static bool AreEqual(const Engine::Ref<PlayerData>& a, const Engine::Ref<PlayerData>& b) { return a == b || (a && b && *a == *b); }
    std::size_t GetHashCode() const;

    /// Gets the player's picture, which is downloaded once per run, or the default picture if there is none. The future always gets a value.
    Engine::Ref<Tech::Future<Engine::Bytes>> GetPlayerAvatarAsync() const;
    /// Call `GetPlayerAvatarAsync` first. Until it has finished, this returns the default picture.
    const Engine::Bytes& GetLoadedPlayerAvatar() const;
    static void SetPlayerAvatar(Engine::Bytes picture, const std::string& playerID);

    std::string ToString() const;
    Engine::Bytes ToBytes() const;
    /// Throws if there are too few bytes.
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
