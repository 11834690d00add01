#include "engine/core/console.h"
#include <gtest/gtest.h>

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    Engine::Console::ShowFrom({}); // errors are what many tests are about
    return RUN_ALL_TESTS();
}
