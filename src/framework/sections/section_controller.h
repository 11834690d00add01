#pragma once
#include "framework/sections/section.h"

namespace OrvaneFramework {

/// Moves the app from one section to the next, under the loading screen. Lives for the whole run.
class SectionController : public Tech::Transient {
public:
    explicit SectionController(const Ref<IScreenPresenter>& loadingScreen = {}, Ref<ISectionFactory> sectionFactory = {})
        : _loadingScreen(loadingScreen), _sectionFactory(std::move(sectionFactory)) {}

    /// A move has ended, with the section it led to.
    Event<ISection&> TransitionedToSection;
    /// The section the app is in. During a move there is none.
    Ref<ISection> CurrentSection;

    bool IsTransitioning() const { return _way != nullptr; }
    /// A load that `ShowLoadingScreen` was given is under way.
    bool IsOnLoadingScreen() const { return _loadTransient.Exists(); }

    /// Ends the current section with all its screens, then loads the next. Throws, and changes nothing, during another move and for the
    /// section the app is in. `transitionID` tells the reason in logs. The move is over when the returned object is deleted: whoever must
    /// be in that very section asks then, since one that can't be loaded gives way to another.
    Ref<Tech::Transient> TransitionToSection(int sectionID, const std::string& transitionID);
    /// Covers a load for as long as it lives.
    void ShowLoadingScreen(const Ref<Tech::Transient>& loadTransient);
    /// The next section opens on this screen instead of its own first one.
    void GotoScreenOnLoad(int screenID) { _screenOnLoad = screenID; }
    void CancelGotoScreenOnLoad() { _screenOnLoad.reset(); }
    void DeleteCurrentSection();

protected:
    /// At the start of each move: lets go of the pop-ups that were loaded on the way.
    virtual void clearPopups() {}
    /// For a player whose next section can't be loaded. By itself the same once more.
    virtual int sectionInsteadOf(int sectionID) { return sectionID; }
    /// That couldn't be loaded either, and the screen is empty.
    virtual void tellThatThereIsNone() {}

private:
    void beginMove();
    Routine move();
    Routine load();
    void endMove();
    void replaceNext();
    void lowerLoadingScreen();

    Tech::Link<IScreenPresenter> _loadingScreen;
    Ref<ISectionFactory> _sectionFactory;
    Tech::Link<Tech::Transient> _loadTransient;
    Ref<ISection> _nextSection;
    std::optional<int> _screenOnLoad;
    std::string _lastTransitionID;
    Ref<Tech::Transient> _way; // during a move
    bool _isReplaced = false;
};

}
