#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/device.h"
#include "engine/render/live_picture.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"
#include "engine/ui/image.h"
#include "tests/blank_painter.h"
#include "view/ui/welcomes.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

/// Counts the live camera images (`LivePicture`) that are drawn in a frame, and keeps the last one.
struct Watcher : BlankPainter {
    void Begin(Vector2) override { Seen = 0; }
    void Add(const UiDraw& ui) override {
        if (const auto live = std::dynamic_pointer_cast<const LivePicture>(ui.Picture)) {
            Last = live;
            ++Seen;
        }
    }
    int Seen = 0;
    Ref<const LivePicture> Last;
};

/// Tests the live cricketer in the template of the main menu.
struct WelcomesTest : testing::Test {
    WelcomesTest() {
        Assets::SetFolder(App::HomeFolder() + "/content");
        Display().Size = {2436, 1125};
        Clock::Set({});
    }
    ~WelcomesTest() override {
        Render::Use(nullptr);
        Scenes::Clear();
        Assets::ReleaseUnused();
        App::Reset();
        Clock::UseSystem();
    }
    static SceneObject menu() {
        const auto canvas = Scenes::Create(Template::Read("Canvas\n  Rect\n  Canvas\n", "test"));
        const auto whole = Scenes::Create(Assets::LoadNow<Template>("Menus/MainMenu"), canvas);
        return whole;
    }
    static void wait(float seconds) {
        for (; seconds > 0; seconds -= 0.05f) App::Step(0.05f);
    }
    static std::size_t cricketers() {
        std::size_t count = 0;
        for (const auto& top : Scenes::TopLevel()) count += top.GetAllBelow<View::Cricketer>().size();
        return count;
    }
};

TEST_F(WelcomesTest, TheAnimatedCricketerIsDrawnOnlyWhileTheMenuIsVisible) {
    const auto painter = std::make_shared<Watcher>();
    Render::Use(painter);
    const auto shown = menu();
    const auto picture = shown.Child("Cricketer").Get<Image>();
    wait(0.5f);
    EXPECT_EQ(painter->Seen, 0) << "the animated cricketer was drawn less than 0.5 s after the menu opened";
    EXPECT_TRUE(picture->Enabled());
    wait(5);
    EXPECT_EQ(painter->Seen, 1);
    EXPECT_FALSE(picture->Enabled());

    shown.SetActive(false);
    wait(1);
    EXPECT_EQ(painter->Seen, 0);
    Display().Size = {1500, 1125}; // the phone was unfolded in the meantime
    shown.SetActive(true);
    App::Step(0.05f);
    ASSERT_EQ(painter->Seen, 1) << "the animated cricketer is missing in the first frame after the menu was shown again";
    const Ref<const Mesh> shape = painter->Last->Meshes.at(0).Shape;
    ASSERT_TRUE(shape);
    EXPECT_GT(shape->Indices.size(), 0u);

    shown.Destroy();
    wait(0.2f);
    EXPECT_EQ(cricketers(), 0u);
}

TEST_F(WelcomesTest, TheAnimatedCricketerIsntLoadedInRunsWithoutDrawing) {
    const auto shown = menu();
    wait(5);
    EXPECT_EQ(cricketers(), 0u);
    EXPECT_TRUE(shown.Child("Cricketer").Get<Image>()->Enabled());
}

}
