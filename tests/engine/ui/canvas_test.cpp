/*
 * Checks the user interface from the layout of rects to taps, drags, scroll areas, grids and text
 * input. The fixture builds one canvas whose units equal the pixels of the screen, so positions of
 * fingers and of objects can be compared directly; the middle is at about (1218, 562). Touches are
 * fed in with `Input::TouchAt` and take effect in the next `App::Step`, which is why the helpers
 * run a frame after each touch. Other tests use `Ui::Press`, `Ui::Drag` and `Ui::Type`, which look
 * up their target by name and report what prevents the action. Handlers write to `Story` or to
 * local counters.
 */
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/device.h"
#include "engine/core/input.h"
#include "engine/scene/scenes.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/grid.h"
#include "engine/ui/image.h"
#include "engine/ui/pointer_area.h"
#include "engine/ui/pointer_router.h"
#include "engine/ui/scroll_area.h"
#include "engine/ui/text_input.h"
#include "engine/ui/ui.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

void near(Vector2 found, Vector2 wanted, float by = 0.01f) {
    EXPECT_NEAR(found.X, wanted.X, by);
    EXPECT_NEAR(found.Y, wanted.Y, by);
}

// The using-declaration makes `On` public, so that the fixture and the tests can subscribe.
struct Hearer : Listener {
    using Listener::On;
};

// Holds the canvas `Top`, the listener `Ear` and the log `Story`, and offers helpers that build
// objects and move fingers.
struct CanvasTest : testing::Test {
    void SetUp() override {
        App::Reset();
        PointerRouter::Current() = {}; // the clock restarts, so a press of the last test could still count
        Clock::Set({});
        // With this size, one unit of the canvas is one pixel. It is set before the canvas is
        // created.
        Screen({2436, 1125});
        Top = Scenes::Create("Top");
        Top.Add<Canvas>();
    }
    void TearDown() override { Scenes::Clear(); }

    static void Screen(Vector2 size) { Display().Size = size; }
    // Positions are measured from the middle of the parent, with Y pointing up, so `{}` centres
    // the object. Without a parent, it is placed on the canvas.
    SceneObject Add(const std::string& name, Vector2 position, Vector2 size, SceneObject parent = {}) {
        const auto object = Scenes::Create(name, parent ? parent : Top);
        auto& rect = Rect::Of(object);
        rect.SetSize(size);
        rect.SetAnchoredPosition(position);
        return object;
    }
    SceneObject AddImage(const std::string& name, Vector2 position, Vector2 size, SceneObject parent = {}) {
        const auto object = Add(name, position, size, parent);
        object.Add<Image>();
        return object;
    }
    // Makes an object log the given kinds of events as "Name.Kind ". Kinds that aren't listed get
    // no handler, so these events can go on to a parent. The name is copied into the handler,
    // which can thus still write it when the object is being destroyed.
    void Tell(SceneObject object, std::initializer_list<PointerKind> kinds) {
        const auto area = object.Add<PointerArea>();
        for (const auto kind : kinds)
            Ear.On(area->On(kind), [this, kind, name = object.Name()](const Pointer&) { Story += name + "." + NameOf(kind) + " "; });
    }
    /// Adds a scroll area with an empty content.
    Handle<ScrollArea> AddList(const std::string& name, Vector2 size, Vector2 contentSize, SceneObject parent = {}, const std::string& fields = "") {
        const auto area = Add(name, {}, size, parent);
        // Must exist before the fields are read, because the scroll area finds its content as the
        // child with this name.
        Add("Content", {}, contentSize, area);
        const auto scroll = area.Add<ScrollArea>();
        Faults faults("test");
        // `fields` continues the text after the first line, so each of its lines begins with a
        // line break and two spaces.
        const auto lines = ReadIndented("ScrollArea" + fields, faults);
        // The reader gets a pointer into `lines`, which therefore has to stay alive during the
        // call.
        scroll->ReadFields(FieldReader(&lines.front(), area, faults));
        // Starts at the top: a vertical position of 1 is the beginning of the content and 0 its
        // end.
        scroll->SetScrollPosition({0, 1});
        return scroll;
    }
    /// Adds a list that scrolls up and down, and inside it a list that scrolls sideways.
    std::pair<Handle<ScrollArea>, Handle<ScrollArea>> AddNestedLists() {
        const auto page = AddList("Page", {1000, 800}, {1000, 4000});
        const auto shelf = AddList("Shelf", {1000, 800}, {4000, 800}, page->Content(), "\n  Across = yes\n  Along = no");
        // Puts the inner list at the top of the page: half of 4000 minus half of 800 is 1600.
        Rect::Of(shelf->Object()).SetAnchoredPosition({0, 1600});
        AddImage("Goods", {}, {4000, 800}, shelf->Content());
        return {page, shelf};
    }
    /// Moves a finger by this distance in each frame.
    static void Move(Vector2& finger, Vector2 by, int frames, int number = 0) {
        // Changes the caller's `finger`, so that a later call or the lifting continues from where
        // this movement ended.
        for (; frames > 0; --frames) {
            Input::TouchAt(finger += by, TouchPhase::Moved, number);
            App::Step(1 / 60.f);
        }
    }
    /// Touches the first place, moves to the others, and lifts the finger at the last one.
    void Finger(std::initializer_list<Vector2> way) {
        for (const Vector2& at : way) {
            // The address tells the first and the last place apart, even if two places are equal.
            // A way needs at least two places: with one, the finger would go down and never be
            // lifted. Repeating the last place lifts the finger without a further movement.
            Input::TouchAt(at, &at == way.begin() ? TouchPhase::Began : &at + 1 == way.end() ? TouchPhase::Ended : TouchPhase::Moved);
            App::Step(1 / 60.f);
        }
    }

