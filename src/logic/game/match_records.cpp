/*
 * Holds the fixed table of AI skills, keeps the scores of an over, and converts skills and scores
 * to bytes and back. A skill is sent only as its ID, so both sides need the same table. A player's
 * score is a counted list of overs, each packed as its own byte array.
 */
#include "logic/game/match_records.h"
#include "tech/general/log.h"
#include "tech/networking/payload.h"
#include <numeric>

namespace Logic {

using Tech::Networking::PayloadReader;
using Tech::Networking::PayloadWriter;

const Engine::OrderedMap<std::int32_t, AISkillData>& AllAISkillData() {
    static const auto table = [] {
        struct Row {
            const char* Name;
            std::int32_t W, Zero, One, Two, Three, Four, Six;
        };
        static constexpr Row rows[] = {{"Easy 1", 5, 5, 8, 10, 3, 3, 0},     {"Easy 2", 5, 3, 5, 8, 5, 3, 1},
                                       {"Medium 1", 5, 5, 5, 8, 5, 5, 5},    {"Hard 1", 5, 5, 5, 20, 20, 10, 10},
                                       {"Fours Only", 0, 0, 0, 0, 0, 1, 0},  {"Ones Only", 0, 0, 1, 0, 0, 0, 0},
                                       {"Medium 2", 5, 2, 2, 8, 8, 5, 8},    {"Hard 2", 10, 5, 5, 20, 5, 20, 20}};
        Engine::OrderedMap<std::int32_t, AISkillData> all;
        for (const auto& row : rows) {
            // The ID is the row's position, because the size is read before the row is added:
            // "Easy 1" gets 0 and "Hard 2" gets 7. Add new rows at the end, otherwise existing IDs
            // change their meaning.
            const auto id = static_cast<std::int32_t>(all.size());
            auto& skill = all.Add(id, AISkillData(id, row.Name));
            // Values are assigned by position, so both lists must keep the same order.
            std::tie(skill.Chance_W, skill.Chance_0, skill.Chance_1, skill.Chance_2, skill.Chance_3, skill.Chance_4, skill.Chance_6) =
                std::tie(row.W, row.Zero, row.One, row.Two, row.Three, row.Four, row.Six);
        }
        return all;
    }();
    return table;
}

Engine::Bytes AISkillData::ToBytes() const {
    PayloadWriter writer;
    writer.Put(ID);
    return writer.GetPayload();
}
const AISkillData& AISkillData::FromBytes(const Engine::Bytes& bytes) { return AllAISkillData().At(PayloadReader(bytes).GetInt()); }

// The total is summed from the scores, so {4, 0, 6} gives 10. `TotalScoreForOver` must be declared
// before `_turnScores` in the class, because the move empties the list.
OverScoreData::OverScoreData(std::vector<std::int32_t> turnScores, std::int32_t lastTurnIndex)
    : TotalScoreForOver(std::accumulate(turnScores.begin(), turnScores.end(), 0)), _lastTurnIndex(lastTurnIndex),
      _turnScores(std::move(turnScores)) {}

// Call it once per turn, in order: the score is added to the total, and the last index moves on by
// one whatever `turnIndex` is. From index -1, scores 4 and 6 for turns 0 and 1 add 10 and leave
// the index at 1. An index outside the list throws before anything changes.
void OverScoreData::SetScoreForTurnIndex(std::size_t turnIndex, std::int32_t score) {
    _turnScores.at(turnIndex) = score;
    TotalScoreForOver += score;
    ++_lastTurnIndex;
}

std::int32_t OverScoreData::LastScore() const {
    if (_lastTurnIndex >= 0) return _turnScores.at(static_cast<std::size_t>(_lastTurnIndex));
    Tech::Log::Error("You cannot request last score before a score has been set.");
    return 0;
}

Engine::Bytes OverScoreData::ToBytes() const {
    PayloadWriter writer;
    writer.Put(static_cast<std::int32_t>(_turnScores.size()));
    for (const auto score : _turnScores) writer.Put(score);
    writer.Put(_lastTurnIndex);
    return writer.GetPayload();
}

/// Reads the number of entries. Throws if there aren't enough bytes for them, so that invalid data can't make a huge list.
static std::size_t countIn(PayloadReader& reader) {
    const auto count = reader.GetInt();
    // With 12 bytes left after the count, at most 3 entries are accepted.
    if (count < 0 || static_cast<std::size_t>(count) > reader.Left() / sizeof(std::int32_t)) throw std::out_of_range("Invalid number of entries");
    return static_cast<std::size_t>(count);
}

OverScoreData OverScoreData::FromBytes(const Engine::Bytes& bytes) {
    PayloadReader reader(bytes);
    std::vector<std::int32_t> scores(countIn(reader));
    for (auto& score : scores) score = reader.GetInt();
    // The total isn't in the bytes, because the constructor sums it again.
    return {std::move(scores), reader.GetInt()};
}

Engine::Bytes PlayerScoreData::ToBytes() const {
    PayloadWriter writer;
    writer.Put(static_cast<std::int32_t>(OverScores.size()));
    for (const auto& over : OverScores) writer.PutArray(over.ToBytes());
    return writer.GetPayload();
}

PlayerScoreData PlayerScoreData::FromBytes(const Engine::Bytes& bytes) {
    PayloadReader reader(bytes);
    std::vector<OverScoreData> overs;
    for (auto left = countIn(reader); left > 0; --left) overs.push_back(OverScoreData::FromBytes(reader.GetByteArray()));
    return PlayerScoreData(std::move(overs));
}

}
