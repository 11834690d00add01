/*
 * Supplies pop-ups and screens without graphics for tests of the code that shows them.
 * `ScreensTest` hands its `PopUpFactory` to the global `PopUps`. When a presenter is requested,
 * the factory makes a `PopUpView`, keeps it in `Views` and wraps it in a presenter. A test reaches
 * that view through `view`, to set its flags or to read what the presenter passed to it. `open`
 * replaces the current section and the screens in `Screens`; the constructor calls it once, so a
 * test needs it only for other screens.
 */
#pragma once
#include "logic/screens/popups/message_pop_ups.h"
#include "logic/screens/popups/pop_ups.h"
#include "tests/framework/screens/scripted_screens.h"
#include "tests/logic/player_fixture.h"

using Engine::Ref;
using Logic::Globals;
using Logic::PopUpScreenType;
using Tech::New;
using Tech::Routine;

/// A screen's view without graphics. Loading takes `LoadSeconds`.
template <class TInterface> struct ViewOf : Tech::Transient, TInterface {
    Routine LoadAsync() override {
        // Counted before the wait, so a load that is still running is included.
        ++Loads;
        co_await Tech::Seconds(LoadSeconds);
    }
    void SetActive(bool active) override { IsShown = active; }
    void HandleInput() override {}
    // The call names `Transient`, because an unqualified one would call this method again without
    // end.
    void Delete() override { Transient::Delete(); }
    void EnteredScreen() override {}
    void ExitedScreen() override {}

    float LoadSeconds = 0;
    int Loads = 0;
    bool IsShown = false;
};

/// Implements the views of all pop-ups that `PopUpFactory` creates.
struct PopUpView : ViewOf<Logic::IYesNoPopUpScreenView>, Logic::ITryAgainPopUpView, Logic::IOKPopUpScreenView {
    void SetToFront() override {}
    void SetUI(const std::string& title, const std::string&, const std::string&, const std::string&) override { Title = title; }
    void SetUI(const std::string& title, const std::string&, const std::string&) override { Title = title; }
    void SetMessage(const std::string&) override {}
    void ClosePopup() override { Dismissed.Raise(); }
    void EnteredScreen() override {
        // The event is raised from inside the call that enters the pop-up, not in a later frame.
        if (ClosesAtOnce) Dismissed.Raise();
    }
    std::string Title;
    bool Fails = false; // true: its `PlainPopUp` can't be loaded
    bool ClosesAtOnce = false;
};

template <PopUpScreenType TType> struct PlainPopUp : Logic::PopUpScreenPresenter {
    explicit PlainPopUp(Ref<PopUpView> view) : PopUpScreenPresenter(std::move(view)) {}
    PopUpScreenType Type() const override { return TType; }
    void PostLoad() override {
        // Thrown before the base class does its part of `PostLoad`, so the presenter never gets
        // past loading. The cast to a reference would throw `std::bad_cast` for a view of another
        // class.
        if (dynamic_cast<PopUpView&>(*View).Fails) throw std::runtime_error("no such image");
        PopUpScreenPresenter::PostLoad();
    }
};

struct PopUpFactory : OrvaneFramework::IScreenFactory {
    Ref<OrvaneFramework::IScreenPresenter> CreatePresenter(int id) override {
        const auto type = static_cast<PopUpScreenType>(id);
        // A second pop-up of the same type replaces the view in the map, so a reference that a
        // test got from `view` earlier may no longer be the current one.
        const auto view = Views[type] = New<PopUpView>();
        switch (type) {
        case PopUpScreenType::OK: return New<Logic::OkPopUpPresenter>(view);
        case PopUpScreenType::YesNo: return New<Logic::YesNoPopUpPresenter>(view);
        case PopUpScreenType::TryAgain: return New<Logic::TryAgainPopUpPresenter>(view);
        case PopUpScreenType::Waiting: return New<Logic::WaitingPopUpPresenter>(view);
        case PopUpScreenType::Go: return New<PlainPopUp<PopUpScreenType::Go>>(view);
        case PopUpScreenType::OKError: return New<Logic::OkErrorPopUpPresenter>(view);
        // The presenter reports `Flag` as its type, even though its view is stored under the
        // requested type.
        default: return New<PlainPopUp<PopUpScreenType::Flag>>(view); // tests with this factory show no other types
        }
    }
    std::map<PopUpScreenType, Ref<PopUpView>> Views; // the latest view of each type
};

/// Base of tests with pop-ups and screens. Provides a section with three plain screens.
struct ScreensTest : PlayerTest, Engine::Listener {
    ScreensTest() {
        // The controller must be set before `open`, which takes it from the globals.
        Globals::SectionController = New<Logic::WendrockSectionController>();
        Globals::PopUps = New<Logic::PopUps>(Made);
        open(Logic::SectionType::FrontEnd, {0, 1, 2});
    }
    /// Opens a section with these screens and shows the first one.
    void open(Logic::SectionType type, std::vector<int> screens) {
        const auto& controller = Globals::SectionController;
        controller->DeleteCurrentSection();
        const auto section = New<Scripted::Section>(static_cast<int>(type), *controller);
        section->Screens = Screens = section->AddDependant(
            New<OrvaneFramework::ScreenController>(*controller, screens, std::make_shared<Scripted::Factory>(*section)));
        Screens->LoadAllScreens();
        // The steps grow with the number of screens, so that all are loaded before the first is
        // shown: three screens get 3 * 4 + 2 = 14.
        step(static_cast<int>(screens.size()) * 4 + 2);
        // Set directly, without a transition between sections.
        controller->CurrentSection = section;
        // Reads the first element, so `screens` must not be empty.
        Screens->TransitionToScreen(screens[0], false);
    }
    // `at` throws if no pop-up of this type has been created yet.
    PopUpView& view(PopUpScreenType type) { return *Made->Views.at(type); }
    bool isScreenRunning() const {
        return dynamic_cast<Tech::Service&>(*Screens->ActiveScreen()).ServiceState() == Tech::Service::State::Running;
    }
    static Logic::PopUps& popUps() { return *Globals::PopUps; }
    /// Loads the pop-up without showing it.
    template <class T> Ref<T> get() {
        const auto future = popUps().GetPopup<T>();
        // Two steps are enough because a new view has a `LoadSeconds` of 0.
        step(2);
        return future->Value;
    }

    // Initialized before the constructor's body runs, which passes it to `PopUps`.
    Ref<PopUpFactory> Made = std::make_shared<PopUpFactory>();
    Ref<OrvaneFramework::ScreenController> Screens;
};
