/*
 * Builds small interface templates from text and checks what their components do: tints, grids,
 * shelves, sizes for narrow screens, and movements. The tests change a scene and then call
 * `App::Step`, because layout and motion are updated there and not at the moment of the change.
 * The fixture resets the app, the clock and the scenes before each test.
 */
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/device.h"
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/motions.h"
#include "engine/ui/theme.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

struct TemplateParts : testing::Test {
    void SetUp() override {
        App::Reset();
        Clock::Set({});
        Scenes::Clear();
    }
    void TearDown() override { Scenes::Clear(); }
};

TEST_F(TemplateParts, AnOpenTabDoesntTintABadgeThatAppearsLater) {
    // The count starts hidden and the tab starts chosen, so the tint is applied to the tab's icon
    // before the badge is visible. The badge must keep the default tint when it is shown later.
    const auto tab = Scenes::Create(Template::Read("Screen\n  Canvas\n  + Tab\n    like Parts/Tab\n    + Chosen\n      shown\n"
                                                   "    + Count\n      hidden\n      like Parts/Badge\n",
                                                   "test"))
                         .Child("Tab");
    App::Step(0.02f);
    tab.Child("Count").SetActive(true);
    App::Step(0.02f);
    EXPECT_EQ(tab.Child("Count").Get<Image>()->Tint(), Colour{});
    EXPECT_EQ(tab.Child("Icon").Get<Image>()->Tint(), Theme::ColourOf("panel"));
}

/// Sharing a texture saves draw calls.
TEST_F(TemplateParts, ImagesOfTheSameSheetShareATexture) {
    const auto part = [](const std::string& name) { return Assets::LoadNow<Sprite>("Miscellaneous/ShopUI/CurrencyItems/packs/" + name); };
    const auto one = part("coins1"), other = part("gems6");
    ASSERT_TRUE(one && other);
    // Both sprites refer to the same picture and differ in the part of it that they show.
    EXPECT_EQ(one->Picture, other->Picture);
    EXPECT_FALSE(one->UvMin == other->UvMin);
    EXPECT_FALSE(part("rupees"));
}

TEST_F(TemplateParts, AGridWithTheOptionFillsMakesItsCellsWideEnoughToFillEachRow) {
    // Three columns fit, because 3 * 90 + 2 * 10 = 290 is within 320, and four rows fit, because 4
    // * 50 + 3 * 10 = 230. Ten cells are spread over these four rows as 3, 3, 2 and 2. A row of
    // three gets (320 - 20) / 3 = 100 per cell, a row of two (320 - 10) / 2 = 155.
    std::string words =
        "Screen\n  Canvas\n  + All\n    Rect\n      Size = 320 230\n    Grid\n      CellSize = 90 50\n      Spacing = 10 10\n      Fills = yes\n";
    for (int i = 0; i < 10; ++i) words += "    + One" + std::to_string(i) + "\n      Rect\n";
    const auto all = Scenes::Create(Template::Read(words, "test")).Child("All");
    App::Step(0.02f);
    std::vector<long> widths;
    for (const auto& one : all.Children()) widths.push_back(std::lround(Rect::Of(one).Size().X));
    EXPECT_EQ(widths, (std::vector<long>{100, 100, 100, 100, 100, 100, 155, 155, 155, 155}));
    EXPECT_EQ(Rect::Of(all.Child("One8")).Size().Y, 50);

    // A height of 290 has space for five rows: 5 * 50 + 4 * 10 = 290. Ten cells then make two per
    // row, and all are 155 wide.
    Rect::Of(all).SetSize({320, 290});
    App::Step(0.02f);
    for (const auto& one : all.Children())
        EXPECT_EQ(Rect::Of(one).Size(), Vector2(155, 50)) << "the cells have different sizes, although there is space for another row";
}

TEST_F(TemplateParts, ARowWithTooManyObjectsShowsOnlyWholeObjects) {
    const auto widthOf = [](int count) {
        // The shelf is itself 100 wide, but the widths expected below come from the 500 of `Room`,
        // its parent.
        std::string words = "Screen\n  Canvas\n  + Room\n    Rect\n      Size = 500 100\n    + All\n      Rect\n        Size = 100 100\n      Shelf\n"
                            "        Gap = 10\n        Narrowest = 90\n        Widest = 130\n        ShowsWhole = yes\n";
        for (int i = 0; i < count; ++i) words += "      + One" + std::to_string(i) + "\n        Rect\n";
        const auto screen = Scenes::Create(Template::Read(words, "test"));
        App::Step(0.02f);
        const float width = Rect::Of(screen.Child("Room/All/One0")).Size().X;
        screen.Destroy();
        return width;
    };
    // Three objects at the widest size need 3 * 130 + 2 * 10 = 410, which fits into 500. Five
    // share the space: (500 - 4 * 10) / 5 = 92. Six would get (500 - 5 * 10) / 6 = 75, less than
    // the narrowest 90, so the size for five is kept.
    EXPECT_EQ(widthOf(3), 130);
    EXPECT_EQ(widthOf(5), 92);
    EXPECT_EQ(widthOf(6), 92) << "a row with six objects doesn't show exactly five of them";
}

TEST_F(TemplateParts, ACopyHasTheSamePositionOnANarrowScreen) {
    Display().Size = {1024, 768};
    const auto screen =
        Scenes::Create(Template::Read("Screen\n  Canvas\n  + One\n    Rect\n      Size = 200 50\n    Narrow\n      Size = 90 40\n", "test"));
    App::Step(0.02f);
    // Cloned after a step, when the original already has its narrow size. The copy must arrive at
    // the same size and not at the 200 by 50 of `Rect`.
    const auto copy = screen.Child("One").Clone(screen);
    App::Step(0.02f);
    EXPECT_EQ(Rect::Of(screen.Child("One")).Size(), Vector2(90, 40));
    EXPECT_EQ(Rect::Of(copy).Size(), Vector2(90, 40));
    // The display is shared by the whole program, so its default is restored for later tests.
    Display() = {};
}

TEST_F(TemplateParts, AnObjectWithTheComponentWaitsMovesToItsPlaceWhenGoIsCalled) {
    const auto bag =
        Scenes::Create(Template::Read("Screen\n  Canvas\n  + Bag\n    Waits\n      At = 1 0.5\n      Seconds = 0.2\n", "test")).Child("Bag");
    App::Step(0.02f);
    const auto waits = bag.Get<Waits>();
    // Asks the component for its shift with a fresh `Motion`, so that nothing is carried over from
    // an earlier call.
    const auto away = [&] {
        Motion motion;
        waits->OnMove(motion);
        return motion.Shift.X;
    };
    // `At = 1 0.5` is the right edge of the parent at half its height. The bag's own place is in
    // the middle, so it waits half the parent's width away.
    const float half = Rect::Of(bag).Parent()->Size().X / 2;
    EXPECT_FLOAT_EQ(away(), half);
    waits->Go();
    // After 0.1 of the 0.2 seconds the bag is on its way. The next step goes past the end, where
    // the shift must be exactly 0.
    App::Step(0.1f);
    EXPECT_GT(away(), 0);
    EXPECT_LT(away(), half);
    App::Step(0.2f);
    EXPECT_EQ(away(), 0);
}

}
