/*
 * Plays a sound after an optional delay, can repeat it, and can stop it after a set time.
 * `OnFrame` drives this with two timers: `_delayTimer` runs until `start`, and `_audioTimer` runs
 * from the first play. Sounds arrive asynchronously and are collected in `_started`, through which
 * stopping and resetting reach them.
 */
#include "view/ui/sound_effect_animation.h"
#include "engine/scene/template.h"

namespace View {

static const Engine::Components::Known<SoundEffectAnimation> knownSoundEffectAnimation("SoundEffectAnimation");

void SoundEffectAnimation::OnShow() {
    // Clears what an earlier showing left behind, because `OnHide` does this only with
    // `StopAudioOnDisable`.
    ResetAnimation();
    if (_playsOnEnabled) BeginAnimation();
}

void SoundEffectAnimation::OnHide() {
    if (_stopsOnDisable) ResetAnimation();
}

void SoundEffectAnimation::ResetAnimation() {
    for (const auto& audio : std::exchange(_started, {}))
        if (audio.Exists()) audio->Delete();
    _isInDelay = _isPlaying = false;
    _delayTimer = _audioTimer = _nextPlay = 0;
    _plays = 0;
}

void SoundEffectAnimation::BeginAnimation() {
    if (!_hasDelay) return start();
    _isInDelay = true;
    _isPlaying = false;
    _delayTimer = 0;
}

void SoundEffectAnimation::PlayAnimation() {
    ResetAnimation();
    if (_playsOnEnabled) BeginAnimation();
}

void SoundEffectAnimation::PlayAnimation(int numberOfSounds, float delayBetweenSounds) {
    _numberOfPlays = numberOfSounds;
    _delayBetweenPlays = delayBetweenSounds;
    PlayAnimation();
}

void SoundEffectAnimation::start() {
    _isInDelay = false;
    _isPlaying = true;
    _audioTimer = 0;
    playOnce();
    if (_numberOfPlays < 1) return;
    ++_plays;
    _nextPlay = _delayBetweenPlays;
}

void SoundEffectAnimation::OnFrame(float seconds) {
    if (_isInDelay && (_delayTimer += seconds) >= _delay) return start();
    if (!_isPlaying) return;
    _audioTimer += seconds;
    // `_nextPlay` is a time on `_audioTimer`, and 0 means that no repeat is due. It advances from
    // the planned time, not from the current one, so a long frame doesn't shift later repeats.
    if (_nextPlay > 0 && _audioTimer >= _nextPlay) {
        if (++_plays < _numberOfPlays) {
            playOnce();
            _nextPlay += _delayBetweenPlays;
        } else {
            _nextPlay = 0;
        }
    }
    if (_forcedDuration > 0 && _audioTimer >= _forcedDuration) StopAnimation();
}

void SoundEffectAnimation::playOnce() {
    const auto scope = AudioManager::SectionScope();
    if (!scope || !GameGlobals::AudioManager) return;
    auto& manager = *GameGlobals::AudioManager;
    const auto sound = _loops ? manager.PlayLoopedAudioAsync(_sound, *scope) : manager.PlayOneShotAudioAsync(_sound, *scope);
    if (!sound) return; // the player has switched sounds off
    On(sound->Arrived, [this](const Engine::Ref<Audio>& audio) {
        if (!audio) return;
        // The object may have been hidden while the sound was loading.
        if (!_object.IsActiveInScene()) return audio->Delete();
        audio->UpdateVolume(_volume);
        _started.emplace_back(audio);
    });
}

void SoundEffectAnimation::StopAnimation() {
    _isInDelay = _isPlaying = false;
    // Stopped sounds stay in `_started`, so that a later reset can still delete them.
    for (const auto& audio : _started)
        if (audio.Exists()) audio->Stop();
}

}
