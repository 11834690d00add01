#pragma once
#include "logic/meta/record.h"

namespace Logic {

struct BotName : IMetaData {
    using IMetaData::IMetaData;
    std::string Name, CountryCode, AvatarURI;
    COLUMNS(Name, CountryCode, AvatarURI)
};

/// The runs of one over, ball by ball.
struct BotSkillScoreArrayData {
    std::vector<std::int32_t> OverScores;
    COLUMNS(OverScores)
};

/// Overs from which a bot can choose, for a given difference in skill between it and the bowler.
struct BotSkillLevel : IMetaData {
    using IMetaData::IMetaData;
    std::int32_t SkillDifference = 0;
    std::vector<BotSkillScoreArrayData> BotScoreArrays;
    COLUMNS(SkillDifference, BotScoreArrays)
};
/// Overs with a dot ball. `BotSkillLevelWicket`: overs with a wicket.
struct BotSkillLevelDot : BotSkillLevel {
    using BotSkillLevel::BotSkillLevel;
};
struct BotSkillLevelWicket : BotSkillLevel {
    using BotSkillLevel::BotSkillLevel;
};

}
