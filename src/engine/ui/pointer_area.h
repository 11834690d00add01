#pragma once
#include "engine/ui/widget.h"
#include <array>

namespace Engine {

/// Hears what fingers do on any object; may be added at run time. Its whole rect takes touches.
class PointerArea final : public Widget {
public:
    /// Listening to a kind makes this object a receiver of that kind, before those above it.
    Event<const Pointer&>& On(PointerKind kind) { return _events[static_cast<std::size_t>(kind)]; }
    /// Drags up and down go to what lies above it, such as the page.
    bool OnlyAcross = false;

    bool TakesTouch() const override { return true; }
    bool Handles(PointerKind kind) const override { return _events[static_cast<std::size_t>(kind)].HasListeners(); }
    bool TakesDrag(bool isAcross) const override { return Widget::TakesDrag(isAcross) && (isAcross || !OnlyAcross); }
    void OnPointer(PointerKind kind, const Pointer& pointer) override { On(kind).Raise(pointer); }

private:
    std::array<Event<const Pointer&>, 8> _events;
};

}
