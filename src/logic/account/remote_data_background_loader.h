#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// Reloads the remote save, which may have changed while the player was away. In the menus, the loading screen is shown meanwhile, and a pop-up with
/// a retry button after each failure.
namespace RemoteDataBackgroundLoader {
/// False while the store or a video is open. When the player returns from the store or the video, his save is reloaded only in the background.
inline bool IsActive = true;
inline void SetLoaderActive(bool isActive) { IsActive = isActive; }

/// Called once, at the end of the app's start. From then on, the save is reloaded when the player returns after more than
/// `BackgroundTimeInSecondsBeforeLoad`, and when the service has rejected a save because he has played on another device.
void Start();
/// Calls `tell` immediately or, if a reload is running, after the reload. Use this to give rewards of the store or a video: a reward that is given
/// during a reload could force the player to choose between two saves. A reload in the background delays `tell` by at most 5 s.
void OnceRead(std::function<void()> tell);
/// True while a reload is running in the background. If this is true when the menu opens after a match, the menu must load the save first.
bool IsReloadingInBackground();
/// Reloads the save with the loading screen. `hideLoaderOnComplete`: false if the caller hides the loading screen itself.
Tech::Routine DoForcedBackgroundLoadOnReturn(bool hideLoaderOnComplete);
/// Called when the account deletion can no longer be cancelled on this device. Asks the service whether the player has cancelled it on another
/// device. If not, deletes the account's data on this device.
void RunBackgroundLoaderDelete();

/// The view module sets these two functions. `IsDownloading` returns true while content is downloaded.
inline std::function<bool()> IsDownloading;
inline std::function<Tech::Routine()> StartTutorial;
}

}
