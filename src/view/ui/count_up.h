#pragma once
#include "tech/flow/flow.h"

namespace View {

/// Numbers that run to a new value: each frame `show` gets how far they are, and 1 at the end. A finger that comes down brings them there.
Tech::Routine CountUp(float seconds, std::function<void(float share)> show);

}
