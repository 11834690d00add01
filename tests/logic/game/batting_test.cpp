/*
 * Runs deliveries, taps, shots, scores and run-ups through the gameplay classes and compares what
 * they report with expected values. A shared fixture connects a batter to scene objects that
 * append what they are told to do to one text log, while event handlers collect the launch data of
 * strikes. A ball goes through a reset, a timed tap and then its arrival at the bat, in that
 * order, because misses are reported at the tap but hits only on arrival. Tests that depend on the
 * difference between two cards first create a match and edit the card tables.
 */
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/ball/ball_flight.h"
#include "logic/game/ball/batting_action_helper.h"
#include "logic/game/ball/cricket_batting_calculations.h"
#include "logic/game/ball/cricket_gameplay_ball_mover.h"
#include "logic/game/ball/cricket_gameplay_batter.h"
#include "logic/game/ball/cricket_gameplay_bowler.h"
#include "logic/game/ball/stadium_targets.h"
#include "logic/game/ball/tap_clock.h"
#include "logic/networking/match_packets.h"
#include "logic/screens/models/game_screen_model.h"
#include "tests/logic/ear.h"
#include "tests/logic/game/match_fixture.h"
#include "tests/logic/game/scene_things.h"
#include <set>

using namespace Logic;
using Engine::Ref;
using Engine::Vector3;

