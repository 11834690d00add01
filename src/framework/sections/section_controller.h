#pragma once
#include "tech/flow/flow.h"

namespace OrvaneFramework {

using Engine::Ref;

struct IScreenPresenter;

/// A part of the app with screens of its own: the front end, a match, the tutorial.
struct ISection {
    virtual ~ISection() = default;
    virtual int SectionID() const = 0;
    virtual Ref<Tech::Flow::Future<Ref<IScreenPresenter>>> TransitionToScreen(int screenID, bool clearScreenStack) = 0;
};

/// Knows the section the app is in. During a move there is none.
class SectionController : public Tech::Flow::Transient {
public:
    Ref<ISection> CurrentSection;

    /// The next section opens on this screen instead of its own first one.
    void GotoScreenOnLoad(int screenID) { _screenOnLoad = screenID; }

protected:
    std::optional<int> _screenOnLoad;
};

}
