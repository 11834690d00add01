#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// Reads the remote save again, since it may have changed while the player was away. In the menus the loading screen covers everything meanwhile,
/// and the player is asked to try again until it succeeds.
namespace RemoteDataBackgroundLoader {
/// Off while the store or a video has the player: when he comes back from there, his save is read unseen.
inline bool IsActive = true;
inline void SetLoaderActive(bool isActive) { IsActive = isActive; }

/// Once, at the end of the start: from here on it reloads by itself whenever the player comes back after a while, and when a save wasn't taken
/// because he has played elsewhere.
void Start();
/// For what the store or a video tells on his return: given before his save was read again, it would make him choose between the two. `tell` runs at
/// once, or when that is read; without an answer after 5 seconds, since it is his, and the device keeps it.
void OnceRead(std::function<void()> tell);
/// What the player may have done elsewhere couldn't be read by the end of his match.
bool IsOwedByMatch();
Tech::Routine DoForcedBackgroundLoadOnReturn(bool hideLoaderOnComplete);
/// The time to take the deletion of the account back is over. The service has the last word: it may have been taken back on another device.
void RunBackgroundLoaderDelete();

/// The view side fills these in.
inline std::function<bool()> IsDownloading;
inline std::function<Tech::Routine()> StartTutorial;
}

}
