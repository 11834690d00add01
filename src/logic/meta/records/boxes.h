#pragma once
#include "logic/meta/record.h"

namespace Logic {

enum class BoxTypes : std::int32_t {
    Bag1 = 0, Bag2, Bag3, Bag4, Bag5, Rounds, Offer, Starter, OB1, OB2,
    BigShot1 = 10, BigShot2, BigShot3, BigShot4, BigShot5,
    RunChaser1 = 15, RunChaser2, RunChaser3, RunChaser4, RunChaser5, RunChaser6, RunChaser7, RunChaser8, RunChaser9, RunChaser10,
    RunChaser11, RunChaser12, RunChaser13, RunChaser14, RunChaser15, RunChaser16, RunChaser17, RunChaser18, RunChaser19, RunChaser20,
};

/// What a kit bag holds at one stadium of the ladder.
struct Box : IMetaData {
    using IMetaData::IMetaData;

    Logic::BoxTypes BoxType = BoxTypes::Bag1;
    std::string _BoxName;
    std::string BoxSkin; // how the bag is drawn; empty: as its type
    std::uint32_t LevelOrder = 0; // of the highest stadium that its player has opened
    std::uint32_t MinSoftCurrency = 0, MaxSoftCurrency = 0; // coins
    std::uint32_t MinHardCurrency = 0, MaxHardCurrency = 0; // gems
    std::uint32_t Total = 0, TotalRare = 0, TotalEpic = 0; // cards, and how many of them are surely rare and epic
    float UnlockMinutes = 0; // from the start of unlocking
    float UnlockMinutesPerUnitCost = 0; // minutes that a gem saves
    std::string Style; // not used

    COLUMNS(BoxType, _BoxName, BoxSkin, LevelOrder, MinSoftCurrency, MaxSoftCurrency, MinHardCurrency, MaxHardCurrency, Total, TotalRare,
            TotalEpic, UnlockMinutes, UnlockMinutesPerUnitCost, Style)

    std::string BoxName() const;
};

struct CampaignBox : Box {
    using Box::Box;
};

/// The order in which won matches bring bags.
struct BoxCycle : IMetaData {
    using IMetaData::IMetaData;
    Logic::BoxTypes BoxType = BoxTypes::Bag1;
    COLUMNS(BoxType)
};

}

NAMES_OF(Logic::BoxTypes, Bag1, Bag2, Bag3, Bag4, Bag5, Rounds, Offer, Starter, OB1, OB2, BigShot1, BigShot2, BigShot3, BigShot4, BigShot5,
         RunChaser1, RunChaser2, RunChaser3, RunChaser4, RunChaser5, RunChaser6, RunChaser7, RunChaser8, RunChaser9, RunChaser10,
         RunChaser11, RunChaser12, RunChaser13, RunChaser14, RunChaser15, RunChaser16, RunChaser17, RunChaser18, RunChaser19, RunChaser20);
