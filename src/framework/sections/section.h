#pragma once
#include "framework/screens/screen.h"

namespace OrvaneFramework {

/// A part of the app with screens of its own: the front end, a match, the tutorial.
struct ISection {
    virtual ~ISection() = default;
    virtual int SectionID() const = 0;
    virtual int DefaultScreenID() const { return 0; }
    /// False: a flow of the section itself lowers the loading screen.
    virtual bool HideLoaderOnLoadComplete() const { return false; }
    virtual void SetHideLoaderOnLoadComplete(bool) {}
    /// None until loaded.
    virtual Ref<IScreenController> ScreenController() const { return {}; }
    virtual Routine LoadAsync() { return {}; }
    virtual ScreenFuture TransitionToScreen(int screenID, bool clearScreenStack) = 0;
    virtual ScreenFuture TransitionBackAScreen() { return {}; }
    virtual void Delete() {}
};

struct ISectionFactory {
    virtual ~ISectionFactory() = default;
    /// Not loaded yet. Throws for an unknown number.
    virtual Ref<ISection> CreateSection(int sectionID) = 0;
};

/// The half of a section that stands in the scene.
struct ISectionView {
    virtual ~ISectionView() = default;
    virtual Routine LoadAsync() = 0;
    virtual void Delete() = 0;
};

}
