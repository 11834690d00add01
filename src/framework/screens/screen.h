#pragma once
// A screen consists of a presenter (behaviour) and a view (display). Each section has a `ScreenController` for its screens.
#include "tech/flow/flow.h"

namespace OrvaneFramework {

using Engine::Event;
using Engine::Ref;
using Engine::Routine;

struct IScreenPresenter {
    virtual ~IScreenPresenter() = default;
    virtual int ScreenID() const = 0;
    virtual bool IsLoading() const = 0;
    virtual bool HasLoaded() const = 0;
    virtual bool IsDeleted() const = 0;
    /// False: the player can neither leave this screen nor return to it with the back key.
    virtual bool IsBackEnabled() const = 0;
    virtual Routine LoadAsync() = 0;
    virtual void SetActive(bool active) = 0;
    /// Pauses the screen until `Resume` is called, even if the player leaves the screen and returns to it meanwhile. Used by pop-ups, for example.
    virtual void Pause() = 0;
    virtual void Resume() = 0;
    /// Called in each frame while the screen is loaded and running.
    virtual void HandleInput() = 0;
};

/// Base interface of the views of all screens and pop-ups. Derived interfaces must inherit it virtually.
struct IScreenView {
    virtual ~IScreenView() = default;
    virtual Routine LoadAsync() = 0;
    /// False after `LoadAsync`: loading has failed.
    virtual bool HasLoaded() const { return true; }
    virtual void SetActive(bool active) = 0;
    /// Called in each frame while the presenter is loaded and not paused, even before the screen is first entered. Exception: a
    /// `FrontEndScreenPresenter` calls it only while its screen is active.
    virtual void HandleInput() = 0;
    virtual void Delete() = 0;
    virtual void EnteredScreen() = 0;
    virtual void ExitedScreen() = 0;
};

struct IScreenFactory {
    virtual ~IScreenFactory() = default;
    /// Creates a presenter with its view.
    virtual Ref<IScreenPresenter> CreatePresenter(int screenID) = 0;
};

/// A future whose value is the presenter that has become active. If the section ends or the screen can't be opened, the future is deleted without a
/// value.
using ScreenFuture = Ref<Tech::Future<Ref<IScreenPresenter>>>;

/// The screens of a section, and the stack of screens that the player has opened.
class IScreenController {
public:
    virtual ~IScreenController() = default;

    /// `TransitionedToNewScreen` is raised after a screen was opened, `TransitionedBackAScreen` after the player went back to an earlier one.
    /// Argument: the new active screen.
    Event<const Ref<IScreenPresenter>&> TransitionedToNewScreen, TransitionedBackAScreen;

    /// Null until the first screen is opened.
    virtual Ref<IScreenPresenter> ActiveScreen() const = 0;
    virtual bool CanGoBackAScreen() const = 0;
    /// Throws if the type is unknown.
    virtual Ref<IScreenPresenter> GetScreenPresenterOfType(int screenType) const = 0;
    /// Opens a screen. Loads it first if necessary.
    virtual ScreenFuture TransitionToScreen(int screenID, bool clearScreenStack) = 0;
    virtual ScreenFuture TransitionToScreen(const Ref<IScreenPresenter>& screenPresenter, bool clearScreenStack) = 0;
    virtual ScreenFuture TransitionBackAScreen() = 0;
};

}
