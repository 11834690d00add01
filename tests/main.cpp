#include "engine/core/console.h"
#include <cstdlib>
#include <gtest/gtest.h>

/// Else each program keeps up to 256 MB that it has freed, and eight of them run side by side.
extern "C" const char* __asan_default_options() { return "quarantine_size_mb=32"; }

int main(int argc, char** argv) {
    setenv("no_proxy", "*", 1); // all servers are on this machine, some under names that only the tests know
    testing::InitGoogleTest(&argc, argv);
    Engine::Console::ShowFrom({}); // errors are what many tests are about
    return RUN_ALL_TESTS();
}
