#pragma once
#include "framework/screens/screen.h"

namespace OrvaneFramework {

/// A part of the app with its own screens: the front end, a match or the tutorial.
struct ISection {
    virtual ~ISection() = default;
    virtual int SectionID() const = 0;
    virtual int DefaultScreenID() const { return 0; }
    /// True: the loading screen is hidden when the section has loaded. False: other code hides it later, when the player can begin.
    virtual bool HideLoaderOnLoadComplete() const { return false; }
    virtual void SetHideLoaderOnLoadComplete(bool) {}
    /// Null until the section has created its screens, which it does while it loads.
    virtual Ref<IScreenController> ScreenController() const { return {}; }
    virtual Routine LoadAsync() { return {}; }
    virtual ScreenFuture TransitionToScreen(int screenID, bool clearScreenStack) = 0;
    virtual ScreenFuture TransitionBackAScreen() { return {}; }
    virtual void Delete() {}
};

struct ISectionFactory {
    virtual ~ISectionFactory() = default;
    /// Creates a section without loading it. Throws if the id is unknown.
    virtual Ref<ISection> CreateSection(int sectionID) = 0;
};

/// The part of a section that consists of scene objects.
struct ISectionView {
    virtual ~ISectionView() = default;
    virtual Routine LoadAsync() = 0;
    virtual void Delete() = 0;
};

}
