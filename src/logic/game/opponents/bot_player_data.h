#pragma once
#include "framework/data/serialiser.h"
#include "logic/game/sides/player_data.h"

namespace Logic {

/// How long a bot seems to take, and whom it picks. Lists have an entry for each over and are gone through again.
struct OpponentSelectionData {
    /// Seconds of lobby search before it is presented.
    float BotMatchupTiming = 0;
    /// From this ball on it stays silent; 0: never.
    std::uint32_t DisconnectBallNumber = 0;
    /// Places in its deck.
    std::vector<std::uint32_t> BowlerSelectionOrderIndicies;
    std::vector<float> BowlerSelectionTimings, BatterSelectionTimings;
};

/// A bot's profile: a real player's as the web service sends it, or a scripted one.
struct BotPlayerData {
    /// Only a scripted one has it.
    std::string BotID;
    std::string PlayerName, PlayerAvatarURI, PlayerCountryCode;
    std::int32_t PlayerTrophiesCount = 0;
    PlayerCardDeck CardDeck;
    std::int32_t LobbyMatchupTiming = 0;
    std::uint32_t DisconnectBallNumber = 0;
    std::vector<std::uint32_t> BowlerSelectionIndicies;
    std::vector<float> BowlerSelectionTimings, BatterSelectionTimings;

    void Deserialise(OrvaneFramework::IDeserialiser& deserialiser);
    Engine::Ref<PlayerData> ConvertToStandardPlayerData(const std::string& playerID) const;
    OpponentSelectionData ConvertToOpponentSelectionData() const {
        return {static_cast<float>(LobbyMatchupTiming), DisconnectBallNumber, BowlerSelectionIndicies, BowlerSelectionTimings,
                BatterSelectionTimings};
    }
};

/// The opponents of a new player's first matches.
namespace ControlledOpponentSelectionData {
BotPlayerData GetBotPlayerDataForMatch(std::uint32_t managedMatchNumber);
}

}
