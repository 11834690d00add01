#pragma once
#include "view/core/audio_manager.h"

namespace View {

/// Plays a sound, with `PlayOnEnabled` when its object appears. The sound can be delayed, repeated, or limited to a given time.
class SoundEffectAnimation final : public Engine::Component {
public:
    void BeginAnimation();
    void PlayAnimation();
    void PlayAnimation(int numberOfSounds, float delayBetweenSounds);
    void StopAnimation();
    /// Ends all sounds that this component has started.
    void ResetAnimation();

private:
    void OnShow() override;
    void OnHide() override;
    void OnFrame(float seconds) override;
    void start();
    void playOnce();

    Engine::Field<AudioKey> _sound{this, "audioOnClick", AudioKey::ui_generic_button_01};
    Engine::Field<bool> _loops{this, "Loop", false}, _playsOnEnabled{this, "PlayOnEnabled", false}, _hasDelay{this, "DoDelay", false};
    Engine::Field<bool> _stopsOnDisable{this, "StopAudioOnDisable", false};
    Engine::Field<float> _forcedDuration{this, "ForcedAudioDuration", 0.f}, _delay{this, "DelayDuration", 0.f};
    Engine::Field<float> _volume{this, "VolumeChange", 1.f};
    Engine::Field<int> _numberOfPlays{this, "NumberOfPlays", 0};
    Engine::Field<float> _delayBetweenPlays{this, "DelayBetweenPlays", 0.f};

    bool _isInDelay = false, _isPlaying = false;
    float _delayTimer = 0, _audioTimer = 0, _nextPlay = 0;
    int _plays = 0;
    std::vector<Tech::Link<Audio>> _started;
};

}
