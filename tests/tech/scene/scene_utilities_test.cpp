/*
 * Tests small helpers around the engine: a proxy that passes on frame, pause and focus events, a
 * function that sets the layer of a whole branch, and a guard that changes a GUI colour for the
 * length of a block. The fixture sets a fixed time and clears scenes and application state after
 * each test, since both are shared by all tests.
 */
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "tech/scene/colours.h"
#include "tech/scene/engine_message_proxy.h"
#include "tech/scene/gui_colour.h"
#include "tests/tech/flow/flow_fixture.h"

using namespace Tech;

namespace {

struct SceneUtilities : FlowTest {
    SceneUtilities() { Engine::Clock::Set(Engine::DateTime(2027, 1, 1)); }
    // Runs before the destructor of FlowTest, so the scenes are cleared before the remaining flow
    // objects are deleted.
    ~SceneUtilities() override {
        Engine::Scenes::Clear();
        Engine::App::Reset();
    }
};

TEST_F(SceneUtilities, TheMessageProxyForwardsEachEngineEventOnce) {
    struct Ear : Engine::Listener {
        using Listener::On;
        std::string Heard;
    } ear;
    const auto relay = EngineMessageProxy::Create();
    ear.On(relay->Updated, [&] { ear.Heard += "u"; });
    ear.On(relay->LateUpdated, [&] { ear.Heard += "l"; });
    ear.On(relay->OnPause, [&](bool on) { ear.Heard += on ? "P" : "p"; });
    ear.On(relay->OnFocus, [&](bool on) { ear.Heard += on ? "F" : "f"; });
    Engine::App::Step(0.1f);
    Engine::App::Pause(true);
    Engine::App::Step(0.1f); // raises no events while the app is paused
    Engine::App::Pause(false);
    Engine::App::Focus(true);
    Engine::App::Step(0.1f);
    // The first frame gives ul, pausing P, the paused frame nothing, resuming p, focus F and the
    // last frame ul again.
    EXPECT_EQ(ear.Heard, "ulPpFul");
    // A deleted proxy must pass on nothing more, so the text stays the same after another frame.
    relay->Delete();
    Engine::App::Step(0.1f);
    EXPECT_EQ(ear.Heard, "ulPpFul");
}

TEST_F(SceneUtilities, SetLayerRecursivelyChangesAllDescendants) {
    const auto top = Engine::Scenes::Create("A"), middle = Engine::Scenes::Create("B", top), low = Engine::Scenes::Create("C", middle);
    // Starts in the middle of the chain A, B, C: the child C changes too, but the parent A keeps
    // layer 0.
    SceneObjectUtility::SetLayerRecursively(middle, 15);
    EXPECT_EQ(top.Layer(), 0);
    EXPECT_EQ(middle.Layer(), 15);
    EXPECT_EQ(low.Layer(), 15);
}

TEST_F(SceneUtilities, GuiColourRestoresThePreviousColour) {
    const auto now = [] { return Engine::DebugGui::Colour(Engine::DebugGui::ColourKind::Content); };
    const auto before = now();
    {
        // The guard sets the colour when it is created and restores the earlier one when it ends.
        // Guards must end in reverse order, which the nested blocks ensure; otherwise an inner
        // guard would bring back an outdated colour.
        const GUIColour outer(Colours::ForestGreen, GUIColour::GUIColourType::ContentColor);
        {
            const GUIColour inner(Colours::Gold, GUIColour::GUIColourType::ContentColor);
            EXPECT_EQ(now(), Colours::Gold);
        }
        EXPECT_EQ(now(), (Engine::Colour{0.133f, 0.545f, 0.133f}));
        // With a kind outside the known values there is no colour to save, so the cached colour is
        // white.
        const GUIColour unknown(Colours::Gold, static_cast<GUIColour::GUIColourType>(9));
        EXPECT_EQ(unknown.CachedColour, (Engine::Colour{1, 1, 1, 1}));
    }
    EXPECT_EQ(now(), before);
}

}