    /// Waits until a tap no longer counts as the second tap of a double tap, which is ignored if the pressed button has disappeared or was covered.
    static void LetTapsCount() {
        App::Step(1 / 60.f); // the waiting time begins in the first frame without the button
        App::Step(0.3f);
    }

    SceneObject Top;
    Hearer Ear;
    std::string Story;
};

}

TEST_F(CanvasTest, ACanvasScalesByWidthOrHeightAndIsAtLeast1500UnitsWide) {
    struct {
        Vector2 Screen;
        float Match; // 0: scales by width, 1: by height
        Vector2 Units;
    } const cases[] = {{{2436, 1125}, 1, {2436, 1125}},  {{1280, 720}, 1, {2000, 1125}}, {{1280, 720}, 0, {2436, 1370.25f}},
                       {{960, 640}, 1, {1687.5f, 1125}}, {{1024, 768}, 1, {1500, 1125}}, {{1104, 920}, 1, {1500, 1250}},
                       {{900, 1200}, 1, {1500, 2000}}};
    // Worked example: at 1104 × 920, scaling by height would give 1104 × 1125 / 920 = 1350 units
    // of width. That is below 1500, so the width is set to 1500 and the height becomes 920 × 1500
    // / 1104 = 1250.
    for (const auto& one : cases) {
        Screen(one.Screen);
        Top.Get<Canvas>()->SetMatch(one.Match);
        near(Rect::Of(Top).Size(), one.Units, 0.1f);
    }
}

TEST_F(CanvasTest, RectsFollowTheirParentsImmediately) {
    const auto panel = Scenes::Create("Panel", Top);
    Rect& rect = *panel.Get<Rect>(); // every object below a canvas gets a `Rect` automatically
    rect.Fill();
    rect.SetOffsetMin({100, 50});
    rect.SetOffsetMax({-200, -25});
    // The offsets take 100 and 200 from the width of 2436, and 50 and 25 from the height of 1125.
    // No frame has run since they were set.
    near(rect.Size(), {2136, 1050});

    const auto corner = Scenes::Create("Corner", panel);
    Rect& one = Rect::Of(corner);
    one.SetAnchorMin({1, 1});
    one.SetAnchorMax({1, 1});
    // Anchor and pivot are both the top right corner, so the position of the object is that of its
    // own corner, measured from the corner of the panel.
    one.SetPivot({1, 1});
    one.SetSize({80, 40});
    one.SetAnchoredPosition({-10, -20});
    const Vector3 position = corner.Position();
    near({position.X, position.Y}, {2436 - 200 - 10, 1125 - 25 - 20});

    // Half the size in both directions: the canvas keeps its units, but each of them now covers
    // half a pixel, so the expected positions are halved. `Arrange` applies this without a frame.
    Screen({1218, 562.5f});
    Top.Get<Canvas>()->Arrange();
    near({corner.Position().X, corner.Position().Y}, {(2436 - 210) / 2.f, (1125 - 45) / 2.f});
}

TEST_F(CanvasTest, ARectKeepsAPositionThatWasSetOnItsObject) {
    const auto coin = Add("Coin", {100, 100}, {50, 50});
    coin.SetPosition({700, 300, 0});
    // The anchor is the middle of the canvas, so the anchored position is the distance from (1218,
    // 562.5).
    near(Rect::Of(coin).AnchoredPosition(), {700 - 1218, 300 - 562.5f});
    // The frame must not move the coin back to the place that `Add` gave it.
    App::Step(0.1f);
    near({coin.Position().X, coin.Position().Y}, {700, 300});
    // A copy keeps its anchored position, even if the new parent has a different size.
    const auto copy = coin.Clone(Add("Small", {}, {100, 100}));
    near(Rect::Of(copy).AnchoredPosition(), {700 - 1218, 300 - 562.5f});
}

