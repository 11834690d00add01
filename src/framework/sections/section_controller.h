#pragma once
#include "framework/sections/section.h"

namespace OrvaneFramework {

/// Switches between sections, behind the loading screen. Exists for the whole run.
class SectionController : public Tech::Transient {
public:
    explicit SectionController(const Ref<IScreenPresenter>& loadingScreen = {}, Ref<ISectionFactory> sectionFactory = {})
        : _loadingScreen(loadingScreen), _sectionFactory(std::move(sectionFactory)) {}

    /// Raised at the end of a transition, with the new section.
    Event<ISection&> TransitionedToSection;
    /// The current section; null during a transition.
    Ref<ISection> CurrentSection;

    bool IsTransitioning() const { return _way != nullptr; }
    /// True until the object last passed to `ShowLoadingScreen` is deleted.
    bool IsOnLoadingScreen() const { return _loadTransient.Exists(); }

    /// Ends the current section with all its screens, and loads the next one. Throws during another transition, and if the section is the current
    /// one. `transitionID` is the reason, for logs. The returned object is deleted at the end. Check `CurrentSection` then, because another section
    /// replaces one that can't be loaded.
    Ref<Tech::Transient> TransitionToSection(int sectionID, const std::string& transitionID);
    /// Shows the loading screen until `loadTransient` is deleted.
    void ShowLoadingScreen(const Ref<Tech::Transient>& loadTransient);
    /// The next section opens with this screen instead of its default one.
    void GotoScreenOnLoad(int screenID) { _screenOnLoad = screenID; }
    void CancelGotoScreenOnLoad() { _screenOnLoad.reset(); }
    void DeleteCurrentSection();

protected:
    /// Called at the start of each transition, to release loaded pop-ups.
    virtual void clearPopups() {}
    /// The section to load if `sectionID` can't be loaded. By default, retries the same one.
    virtual int sectionInsteadOf(int sectionID) { return sectionID; }
    /// Called if the replacement can't be loaded either, to inform the player.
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
    Ref<Tech::Transient> _way; // null if there is no transition
    bool _isReplaced = false;
};

}
