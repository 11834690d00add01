/*
 * Declares records that `COLUMNS` fills from a JSON row, with enums that are read as plain
 * numbers, so changing the order of their values changes what existing data means.
 */
#pragma once
#include "logic/meta/records/cards.h"

namespace Logic {

// Bowlers and bats that aren't cards. There are no tables for them yet.

enum class BowlerStyle : std::int32_t { Slow = 0, Medium, Fast, Finger, Wrist, FastInSwing, FastOutSwing };
enum class BowlerAccuracy : std::int32_t { Wicket = 0, Dot, Other };
// The left-hand values repeat the right-hand ones 8 higher: `RHStockBall3` is 2 and `LHStockBall3`
// is 10.
enum class BowlerBallType : std::int32_t {
    RHStockBall1 = 0, RHStockBall2, RHStockBall3, RHStockBall4, RHStockBall5, RHStockBall6, RHStockBall7, RHStockBall8,
    LHStockBall1 = 8, LHStockBall2, LHStockBall3, LHStockBall4, LHStockBall5, LHStockBall6, LHStockBall7, LHStockBall8, MAX = 16,
};

struct Bowler : IMetaData {
    using IMetaData::IMetaData;
    std::string Name, Description;
    BowlerStyle Style = BowlerStyle::Slow;
    BowlerHand Hand = BowlerHand::Right;
    BowlerAccuracy Accuracy = BowlerAccuracy::Wicket;
    // The 14 zeros remain only if the column is missing. A list in the row replaces them and sets
    // its own length.
    std::vector<std::int32_t> DeliveryIDs = std::vector<std::int32_t>(14);
    std::vector<BowlerStyle> DeliveryRunUpSpeeds = std::vector<BowlerStyle>(14);
    std::string SpecialBall1Desc, SpecialBall2Desc;
    COLUMNS(Name, Description, Style, Hand, Accuracy, DeliveryIDs, DeliveryRunUpSpeeds, SpecialBall1Desc, SpecialBall2Desc)
};

struct Bat : IMetaData {
    using IMetaData::IMetaData;
    bool CardActive = false;
    BowlerHand BatHandedness = BowlerHand::Right;
    COLUMNS(CardActive, BatHandedness)
};

}
