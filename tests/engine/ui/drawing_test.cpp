/*
 * Checks the geometry, tint, masking, animation and touch areas of UI objects by examining the
 * draw calls they produce. A test builds a small tree from a text template below a fresh canvas,
 * moves the clock and steps the app. It then compares the recorded draws with numbers that follow
 * from the size of the display, 2436 x 1125, whose centre is (1218, 562.5). The fixture resets the
 * app, the clock and the pointers before each test and clears the scenes afterwards. Time passes
 * only when a test asks for it, so the expected values depend on the exact sequence of clock and
 * draw calls.
 */
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/console.h"
#include "engine/core/device.h"
#include "engine/core/input.h"
#include "engine/core/language.h"
#include "engine/core/text.h"
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"
#include "engine/ui/brush.h"
#include "engine/ui/image.h"
#include "engine/ui/line_graphic.h"
#include "engine/ui/motions.h"
#include "engine/ui/pointer_router.h"
#include "engine/ui/skeletal_graphic.h"
#include "engine/ui/surface.h"
#include "engine/ui/text.h"
#include "engine/ui/theme.h"
#include "engine/ui/ui.h"
#include "tests/blank_painter.h"
#include "tests/content_folder.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

// Keeps draw calls in a list instead of painting them. `Begin` empties the list, so it holds one
// frame at a time.
struct Paper : BlankPainter {
    void Begin(Vector2) override { Draws.clear(); }
    void Add(const UiDraw& ui) override { Draws.push_back(ui); }
    std::vector<UiDraw> Draws;
};

struct Drawing : testing::Test, Listener {
    void SetUp() override {
        App::Reset();
        PointerRouter::Current() = {}; // the clock restarts, so a press of the last test could still count
        Clock::Set({});
        Display().Size = {2436, 1125};
        // Collects each logged line, so that a test can demand a certain message or, as with the
        // clips of the bag, none.
        On(Console::Written, [this](const LogLine& line) { Log += line.Text + "\n"; });
    }
    void TearDown() override {
        Render::Use(nullptr); // some tests set a painter
        Scenes::Clear();
        Surface::Current().Change(); // otherwise, the next test would draw objects that are still disappearing
    }

    /// Creates an object below a canvas, from the text of a template.
    SceneObject Make(const std::string& text) {
        // Each call adds another canvas, and earlier objects stay until the scenes are cleared. A
        // test that calls this repeatedly and reads the first draw must clear or hide the earlier
        // objects.
        const auto top = Scenes::Create("Top");
        top.Add<Canvas>();
        return Scenes::Create(Template::Read(text, "test"), top);
    }
    // Steps the app by 0.01 s, which lets components notice changes, and then records a frame.
    // Every call therefore costs a little time, which the tolerances and waits of the tests allow
    // for. The result refers to `Sheet`, so the next call replaces its content.
    const std::vector<UiDraw>& Draw() {
        App::Step(0.01f);
        Sheet.Begin({});
        Surface::Current().Draw(Sheet);
        return Sheet.Draws;
    }
    // Starts from the first vertex rather than an empty box, which would stretch the result to the
    // origin. The draw needs at least one vertex.
    static Box Bounds(const UiDraw& draw) {
        Box all{draw.Vertices[0].Position, draw.Vertices[0].Position};
        for (const auto& corner : draw.Vertices) all = all.Around({corner.Position, corner.Position});
        return all;
    }
    // `Draw` fills this directly. It is independent of the painter that some tests pass to
    // `Render::Use`.
    Paper Sheet;
    std::string Log;
};

}

TEST_F(Drawing, APartlyFilledPanelKeepsTheWidthOfItsBorder) {
    Make("Panel\n  Rect\n    Size = 800 400\n  Image\n    Style = Well\n    Fill = 0.25\n");
    const auto& draws = Draw();
    ASSERT_EQ(draws.size(), 1u);
    // The centred panel starts at 1218 - 400 = 818, and a quarter of its 800 units ends at 1018.
    EXPECT_EQ(Bounds(draws[0]), (Box{{818, 362.5f}, {1018, 762.5f}}));
    const float border = Theme::Picture("Well")->Border.X;
    std::vector<float> columns;
    for (const auto& corner : draws[0].Vertices) columns.push_back(corner.Position.X);
    // The border must keep its full width when the panel is cut. If the picture were squeezed into
    // the filled part, this column of vertices would lie closer to the left edge.
    EXPECT_TRUE(std::find(columns.begin(), columns.end(), 818 + border) != columns.end());
}

