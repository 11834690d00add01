#pragma once
#include "engine/media/sound.h"

/// Audio output. Without a device, all functions work, but nothing is heard.
namespace Engine::Speaker {

/// Opens the audio device; false if there is none, or after `OpenForRecord`. Called by the host for runs with a window.
bool Open();
void Close();

/// Records sounds instead of playing them. After `OpenForRecord`, `Record` appends the next seconds of the mix to `to`.
void OpenForRecord();
void Record(float seconds, std::vector<std::int16_t>& to);
constexpr int Rate = 44100;

/// A sound being played. Stopping, pausing and resuming fade the sound within 50 ms, to avoid clicks.
struct Voice;
Ref<Voice> Play(Ref<Sound> sound, float volume, bool loops);
void Stop(const Ref<Voice>& voice);
void SetVolume(const Ref<Voice>& voice, float volume);
/// 1: as recorded. Higher speeds also raise the pitch.
void SetSpeed(const Ref<Voice>& voice, float speed);
void SetPaused(const Ref<Voice>& voice, bool paused);

/// Names of the last clips played, oldest first, for tests.
const std::vector<std::string>& Played();
void ForgetPlayed();

}
