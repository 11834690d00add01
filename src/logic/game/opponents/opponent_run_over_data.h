#pragma once
#include "framework/data/serialiser.h"
#include "logic/meta/records/cards.h"

namespace Logic {

/// One over as somebody batted it, an entry a ball. Bots play it; players' own overs go to the web service in the same words.
struct OpponentRunOverData {
    std::uint32_t SelectedBatterID = 0;
    /// Place of the delivery in the bowling card's list, 0 to 15.
    std::vector<std::uint32_t> BallArray;
    /// Whole frames off the perfect moment, and the second of the over at which the ball was over.
    std::vector<std::int32_t> BotScoreTimings, OverHitTimings;
    /// "l", "r", or nothing for no shot.
    std::vector<std::string> ShotSelectionArray;
    std::vector<std::int32_t> ShotAngleArray, BattingActionArray;
    /// Of the device that recorded it.
    std::string AppVersion;
    std::uint32_t BowlerID = 0;
    std::int32_t RoundScore = 0;
    std::vector<std::int32_t> BallScoreArray;
    /// False: made up; angles and shots don't count.
    bool OverFound = false;
    /// Scripted overs only.
    bool BotWinRound = false;

    /// The web service's reply.
    void Deserialise(OrvaneFramework::IDeserialiser& deserialiser);
    /// Long enough, and with nothing that no ball has: whoever sent it may have made it up.
    bool CanBePlayed(std::size_t balls) const;
    /// Turns what was bowled to the other hand round. Older apps counted the seconds from the end of the picks.
    void FitTo(BowlerHand batterHand, bool isOld);
    /// For when none can be had.
    static OpponentRunOverData Invent(std::uint32_t batterID, std::size_t balls);
};

}
