#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// Reads the remote save again, since it may have changed while the player was away. Meanwhile the loading screen covers everything, and the
/// player is asked to try again until it succeeds.
namespace RemoteDataBackgroundLoader {
Tech::Routine DoForcedBackgroundLoadOnReturn(bool hideLoaderOnComplete);
}

}
