#pragma once
#include "engine/media/sound.h"

/// What is heard. Without a device everything goes on in silence.
namespace Engine::Speaker {

/// The host opens one for runs that somebody hears; false when there is none.
bool Open();
void Close();

/// Instead of a device: what is played waits until `Record` asks for the next seconds of it, so that a run's sound can be measured.
void OpenForRecord();
void Record(float seconds, std::vector<std::int16_t>& to);
constexpr int Rate = 44100;

/// One sound under way. It takes 50 ms to fall silent or to come back, since a cut clicks.
struct Voice;
Ref<Voice> Play(Ref<Sound> sound, float volume, bool loops);
void Stop(const Ref<Voice>& voice);
void SetVolume(const Ref<Voice>& voice, float volume);
/// 1 is as recorded; a faster one is also higher.
void SetSpeed(const Ref<Voice>& voice, float speed);
void SetPaused(const Ref<Voice>& voice, bool paused);

/// Names of the clips that were played, oldest first: for tests.
const std::vector<std::string>& Played();
void ForgetPlayed();

}
