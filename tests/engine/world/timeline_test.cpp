/*
 * Plays a timeline built from a text template, with a listener that joins the signals it hears to
 * one string, so that this string also shows their order.
 */
#include "engine/core/app.h"
#include "engine/scene/scenes.h"
#include "engine/world/timeline.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

TEST(Timelines, ATimelineMovesObjectsAndSendsItsSignalsInOrder) {
    const auto object = Scenes::Create(
        Template::Read("Intro\n  Timeline\n    Seconds = 2\n    Moves =\n      -\n        Object = Walker\n        To = 2\n        End = 0 0 4\n"
                       "    Signals =\n      -\n        At = 0.5\n        Text = one\n      -\n        At = 1.5\n        Text = two\n  + Walker\n",
                       "test"));
    struct Listener : Engine::Listener {
        std::string Heard;
        void Listen(Timeline& line) {
            On(line.Signal, [this](const std::string& text) { Heard += text; });
            On(line.Ended, [this] { Heard += "."; });
        }
    } listener;
    const auto line = object.Get<Timeline>();
    listener.Listen(*line);
    line->Play();
    // Halfway through the two seconds, only the signal at 0.5 is due, and `Walker` has covered 2
    // of its 4 units.
    App::Step(1);
    EXPECT_EQ(listener.Heard, "one");
    EXPECT_FLOAT_EQ(object.Child("Walker").LocalPosition().Z, 2);
    // Steps well past the end, which must be reported once and after the last signal.
    App::Step(3);
    EXPECT_EQ(listener.Heard, "onetwo.");
    Scenes::Clear();
}

}