TEST_F(Drawing, TheFillOfAnImageIsAtMostOne) {
    const auto image = Make("Panel\n  Image\n").Get<Image>();
    image->SetFill(7);
    EXPECT_EQ(image->Fill(), 1);
}

TEST_F(Drawing, AFadedImageKeepsTheValueOfItsTint) {
    const auto image = Make("Panel\n  Image\n").Get<Image>();
    image->FadeTo({0, 0, 0, 0}, 1);
    Draw();
    Clock::Advance(0.49);
    // About half of the one-second fade has passed: 0.49 s here and 0.01 s in `Draw`. The fade
    // shows in the vertices only, while `Tint` keeps the value that was set.
    EXPECT_NEAR(Draw()[0].Vertices[0].Tint.A, 0.5f, 0.02f);
    EXPECT_EQ(image->Tint(), Colour{});
    Clock::Advance(1);
    EXPECT_TRUE(Draw().empty());
}

TEST_F(Drawing, ImagesThatDontOverlapShareADrawCall) {
    std::string list = "List\n";
    for (int i = 0; i < 6; ++i) {
        // The rows are 100 high and 150 apart, from -400 to 350, which leaves gaps of 50. Without
        // overlaps, the order of cards and pictures doesn't matter, so each of the two kinds fits
        // into one draw call.
        const std::string at = std::to_string(i * 150 - 400);
        list +=
            "  + Row\n    Rect\n      Size = 700 100\n      Position = 0 " + at +
            "\n    Image\n      Style = Well\n    + Picture\n      Rect\n        Size = 50 50\n      Image\n        Picture = Miscellaneous/Players/ProfilePic_default\n";
    }
    Make(list);
    EXPECT_EQ(Draw().size(), 2u) << "six cards and their six images weren't drawn with two draw calls";
}

TEST_F(Drawing, RoundedEndsOfAnImageStayRoundAtAnySize) {
    // Borders must scale equally in both directions; otherwise round ends would have visible seams and corners.
    const struct {
        const char* Style;
        Vector2 Size;
        float Scale; // scale of the borders
    } cases[] = {{"ButtonRed", {112, 112}, 0.8f},
                 {"ButtonRed", {600, 140}, 1},
                 {"Fill", {400, 96}, 1.5f},
                 {"Fill", {400, 32}, 0.5f},
                 {"Badge", {128, 128}, 2}};
    for (const auto& [style, size, scale] : cases) {
        Make("Box\n  Rect\n    Size = " + ToText(size.X) + " " + ToText(size.Y) + "\n  Image\n    Style = " + style + "\n");
        const auto& vertices = Draw().at(0).Vertices;
        const auto sprite = Theme::Picture(style);
        // Vertex 5 is the second one in the second row of the grid, thus the inner corner of the
        // lower left part.
        const Vector2 corner = vertices[5].Position - vertices[0].Position; // size of the lower left part; the image has 4 x 4 vertices
        EXPECT_NEAR(corner.X, sprite->Border.X * scale, 0.01f) << style << size.Y;
        EXPECT_NEAR(corner.Y, sprite->Border.W * scale, 0.01f) << style << size.Y;
        // 1218 - size.X / 2 is the left edge of the rect. The cast gives null for any other kind
        // of sprite, so a style that is added to the cases needs a `WideSprite`.
        EXPECT_NEAR(vertices[0].Position.X, 1218 - size.X / 2 - std::dynamic_pointer_cast<WideSprite>(sprite)->Beyond.X * scale, 0.01f)
            << "the shadow doesn't extend beyond the rect";
        Scenes::Clear();
    }
}

TEST_F(Drawing, AnimationsDontMoveTheTouchArea) {
    const auto panel = Make("Panel\n  Rect\n    Size = 800 400\n  Image\n  Button\n  Springs\n");
    const Box place{{818, 362.5f}, {1618, 762.5f}};
    const auto wait = [this](double seconds) {
        Clock::Advance(seconds);
        return Bounds(Draw()[0]);
    };
    // The panel is still more than 40 units to the right of its place, so its image starts beyond
    // x = 858. The touch at x = 820 misses the image but hits the final area, which starts at 818.
    EXPECT_GT(Bounds(Draw()[0]).Min.X, place.Min.X + 40);
    EXPECT_EQ(Ui::At({820, 400}), panel) << "a panel can't be touched at its final position while it is still moving in";
    EXPECT_LT(wait(0.15).Min.X, place.Min.X) << "the overshoot is missing from the animation with which a panel appears";
    EXPECT_EQ(wait(0.2), place);
    Input::TouchAt({1218, 562}, TouchPhase::Began);
    Draw();
    // A pressed button sinks by 12, so its upper edge is drawn at 750.5. The touch at 760 is above
    // that, but still below the resting edge at 762.5.
    EXPECT_EQ(wait(0.06).Min.Y, place.Min.Y - 12);
    EXPECT_EQ(Ui::At({1218, 760}), panel) << "the upper edge of a button can't be touched while the button is pressed";
    Input::TouchAt({1218, 562}, TouchPhase::Ended);
    Draw();
    EXPECT_EQ(wait(0.3), place);
}

