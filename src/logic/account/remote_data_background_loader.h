#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// Reloads the remote save, which may have changed while the player was away. In the menus, this happens behind the loading screen, with a retry
/// pop-up after each failure.
namespace RemoteDataBackgroundLoader {
/// false while the store or a video is open: when the player returns, his save is reloaded in the background.
inline bool IsActive = true;
inline void SetLoaderActive(bool isActive) { IsActive = isActive; }

/// Called once, at the end of the start. From then on, reloads when the player returns after a while, and when the service has refused a save because
/// he has played on another device.
void Start();
/// Calls `tell` immediately, or after the running reload. For rewards of the store or a video: given before the reload has ended, they could force
/// the player to choose between two saves. A reload in the background delays `tell` by at most 5 s.
void OnceRead(std::function<void()> tell);
/// True while a reload is still running in the background: after a match, the menu must then load the save first.
bool IsOwedByMatch();
Tech::Routine DoForcedBackgroundLoadOnReturn(bool hideLoaderOnComplete);
/// Called when the account deletion can't be cancelled any more. Asks the service first, because it may have been cancelled on another device.
void RunBackgroundLoaderDelete();

/// Set by the view module.
inline std::function<bool()> IsDownloading;
inline std::function<Tech::Routine()> StartTutorial;
}

}
