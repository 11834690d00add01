#pragma once
#include "engine/core/files.h"
#include "engine/core/names.h"

namespace Logic {

enum class ModeType : std::uint16_t {
    HeadToHead = 0,  // ranked by all runs of the match
    ForcedBot = 1,   // a managed match against a scripted bot
    RoundBased = 2,  // the usual match: each over is won by itself
    Tutorial = 3,
    FirstMatchMode = 4,
    Limited_Attempt = 5,
};

/// The shape of a match. In the match engine a round is one ball.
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
    /// How many picks a card rests after its own.
    int GetRestOversForMode() const { return Type == ModeType::ForcedBot || Type == ModeType::RoundBased ? 5 : 4; }
    /// Of a side's earlier picks: all until there are enough of them, from then on only the last.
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
/// `bestOf`: the stadium's overs. The tutorial's entry makes its mode itself; asking for that one here is an error.
GameMode Create(ModeType mode, std::uint16_t bestOf);
}

}

NAMES_OF(Logic::ModeType, HeadToHead, ForcedBot, RoundBased, Tutorial, FirstMatchMode, Limited_Attempt);
