#pragma once
#include "engine/ui/widget.h"
#include <array>

namespace Engine {

/// Reports touches on an object; can be added at run time. The object's whole rect receives touches.
class PointerArea final : public Widget {
public:
    /// The event for a kind of touch. Once the event has a listener, this object receives touches of this kind instead of its ancestors.
    Event<const Pointer&>& On(PointerKind kind) { return _events[static_cast<std::size_t>(kind)]; }
    /// True: vertical drags go to an ancestor, such as a scrolling page.
    bool OnlyAcross = false;

    bool TakesTouch() const override { return true; }
    bool Handles(PointerKind kind) const override { return _events[static_cast<std::size_t>(kind)].HasListeners(); }
    bool TakesDrag(bool isAcross) const override { return Widget::TakesDrag(isAcross) && (isAcross || !OnlyAcross); }
    void OnPointer(PointerKind kind, const Pointer& pointer) override { On(kind).Raise(pointer); }

private:
    std::array<Event<const Pointer&>, 8> _events;
};

}
