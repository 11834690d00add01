#pragma once
#include "framework/sections/section.h"

namespace OrvaneFramework {

/// Switches between sections while the loading screen is shown. Exists until the app ends.
class SectionController : public Tech::Transient {
public:
    explicit SectionController(const Ref<IScreenPresenter>& loadingScreen = {}, Ref<ISectionFactory> sectionFactory = {})
        : _loadingScreen(loadingScreen), _sectionFactory(std::move(sectionFactory)) {}

    /// Raised at the end of a transition, unless no section could be loaded. Argument: the new section.
    Event<ISection&> TransitionedToSection;
    /// Null until the first section has loaded, while the next section loads, and if no section could be loaded.
    Ref<ISection> CurrentSection;

    bool IsTransitioning() const { return _transition != nullptr; }
    /// True until the object last passed to `ShowLoadingScreen` is deleted.
    bool IsOnLoadingScreen() const { return _loadTransient.Exists(); }

    /// Ends the current section with all its screens, and loads the section `sectionID`. Throws if this is the current section, or if another
    /// transition is running. `transitionID`: the reason, for logs. The returned object is deleted when the transition has ended. Then check
    /// `CurrentSection`, which is another section or null if `sectionID` couldn't be loaded.
    Ref<Tech::Transient> TransitionToSection(int sectionID, const std::string& transitionID);
    /// Shows the loading screen until `loadTransient` is deleted. During a transition, the loading screen can stay open for longer.
    void ShowLoadingScreen(const Ref<Tech::Transient>& loadTransient);
    /// Makes the next section open with this screen instead of its default one.
    void GotoScreenOnLoad(int screenID) { _screenOnLoad = screenID; }
    void CancelGotoScreenOnLoad() { _screenOnLoad.reset(); }
    void DeleteCurrentSection();

protected:
    /// Called before each section loads, to release loaded pop-ups.
    virtual void clearPopups() {}
    /// Returns the section to load if `sectionID` can't be loaded. By default, retries the same section.
    virtual int sectionInsteadOf(int sectionID) { return sectionID; }
    /// Informs the player that neither the section nor its replacement could be loaded.
    virtual void showNoSectionError() {}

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
    Ref<Tech::Transient> _transition; // null if no transition is running
    bool _isReplaced = false;
};

}
