#pragma once

namespace Logic {

enum class FrontEndScreenType : int;

/// The bags that an event's best score has earned.
namespace LimitedAttemptPrize {
/// All of them at once: the contents are the player's, and the bags' screen shows them next, then goes on to `next`.
void Give(FrontEndScreenType next);
}

}