TEST_F(Drawing, AnObjectIsDrawnEvenIfItsAnimationFails) {
    Make("Panel\n  Image\n  Counts\n"); // `Counts` throws, because the object has no text
    EXPECT_EQ(Draw().size(), 1u);
}

TEST_F(Drawing, ACardAppearsWhenItsBackIsHiddenAndATouchEndsItsAnimation) {
    const auto place = Make("Place\n  + Card\n    Rect\n      Size = 400 600\n    Image\n    Unveils\n      Hides = ../Back\n      Seconds = 1\n  + Back\n");
    // `Draw` runs twice if something is visible, so such a measurement takes 0.02 s longer than
    // the given time. `Back` has no image, which means that the first draw can only be the card.
    const auto width = [&](double seconds) {
        Clock::Advance(seconds);
        return Draw().empty() ? 0 : Bounds(Draw()[0]).Size().X;
    };
    // Five seconds are far more than the one second of the animation, so the card is waiting for
    // its back and not just late.
    EXPECT_EQ(width(5), 0) << "the front of a card is visible, although its back is still shown";
    const auto back = place.Child("Back");
    back.SetActive(false);
    EXPECT_GT(width(0), 400);
    EXPECT_GT(width(0.3), 400);
    // The touch is far from the card, which shows that a touch anywhere ends the animation. Only
    // about a third of its second has passed.
    Input::TouchAt({5, 5}, TouchPhase::Began);
    EXPECT_EQ(width(0), 400);
    back.SetActive(true);
    EXPECT_EQ(width(0), 0);
}

TEST_F(Drawing, ANumberCountsToItsNewValueUntilATouchEndsTheAnimation) {
    const auto text = Make("Coins\n  Text\n    Value = <sprite=\"Trophy\" index=0> 1,000\n  Counts\n").Get<Text>();
    // The first frame gives `Counts` its starting number. The number that a text appears with
    // isn't animated.
    Draw();
    EXPECT_EQ(text->Instead, "");
    // The first `Draw` lets `Counts` notice the new value, and the second one shows the state
    // about a second later. `Instead` is the text displayed during the animation; it is empty when
    // the value itself is shown.
    const auto change = [&](const std::string& value) {
        text->SetValue(value);
        Draw();
        Clock::Advance(1);
        Draw();
        return text->Instead;
    };
    // About 75.5 % of the way is done: 1,000 + 0.755 * 11,500 is roughly 9,682. The digits within
    // the sprite tag are left alone.
    EXPECT_EQ(change("<sprite=\"Trophy\" index=0> 12,500"), "<sprite=\"Trophy\" index=0> 9,682");
    EXPECT_EQ(text->Value(), "<sprite=\"Trophy\" index=0> 12,500");
    Input::TouchAt({5, 5}, TouchPhase::Began);
    Draw();
    EXPECT_EQ(text->Instead, "");
    // Counting down covers the same share: 12,500 - 0.755 * 12,000 = 3,440. It starts at 12,500
    // because the touch completed the first animation.
    EXPECT_EQ(change("<sprite=\"Trophy\" index=0> 500"), "<sprite=\"Trophy\" index=0> 3,440");
    Input::TouchAt({5, 5}, TouchPhase::Began);
    Draw();
    EXPECT_EQ(change("Sold out"), "") << "a text without a number was animated";
}

