#pragma once
// A full screen is a pair: a presenter that decides and a view that shows. Each section keeps its own in a `ScreenController`.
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
    /// False: going back skips this screen.
    virtual bool IsBackEnabled() const = 0;
    virtual Routine LoadAsync() = 0;
    virtual void SetActive(bool active) = 0;
    /// For others, such as a pop-up in front: the screen then stays paused, also when it is left and entered again, until `Resume`.
    virtual void Pause() = 0;
    virtual void Resume() = 0;
    /// Each frame while running, once loaded.
    virtual void HandleInput() = 0;
};

/// Interfaces of views derive from this one virtually.
struct IScreenView {
    virtual ~IScreenView() = default;
    virtual Routine LoadAsync() = 0;
    /// Asked when `LoadAsync` is over: it may have broken off.
    virtual bool HasLoaded() const { return true; }
    virtual void SetActive(bool active) = 0;
    /// Also called while hidden, until the screen is first left.
    virtual void HandleInput() = 0;
    virtual void Delete() = 0;
    virtual void EnteredScreen() = 0;
    virtual void ExitedScreen() = 0;
};

struct IScreenFactory {
    virtual ~IScreenFactory() = default;
    /// With its view.
    virtual Ref<IScreenPresenter> CreatePresenter(int screenID) = 0;
};

/// Arrives with the presenter that became active. Deleted without one when the section ends first, or the screen could not be loaded.
using ScreenFuture = Ref<Tech::Future<Ref<IScreenPresenter>>>;

/// The screens of one section, and the way the player took through them.
class IScreenController {
public:
    virtual ~IScreenController() = default;

    /// Forward and back, with the new active screen.
    Event<const Ref<IScreenPresenter>&> TransitionedToNewScreen, TransitionedBackAScreen;

    /// None before the first screen.
    virtual Ref<IScreenPresenter> ActiveScreen() const = 0;
    virtual bool CanGoBackAScreen() const = 0;
    /// Throws for an unknown number.
    virtual Ref<IScreenPresenter> GetScreenPresenterOfType(int screenType) const = 0;
    /// Loads the screen first where needed.
    virtual ScreenFuture TransitionToScreen(int screenID, bool clearScreenStack) = 0;
    virtual ScreenFuture TransitionToScreen(const Ref<IScreenPresenter>& screenPresenter, bool clearScreenStack) = 0;
    virtual ScreenFuture TransitionBackAScreen() = 0;
};

}
