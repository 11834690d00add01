#pragma once
#include "tech/flow/flow.h"
#include <gtest/gtest.h>

/// Runs frames, and deletes all flow objects after each test.
struct FlowTest : testing::Test {
    ~FlowTest() override {
        Tech::Transient::EndAll();
        EXPECT_EQ(Tech::Transient::Count(), 0u);
    }
    static void step(float seconds = 0.03125f, int frames = 1) {
        for (int i = 0; i < frames; ++i) Tech::Service::UpdateAll(seconds);
    }
};
