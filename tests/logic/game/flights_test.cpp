/*
 * Tests the table of deliveries and the flights computed from it. Most tests go through the whole
 * table and compare words in a delivery's identifier with the simulated path: where the ball
 * bounces, its height and line at the bat, its turn and whether it hits the stumps. The helpers
 * take times as shares of the flight, so the same limits suit slow and fast balls. The last tests
 * check which deliveries a bowler, a tutorial or an event chooses from the table.
 */
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/ball/ball_flight.h"
#include "logic/game/ball/delivery_calculator.h"
#include "logic/game/ball/pitch.h"
#include "tests/logic/player_fixture.h"
#include <set>

using namespace Logic;

namespace {

using FlightsTest = PlayerTest;

constexpr float AtBat = 0.5f; // share of the flight, for all speeds

// Callers write the underscores around a word, so that it matches only as a whole word and not as
// a part of another one.
bool has(const BowlingAction& ball, const char* word) { return ball.BowlingActionID.find(word) != std::string::npos; }
/// Returns the ball's position. `time`: share of the flight, from 0 to 1.
Engine::Vector3 placeAt(const BowlingAction& ball, float time) {
    // `PlaceAt` expects seconds, so the share is multiplied by the duration at this speed: a slow
    // ball takes 2.416666 s, so the share 0.5 is about 1.21 s. The release point depends on the
    // bowler's hand and on the side from which he bowls.
    return BallFlight::PlaceAt(ball, BallFlight::ReleasePoint(ball.BallHand, ball.DeliveryApproach),
                               time * TimingOf(ball.DeliverySpeed).BallTravelTime());
}
float heightAt(const BowlingAction& ball, float time) { return placeAt(ball, time).Y; }
/// Position across the pitch; positive values are to the bowler's right.
float sidewaysAt(const BowlingAction& ball, float time) { return placeAt(ball, time).X; }
// Measures the change between two points 0.02 of the flight apart, scaled to a whole flight. Near
// a bounce, `time` must be more than 0.01 away from it, or the result mixes both directions.
float slopeAt(const BowlingAction& ball, float time) { return (sidewaysAt(ball, time + 0.01f) - sidewaysAt(ball, time - 0.01f)) / 0.02f; }
/// Returns when the ball bounces, as a share of the flight; 2: never.
float landing(const BowlingAction& ball) {
    // Skips the beginning of the curve, and then takes the first key that is practically on the
    // ground. The result 2 for no bounce is later than any moment of the flight, so comparisons
    // such as `bounce < AtBat` are false without a special case.
    for (const auto& key : ball.BallYCurve.Keys)
        if (key.Time > 0.1f && key.Value < 0.01f) return key.Time;
    return 2;
}
/// Returns 1 if the batter's off side is to the bowler's right, and -1 if it is to his left.
float offSide(const BowlingAction& ball) { return ball.BatterHand == BowlerHand::Right ? -1.0f : 1.0f; }

}

TEST_F(FlightsTest, EachDeliveryHasItsOwnKeyAndIdentifier) {
    const auto& all = AllBowlingFlights::BowlingFlights();
    std::set<std::string> identifiers;
    for (const auto& [key, ball] : all) {
        EXPECT_EQ(ball.ID, key) << ball.BowlingActionID;
        EXPECT_TRUE(identifiers.insert(ball.BowlingActionID).second) << "two deliveries have the identifier " << ball.BowlingActionID;
    }
    EXPECT_GE(all.size(), 336u);
    // The keys have gaps, so code must go through the table itself and not count from 0 to its
    // size.
    for (const int unused : {-1, 32, 33, 72, 73, 76, 80, 94, 96, 145}) EXPECT_THROW(all.At(unused), std::out_of_range) << unused;
}

