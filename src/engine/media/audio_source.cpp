/*
 * Plays a clip through `Speaker`, while a clock of its own, fed with frame time, decides when the
 * sound counts as ended. Volume and speed also change the running voice, but a new clip is heard
 * only after the next `Play`.
 */
#include "engine/media/audio_source.h"
#include "engine/scene/template.h"

namespace Engine {

static const Components::Known<AudioSource> knownAudioSource("AudioSource");

void AudioSource::SetVolume(float volume) {
    _volume = volume;
    Speaker::SetVolume(_voice, volume);
}

void AudioSource::SetSpeed(float speed) {
    _speed = speed;
    Speaker::SetSpeed(_voice, speed);
}

void AudioSource::Play() {
    Stop();
    if (!_clip.Exists()) return;
    _voice = Speaker::Play(_clip, _volume, _loops);
    // `Speaker::Play` takes no speed, so each new voice needs the stored one.
    Speaker::SetSpeed(_voice, _speed);
    _isPlaying = true;
    _isPaused = false;
    _elapsed = 0;
}

void AudioSource::Stop() {
    if (const auto voice = std::exchange(_voice, nullptr)) Speaker::Stop(voice);
    _isPlaying = false;
}

void AudioSource::Pause() {
    _isPaused = true;
    Speaker::SetPaused(_voice, true);
}

void AudioSource::Resume() {
    _isPaused = false;
    Speaker::SetPaused(_voice, false);
}

void AudioSource::OnFrame(float seconds) {
    if (!_isPlaying || _isPaused || _loops) return;
    // At speed 2, a clip of 3 s ends after 1.5 s.
    if ((_elapsed += seconds * _speed) < _clip->Seconds) return;
    _voice = nullptr; // released, not stopped, because after a slow frame the device may still be playing the end of the sound
    _isPlaying = false;
}

}