namespace {

// Acts as the global stadium targets for as long as it lives. The constructor overwrites Instance
// and the destructor clears it, so the lifetimes of two such objects must not overlap. Zones other
// than the two below give an empty result, which leads to the fallback direction.
struct Targets : IStadiumTargets {
    Targets() { Instance = this; }
    ~Targets() override { Instance = nullptr; }
    std::optional<Vector3> GetTargetForHittingZone(BattingHitZone zone) const override {
        // Has the same Z, 20, as the position that launch() passes, so the line between them runs
        // along X and the hit angle is 90 degrees.
        if (zone == BattingHitZone::RH_Zone_3_PullShot) return Vector3{50, 0, 20};
        if (zone == BattingHitZone::RH_Zone_1_StraightDrive) return Vector3{0, 0, -50};
        return {};
    }
};

using Across = BattingStrikeHorizontalZone;
using Height = BattingStrikeVerticalZone;

// keys of deliveries to a right-handed batter. Low: at the stumps; Off: outside the stumps; Chest: at the body
constexpr std::int32_t Low = 2, Off = 3, Chest = 4;

constexpr float HandZ = 2.44f, BatZ = 18.62f; // positions on the pitch where the ball leaves the hand, and where it reaches the bat

constexpr std::uint32_t CreativeBatter = 13; // card id of a batter who can play shots without a style, such as those of these tests

// Shots and Model->AllBatActions point to the same objects, so a test that edits Shots[0] also
// changes what the batter plays. The miss, id 0, must stay last, since tests find it with
// Shots.back().
struct BattingTest : MatchTest {
    BattingTest() {
        // Shots 1 and 2 differ only in the horizontal zone, 1 and 3 only in height, so the id in a
        // result tells which zone was chosen.
        for (const auto& [id, across, height] :
             {std::tuple{1, Across::Centre, Height::Bottom}, {2, Across::Right, Height::Bottom}, {3, Across::Centre, Height::Middle}})
            Shots.push_back(shot(id, across, height, 50));
        Shots.push_back(shot(0, Across::None, Height::None, 0));
        Model->AllBatActions.assign(Shots.begin(), Shots.end());
        Model->MissAction = Shots.back();
        Batter->Setup(std::make_shared<SceneThings::Batter>(Notes), {}, BowlerHand::Right);
        // Stays connected for the whole test, so reset() must empty Strikes between balls;
        // otherwise Strikes[0] would belong to an earlier ball.
        Events.On(Batter->BatterBallStrike, [this](const HitBallLaunchData& strike) { Strikes.push_back(strike); });
        Events.On(Batter->BatterStruck, [this] { Notes += "struck "; });
    }
    // Gives each shot the pull zone; a test that needs another direction changes HittingZone
    // afterwards.
    static Ref<BattingAction> shot(int id, Across across, Height height, float force) {
        auto made = std::make_shared<BattingAction>();
        made->BatActionID = id;
        made->HittingZone = BattingHitZone::RH_Zone_3_PullShot;
        made->HorizontalStrikeZone = across;
        made->VerticalStrikeZone = height;
        made->HitForce = force;
        // The input is the timing error as a share of half the timing window: 0 is perfect, -1 and
        // 1 are its edges. With force 50, a tap at an edge gives 50 * 0.5 = 25.
        made->HitForceTimingCurve = Engine::Curve::Linear({{-1, 0.5f}, {0, 1}, {1, 0.5f}});
        made->HitElevationTimingCurve = Engine::Curve::Linear({{-1, 0}, {1, 0}});
        return made;
    }
    static const BowlingAction& ball(std::int32_t key) { return AllBowlingFlights::BowlingFlights().At(key); }
    // Prepares the same batter for another ball. The impulse is zeroed too, so that the value of
    // an earlier hit can't pass for that of a new one. `isReplay` is true before the SplitScreen
    // calls, which repeat a strike from a packet.
    void reset(const BowlingAction& delivery, bool isReplay = false) {
        Strikes.clear();
        Notes.clear();
        Struck->Impulse = {};
        Batter->HitBall->ResetBall(true, true);
        Batter->Reset(BallFlight::ReleasePoint(delivery.BallHand, delivery.DeliveryApproach), BowlerHand::Right, isReplay);
    }
    /// `side`: 'l' or 'r'; anything else: no tap. `framesOff`: how late the tap is, in frames of 1/30 s; negative: early.
    void play(const BowlingAction& delivery, char side, int framesOff = 0) {
        reset(delivery);
        // Takes the delivery's speed into account, so 0 frames is the perfect moment for fast and
        // slow balls alike.
        const float time = TapClock::StrikeTime(framesOff, delivery.DeliverySpeed);
        if (side == 'l') Batter->AttemptToStrikeBallLeft(delivery, time, CreativeBatter);
        if (side == 'r') Batter->AttemptToStrikeBallRight(delivery, time, CreativeBatter);
    }
    /// Hits the ball with the first shot. `offset`: how late the tap is, in seconds. `force`: the difference in power between the two cards.
    HitBallLaunchData launch(float offset, int force = 0) const {
        // The 0 before `force` is the difference in timing skill, so the timing window stays at
        // 0.375 s whatever the power.
        return CricketBattingCalculations::GetLaunchData(*Model, ball(Low), offset, Shots[0], Vector3{0, 0, 20},
                                                         BallFlight::ReleasePoint(BowlerHand::Right, BowlerApproach::Over), 0, force);
    }
    Ref<CricketGameplayBowler> newBowler() { return Tech::New<CricketGameplayBowler>(std::make_shared<SceneThings::Bowler>(Notes)); }
    /// Creates a match, and sets the differences between the batter's skills and those of the bowler.
    void setSkillDifferences(std::int32_t timing, std::int32_t power) {
        Match = std::make_unique<ScriptedMatch>(connected(ServerType::LocalTutorial), RoundBasedMode(3), nullptr, nullptr);
        Model->GameRunner = Match->Runner;
        auto& side = *Match->Human;
        side.SelectedBatterID = 2;
        side.CurrentOpponentBowlerID = 3;
        // The edits below change the first entry of each card, which is level 1, so both cards
        // must be compared at that level.
        side.SelectedBatterLevel = side.CurrentOpponentBowlerLevel = 1;
        auto& tables = MetaData::Instance->CardCharacterStatsData;
        auto& batter = tables.At(2)->Entries.front();
        const auto& bowler = tables.At(3)->Entries.front();
        // Set before the first write, because the references lead into the global tables, which
        // outlive this match.
        ChangesTables = true;
        // Derived from the bowler's values, so the result doesn't depend on the numbers in the
        // tables: accuracy plus 30 gives a difference of 30. Timing is weighed against accuracy,
        // and power against bowling skill.
        batter.BattingTiming = bowler.BowlingAccuracy + timing;
        batter.BattingPower = bowler.BowlingSkill + power;
    }

