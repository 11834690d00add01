#pragma once
#include "engine/core/event.h"
#include "engine/core/files.h"
#include "engine/core/names.h"

namespace Logic {

enum class ScoreType : std::int16_t { None = -2, Wicket = -1, Zero = 0, One = 1, Two = 2, Three = 3, Four = 4, Six = 6 };

/// The score of one ball in runs. After a wicket, the score is -2, and the over continues.
struct RoundScore {
    static constexpr std::int32_t LowestScore = -2, HighestScore = 6;

    std::int32_t Score = 0;
    bool HasLostWicket = false;

    bool operator==(const RoundScore&) const = default;
    /// Returns false for scores that don't exist, such as 5 runs, or negative runs without a wicket.
    bool IsPossible() const;
    Engine::Bytes ToBytes() const;
    static RoundScore FromBytes(const Engine::Bytes& bytes);
    std::string ToString() const;
};

/// Converts the result of a ball into runs.
struct IScoreGenerator {
    virtual ~IScoreGenerator() = default;
    virtual std::int32_t GenerateScore(ScoreType scoreType) const = 0;
};
struct HeadToHeadScoreGenerator : IScoreGenerator {
    std::int32_t GenerateScore(ScoreType scoreType) const override;
};

enum class ModeType : std::uint16_t;
namespace ScoreGeneratorFactory {
Engine::Ref<IScoreGenerator> Create(ModeType mode);
}

}

NAMES_OF(Logic::ScoreType, None, Wicket, Zero, One, Two, Three, Four, Six);