TEST_F(FlightsTest, ADeliverysLengthDeterminesWhereTheBallBouncesAndItsHeightAtTheBat) {
    for (const auto& [key, ball] : AllBowlingFlights::BowlingFlights()) {
        SCOPED_TRACE(ball.BowlingActionID);
        const auto& clock = TimingOf(ball.DeliverySpeed);
        const float bounce = landing(ball), stumps = clock.BallStumpsTime / clock.BallTravelTime(), height = heightAt(ball, AtBat);
        // Only the two kinds of full toss reach the bat without touching the ground.
        EXPECT_EQ(bounce < AtBat, !has(ball, "_LOFT_") && !has(ball, "_HIFT_"));
        EXPECT_EQ(bounce < stumps, bounce < AtBat || has(ball, "MEDM_STRT_LOFT")); // the only full tosses that bounce before the stumps
        if (has(ball, "_BNCR_")) { EXPECT_GT(height, 1.5f); }
        // A high full toss arrives at the same height as a short ball, though only the short one
        // has bounced.
        if (has(ball, "_SHRT_") || has(ball, "_HIFT_")) { EXPECT_TRUE(height > 0.9f && height < 1.4f) << height; }
        if (has(ball, "_FULL_") || has(ball, "_LOFT_")) { EXPECT_LT(height, 0.9f); }
    }
}

TEST_F(FlightsTest, ADeliverysLineDeterminesTheBallsSidewaysPositionAtTheBat) {
    for (const auto& [key, ball] : AllBowlingFlights::BowlingFlights()) {
        SCOPED_TRACE(ball.BowlingActionID);
        // Multiplying by the off side makes positive values mean the off side for both hands: a
        // ball at X = -0.7 to a right-handed batter gives 0.7.
        const float place = sidewaysAt(ball, AtBat) * offSide(ball);
        if (has(ball, "_MIDL_")) { EXPECT_LT(std::abs(place), 0.45f); }
        if (has(ball, "_OFFS_")) { EXPECT_TRUE(place > 0.65f && place < 0.75f) << place; }
    }
}

TEST_F(FlightsTest, ABatterWhoPlaysNoShotIsOutExactlyIfTheBallHitsTheStumps) {
    for (const auto& [key, ball] : AllBowlingFlights::BowlingFlights()) {
        SCOPED_TRACE(ball.BowlingActionID);
        // `SecondsTo` returns seconds while `placeAt` takes a share, hence the division. The check
        // of Z makes sure that the ball really is level with the stumps before its position is
        // judged.
        const auto atStumps = placeAt(ball, BallFlight::SecondsTo(Pitch::StumpsZ, ball) / TimingOf(ball.DeliverySpeed).BallTravelTime());
        EXPECT_NEAR(atStumps.Z, Pitch::StumpsZ, 1e-3);
        // The position is that of the ball's centre, so the stumps are widened and raised by its
        // radius: a ball that touches them with its edge also hits.
        const bool hits = std::abs(atStumps.X) < Pitch::StumpsHalfWidth + Pitch::BallRadius && atStumps.Y < Pitch::StumpsHeight + Pitch::BallRadius;
        EXPECT_EQ(hits, ball.LeaveShotDismissal) << atStumps.X << " " << atStumps.Y;
    }
}

TEST_F(FlightsTest, SwingCurvesTheFlightInTheAirAndSpinChangesTheDirectionWhereTheBallBounces) {
    for (const auto& [key, ball] : AllBowlingFlights::BowlingFlights()) {
        SCOPED_TRACE(ball.BowlingActionID);
        // The first slope is taken soon after the release and the second just behind the bat. As
        // both are turned towards the off side, outswing increases the value and inswing decreases
        // it, whichever hand the batter uses.
        const float early = slopeAt(ball, 0.1f) * offSide(ball), late = slopeAt(ball, 0.55f) * offSide(ball);
        if (has(ball, "_STRT_")) { EXPECT_NEAR(early, late, 0.01f); }
        if (has(ball, "_OTSW_")) { EXPECT_GT(late, early + 1); }
        if (has(ball, "_INSW_")) { EXPECT_LT(late, early - 1); }
        if (has(ball, "_FNGR_") || has(ball, "_WRST_")) {
            const float bounce = landing(ball);
            // Seen by the bowler, finger spin of a right hand and wrist spin of a left hand turn
            // to the right, and the other two combinations to the left. This doesn't depend on the
            // batter, so `offSide` isn't used here.
            const bool toTheRight = has(ball, "_FNGR_") == (ball.BallHand == BowlerHand::Right);
            // Until it bounces, a spinning ball keeps its direction; the turn may only happen at
            // the bounce, which the next check measures from 0.05 before to 0.05 after it.
            EXPECT_NEAR(slopeAt(ball, bounce - 0.05f), slopeAt(ball, 0.1f), 0.1f);
            EXPECT_GT((slopeAt(ball, bounce + 0.05f) - slopeAt(ball, bounce - 0.05f)) * (toTheRight ? 1 : -1), 2);
        }
    }
}

