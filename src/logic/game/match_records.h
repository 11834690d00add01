#pragma once
#include "engine/core/files.h"
#include "engine/core/ordered_map.h"
#include <string>

namespace Logic {

/// Base of data records that are defined by the match code, not by the data tables.
struct GameDataItem {
    GameDataItem(std::int32_t id, std::string name) : Name(std::move(name)), ID(id) {}
    virtual ~GameDataItem() = default;
    std::string Name;
    std::int32_t ID;
};

/// How a simple bot would play: the relative probability of each result of a ball. Not used in matches yet.
struct AISkillData : GameDataItem {
    using GameDataItem::GameDataItem;
    std::int32_t Chance_W = 0, Chance_0 = 0, Chance_1 = 0, Chance_2 = 0, Chance_3 = 0, Chance_4 = 0, Chance_6 = 0;

    Engine::Bytes ToBytes() const;
    static const AISkillData& FromBytes(const Engine::Bytes& bytes);
};
const Engine::OrderedMap<std::int32_t, AISkillData>& AllAISkillData();

/// One player's scores in one over. Call `SetScoreForTurnIndex` for the first ball first, then for the second, and so on.
class OverScoreData {
public:
    explicit OverScoreData(std::size_t numberOfTurns) : _turnScores(numberOfTurns) {}
    OverScoreData(std::vector<std::int32_t> turnScores, std::int32_t lastTurnIndex);

    std::int32_t TotalScoreForOver = 0;
    void SetScoreForTurnIndex(std::size_t turnIndex, std::int32_t score);
    std::int32_t LastScore() const;
    const std::vector<std::int32_t>& GetScoresForEachTurn() const { return _turnScores; }

    Engine::Bytes ToBytes() const;
    static OverScoreData FromBytes(const Engine::Bytes& bytes);

private:
    std::int32_t _lastTurnIndex = -1;
    std::vector<std::int32_t> _turnScores;
};

struct PlayerScoreData {
    std::vector<OverScoreData> OverScores;

    PlayerScoreData(std::size_t numberOfOvers, std::size_t numberOfTurns) : OverScores(numberOfOvers, OverScoreData(numberOfTurns)) {}
    explicit PlayerScoreData(std::vector<OverScoreData> overScores) : OverScores(std::move(overScores)) {}
    OverScoreData& GetOverScoreDataForOverIndex(std::size_t overIndex) { return OverScores.at(overIndex); }

    Engine::Bytes ToBytes() const;
    static PlayerScoreData FromBytes(const Engine::Bytes& bytes);
};

}
