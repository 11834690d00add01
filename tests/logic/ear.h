#pragma once
#include "engine/core/event.h"

/// Subscribes a test to events, until the end of the block in which it is declared.
struct Ear : Engine::Listener {
    using Engine::Listener::On;
};
