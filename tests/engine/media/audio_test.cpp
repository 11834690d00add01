/*
 * Checks sounds from the decoding of a file to the mixed output. Audio sources pass their sounds
 * to the static `Speaker`, whose output is examined in one of two ways: `OpenForRecord` with
 * `Record` returns the mixed samples directly, and the disk driver of SDL writes them to a file as
 * if it were a device. The time of an audio source advances with `App::Step`, that of a recording
 * with `Record`, so a test has to advance the one it measures.
 */
#include "engine/core/app.h"
#include "engine/media/audio_source.h"
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"
#include <cstring>
#include <filesystem>
#include <gtest/gtest.h>
#include <thread>
#include <unistd.h>

using namespace Engine;

namespace {

struct AudioTest : testing::Test {
    AudioTest() { Speaker::ForgetPlayed(); }
    // Scenes, speaker and app are static and would otherwise carry their state into the next test.
    ~AudioTest() override {
        Scenes::Clear();
        Speaker::Close();
        App::Reset();
    }
};

TEST_F(AudioTest, SoundsEndAfterTheirDurationEvenWithoutAnAudioDevice) {
    const auto source = Scenes::Create("Source").Add<AudioSource>();
    const auto clip = Assets::LoadNow<Sound>("Audio/hit");
    ASSERT_TRUE(clip);
    // That is 0.18 s, on which the steps below depend.
    EXPECT_NEAR(clip->Seconds, 3969 / 22050.f, 1e-5); // the file contains 3969 samples at 22,050 Hz
    source->SetClip(clip);
    App::Step(0.1f);
    EXPECT_FALSE(source->IsPlaying()) << "the audio source is playing, although `Play` wasn't called yet";
    source->Play();
    EXPECT_TRUE(source->IsPlaying());
    App::Step(0.1f);
    // 0.1 s of 0.18 s have been played. The second that follows must not count, and a paused
    // source still reports that it is playing. After `Resume`, the remaining 0.08 s end within one
    // step of 0.1 s.
    source->Pause();
    App::Step(1);
    EXPECT_TRUE(source->IsPlaying());
    source->Resume();
    App::Step(0.1f);
    EXPECT_FALSE(source->IsPlaying());
    // Pausing and resuming isn't a new play, so the name is listed once.
    EXPECT_EQ(Speaker::Played(), std::vector<std::string>{"hit"});
}

TEST_F(AudioTest, ALoopedSoundPlaysUntilItsObjectIsHidden) {
    const auto source = Scenes::Create("Source").Add<AudioSource>();
    source->SetClip(Assets::LoadNow<Sound>("Audio/hit"));
    source->SetLoop(true);
    source->Play();
    // 5 s are more than 27 times the length of the sound.
    for (int i = 0; i < 50; ++i) App::Step(0.1f);
    EXPECT_TRUE(source->IsPlaying());
    source->Object().SetActive(false);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(AudioTest, TheMixedSoundCanBeRecorded) {
    Speaker::OpenForRecord();
    EXPECT_FALSE(Speaker::Open()) << "the audio device was opened during a recording";
    // A tenth of a second at a constant 3000. Two of them at half volume add up to 1500 + 1500 =
    // 3000.
    const auto clip = std::make_shared<Sound>(std::vector<std::int16_t>(Speaker::Rate / 10, 3000), Speaker::Rate);
    Speaker::Play(clip, 0.5f, false);
    Speaker::Play(clip, 0.5f, false);
    std::vector<std::int16_t> heard;
    // 12 frames of 1/60 s make 0.2 s, twice the length of the sounds. The second half of the
    // recording must be silent.
    for (int frame = 0; frame < 12; ++frame) Speaker::Record(1 / 60.f, heard);
    ASSERT_EQ(heard.size(), Speaker::Rate / 5);
    // The positions 4000 and 5000 lie on either side of the end of the sounds only if `Rate` is
    // between about 40,000 and 50,000.
    EXPECT_NEAR(heard[4000], 3000, 10) << "two sounds played at the same time weren't mixed";
    EXPECT_EQ(heard[5000], 0) << "the recording still contains sound after both sounds have ended";
    const auto read = Sound::Decode(Sound(heard, Speaker::Rate).ToWav());
    ASSERT_TRUE(read);
    EXPECT_TRUE(std::ranges::equal(read->Samples, heard));
    EXPECT_EQ(read->Rate, Speaker::Rate);
}

constexpr int ChannelCountOffset = 22; // in a WAV file, in bytes

TEST_F(AudioTest, RepeatedPlaysOfAStereoSoundAlternateBetweenItsChannels) {
    Bytes file = Sound({1000, 2000, 1000, 2000, 1000}, Speaker::Rate).ToWav();
    // The header now claims two channels, so the five samples become two pairs of 1000 and 2000,
    // and the fifth is left over.
    file[ChannelCountOffset] = 2;
    const auto clip = Sound::Decode(file);
    ASSERT_TRUE(clip);
    EXPECT_EQ(clip->Seconds, 2.f / Speaker::Rate) << "the duration of a sound includes its incomplete last sample";
    Speaker::OpenForRecord();
    std::vector<std::int16_t> heard;
    for (int i = 0; i < 3; ++i) {
        Speaker::Play(clip, 1, false);
        // Records three samples of a sound that has two, so each group ends with a zero. The first
        // and third play use the channel with 1000, the second the one with 2000.
        Speaker::Record(3.f / Speaker::Rate, heard);
    }
    ASSERT_EQ(heard.size(), 9u);
    const int expected[] = {1000, 1000, 0, 2000, 2000, 0, 1000, 1000, 0};
    for (std::size_t i = 0; i < 9; ++i) EXPECT_NEAR(heard[i], expected[i], 5) << i;
}

TEST_F(AudioTest, SoundsAreFadedWhenPausedOrStoppedOrWhenTheirVolumeChanges) {
    constexpr int Millisecond = Speaker::Rate / 1000;
    Speaker::OpenForRecord();
    const auto steady = std::make_shared<Sound>(std::vector<std::int16_t>(Speaker::Rate, 10000), Speaker::Rate);
    std::vector<std::int16_t> heard;
    // Appends to the same recording and returns its last sample, the level reached once a fade is
    // complete.
    const auto after = [&heard](int milliseconds) {
        Speaker::Record(static_cast<float>(milliseconds) / 1000, heard);
        return heard.back();
    };
    const auto loop = Speaker::Play(steady, 0.5f, true);
    EXPECT_NEAR(after(60), 5000, 100);
    Speaker::SetPaused(loop, true);
    // Exactly 0, not just near it: 60 ms must be enough for the fade to finish.
    EXPECT_EQ(after(60), 0);
    Speaker::SetPaused(loop, false);
    EXPECT_NEAR(after(60), 5000, 100);
    Speaker::SetVolume(loop, 0.1f);
    EXPECT_NEAR(after(60), 1000, 10);
    Speaker::Stop(loop);
    EXPECT_EQ(after(60), 0);
    // `heard` contains all changes since the start of the loop. With steps below 10, the way from
    // 5000 to 0 takes more than 500 samples, which avoids an audible click.
    for (std::size_t i = 1; i < heard.size(); ++i)
        ASSERT_LT(std::abs(heard[i] - heard[i - 1]), 10) << "the volume jumps after " << i / Millisecond << " ms";
    // A volume set before the first sample is mixed applies at once. A fade from full volume would
    // begin near 10000, and a fade-in near 0.
    Speaker::SetVolume(Speaker::Play(steady, 1, false), 0.5f);
    heard.clear();
    after(1);
    EXPECT_NEAR(heard.front(), 5000, 150) << "a new sound was faded in, or has the wrong volume";
}

TEST_F(AudioTest, TheSoundIsFadedWhenTheAppGoesToTheBackground) {
    // The process number keeps tests that run at the same time from writing to the same file.
    const std::string file = std::filesystem::temp_directory_path() / ("wendrock-heard-" + std::to_string(getpid()));
    const char* driver = std::getenv("SDL_AUDIODRIVER");
    const std::string usual = driver ? driver : ""; // a copy, because `setenv` may overwrite the text
    // Both variables must be set before `Open`, when SDL chooses its driver and output file.
    setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
    setenv("SDL_AUDIODRIVER", "disk", 1);
    ASSERT_TRUE(Speaker::Open());
    Speaker::Play(std::make_shared<Sound>(std::vector<std::int16_t>(Speaker::Rate, 10000), Speaker::Rate), 1, true);
    const auto wait = [&] { // waits up to 10 s until another quarter of a second of sound is written
        const auto length = [&] { return std::filesystem::exists(file) ? std::filesystem::file_size(file) : 0; };
        // Counted from the current length, since the file grows in real time on the thread of the
        // audio device.
        const auto enough = length() + Speaker::Rate / 4 * sizeof(float);
        for (int tries = 0; tries < 1000 && length() < enough; ++tries) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    };
    for (const bool isAway : {true, false}) {
        // Waits before each change, so the file gets a loud part before the pause and a silent one
        // before the return. The wait after the loop adds the second loud part.
        wait();
        App::Pause(isAway);
    }
    App::Step(0.01f); // the first frame reports the return
    wait();
    Speaker::Close(); // completes the file
    usual.empty() ? unsetenv("SDL_AUDIODRIVER") : setenv("SDL_AUDIODRIVER", usual.c_str(), 1);
    const Bytes written = Files::Read(file);
    std::filesystem::remove(file);
    std::vector<float> heard(written.size() / sizeof(float));
    std::memcpy(heard.data(), written.data(), heard.size() * sizeof(float));
    const auto isLoud = [](float sample) { return sample > 0.29f; }; // at full volume, the samples are 0.296
    const auto loud = std::ranges::find_if(heard, isLoud);
    // Looks for an exact zero after the first loud sample, then for another loud one: the order
    // loud, silent, loud proves both the stop and the return.
    const auto silent = std::find(loud, heard.end(), 0.f);
    ASSERT_NE(std::find_if(silent, heard.end(), isLoud), heard.end()) << "the sound wasn't stopped in the background, or didn't continue afterwards";
    // With steps below 0.001, the change between 0.296 and silence is spread over at least 296
    // samples.
    for (std::size_t i = 1; i < heard.size(); ++i) ASSERT_LT(std::abs(heard[i] - heard[i - 1]), 0.001f) << i;
}

TEST_F(AudioTest, ASoundPlayedAtAHigherSpeedIsShorter) {
    Speaker::OpenForRecord();
    const auto source = Scenes::Create("Source").Add<AudioSource>();
    source->SetClip(std::make_shared<Sound>(std::vector<std::int16_t>(Speaker::Rate, 10000), Speaker::Rate));
    // One second of sound at 1.25 times the speed lasts 1 / 1.25 = 0.8 s. The steps below check
    // just before, at 0.79 s, and just after, at 0.81 s.
    source->SetSpeed(1.25f);
    source->Play();
    App::Step(0.79f);
    EXPECT_TRUE(source->IsPlaying());
    App::Step(0.02f);
    EXPECT_FALSE(source->IsPlaying());
    std::vector<std::int16_t> heard;
    Speaker::Record(1, heard); // records from the beginning: `App::Step` doesn't advance the recording
    // The first zero marks the end of the sound, because its own samples are all 10000.
    EXPECT_NEAR(static_cast<double>(std::ranges::find(heard, 0) - heard.begin()), 0.8 * Speaker::Rate, 2);
}

TEST_F(AudioTest, DamagedSoundFilesAreRefused) {
    const Bytes good = Sound(std::vector<std::int16_t>(1000, 3000), Speaker::Rate).ToWav();
    ASSERT_TRUE(Sound::Decode(good));
    // The cuts fall inside the header, directly after its 44 bytes, where no sample is left, and
    // within the samples, whose stated length then exceeds the file.
    for (const std::size_t length : {0, 4, 11, 20, 40, 44, 1000})
        EXPECT_FALSE(Sound::Decode(Bytes(good.begin(), good.begin() + static_cast<long>(length)))) << length << " bytes";
    Bytes huge = good;
    // Bytes 40 to 43 contain the length of the samples. Added to an offset, the largest 32-bit
    // number could wrap around and seem to fit.
    std::fill_n(huge.begin() + 40, 4, static_cast<Bytes::value_type>(0xFF)); // a length of the samples that is much larger than the file
    EXPECT_FALSE(Sound::Decode(huge));
    Bytes withoutChannels = good;
    withoutChannels[ChannelCountOffset] = 0;
    EXPECT_FALSE(Sound::Decode(withoutChannels));
}

}
