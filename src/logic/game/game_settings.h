#pragma once
#include "logic/game/game_mode.h"
#include "logic/meta/records/stadium.h"

namespace Logic {

/// Determines which opponent the player gets. `Assist`: his win rate is low. `Impede`: his win rate is high. `..._Streak`: he has lost or won several
/// matches in a row. `ManagedMatch`: this is one of his first matches.
enum class MatchMakingBracketType : std::uint32_t { Neutral = 0, Assist = 1, Impede = 2, ManagedMatch = 3, Assist_Streak = 4, Impede_Streak = 5 };

struct GameSettings {
    GameMode Mode;
    Engine::Ref<Stadium> StadiumData;
    Logic::MatchMakingBracketType MatchmakingBracketType;

    GameSettings(GameMode mode, Engine::Ref<Stadium> stadiumData, Logic::MatchMakingBracketType bracketType)
        : Mode(mode), StadiumData(std::move(stadiumData)), MatchmakingBracketType(bracketType) {}

    /// Doesn't compare `MatchmakingBracketType`.
    bool operator==(const GameSettings& other) const { return StadiumData->ID == other.StadiumData->ID && Mode == other.Mode; }
    Engine::Bytes ToBytes() const;
    /// In the result, `StadiumData` is null if the data tables don't contain the stadium.
    static Engine::Ref<GameSettings> FromBytes(const Engine::Bytes& bytes);
};

}

NAMES_OF(Logic::MatchMakingBracketType, Neutral, Assist, Impede, ManagedMatch, Assist_Streak, Impede_Streak);