TEST_F(Drawing, ADelayedJumpShowsTheNewNumberLaterUnlessItIsReplacedOrTheTextIsHidden) {
    const auto figure = Make("Figure\n  Text\n    Value = 15\n  Jumps\n    ByItself = no\n");
    const auto text = figure.Get<Text>();
    const auto height = [&](double seconds) {
        Clock::Advance(seconds);
        return Bounds(Draw()[0]).Size().Y;
    };
    const float rest = height(0);
    text->SetValue("18"); // not animated, because `Jump` isn't called
    height(0);
    EXPECT_NEAR(height(0.1), rest, 1);
    text->SetValue("25");
    figure.Get<Jumps>()->Jump(0.5f);
    // 0.41 s have passed since the call, less than the delay of 0.5 s, so the old number is still
    // displayed. The next measurement passes the delay.
    height(0.4);
    EXPECT_EQ(text->Instead, "18");
    height(0.2);
    EXPECT_EQ(text->Instead, "");
    EXPECT_GT(height(0.1), rest * 1.1f);
    figure.Get<Jumps>()->Jump(0.5f);
    height(0);
    // Hiding the text must cancel the waiting jump. Otherwise, the text would be enlarged after
    // the delay, which the measurements below would notice.
    figure.SetActive(false);
    figure.SetActive(true);
    EXPECT_EQ(text->Instead, "");
    height(0.5);
    EXPECT_NEAR(height(0.1), rest, 1);
    figure.Get<Jumps>()->Jump(0.5f);
    height(0);
    figure.Get<Jumps>()->Jump();
    height(0);
    EXPECT_EQ(text->Instead, "") << "the old number stays visible after a second jump without a delay";
}

TEST_F(Drawing, ABarIsAnimatedOnlyWhileItIsVisible) {
    const auto bar = Make("Bar\n  Rect\n    Size = 800 40\n  Image\n    Fill = 0.25\n  Grows\n    Seconds = 1\n");
    const auto width = [&](double seconds) {
        Clock::Advance(seconds);
        return Bounds(Draw()[0]).Size().X;
    };
    EXPECT_EQ(width(0), 200);
    bar.Get<Image>()->SetFill(0.75f);
    EXPECT_EQ(width(0), 200);
    // After half the time, three quarters of the way are done: 200 + 0.75 * 400 = 500. The bar
    // moves fast at first and then slows down.
    EXPECT_NEAR(width(0.5), 500, 10);
    EXPECT_EQ(width(0.5), 600);
    bar.SetActive(false);
    bar.Get<Image>()->SetFill(0.5f);
    bar.SetActive(true);
    EXPECT_EQ(width(0), 400) << "a progress bar was animated, although it was hidden when its value changed";
}

TEST_F(Drawing, ALightThatIsRestartedDoesntFlicker) {
    const auto light = Make("Light\n  Image\n  Shines\n    Seconds = 1.1\n");
    const auto strength = [&](double seconds) {
        Clock::Advance(seconds);
        // Reads `Sheet` instead of calling `Draw` again, so each measurement steps the app once. A
        // light with no strength produces no draw at all, which counts as 0.
        return Draw().empty() ? 0 : Sheet.Draws[0].Vertices[0].Tint.A;
    };
    EXPECT_EQ(strength(0), 0);
    light.Get<Shines>()->Shine();
    EXPECT_GT(strength(0.09), 0.95f);
    const float before = strength(0.3);
    EXPECT_LT(before, 0.6f);
    light.Get<Shines>()->Shine();
    // The second shine must rise from the present strength. Starting at 0 again would be visible
    // as a flicker.
    EXPECT_GE(strength(0), before);
    light.SetActive(false);
    light.SetActive(true);
    EXPECT_EQ(strength(0), 0);
}

TEST_F(Drawing, ImagesAreLoadedByNameAndMissingImagesAreNull) {
    const auto avatar = Assets::LoadNow<Sprite>("Miscellaneous/Players/ProfilePic_default");
    ASSERT_TRUE(avatar);
    EXPECT_EQ(avatar->Picture, Assets::LoadNow<Texture>("Miscellaneous/Players/ProfilePic_default"));
    EXPECT_EQ(Assets::LoadNow<Sprite>("Panel"), Theme::Picture("Panel"));
    EXPECT_FALSE(Assets::LoadNow<Sprite>("no/such/picture"));

    const ContentFolder content;
    content.Write("pictures/Damaged.png", "not an image");
    const auto damaged = Assets::LoadNow<Sprite>("Damaged");
    // A damaged file differs from a missing one: the sprite exists, but its texture has no pixels.
    ASSERT_TRUE(damaged);
    EXPECT_TRUE(damaged->Picture->Pixels().empty()) << "another image is shown instead of a damaged one";
}

