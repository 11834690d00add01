/*
 * Drives an animator through a small controller of three states and checks which state it is in
 * and at what time. A trigger starts a change, a number chooses between states with the same
 * trigger, and a state that has run out passes to its `Next`. Triggers and numbers take effect in
 * `App::Step`.
 */
#include "engine/core/app.h"
#include "engine/scene/scenes.h"
#include "engine/world/animator.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

TEST(Animators, AnAnimatorChangesItsStateByTriggersAndNumbers) {
    const auto object = Scenes::Create("Figure");
    const auto animator = object.Add<Animator>();
    const auto controller = std::make_shared<AnimatorController>();
    const auto state = [&](const char* name, float seconds, const char* trigger, const char* number, int is, const char* next) {
        auto one = std::make_shared<AnimatorController::State>();
        one->Name = std::string(name);
        one->Seconds = seconds;
        one->Trigger = std::string(trigger);
        one->Number = std::string(number);
        one->Is = is;
        one->Next = std::string(next);
        // `States` is read as a whole, extended and assigned back.
        auto all = controller->States.Get();
        all.push_back(one);
        controller->States = all;
    };
    state("Idle", 1, "", "", 0, "Idle");
    state("Drive", 0.8f, "Swing", "SwingID", 101, "Idle");
    state("Pull", 0.8f, "Swing", "SwingID", 103, "Idle");
    animator->SetController(controller);
    // `Drive` and `Pull` share the trigger `Swing`, so the number decides: 103 selects `Pull`.
    animator->Set("SwingID", 103);
    animator->SetTrigger("Swing");
    App::Step(0.1f);
    EXPECT_EQ(animator->Current(), "Pull");
    EXPECT_FALSE(animator->IsSet("Swing")) << "an animator's trigger is still set after it has changed the state";
    // Together with the step above this makes 0.9 seconds, more than the 0.8 of `Pull`.
    for (int i = 0; i < 8; ++i) App::Step(0.1f);
    EXPECT_EQ(animator->Current(), "Idle");
    animator->SetTrigger("Swing");
    animator->ResetTrigger("Swing");
    App::Step(0.1f);
    EXPECT_EQ(animator->Current(), "Idle");
    // The last argument is a fraction of the state's length: 0.5 of 0.8 seconds is 0.4.
    animator->Play("Drive", 0, 0.5f);
    EXPECT_FLOAT_EQ(animator->Time(), 0.4f);
    animator->Speed = 0;
    App::Step(5);
    EXPECT_FLOAT_EQ(animator->Time(), 0.4f);
    Scenes::Clear();
}

}
