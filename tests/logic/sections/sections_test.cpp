/*
 * Runs the game's section classes with scripted views and models, to check which screens are
 * loaded, stacked and visible after a transition. `SectionFactory` builds the section for the id
 * that the controller requests, and the screen factories link back to this section, because their
 * presenters need it. `Sections` puts a controller with a loading screen into the globals, and
 * `move` starts a transition and advances the time until it has ended. Screens and bars are told
 * apart by the ids of their views, and the bars write their calls to the shared string `Bars`.
 */
#include "logic/screens/screen_presenter.h"
#include "tests/framework/screens/scripted_screens.h"

using namespace Logic;
using Scripted::ScriptedModel;
using Scripted::ScriptedView;
using Tech::New;

namespace {

std::string Bars; // "T2B2": the top and the bottom bar were displayed for screen 2

struct Bar : OrvaneScreenPresenter<ScriptedView, ScriptedModel, FrontEndSection>, IFrontEndBar {
    using OrvaneScreenPresenter::OrvaneScreenPresenter;
    int ScreenID() const override { return View->ID; }
    void DisplayForScreen(FrontEndScreenType screen) override {
        // The bar with id 1 writes "T", and another bar that gets this call writes "B".
        Bars += (View->ID == 1 ? "T" : "B") + std::to_string(static_cast<int>(screen));
    }
};

struct MenuScreen : FrontEndScreenPresenter<ScriptedView, ScriptedModel> {
    using FrontEndScreenPresenter::FrontEndScreenPresenter;
    int ScreenID() const override { return View->ID; }
    bool ShowBottomNavigationBar() const override { return View->ID == 0; }
};

struct MatchScreen : GameScreenPresenter<ScriptedView, ScriptedModel> {
    using OrvaneScreenPresenter::OrvaneScreenPresenter;
    int ScreenID() const override { return View->ID; }
};

template <class TScreen, class TSection> struct Factory : IScreenFactory {
    // Dereferences the link, so `Section` must be set before the first presenter is created.
    Ref<IScreenPresenter> CreatePresenter(int id) override { return New<TScreen>(New<ScriptedView>(id, 0.1f), *Section); }
    // Set after construction, because the section's constructor already takes the factory, while
    // the factory needs the section.
    Tech::Link<TSection> Section;
};

struct SectionView : Tech::Transient, ISectionView {
    // Takes one frame, so the section isn't loaded yet when the call that starts the loading
    // returns.
    Routine LoadAsync() override { co_await Tech::NextFrame(); }
    void Delete() override { Transient::Delete(); }
};

struct SectionFactory : OrvaneFramework::ISectionFactory {
    Ref<OrvaneFramework::ISection> CreateSection(int id) override {
        if (id == 1) {
            const auto screens = std::make_shared<Factory<MenuScreen, FrontEndSection>>();
            const auto common = std::make_shared<Factory<Bar, FrontEndSection>>();
            const auto section = New<FrontEndSection>(New<SectionView>(), screens, common);
            // Both factories must know the section before it is returned, because its screens are
            // created through them.
            screens->Section = common->Section = section;
            return section;
        }
        const auto screens = std::make_shared<Factory<MatchScreen, GameSection>>();
        const auto view = New<SectionView>();
        // Each id other than 1 and 2 gives a tutorial. Both results fit one type because a
        // `TutorialSection` is also a `GameSection`, so the same factory of match screens serves
        // both.
        const auto section = id == 2 ? New<GameSection>(view, screens) : New<TutorialSection>(view, screens);
        screens->Section = section;
        return section;
    }
};

struct Sections : FlowTest {
    Sections() {
        // The string is global and would otherwise still contain the calls from the previous test.
        Bars.clear();
        // The models must exist before the loading screen, which gets a reference to them in the
        // next line.
        Globals::ScreenModels = std::make_shared<ScreenModels>();
        Loader = New<Scripted::Screen>(New<ScriptedView>(9, 0.0f), *Globals::ScreenModels);
        Controller = New<WendrockSectionController>(Loader, std::make_shared<SectionFactory>());
        Globals::SectionController = Controller;
    }
    ~Sections() override {
        // The globals share the ownership, so without this the controller and the models would
        // outlive the test.
        Globals::SectionController = nullptr;
        Globals::ScreenModels = nullptr;
    }
    template <class TSection> TSection& move(SectionType type) {
        const auto way = Controller->TransitionToSection(type, "test");
        wait(way);
        // Throws `std::bad_cast` if the controller has ended up in a section of another class.
        return dynamic_cast<TSection&>(*Controller->CurrentSection);
    }
    // A transition is an object that is deleted when it has ended. The wait gives up after 100
    // steps of 0.1 seconds, so a transition that hangs fails the test after 10 simulated seconds
    // instead of blocking it.
    static void wait(const Ref<Tech::Transient>& end) {
        for (int i = 0; i < 100 && !end->IsDeleted(); ++i) step(0.1f);
        EXPECT_TRUE(end->IsDeleted());
    }
    // Lists the ids from the bottom to the top of the stack: "02" is the shop above the main menu.
    // This is only unambiguous for ids with one digit.
    std::string stack() const {
        std::string text;
        const auto screens = Controller->CurrentSection->ScreenController();
        for (const auto& one : dynamic_cast<OrvaneFramework::ScreenController&>(*screens).Screens()) text += std::to_string(one->ScreenID());
        return text;
    }
    Ref<Scripted::Screen> Loader;
    Ref<WendrockSectionController> Controller;
};

TEST_F(Sections, TheFrontEndLoadsTheMainMenuAtItsStartAndOtherScreensWhenTheyOpen) {
    auto& section = move<FrontEndSection>(SectionType::FrontEnd);
    EXPECT_TRUE(Loader->View->IsShown) << "the loading screen was hidden by the section instead of by one of its screens";
    EXPECT_EQ(stack(), "0");
    EXPECT_EQ(Bars, "");
    const auto shop = section.ScreenController()->GetScreenPresenterOfType(static_cast<int>(FrontEndScreenType::Shop));
    // The presenter exists from the start, but its screen is only loaded when it opens.
    EXPECT_FALSE(shop->HasLoaded());
    wait(section.TransitionToScreen(FrontEndScreenType::Shop));
    EXPECT_TRUE(shop->HasLoaded());
    EXPECT_EQ(stack(), "02");
    section.TransitionBackAScreen();
    EXPECT_EQ(stack(), "0");
    // Opening the shop and going back each notified both bars once, while the start of the section
    // notified none.
    EXPECT_EQ(Bars, "T2B2T0B0");
    wait(section.TransitionToScreen(FrontEndScreenType::Shop));
    // The result is checked without waiting, because the main menu has been loaded since the
    // start.
    section.TransitionToScreen(0, false);
    EXPECT_EQ(stack(), "0") << "opening the main menu didn't clear the stack of screens";
}

TEST_F(Sections, EachScreenDeterminesWhichBarsAreShown) {
    auto& section = move<FrontEndSection>(SectionType::FrontEnd);
    // Searches all living bars. The result is false for a hidden bar and also for an id that no
    // bar has.
    const auto shown = [](int id) {
        for (const auto& bar : Tech::Transient::IterateOverTransients<Bar>())
            if (bar->ScreenID() == id) return bar->View->IsShown;
        return false;
    };
    EXPECT_TRUE(shown(0));
    EXPECT_FALSE(shown(1));
    EXPECT_TRUE(shown(3));
    wait(section.TransitionToScreen(FrontEndScreenType::Settings));
    // `ShowBottomNavigationBar` is true only for screen 0, so this bar disappears when the
    // settings open.
    EXPECT_FALSE(shown(0));
    EXPECT_TRUE(shown(3));
}

TEST_F(Sections, AMatchLoadsAllItsScreensAtItsStart) {
    move<GameSection>(SectionType::Game);
    EXPECT_FALSE(Loader->View->IsShown);
    EXPECT_EQ(stack(), "5");
    for (const auto& screen : Tech::Transient::IterateOverTransients<MatchScreen>()) EXPECT_TRUE(screen->HasLoaded());

    auto& tutorial = move<TutorialSection>(SectionType::Tutorial);
    // The tutorial ignores this setter: the getter still returns false, and the loading screen
    // stays visible after the transition.
    tutorial.SetHideLoaderOnLoadComplete(true);
    EXPECT_FALSE(tutorial.HideLoaderOnLoadComplete());
    EXPECT_TRUE(Loader->View->IsShown);
    EXPECT_EQ(stack(), "6");
    Controller->DeleteCurrentSection();
    EXPECT_EQ(Tech::Transient::Count(), 3u) << "objects of a deleted section still exist"; // the section controller, the loading screen and its view
}

}