    // The log of the scene objects. It comes before them because they write to it, so it must be
    // constructed earlier and destroyed later than they are.
    std::string Notes;
    std::vector<HitBallLaunchData> Strikes;
    std::vector<Ref<BattingAction>> Shots;
    // Constructed before the model and the batter and destroyed after them, so Instance is set
    // during their whole life.
    const Targets Stadium;
    const Ref<GameScreenModel> Model = std::make_shared<GameScreenModel>();
    const Ref<SceneThings::StruckBall> Struck = std::make_shared<SceneThings::StruckBall>(Notes);
    const Ref<CricketGameplayBatter> Batter = Tech::New<CricketGameplayBatter>(Tech::New<CricketGameplayHitBall>(Struck), Model);
    std::unique_ptr<ScriptedMatch> Match;
    // The last member, and therefore destroyed before the batter whose events it listens to.
    Ear Events;
};

}

// Half of the 0.375 s window is 0.1875 s, so a tap that is five frames late (0.167 s) still hits,
// and one that is six frames late (0.2 s) misses. Failing to hit costs the wicket only for the
// delivery at the stumps.
TEST_F(BattingTest, AShotsResultDependsOnTheSideAndTheTimeOfTheTap) {
    using enum BattingShotResult;
    struct Case {
        std::int32_t Delivery;
        char Side;
        int FramesOff;
        BattingShotResult Result;
        bool IsOut;
        // The notes expected from the tap alone, and from the arrival of the ball alone.
        std::string AtTap, AtBat;
    };
    for (const auto& [delivery, side, off, result, isOut, atTap, atBat] : {
             Case{Low, 'l', 0, BallHit, false, "swing 1 reach ", ""},
             Case{Low, 'l', 5, BallHit, false, "swing 1 reach ", ""},
             Case{Low, 'l', 6, LateMiss, true, "swing 1 at normal speed ", ""},
             Case{Low, 'l', -6, EarlyMiss, true, "swing 1 at normal speed ", ""},
             Case{Low, 'r', 0, WrongDirection, true, "cower ", ""},
             Case{Low, '-', 0, NoShot, true, "", "leave "},
             Case{Off, 'r', 0, BallHit, false, "swing 2 reach ", ""},
             Case{Off, 'r', 6, LateMiss, false, "swing 2 at normal speed ", ""},
             Case{Off, 'l', 0, WrongDirection, false, "swing 1 ", ""},
             Case{Chest, 'r', 0, WrongDirection, false, "cower ", "struck "}, // the batter is struck when the ball arrives, not at the tap
             Case{Chest, '-', 0, NoShot, false, "", "leave "},
         }) {
        SCOPED_TRACE(std::to_string(delivery) + side + std::to_string(off));
        play(ball(delivery), side, off);
        EXPECT_EQ(Notes, atTap);
        // A miss or a tap on the wrong side is final at once. A hit, or the lack of a tap, is
        // reported only by StrikeBall.
        const bool isReportedAtTap = result != BallHit && result != NoShot;
        EXPECT_EQ(Strikes.size(), isReportedAtTap ? 1u : 0u);
        // Only the notes are cleared. Strikes is kept, so the count of one after StrikeBall also
        // shows that a miss isn't reported a second time.
        Notes.clear();
        Batter->StrikeBall(ball(delivery));
        EXPECT_EQ(Notes, atBat);
        ASSERT_EQ(Strikes.size(), 1u);
        EXPECT_EQ(Strikes[0].battingShotResult, result);
        EXPECT_EQ(Strikes[0].playerInputDirection, side == '-' ? "" : std::string(1, side));
        EXPECT_EQ(Batter->BatterOut, isOut);
        EXPECT_EQ(Batter->BatterBodyHit, atBat == "struck ");
        EXPECT_EQ(Struck->IsShown, result == BallHit || Batter->BatterBodyHit)
            << "the struck ball is visible without a hit on bat or body, or invisible after one";
        // A ball that was hit is worth one run before it leaves any area.
        EXPECT_EQ(Batter->HitBall->GetTriggerHitValues(), result == BallHit ? ScoreType::One : ScoreType::Zero);
    }
}

