#pragma once
#include "framework/data/serialiser.h"
#include "logic/meta/records/cards.h"

namespace Logic {

/// A recorded, scripted or invented over, which a bot plays. The lists have one entry per ball. `GhostOverData` sends players' overs to the web
/// service with the same kind of lists.
struct OpponentRunOverData {
    std::uint32_t SelectedBatterID = 0;
    /// Index of the delivery in the bowling card's `DeliveryIDs`, 0 to 15.
    std::vector<std::uint32_t> BallArray;
    /// Frames from the perfect moment to the tap, and the second of the over at which the ball was played.
    std::vector<std::int32_t> BotScoreTimings, OverHitTimings;
    /// "l" or "r"; empty for no shot.
    std::vector<std::string> ShotSelectionArray;
    std::vector<std::int32_t> ShotAngleArray, BattingActionArray;
    /// Version of the app that recorded the over.
    std::string AppVersion;
    std::uint32_t BowlerID = 0;
    std::int32_t RoundScore = 0;
    std::vector<std::int32_t> BallScoreArray;
    /// False: the over isn't recorded, so its angles and shots are ignored.
    bool OverFound = false;
    /// True: the bot should win this over. Only used in scripted overs.
    bool BotWinRound = false;

    /// Reads the web service's reply.
    void Deserialise(OrvaneFramework::IDeserialiser& deserialiser);
    /// False if entries are missing or have impossible values. Such data is possible because it comes from other players' devices.
    bool CanBePlayed(std::size_t balls) const;
    /// Mirrors the balls that were bowled to the other hand. `isOld`: from an older app, which counted the seconds from the end of the picks.
    void FitTo(BowlerHand batterHand, bool isOld);
    /// Creates an over to use if there is no recorded one.
    static OpponentRunOverData Invent(std::uint32_t batterID, std::size_t balls);
};

}
