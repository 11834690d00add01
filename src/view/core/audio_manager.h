#pragma once
#include "engine/media/audio_source.h"
#include "generated/assets/asset_keys.h"
#include "view/core/wendrock_scope.h"

namespace View {

using AudioKey = Generated::_Assets::Audio;

/// One sound that plays in a scope. A single one ends itself when it was heard; a loop goes on until its scope ends.
class Audio final : public Tech::Service {
public:
    Audio(Engine::Ref<Engine::Sound> clip, Tech::Scope& scope, float startDelay, bool loop);

    void Play();
    /// Before its delay has passed, it never begins.
    void Stop();
    void UpdateVolume(float volume) {
        if (Source) Source->SetVolume(volume);
    }

    void Update() override;
    void Pause() override;
    void Resume() override;

    /// None once the sound has ended.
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

/// Every sound of the game. Nothing plays while the player has switched sounds off: each operation then gives none.
class AudioManager final : public Tech::Scope {
public:
    explicit AudioManager(Engine::Ref<Tech::IAssetManager> assetManager);

    /// The sound behind the menus.
    void PlayBackgroundMusic(bool doPlay);
    /// None until its clip has loaded.
    const Engine::Ref<Audio>& BackgroundMusic() const { return _backgroundMenuAudio; }

    /// For a sound that is needed at once later on.
    SoundFuture LoadAudioClipAsync(AudioKey key);
    AudioFuture PlayOneShotAudioAsync(AudioKey key, Tech::Scope& scope, float delayTime = 0);
    AudioFuture PlayLoopedAudioAsync(AudioKey key, Tech::Scope& scope, float delayTime = 0);
    Engine::Ref<Audio> PlayOneShotAudio(const Engine::Ref<Engine::Sound>& clip, Tech::Scope& scope, float delayTime = 0);
    Engine::Ref<Audio> PlayLoopedAudio(const Engine::Ref<Engine::Sound>& clip, Tech::Scope& scope, float delayTime = 0);

    /// In the scope of the section that the player is in; nothing where there is none. Twice as fast is an octave higher.
    static void PlayInSection(AudioKey key, float delayTime = 0, float speed = 1);
    /// The scope of the section that the player is in.
    static Engine::Ref<Tech::Scope> SectionScope();

protected:
    void Start() override;

private:
    using Play = Engine::Ref<Audio> (AudioManager::*)(const Engine::Ref<Engine::Sound>&, Tech::Scope&, float);
    AudioFuture loadAndPlay(AudioKey key, Tech::Scope& scope, float delayTime, const char* name, Play play);
    Engine::Ref<Audio> start(const Engine::Ref<Engine::Sound>& clip, Tech::Scope& scope, float delayTime, bool loop, const char* name);

    Engine::Ref<Audio> _backgroundMenuAudio;
};

}