TEST_F(CanvasTest, ARectIsArrangedAgainWhenItsParentChanges) {
    const auto panel = Add("Panel", {}, {400, 400}), coin = Add("Coin", {}, {50, 50}, panel), hidden = Add("Hidden", {}, {50, 50}, panel);
    for (const auto& one : {coin, hidden}) {
        Rect::Of(one).SetAnchorMin({1, 1});
        Rect::Of(one).SetAnchorMax({1, 1});
        Rect::Of(one).SetAnchoredPosition({-10, -10});
    }
    hidden.SetActive(false);
    App::Step(0.1f);
    // The next lines enlarge the panel to 600, which moves its corner from 200 to 300 units from
    // the middle. The coin keeps its distance of 200 and ends at 100; the hidden object keeps its
    // 10 and ends at 290.
    coin.SetLocalPosition({0, 0, 0}); // 200 units to the left of the panel's top right corner, and 200 below it
    App::Step(0.1f);
    Rect::Of(panel).SetSize({600, 600});
    App::Step(0.1f);
    // The panel grew while this object was hidden, so it has to catch up when it is shown.
    hidden.SetActive(true);
    App::Step(0.1f);
    near({coin.LocalPosition().X, coin.LocalPosition().Y}, {100, 100});
    near({hidden.LocalPosition().X, hidden.LocalPosition().Y}, {290, 290});
    // A grid that is added later takes over the size of children that already exist.
    panel.Add<Grid>()->SetCellSize({120, 60});
    App::Step(0.1f);
    near(Rect::Of(coin).Size(), {120, 60});
}

TEST_F(CanvasTest, EachPointerEventGoesToTheNearestObjectThatHandlesIt) {
    const auto list = AddImage("List", {}, {800, 800});
    const auto item = AddImage("Item", {}, {400, 200}, list);
    const auto buy = AddImage("Buy", {}, {100, 100}, item);
    // An event climbs from the touched object to the first parent that handles its kind. The
    // button handles clicks only, so the press goes to the item and the drag to the list.
    Tell(list, {PointerKind::BeginDrag, PointerKind::Drag, PointerKind::EndDrag, PointerKind::Click});
    Tell(item, {PointerKind::Click, PointerKind::Down, PointerKind::Up});
    Tell(buy, {PointerKind::Click});
    const Vector2 middle{1218, 562};

    Finger({middle, middle});
    EXPECT_EQ(Story, "Item.Down Item.Up Buy.Click ");
    Story.clear();
    Finger({middle, middle + Vector2{15, 0}, middle + Vector2{15, 0}});
    EXPECT_EQ(Story, "Item.Down Item.Up Buy.Click ") << "a tap was ignored because the finger moved by 15 pixels";
    Story.clear();
    // A movement of 50 pixels is a drag. The list takes the finger over, so the item gets its up
    // event at once and not when the finger is lifted, and no click follows.
    Finger({middle, middle + Vector2{50, 0}, middle + Vector2{60, 0}, middle + Vector2{60, 0}});
    EXPECT_EQ(Story, "Item.Down List.BeginDrag Item.Up List.Drag List.Drag List.EndDrag ");
}

TEST_F(CanvasTest, ADragRaisesAnUpEventButNoClickEvent) {
    const auto card = AddImage("Card", {}, {400, 400});
    Tell(card, {PointerKind::Down, PointerKind::Up, PointerKind::Click, PointerKind::BeginDrag, PointerKind::Drag, PointerKind::EndDrag});
    Finger({{1218, 562}, {1218, 600}, {1218, 600}});
    // Here one object handles both the press and the drag, so the up event waits until the finger
    // is lifted and comes just before the end of the drag.
    EXPECT_EQ(Story, "Card.Down Card.BeginDrag Card.Drag Card.Up Card.EndDrag ");
}

TEST_F(CanvasTest, ATouchEndsNormallyIfItsUpEventDestroysTheButton) {
    const auto page = AddImage("Page", {}, {800, 800});
    const auto button = AddImage("Button", {}, {400, 400}, page);
    Tell(page, {PointerKind::Enter, PointerKind::Exit});
    Tell(button, {PointerKind::Up, PointerKind::Click});
    // Subscribed after the handler of `Tell`, which writes its word first. The button is then
    // gone, so the click is left out, but the page must still learn that the finger has left it.
    Ear.On(button.Get<PointerArea>()->On(PointerKind::Up), [button](const Pointer&) { button.Destroy(); });
    Finger({{1218, 562}, {1218, 562}});
    EXPECT_EQ(Story, "Page.Enter Button.Up Page.Exit ");
}

TEST_F(CanvasTest, TheCanvasWithTheHighestOrderIsTouchedFirst) {
    // Adds a canvas with its own order and a touchable image in the middle of it.
    const auto layer = [&](const char* name, int order) {
        const auto object = Scenes::Create(name, Top);
        Rect::Of(object).Fill();
        object.Add<Canvas>()->SetOrder(order);
        return AddImage(std::string(name) + "Image", {}, {500, 500}, object);
    };
    // Created from the highest order to the lowest. If only the order of creation counted,
    // "Default" would wrongly be found first.
    layer("PopUp", 10);
    layer("Common", 5);
    layer("Default", 0);
    EXPECT_EQ(Ui::At({1218, 562}).Name(), "PopUpImage");
    Scenes::Find("PopUp").SetActive(false);
    EXPECT_EQ(Ui::At({1218, 562}).Name(), "CommonImage");
    Scenes::Find("Common").SetActive(false);
    // With equal orders, the later object is on top.
    AddImage("Later", {}, {10, 10});
    EXPECT_EQ(Ui::At({1218, 562}).Name(), "Later");
}

