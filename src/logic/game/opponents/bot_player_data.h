#pragma once
#include "framework/data/serialiser.h"
#include "logic/game/sides/player_data.h"

namespace Logic {

/// The bowlers that a bot picks, and the times after which it seems to decide. The lists have one entry per over. If the match has more overs, the
/// times are repeated.
struct OpponentSelectionData {
    /// Seconds of the search before the bot is shown.
    float BotMatchupTiming = 0;
    /// Number of the ball in the match from which the bot sends nothing, as if its connection were lost; 0: never.
    std::uint32_t DisconnectBallNumber = 0;
    /// Deck indices of the bot's bowlers, one for each over. In overs after the end of this list, the bot picks the best bowler not yet used.
    std::vector<std::uint32_t> BowlerSelectionOrderIndicies;
    std::vector<float> BowlerSelectionTimings, BatterSelectionTimings;
};

/// The profile of a bot, which is either scripted or sent by the web service.
struct BotPlayerData {
    /// Only set for scripted bots.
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
