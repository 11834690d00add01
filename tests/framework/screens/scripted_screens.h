/*
 * Replaces views, screens, sections and their factories by versions whose loading time, failures
 * and input a test can control. `Test` connects them: the section controller asks `Sections` for a
 * section, whose `LoadAsync` creates a screen controller with a `Factory`, which in turn creates a
 * `Screen` and its `ScriptedView`. Views write to the global `Story` and read the global fault
 * ids, so these must be reset before a test starts.
 */
#pragma once
#include "framework/screens/screen_controller.h"
#include "framework/screens/screen_presenter.h"
#include "framework/sections/section_controller.h"
#include "tests/tech/flow/flow_fixture.h"

/// Sections and screens that are controlled by a test, and record what happens to them.
namespace Scripted {

using namespace OrvaneFramework;
using Tech::New;

inline std::string Story; // "+1": screen 1 was entered; "-1": screen 1 was left
// Faults chosen by id also strike views that are yet to be created, for instance in a section that
// isn't loaded. The flags in `ScriptedView` only affect one existing view.
inline int FaultyToLoad = -1, FaultyAfterLoading = -1; // ids of screens that fail; -1: none

struct ScriptedModel : IScreenModel {};
struct Models : IScreenModels {
    // Ignores the type, so all screens that use the same `Models` share one place for their model.
    Ref<IScreenModel>& place(std::type_index) override { return _model; }
    Ref<IScreenModel> _model;
};

struct ScriptedView : Tech::Transient, virtual IScreenView {
    explicit ScriptedView(int id, float loadSeconds) : ID(id), LoadSeconds(loadSeconds) {}
    // Reads `LoadSeconds` when loading starts, so a test can still change it after the view has
    // been created.
    Routine LoadAsync() override { co_await Tech::Seconds(LoadSeconds); }
    // A failed load doesn't throw in `LoadAsync`; it shows as false here. A view without a fault
    // returns true even before it was loaded.
    bool HasLoaded() const override { return !Fails && ID != FaultyToLoad; }
    void SetActive(bool active) override { IsShown = active; }
    void HandleInput() override {
        // Counts before the throw, so failed calls are included.
        ++Inputs;
        if (ID == FaultyAfterLoading) throw std::runtime_error("HandleInput fails");
    }
    void Delete() override { Transient::Delete(); }
    void EnteredScreen() override {
        // Throws before `Story` is extended, so only successful entries are recorded.
        if (FailsToEnter || ID == FaultyAfterLoading) throw std::runtime_error("EnteredScreen fails");
        Story += "+" + std::to_string(ID);
    }
    void ExitedScreen() override {
        if (ID == FaultyAfterLoading) throw std::runtime_error("ExitedScreen fails");
        Story += "-" + std::to_string(ID);
    }
    const int ID;
    float LoadSeconds;
    bool IsShown = false, Fails = false, FailsToEnter = false;
    int Inputs = 0;
};

struct Screen : ScreenPresenter<ScriptedView, ScriptedModel> {
    Screen(Ref<ScriptedView> view, IScreenModels& models) : ScreenPresenter(std::move(view), models, "Screen") {
        // The view isn't a dependant of its screen. Without this handler it would outlive the
        // screen, and the tests that count objects would fail.
        On(Deleted, [this] { View->Delete(); });
    }
    int ScreenID() const override { return View->ID; }
    bool IsBackEnabled() const override { return BackEnabled; }
    bool BackEnabled = true;
};

/// Creates screens that belong to `owner`.
struct Factory : IScreenFactory {
    explicit Factory(Tech::Transient& owner) : Owner(owner) {}
    // Each call creates a new view without faults of its own, which is how a screen that once
    // failed gets another chance.
    Ref<IScreenPresenter> CreatePresenter(int id) override { return Owner->AddDependant(New<Screen>(New<ScriptedView>(id, 0.1f), Store)); }
    Tech::Link<Tech::Transient> Owner;
    Models Store;
};

struct Section : Tech::Transient, ISection {
    Section(int id, SectionController& controller) : ID(id), Controller(controller) {}
    int SectionID() const override { return ID; }
    int DefaultScreenID() const override { return 0; }
    bool HideLoaderOnLoadComplete() const override { return HideLoader; }
    void SetHideLoaderOnLoadComplete(bool hide) override { HideLoader = hide; }
    Ref<IScreenController> ScreenController() const override { return Screens; }
    Routine LoadAsync() override {
        // Fails before `Screens` is set, so a failed section has no screen controller.
        if (Fails) throw std::runtime_error("the section fails to load");
        // The section owns the controller and, through the factory, also the screens, so deleting
        // the section removes all of them.
        Screens = AddDependant(New<OrvaneFramework::ScreenController>(*Controller, std::vector{0, 1, 2}, std::make_shared<Factory>(*this)));
        const auto loading = Screens->LoadAllScreens();
        // The section counts as loaded only after the loading of its three screens has ended.
        co_await loading;
    }
    // Needs `Screens`, so it can't be called before `LoadAsync` has created it.
    ScreenFuture TransitionToScreen(int id, bool clear) override { return Screens->TransitionToScreen(id, clear); }
    ScreenFuture TransitionBackAScreen() override { return Screens->TransitionBackAScreen(); }
    void Delete() override { Transient::Delete(); }

    const int ID;
    bool HideLoader = true, Fails = false;
    Tech::Link<SectionController> Controller;
    Ref<OrvaneFramework::ScreenController> Screens;
};

struct Sections : ISectionFactory {
    Ref<ISection> CreateSection(int id) override {
        // The id selects the behaviour: 1 leaves the loading screen open, 3 is created but fails
        // to load, and above 3 even the creation fails. 0 and 2 have no peculiarities.
        if (id > 3) throw std::invalid_argument("no such section");
        const auto section = New<Section>(id, *Controller);
        section->HideLoader = id != 1;
        section->Fails = id == 3;
        return section;
    }
    Tech::Link<SectionController> Controller;
};

/// Provides a section controller with a loading screen. The loading screen's id is 9.
struct Test : FlowTest {
    Test() {
        // These globals keep their values from one test to the next.
        Story.clear();
        FaultyToLoad = FaultyAfterLoading = -1;
        Loader = New<Screen>(New<ScriptedView>(9, 0.0f), LoaderModels);
        const auto sections = std::make_shared<Sections>();
        Controller = New<SectionController>(Loader, sections);
        // The controller needs the factory in its constructor, so the link back can only be set
        // now. `CreateSection` uses it and mustn't run earlier.
        sections->Controller = Controller;
    }
    Models LoaderModels;
    Ref<Screen> Loader;
    Ref<SectionController> Controller;
};

}
