/*
 * Lays out an object's active children in centred rows, or one per row, and can fit the object's
 * height to them. Measuring and arranging share `pack`, which refills `_places` and `_empty` and
 * returns the needed size; packs inside packs are measured recursively. `OnArrange` therefore
 * packs again for the final width before it moves anything.
 */
#include "engine/ui/pack.h"
#include "engine/scene/stage.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"

namespace Engine {

static const Components::Known<Pack> knownPack("Pack");

Vector2 Pack::NeededSize(const SceneObject& object, float width) {
    if (const auto pack = object.Get<Pack>()) return pack->NeededSize(width);
    if (const auto text = object.Get<Text>()) {
        if (text->SaysNothing()) return {};
        const Vector2 size = text->NeededSize(width);
        return {std::min(width, std::ceil(size.X) + 8), std::ceil(size.Y)};
    }
    const Vector2 own = Rect::Of(object).Size();
    if (!object.Get<Button>() || own.X < own.Y * 1.5f) return {std::min(own.X, width), own.Y};
    // A button gets wider than its rect if its label and a margin for the thumb need more space.
    const auto label = object.GetBelow<Text>();
    // A button of 200 by 100 with a label 180 wide gets 180 + 75 = 255, if `width` allows.
    return {std::min(width, std::max(own.X, label ? label->NeededSize().X + own.Y * 0.75f : 0)), own.Y};
}

Vector2 Pack::pack(float width) {
    _places.clear();
    _empty.clear();
    if (_widest > 0) width = std::min(width, *_widest);
    const float room = width - _margin->X - _margin->Z;
    std::size_t first = 0;
    Vector2 next, used; // relative to the upper left corner, y downwards
    float row = 0;
    const auto endRow = [&] {
        // `next.X` includes a gap after the last item, so it is added back: with a room of 300,
        // two items of 100 and a gap of 20, the shift is (300 - 240 + 20) / 2 = 40.
        const float shift = (room - next.X + _gap) / 2;
        for (; first < _places.size(); ++first) {
            auto& [one, corner, size] = _places[first];
            corner = {_margin->X + corner.X + shift, -_margin->Y - corner.Y - (row - size.Y) / 2};
        }
        used = {std::max(used.X, next.X - _gap), next.Y + row};
        next = {0, next.Y + row + _gap};
        row = 0;
    };
    for (const auto& child : (*_object).Children) {
        if (!child->Active) continue;
        const SceneObject object = child->Self();
        Vector2 size = NeededSize(object, room);
        // Rounded down so that the row still fits: three abreast in 320 with a gap of 20 get 93
        // each.
        if (_abreast > 0 && size.X > 0) size.X = std::floor((room + _gap) / static_cast<float>(*_abreast) - _gap);
        if (size.X <= 0 || size.Y <= 0) {
            if (object.Get<Pack>()) _empty.push_back(&Rect::Of(object));
            continue;
        }
        // An item too wide for the room still gets a row, because a row ends only if it already
        // holds something.
        if (next.X > 0 && (_isColumn || next.X + size.X > room + 0.5f)) endRow();
        _places.push_back({&Rect::Of(object), next, size});
        next.X += size.X + _gap;
        row = std::max(row, size.Y);
    }
    if (first < _places.size()) endRow();
    return _places.empty() ? Vector2{} : used + Vector2{_margin->X + _margin->Z, _margin->Y + _margin->W};
}

Vector2 Pack::NeededSize(float width) {
    return pack(width);
}

void Pack::OnArrange(Rect& rect) {
    Vector2 size = rect.Size();
    const Vector2 needed = pack(size.X);
    if (_fitsContent) {
        const Rect* parent = rect.Parent();
        const float height = std::max(needed.Y, parent && _fillsParent ? parent->Size().Y : 0);
        if (height != size.Y) rect.SetSize({size.X, height});
        size.Y = height;
    }
    // Centres the rows vertically; content taller than the object starts at the top instead.
    const float drop = std::max(0.f, (size.Y - needed.Y) / 2);
    for (auto& place : _places) place.Corner.Y -= drop;
    // An unchanged layout touches no rects.
    if (_places == _put) return;
    for (const auto& place : _places) place.One->PutAt(place.Corner, place.Size);
    for (auto* one : _empty) one->PutAt({}, {}); // empty packs get the size 0, which also hides their background
    std::swap(_put, _places);
}

}
