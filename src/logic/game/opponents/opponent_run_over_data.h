#pragma once
#include "framework/data/serialiser.h"
#include "logic/meta/records/cards.h"

namespace Logic {

/// An over that a bot plays: recorded, scripted or random. The lists have one entry per ball. `GhostOverData` sends recordings with the same lists to
/// the web service.
struct OpponentRunOverData {
    std::uint32_t SelectedBatterID = 0;
    /// Index of the delivery in the bowling card's `DeliveryIDs`, 0 to 15.
    std::vector<std::uint32_t> BallArray;
    /// `BotScoreTimings`: frames of 1/30 s from the perfect moment to the tap; negative is early. `OverHitTimings`: seconds from the start of the
    /// over to the tap.
    std::vector<std::int32_t> BotScoreTimings, OverHitTimings;
    /// "l" or "r"; empty for no shot.
    std::vector<std::string> ShotSelectionArray;
    std::vector<std::int32_t> ShotAngleArray, BattingActionArray;
    /// Version of the app that recorded the over.
    std::string AppVersion;
    std::uint32_t BowlerID = 0;
    std::int32_t RoundScore = 0;
    std::vector<std::int32_t> BallScoreArray;
    /// False: the over isn't a recording, so `ShotAngleArray` and `BattingActionArray` are ignored.
    bool OverFound = false;
    /// True: the bot should win this over. Only used in scripted overs.
    bool BotWinRound = false;

    /// Reads the web service's reply.
    void Deserialise(OrvaneFramework::IDeserialiser& deserialiser);
    /// Returns false if entries are missing or have impossible values. This can happen because recordings come from other players' devices.
    bool CanBePlayed(std::size_t balls) const;
    /// Mirrors balls that were meant for a batter of the other hand. `isOld`: an older version of the app recorded the over. Its `OverHitTimings` can
    /// be 8 s too high; if so, corrects them.
    void FitTo(BowlerHand batterHand, bool isOld);
    /// Creates a random over. Used if there is no usable recording.
    static OpponentRunOverData Invent(std::uint32_t batterID, std::size_t balls);
};

}
