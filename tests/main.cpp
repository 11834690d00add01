#include "engine/core/console.h"
#include <cstdlib>
#include <gtest/gtest.h>

/// The address sanitizer keeps freed memory, by default up to 256 MB. This is too much, because several test programs run at the same time.
extern "C" const char* __asan_default_options() { return "quarantine_size_mb=32"; }

int main(int argc, char** argv) {
    setenv("no_proxy", "*", 1); // all servers run on this machine, and a proxy wouldn't know the names of some
    testing::InitGoogleTest(&argc, argv);
    Engine::Console::ShowFrom({}); // don't print errors, because many tests cause them on purpose
    return RUN_ALL_TESTS();
}