TEST_F(Drawing, ADisappearingObjectStaysInsideItsScrollArea) {
    Render::Use(std::make_shared<Paper>()); // without a painter, objects disappear immediately
    const auto area = Make("Area\n  Rect\n    Size = 200 200\n  Image\n    IsMask = yes\n    IsShown = no\n"
                           "  + Long\n    Rect\n      Size = 900 100\n    Image\n    Springs\n"
                           "  + Below\n    Rect\n      Position = 0 -400\n    Image\n    Springs\n");
    ASSERT_EQ(Draw().size(), 1u);
    // Both children are now disappearing. `Below` lies outside the area and must stay invisible,
    // which leaves the draw of `Long`.
    for (const auto& object : area.Children()) object.SetActive(false);
    const auto& draws = Draw();
    ASSERT_EQ(draws.size(), 1u) << "an object is visible outside the area";
    // The clip consists of the lower left corner and the size: 1218 - 100 = 1118 and 562.5 - 100 =
    // 462.5.
    EXPECT_EQ(draws[0].Clip, (Vector4{1118, 462.5f, 200, 200}));
}

TEST_F(Drawing, AnObjectThatDisappearsWithItsPanelIsDrawnOnce) {
    Render::Use(std::make_shared<Paper>());
    const auto panel = Make("Panel\n  Image\n  Springs\n  + Mark\n    Image\n    Springs\n");
    ASSERT_EQ(Draw().size(), 1u);
    panel.SetActive(false);
    // `Mark` has an animation of its own, but is hidden together with its parent. It must not be
    // drawn separately in addition to the disappearing panel.
    EXPECT_EQ(Draw().size(), 1u);
}

TEST_F(Drawing, TheShapeOfAMaskStaysOpaqueWhileItsObjectFades) {
    Render::Use(std::make_shared<Paper>());
    const auto mask = Make("Mask\n  Rect\n  Fades\n  Image\n    IsMask = yes\n    Fill = 0.5\n  + Inside\n    Rect\n    Image\n");
    for (const bool isShown : {true, false}) {
        mask.SetActive(isShown);
        Draw();
        Clock::Advance(0.08); // the mask fades out within 0.12 s
        const auto& draws = Draw();
        ASSERT_EQ(draws.size(), 4u) << isShown;
        // Of the four draws, the two that begin and end the mask must be opaque, while the visible
        // image of the mask and its child must be partly transparent.
        for (const auto& draw : draws) EXPECT_EQ(draw.Vertices[0].Tint.A == 1, draw.Masking != UiDraw::Mask::None) << isShown;
    }
}

TEST_F(Drawing, AMaskShowsItsChildrenOnlyInItsFilledPart) {
    Make(
        "Mask\n  Rect\n    Size = 200 200\n  Image\n    IsMask = yes\n    Fill = 0.5\n    FillKind = Up\n  + Inside\n    Rect\n      Size = 900 900\n    Image\n");
    const auto& draws = Draw();
    // The draws are the image of the mask, the start of the mask, the child and the end of the
    // mask. The scroll area above needs none of these extra draws, because a clip rectangle is
    // enough there.
    ASSERT_EQ(draws.size(), 4u);
    EXPECT_EQ(draws[1].Masking, UiDraw::Mask::Begin);
    EXPECT_EQ(Bounds(draws[1]).Size(), (Vector2{200, 100}));
    EXPECT_EQ(draws[2].MaskDepth, draws[1].MaskDepth + 1);
    EXPECT_EQ(draws[3].Masking, UiDraw::Mask::End);
    // The filled lower half ends at y = 562.5, so this point is just inside. The point 300 further
    // right is within the child, which is 900 wide, but outside the mask, which ends at x = 1318.
    EXPECT_EQ(Ui::At({1218, 562}).Name(), "Inside");
    EXPECT_FALSE(Ui::At({1218 + 300, 562})) << "an object can be touched where a mask hides it";
}

TEST_F(Drawing, ATextWithATranslationKeyFollowsTheSelectedLanguage) {
    Language::Load(0, "Ui.Test = {0} runs", "en");
    Language::Load(2, "Ui.Test = {0} रन", "hi");
    const auto text = Make("Text\n  Text\n    Value = Score {0}\n").Get<Text>();
    EXPECT_EQ(text->Value(), "Score {0}");
    text->SetKey("Ui.Test", {"12"});
    EXPECT_EQ(text->Value(), "12 runs");
    // The text keeps its key and arguments, so a change of language translates it again without
    // another `SetKey`.
    Language::Select(Language::Hindi);
    EXPECT_EQ(text->Value(), "12 रन");
    Language::Select(Language::English);
    text->SetValue("<sprite=\"soft_currency_icon\" index=0> 5");
    EXPECT_EQ(text->Value(), "<sprite=\"soft_currency_icon\" index=0> 5") << "a new text was replaced by the translation of the earlier key";
}