// Plays each ball locally, puts the outcome into a packet and repeats it from that packet. With
// equal cards the window ends between five and six frames, so the range includes hits as well as
// early and late misses.
TEST_F(BattingTest, AStrikeHasTheSameResultOnTheOpponentsDevice) {
    for (const int difference : {-30, 0, 30}) {
        // The opposite signs reveal it if the two differences are swapped on the way into the
        // packet.
        setSkillDifferences(difference, -difference);
        for (int off = -9; off <= 9; ++off) {
            SCOPED_TRACE(std::to_string(difference) + " at " + std::to_string(off));
            play(ball(Low), 'l', off);
            const float late = Batter->BallStrikeTime - TimingOf(ball(Low).DeliverySpeed).BallPerfectTime; // in seconds
            PlayerBallStrike packet{"", late, 0, 1, Low, Batter->SkillDifference(), Batter->ForceSkillDifference(), "l"};
            EXPECT_EQ(std::pair(packet.SkillDifference, packet.ForceSkillDifference), std::pair(difference, -difference))
                << "the packet for the opponent contains wrong differences in skill between the two cards";
            Batter->StrikeBall(ball(Low));
            // Copies, because reset() empties Strikes and zeroes the impulse before the
            // repetition.
            const auto strike = Strikes.at(0);
            const auto impulse = Struck->Impulse;
            // Known only once the ball has been struck, so it is filled in after the rest of the
            // packet.
            packet.BallHitStrikeAngle = strike.TopDownHitAngle;

            reset(ball(Low), true);
            Batter->SplitScreenStartAttempt(ball(Low), packet);
            Batter->SplitScreenStrikeBall(ball(Low), packet);
            ASSERT_EQ(Strikes.size(), 1u);
            EXPECT_EQ(Strikes[0].battingShotResult, strike.battingShotResult);
            EXPECT_EQ(Strikes[0].lostWicket, strike.lostWicket);
            // Compared without a tolerance: even a rounding difference between the two paths
            // fails.
            EXPECT_EQ(Strikes[0].hitForce, strike.hitForce);
            if (strike.battingShotResult == BattingShotResult::BallHit) { EXPECT_EQ(Struck->Impulse, impulse); }
        }
    }
    // If the batter plays no shot, the packet has shot 0.
    reset(ball(Low), true);
    const PlayerBallStrike noShot{"", -0.5f, 0, 0, Low, 0, 0, ""};
    Batter->SplitScreenStartAttempt(ball(Low), noShot);
    Batter->SplitScreenStrikeBall(ball(Low), noShot);
    EXPECT_EQ(Strikes.back().battingShotResult, BattingShotResult::NoShot);
    EXPECT_TRUE(Batter->BatterOut);
}

// The cards really differ by 30 here, so the zeros can come only from the mode, which is changed
// before the tap.
TEST_F(BattingTest, TheSkillsOfTheCardsHaveNoEffectInEvents) {
    setSkillDifferences(30, 30);
    Match->Runner->GameModel.Settings->Mode = LimitedAttemptMode(1, 6);
    play(ball(Low), 'l');
    EXPECT_EQ(Batter->SkillDifference(), 0);
    EXPECT_EQ(Batter->ForceSkillDifference(), 0);
}

// Order matters: in "2g3b" the bounce comes before the boundary and makes it a four, while in
// "23bgb" it comes too late to change the six.
TEST_F(BattingTest, TheScoreOfABallDependsOnItsDistanceAndOnWhetherItBouncesBeforeTheBoundary) {
    auto& hit = *Batter->HitBall;
    struct Case {
        // events in order. 2, 3: the ball goes far enough for two or three runs; g: touches the ground; b: reaches the boundary; e: the round ends
        const char* Way;
        ScoreType Worth;
    };
    for (const auto& [way, worth] :
         {Case{"", ScoreType::One}, Case{"g2", ScoreType::Two}, Case{"2g3", ScoreType::Three}, Case{"23b", ScoreType::Six},
          Case{"2g3b", ScoreType::Four}, Case{"23bgb", ScoreType::Six}, Case{"2g3b3", ScoreType::Four}, Case{"2e3b", ScoreType::Two}}) {
        SCOPED_TRACE(way);
        // Without this, a bounce or boundary from the previous row would count towards the next
        // one.
        hit.ResetBall(true, true);
        HitBallLaunchData launch;
        launch.hitForce = 1;
        hit.LaunchBall(launch);
        for (const char* at = way; *at; ++at) {
            if (*at == '2') Struck->BallLeftTwoArea.Raise();
            if (*at == '3') Struck->BallLeftThreeArea.Raise();
            if (*at == 'g') Struck->BallHitGround.Raise();
            if (*at == 'b') Struck->BallHitBoundary.Raise();
            // Freezes the score: in "2e3b" the later distance and boundary are ignored, and the
            // ball stays at two.
            if (*at == 'e') hit.ignoreTriggersAfterRoundEnd();
        }
        EXPECT_EQ(hit.GetTriggerHitValues(), worth);
    }
}