TEST_F(FlightsTest, ADeliverysTypeAndBattingRulesAreReadFromItsIdentifier) {
    struct Case {
        int Key;
        BallType Type;
        NewBattingStrikeZone Zone;
        bool CanHitLeft, IsOutWhenMissed;
    };
    using H = BattingStrikeHorizontalZone;
    using V = BattingStrikeVerticalZone;
    // The zone alone doesn't determine the side to hit: keys 0 and 84 are both in the centre, but
    // only the first can be hit to the left. In these cases, a batter who is out for leaving the
    // ball is also out for a wrong shot.
    for (const auto& [key, type, zone, left, out] :
         {Case{0, BallType::Fast, {H::Centre, V::Bottom}, true, true}, Case{16, BallType::Medium, {H::Centre, V::Middle}, true, false},
          Case{24, BallType::Finger, {H::Centre, V::Bottom}, true, true}, Case{173, BallType::Medium, {H::Left, V::Bottom}, true, false},
          Case{13, BallType::OutSwing, {H::Right, V::Middle}, false, false}, Case{84, BallType::Fast, {H::Centre, V::Top}, false, false}}) {
        const auto& ball = AllBowlingFlights::BowlingFlights().At(key);
        SCOPED_TRACE(ball.BowlingActionID);
        EXPECT_EQ(ball.BallType, type);
        EXPECT_EQ(ball.BattingStrikeZone, zone);
        EXPECT_EQ(ball.CanHitLeft, left);
        EXPECT_EQ(ball.CanHitRight, !left);
        EXPECT_EQ(ball.LeaveShotDismissal, out);
        EXPECT_EQ(ball.WrongShotDismissal, out);
    }
}

TEST_F(FlightsTest, UnknownWordsInADeliverysIdentifierHaveDefaultsButMissingWordsAreAnError) {
    BowlingAction odd(1, "");
    // "QUIK" stands where other identifiers have a speed such as "MEDM", and "BOTH" where the
    // batter's hand belongs. They become `Fast` and `Left`.
    odd.BowlingActionID = "RGHT_OVER_QUIK_STRT_LOFT_OFFS_BOTH_3";
    odd.ValidateBowlingAction();
    EXPECT_EQ(odd.DeliverySpeed, BowlerSpeed::Fast);
    EXPECT_EQ(odd.BatterHand, BowlerHand::Left);
    EXPECT_EQ(odd.BattingStrikeZone, NewBattingStrikeZone{});
    odd.BowlingActionID = "RGHT_OVER";
    EXPECT_THROW(odd.ValidateBowlingAction(), std::out_of_range);
}

/// Published versions of the game contain these numbers, and both players of a match need the same flights.
TEST_F(FlightsTest, FlightCurvesHaveFixedValues) {
    const auto& ball = AllBowlingFlights::BowlingFlights().At(0);
    // Compared exactly, without a tolerance: a tiny difference in the curve would already give the
    // two players different flights.
    EXPECT_EQ(ball.BallYCurve.At(0), 0.9986339f);
    EXPECT_EQ(ball.BallYCurve.At(1), 0.5546608f);
    EXPECT_EQ(ball.BallYCurve.At(1.5f), 0.5546608f) << "the curve doesn't keep its last value after the end of the flight";
    EXPECT_FLOAT_EQ(ball.BallXLine.At(0.5f), 0.25f);
    EXPECT_EQ(TimingOf(BowlerSpeed::Slow).BallTravelTime(), 2.416666f);
}