TEST_F(CanvasTest, AFailedPressOfAButtonReportsTheReason) {
    const auto play = AddImage("Play", {}, {300, 120});
    const auto button = play.Add<Button>();
    int clicks = 0;
    // Disables the button inside its own click, so that the next press must fail. The handle is
    // captured by value and the counter by reference.
    Ear.On(button->Clicked, [&, button] {
        ++clicks;
        button->SetInteractable(false);
    });
    EXPECT_TRUE(Ui::Press("Top/Play"));
    EXPECT_EQ(button->State(), ButtonState::Disabled);
    EXPECT_EQ(Ui::Press("Top/Play").InTheWay, "Top/Play is locked");
    Finger({{1218, 562}, {1218, 562}}); // `Ui::Press` doesn't touch a disabled button
    EXPECT_EQ(clicks, 1) << "a disabled button reacts to a touch";
    button->SetInteractable(true);
    // Added later than the button and as large as the canvas, so it covers the button completely.
    const auto blocker = AddImage("Blocker", {}, {2436, 1125});
    EXPECT_EQ(Ui::Press("Top/Play").InTheWay, "Top/Blocker lies above it");
    blocker.SetActive(false);
    Top.SetActive(false);
    // The reason names the parent that is hidden, not the button, which is itself still active.
    EXPECT_EQ(Ui::Press("Top/Play").InTheWay, "Top is hidden");
    Top.SetActive(true);
    EXPECT_TRUE(Ui::Press("Play"));
    EXPECT_EQ(clicks, 2);
    play.Destroy();
    EXPECT_EQ(Ui::Press("Play").InTheWay, "there is no Play");
}

TEST_F(CanvasTest, AClickCanDestroyItsOwnButton) {
    const auto play = AddImage("Play", {}, {300, 120});
    // Destroys the button while its event is still being raised, so the code that raises it must
    // not touch the button afterwards.
    Ear.On(play.Add<Button>()->Clicked, [play] { play.Destroy(); });
    EXPECT_TRUE(Ui::Press("Play"));
    EXPECT_FALSE(play.Exists());
}

TEST_F(CanvasTest, ASecondTapWhereAButtonHasDisappearedDoesntPressTheButtonBelow) {
    int opened = 0;
    // The cross is created later and lies on the middle of the menu, so it takes the first tap
    // there and uncovers the menu.
    const auto menu = AddImage("Menu", {}, {300, 120}), cross = AddImage("Cross", {}, {100, 100});
    Ear.On(menu.Add<Button>()->Clicked, [&] {
        ++opened;
        cross.SetActive(true);
    });
    Ear.On(cross.Add<Button>()->Clicked, [cross] { cross.SetActive(false); });
    // 120 units from the middle is outside the cross, which reaches to 50, but still on the menu,
    // which reaches to 150.
    const Vector2 there{1218, 562}, beside{1218 + 120, 562};
    Finger({there, there});
    Finger({there, there});
    EXPECT_FALSE(cross.Active());
    EXPECT_EQ(opened, 0);
    Finger({beside, beside});
    EXPECT_EQ(opened, 1) << "a tap on an uncovered part of a button was ignored";
    // The last tap opened the menu, which showed the cross again. This one hides it, so that the
    // menu lies uncovered below the finger.
    Finger({there, there});
    // The player sees that the button is gone only after this frame, and has tapped again meanwhile.
    Input::TouchAt(there, TouchPhase::Began);
    // The frame lasts longer than the waiting time, but the finger went down before it, when the
    // player could still see the old picture. The time alone must not make this tap count.
    App::Step(0.4f);
    Input::TouchAt(there, TouchPhase::Ended);
    App::Step(1 / 60.f);
    EXPECT_EQ(opened, 1) << "a second tap during a long frame pressed the button below";
    LetTapsCount();
    Finger({there, there});
    EXPECT_EQ(opened, 2);
}

TEST_F(CanvasTest, ASecondTapDoesntPressAButtonThatHasJustAppeared) {
    const auto anywhere = AddImage("Anywhere", {}, {2436, 1125}), next = AddImage("Next", {300, 0}, {200, 100});
    // Hidden at first, so the first tap goes through to the large button, whose click shows this
    // one right under the finger.
    next.SetActive(false);
    Ear.On(anywhere.Add<Button>()->Clicked, [this, next] {
        Story += "Anywhere ";
        next.SetActive(true);
    });
    Ear.On(next.Add<Button>()->Clicked, [this] { Story += "Next "; });
    const Vector2 there{1218 + 300, 562}, beside{1218, 562};
    Finger({there, there});
    Finger({there, there});
    EXPECT_EQ(Story, "Anywhere ") << "a quick second tap pressed a button that had just appeared";
    LetTapsCount();
    Story.clear();
    // A tap beside the new button, one on it and one beside it again: both buttons must answer
    // when the wait is over.
    for (const Vector2 at : {beside, there, beside}) Finger({at, at});
    EXPECT_EQ(Story, "Anywhere Next Anywhere ") << "a button still ignores taps 0.3 s after it appeared";
}

