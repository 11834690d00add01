#pragma once
#include "tech/flow/flow.h"

namespace View {

/// Animates a number that changes to a new value. Calls `show` in each frame with the progress, from 0 to 1. A new touch ends the animation.
Tech::Routine CountUp(float seconds, std::function<void(float share)> show);

}