// The ball is dropped rather than launched, so leaving the area for two runs neither scores nor
// gives it a distance.
TEST_F(BattingTest, ABallThatOnlyHitsTheBattersBodyScoresNothingEvenIfItRollsFar) {
    auto& hit = *Batter->HitBall;
    hit.DropBallFromBodyBlow({});
    Struck->BallLeftTwoArea.Raise();
    EXPECT_EQ(hit.GetTriggerHitValues(), ScoreType::Zero);
    EXPECT_EQ(hit.GetDistanceTravelled(), 0);
}

TEST_F(BattingTest, AShotGoesToTheStadiumsTargetForItsZone) {
    const auto pull = launch(0);
    EXPECT_EQ(pull.TopDownHitAngle, 90);
    EXPECT_NEAR(pull.hitAngle.X, 1, 1e-6);
    EXPECT_FLOAT_EQ(pull.launchFromPos.Z, BatZ);
    // Targets has nothing for this zone, so the shot falls back to the straight drive at Z -50.
    // Seen from Z 20 that is exactly backwards along Z, where 180 and -180 mean the same
    // direction, hence the absolute value.
    Shots[0]->HittingZone = BattingHitZone::RH_Zone_6_RampShot;
    EXPECT_EQ(std::abs(launch(0).TopDownHitAngle), 180) << "a shot without a target doesn't go to the target of the straight drive";
}

// A lead of 30 in power multiplies the force by 1.25, so 50 becomes 62.5. At the edge of the
// window the curve halves it to 25, and 0.1 ms later there is no hit to calculate, so the result
// is still Pending.
TEST_F(BattingTest, AShotsForceDependsOnTimingAndPower) {
    constexpr float latest = 0.375f / 2; // half of the timing window
    EXPECT_FLOAT_EQ(launch(0).hitForce, 50);
    EXPECT_FLOAT_EQ(launch(0, 30).hitForce, 62.5f);
    EXPECT_FLOAT_EQ(launch(latest).hitForce, 25);
    EXPECT_EQ(launch(latest + 1e-4f).battingShotResult, BattingShotResult::Pending);
}

// The first super ball is the seventh ball and loses 5 %, which leaves 47.5 of 50. After ten of
// them, at 16 balls, half is left, and that is the minimum: 40 balls give 25 too.
TEST_F(BattingTest, EachSuperBallIsHitWithLessForce) {
    setSkillDifferences(0, 0);
    auto& match = Match->Runner->GameModel;
    match.InSuperBall = true;
    // It is agreed that a super ball after fewer than 6 balls also has only half the force: the number of super balls is an unsigned difference.
    for (const auto& [faced, force] : std::map<std::uint32_t, float>{{6, 50}, {7, 47.5f}, {16, 25}, {40, 25}, {5, 25}}) {
        match.BallsFacedThisOver = faced;
        EXPECT_FLOAT_EQ(CricketBattingCalculations::CalculateHitForce(*Model, 0, *Shots[0], 0), force) << faced;
    }
}

// The elegant shot is put first in the list, so it would be chosen for everyone if styles were
// ignored. Shot 6 isn't in the list and can be reached only as an alternate of shot 1.
TEST_F(BattingTest, TheShotDependsOnTheBattersStyle) {
    const auto elegant = shot(5, Across::Centre, Height::Bottom, 50), other = shot(6, Across::Centre, Height::Bottom, 50);
    elegant->BatActionStyle = "elegant";
    Shots[0]->alternateActions = {other};
    other->BannedBallTypes = {BallType::Slow};
    Model->AllBatActions.insert(Model->AllBatActions.begin(), elegant);
    const auto played = [&](const char* style, BallType type = BallType::Fast) {
        CardCharacter card(1);
        card._BattingStyle = style;
        std::set<int> ids;
        // The choice may vary from call to call, so many tries collect the ids that occur.
        for (int i = 0; i < 40; ++i)
            ids.insert(BattingActionHelper::GetBattingAction(*Model, card, {Across::Centre, Height::Bottom}, type)->BatActionID);
        return ids;
    };
    // Upper and lower case don't matter: the card has ELEGANT, the shot "elegant".
    EXPECT_EQ(played("en-US;ELEGANT;"), std::set{5});
    EXPECT_EQ(played("en-US;POWERFUL;"), std::set{0}) << "a batter without a shot of his own style played another style's shot instead of missing";
    EXPECT_EQ(played("en-US;CREATIVE;"), std::set{6}) << "a creative batter didn't always play the alternate shot";
    EXPECT_EQ(played("en-US;CREATIVE;", BallType::Slow), std::set{1}) << "the alternate shot was played to a ball for which it is banned";
    EXPECT_EQ(played("en-US;STANDARD;"), (std::set{1, 6})) << "a standard batter didn't vary his shots";
}

