#pragma once
#include "engine/media/audio_source.h"
#include "generated/assets/asset_keys.h"
#include "view/core/wendrock_scope.h"

namespace View {

using AudioKey = Generated::_Assets::Audio;

/// A sound that belongs to a scope. A sound that isn't looped is deleted when it has ended. A looped sound plays until it is stopped or its scope is
/// deleted.
class Audio final : public Tech::Service {
public:
    Audio(Engine::Ref<Engine::Sound> clip, Tech::Scope& scope, float startDelay, bool loop);

    void Play();
    /// If called during the start delay, the sound doesn't start.
    void Stop();
    void UpdateVolume(float volume) {
        if (Source) Source->SetVolume(volume);
    }

    void Update() override;
    void Pause() override;
    void Resume() override;

    /// Empty after the sound was deleted.
    Engine::Handle<Engine::AudioSource> Source;

protected:
    void Start() override;

private:
    void begin();

    Tech::Link<Tech::Scope> _scope;
    float _startDelay;
    bool _hasStartedPlaying = false, _stopCalledDuringDelay = false;
};

using SoundFuture = Engine::Ref<Tech::Future<Engine::Ref<Engine::Sound>>>;
using AudioFuture = Engine::Ref<Tech::Future<Engine::Ref<Audio>>>;

/// Plays all sounds. If sounds are switched off, or `LocalPlayerData` doesn't exist yet, the functions that load or play a sound return null.
class AudioManager final : public Tech::Scope {
public:
    explicit AudioManager(Engine::Ref<Tech::IAssetManager> assetManager);

    /// Starts or stops the background sound of the menus.
    void PlayBackgroundMusic(bool doPlay);
    /// The background sound of the menus. Null until its clip has loaded.
    const Engine::Ref<Audio>& BackgroundMusic() const { return _backgroundMenuAudio; }

    /// Loads a clip in advance, so that it can later be played without delay.
    SoundFuture LoadAudioClipAsync(AudioKey key);
    AudioFuture PlayOneShotAudioAsync(AudioKey key, Tech::Scope& scope, float delayTime = 0);
    AudioFuture PlayLoopedAudioAsync(AudioKey key, Tech::Scope& scope, float delayTime = 0);
    Engine::Ref<Audio> PlayOneShotAudio(const Engine::Ref<Engine::Sound>& clip, Tech::Scope& scope, float delayTime = 0);
    Engine::Ref<Audio> PlayLoopedAudio(const Engine::Ref<Engine::Sound>& clip, Tech::Scope& scope, float delayTime = 0);

    /// Plays a sound that belongs to the current section. Does nothing if there is no section. `speed` 2: twice as fast, and an octave higher.
    static void PlayInSection(AudioKey key, float delayTime = 0, float speed = 1);
    /// The scope of the current section, or null.
    static Engine::Ref<Tech::Scope> SectionScope();

protected:
    void Start() override;

private:
    AudioFuture loadAndPlay(AudioKey key, Tech::Scope& scope, float delayTime, bool loop);
    static Engine::Ref<Audio> start(const Engine::Ref<Engine::Sound>& clip, Tech::Scope& scope, float delayTime, bool loop);

    Engine::Ref<Audio> _backgroundMenuAudio;
};

}
