#pragma once
#include "engine/core/files.h"
#include "engine/core/names.h"

namespace Logic {

enum class ModeType : std::uint16_t {
    HeadToHead = 0,  // the player with the most runs in the whole match wins
    ForcedBot = 1,   // a new player's match against a scripted bot
    RoundBased = 2,  // the normal match: the player who has won the most overs wins
    Tutorial = 3,
    FirstMatchMode = 4,
    Limited_Attempt = 5,
};

/// The rules and the length of a match. `NumberOfRounds` is the number of balls per over.
struct GameMode {
    ModeType Type;
    std::uint16_t NumberOfPlayers, NumberOfOvers, NumberOfRounds;

    constexpr GameMode(ModeType type, std::uint16_t numberOfPlayers, std::uint16_t numberOfOvers, std::uint16_t numberOfRounds)
        : Type(type), NumberOfPlayers(numberOfPlayers), NumberOfOvers(numberOfOvers), NumberOfRounds(numberOfRounds) {}

    bool UsesHeadToHeadRules() const { return Type <= ModeType::FirstMatchMode; }
    bool UsesSinglePlayerRules() const { return Type == ModeType::Limited_Attempt; }
    bool CanShowEmojis() const { return true; }
    bool CanSendGhostData() const { return Type != ModeType::Limited_Attempt; }
    bool CanRunSuperOver() const { return Type != ModeType::Limited_Attempt; }
    /// Until a player has picked this many bowlers, he can't pick any of them again. Afterwards, only his last bowler is excluded.
    int GetRestOversForMode() const { return Type == ModeType::ForcedBot || Type == ModeType::RoundBased ? 5 : 4; }
    /// Returns the cards that a player can't pick now. `picks`: his earlier bowlers or batters, oldest first. For batters, this is only a safeguard,
    /// because the pick screen never offers a batter twice.
    std::vector<std::uint32_t> Resting(const std::vector<std::uint32_t>& picks) const;

    bool operator==(const GameMode&) const = default;
    Engine::Bytes ToBytes() const;
    static GameMode FromBytes(const Engine::Bytes& bytes);
};

struct HeadToHeadMode : GameMode {
    explicit HeadToHeadMode(std::uint16_t overs) : GameMode(ModeType::HeadToHead, 2, overs, 6) {}
};
struct ForcedBotHeadToHeadMode : GameMode {
    explicit ForcedBotHeadToHeadMode(std::uint16_t overs) : GameMode(ModeType::ForcedBot, 2, overs, 6) {}
};
struct RoundBasedMode : GameMode {
    explicit RoundBasedMode(std::uint16_t overs) : GameMode(ModeType::RoundBased, 2, overs, 6) {}
};
struct TutorialMode : GameMode {
    TutorialMode() : GameMode(ModeType::Tutorial, 2, 1, 2) {}
};
struct FirstMatchMode : GameMode {
    explicit FirstMatchMode(std::uint16_t overs) : GameMode(ModeType::FirstMatchMode, 2, overs, 6) {}
};
struct LimitedAttemptMode : GameMode {
    LimitedAttemptMode(std::uint16_t overNumber, std::uint16_t ballNumber) : GameMode(ModeType::Limited_Attempt, 2, overNumber, ballNumber) {}
};

namespace ModeFactory {
/// `bestOf`: the stadium's number of overs. Throws for `Tutorial`: use `TutorialMode` instead.
GameMode Create(ModeType mode, std::uint16_t bestOf);
}

}

NAMES_OF(Logic::ModeType, HeadToHead, ForcedBot, RoundBased, Tutorial, FirstMatchMode, Limited_Attempt);
