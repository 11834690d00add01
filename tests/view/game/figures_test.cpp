/*
 * Creates batters and bowlers outside a match and checks their animations, poses and meshes. The
 * fixture builds a figure from a short template text and advances the engine in steps of 0.01 s,
 * so a test can stop at a chosen moment of an animation. Some tests send requests to an `Animator`
 * or to the controllers and look at the resulting state. Others read postures straight from
 * `Figures/Moves` without a figure, or go through the shots, cards and animator states in the
 * data.
 */
#include "engine/core/app.h"
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/ball/ball_flight.h"
#include "logic/game/ball/cricket_gameplay_bowler.h"
#include "logic/meta/meta_data.h"
#include "view/game/cricketers/batter_animator_controller.h"
#include "view/game/cricketers/batter_physical.h"
#include "view/game/cricketers/batting_action_object.h"
#include "view/game/cricketers/bowler_animator_controller.h"
#include "view/game/cricketers/cricketer.h"
#include <algorithm>
#include <gtest/gtest.h>
#include <set>
#include <tuple>

using namespace Engine;
using View::Cricketer;
using View::CricketerRole;

namespace {

struct FiguresTest : testing::Test {
    FiguresTest() { Assets::SetFolder(App::HomeFolder() + "/content"); }
    // The engine's state is shared by the tests, so each one has to leave it empty. Assets are
    // released last, because the scene objects may use them until they are cleared.
    ~FiguresTest() override {
        Tech::Transient::EndAll();
        Scenes::Clear();
        Assets::ReleaseUnused();
        App::Reset();
    }
    static Handle<Cricketer> figure(CricketerRole role) {
        // For a batter the text has three lines, `Figure`, `Cricketer` and `Role = Batter`, each
        // indented more than the one before it to show what belongs to what.
        return Scenes::Create(Template::Read(std::string("Figure\n  Cricketer\n    Role = ") + NameOf(role) + "\n", "test")).Get<Cricketer>();
    }
    static void run(float seconds) {
        // Adding 0.5 rounds to the nearest number of steps. Thus 3.32 s gives 332 steps even if
        // the product falls slightly short of 332.
        for (int i = 0; i < static_cast<int>(seconds * 100 + 0.5f); ++i) App::Step(0.01f);
    }
};

/// Requests the animations of a match one after another.
TEST_F(FiguresTest, ABatterPlaysTheRequestedAnimations) {
    const auto batter = figure(CricketerRole::Batter)->Object().Get<Animator>();
    EXPECT_EQ(batter->Current(), "guard");
    batter->Play("Idle to Brace");
    run(0.2f);
    EXPECT_EQ(batter->Current(), "Idle to Brace");
    // After 0.7 s in all, the animation has ended and has led to "Brace" without another request.
    run(0.5f);
    EXPECT_EQ(batter->Current(), "Brace");

    batter->Set("SwingSpeed", 2.f);
    batter->Set("SwingID", 103);
    batter->SetTrigger("Swing");
    // Requested before the swing has even begun. The idle animation must wait for the end of the
    // swing and not replace it.
    batter->Set("IdleID", 302);
    batter->SetTrigger("Idle");
    run(0.25f);
    EXPECT_EQ(batter->Current(), "swing_103");
    // 0.25 s at double speed covers 0.5 s of the animation, which is the contact. The next 0.5 s
    // at normal speed leads to 1.0, and 0.7 s more passes the end at 1.6 s.
    EXPECT_NEAR(batter->Time(), 0.5f, 0.03f) << "a swing at double speed doesn't reach the ball in half the time";
    run(0.5f);
    EXPECT_NEAR(batter->Time(), 1, 0.03f) << "after the contact, the swing doesn't continue at normal speed";
    run(0.7f);
    EXPECT_EQ(batter->Current(), "idle_302") << "the batter's idle animation hasn't started after the swing";

    // A body blow takes its number from `SwingID`, as a swing does.
    batter->Set("SwingID", 403);
    batter->SetTrigger("BodyBlow");
    run(0.1f);
    EXPECT_EQ(batter->Current(), "body_blow_403");
    batter->Set("WinID", 603);
    batter->SetTrigger("NoShot");
    batter->SetTrigger("Win");
    run(0.1f);
    EXPECT_EQ(batter->Current(), "win_603");

    batter->Set("CinematicID", 102);
    // This is a flag and not a trigger: the introduction stays until the flag is cleared, and then
    // the batter returns to "guard".
    batter->Set("OverStartCelebrate", true);
    run(0.1f);
    EXPECT_EQ(batter->Current(), "batter_intro_102");
    batter->Set("OverStartCelebrate", false);
    run(0.1f);
    EXPECT_EQ(batter->Current(), "guard");
}

TEST_F(FiguresTest, ABatterReactsToTheResultOfABallAndIsReadyForTheNextOne) {
    const auto batter = figure(CricketerRole::Batter)->Object().Get<Animator>();
    const auto bats = Tech::New<View::BatterAnimatorController>(batter);
    bats->AnimateAfterBall(Logic::ScoreType::Zero);
    EXPECT_EQ(batter->Current(), "guard") << "the batter reacts to a ball that he hasn't missed";
    // No frame runs between this call and the check, so the controller has to change the state at
    // once and not leave it to the next step.
    bats->AnimateAfterBall(Logic::ScoreType::Six);
    EXPECT_TRUE(batter->Current().starts_with("hit_six"));
    run(2);
    bats->ResetAnimation();
    EXPECT_TRUE(batter->Current().starts_with("waits")) << "the batter still celebrates a six after his animations were reset for the next ball";
    batter->Play("guard"); // the batter's swing is over
    bats->RememberBoundary(Logic::ScoreType::Six);
    // The remembered six shows at this reset, which must choose a "waits_six" animation and not
    // just one of the "waits" group.
    bats->ResetAnimation();
    EXPECT_TRUE(batter->Current().starts_with("waits_six")) << "the batter doesn't greet the spectators after a six";
    std::set<std::string> regrets;
    for (int ball = 0; ball < 3; ++ball) {
        run(2.6f); // a batter who waits for the next ball is ready after 2.4 s
        EXPECT_EQ(batter->Current(), "Brace") << "the batter isn't ready when the ball is released";
        bats->RegretMiss(false);
        run(0.1f);
        // `second` is false if the name is already in the set, so three misses in a row need three
        // different reactions.
        EXPECT_TRUE(regrets.insert(batter->Current()).second) << "the batter repeats an earlier reaction to a missed ball";
        bats->ResetAnimation();
        EXPECT_TRUE(batter->Current().starts_with("waits_miss"));
    }
    run(2.6f);
    batter->SetTrigger("Swing");
    batter->Set("SwingID", 103);
    // With `true`, the reaction must not cut the swing short, which is still playing 0.9 s later.
    // A wicket, in contrast, ends it immediately.
    bats->RegretMiss(true);
    run(0.9f);
    EXPECT_EQ(batter->Current(), "swing_103");
    bats->AnimateAfterBall(Logic::ScoreType::Wicket);
    EXPECT_TRUE(batter->Current().starts_with("out")) << "the batter's swing continues after a wicket";
}

/// When the camera cuts to a figure, the figure must not still be moving from its previous pose into the new one.
TEST_F(FiguresTest, AfterACameraCutAFigureIsImmediatelyInItsNewPose) {
    const auto batter = figure(CricketerRole::Batter), bowler = figure(CricketerRole::Bowler);
    const auto bats = Tech::New<View::BatterAnimatorController>(batter->Object().Get<Animator>());
    View::BowlerAnimatorController bowls(bowler->Object().Get<Animator>());
    // Compares the place after the first frame with that 0.04 s later. The limit of 0.06 allows a
    // speed of 1.5 per second, enough for a calm pose but not for a blend from a distant one. The
    // place is passed as a function because it has to be read anew after each run.
    const auto expectCalm = [](const std::function<Vector3()>& place, const char* when) {
        run(0.01f);
        const Vector3 first = place();
        run(0.04f);
        EXPECT_LT((place() - first).Length(), 0.06f) << "the figure still moves into its new pose after " << when;
    };
    const auto blade = [&] { return batter->Blade(); };
    const auto hand = [&] { return bowler->Hand(); };

    for (const int intro : {101, 102, 103, 104}) {
        bats->DoVictoryAnimation(true); // the pose at the end of the previous over
        run(0.7f);
        bats->AnimateOverIntro(intro);
        expectCalm(blade, "the cut to the batter");
        run(1);
        bats->ResetAnimation();
        expectCalm(blade, "the cut to the pitch");
        // After 3 s the batter has finished waiting and is ready. The second reset must leave him
        // so, because another waiting animation would make him late for the ball.
        run(3);
        bats->ResetAnimation();
        EXPECT_EQ(batter->Object().Get<Animator>()->Current(), "Brace") << "a second reset has taken the batter out of his ready position";

        bowls.ResetAnimation(501, intro == 104); // the last bowler is left-handed
        bowls.AnimateDelivery(501);
        run(4);
        bowls.AnimateOverIntro({}, intro);
        expectCalm(hand, "the cut to the bowler");
        // The run-up lies towards negative Z. The hand must be above -1 during the introduction
        // and below -4 one frame after it ends.
        EXPECT_GT(hand().Z, -1) << "the bowler isn't at the stumps while he is introduced";
        bowls.EndOverIntro();
        run(0.01f);
        EXPECT_LT(hand().Z, -4) << "after his introduction, the bowler isn't at the start of his run-up";
        expectCalm(hand, "the cut away from the bowler");
    }
}

/// Animator states in which a bowler bowls. The name of each begins with its `BallID`.
const std::string bowlingStates[] = {"501_fast", "502_medium", "503_slow", "504_finger_spin", "505_wrist_spin"};

TEST_F(FiguresTest, EveryBowlerReleasesTheBallWhereItsFlightBegins) {
    // The right-hander's release point also serves for the mirrored bowler: only its height and Z
    // are used, and X is compared with 0 in both cases.
    const Vector3 release = Logic::BallFlight::ReleasePoint(Logic::BowlerHand::Right, Logic::BowlerApproach::Over);
    for (const auto& state : bowlingStates)
        for (const bool isMirrored : {false, true}) {
            const auto bowler = figure(CricketerRole::Bowler);
            const auto animator = bowler->Object().Get<Animator>();
            // `stoi` stops at the underscore, so "501_fast" gives 501. That number selects both
            // the starting pose "start_501" and the delivery.
            const int id = std::stoi(state);
            animator->Set("BallID", id);
            animator->Set("MirrorBowler", isMirrored);
            animator->Play("start_" + std::to_string(id));
            run(0.3f);
            const float start = bowler->Hand().Z;
            EXPECT_LT(start, -4) << state;
            // Both triggers are set before the same frame. The animator has to follow them within
            // one step, or the delivery would start late and the hand would be behind the ball at
            // the release.
            animator->SetTrigger("Ready");
            animator->SetTrigger("Bowl");
            run(0.01f);
            EXPECT_EQ(animator->Current(), state) << "the bowler's delivery animation hasn't started in the first frame";
            EXPECT_NEAR(bowler->Hand().Z, start, 0.3f) << state << ": the bowler has jumped to another place at the start of his run-up";
            // One step of 0.01 s has already run since the triggers, so the hand is measured 3.33
            // s after them.
            run(3.32f);
            const Vector3 hand = bowler->Hand(); // relative to the bowler, who stands at `release.X` and `BowlerZ` in a match
            EXPECT_NEAR(hand.X, 0, 0.25f) << state;
            EXPECT_NEAR(hand.Y, release.Y, 0.25f) << state;
            EXPECT_NEAR(hand.Z, release.Z - Logic::CricketGameplayBowler::BowlerZ, 0.1f) << state;
            bowler->Object().Destroy();
        }
}

/// From the landing of the back foot until after the release, the bowling arm must be straight. If it straightened only then, the delivery would be a
/// throw, which the rules don't allow.
TEST_F(FiguresTest, ABowlersArmIsStraightAtTheRelease) {
    const auto moves = Assets::LoadNow<View::CricketerMoves>("Figures/Moves");
    for (const auto& move : bowlingStates)
        for (float at = 2.98f; at < 3.5f; at += 0.01f) {
            const View::Posture now = moves->At(move, at);
            // The distance from shoulder to hand equals the length of both arm parts only if the
            // elbow is straight. Two equal parts at a right angle would reach just 0.71 of it,
            // well below the limit of 0.97.
            const float reach = (now.Parts[View::Posture::RightHand] - now.Shoulder(1)).Length();
            EXPECT_GT(reach, 0.97f * (View::Joints::UpperArm + View::Joints::ForeArm)) << "the bowling arm is bent in " << move << " at " << at;
        }
}

TEST_F(FiguresTest, BatsAndBowlingArmsMoveFastWhenTheyTouchTheBall) {
    const auto moves = Assets::LoadNow<View::CricketerMoves>("Figures/Moves");
    const auto speed = [&](const std::string& move, float at) {
        const auto place = [&](float seconds) { // half a metre along the bat; the hand, if the figure has no bat
            const View::Posture now = moves->At(move, seconds);
            // The hand's position is relative to the hips. Without adding them, the speed of the
            // run-up would be left out.
            return now.Parts[View::Posture::Hips] + now.Parts[View::Posture::RightHand] + now.Parts[View::Posture::Bat].Normalised() * 0.5f;
        };
        // Measures the way from 0.005 s before the moment to 0.005 s after it. A distance of 0.03
        // in these 0.01 s is a speed of 3, the least that a bowler needs.
        return (place(at + 0.005f) - place(at - 0.005f)).Length() / 0.01f;
    };
    for (const auto& state : Assets::LoadNow<AnimatorController>("Figures/Batter")->States.Get())
        if (state->Trigger.Get() == "Swing") {
            EXPECT_GT(speed(state->Name, 0.5f), 1) << *state->Name;
        }
    for (const auto& state : Assets::LoadNow<AnimatorController>("Figures/Bowler")->States.Get())
        if (state->Trigger.Get() == "Bowl") {
            EXPECT_GT(speed(state->Name, Logic::CricketGameplayBowler::DefaultBowlerRunUpTime), 3) << *state->Name;
        }
}

TEST_F(FiguresTest, ABowlerWhoReachesToHisLeftMirrorsHisMoveToTheRight) {
    const auto moves = Assets::LoadNow<View::CricketerMoves>("Figures/Moves");
    const View::RestingJoints rest(moves->At("rest", 0));
    const auto head = [&](const char* move) {
        // Takes the origin of the head bone, so only the head's position is compared and not its
        // rotation.
        return View::BonesOf(moves->At(move, 0.55f), rest, {1, 1, false})[View::CricketerBone::Head].Point({});
    };
    const Vector3 right = head("reaches_right"), left = head("reaches_left");
    // Multiplying X by -1 mirrors the point: a head at X = 0.3 on one side is expected at -0.3 on
    // the other, with the same Y and Z.
    EXPECT_LT((left - right * Vector3{-1, 1, 1}).Length(), 0.01f) << "the bowler's head isn't at the mirrored position";
}

/// A winner's first animation lasts 4.2 s, in which its move is played twice. The hands must keep moving, without a jump where the move repeats.
TEST_F(FiguresTest, AWinnerKeepsCelebrating) {
    const auto moves = Assets::LoadNow<View::CricketerMoves>("Figures/Moves");
    for (const char* move : {"win_601", "win_602", "win_603", "win_604"}) {
        const auto handsMove = [&](float from, float to) {
            const View::Posture before = moves->At(move, from), after = moves->At(move, to);
            const auto place = [](const View::Posture& now, int hand) { return now.Parts[View::Posture::Hips] + now.Parts[hand]; };
            const auto by = [&](int hand) { return (place(after, hand) - place(before, hand)).Length(); };
            // The larger of the two distances counts, so a winner may keep one hand still while he
            // moves the other.
            return std::max(by(View::Posture::LeftHand), by(View::Posture::RightHand));
        };
        float farthest = 0;
        for (float at = 0; at < 4.2f; at += 0.02f) {
            // Measured from the pose at the start, because a slow move covers hardly any distance
            // within a single step of 0.02 s.
            farthest = std::max(farthest, handsMove(0, at));
            // The steps also cross the point near 2.1 s where the move starts again. If its last
            // pose differed much from its first, the jump would fall into one step and exceed 0.2.
            EXPECT_LT(handsMove(at, at + 0.02f), 0.2f) << "the hands jump in " << move << " at " << at;
        }
        EXPECT_GT(farthest, 0.05f) << move;
    }
}

/// Whichever animation the batter plays first after the result, the same animations must follow, for as long as the result is shown.
TEST_F(FiguresTest, TheBatterShownBesideTheMatchResultKeepsPlayingMatchingAnimations) {
    const auto animator = figure(CricketerRole::Batter)->Object().Get<Animator>();
    for (const auto& state : Assets::LoadNow<AnimatorController>("Figures/Batter")->States.Get()) {
        const bool wins = state->Trigger.Get() == "Win";
        if (!wins && state->Trigger.Get() != "Loss") continue;
        animator->Play(state->Name);
        // Leaves time for the first animation to end, since only those that follow it are
        // compared.
        run(9);
        std::set<std::string> does;
        // `run(1)` is executed after each insertion, which gives 20 samples at intervals of one
        // second.
        for (int i = 0; i < 20; ++i, run(1)) does.insert(animator->Current());
        // The sets must be equal: a winner has to show all three animations within the 20 samples,
        // and nothing else.
        EXPECT_EQ(does, wins ? std::set<std::string>({"win_claps", "win_rests", "win_shows"}) : std::set<std::string>({"loss_ready"})) << *state->Name;
    }
}

/// Tests each shot with every delivery for which it is played, at the positions of a match.
TEST_F(FiguresTest, TheBladeOfTheBatTouchesTheBallInEachShot) {
    const auto batter = figure(CricketerRole::Batter);
    batter->Object().SetAngles({0, -90, 0});
    int met = 0;
    for (const char* folder : {"Game/BattingActions", "Game/BattingActions/Alternate_Shots"})
        for (const std::string& file : Files::List(Assets::Folder() + "/data/" + folder)) {
            if (!file.starts_with("CricketShot_")) continue;
            // Removes the last four characters, the ending ".txt", because assets are loaded by
            // their path without it.
            const auto shot = Assets::LoadNow<View::ShotObject>(folder + ("/" + file.substr(0, file.size() - 4)))->Shot();
            const bool isLeft = shot->BatActionHandedness == Logic::BowlerHand::Left;
            const Vector3 spawn = isLeft ? View::BatterPhysical::BatterSpawnPos_Left : View::BatterPhysical::BatterSpawnPos_Right;
            batter->Object().SetPosition(spawn + Vector3{0.23f, 0, -0.7f}); // the offset in the batter's template
            batter->SetMirrored(isLeft);
            float worst = 0;
            for (const auto& [key, ball] : Logic::AllBowlingFlights::BowlingFlights()) {
                // A shot is tested only with deliveries for a batter of the same hand that arrive
                // in its own strike zone.
                if (ball.BatterHand != shot->BatActionHandedness ||
                    ball.BattingStrikeZone != Logic::NewBattingStrikeZone{shot->HorizontalStrikeZone, shot->VerticalStrikeZone})
                    continue;
                // The time until the ball reaches the bat depends on the delivery's speed, so the
                // meeting point is calculated for each ball.
                const float seconds = Logic::TimingOf(ball.DeliverySpeed).BallBatTime;
                const Vector3 place =
                    Logic::BallFlight::PlaceAt(ball, Logic::BallFlight::ReleasePoint(ball.BallHand, ball.DeliveryApproach), seconds);
                // Begins 0.01 s before the bat hits the ball, at 0.49 s of the animation's 1.6 s.
                batter->Object().Get<Animator>()->Play("swing_" + std::to_string(shot->swingAnimationID), 0, 0.49f / 1.6f);
                // The start is given as a fraction, 0.49 / 1.6 or about 0.306. `ReachFor` gets the
                // 0.01 s that remain, and the single step after it leads exactly to the contact at
                // 0.5 s.
                batter->ReachFor(place, 0.01f);
                App::Step(0.01f);
                worst = std::max(worst, batter->FromBlade(place));
                ++met;
            }
            EXPECT_LT(worst, 0.05f) << file;
        }
    // A shot that no delivery matches keeps a `worst` of 0 and passes. This total ensures that
    // enough pairs were really compared.
    EXPECT_GT(met, 300) << "many deliveries have no shot";
}

/// Matches call `Dress` before the figure is visible.
TEST_F(FiguresTest, AFigureThatWasDressedWhileHiddenAppearsDressed) {
    const auto hidden = Scenes::Create(Template::Read("Figure\n  hidden\n  Cricketer\n    Role = Batter\n", "test"));
    hidden.Get<Cricketer>()->Dress(30, View::Team::Theirs);
    hidden.Get<Cricketer>()->ReachFor({0, 1, 1}, 0.5f); // must not need the animator, which a hidden figure doesn't have yet
    hidden.SetActive(true);
    const auto shown = figure(CricketerRole::Batter);
    const auto shapeOf = [](const SceneObject& object) { return object.Get<MeshRenderer>()->Shape->Vertices.size(); };
    // The second figure isn't dressed yet. The difference proves that clothes change the number of
    // vertices; without it, the equality below would say nothing.
    EXPECT_NE(shapeOf(hidden), shapeOf(shown->Object()));
    shown->Dress(30, View::Team::Theirs);
    EXPECT_EQ(shapeOf(hidden), shapeOf(shown->Object()));
}

TEST_F(FiguresTest, ALeftHandersMeshIsntBuiltAgainInEachFrame) {
    const auto batter = figure(CricketerRole::Batter);
    batter->SetMirrored(true);
    run(0.02f);
    const auto mirrored = batter->Object().Get<MeshRenderer>()->Shape;
    run(0.02f);
    // Compares the mesh object itself and not its contents, so a rebuilt mesh with the same
    // vertices would fail.
    EXPECT_EQ(batter->Object().Get<MeshRenderer>()->Shape, mirrored);
}

/// The prints on a left-hander's clothes are mirrored back, so he needs his own mesh.
TEST_F(FiguresTest, ARoundedFigureGetsANewMeshWhenItIsMirrored) {
    const auto batter = figure(CricketerRole::Batter);
    // Must come before `right` is stored. Otherwise the shape might differ because of the rounding
    // and not because of the mirroring.
    batter->Refine();
    const auto right = batter->Object().Get<MeshRenderer>()->Shape;
    batter->SetMirrored(true);
    run(0.02f);
    EXPECT_NE(batter->Object().Get<MeshRenderer>()->Shape, right);
}

/// Cricketers must differ from each other, have a pose for their card, and need no more triangles than a phone can draw, as batter and as bowler.
TEST_F(FiguresTest, EveryCardHasItsOwnFigure) {
    Logic::MetaData::Initialise(false);
    Logic::MetaData::Instance->LoadData();
    const auto looks = Assets::LoadNow<View::CricketerLooks>("Figures/Cards");
    const auto shape = Assets::LoadNow<View::CricketerShape>("Figures/Cricketer");
    const auto moves = Assets::LoadNow<View::CricketerMoves>("Figures/Moves");
    // A vector is searched because that needs only equality of the colours, whereas a set would
    // need an order for them.
    std::vector<std::tuple<std::string, std::string, std::string, std::string, Colour, Colour>> seen;
    std::set<int> numbers;
    for (const auto& card : Logic::MetaData::Instance->AllCardCharacterData) {
        const auto& look = looks->Of(card->ID);
        // Fails if `Of` returns the look of another card for one that has none.
        EXPECT_EQ(look.Card, static_cast<int>(card->ID));
        const std::tuple appearance(*look.HairCut, *look.Beard, *look.Headgear, *look.Wears, look.Skin.Get(), look.Hair.Get());
        EXPECT_EQ(std::ranges::count(seen, appearance), 0) << look.Card << " looks like another cricketer";
        seen.push_back(appearance);
        EXPECT_TRUE(numbers.insert(look.Number.Get()).second) << look.Card << " has the shirt number of another cricketer";
        EXPECT_TRUE(!look.HasLashes || look.Beard->empty()) << look.Card << " is a woman with a beard";
        // A portrait whose move doesn't exist would be shown as "stand", so the right hand has to
        // differ from that pose.
        EXPECT_NE(moves->At(look.Portrait, 0).Parts[View::Posture::RightHand], moves->At("stand", 0).Parts[View::Posture::RightHand])
            << look.Card << " has no pose for the card";
        for (const char* move : {"guard", "win_602", "loss_701"}) {
            const std::string& mood = moves->MoodOf(move);
            // Three indices make a triangle, so the limit corresponds to 9000 indices. It applies
            // to each mood on its own, as the face may change the mesh.
            EXPECT_LE(View::Dressed(*shape, look, CricketerRole::Batter, View::Team::Mine, false, mood)->Indices.size() / 3, 3000u) << look.Card;
            EXPECT_LE(View::Dressed(*shape, look, CricketerRole::Bowler, View::Team::Theirs, true, mood)->Indices.size() / 3, 3000u) << look.Card;
        }
    }
    // The fixture doesn't clear this data. The checks above use `EXPECT`, which continues after a
    // failure, so this line is reached even then; an `ASSERT` would skip it.
    Logic::MetaData::Clear();
}

TEST_F(FiguresTest, EveryAnimatorStateOfACricketerHasAMove) {
    // Searched as a text, because `CricketerMoves` shows a missing move as the pose "stand".
    const std::string file = Files::ReadText(Assets::Folder() + "/data/Figures/Moves.txt");
    const auto moves = Assets::LoadNow<View::CricketerMoves>("Figures/Moves");
    const auto shape = Assets::LoadNow<View::CricketerShape>("Figures/Cricketer");
    for (const char* name : {"Figures/Batter", "Figures/Bowler"})
        for (const auto& state : Assets::LoadNow<AnimatorController>(name)->States.Get()) {
            // Moves have lower-case names, so "Brace" becomes "brace". "Idle to Brace" is handled
            // separately because its spaces become underscores.
            const std::string move = *state->Name == "Idle to Brace" ? "idle_to_brace" : ToLower(*state->Name);
            // The text before and after the name makes the whole line match. Without the line
            // break, "swing_10" would be found in "swing_103".
            EXPECT_NE(file.find("    Name = " + move + "\n"), std::string::npos) << move;
            EXPECT_TRUE(moves->MoodOf(move).empty() || shape->Find("Mood " + moves->MoodOf(move))) << move;
            // An empty `Next` means that no state follows. Any other name must exist in the same
            // controller.
            EXPECT_TRUE(state->Next->empty() || Assets::LoadNow<AnimatorController>(name)->Find(state->Next)) << move;
        }
}

}