// The overload for a card gets only a list, so the list must contain the miss that it returns when
// no style fits.
TEST_F(BattingTest, OnlyAShotThatIsSelectedForACardMustMatchTheCardsStyle) {
    const auto elegant = shot(5, Across::Centre, Height::Bottom, 50);
    elegant->BatActionStyle = "elegant";
    Model->AllBatActions.insert(Model->AllBatActions.begin(), elegant);
    CardCharacter powerful(1);
    powerful._BattingStyle = "en-US;POWERFUL;";
    EXPECT_EQ(BattingActionHelper::GetBattingAction(Model->AllBatActions, powerful, {Across::Centre, Height::Bottom}), Shots.back())
        << "a batter without a matching shot doesn't miss";
    // Without a card there is no style to compare, so the first shot in the list for these zones
    // is returned.
    EXPECT_EQ(BattingActionHelper::GetBattingAction(Model->AllBatActions, BowlerHand::Right, {Across::Centre, Height::Bottom}), elegant);
}

// Shot 6 is missing from the model's list, so the search must also look into the alternates. An
// unknown id gives the miss, not null.
TEST_F(BattingTest, AnAlternateShotIsFoundByItsId) {
    const auto other = shot(6, Across::Centre, Height::Bottom, 50);
    Shots[0]->alternateActions = {other};
    EXPECT_EQ(BattingActionHelper::GetBattingActionForID(*Model, 6), other);
    EXPECT_EQ(BattingActionHelper::GetBattingActionForID(*Model, 99), Model->MissAction);
}

TEST_F(BattingTest, ADeliveryBouncesAtMostOnceAndDisappearsAtTheEndOfItsFlight) {
    const auto bowled = std::make_shared<SceneThings::BowledBall>(Notes);
    const auto mover = Tech::New<CricketGameplayBallMover>(bowled);
    int bounced = 0;
    Ear ear;
    ear.On(mover->BallBounced, [&bounced] { ++bounced; });
    // Delivery 0 is a full toss, which reaches the stumps before it bounces. Delivery 24 is slow.
    for (const auto& [key, bounces] : std::map<int, int>{{Low, 1}, {0, 0}, {24, 1}}) {
        bounced = 0;
        const auto flight = mover->BowlBall(ball(key));
        EXPECT_TRUE(mover->IsBallMoving() && bowled->IsVisible);
        while (!flight->IsDeleted()) {
            const float share = flight->ElapsedTimeInSeconds() / TimingOf(ball(key).DeliverySpeed).BallBatTime; // of the way from hand to bat
            // The ball moves along the pitch at a constant speed, bounce or not: at a share of 0.5
            // it must be at Z 10.53, halfway between 2.44 and 18.62.
            EXPECT_NEAR(bowled->Place.Z, HandZ + share * (BatZ - HandZ), 1e-3);
            step(1, 0.01f);
        }
        EXPECT_EQ(bounced, bounces) << key;
        EXPECT_FALSE(mover->IsBallMoving() || bowled->IsVisible);
    }
    // Deleting the flight early must hide the ball just as reaching the end does.
    mover->BowlBall(ball(Low))->Delete();
    EXPECT_FALSE(bowled->IsVisible) << "the bowled ball is still visible after it was struck";
}

// The length of the last frame is taken off the run-up, so after a frame of 0.1 s the opponent's
// 0.5 s become 0.4 s.
TEST_F(BattingTest, ALongFrameShortensTheBowlersRunUp) {
    constexpr float shownRunUp = 0.5f; // in seconds; before the opponent's balls, only the end of the run-up is shown
    const auto bowler = newBowler();
    step(1, 0.1f);
    const auto whole = bowler->DoRunup(ball(Low)), end = bowler->DoOpponentRunUp(ball(Low));
    EXPECT_NEAR(whole->DurationInSecnods(), CricketGameplayBowler::DefaultBowlerRunUpTime - 0.1f, 1e-4);
    EXPECT_NEAR(end->DurationInSecnods(), shownRunUp - 0.1f, 1e-4);
    step(1, 4); // longer than a run-up
    // When nothing remains of the run-up, the caller still gets an animation object, but one that
    // has already ended.
    EXPECT_TRUE(bowler->DoRunup(ball(Low))->IsDeleted());
    EXPECT_TRUE(bowler->DoOpponentRunUp(ball(Low))->IsDeleted());
}

