#include "logic/game/ball/all_bowling_flights.h"
#include "tech/general/random.h"
#include "tests/view/core/view_services_fixture.h"
#include "view/core/game_audio.h"

namespace {

struct AudioManager : ViewServicesTest {
    Ref<Engine::Sound> Clip = Engine::Assets::LoadNow<Engine::Sound>("Audio/hit"); // lasts 0.18 s
};

TEST_F(AudioManager, ASoundPlaysAfterItsDelayAndIsDeletedAtItsEnd) {
    const auto now = sounds().PlayOneShotAudio(Clip, *Scope), later = sounds().PlayOneShotAudio(Clip, *Scope, 0.85f);
    EXPECT_EQ(played(), Names{"hit"});
    step(5);
    EXPECT_TRUE(now->IsDeleted());
    step(11);
    EXPECT_EQ(played(), Names()) << "a sound with a delay of 0.85 s has begun after 0.8 s";
    step(2);
    EXPECT_EQ(played(), Names{"hit"});
    step(5);
    EXPECT_TRUE(later->IsDeleted());
    const auto objects = Scope->GetSceneObjects().size();
    for (int i = 0; i < 5; ++i) {
        sounds().PlayOneShotAudio(Clip, *Scope);
        step(5);
    }
    EXPECT_EQ(Scope->GetSceneObjects().size(), objects) << "new sounds don't reuse the objects of finished sounds";
}

TEST_F(AudioManager, ASoundThatIsStoppedDuringItsDelayNeverBegins) {
    const auto sound = sounds().PlayOneShotAudio(Clip, *Scope, 0.5f), loop = sounds().PlayLoopedAudio(Clip, *Scope);
    played();
    sound->Stop();
    step(40);
    EXPECT_EQ(played(), Names());
    EXPECT_FALSE(sound->IsDeleted());
    EXPECT_TRUE(loop->Source->IsPlaying());
    Scope->Delete();
    EXPECT_TRUE(sound->IsDeleted());
    EXPECT_TRUE(loop->IsDeleted());
}

TEST_F(AudioManager, NothingPlaysWhileSoundsAreSwitchedOff) {
    const auto loading = sounds().PlayOneShotAudioAsync(View::AudioKey::swipe, *Scope);
    ASSERT_TRUE(loading);
    settings().PlayingSounds = false;
    step(3);
    EXPECT_TRUE(loading->HasValueBeenSet);
    EXPECT_FALSE(loading->Value) << "a sound was created, although sounds were switched off while its clip was loading";
    EXPECT_FALSE(sounds().PlayOneShotAudioAsync(View::AudioKey::swipe, *Scope));
    EXPECT_FALSE(sounds().PlayLoopedAudio(Clip, *Scope));
    sounds().PlayBackgroundMusic(true);
    EXPECT_EQ(played(), Names());
    settings().PlayingSounds = true;
    sounds().PlayOneShotAudioAsync(View::AudioKey::swipe, *Scope);
    Scope->Delete();
    step(3);
    EXPECT_EQ(played(), Names()) << "a sound has played, although its section ended while its clip was loading";
}

TEST_F(AudioManager, TheMenusMusicIsntRestartedByASecondRequest) {
    sounds().PlayBackgroundMusic(false); // as when a match begins before any menu was open
    sounds().PlayBackgroundMusic(true);
    EXPECT_EQ(played(), Names{"ambient_large"});
    sounds().PlayBackgroundMusic(true);
    EXPECT_EQ(played(), Names()) << "a second request for the menu's music has restarted the music";
    sounds().PlayBackgroundMusic(false);
    step(2);
    sounds().PlayBackgroundMusic(true);
    EXPECT_EQ(played(), Names{"ambient_large"});
    const auto music = Tech::Transient::IterateOverTransients<View::Audio>();
    ASSERT_EQ(music.size(), 1u) << "the menu's music was created again instead of resumed after a stop";
    EXPECT_TRUE(music[0]->Source->IsPlaying());
}

struct GameAudio : ViewServicesTest {
    GameAudio() {
        Match->NewCoroutine(Match->LoadAllContent());
        step(60);
    }
    Ref<View::GameAudio> Match = New<View::GameAudio>(*Scope);
};

TEST_F(GameAudio, TheCrowdIsQuietDuringADeliveryAndAPerfectHit) {
    Match->GameStarted();
    step(100); // until the crowd's loop plays
    played();
    const auto crowd = Tech::Transient::IterateOverTransients<View::Audio>().back(); // the sound before it is the menu's music, which is silent
    ASSERT_TRUE(crowd->Source->Loop());
    Match->BallHit(40, 31); // a perfect hit: its force is less than 10 below the shot's maximum of 40
    EXPECT_EQ(played(), Names{"bat_perfect_hit"});
    EXPECT_LT(crowd->Source->Volume(), 0.5f);
    step(6);
    EXPECT_EQ(played(), Names{"crowd_cheer_small"});
    EXPECT_GE(crowd->Source->Volume(), 1) << "the crowd isn't loud again after a perfect hit";
    const auto& delivery = Logic::AllBowlingFlights::BowlingFlights().begin()->second;
    Match->BeginDelivery(delivery);
    step(1, 3); // the crowd becomes quiet 2.33 s after the start of the run-up
    step(20);
    EXPECT_LT(crowd->Source->Volume(), 0.5f) << "the crowd isn't quiet while a ball is bowled";
    Match->BoundaryTriggered(Logic::ScoreType::Six);
    Match->EndDelivery();
    step(20);
    EXPECT_GT(crowd->Source->Volume(), 1.5f);
}

TEST_F(GameAudio, TheCrowdIsQuieterDuringTheMusicAtTheEndOfAMatch) {
    Match->GameStarted();
    step(100);
    const auto band = Tech::Transient::IterateOverTransients<View::Audio>().back();
    Match->BoundaryTriggered(Logic::ScoreType::Six); // the last ball of the match
    step(20);
    EXPECT_GT(band->Source->Volume(), 1.5f);
    Match->PlayFanfare(true);
    step(40);
    EXPECT_EQ(band->Source->Volume(), 0.25f);
    step(30);
    EXPECT_NEAR(band->Source->Volume(), 1, 0.05f);
}

TEST_F(GameAudio, AMatchIsSilentIfSoundsAreSwitchedOff) {
    settings().PlayingSounds = false;
    Match->GameStarted();
    Match->PlayFanfare(false);
    step(100); // until the crowd's loop would play
    EXPECT_EQ(played(), Names()) << "a sound has played, although sounds are switched off";
}

TEST_F(GameAudio, AfterALessonTheMenusMusicHasItsNormalVolumeAgain) {
    sounds().PlayBackgroundMusic(true);
    const auto& music = *sounds().BackgroundMusic()->Source;
    Match->BoundaryTriggered(Logic::ScoreType::Six);
    step(20);
    EXPECT_GT(music.Volume(), 1.5f);
    Match->Delete();
    EXPECT_EQ(music.Volume(), 1);
}

TEST_F(GameAudio, EachEventOfAMatchPlaysItsSounds) {
    using Logic::ScoreType;
    const struct {
        const char* What;
        std::function<void()> Happens;
        Names Sounds;
    } cases[] = {
        {"out", [&] { Match->HandlePlayerOut(); }, {"stump_hit", "crowd_cheer_aww"}},
        {"no hit", [&] { Match->BallHit(40, 0); }, {}},
        {"imperfect hit", [&] { Match->BallHit(40, 30); }, {"hit", "crowd_cheer_small"}},
        {"missed", [&] { Match->BallMissed(); }, {"crowd_cheer_aww"}},
        {"swing", [&] { Match->SwooshSound(); }, {"bat_whoosh"}},
        {"struck", [&] { Match->BatterStruck(); }, {"fol_footstep_05"}},
        {"six", [&] { Match->BoundaryTriggered(ScoreType::Six); }, {"crowd_cheer_big"}},
        {"four", [&] { Match->BoundaryTriggered(ScoreType::Four); }, {"crowd_cheer_med"}},
        {"two", [&] { Match->BoundaryTriggered(ScoreType::Two); }, {}},
        {"intro", [&] { Match->DoGameIntro(); }, {"crowd_cheer_intro"}},
        {"bounce", [&] { Match->DoBounceSFX(); }, {"fol_ball_bounce"}},
        {"round won", [&] { Match->PlayRoundEndCrowd(true); }, {"crowd_cheer_small"}},
        {"round lost", [&] { Match->PlayRoundEndCrowd(false); }, {"crowd_cheer_aww"}},
        {"match won", [&] { Match->PlayFanfare(true); }, {"cutscene_win"}},
        {"match lost", [&] { Match->PlayFanfare(false); }, {"cutscene_lose"}},
    };
    for (const auto& one : cases) {
        one.Happens();
        EXPECT_EQ(played(), one.Sounds) << one.What;
    }
    Match->DoSuperBallSFX(); // plays its sounds after 0.85 s
    step(16);
    EXPECT_EQ(played(), Names());
    step(2);
    EXPECT_EQ(played(), (Names{"ui_kitbag_open_small_01", "crowd_cheer_med"}));
}

TEST_F(GameAudio, TheSpeedOfHitSoundsVariesSlightly) {
    Tech::Random::Seed(7);
    const auto firstNumber = Tech::Random::NextInt();
    Tech::Random::Seed(7);
    std::set<float> speeds;
    for (int i = 0; i < 10; ++i) {
        Match->BallHit(40, 30);
        for (const auto& sound : Tech::Transient::IterateOverTransients<View::Audio>())
            if (sound->Source->IsPlaying()) speeds.insert(sound->Source->Speed());
        step(60);
    }
    EXPECT_EQ(speeds.size(), 20u) << "some of the sounds of ten hits and ten cheers have the same playback speed";
    EXPECT_GE(*speeds.begin(), 0.97f * 0.95f)
        << "a sound is too slow; it may vary by 3%, and be another 5% slower because the hit had only three quarters of the force";
    EXPECT_LE(*speeds.rbegin(), 1.03f);
    EXPECT_EQ(Tech::Random::NextInt(), firstNumber) << "playing sounds has changed the random numbers of the match";
}

TEST_F(GameAudio, AWeakerHitSoundsQuieterAndDeeper) {
    const auto stroke = [this](float force) {
        Match->BallHit(100, force);
        const auto all = Tech::Transient::IterateOverTransients<View::Audio>();
        const auto hit = std::ranges::find(all, "hit", [](const auto& one) { return one->Source->Clip()->Name; });
        const std::pair heard{(*hit)->Source->Volume(), (*hit)->Source->Speed()};
        step(60);
        return heard;
    };
    const auto [loud, high] = stroke(90);
    const auto [quiet, deep] = stroke(10);
    EXPECT_LT(quiet, 0.6f * loud);
    EXPECT_LT(deep, 0.9f * high);
}

TEST_F(GameAudio, ADeliveryPlaysASoundAtItsReleaseAndAnotherBeforeTheBallArrives) {
    const auto& delivery = Logic::AllBowlingFlights::BowlingFlights().begin()->second;
    const float arrives = 3.33f + Logic::TimingOf(delivery.DeliverySpeed).BallBatTime; // the bowler releases the ball after 3.33 s
    Match->BeginDelivery(delivery);
    step(1, 2.7f);
    EXPECT_EQ(played(), Names());
    step(1, 0.1f);
    EXPECT_EQ(played(), Names{"fol_ball_bowled"});
    step(1, arrives - 1 - 2.8f - 0.02f);
    EXPECT_EQ(played(), Names());
    step(1, 0.04f);
    EXPECT_EQ(played(), Names{"fol_ball_incoming"});
}

TEST_F(GameAudio, TheSoundsOfADeliveryPauseWithTheMatchAndEndWithTheDelivery) {
    const auto& delivery = Logic::AllBowlingFlights::BowlingFlights().begin()->second;
    Match->BeginDelivery(delivery);
    step(10);
    Match->Pause(); // as during a lesson
    step(200);
    EXPECT_EQ(played(), Names());
    Match->Resume();
    step(44); // 2.7 s after the delivery began, not counting the pause
    EXPECT_EQ(played(), Names());
    step(2);
    EXPECT_EQ(played(), Names{"fol_ball_bowled"});
    Match->EndDelivery();
    step(100);
    EXPECT_EQ(played(), Names());
}

TEST_F(GameAudio, TheCrowdReplacesTheMenusMusicUntilTheMatchEnds) {
    sounds().PlayBackgroundMusic(true);
    played();
    Match->GameStarted();
    step(2);
    EXPECT_EQ(played(), Names{"amb_crowd_start"});
    const auto start = Engine::Assets::LoadNow<Engine::Sound>("Audio/amb_crowd_start");
    step(static_cast<int>(start->Seconds / 0.05f) + 1);
    EXPECT_EQ(played(), Names{"ambient_large"});
    const auto count = [] { return Tech::Transient::IterateOverTransients<View::Audio>().size(); };
    EXPECT_EQ(count(), 2u) << "the number of sounds is wrong; expected only the menu's silent music and the crowd";
    Scope->Delete();
    EXPECT_EQ(count(), 1u);
    played();
    Match->Delete();
    EXPECT_EQ(played(), Names{"ambient_large"}) << "the menu's music doesn't restart after the match";
}

}