/// The first tap moves the strip by one card, so the second tap must press the next card.
TEST_F(CanvasTest, ASecondTapPressesTheNextCardIfTheFirstTapHasMovedTheCards) {
    const Vector2 there{1218 + 300, 562};
    const auto strip = AddImage("Strip", {}, {2436, 1125});
    for (const char* name : {"A", "B"}) {
        // B lies 500 units to the right of A. The first click shifts the strip by -500, which puts
        // B exactly where A was touched. Unlike a button that has just appeared, B was visible all
        // the time, so the quick second tap counts.
        const auto card = AddImage(name, {*name == 'A' ? 300.f : 800.f, 0}, {400, 400}, strip);
        Ear.On(card.Add<Button>()->Clicked, [this, strip, name] {
            Story += name;
            Rect::Of(strip).SetAnchoredPosition({-500, 0});
        });
    }
    Finger({there, there});
    Finger({there, there});
    EXPECT_EQ(Story, "AB");
}

TEST_F(CanvasTest, AScrollAreaStopsOnlyAtWholeRowsOrAtItsEnd) {
    // The content is 1050 high and the view 400, which leaves a way of 650.
    const auto scroll = AddList("Area", {600, 400}, {600, 1050}, {}, "\n  RestsOnRows = yes");
    // The middle of the first row lies at 525 - 75 = 450 above the middle of the content, and each
    // further row 150 lower.
    for (int row = 0; row < 7; ++row) AddImage("Row", {0, 450.f - 150 * static_cast<float>(row)}, {600, 150}, scroll->Content());
    const struct {
        float At, Rests; // distances from the top, 0 to 650. `At`: set by the test. `Rests`: expected when the content has come to rest
    } cases[] = {{0, 0}, {60, 0}, {100, 150}, {390, 450}, {650, 650}};
    // The list moves to the nearest row: 390 / 150 is 2.6, so it rests on row 3, at 450. The end
    // is an exception: 650 stays, although no row begins there.
    for (const auto& one : cases) {
        scroll->SetScrollPosition({0, 1 - one.At / 650});
        for (int i = 0; i < 90; ++i) App::Step(1 / 60.f);
        EXPECT_NEAR((1 - scroll->ScrollPosition().Y) * 650, one.Rests, 1) << one.At;
        // At 650, the view begins 50 units inside the row that starts at 600. This is the only
        // resting place where the upper row is cut off and has to fade.
        EXPECT_EQ(Rect::Of(scroll->Viewport()).FadesWithin.X > 0, one.At == 650)
            << "a complete row fades, or a row that is cut off doesn't; scrolled by " << one.At;
    }
}

TEST_F(CanvasTest, ContentOutsideTheViewportOfAScrollAreaCantBeTouched) {
    const auto scroll = AddList("Area", {600, 400}, {600, 1400});
    AddImage("Item", {}, {500, 1400}, scroll->Content());
    // The view reaches 200 units up and down from the middle. The item is 1400 high and continues
    // below that, but 250 units down it must not be found any more.
    EXPECT_EQ(Ui::At({1218, 562 - 150}).Name(), "Item");
    EXPECT_EQ(Ui::At({1218, 562 - 250}), SceneObject());
    // At the top position, the middle of the content is 500 units below that of the view, so this
    // image lies 1100 units below it. `Ui::Press` doesn't scroll there, but reports the reason.
    AddImage("Below", {0, -600}, {500, 100}, scroll->Content());
    EXPECT_EQ(Ui::Press("Below").InTheWay, "Below is scrolled out of Top/Area");
}

TEST_F(CanvasTest, AScrollAreaFollowsTheFingerThenSlowsDownAndReturnsIfItWasDraggedBeyondItsEnd) {
    const auto scroll = AddList("Area", {600, 400}, {600, 1400});
    const auto item = AddImage("Item", {0, 600}, {500, 100}, scroll->Content());
    near(scroll->ScrollPosition(), {0, 1});
    const float start = item.Position().Y;
    Vector2 finger{1218, 562};
    Input::TouchAt(finger, TouchPhase::Began);
    App::Step(1 / 60.f);
    // Ten movements of 20 pixels shift the content by the same 200 units.
    Move(finger, {0, 20}, 10);
    EXPECT_NEAR(item.Position().Y, start + 200, 1) << "the content of the scroll area didn't follow the finger";
    Input::TouchAt(finger, TouchPhase::Ended);
    for (int i = 0; i < 120; ++i) App::Step(1 / 60.f);
    // 200 units come from the finger; the rest must come from gliding after it was lifted.
    EXPECT_GT(item.Position().Y, start + 300) << "the content of the scroll area stopped immediately when the finger was lifted";

    // Pulls the content down until it is dragged past its beginning. The frames that follow give
    // it five seconds to come back.
    for (int i = 0; i < 3; ++i) ASSERT_TRUE(Ui::Drag("Area", {0, -190}));
    for (int i = 0; i < 300; ++i) App::Step(1 / 60.f);
    near(scroll->ScrollPosition(), {0, 1});
    EXPECT_NEAR(item.Position().Y, start, 1) << "the content didn't return after it was dragged beyond the end of the scroll area";
}

