/*
 * Builds a club screen and a leave pop-up from their templates and checks where their parts lie
 * and which buttons can be pressed. The layout structs bind names and paths inside a template to
 * typed fields, and the constant beside each struct ties it to a template path. The fixture
 * creates a template under `Top` at a given screen size, and the tests measure the result with
 * `Area`. Console output is collected from `SetUp` on, and a single line of it makes the test fail
 * in `TearDown`.
 */
#include "engine/core/app.h"
#include "engine/core/console.h"
#include "engine/core/device.h"
#include "engine/scene/layout.h"
#include "engine/scene/scenes.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/skeletal_graphic.h"
#include "engine/ui/text_input.h"
#include "engine/ui/ui.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

struct BagSlotLayout : Layout {
    Field<Text> NameText{this, "NameText"}, CardsText{this, "CardsText"};
    Field<SkeletalGraphic> Bag{this, "Bag"};
    Field<Button> OpenButton{this, "OpenButton"};
};
const Layouts::For<BagSlotLayout> slot("Test/BagSlot");

struct ClubScreenLayout : Layout {
    Field<Text> TitleText{this, "TitleText"}, RankText{this, "RankText"}, PlayText{this, "PlayText"}, NameText{this, "NameText"};
    Field<Button> BackButton{this, "BackButton"}, PlayButton{this, "PlayButton"}, RewardButton{this, "RewardButton"}, QuitButton{this, "QuitButton"};
    Field<SceneObject> RewardObject{this, "RewardObject"};
    // The string is what is looked up in the template and needn't match the member's name:
    // `Progress` is bound to `ProgressFill`.
    Field<Image> Avatar{this, "Avatar"}, Progress{this, "ProgressFill"};
    Field<TextInput> NameInput{this, "NameInput"};
    Field<std::vector<BagSlotLayout>> Slots{this, "Slots"};
    Field<float> Seconds{this, "Seconds", 2.f};
};
const Layouts::For<ClubScreenLayout> club("Test/ClubScreen");

struct LeavePopUpLayout : Layout {
    Field<Text> Title{this, "BG/Title"}, Message{this, "BG/Message"}, YesLabel{this, "BG/YesButton/Label"};
    Field<Button> Yes{this, "BG/YesButton"}, No{this, "NoButton"}, Close{this, "CloseButton"};
};
const Layouts::For<LeavePopUpLayout> leave("Test/LeavePopUp");

struct HouseTemplates : testing::Test, Listener {
    void SetUp() override {
        App::Reset();
        Scenes::Clear();
        // Subscribed after the reset and the clearing, so that lines written by those two don't
        // count against the test.
        On(Console::Written, [this](const LogLine& line) { Log += line.Text + "\n"; });
        Top = Scenes::Create("Top");
        Top.Add<Canvas>();
    }
    void TearDown() override {
        // The scenes go first, so that messages written while they are destroyed are still in
        // `Log` when it is compared.
        Scenes::Clear();
        EXPECT_EQ(Log, "");
    }
    // The display size is set before the template is created, so that the layout is made for that
    // screen. Texts that still read `{0}` get their object's name, which gives them a width to
    // measure. The two steps let the interface settle before a test reads positions.
    template <class T> Handle<T> Make(const std::string& path, Vector2 screen) {
        Display().Size = screen;
        auto layout = Scenes::Create(Assets::LoadNow<Template>(path), Top).Get<T>();
        for (const auto& text : layout->Object().template GetAllBelow<Text>())
            if (text->Value() == "{0}") text->SetValue(text->Object().Name());
        App::Step(0.1f);
        App::Step(0.1f);
        return layout;
    }
    /// What can be seen of it.
    static Box Area(const SceneObject& object) {
        // Starts with the object's own box in pixels and reduces it to the part shared with each
        // ancestor that cuts its children. A box from 0 to 300 below a cutting ancestor from 100
        // to 500 leaves 100 to 300.
        const auto& rect = Rect::Of(object);
        Box area = Around(rect.ToPixels(), rect.Corners());
        for (const Rect* above = rect.Parent(); above; above = above->Parent())
            if (above->CutsChildren) area = area.Common(Around(above->ToPixels(), above->Corners()));
        return area;
    }
    SceneObject Top;
    std::string Log;
};

}

TEST_F(HouseTemplates, AScreenHasAPlaceForEverythingOnEveryPhone) {
    for (const Vector2 screen : {Vector2{2436, 1125}, Vector2{1280, 720}, Vector2{960, 640}}) {
        const auto layout = Make<ClubScreenLayout>("Test/ClubScreen", screen);
        const std::vector<SceneObject> apart{layout->TitleText->Object(),  layout->RankText->Object(),     layout->NameText->Object(),  layout->BackButton->Object(),
                                             layout->PlayButton->Object(), layout->RewardButton->Object(), layout->QuitButton->Object(), layout->Avatar->Object(),
                                             layout->NameInput->Object(),  layout->Slots->at(0)->Object(), layout->Slots->at(2)->Object()};
        // Each object is compared with those before it, so that a pair is tested once: 11 objects
        // make 55 pairs. The screen's edges are checked horizontally.
        for (std::size_t i = 0; i < apart.size(); ++i) {
            const Box one = Area(apart[i]);
            EXPECT_FALSE(one.IsEmpty()) << apart[i].Name();
            EXPECT_TRUE(one.Min.X >= 0 && one.Max.X <= screen.X) << apart[i].Name();
            for (std::size_t k = 0; k < i; ++k) EXPECT_FALSE(one.Meets(Area(apart[k]))) << apart[i].Name() << " lies on " << apart[k].Name() << " at " << screen.X;
        }
        EXPECT_EQ(layout->PlayText->Object().Parent(), layout->PlayButton->Object()) << "a label lies on its button";
        EXPECT_TRUE(Ui::Press(layout->PlayButton->Object().Path()));
        EXPECT_TRUE(Ui::Press(layout->BackButton->Object().Path()));
        // Without this, the screen would still be under `Top` when the next size is tried.
        layout->Object().Destroy();
    }
}

TEST_F(HouseTemplates, WhatBelongsToAnObjectIsHiddenWithItAndTheRestClosesUp) {
    const auto layout = Make<ClubScreenLayout>("Test/ClubScreen", {2436, 1125});
    // Measured while the quit button is still visible. The step after hiding it is needed for the
    // remaining buttons to move left.
    const float before = Area(layout->PlayButton->Object()).Min.X;
    layout->QuitButton->Object().SetActive(false);
    App::Step(0.1f);
    EXPECT_LT(Area(layout->PlayButton->Object()).Min.X, before);
    layout->RewardObject->SetActive(false);
    EXPECT_FALSE(layout->RewardButton->Object().IsActiveInScene());
}

TEST_F(HouseTemplates, APopUpHoldsOffWhatLiesBelow) {
    Make<ClubScreenLayout>("Test/ClubScreen", {1280, 720});
    const auto layout = Make<LeavePopUpLayout>("Test/LeavePopUp", {1280, 720});
    // The result of `Press` tells what blocked it in `InTheWay`, and counts as true if the press
    // succeeded. The club screen was created first, so the pop-up lies above its play button.
    EXPECT_NE(Ui::Press("PlayButton").InTheWay, "");
    EXPECT_TRUE(Ui::Press("YesButton"));
    EXPECT_TRUE(Ui::Press("CloseButton"));
    EXPECT_EQ(layout->YesLabel->Object().Parent(), layout->Yes->Object());
    EXPECT_FALSE(Area(layout->Message->Object()).Meets(Area(layout->Yes->Object())));
}
