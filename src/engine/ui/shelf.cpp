#include "engine/scene/stage.h"
#include "engine/scene/template.h"
#include "engine/ui/rect.h"
#include "engine/ui/widget.h"

namespace Engine {

/// Arranges its children side by side, sharing the parent's width. If they would become too narrow, the shelf is wider than its parent, and a scroll
/// area moves it.
class Shelf final : public Widget {
public:
    void OnArrange(Rect& rect) override;

private:
    Field<float> _gap{this, "Gap", 18.f};
    Field<float> _margin{this, "Margin", 0.f}; // space at the left and the right end
    Field<float> _narrowest{this, "Narrowest", 0.f};
    Field<float> _widest{this, "Widest", 0.f}; // 0: no limit
    Field<bool> _showsWhole{this, "ShowsWhole", false}; // true: if the shelf scrolls, no child is cut off at the ends
};

/// Arranges its children in a column. The children get this object's width and keep their height. Hidden children leave no gap. The object's height
/// follows its content.
class Shelves final : public Widget {
public:
    void OnArrange(Rect& rect) override;

private:
    Field<float> _gap{this, "Gap", 18.f};
    Field<float> _above{this, "Above", 0.f}, _below{this, "Below", 0.f};
};

static const Components::Known<Shelf> shelf("Shelf");
static const Components::Known<Shelves> shelves("Shelves");

void Shelf::OnArrange(Rect& rect) {
    const auto& children = (*_object).Children;
    const auto count = std::ranges::count_if(children, [](const auto& child) { return child->Active; });
    if (count == 0 || !rect.Parent()) return;
    const float gaps = _gap * static_cast<float>(count - 1) + 2 * _margin, room = rect.Parent()->Size().X;
    float width = (room - gaps) / static_cast<float>(count);
    if (width < _narrowest) {
        const float wide = room - 2 * _margin + _gap;
        width = _showsWhole ? wide / std::max(1.f, std::floor(wide / (_narrowest + _gap))) - _gap : *_narrowest;
    }
    if (_widest > 0) width = std::min<float>(width, _widest);
    const Vector2 size{std::max(room, width * static_cast<float>(count) + gaps), rect.Size().Y};
    if (size != rect.Size()) rect.SetSize(size);
    float at = _margin;
    for (const auto& child : children) {
        if (!child->Active) continue;
        Rect::Of(*child).PutAt({at, 0}, {width, size.Y});
        at += width + _gap;
    }
}

void Shelves::OnArrange(Rect& rect) {
    float down = _above;
    for (const auto& child : (*_object).Children) {
        if (!child->Active) continue;
        Rect& one = Rect::Of(*child);
        const float height = one.Size().Y;
        one.PutAt({0, -down}, {rect.Size().X, height});
        down += height + _gap;
    }
    const Vector2 size{rect.Size().X, down - _gap + _below};
    if (size != rect.Size()) rect.SetSize(size);
}

}
