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

/// Possible overs of a bot, for one difference in skill between the bot and the bowler. There are no tables of such overs yet.
struct BotSkillLevel : IMetaData {
    using IMetaData::IMetaData;
    std::int32_t SkillDifference = 0;
    std::vector<BotSkillScoreArrayData> BotScoreArrays;
    COLUMNS(SkillDifference, BotScoreArrays)
};
/// Possible overs with a dot ball, which is a ball without a run.
struct BotSkillLevelDot : BotSkillLevel {
    using BotSkillLevel::BotSkillLevel;
};
/// Possible overs with a wicket.
struct BotSkillLevelWicket : BotSkillLevel {
    using BotSkillLevel::BotSkillLevel;
};

}
