#pragma once
#include "engine/media/speaker.h"
#include "engine/scene/component.h"

namespace Engine {

/// Plays one clip. The sound stops if the object is hidden or destroyed. `IsPlaying` is based on frame time, so it doesn't depend on an audio device.
class AudioSource final : public Component {
public:
    const Ref<Sound>& Clip() const { return _clip; }
    void SetClip(Ref<Sound> clip) { _clip = std::move(clip); }
    float Volume() const { return _volume; }
    void SetVolume(float volume);
    float Speed() const { return _speed; }
    void SetSpeed(float speed);
    bool Loop() const { return _loops; }
    void SetLoop(bool loops) { _loops = loops; }

    /// Plays from the beginning.
    void Play();
    void Stop();
    void Pause();
    void Resume();
    /// True from `Play` until the sound has ended or was stopped, including while it is paused.
    bool IsPlaying() const { return _isPlaying; }

private:
    void OnFrame(float seconds) override;
    void OnHide() override { Stop(); }

    Field<Ref<Sound>> _clip{this, "Clip", Optional};
    Field<float> _volume{this, "Volume", 1.f};
    Field<bool> _loops{this, "Loop", false};
    Ref<Speaker::Voice> _voice;
    bool _isPlaying = false, _isPaused = false;
    float _elapsed = 0, _speed = 1;
};

}