TEST_F(CanvasTest, AFingerCanCatchContentThatReturnsToTheEndOfItsScrollArea) {
    const auto scroll = AddList("Area", {600, 400}, {600, 1400});
    const auto item = AddImage("Item", {0, 600}, {500, 100}, scroll->Content());
    Vector2 finger{1218, 742};
    Input::TouchAt(finger, TouchPhase::Began);
    // The list is already at its top, so pulling down by 300 drags it beyond the end.
    Move(finger, {0, -25}, 12);
    // Lifts the finger for one frame, in which the content starts to return, and puts it down
    // again at the same place.
    for (const auto phase : {TouchPhase::Ended, TouchPhase::Began}) {
        Input::TouchAt(finger, phase);
        App::Step(1 / 60.f);
    }
    const float caught = item.Position().Y;
    Move(finger, {0, 10}, 3);
    const float moved = item.Position().Y - caught; // beyond the end, the content moves less than the finger, which has moved by 30
    EXPECT_TRUE(moved >= 0 && moved <= 30) << "the content jumped by " << moved << " when the finger caught it";
}

TEST_F(CanvasTest, AScrollAreaKeepsAPositionThatIsSetByCode) {
    const auto scroll = AddList("Area", {600, 400}, {600, 1400});
    auto& rect = Rect::Of(scroll->Content());
    for (int i = 0; i < 5; ++i) {
        // The position is set again in each frame, so a scroll area that restored its own last
        // value would fail at once.
        rect.SetAnchoredPosition({0, static_cast<float>(i) * 40});
        App::Step(1 / 60.f);
        EXPECT_EQ(rect.AnchoredPosition().Y, static_cast<float>(i) * 40);
    }
    Vector2 finger{1218, 562};
    Input::TouchAt(finger, TouchPhase::Began);
    Move(finger, {0, 10}, 5);
    rect.SetAnchoredPosition({0, 400});
    Move(finger, {0, 10}, 2);
    // The finger moved by 2 × 10 after the code had set 400. The movement is added to the new
    // position, not to the one at which the touch began.
    EXPECT_NEAR(rect.AnchoredPosition().Y, 420, 1) << "a scroll position set by code was lost while a finger held the content";
    // Set while the finger is still down. The speed of the earlier movement must be forgotten, or
    // lifting the finger would let the content glide away from 0.5.
    scroll->SetScrollPosition({0, 0.5f});
    App::Step(1 / 60.f);
    Input::TouchAt(finger, TouchPhase::Ended);
    for (int i = 0; i < 60; ++i) App::Step(1 / 60.f);
    EXPECT_NEAR(scroll->ScrollPosition().Y, 0.5f, 0.001f) << "the content glides on after code has moved it under a resting finger";
}

TEST_F(CanvasTest, ATouchStopsAMovingListWithoutPressingAButton) {
    const auto list = AddList("List", {600, 600}, {600, 6000});
    const auto item = AddImage("Item", {}, {600, 6000}, list->Content()); // so long that it is always under the finger
    int clicks = 0;
    Ear.On(item.Add<Button>()->Clicked, [&] { ++clicks; });
    const Vector2 middle{1218, 562};
    // Moves by 60 pixels in each frame and then lifts the finger, which leaves the list gliding.
    Finger({middle, middle + Vector2{0, 60}, middle + Vector2{0, 120}, middle + Vector2{0, 180}, middle + Vector2{0, 180}});
    ASSERT_TRUE(list->IsGliding());
    Input::TouchAt(middle, TouchPhase::Began);
    // Taken before the next frame, because the touch must stop the list in the very frame in which
    // it arrives.
    const float place = item.Position().Y;
    for (int i = 0; i < 5; ++i) App::Step(1 / 60.f);
    EXPECT_EQ(item.Position().Y, place);
    Input::TouchAt(middle, TouchPhase::Ended);
    App::Step(1 / 60.f);
    // The tap was used up by stopping the list. The next one finds the list at rest and counts.
    EXPECT_EQ(clicks, 0);
    Finger({middle, middle});
    EXPECT_EQ(clicks, 1);
    ASSERT_TRUE(Ui::Drag("List", {0, 250}));
    ASSERT_TRUE(Ui::Press("Item"));
    EXPECT_EQ(clicks, 2) << "a button can't be pressed after the list has stopped";

    Vector2 thumb = middle;
    // Finger 1 drags the list and stays down while finger 0 taps. The list is held, but doesn't
    // glide, so the tap isn't needed to stop it.
    Input::TouchAt(thumb, TouchPhase::Began, 1);
    Move(thumb, {0, 30}, 5, 1);
    Finger({middle, middle});
    EXPECT_EQ(clicks, 3) << "a button can't be pressed while another finger holds the list";
}

TEST_F(CanvasTest, ASimulatedDragAlsoWorksWhereAButtonHasJustDisappeared) {
    const auto list = AddList("List", {600, 600}, {600, 6000});
    const auto cross = AddImage("Cross", {}, {100, 100});
    Ear.On(cross.Add<Button>()->Clicked, [cross] { cross.SetActive(false); });
    // The cross lay on the middle of the list and has just vanished, so a real touch there would
    // be ignored for a short time.
    ASSERT_TRUE(Ui::Press("Cross") && Ui::Drag("List", {0, 250}));
    EXPECT_LT(list->ScrollPosition().Y, 1) << "the drag was ignored, like the second tap of a double tap";
}

