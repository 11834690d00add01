#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// Reads the remote save again, since it may have changed while the player was away. Meanwhile the loading screen covers everything, and the
/// player is asked to try again until it succeeds.
namespace RemoteDataBackgroundLoader {
/// Off while the store or a video has the player: coming back from there is no return from elsewhere.
inline bool IsActive = true;
inline void SetLoaderActive(bool isActive) { IsActive = isActive; }

/// Once, at the end of the start: from here on it reloads by itself whenever the player comes back to the menus after a while.
void Start();
/// The player was away for long during a match, and what he may have done elsewhere couldn't be read by its end.
bool IsOwedByMatch();
Tech::Routine DoForcedBackgroundLoadOnReturn(bool hideLoaderOnComplete);
/// The time to take the deletion of the account back is over. The service has the last word: it may have been taken back on another device.
void RunBackgroundLoaderDelete();

/// The view side fills these in.
inline std::function<bool()> IsDownloading;
inline std::function<Tech::Routine()> StartTutorial;
}

}
