#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// Reads the remote save again, since it may have changed while the player was away. Meanwhile the loading screen covers everything, and the
/// player is asked to try again until it succeeds.
namespace RemoteDataBackgroundLoader {
/// Off while the store has the player: coming back from there is no return from elsewhere.
inline bool IsActive = true;
inline void SetLoaderActive(bool isActive) { IsActive = isActive; }

Tech::Routine DoForcedBackgroundLoadOnReturn(bool hideLoaderOnComplete);
}

}
