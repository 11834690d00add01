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
    std::string _BoxName, BoxSkin;
    std::uint32_t LevelOrder = 0;
    std::uint32_t MinSoftCurrency = 0, MaxSoftCurrency = 0, MinHardCurrency = 0, MaxHardCurrency = 0;
    /// Cards, and how many of them are surely rare and epic.
    std::uint32_t Total = 0, TotalRare = 0, TotalEpic = 0;
    float UnlockMinutes = 0, UnlockMinutesPerUnitCost = 0;
    std::string Style;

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

NAMES_OF(Logic::BoxTypes, {Logic::BoxTypes::Bag1, "Bag1"}, {Logic::BoxTypes::Bag2, "Bag2"}, {Logic::BoxTypes::Bag3, "Bag3"},
         {Logic::BoxTypes::Bag4, "Bag4"}, {Logic::BoxTypes::Bag5, "Bag5"}, {Logic::BoxTypes::Rounds, "Rounds"},
         {Logic::BoxTypes::Offer, "Offer"}, {Logic::BoxTypes::Starter, "Starter"}, {Logic::BoxTypes::OB1, "OB1"},
         {Logic::BoxTypes::OB2, "OB2"}, {Logic::BoxTypes::BigShot1, "BigShot1"}, {Logic::BoxTypes::BigShot2, "BigShot2"},
         {Logic::BoxTypes::BigShot3, "BigShot3"}, {Logic::BoxTypes::BigShot4, "BigShot4"}, {Logic::BoxTypes::BigShot5, "BigShot5"},
         {Logic::BoxTypes::RunChaser1, "RunChaser1"}, {Logic::BoxTypes::RunChaser2, "RunChaser2"}, {Logic::BoxTypes::RunChaser3, "RunChaser3"},
         {Logic::BoxTypes::RunChaser4, "RunChaser4"}, {Logic::BoxTypes::RunChaser5, "RunChaser5"}, {Logic::BoxTypes::RunChaser6, "RunChaser6"},
         {Logic::BoxTypes::RunChaser7, "RunChaser7"}, {Logic::BoxTypes::RunChaser8, "RunChaser8"}, {Logic::BoxTypes::RunChaser9, "RunChaser9"},
         {Logic::BoxTypes::RunChaser10, "RunChaser10"}, {Logic::BoxTypes::RunChaser11, "RunChaser11"}, {Logic::BoxTypes::RunChaser12, "RunChaser12"},
         {Logic::BoxTypes::RunChaser13, "RunChaser13"}, {Logic::BoxTypes::RunChaser14, "RunChaser14"}, {Logic::BoxTypes::RunChaser15, "RunChaser15"},
         {Logic::BoxTypes::RunChaser16, "RunChaser16"}, {Logic::BoxTypes::RunChaser17, "RunChaser17"}, {Logic::BoxTypes::RunChaser18, "RunChaser18"},
         {Logic::BoxTypes::RunChaser19, "RunChaser19"}, {Logic::BoxTypes::RunChaser20, "RunChaser20"});