/// A hidden text must release the texture with its letters, which needs up to 8 MB.
TEST_F(Drawing, ATextReleasesItsTextureAfterItHasFadedOut) {
    Render::Use(std::make_shared<Paper>()); // without a painter, texts disappear immediately
    for (const char* outline : {"0", "8"}) {
        const auto heldAfter = [&](const std::string& way) {
            const auto text = Make(std::string("Text\n  Rect\n  Text\n    Value = 6\n    Outline = ") + outline + "\n" + way);
            const auto page = Draw()[0].Picture;
            text.SetActive(false);
            // One second is enough for both kinds of animation to finish.
            Clock::Advance(1);
            // This also empties `Sheet`, whose previous draws hold the texture too and would be
            // counted.
            Draw();
            return page.use_count();
        };
        // The count includes `page` itself, so the result without an animation serves as the
        // reference instead of a fixed number.
        const long atOnce = heldAfter("");
        for (const char* way : {"  Springs\n", "  Fades\n"}) EXPECT_EQ(heldAfter(way), atOnce) << outline << way;
    }
}

TEST_F(Drawing, IfAClipReplacesAnotherOnlyTheNewClipReportsItsEnd) {
    const auto object = Make("Bag\n  SkeletalGraphic\n    Skeleton = Skeletons/KitBag\n");
    const auto bag = object.Get<SkeletalGraphic>();
    std::string ended;
    On(bag->Completed, [&, bag](const std::string& name) {
        ended += name + " ";
        if (name == "open") bag->Play("open_idle", true);
    });
    object.SetActive(false);
    bag->SetSkin("05_White_Red");
    bag->Play("land", false);
    EXPECT_TRUE(bag->IsPlaying());
    // Replaces "land" before it ends, so "land" must never appear in `ended`. Both calls happen
    // while the object is hidden.
    bag->Play("open", false);
    object.SetActive(true);
    const auto run = [](float seconds) {
        for (float spent = 0; spent < seconds; spent += 0.1f) App::Step(0.1f);
    };
    run(1.4f); // "open" lasts 1.3 s, "open_idle" 1.8 s
    EXPECT_EQ(ended, "open ");
    // "open_idle" repeats and reports each round. After 5.2 s in total, the rounds that end at 3.1
    // s and 4.9 s are complete, but not the one that ends at 6.7 s.
    run(3.8f);
    EXPECT_EQ(ended, "open open_idle open_idle ");
    EXPECT_FALSE(Draw().empty());
    bag->Rest();
    EXPECT_FALSE(bag->IsPlaying());
    EXPECT_EQ(Log, "");
}

TEST_F(Drawing, AMissingClipEndsAfterASecond) {
    const auto bag = Make("Bag\n  SkeletalGraphic\n    Skeleton = Skeletons/KitBag\n").Get<SkeletalGraphic>();
    std::string ended;
    On(bag->Completed, [&](const std::string& name) { ended += name; });
    bag->SetSkin("no such skin");
    bag->Play("no such clip", false);
    App::Step(0.9f);
    EXPECT_EQ(ended, "") << "a missing clip ended immediately";
    App::Step(0.2f);
    // The missing clip reports the requested name like a real one, between 0.9 s and 1.1 s after
    // the call.
    EXPECT_EQ(ended, "no such clip") << "code that waits for the end of the clip never continues";
    for (const char* name : {"no such skin", "no such clip"}) EXPECT_NE(Log.find(name), std::string::npos) << name << " wasn't logged";
}

TEST_F(Drawing, MovementAlongABezierPathHasAConstantSpeed) {
    const auto path =
        Make(
            "Path\n  BezierPath\n    Points\n      - 0 0\n      - 0 0\n      - 300 0\n      - 300 0\n      - 300 0\n      - 300 100\n      - 300 100\n")
            .Get<BezierPath>();
    EXPECT_EQ(path->At(0), (Vector2{0, 0}));
    EXPECT_EQ(path->At(1), (Vector2{300, 100}));
    // The control points coincide with the corners, so the path consists of two straight lines
    // with a total length of 400. 0.375 * 400 = 150 is the middle of the first line, and 0.875 *
    // 400 = 350 is 50 up the second. Using the curve parameter directly, with half the range for
    // each line, would give x = 253 instead of 150.
    EXPECT_NEAR(path->At(0.375f).X, 150, 2);
    EXPECT_NEAR(path->At(0.875f).Y, 50, 2);
}
