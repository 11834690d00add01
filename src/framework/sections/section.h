#pragma once
#include "framework/screens/screen.h"

namespace OrvaneFramework {

/// A part of the app with screens of its own: the front end, a match, the tutorial.
struct ISection {
    virtual ~ISection() = default;
    virtual int SectionID() const = 0;
    virtual int DefaultScreenID() const = 0;
    /// False: a flow of the section itself lowers the loading screen.
    virtual bool HideLoaderOnLoadComplete() const = 0;
    virtual void SetHideLoaderOnLoadComplete(bool hide) = 0;
    /// None until loaded.
    virtual Ref<IScreenController> ScreenController() const = 0;
    virtual Routine LoadAsync() = 0;
    virtual ScreenFuture TransitionToScreen(int screenID, bool clearScreenStack) = 0;
    virtual ScreenFuture TransitionBackAScreen() = 0;
    virtual void Delete() = 0;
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
