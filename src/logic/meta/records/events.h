#pragma once
#include "engine/core/date_time.h"
#include "logic/meta/records/boxes.h"

namespace Logic {

/// A campaign: a period of some weeks in which the player wins prizes for his runs.
struct CampaignData : IMetaData {
    using IMetaData::IMetaData;
    std::string Name, StartDate, EndDate, RewardCollectionEndDate;
    COLUMNS(Name, StartDate, EndDate, RewardCollectionEndDate)
};

/// A milestone of a campaign. `Target` is the total number of runs that the player needs in the campaign.
struct CampaignLevelsData : IMetaData {
    using IMetaData::IMetaData;
    std::uint32_t CampaignId = 0, CampaignIndex = 0;
    std::string _Name, Description;
    std::uint32_t Target = 0;
    BoxTypes RewardBoxType = BoxTypes::Bag1;
    std::string RewardBoxSkin, Flag, Character;
    COLUMNS(CampaignId, CampaignIndex, _Name, Description, Target, RewardBoxType, RewardBoxSkin, Flag, Character)

    std::string Name() const;
};

/// An event, in which the player bats alone. The table determines the batter, the bowler and each delivery.
struct LimitedAttemptData : IMetaData {
    using IMetaData::IMetaData;
    std::string Title, _Description, PreviewDateString, StartDateString, SoftEndDateString, HardEndDateString;
    std::uint32_t StadiumID = 0, RoundNumber = 0, BallsPerRound = 0, BowlerID = 0, BowlerLevel = 0;
    /// For each ball, the number of the delivery in the bowler's list of deliveries, from 1.
    std::vector<std::uint32_t> BowlerDeliveryIndicies;
    std::uint32_t BatterID = 0, BatterLevel = 0, DefaultAttempts = 0;
    std::uint32_t RewardTarget1 = 0, RewardTarget2 = 0, RewardTarget3 = 0, RewardTarget4 = 0, RewardTarget5 = 0;
    BoxTypes RewardBox1 = BoxTypes::Bag1, RewardBox2 = BoxTypes::Bag1, RewardBox3 = BoxTypes::Bag1, RewardBox4 = BoxTypes::Bag1,
             RewardBox5 = BoxTypes::Bag1;
    std::uint32_t ExtraAttempts1 = 0, ExtraAttempts2 = 0;
    std::string ExtraAttemptsProductID1, ExtraAttemptsProductID2;
    COLUMNS(Title, _Description, PreviewDateString, StartDateString, SoftEndDateString, HardEndDateString, StadiumID, RoundNumber, BallsPerRound,
            BowlerID, BowlerLevel, BowlerDeliveryIndicies, BatterID, BatterLevel, DefaultAttempts, RewardTarget1, RewardTarget2, RewardTarget3,
            RewardTarget4, RewardTarget5, RewardBox1, RewardBox2, RewardBox3, RewardBox4, RewardBox5, ExtraAttempts1, ExtraAttempts2,
            ExtraAttemptsProductID1, ExtraAttemptsProductID2)

    /// Set by `Setup` from the strings above, when the table is loaded.
    Engine::DateTime PreviewDate, StartDate, SoftEndDate, HardEndDate;
    void Setup();
    std::string Description() const;
};

}