TEST_F(BattingTest, TheBowlerRunsUpWithHisOwnAnimationAtThePositionOfTheDelivery) {
    const auto bowler = newBowler();
    // The id 503 returns in the animation name "503_slow" below, which shows that the animation is
    // chosen by bowler.
    bowler->SetBowler(503, BowlerHand::Left);
    EXPECT_EQ(bowler->BowlerPhysical->WorldPosition(), (Vector3{-0.534f, 0, 2.34f})) << "a left-handed bowler doesn't wait around the wicket";
    bowler->DoRunup(ball(Low));
    // DoRunup moves the bowler from his waiting place to the position of this delivery.
    EXPECT_EQ(bowler->BowlerPhysical->WorldPosition(), (Vector3{-0.3f, 0, 2.34f}));
    bowler->DoOpponentRunUp(ball(Low));
    EXPECT_EQ(Notes, "bowl 503 503_slow 0.66 "); // the opponent's run-up is shown only from 66 % of the animation
}

// Lookups are clamped at both ends, so a lead of 99 gives a window of 0.575 s, and a deficit of 99
// leaves three quarters of the force.
TEST_F(BattingTest, DifferencesInSkillBeyondTheTableUseItsFirstOrLastRow) {
    EXPECT_FLOAT_EQ(BatterStats::GetCurrentTimingRange(0), 0.375f);
    EXPECT_FLOAT_EQ(BatterStats::GetCurrentTimingRange(99), 0.575f);
    EXPECT_FLOAT_EQ(BatterStats::GetBonusForceForStats(-99), 0.75f);
}

TEST_F(BattingTest, TheSkillsOfTwoCardsAreComparedAtTheirLevels) {
    using namespace StatsToTimingWindowHelper;
    setSkillDifferences(27, 12);
    auto& tables = MetaData::Instance->CardCharacterStatsData;
    auto &batter = tables.At(2)->Entries, &bowler = tables.At(3)->Entries; // one entry per level
    // Index 1 is level 2. The batter gains 5 and the bowler 2 there, so the difference grows from
    // 27 to 30.
    batter.at(1).BattingTiming = batter.at(0).BattingTiming + 5;
    bowler.at(1).BowlingAccuracy = bowler.at(0).BowlingAccuracy + 2;
    // The bowler's card and level come first, then the batter's; the result is positive when the
    // batter is better.
    EXPECT_EQ(GetSkillDifference(3, 1, 2, 1), 27);
    EXPECT_EQ(GetSkillDifference(3, 2, 2, 2), 27 + 5 - 2);
    EXPECT_EQ(GetForceSkillDifference(3, 99, 2, 99), 12) << "a card level above the highest level wasn't treated as level 1";
    // Level 0 doesn't fall back to level 1 as a level that is too high does; it throws.
    EXPECT_THROW(GetSkillDifference(3, 0, 2, 1), std::out_of_range);
}

// A lead of 30 moves the bar by a quarter, to 75 and 25 %. A lead of 99 stops at 95 %, so the
// weaker card keeps 5 %. The last argument selects the bowler's share, and the two shares add up
// to 1.
TEST_F(BattingTest, TheBarThatComparesTwoCardsShowsAtLeastFivePercentForEach) {
    using StatsToTimingWindowHelper::GetCombinedDifferencePercentage;
    for (const auto& [lead, batter, bowler] : {std::tuple(0, 0.5f, 0.5f), {30, 0.75f, 0.25f}, {99, 0.95f, 0.05f}}) {
        setSkillDifferences(lead, 0);
        EXPECT_FLOAT_EQ(GetCombinedDifferencePercentage(3, 1, 2, 1, false), batter) << lead;
        EXPECT_FLOAT_EQ(GetCombinedDifferencePercentage(3, 1, 2, 1, true), bowler) << lead;
    }
}
