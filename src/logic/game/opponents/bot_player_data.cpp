/*
 * Fills bot profiles and turns them into ordinary player records. A profile is either read from
 * the web service's reply or chosen from four fixed ones by the number of matches played. Both
 * kinds have the same type, so the match code can treat them alike. Reading doesn't check ranges
 * or list lengths, so the caller must do that before he uses the profile.
 */
#include "logic/game/opponents/bot_player_data.h"
#include "engine/core/settings.h"

namespace Logic {

void BotPlayerData::Deserialise(OrvaneFramework::IDeserialiser& deserialiser) {
    PlayerName = deserialiser.ReadString("PlayerName").value_or("");
    PlayerAvatarURI = deserialiser.ReadString("PlayerAvatarURI").value_or("");
    PlayerCountryCode = deserialiser.ReadString("PlayerCountryCode").value_or("");
    PlayerTrophiesCount = deserialiser.ReadInt("PlayerTrophiesCount");
    // Some keys differ from the names of their fields, here and for `DisconnectBall`. The keys
    // belong to the reply's format, so they must stay if a field is renamed.
    CardDeck.CharacterDeckCardIDs = deserialiser.ReadUIntArray("CardDeckIDs");
    CardDeck.CharacterDeckLevels = deserialiser.ReadUIntArray("CardDeckLevels");
    BowlerSelectionIndicies = deserialiser.ReadUIntArray("BowlerSelectionIndicies");
    BowlerSelectionTimings = deserialiser.ReadFloatArray("BowlerSelectionTimings");
    BatterSelectionTimings = deserialiser.ReadFloatArray("BatterSelectionTimings");
    LobbyMatchupTiming = deserialiser.ReadInt("LobbyMatchupTiming");
    DisconnectBallNumber = deserialiser.ReadUInt("DisconnectBall");
}

Engine::Ref<PlayerData> BotPlayerData::ConvertToStandardPlayerData(const std::string& playerID) const {
    // `PlayerType::AI` is what `CreateGameRunner` looks for when it decides whether a match has a
    // bot.
    return std::make_shared<PlayerData>(PlayerName, playerID, "botPlayer", PlayerAvatarURI, PlayerCountryCode, PlayerTrophiesCount, CardDeck,
                                        PlayerType::AI, -1, PlayerState::InGame);
}

BotPlayerData ControlledOpponentSelectionData::GetBotPlayerDataForMatch(std::uint32_t managedMatchNumber) {
    using Cards = std::vector<std::uint32_t>;
    const auto profile = [](std::uint32_t number, const char* name, const char* country, std::int32_t trophies, Cards bowlers,
                            std::vector<float> bowlerSeconds, std::vector<float> batterSeconds, PlayerCardDeck deck) {
        BotPlayerData bot;
        // Number 0 gives the ID "aa0" and the picture "1.png", because the pictures count from 1.
        bot.BotID = "aa" + std::to_string(number);
        bot.PlayerName = name;
        bot.PlayerAvatarURI = Engine::Config::Get("content.address") + "profiles/" + std::to_string(number + 1) + ".png";
        bot.PlayerCountryCode = country;
        bot.PlayerTrophiesCount = trophies;
        bot.CardDeck = std::move(deck);
        bot.LobbyMatchupTiming = number == 0 ? 2 : 1;
        bot.BowlerSelectionIndicies = std::move(bowlers);
        bot.BowlerSelectionTimings = std::move(bowlerSeconds);
        bot.BatterSelectionTimings = std::move(batterSeconds);
        return bot;
    };
    switch (managedMatchNumber) {
    case 0: return profile(0, "Ishaan", "IN", 0, {4}, {5.5f}, {5}, PlayerCardDeck::CreateDefaultPlayerDeck());
    // The bowlers are slots counted from 0, not card IDs: 6, 4, 5 are the cards 37, 25 and 31.
    // `Cards(8, 1)` needs its parentheses: it makes eight entries of 1, while braces would make
    // the two entries 8 and 1.
    case 1: return profile(1, "Meera", "IN", 3, {6, 4, 5}, {5, 5, 5}, {5, 5, 5}, {{2, 7, 13, 19, 25, 31, 37, 43}, Cards(8, 1)});
    case 2: return profile(2, "Owen", "GB", 5, {7, 6, 5}, {4, 4, 4}, {4, 4, 4}, {{2, 7, 15, 19, 25, 31, 38, 43}, {1, 1, 1, 1, 1, 1, 2, 1}});
    // Serves match number 3 and all higher numbers.
    default: return profile(3, "Tara", "IN", 7, {7, 6, 5}, {5, 3, 5}, {3, 5, 3}, {{2, 11, 13, 19, 25, 31, 37, 47}, {3, 1, 1, 1, 1, 1, 1, 1}});
    }
}

}
