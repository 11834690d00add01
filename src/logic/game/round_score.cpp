/*
 * Turns the result of a ball into runs, tells whether a score can occur, and converts scores to
 * and from bytes. `ToBytes` and `FromBytes` must handle the fields in the same order, the score
 * before the wicket flag.
 */
#include "logic/game/round_score.h"
#include "logic/game/game_mode.h"
#include "tech/networking/payload.h"

namespace Logic {

Engine::Bytes RoundScore::ToBytes() const {
    Tech::Networking::PayloadWriter writer;
    writer.Put(Score);
    writer.Put(HasLostWicket);
    return writer.GetPayload();
}

RoundScore RoundScore::FromBytes(const Engine::Bytes& bytes) {
    Tech::Networking::PayloadReader reader(bytes);
    const auto score = reader.GetInt();
    return {score, reader.GetBool()};
}

bool RoundScore::IsPossible() const {
    const bool isOut = Score == LowestScore;
    // The range test comes before the cast to the 16-bit `ScoreType`, which would turn 65540 into
    // 4. It also excludes -1, which is a known `ScoreType` but not a score.
    const bool isRuns = Score >= 0 && Score <= HighestScore && Engine::IsKnown(static_cast<ScoreType>(Score));
    return HasLostWicket == isOut && (isOut || isRuns);
}

std::string RoundScore::ToString() const {
    return "RoundScore => Score: " + std::to_string(Score) + ", HasLostWicket: " + (HasLostWicket ? "True" : "False");
}

std::int32_t HeadToHeadScoreGenerator::GenerateScore(ScoreType scoreType) const {
    if (scoreType == ScoreType::None) throw std::invalid_argument("None is not a valid score type");
    if (!Engine::IsKnown(scoreType)) throw std::logic_error("Unexpected Score Type: " + Engine::NameOf(scoreType));
    // `Wicket` has the value -1 but scores -2. The other types have their runs as their value.
    return scoreType == ScoreType::Wicket ? RoundScore::LowestScore : static_cast<std::int32_t>(scoreType);
}

Engine::Ref<IScoreGenerator> ScoreGeneratorFactory::Create(ModeType mode) {
    if (!Engine::IsKnown(mode)) throw std::logic_error("Unexpected Mode Type: " + Engine::NameOf(mode));
    return std::make_shared<HeadToHeadScoreGenerator>();
}

}
