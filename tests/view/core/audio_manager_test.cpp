/*
 * Checks when sounds begin, end and are refused, by advancing frames and reading what has been
 * played. `step(n)` runs n frames of 0.05 s, so that 16 frames make 0.8 s. Reading `played()` also
 * empties the record, and so a test calls it merely to drop earlier sounds. Sounds belong to
 * `Scope` and are deleted together with it.
 */
#include "tests/view/core/view_services_fixture.h"

namespace {

struct AudioManager : ViewServicesTest {
    Ref<Engine::Sound> Clip = Engine::Assets::LoadNow<Engine::Sound>("Audio/hit"); // lasts 0.18 s
};

TEST_F(AudioManager, ASoundPlaysAfterItsDelayAndIsDeletedAtItsEnd) {
    const auto now = sounds().PlayOneShotAudio(Clip, *Scope), later = sounds().PlayOneShotAudio(Clip, *Scope, 0.85f);
    EXPECT_EQ(played(), Names{"hit"});
    // 5 frames are 0.25 s, longer than the clip's 0.18 s.
    step(5);
    EXPECT_TRUE(now->IsDeleted());
    step(11);
    EXPECT_EQ(played(), Names()) << "a sound with a delay of 0.85 s has begun after 0.8 s";
    // Now 18 frames, or 0.9 s, have passed since the request, which is just beyond the delay.
    step(2);
    EXPECT_EQ(played(), Names{"hit"});
    step(5);
    EXPECT_TRUE(later->IsDeleted());
    // Counted once both sounds have ended, so their objects are free and five more sounds, one
    // after another, need no new ones.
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
    // Requested while sounds are still on, so a pending result comes back; a request made after
    // the switch gives null at once.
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
}

TEST_F(AudioManager, ASoundDoesntPlayIfItsSectionEndsWhileItsClipIsLoading) {
    ASSERT_TRUE(sounds().PlayOneShotAudioAsync(View::AudioKey::swipe, *Scope));
    Scope->Delete();
    step(3);
    EXPECT_EQ(played(), Names());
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
    // Finding a single sound proves that stopping the music keeps its object for the next request.
    const auto music = Tech::Transient::IterateOverTransients<View::Audio>();
    ASSERT_EQ(music.size(), 1u) << "the menu's music was created again instead of resumed after a stop";
    EXPECT_TRUE(music[0]->Source->IsPlaying());
}
}
