#include "engine/media/speaker.h"
#include "engine/core/app.h"
#include "engine/core/newest.h"
#include <SDL.h>
#include <span>

namespace Engine::Speaker {

struct Voice {
    Ref<Sound> Clip;
    float Volume;
    bool Loops;
    float Loudness; // current volume; approaches `Volume` gradually
    float Speed = 1;
    bool Paused = false, Stopped = false;
    double At = 0; // position in the take, in samples from its start
    std::size_t Take = Clip->NextTake++ % Clip->Takes;

    std::size_t Count() const { return Clip->Samples.size() / Clip->Takes; }
    float Sample(std::size_t at) const { return Clip->Samples[at * Clip->Takes + Take]; }
    bool HasEnded() const { return (Stopped && Loudness == 0) || At >= static_cast<double>(Count()); }
    bool IsHeard() const { return !HasEnded() && !(Paused && Loudness == 0); }
};

namespace {

constexpr float Glide = 1 / (0.05f * Rate); // maximum change of the volume per sample: a full fade takes 50 ms
SDL_AudioDeviceID device = 0;
bool isAway = false; // true while the app is in the background
float presence = 1; // overall volume, 0..1: fades to 0 while `isAway` is true
bool isRecording = false;
std::vector<Ref<Voice>> voices; // sounds being played; the audio thread uses this list, too, so hold a `Lock`
std::vector<std::string> played;

struct Lock {
    Lock() {
        if (device) SDL_LockAudioDevice(device);
    }
    ~Lock() {
        if (device) SDL_UnlockAudioDevice(device);
    }
};

/// The next output sample, interpolated between two samples of the clip.
float next(Voice& voice) {
    const std::size_t at = static_cast<std::size_t>(voice.At), count = voice.Count();
    const float first = voice.Sample(at), second = at + 1 < count ? voice.Sample(at + 1) : voice.Loops ? voice.Sample(0) : 0;
    const float value = first + (second - first) * static_cast<float>(voice.At - static_cast<double>(at));
    voice.At += static_cast<double>(voice.Clip->Rate) / Rate * voice.Speed;
    if (voice.Loops && voice.At >= static_cast<double>(count)) voice.At -= static_cast<double>(count);
    const float volume = voice.Paused || voice.Stopped ? 0 : voice.Volume;
    voice.Loudness = std::clamp(volume, voice.Loudness - Glide, voice.Loudness + Glide);
    return value * voice.Loudness / 32768;
}

void mix(float* out, std::size_t count) {
    std::fill_n(out, count, 0.f);
    for (const auto& voice : voices)
        for (std::size_t i = 0; i < count && voice->IsHeard(); ++i) out[i] += next(*voice);
    for (std::size_t i = 0; i < count; ++i) out[i] = std::tanh(out[i]); // soft clipping, in case many sounds play at the same time
    std::erase_if(voices, [](const auto& voice) { return voice->HasEnded(); });
}

void fill(void*, Uint8* stream, int length) {
    const std::span out(reinterpret_cast<float*>(stream), static_cast<std::size_t>(length) / sizeof(float));
    mix(out.data(), out.size());
    for (float& sample : out) {
        presence = std::clamp(isAway ? 0.f : 1.f, presence - Glide, presence + Glide);
        sample *= presence;
    }
}

bool hasFadedOut() {
    const Lock lock;
    return presence == 0;
}

/// While the app is in the background, fades out and pauses the audio device, because no frame runs then.
struct Background : Listener {
    Background() {
        On(App::Paused, [](bool on) {
            {
                const Lock lock;
                isAway = on;
            }
            for (int tries = 0; on && !hasFadedOut() && tries < 20; ++tries) SDL_Delay(10); // waits for the fade, at most 0.2 s
            SDL_PauseAudioDevice(device, on);
        });
    }
};
std::optional<Background> background;

}

bool Open() {
    if (isRecording) return false; // the audio thread and `Record` would both change `voices`, without a common lock
    if (device) return true;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
    SDL_AudioSpec wanted{};
    wanted.freq = Rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 1;
    wanted.samples = 1024; // 23 ms: a larger buffer would delay sounds, and a smaller one could run empty on slow phones
    wanted.callback = fill;
    device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (!device) {
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return false;
    }
    isAway = false;
    presence = 1;
    background.emplace();
    SDL_PauseAudioDevice(device, 0);
    return true;
}

void OpenForRecord() { isRecording = true; }

void Record(float seconds, std::vector<std::int16_t>& to) {
    std::vector<float> heard(static_cast<std::size_t>(std::lround(seconds * Rate)));
    mix(heard.data(), heard.size());
    for (const float sample : heard) to.push_back(static_cast<std::int16_t>(sample * 32767));
}

void Close() {
    isRecording = false;
    if (device) {
        background.reset();
        SDL_CloseAudioDevice(std::exchange(device, 0));
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    voices.clear();
}

Ref<Voice> Play(Ref<Sound> sound, float volume, bool loops) {
    AddNewest(played, sound->Name);
    if ((!device && !isRecording) || sound->Samples.empty()) return {};
    const float loudness = loops ? 0 : volume; // loops fade in, because their first sample may be loud; short sounds must start at full volume
    const auto voice = std::make_shared<Voice>(Voice{std::move(sound), volume, loops, loudness});
    const Lock lock;
    voices.push_back(voice);
    return voice;
}

void Stop(const Ref<Voice>& voice) {
    const Lock lock;
    if (voice) voice->Stopped = true;
}

void SetVolume(const Ref<Voice>& voice, float volume) {
    const Lock lock;
    if (!voice) return;
    voice->Volume = volume;
    // If the sound hasn't started yet, sets the volume without a fade, because short sounds are loudest at the beginning.
    if (!voice->Loops && voice->At == 0) voice->Loudness = volume;
}

void SetSpeed(const Ref<Voice>& voice, float speed) {
    const Lock lock;
    if (voice) voice->Speed = speed;
}

void SetPaused(const Ref<Voice>& voice, bool paused) {
    const Lock lock;
    if (voice) voice->Paused = paused;
}

const std::vector<std::string>& Played() { return played; }
void ForgetPlayed() { played.clear(); }

}