TEST_F(CanvasTest, TheNewestOfSeveralFingersMovesAList) {
    const auto page = AddNestedLists().first;
    const auto place = [&] { return page->Content().Position().Y; };
    Vector2 one{1000, 400}, two{1400, 700};
    // The second finger touches last, so it is the one whose movement must count in the end.
    Input::TouchAt(one, TouchPhase::Began, 1);
    Input::TouchAt(two, TouchPhase::Began, 2);
    Move(one, {0, 8}, 15, 1);
    const float before = place();
    float longest = 0; // longest movement of the list in a frame
    const auto move = [&](Vector2& finger, float by, int number) {
        const float last = place();
        Move(finger, {0, by}, 1, number);
        // One finger moves by 8 pixels in a frame. The fingers are 300 pixels apart in height, so
        // a list that jumped from one to the other would clearly exceed the limit of 30.
        longest = std::max(longest, std::abs(place() - last));
    };
    // Both fingers move by the same distance in opposite directions. A list that added them up
    // would stay where it is; this one must go down with the newer finger.
    for (int i = 0; i < 15; ++i) {
        move(one, 8, 1);
        move(two, -8, 2);
    }
    EXPECT_LT(place(), before) << "the list doesn't follow the second finger, which moves down";
    Input::TouchAt(two, TouchPhase::Ended, 2);
    // Lets the list notice that the finger was lifted before its place is remembered.
    App::Step(1 / 60.f);
    const float lifted = place();
    for (int i = 0; i < 10; ++i) move(one, 8, 1);
    EXPECT_GT(place(), lifted) << "the list doesn't follow the first finger after the second was lifted";
    EXPECT_LT(longest, 30) << "the list jumped while two fingers moved it";
}

TEST_F(CanvasTest, TwoFingersCanHoldAListAndAListInsideIt) {
    const auto [page, shelf] = AddNestedLists();
    Vector2 one{1000, 400}, two{1400, 700};
    Input::TouchAt(one, TouchPhase::Began, 1);
    Input::TouchAt(two, TouchPhase::Began, 2);
    App::Step(1 / 60.f);
    // The first finger moves up and so takes the page; the second moves sideways and takes the
    // shelf inside it. Each list must keep its own finger.
    Move(one, {0, 10}, 5, 1);
    Move(two, {-10, 0}, 5, 2);
    EXPECT_TRUE(page->IsHeld() && shelf->IsHeld());
    Input::TouchAt(one, TouchPhase::Ended, 1);
    Input::TouchAt(two, TouchPhase::Ended, 2);
    App::Step(1 / 60.f);
    EXPECT_FALSE(page->IsHeld() || shelf->IsHeld());
}

TEST_F(CanvasTest, ASmallDragStillPressesAButtonIfTheListCantScrollInTheDirectionOfTheDrag) {
    // The content is as large as the view, so there is nothing to scroll in either direction.
    const auto list = AddList("List", {600, 600}, {600, 600});
    int clicks = 0;
    Ear.On(AddImage("Collect", {}, {300, 120}, list->Content()).Add<Button>()->Clicked, [&] { ++clicks; });
    const Vector2 middle{1218, 562};
    // Presses, moves by this distance in one frame and lifts the finger at the same place.
    const auto roll = [&](Vector2 by) { Finger({middle, middle + by, middle + by}); };
    roll({0, 25});
    roll({25, 0});
    EXPECT_EQ(clicks, 2);
    // From now on, the list can scroll up and down. A movement of 25 pixels upwards is therefore a
    // drag, while the same distance sideways is still a tap.
    Rect::Of(list->Content()).SetSize({600, 1200});
    roll({25, 0});
    EXPECT_EQ(clicks, 3) << "a small sideways movement in a vertical list has cancelled the tap";
    roll({100, 0});
    EXPECT_EQ(clicks, 3) << "a long sideways swipe in a vertical list pressed a button";
    roll({0, 25});
    EXPECT_EQ(clicks, 3);
    EXPECT_NE(list->ScrollPosition().Y, 1);

    // Lies above the first list, as it is added later. With `RunsOn = no`, even a short movement
    // in the direction in which it scrolls remains a tap.
    const auto strip = AddList("Strip", {600, 600}, {1200, 600}, {}, "\n  Across = yes\n  Along = no\n  RunsOn = no");
    Ear.On(AddImage("Play", {}, {1200, 600}, strip->Content()).Add<Button>()->Clicked, [&] { ++clicks; });
    LetTapsCount();
    // The distance counts, not the direction: 27 and 28 make about 39 pixels and still press the
    // button, which adds four clicks to the three before.
    for (const Vector2 way : {Vector2{30, 0}, {0, 30}, {27, 28}, {-28, 27}}) roll(way);
    EXPECT_EQ(clicks, 7);
    // 35 and 36 make about 50 pixels, which is too far, just like 50 in a straight line.
    for (const Vector2 way : {Vector2{50, 0}, {35, 36}, {0, 70}}) roll(way);
    EXPECT_EQ(clicks, 7);
}

