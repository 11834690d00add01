#pragma once
#include "engine/media/speaker.h"
#include "engine/scene/component.h"

namespace Engine {

/// Plays one clip. Silent until told to; what it plays ends with its object, and by frame time, so it is the same without a device.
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

    /// From the start.
    void Play();
    void Stop();
    void Pause();
    void Resume();
    /// True from `Play` until a single sound has ended; also while paused.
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
