#pragma once
#include "logic/meta/record.h"

namespace Logic {

enum class BoxTypes : std::int32_t {
    Bag1 = 0, Bag2, Bag3, Bag4, Bag5, Rounds, Offer, Starter, OB1, OB2,
    BigShot1 = 10, BigShot2, BigShot3, BigShot4, BigShot5,
    RunChaser1 = 15, RunChaser2, RunChaser3, RunChaser4, RunChaser5, RunChaser6, RunChaser7, RunChaser8, RunChaser9, RunChaser10,
    RunChaser11, RunChaser12, RunChaser13, RunChaser14, RunChaser15, RunChaser16, RunChaser17, RunChaser18, RunChaser19, RunChaser20,
};

/// The contents of a kit bag at one stadium.
struct Box : IMetaData {
    using IMetaData::IMetaData;

    Logic::BoxTypes BoxType = BoxTypes::Bag1;
    std::string _BoxName;
    std::string BoxSkin; // variant of the bag's appearance; empty: the usual appearance of its type
    std::uint32_t LevelOrder = 0; // `Order` of the stadium for which this row defines the contents
    std::uint32_t MinSoftCurrency = 0, MaxSoftCurrency = 0; // coins
    std::uint32_t MinHardCurrency = 0, MaxHardCurrency = 0; // gems
    std::uint32_t Total = 0, TotalRare = 0, TotalEpic = 0; // number of cards, and how many of them are guaranteed to be rare and epic
    float UnlockMinutes = 0; // duration of the unlocking, in minutes
    float UnlockMinutesPerUnitCost = 0; // minutes of unlocking time that the player can skip for one gem
    std::string Style; // not used

    COLUMNS(BoxType, _BoxName, BoxSkin, LevelOrder, MinSoftCurrency, MaxSoftCurrency, MinHardCurrency, MaxHardCurrency, Total, TotalRare,
            TotalEpic, UnlockMinutes, UnlockMinutesPerUnitCost, Style)

    std::string BoxName() const;
};

struct CampaignBox : Box {
    using Box::Box;
};

/// One box in the cycle of boxes that players get for won matches.
struct BoxCycle : IMetaData {
    using IMetaData::IMetaData;
    Logic::BoxTypes BoxType = BoxTypes::Bag1;
    COLUMNS(BoxType)
};

}

NAMES_OF(Logic::BoxTypes, Bag1, Bag2, Bag3, Bag4, Bag5, Rounds, Offer, Starter, OB1, OB2, BigShot1, BigShot2, BigShot3, BigShot4, BigShot5,
         RunChaser1, RunChaser2, RunChaser3, RunChaser4, RunChaser5, RunChaser6, RunChaser7, RunChaser8, RunChaser9, RunChaser10,
         RunChaser11, RunChaser12, RunChaser13, RunChaser14, RunChaser15, RunChaser16, RunChaser17, RunChaser18, RunChaser19, RunChaser20);