TEST_F(CanvasTest, AListKeepsItsPositionWhenAPhoneIsUnfolded) {
    const auto list = AddList("List", {}, {600, 6000});
    Rect::Of(list->Object()).Fill();
    AddImage("Item", {}, {600, 6000}, list->Content());
    Rect& content = Rect::Of(list->Content());
    // Fixes the content at its top, so that its anchored position is the distance scrolled from
    // the beginning and doesn't depend on the height of the view.
    for (const auto set : {&Rect::SetAnchorMin, &Rect::SetAnchorMax, &Rect::SetPivot}) (content.*set)({0.5f, 1});
    const auto unfold = [](bool isOpen) {
        Screen(isOpen ? Vector2{2000, 1668} : Vector2{2436, 1125});
        // Two seconds, so that a list which only drifts away slowly is noticed, too.
        for (int i = 0; i < 120; ++i) App::Step(1 / 60.f);
    };
    for (const float place : {0.f, 1000.f}) {
        content.SetAnchoredPosition({0, place});
        App::Step(1 / 60.f);
        for (const bool isOpen : {true, false}) {
            unfold(isOpen);
            EXPECT_NEAR(content.AnchoredPosition().Y, place, 0.1f);
        }
    }
    list->SetScrollPosition({0, 0});
    // The unfolded screen gives a higher view. A list at its end has to move along, as keeping the
    // distance from the top would leave an empty strip below the last item.
    unfold(true);
    EXPECT_NEAR(list->ScrollPosition().Y, 0, 0.001f) << "there is a gap below the end of the list after the phone was unfolded";
    unfold(false);

    content.SetAnchoredPosition({0, 1000});
    Vector2 thumb{1000, 300};
    Input::TouchAt(thumb, TouchPhase::Began);
    Move(thumb, {0, 20}, 5);
    const float held = content.AnchoredPosition().Y;
    // The screen changes under a finger that is still down. Its coordinates no longer match the
    // place that it held, so its further movements are ignored.
    unfold(true);
    Move(thumb, {0, 20}, 5);
    EXPECT_NEAR(content.AnchoredPosition().Y, held, 0.1f) << "a finger still moves the list after the phone was unfolded";
}

TEST_F(CanvasTest, AGridArrangesOnlyActiveObjects) {
    // Three cells of 100 and two gaps of 20 need 340 of the 350 units, so a row has three places.
    const auto grid = Add("Grid", {}, {350, 500});
    const auto cells = grid.Add<Grid>();
    cells->SetCellSize({100, 50});
    cells->SetSpacing({20, 10});
    for (const char* name : {"A", "B", "C", "D", "E"}) Scenes::Create(name, grid);
    grid.Child("B").SetActive(false);
    Top.Get<Canvas>()->Arrange();
    // Turns the local position, which is measured from the middle with Y up, into the distance of
    // a cell's top left corner from that of the grid. 175 and 250 are half the size of the grid,
    // 50 and 25 half that of a cell.
    const auto corner = [&](const char* name) {
        const Vector3 p = grid.Child(name).LocalPosition();
        return Vector2{p.X + 175 - 50, 250 - p.Y - 25};
    };
    near(corner("A"), {0, 0});
    // B is hidden and takes no place, so C moves up to the second column. E is the fourth active
    // object and begins the next row, 50 + 10 units lower.
    near(corner("C"), {120, 0});
    near(corner("D"), {240, 0});
    near(corner("E"), {0, 60});
}

TEST_F(CanvasTest, ATextInputReportsWhatThePlayerTypes) {
    const auto field = Add("Name", {}, {500, 100});
    // The input shows its value in the child with this name.
    Scenes::Create("Text", field).Add<Text>();
    const auto input = field.Add<TextInput>();
    std::string told;
    Ear.On(input->Changed, [&](const std::string& value) { told += value + ";"; });
    Ear.On(input->Ended, [&](const std::string& value) { told += "end " + value; });
    input->SetValue("from code");
    // A value that is set by code raises no event; only what the player enters does.
    EXPECT_EQ(told, "");
    input->SetValue("");
    EXPECT_EQ(Ui::Read(), "");
    EXPECT_TRUE(Ui::Type("Name", "वीर"));
    // The whole word arrives as one change, followed by the end of the input.
    EXPECT_EQ(told, "वीर;end वीर");
    EXPECT_EQ(Ui::Read(), "Top/Name/Text: वीर\n");
    // A tap elsewhere ends the input, too.
    EXPECT_TRUE(Ui::Press("Name"));
    // Removes the last letter, which takes up several bytes, and leaves the consonant with its
    // vowel sign before it intact.
    input->EraseLast();
    AddImage("Other", {0, 300}, {100, 100});
    // Forgets the events of the erasing, so that only those of the tap elsewhere are compared.
    told.clear();
    EXPECT_TRUE(Ui::Press("Other"));
    EXPECT_EQ(told, "end वी");
}

TEST_F(CanvasTest, APastedTextWithSeveralLinesBecomesOneLine) {
    const auto field = Add("Name", {}, {500, 100});
    Scenes::Create("Text", field).Add<Text>();
    const auto input = field.Add<TextInput>();
    input->Insert("More sixes!\r\nAnd\tbags\n");
    // The two characters of the first line break become one space, the tab becomes another, and
    // the break at the end disappears.
    EXPECT_EQ(input->Value(), "More sixes! And bags");
}
