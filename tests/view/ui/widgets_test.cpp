#include "engine/core/console.h"
#include "engine/core/input.h"
#include "logic/game/sides/player_data.h"
#include "tests/view/view_fixture.h"
#include "view/ui/avatar.h"
#include "view/ui/buttons.h"
#include "view/ui/dynamic_canvas_scaler.h"
#include "view/ui/layout_widgets.h"
#include "view/ui/outline_ui_clock.h"

using View::UIAnimation;

namespace {

struct Widgets : ViewTest, Engine::Listener {
    Widgets() : ViewTest(std::make_shared<NoAssets>()) {
        On(Engine::Console::Written, [this](const Engine::LogLine& line) { Log += line.Text + "\n"; });
    }
    struct NoAssets : Tech::IAssetMap {
        std::string GetAssetPathFromKey(const Tech::AssetKey&) const override { return ""; }
    };
    static Engine::SceneObject make(const std::string& text) {
        return Engine::Scenes::Create(Engine::Template::Read(text, "test"), View::GameGlobals::ScreenCanvas->CanvasRect);
    }
    static void wait(float seconds) {
        for (; seconds > 0; seconds -= 0.125f) Engine::App::Step(0.125f);
    }
    std::string Log;
};

// ---- animations

struct Animations : Widgets {
    /// Creates an animation that moves its object from 0 to 100 in one second.
    static UIAnimation& make(const std::string& fields, const std::string& below = "") {
        const auto box = Widgets::make("Box\n  Rect\n  Image\n  UIAnimation\n    ThisRectTransform =\n    ThisImage =\n    AnimationDuration = 1\n"
                                       "    DoMove = yes\n    ToPosistion = 100 0\n" + fields + below);
        return *box.Get<UIAnimation>();
    }
    static int x(const Engine::SceneObject& object) { return static_cast<int>(std::lround(Engine::Rect::Of(object).AnchoredPosition().X)); }
    static int x(UIAnimation& animation) { return x(animation.Object()); }
    /// Returns the position after each step of 0.25 s, and at the end "..." if the animation is still playing, otherwise "!".
    static std::string follow(UIAnimation& animation, int steps) {
        std::string way;
        for (; steps > 0; --steps) {
            Engine::App::Step(0.25f);
            way += std::to_string(x(animation)) + " ";
        }
        return way + (animation.IsPlaying() ? "..." : "!");
    }
};

TEST_F(Animations, TheOptionsOfAnAnimationDetermineItsPath) {
    const std::vector<std::array<std::string, 2>> ways{
        {"", "25 50 75 100 100 100 100 100 100 100 100 100 !"},
        {"PingPong = yes", "25 50 75 100 100 100 75 50 25 0 0 0 !"},
        {"Loop = yes", "25 50 75 100 100 25 50 75 100 100 25 50 ..."},
        {"Loop = yes\n    PingPong = yes", "25 50 75 100 100 100 75 50 25 0 0 25 ..."},
        {"Loop = yes\n    DoLoopDelay = yes\n    LoopDelayDuration = 0.5", "25 50 75 100 100 100 100 100 25 50 75 100 ..."},
        {"DoDelay = yes\n    DelayDuration = 0.5", "0 0 0 25 50 75 100 100 100 100 100 100 !"},
    };
    for (const auto& [fields, way] : ways) {
        auto& animation = make(fields.empty() ? "" : "    " + fields + "\n");
        animation.BeginAnimation();
        EXPECT_EQ(follow(animation, 12), way) << fields;
    }
}

TEST_F(Animations, AnAnimationCanBePausedEndedAndReversed) {
    auto& animation = make("");
    int completed = 0;
    On(animation.OnAnimationComplete, [&completed] { ++completed; });
    animation.BeginAnimation();
    follow(animation, 2);
    animation.StopAnimation();
    EXPECT_EQ(follow(animation, 2), "50 50 !");
    animation.ResumeAnimation();
    EXPECT_EQ(follow(animation, 1), "75 ...");
    animation.ReversePlayAnimation(true);
    EXPECT_EQ(follow(animation, 4), "50 25 0 0 !");
    EXPECT_EQ(completed, 1);
    animation.ReversePlayAnimation(false);
    EXPECT_EQ(x(animation), 100);
    animation.BeginAnimation();
    EXPECT_EQ(x(animation), 0) << "a restarted animation shows its end position for a frame";
    animation.EndAnimaition();
    EXPECT_EQ(x(animation), 100);
    EXPECT_EQ(follow(animation, 1), "100 !");
    EXPECT_EQ(completed, 2);
}

TEST_F(Animations, AnAnimationStartsTheNextAnimationWhenItEnds) {
    auto& first = make("    AnimationsOnComplete\n      - Next\n    ResetOnCompleteAnimations = yes\n",
                       "  + Next\n    Rect\n    UIAnimation\n      ThisRectTransform =\n      AnimationDuration = 0.5\n      DoMove = yes\n      ToPosistion = 0 0\n"
                       "      FromPosition = 60 0\n      DisableOnComplete = yes\n");
    const auto next = first.Object().Child("Next");
    first.BeginAnimation();
    EXPECT_EQ(x(next), 60) << "the second animation isn't at its start position while the first one plays";
    follow(first, 5);
    EXPECT_EQ(x(first), 0) << "the first animation wasn't reset at its end";
    EXPECT_EQ(x(next), 30) << "the second animation didn't begin in the frame in which the first one ended";
    follow(first, 2);
    EXPECT_FALSE(next.Active());
}

TEST_F(Animations, AnAnimationReportsMissingParts) {
    Widgets::make("Lost\n  Rect\n  UIAnimation\n    DoMove = yes\n    AnimationDuration = 1\n");
    EXPECT_NE(Log.find("Rect Transform Is Not Set On Animation Script : Lost"), std::string::npos) << Log;
    EXPECT_THROW(Widgets::make("Idle\n  Rect\n  UIAnimation\n").Get<UIAnimation>()->BeginAnimation(), std::logic_error);
}

// ---- widgets

TEST_F(Widgets, TheClockCountsDown) {
    const auto object = make("Clock\n  Rect\n  Image\n  OutlineUIClock\n    ClockFill = A\n    BgClockFill = B\n    TextClock = Text\n"
                             "    Ground =\n    Usual = #000000\n    Last = #FF0000\n"
                             "  + A\n    Image\n  + B\n    Image\n  + Text\n    Text\n");
    struct Row {
        float Time;
        bool Clamps;
        const char* Text;
        float Fill, Red; // the clock is red only during its last second, not after its end
    };
    for (const auto& [time, clamps, text, fill, red] :
         {Row{1.25f, true, "4", 0.75f, 0}, {4, true, "1", 0.2f, 1}, {5, true, "0", 0, 0}, {7, true, "0", 0, 0}, {7, false, "-2", 0, 0}}) {
        object.Get<View::OutlineUIClock>()->UpdateTime(time, 5, clamps);
        EXPECT_EQ(object.Child("Text").Get<Engine::Text>()->Value(), text) << time;
        for (const char* ring : {"A", "B"}) EXPECT_FLOAT_EQ(object.Child(ring).Get<Engine::Image>()->Fill(), fill) << time;
        EXPECT_EQ(object.Get<Engine::Image>()->Tint().R, red) << time;
    }
}

TEST_F(Widgets, GridCellsAdaptToTheAvailableSize) {
    const auto grid = make("Box\n  Rect\n    Size = 900 500\n  + Grid\n    Rect\n      AnchorMin = 0 0\n      AnchorMax = 1 1\n      Size = 80 80\n"
                           "    Grid\n    SetGridChildSize\n    ResetSelfAchorsPos\n").Child("Grid");
    wait(0.25f); // `ResetSelfAchorsPos` stretches the grid after 0.1 s, and `SetGridChildSize` sets the cells' size after 0.5 s
    EXPECT_EQ(Engine::Rect::Of(grid).Size(), (Engine::Vector2{900, 500}));
    wait(0.5f);
    const auto cells = grid.Get<Engine::Grid>();
    EXPECT_NEAR(cells->CellSize().X, 210, 0.01); // a third of the grid's width (300), less 10% of the grid's width (90)
    EXPECT_NEAR(cells->CellSize().Y, 105, 0.01); // half the width: the default aspect ratio is 2
    EXPECT_NEAR(cells->Spacing().X, 30, 0.01); // 10% of a third of the grid's width
}

/// Canvases are scaled by the display's width (0) or by its height (1).
TEST_F(Widgets, OnlyDisplaysWiderThan9To16ScaleTheCanvasByTheirHeight) {
    const auto canvas = View::GameGlobals::ScreenCanvas->CanvasRect;
    canvas.Add<View::DynamicCanvasScaler>();
    for (const auto& [height, match] : {std::pair(1920.f, 0.f), std::pair(1800.f, 1.f)}) {
        Engine::Display().Size = {1080, height};
        wait(0.125f);
        EXPECT_EQ(canvas.Get<Engine::Canvas>()->Match(), match) << height;
    }
}

/// A leaderboard shows fifty profile images, and a downloaded image can have up to 1024 x 1024 pixels.
TEST_F(Widgets, LargeProfileImagesAreCroppedAndScaledDown) {
    const auto face = View::FaceOf(Engine::Texture(1024, 600, Engine::Bytes(4 * 1024 * 600, 255)).ToPng());
    EXPECT_EQ(face->Picture->Width, 512);
    EXPECT_EQ(face->Size, (Engine::Vector2{300, 300}));
}

TEST_F(Widgets, ATruncatedProfileImageIsReplacedByTheDefaultImage) {
    auto file = Engine::Texture(100, 100, Engine::Bytes(4 * 100 * 100, 255)).ToPng();
    EXPECT_NE(View::FaceOf(file), View::FaceOf(std::nullopt));
    file.resize(file.size() - 12); // removes the chunk that ends each PNG file
    EXPECT_EQ(View::FaceOf(file), View::FaceOf(std::nullopt));
}

TEST_F(Widgets, AProfileImageInAMatchIsCroppedAndADamagedOneIsReplaced) {
    const Logic::PlayerData player("Asha", "asha", "", "", "IN", 0, {}, Logic::PlayerType::Human, -1, Logic::PlayerState::InGame);
    const auto tall = Engine::Texture(100, 160, Engine::Bytes(4 * 100 * 160, 255)).ToPng();
    Logic::PlayerData::SetPlayerAvatar(tall, "asha");
    EXPECT_EQ(View::AvatarOf(player)->Size, (Engine::Vector2{100, 100}));
    EXPECT_EQ(View::AvatarOf(player)->UvMax, (Engine::Vector2{1, 0.625f})) << "the upper part of the image, with the head, isn't shown";
    auto damaged = tall;
    std::fill(damaged.begin() + 45, damaged.end() - 20, std::uint8_t{0xFF}); // the pixels; the rest of the file is intact
    Logic::PlayerData::SetPlayerAvatar(damaged, "asha");
    EXPECT_EQ(View::PhotoOf(player), nullptr);
    EXPECT_NE(View::AvatarOf(player), nullptr);
}

TEST_F(Widgets, APathIsDrawnUpToItsProgress) {
    const auto path = make("Way\n  Rect\n  LineGraphic\n  BezierPath\n    Points\n      - 0 0\n      - 100 0\n      - 200 0\n      - 300 0\n"
                           "  BezierCurveLineRenderer\n    bezierCurve =\n    lineRenderer =\n");
    const auto line = path.Get<Engine::LineGraphic>();
    for (const auto& [progress, points] : {std::pair(0.f, 0u), std::pair(0.5f, 50u), std::pair(1.f, 100u)}) {
        path.Get<View::BezierCurveLineRenderer>()->UpdateLines(progress);
        ASSERT_EQ(line->Points().size(), points);
    }
    EXPECT_EQ(line->Points()[0].X, 0);
    EXPECT_NEAR(line->Points()[99].X, 297, 0.1) << "the last of 100 points isn't at 99% of the path";
}

TEST_F(Widgets, TheShadowOfACardGrowsWithTheHeightOfTheCard) {
    const auto group =
        make("Group\n  + Card\n  + Shadow\n    SimpleShadowCardFollow\n      followObj = ../Card\n      doLockY = yes\n      lockedYPos = 2\n"
             "      doLockRotation = yes\n      doScale = yes\n");
    const auto card = group.Child("Card"), shadow = group.Child("Shadow");
    for (const auto& [height, scale] : {std::pair(2.f, 1.f), std::pair(7.f, 1.5f), std::pair(99.f, 2.f)}) {
        card.SetPosition({3, height, 4});
        wait(0.125f);
        EXPECT_EQ(shadow.Position(), (Engine::Vector3{3, 2, 4}));
        EXPECT_NEAR(shadow.LocalScale().X, scale, 0.001);
    }
}

TEST_F(Widgets, AButtonPlaysAnAnimationWhenPressedAndWhenReleased) {
    const std::string animation =
        "    Rect\n    UIAnimation\n      ThisRectTransform =\n      AnimationDuration = 0.1\n      DoMove = yes\n      ToPosistion = 9 0\n";
    const auto object = make(
        "Play\n  Rect\n    Size = 300 120\n  Image\n  Button\n  CustomButtonTransitionHandler\n    associatedButton =\n    ButtonDownAnimation = Down\n"
        "    ButtonUpAnimation = Up\n  + Down\n" +
        animation + "  + Up\n" + animation);
    const auto middle = Engine::Display().Size / 2;
    std::string story;
    const auto touch = [&](Engine::Vector2 place, Engine::TouchPhase phase) {
        Engine::Input::TouchAt(place, phase);
        Engine::App::Step(0.05f);
        for (const char* name : {"Down", "Up"})
            if (object.Child(name).Get<UIAnimation>()->IsPlaying()) story += name;
        story += " ";
        wait(0.5f);
    };
    using enum Engine::TouchPhase;
    touch(middle, Began);
    touch(middle + Engine::Vector2{900, 0}, Moved);
    touch(middle, Moved);
    touch(middle, Ended);
    EXPECT_EQ(story, "Down Up Down Up ");
    object.Get<Engine::Button>()->SetInteractable(false);
    story.clear();
    touch(middle, Began);
    touch(middle, Ended);
    EXPECT_EQ(story, "  ") << "a disabled button plays an animation when touched";
}

TEST_F(Widgets, AButtonWithSeveralImagesTintsEachOfThem) {
    const auto object = make("Play\n  Rect\n  Image\n  MultiImageButton\n    FadeSeconds = 0\n    TargetGraphicData\n"
                             "      -\n        TargetGraphic = A\n        NormalColour = 1 0 0\n        PressedColour = 0 1 0\n"
                             "      -\n        TargetGraphic = B\n        DisabledColour = 0 0 1\n  + A\n    Image\n  + B\n    Image\n");
    const auto shown = [&](const char* name) { return object.Child(name).Get<Engine::Image>()->Shown(); };
    EXPECT_EQ(shown("A"), (Engine::Colour{1, 0, 0, 1}));
    Engine::Input::TouchAt(Engine::Display().Size / 2, Engine::TouchPhase::Began);
    wait(0.125f);
    EXPECT_EQ(shown("A"), (Engine::Colour{0, 1, 0, 1}));
    Engine::Input::TouchAt(Engine::Display().Size / 2, Engine::TouchPhase::Ended);
    wait(0.125f);
    object.Get<Engine::Button>()->SetInteractable(false);
    EXPECT_EQ(shown("B"), (Engine::Colour{0, 0, 1, 1}));
}

}