TEST_F(FlightsTest, ABowlersVariationDeterminesHowManyDifferentDeliveriesHeBowls) {
    auto& tables = *MetaData::Instance;
    const auto& bowler = *tables.CardCharacterData.At(25);
    auto& entry = tables.CardCharacterStatsData.At(25)->Entries.front();
    CardCharacter left(1), right(2);
    left.BattingHand = BowlerHand::Left;
    // `entry` refers to the shared tables and not to a copy, so the loop changes them for
    // everything that reads them. The fixture has to be told before the first change.
    ChangesTables = true;
    // The number of options is a tenth of the variation, rounded down and kept between 3 and 8: 39
    // gives 3, 40 gives 4 and 300 gives 8.
    for (const auto& [variation, options] : std::map<int, std::size_t>{{-5, 3}, {0, 3}, {39, 3}, {40, 4}, {50, 5}, {80, 8}, {300, 8}}) {
        entry.BowlingVariation = variation;
        for (const auto* batter : {&right, &left}) {
            std::set<int> bowled, allowed;
            // With 300 balls, it is practically certain that each of at most eight options is
            // bowled at least once, so the two sets can be compared for equality.
            for (const auto* ball : DeliveryCalculator::CalculateDeliveriesForBowler(bowler, 1, 300, *batter)) bowled.insert(ball->ID);
            // The first eight ids of a bowler are for right-handed batters and the next eight for
            // left-handed ones. With three options, a left-handed batter gets those at 8, 9 and
            // 10.
            for (std::size_t i = 0; i < options; ++i) allowed.insert(bowler.DeliveryIDs[i + (batter == &left ? 8 : 0)]);
            EXPECT_EQ(bowled, allowed) << variation;
        }
    }
}

TEST_F(FlightsTest, OversOfTutorialsAndEventsHaveFixedDeliveries) {
    const auto keysOf = [](const Deliveries& balls) {
        std::vector<int> keys;
        for (const auto* ball : balls) keys.push_back(ball->ID);
        return keys;
    };
    CardCharacter batter(1);
    EXPECT_EQ(keysOf(DeliveryCalculator::GetDeliveriesForTutorial(batter)), (std::vector<int>{16, 15, 15, 17, 16, 17}));
    batter.BattingHand = BowlerHand::Left;
    // The same six balls, mirrored: each key is 158 higher than the one for a right-handed batter,
    // for example 16 and 174.
    EXPECT_EQ(keysOf(DeliveryCalculator::GetDeliveriesForTutorial(batter)), (std::vector<int>{174, 173, 173, 175, 174, 175}));

    LimitedAttemptData event(1);
    event.BowlerID = 25;
    event.BallsPerRound = 5;
    const auto& own = MetaData::Instance->CardCharacterData.At(25)->DeliveryIDs;
    // The indices count from 1, so 3 means `own[2]`. Three indices don't fill five balls, so the
    // list starts again with the fourth ball.
    event.BowlerDeliveryIndicies = {3, 2, 1};
    EXPECT_EQ(keysOf(DeliveryCalculator::GetDeliveriesForLimitedAttemptMode(event)), (std::vector<int>{own[2], own[1], own[0], own[2], own[1]}));
    // 0 and 17 are outside 1 to 16 and are skipped, not replaced. Of the remaining 4, 1, 1, 1, 1,
    // 1, the first five fill the round.
    event.BowlerDeliveryIndicies = {0, 17, 4, 1, 1, 1, 1, 1}; // a remote table may contain invalid values
    EXPECT_EQ(keysOf(DeliveryCalculator::GetDeliveriesForLimitedAttemptMode(event)), (std::vector<int>{own[3], own[0], own[0], own[0], own[0]}));
}
