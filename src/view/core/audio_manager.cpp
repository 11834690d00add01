/*
 * Loads sounds by key and plays them on audio sources that belong to a scope. A request passes
 * from `loadAndPlay` through the arrival of the clip to `start`, which creates an `Audio` and
 * plays it. When a sound that isn't looped ends, `Update` deletes its `Audio`; this clears the
 * clip, and the next sound in that scope can reuse the source. The player's sound setting is
 * checked both before loading and before playing.
 */
#include "view/core/audio_manager.h"
#include "engine/core/app.h"
#include "engine/core/text.h"
#include "logic/core/globals.h"
#include "logic/data/base_local_save_data.h"
#include "logic/data/models/settings_data_model.h"
#include "logic/sections/section.h"
#include "logic/sections/wendrock_section_controller.h"

namespace View {

using Engine::Ref;
using Engine::Sound;
using Tech::Log::Info;

static bool isOn() {
    const auto& save = Logic::Globals::LocalPlayerData;
    // Without a save, sounds count as off.
    return save && save->GetDataModel<Logic::SettingsDataModel>()->PlayingSounds;
}

// ---- a sound

/// Returns an audio source of the scope that has no clip, because its sound was deleted. If there is none, creates an audio source.
static Engine::Handle<Engine::AudioSource> freeSource(Tech::Scope& scope) {
    for (const auto& object : scope.GetSceneObjects()) {
        // The scope's list can still contain destroyed objects, so existence is checked before the
        // component is fetched.
        const auto source = object.Exists() ? object.Get<Engine::AudioSource>() : Engine::Handle<Engine::AudioSource>();
        if (source && !source->Clip()) return source;
    }
    return scope.NewSceneObject("AudioSource").Add<Engine::AudioSource>();
}

Audio::Audio(Ref<Sound> clip, Tech::Scope& scope, float startDelay, bool loop) : Service("Audio"), _scope(scope), _startDelay(startDelay) {
    Source = freeSource(scope);
    // A reused source keeps the values of its previous sound, such as a speed set by
    // `PlayInSection`, so they are reset.
    Source->SetVolume(1);
    Source->SetSpeed(1);
    Source->SetClip(std::move(clip));
    Source->SetLoop(loop);
    On(Deleted, [this] {
        if (!Source) return;
        Source->Stop();
        Source->SetClip({}); // allows `freeSource` to reuse the audio source
        Source = {};
    });
}

void Audio::Start() {
    Service::Start();
    _scope->AddDependant(shared_from_this());
}

void Audio::Play() {
    if (Source->IsPlaying()) Tech::Log::Warning("Audio is already playing");
    // The delay applies only until the sound has first begun. With 0.5, the first call waits half
    // a second, and a call after that start plays at once.
    if (_hasStartedPlaying || _startDelay <= 0) return begin();
    const auto timer = NewTimerInSeconds(_startDelay);
    On(timer->Elapsed, &Audio::begin);
}

void Audio::begin() {
    // `exchange` clears the flag, so a `Stop` during the delay cancels one start and a later
    // `Play` works again. `Source` is empty if the sound was deleted while the timer ran.
    if (std::exchange(_stopCalledDuringDelay, false) || !Source) return;
    Source->Play();
    _hasStartedPlaying = true;
}

void Audio::Stop() {
    if (!Source) return;
    if (!Source->IsPlaying()) Tech::Log::Warning("Audio is not playing.");
    if (!_hasStartedPlaying) _stopCalledDuringDelay = true;
    Source->Stop();
}

void Audio::Update() {
    Service::Update();
    // A sound still in its delay isn't playing either, hence the first condition. Looped sounds
    // are kept, so the background music can be stopped and played again.
    if (_hasStartedPlaying && Source && !Source->Loop() && !Source->IsPlaying()) Delete();
}

void Audio::Pause() {
    Service::Pause();
    if (Source) Source->Pause();
}

void Audio::Resume() {
    Service::Resume();
    if (Source) Source->Resume();
}

// ---- the manager

AudioManager::AudioManager(Ref<Tech::IAssetManager> assetManager) : Scope(std::move(assetManager), "AudioManagerScope") {}

void AudioManager::Start() {
    Scope::Start();
    // Loads directly, not through `LoadAudioClipAsync`, so the music is ready even if sounds are
    // off now and switched on later.
    const auto clip = AssetManager->LoadAsync<Sound>(AudioKey::ambient_large);
    On(clip->Arrived, [this](const Ref<Sound>& sound) {
        if (sound) _backgroundMenuAudio = Tech::New<Audio>(sound, *this, 0.f, true);
    });
}

void AudioManager::PlayBackgroundMusic(bool doPlay) {
    Info("AudioManager.PlayBackgroundMusic => " + Engine::ToText(doPlay));
    if (!_backgroundMenuAudio || _backgroundMenuAudio->IsDeleted()) return; // not loaded yet, or the app is ending
    const bool isPlaying = _backgroundMenuAudio->Source->IsPlaying();
    // The setting only prevents starting; music that is already playing can be stopped whatever
    // the setting is.
    if (doPlay && isOn() && !isPlaying) _backgroundMenuAudio->Play();
    if (!doPlay && isPlaying) _backgroundMenuAudio->Stop();
}

SoundFuture AudioManager::LoadAudioClipAsync(AudioKey key) {
    // Callers must check for null, which means that sounds are off and nothing is loading.
    return isOn() ? AssetManager->LoadAsync<Sound>(key) : nullptr;
}
AudioFuture AudioManager::PlayOneShotAudioAsync(AudioKey key, Tech::Scope& scope, float delayTime) {
    return loadAndPlay(key, scope, delayTime, false);
}
AudioFuture AudioManager::PlayLoopedAudioAsync(AudioKey key, Tech::Scope& scope, float delayTime) { return loadAndPlay(key, scope, delayTime, true); }
Ref<Audio> AudioManager::PlayOneShotAudio(const Ref<Sound>& clip, Tech::Scope& scope, float delayTime) {
    return start(clip, scope, delayTime, false);
}
Ref<Audio> AudioManager::PlayLoopedAudio(const Ref<Sound>& clip, Tech::Scope& scope, float delayTime) { return start(clip, scope, delayTime, true); }

static std::string functionInLog(bool loop) { return loop ? "PlayLoopedAudio" : "PlayOneShotAudio"; }

AudioFuture AudioManager::loadAndPlay(AudioKey key, Tech::Scope& scope, float delayTime, bool loop) {
    Info("AudioManager." + functionInLog(loop) + "Async => " + Engine::NameOf(key));
    const auto clip = LoadAudioClipAsync(key);
    if (!clip) return {};
    const auto future = scope.NewFuture<Ref<Audio>>("Future: " + functionInLog(loop) + "Async");
    // The scope may end while the clip loads. The link detects this, whereas a captured reference
    // would dangle.
    const Tech::Link<Tech::Scope> where(scope);
    On(clip->Arrived, [=](const Ref<Sound>& sound) {
        // The future delivers null if the clip failed to load or if `start` finds that sounds have
        // been switched off meanwhile.
        if (where.Exists()) future->SetValue(sound ? start(sound, *where, delayTime, loop) : nullptr);
    });
    return future;
}

Ref<Audio> AudioManager::start(const Ref<Sound>& clip, Tech::Scope& scope, float delayTime, bool loop) {
    // `clip` must not be null, because its name is read before any check.
    Info("AudioManager." + functionInLog(loop) + " => " + clip->Name);
    if (!isOn()) return {};
    const auto audio = Tech::New<Audio>(clip, scope, delayTime, loop);
    audio->Play();
    return audio;
}

Ref<Tech::Scope> AudioManager::SectionScope() {
    const auto& controller = Logic::Globals::SectionController;
    // Gives null if there is no controller, the current section is not a `Logic::Section`, or its
    // view is not a scope.
    const auto section = controller ? std::dynamic_pointer_cast<Logic::Section>(controller->CurrentSection) : nullptr;
    return section ? std::dynamic_pointer_cast<Tech::Scope>(section->View) : nullptr;
}

void AudioManager::PlayInSection(AudioKey key, float delayTime, float speed) {
    const auto scope = SectionScope();
    const auto& manager = GameGlobals::AudioManager;
    if (!scope || !manager) return;
    Engine::App::Guard([&] { // if the sound fails to play, the caller must continue
        const auto sound = manager->PlayOneShotAudioAsync(key, *scope, delayTime);
        // A new `Audio` already has speed 1, so only other values need a handler. It runs after
        // `start` has called `Play`.
        if (sound && speed != 1)
            manager->On(sound->Arrived, [speed](const Ref<Audio>& audio) {
                if (audio) audio->Source->SetSpeed(speed);
            });
    });
}

}
