#include "engine/core/input.h"
#include "logic/core/globals.h"
#include "logic/screens/back_button_handler.h"
#include "tests/view/view_fixture.h"
#include "view/ui/on_screen_tips_popup_screen_view.h"

using Logic::Globals;

namespace {

struct Tips : ViewTest {
    struct NoAssets : Tech::IAssetMap {
        std::string GetAssetPathFromKey(const Tech::AssetKey&) const override { return ""; }
    };
    Tips() : ViewTest(std::make_shared<NoAssets>()) {
        Globals::BackButtonHandler = Tech::New<Logic::BackButtonHandler>();
        const auto object = Engine::Scenes::Create(
            Engine::Template::Read(
                "Tip\n  Rect\n  OnScreenTipsPopupLayout\n    openingAnimation = tipPopupObject\n  + tipPopupButton\n    Rect\n      Position = 400 0\n    Image\n    Button\n"
                "  + tipPopupObject\n    Rect\n    UIAnimation\n      ThisRectTransform =\n      AnimationDuration = 0.2\n      DoXScale = yes\n",
                "test"),
            View::GameGlobals::ScreenCanvas->CanvasRect);
        Scope = Tech::New<Tech::Scope>(View::GameGlobals::AssetManager);
        Layout = object.Get<View::OnScreenTipsPopupLayout>();
        Tip = Tech::New<View::OnScreenTipsPopupScreenView>(*Layout, *Scope);
    }
    ~Tips() override {
        Tech::Transient::EndAll();
        Globals::BackButtonHandler = nullptr;
    }
    static void Wait(float seconds) {
        for (; seconds > 0; seconds -= 0.02f) Engine::App::Step(0.02f);
    }
    bool IsSeen() const { return Layout->tipPopupObject->IsActiveInScene(); }
    void Open() {
        ASSERT_TRUE(Engine::Ui::Press(Layout->tipPopupButton->Object().Path()));
        Wait(0.1f);
        ASSERT_TRUE(IsSeen() && Tip->IsActive());
    }

    Engine::Ref<Tech::Scope> Scope;
    Engine::Handle<View::OnScreenTipsPopupLayout> Layout;
    Engine::Ref<View::OnScreenTipsPopupScreenView> Tip;
};

TEST_F(Tips, TheNextTouchOrTheBackKeyClosesATip) {
    EXPECT_FALSE(IsSeen());
    for (const bool byTouch : {true, false}) {
        Open();
        EXPECT_TRUE(Globals::BackButtonHandler->IsEventOnly());
        if (byTouch) {
            Engine::Input::TouchAt({100, 100}, Engine::TouchPhase::Began);
            Engine::App::Step(0.02f);
            Engine::Input::TouchAt({100, 100}, Engine::TouchPhase::Ended);
            Engine::App::Step(0.02f);
        } else {
            Globals::BackButtonHandler->OnBackButtonPressed.Raise();
        }
        EXPECT_FALSE(Tip->IsActive());
        EXPECT_FALSE(Globals::BackButtonHandler->IsEventOnly());
        Wait(0.6f);
        EXPECT_FALSE(IsSeen());
    }
}

TEST_F(Tips, TheBackKeyClosesATipEvenIfItsScreenHasReservedTheKey) {
    auto token = Globals::BackButtonHandler->SetEventOnly();
    Open();
    token.reset();
    EXPECT_FALSE(Globals::BackButtonHandler->IsEventOnly())
        << "the tip has reserved the back key a second time, although its screen had already reserved the key";
    Globals::BackButtonHandler->OnBackButtonPressed.Raise();
    EXPECT_FALSE(Tip->IsActive()) << "the back key hasn't closed a tip whose screen had reserved the key";
}

TEST_F(Tips, AnOpenTipReleasesTheBackKeyWhenItIsDeleted) {
    Open();
    Scope->Delete();
    EXPECT_FALSE(Globals::BackButtonHandler->IsEventOnly());
}

}
