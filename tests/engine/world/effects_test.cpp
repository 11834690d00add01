/*
 * Plays a fireworks effect with three bursts and checks when and where its particles appear.
 * `middle` reduces the drawn shape to one point, so that a burst can be compared with its expected
 * place. The steps follow one timeline, so changing the length of one run shifts the checks after
 * it.
 */
#include "engine/core/app.h"
#include "engine/core/dice.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"
#include "engine/world/effects.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

/// Returns the average position of all drawn particles, or nothing if there are none.
std::optional<Vector3> middle(const Particles& particles) {
    const auto shape = particles.Draw().Shape;
    if (!shape) return {};
    Vector3 sum;
    for (const auto& vertex : shape->Vertices) sum += vertex.Position;
    return sum / static_cast<float>(shape->Vertices.size());
}

TEST(EffectsTest, FireworksBurstOnTimeAtTheCurrentPositionOfTheirObject) {
    // The first three numbers of a burst are its position relative to the object, the last is its
    // time in seconds. The bursts come at 0, 1 and 2, and each particle lives for 0.5.
    const auto object = Scenes::Create(Template::Read("Fireworks\n  Particles\n    Round = yes\n    Life = 0.5\n    Speed = 1\n    Gravity = 0\n"
                                                      "    Bursts =\n      - 0 10 0 0\n      - 0 20 0 1\n      - 0 30 0 2\n",
                                                      "test"));
    const auto particles = object.Get<Particles>();
    const auto run = [](float seconds) {
        for (int i = 0; i < static_cast<int>(seconds * 50); ++i) App::Step(0.02f);
    };
    // Draws the number that follows the seed, then seeds again. If the effect used the same dice,
    // the next draw would differ.
    Dice::Seed(7);
    const float next = Dice::Range(0.f, 1.f);
    Dice::Seed(7);
    particles->Play();
    run(0.1f);
    EXPECT_EQ(Dice::Range(0.f, 1.f), next) << "a particle effect has changed the sequence of the game's random numbers";
    ASSERT_TRUE(middle(*particles));
    EXPECT_NEAR(middle(*particles)->Y, 10, 0.5f);
    // Now at 0.9 seconds: the first burst is gone and the second is still to come.
    run(0.8f);
    EXPECT_FALSE(middle(*particles));
    // Moved between two bursts. The second one, at 1 second, must start from the new position.
    object.SetPosition({100, 0, 0});
    run(0.2f);
    ASSERT_TRUE(middle(*particles));
    EXPECT_LT((*middle(*particles) - Vector3{100, 20, 0}).Length(), 0.5f);
    particles->Stop();
    run(0.1f);
    EXPECT_TRUE(middle(*particles)) << "`Stop` removed particles that were still flying";
    run(2);
    EXPECT_FALSE(middle(*particles));
    particles->Play();
    // Hiding the object ends the effect, and showing it again doesn't restart it.
    object.SetActive(false);
    object.SetActive(true);
    run(0.1f);
    EXPECT_FALSE(middle(*particles));
    Scenes::Clear();
    App::Reset();
}

}
