#include "engine/core/device.h"
#include "engine/scene/template.h"
#include "engine/ui/widget.h"

namespace Engine {

/// Gives the object another position and size on narrow screens, where anchors alone would cause overlaps.
class Narrow final : public Widget {
public:
    void OnArrange(Rect& rect) override;
    void OnCopied(const Component& from) override { _isThere = static_cast<const Narrow&>(from)._isThere; }

private:
    Field<float> _below{this, "Below", DisplayInfo::NarrowShape};
    // the new position applies only if the parent's width is between these values, in canvas units
    Field<float> _from{this, "From", -1e6f}, _to{this, "To", 1e6f};
    Field<Vector2> _anchorMin{this, "AnchorMin", Vector2{}}, _anchorMax{this, "AnchorMax", Vector2{}}, _pivot{this, "Pivot", Vector2{}};
    Field<Vector2> _size{this, "Size", Vector2{}}, _position{this, "Position", Vector2{}};
    bool _isThere = false;
};

static const Components::Known<Narrow> narrow("Narrow");

void Narrow::OnArrange(Rect& rect) {
    const float room = rect.Parent() ? rect.Parent()->Size().X : *_from;
    const bool isWanted = Display().Shape() < _below && room >= _from && room < _to;
    if (isWanted == _isThere) return;
    _isThere = !_isThere;
    const Vector2 low = rect.AnchorMin(), high = rect.AnchorMax(), pivot = rect.Pivot(), size = rect.OffsetMax() - rect.OffsetMin(),
                  position = rect.AnchoredPosition();
    rect.SetAnchorMin(_anchorMin);
    rect.SetAnchorMax(_anchorMax);
    rect.SetPivot(_pivot);
    const Vector2 corner = *_position - *_size * *_pivot;
    rect.SetOffsetMin(corner);
    rect.SetOffsetMax(corner + *_size);
    // Keeps the replaced values, to restore them if the screen becomes wider, for example when a phone is folded.
    _anchorMin = low, _anchorMax = high, _pivot = pivot, _size = size, _position = position;
}

}
