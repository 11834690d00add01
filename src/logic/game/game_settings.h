#pragma once
#include "logic/game/game_mode.h"
#include "logic/meta/records/stadium.h"

namespace Logic {

/// Whom a match looks for: chosen from the player's recent results.
enum class MatchMakingBracketType : std::uint32_t { Neutral = 0, Assist = 1, Impede = 2, ManagedMatch = 3, Assist_Streak = 4, Impede_Streak = 5 };

/// What a match is played with.
struct GameSettings {
    GameMode Mode;
    Engine::Ref<Stadium> StadiumData;
    Logic::MatchMakingBracketType MatchmakingBracketType;

    GameSettings(GameMode mode, Engine::Ref<Stadium> stadiumData, Logic::MatchMakingBracketType bracketType)
        : Mode(mode), StadiumData(std::move(stadiumData)), MatchmakingBracketType(bracketType) {}

    /// The bracket makes no difference.
    bool operator==(const GameSettings& other) const { return StadiumData->ID == other.StadiumData->ID && Mode == other.Mode; }
    Engine::Bytes ToBytes() const;
    /// A stadium that the tables don't have gives settings without one.
    static Engine::Ref<GameSettings> FromBytes(const Engine::Bytes& bytes);
};

}

NAMES_OF(Logic::MatchMakingBracketType, Neutral, Assist, Impede, ManagedMatch, Assist_Streak, Impede_Streak);
