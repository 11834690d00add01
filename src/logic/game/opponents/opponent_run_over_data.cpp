#include "logic/game/opponents/opponent_run_over_data.h"
#include "logic/game/connection/match_clocks.h"
#include "logic/game/round_score.h"
#include "tech/general/random.h"

namespace Logic {

void OpponentRunOverData::Deserialise(OrvaneFramework::IDeserialiser& from) {
    SelectedBatterID = from.ReadUInt("BatterID");
    BallArray = from.ReadUIntArray("BallArray");
    BotScoreTimings = from.ReadIntArray("TimingArray");
    OverHitTimings = from.ReadIntArray("OverTimingArray");
    ShotSelectionArray = from.ReadStringArray("ShotSelectionArray");
    ShotAngleArray = from.ReadIntArray("AngleArray");
    BattingActionArray = from.ReadIntArray("BattingActionArray");
    BallScoreArray = from.ReadIntArray("BallScoreArray");
    BowlerID = from.ReadUInt("BowlerID");
    RoundScore = from.ReadInt("RoundScore");
    OverFound = from.ReadBool("OverFound");
    AppVersion = from.ReadString("AppVersion").value_or("");
}

bool OpponentRunOverData::CanBePlayed(std::size_t balls) const {
    const auto reaches = [balls](const auto&... lists) { return ((lists.size() >= balls) && ...); };
    // Balls near the time limit of an over aren't simulated, so a forged score would count. Therefore, overs that are too slow are rejected. Real
    // players tap at about 9, 19 ... 59 s.
    constexpr auto LastBallEnds = static_cast<std::size_t>(MatchClocks::OverSeconds) - 5;
    constexpr std::size_t SecondsABall = 10;
    for (std::size_t ball = 0; ball < OverHitTimings.size(); ++ball) { // a forged list may be longer than an over
        const auto ballsLeft = ball < balls ? balls - 1 - ball : 0;
        if (OverHitTimings[ball] < 0 || OverHitTimings[ball] + ballsLeft * SecondsABall > LastBallEnds) return false;
    }
    return reaches(BallArray, BotScoreTimings, OverHitTimings, ShotSelectionArray, BallScoreArray) &&
           (!OverFound || reaches(ShotAngleArray, BattingActionArray)) && std::ranges::all_of(BallArray, [](auto ball) { return ball < 16; }) &&
           std::ranges::all_of(BallScoreArray,
                               [](auto runs) {
                                   return Logic::RoundScore{runs, runs < 0}.IsPossible();
                               }) &&
           std::ranges::all_of(ShotAngleArray, [](auto degrees) { return degrees >= -360 && degrees <= 360; });
}

void OpponentRunOverData::FitTo(BowlerHand batterHand, bool isOld) {
    const bool isLeft = batterHand == BowlerHand::Left;
    for (std::size_t i = 0; i < BallArray.size(); ++i) {
        auto& ball = BallArray[i];
        if ((ball > 7) == isLeft) continue;
        ball = isLeft ? ball + 8 : ball - 8;
        // The ball now arrives on the other side of the batter, so the side of the tap and the angle of the shot must be mirrored.
        if (i < ShotSelectionArray.size() && !ShotSelectionArray[i].empty()) ShotSelectionArray[i] = ShotSelectionArray[i] == "l" ? "r" : "l";
        if (i < ShotAngleArray.size()) ShotAngleArray[i] = -ShotAngleArray[i];
        if (i < BattingActionArray.size()) BattingActionArray[i] = 0; // the recorded shot is for the other hand
    }
    if (isOld && !OverHitTimings.empty() && OverHitTimings.front() > 15)
        for (auto& second : OverHitTimings) second -= 8;
}

OpponentRunOverData OpponentRunOverData::Invent(std::uint32_t batterID, std::size_t balls) {
    OpponentRunOverData over;
    over.SelectedBatterID = batterID;
    for (std::size_t ball = 0; ball < balls; ++ball) {
        over.BallArray.push_back(static_cast<std::uint32_t>(Tech::Random::NextInt(0, 6)));
        over.BotScoreTimings.push_back(Tech::Random::NextInt(-2, 4));
        over.OverHitTimings.push_back(static_cast<std::int32_t>(ball) * 10 + 9);
        over.BallScoreArray.push_back(1);
    }
    over.ShotSelectionArray.assign(balls, "l"); // the bot replaces this value with the side on which the delivery can be hit
    over.RoundScore = static_cast<std::int32_t>(balls);
    return over;
}

}
