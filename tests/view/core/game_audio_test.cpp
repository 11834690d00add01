/*
 * Checks which sounds a match plays, when they begin, and how loud and fast they are. The fixture
 * first loads the content, then a test reports events such as a hit or a delivery and runs frames.
 * `step(n)` runs frames of 0.05 s, and `step(1, t)` runs one frame of t seconds to reach an exact
 * moment. Events also change the volume of the crowd or the menu's music, and `played()` gives the
 * sounds begun since it was last read.
 */
#include "view/core/game_audio.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/ball/cricket_gameplay_bowler.h"
#include "tech/general/random.h"
#include "tests/view/core/view_services_fixture.h"
#include <set>

namespace {

struct GameAudio : ViewServicesTest {
    GameAudio() {
        // Loading is a coroutine and needs frames to run, so 60 frames, or 3 s, pass before a test
        // begins.
        Audio->NewCoroutine(Audio->LoadAllContent());
        step(60);
    }
    /// Starts a match, and returns the sound of the crowd once it plays.
    Ref<View::Audio> startCrowd() {
        Audio->GameStarted();
        // 5 s, in which the opening crowd sound ends and the loop takes over.
        step(100);
        return Tech::Transient::IterateOverTransients<View::Audio>().back(); // the sound before it is the menu's music, which is silent
    }
    // `View::` is needed, because `GameAudio` alone means the fixture here.
    Ref<View::GameAudio> Audio = New<View::GameAudio>(*Scope);
    const Logic::BowlingAction& Delivery = Logic::AllBowlingFlights::BowlingFlights().begin()->second;
};

TEST_F(GameAudio, TheCrowdIsQuietDuringADeliveryAndAPerfectHit) {
    const auto crowd = startCrowd();
    played();
    // Makes sure that `startCrowd` has returned the loop and not the opening sound, which would
    // end by itself.
    ASSERT_TRUE(crowd->Source->Loop());
    Audio->BallHit(40, 31); // a perfect hit: its force is less than 10 below the shot's maximum of 40
    EXPECT_EQ(played(), Names{"bat_perfect_hit"});
    EXPECT_LT(crowd->Source->Volume(), 0.5f);
    // The cheer after a perfect hit waits for up to 0.3 s, while other hits are cheered at once.
    step(6);
    EXPECT_EQ(played(), Names{"crowd_cheer_small"});
    EXPECT_GE(crowd->Source->Volume(), 1) << "the crowd isn't loud again after a perfect hit";
    Audio->BeginDelivery(Delivery);
    step(1, 3); // the crowd becomes quiet 2.33 s after the start of the run-up
    // One more second for the volume to sink.
    step(20);
    EXPECT_LT(crowd->Source->Volume(), 0.5f) << "the crowd isn't quiet while a ball is bowled";
    // A six lifts the crowd above its normal volume of 1, and the end of the delivery ends the
    // quiet.
    Audio->BoundaryTriggered(Logic::ScoreType::Six);
    Audio->EndDelivery();
    step(20);
    EXPECT_GT(crowd->Source->Volume(), 1.5f);
}

TEST_F(GameAudio, TheCrowdIsQuieterDuringTheMusicAtTheEndOfAMatch) {
    const auto crowd = startCrowd();
    Audio->BoundaryTriggered(Logic::ScoreType::Six); // the last ball of the match
    step(20);
    EXPECT_GT(crowd->Source->Volume(), 1.5f);
    Audio->PlayFanfare(true);
    // After 2 s, the music holds the crowd at a quarter of its normal volume. 1.5 s later the
    // crowd is back at about 1, and not at the level that the six had given it.
    step(40);
    EXPECT_EQ(crowd->Source->Volume(), 0.25f);
    step(30);
    EXPECT_NEAR(crowd->Source->Volume(), 1, 0.05f);
}

TEST_F(GameAudio, AMatchIsSilentIfSoundsAreSwitchedOff) {
    settings().PlayingSounds = false;
    Audio->GameStarted();
    Audio->PlayFanfare(false);
    step(100); // until the crowd's loop would play
    EXPECT_EQ(played(), Names()) << "a sound has played, although sounds are switched off";
}

TEST_F(GameAudio, AfterALessonTheMenusMusicHasItsNormalVolumeAgain) {
    sounds().PlayBackgroundMusic(true);
    // No match was started, so the crowd's volume changes act on the menu's music instead.
    const auto& music = *sounds().BackgroundMusic()->Source;
    Audio->BoundaryTriggered(Logic::ScoreType::Six);
    step(20);
    EXPECT_GT(music.Volume(), 1.5f);
    // The volume must be normal at once, since no frame runs before the check.
    Audio->Delete();
    EXPECT_EQ(music.Volume(), 1);
}

TEST_F(GameAudio, EachEventOfAMatchPlaysItsSounds) {
    using Logic::ScoreType;
    // No frames run between the cases, so the listed sounds must begin within the call itself. A
    // force of 30 out of 40 is the strongest imperfect hit: it is exactly 10 below the maximum,
    // and a perfect one must be less than 10 below.
    const struct {
        const char* What;
        std::function<void()> Happens;
        Names Sounds;
    } cases[] = {
        {"out", [&] { Audio->HandlePlayerOut(); }, {"stump_hit", "crowd_cheer_aww"}},
        {"no hit", [&] { Audio->BallHit(40, 0); }, {}},
        {"imperfect hit", [&] { Audio->BallHit(40, 30); }, {"hit", "crowd_cheer_small"}},
        {"missed", [&] { Audio->BallMissed(); }, {"crowd_cheer_aww"}},
        {"swing", [&] { Audio->SwooshSound(); }, {"bat_whoosh"}},
        {"struck", [&] { Audio->BatterStruck(); }, {"fol_footstep_05"}},
        {"six", [&] { Audio->BoundaryTriggered(ScoreType::Six); }, {"crowd_cheer_big"}},
        {"four", [&] { Audio->BoundaryTriggered(ScoreType::Four); }, {"crowd_cheer_med"}},
        {"two", [&] { Audio->BoundaryTriggered(ScoreType::Two); }, {}},
        {"intro", [&] { Audio->DoGameIntro(); }, {"crowd_cheer_intro"}},
        {"bounce", [&] { Audio->DoBounceSFX(); }, {"fol_ball_bounce"}},
        {"round won", [&] { Audio->PlayRoundEndCrowd(true); }, {"crowd_cheer_small"}},
        {"round lost", [&] { Audio->PlayRoundEndCrowd(false); }, {"crowd_cheer_aww"}},
        {"match won", [&] { Audio->PlayFanfare(true); }, {"cutscene_win"}},
        {"match lost", [&] { Audio->PlayFanfare(false); }, {"cutscene_lose"}},
    };
    for (const auto& one : cases) {
        one.Happens();
        EXPECT_EQ(played(), one.Sounds) << one.What;
    }
    Audio->DoSuperBallSFX(); // plays its sounds after 0.85 s
    // 0.8 s, just before the sounds are due; two more frames make 0.9 s.
    step(16);
    EXPECT_EQ(played(), Names());
    step(2);
    EXPECT_EQ(played(), (Names{"ui_kitbag_open_small_01", "crowd_cheer_med"}));
}

TEST_F(GameAudio, TheSpeedOfHitSoundsVariesSlightly) {
    Tech::Random::Seed(7);
    const auto firstNumber = Tech::Random::NextInt();
    // Seeding again puts the match's generator back to its start. If a sound took a number from
    // it, the last check would get the second number instead of the first.
    Tech::Random::Seed(7);
    // A set drops equal values, so ten hits and ten cheers give 20 entries only if all their
    // speeds differ.
    std::set<float> speeds;
    for (int i = 0; i < 10; ++i) {
        Audio->BallHit(40, 30);
        for (const auto& sound : Tech::Transient::IterateOverTransients<View::Audio>())
            if (sound->Source->IsPlaying()) speeds.insert(sound->Source->Speed());
        // 3 s, so that the sounds end and aren't counted again as playing after the next hit.
        step(60);
    }
    EXPECT_EQ(speeds.size(), 20u) << "some of the sounds of ten hits and ten cheers have the same playback speed";
    // The lower limit is 0.97 x 0.95, or about 0.92.
    EXPECT_GE(*speeds.begin(), 0.97f * 0.95f)
        << "a sound is too slow; it may vary by 3%, and be another 5% slower because the hit had only three quarters of the force";
    EXPECT_LE(*speeds.rbegin(), 1.03f);
    EXPECT_EQ(Tech::Random::NextInt(), firstNumber) << "playing sounds has changed the random numbers of the match";
}

TEST_F(GameAudio, AWeakerHitSoundsQuieterAndDeeper) {
    const auto stroke = [this](float force) {
        Audio->BallHit(100, force);
        const auto all = Tech::Transient::IterateOverTransients<View::Audio>();
        // Searched by the clip's name, because the cheer and other sounds are in the list too.
        const auto hit = std::ranges::find(all, "hit", [](const auto& one) { return one->Source->Clip()->Name; });
        // Read before any frame runs, while the values still belong to this stroke.
        const std::pair heard{(*hit)->Source->Volume(), (*hit)->Source->Speed()};
        step(60);
        return heard;
    };
    // 90 is exactly 10 below the maximum of 100, so it isn't a perfect hit yet, and both strokes
    // play the same clip.
    const auto [loud, high] = stroke(90);
    const auto [quiet, deep] = stroke(10);
    EXPECT_LT(quiet, 0.6f * loud);
    EXPECT_LT(deep, 0.9f * high);
}

TEST_F(GameAudio, ADeliveryPlaysASoundAtItsReleaseAndAnotherBeforeTheBallArrives) {
    // The ball's flight time depends on the speed of the chosen delivery, so the arrival is
    // calculated instead of written as a number.
    const float arrives = Logic::CricketGameplayBowler::DefaultBowlerRunUpTime + Logic::TimingOf(Delivery.DeliverySpeed).BallBatTime;
    Audio->BeginDelivery(Delivery);
    step(1, 2.7f); // the sound begins 0.58 s before the release, with the bowler's last steps
    EXPECT_EQ(played(), Names());
    step(1, 0.1f);
    EXPECT_EQ(played(), Names{"fol_ball_bowled"});
    step(1, arrives - 1 - 2.8f - 0.02f); // the sound begins 1 s before the ball arrives; 2.8 s have passed
    EXPECT_EQ(played(), Names());
    // This frame runs from 0.02 s before the expected start to 0.02 s after it.
    step(1, 0.04f);
    EXPECT_EQ(played(), Names{"fol_ball_incoming"});
}

TEST_F(GameAudio, TheSoundsOfADeliveryPauseWithTheMatchAndEndWithTheDelivery) {
    Audio->BeginDelivery(Delivery);
    step(10);
    Audio->Pause(); // as during a lesson
    // 10 s, far longer than the sound's remaining wait, so it would be heard if the pause didn't
    // hold it back.
    step(200);
    EXPECT_EQ(played(), Names());
    Audio->Resume();
    step(44); // 2.7 s after the delivery began, not counting the pause
    EXPECT_EQ(played(), Names());
    step(2);
    EXPECT_EQ(played(), Names{"fol_ball_bowled"});
    Audio->EndDelivery();
    // The sound of the incoming ball was still due, and must be dropped with the delivery.
    step(100);
    EXPECT_EQ(played(), Names());
}

TEST_F(GameAudio, TheCrowdReplacesTheMenusMusicUntilTheMatchEnds) {
    sounds().PlayBackgroundMusic(true);
    played();
    Audio->GameStarted();
    step(2);
    EXPECT_EQ(played(), Names{"amb_crowd_start"});
    const auto start = Engine::Assets::LoadNow<Engine::Sound>("Audio/amb_crowd_start");
    // Runs just past the clip's end. A clip of 1.01 s, for example, gives 20 + 1 frames, or 1.05
    // s.
    step(static_cast<int>(start->Seconds / 0.05f) + 1);
    EXPECT_EQ(played(), Names{"ambient_large"});
    const auto count = [] { return Tech::Transient::IterateOverTransients<View::Audio>().size(); };
    EXPECT_EQ(count(), 2u) << "the number of sounds is wrong; expected only the menu's silent music and the crowd";
    // The crowd belongs to the section and goes with it, while the menu's music stays.
    Scope->Delete();
    EXPECT_EQ(count(), 1u);
    // Empties the record, so the restart below can only come from deleting `Audio`.
    played();
    Audio->Delete();
    EXPECT_EQ(played(), Names{"ambient_large"}) << "the menu's music, which is the same sound as the crowd's, doesn't restart after the match";
}

}
