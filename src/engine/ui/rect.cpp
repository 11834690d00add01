/*
 * Calculates an object's size and position from anchors, pivot and extra size, and writes the
 * position into its node. A changed anchor, pivot or extra size raises the global counter
 * `Node::SizeChanges`; `Size` and `Settle` recalculate when the count stored in the node differs.
 * `_placed` holds the position last written. If the node is elsewhere, `follow` converts the move
 * to `_position`, which must happen before `place` writes again.
 */
#include "engine/ui/rect.h"
#include "engine/core/device.h"
#include "engine/scene/stage.h"
#include "engine/ui/canvas.h"

namespace Engine {

namespace {

const Components::Known<Rect> knownRect("Rect");

void sizesChange() { ++Node::SizeChanges; }

// An equal value leaves the counter alone, so the caches stay valid. A new pivot counts too,
// because the children's origins depend on it.
template <class T> void change(Field<T>& field, T value) {
    if (field.Get() == value) return;
    field = value;
    sizesChange();
}

// Parents come first: a child's `Parent()` is null until its parent has a rect.
void giveRects(Node& node) {
    Rect::Of(node).Settle();
    for (const auto& child : node.Children) giveRects(*child);
}

/// Gives each object that is placed on a canvas its rect immediately, so that its size is valid before the next frame.
void placed(const SceneObject& object) {
    sizesChange();
    Node& node = *object;
    const bool isCanvas =
        std::any_of(node.Components.begin(), node.Components.end(), [](const auto& one) { return dynamic_cast<Canvas*>(one.get()); });
    // Objects outside a canvas get no rect here; the search goes down until it meets a canvas.
    if (isCanvas || (node.Parent && node.Parent->Rect)) return giveRects(node);
    for (const auto& child : node.Children) placed(child->Self());
}

const bool hooked = (Scenes::Placed = placed, true);

}

Rect& Rect::Of(Node& node) {
    if (!node.Rect) {
        for (const auto& one : node.Components)
            if (auto* rect = dynamic_cast<Rect*>(one.get())) node.Rect = rect;
        sizesChange(); // the sizes of its descendants may change
        if (!node.Rect) {
            const auto made = std::make_shared<Rect>();
            node.Rect = made.get();
            Stage::Current().Attach(node, made);
        }
    }
    return static_cast<Rect&>(*node.Rect);
}

Rect* Rect::Parent() const {
    const Node* parent = node().Parent;
    return parent ? static_cast<Rect*>(parent->Rect) : nullptr;
}

const std::vector<Widget*>& Rect::widgets() const {
    const auto& all = node().Components;
    for (; _known < all.size(); ++_known) // components can be added, but not removed
        if (auto* widget = dynamic_cast<Widget*>(all[_known].get())) {
            _widgets.push_back(widget);
            if (auto* canvas = dynamic_cast<Canvas*>(widget)) _canvas = canvas;
        }
    return _widgets;
}

/// The copied object has the same position. Without `_placed`, it would look as if code had moved the object there.
void Rect::OnCopied(const Component& from) { _placed = static_cast<const Rect&>(from)._placed; }

// ---- sizes are calculated from the parent's size and cached until any size changes

Vector2 Rect::Size() const {
    // Static, so one call that sees a new screen size invalidates the cached sizes of all nodes.
    static Vector2 screen;
    if (const Vector2 now = Display().Size; now != screen) {
        screen = now;
        sizesChange();
    }
    Node& own = node();
    if (std::exchange(own.Measured, Node::SizeChanges) == Node::SizeChanges) return own.Size;
    if (const Rect* parent = Parent()) {
        const Vector2 share = AnchorMax() - AnchorMin();
        // With a parent 400 wide, anchors 0 and 1 and an extra of -40, the width is 360. Equal
        // anchors don't need the parent's size.
        return own.Size = share == Vector2{} ? *_extra : parent->Size() * share + _extra;
    }
    const Canvas* top = canvas();
    return own.Size = top ? top->ScreenSize() : *_extra;
}

// With anchors 0 and 1, pivot 0.25 and a parent 400 wide whose pivot is 0.5, x is 400 * (0.25 -
// 0.5) = -100.
Vector2 Rect::origin() const {
    const Rect* parent = Parent();
    if (!parent) return {};
    const Vector2 anchor = AnchorMin() + (AnchorMax() - AnchorMin()) * Pivot();
    return parent->Size() * (anchor - parent->Pivot());
}

void Rect::follow() const {
    const Vector3 now = node().Position;
    if (Vector2{now.X, now.Y} != _placed) _position = Vector2{now.X, now.Y} - origin();
}

/// Applies the shortcuts `Hang` and `Inset` to the fields for which they stand.
void Rect::unfold() {
    // Must come before `Inset`, which replaces the anchors but calculates with the pivot set here.
    if (std::exchange(_hang.IsSet, false))
        for (auto* point : {&_anchorMin, &_anchorMax, &_pivot}) *point = *_hang;
    if (!std::exchange(_inset.IsSet, false)) return;
    const Vector4 edge = *_inset;
    _anchorMin = Vector2{};
    _anchorMax = Vector2{1, 1};
    _extra = Vector2{-edge.X - edge.Z, -edge.Y - edge.W};
    // Margins 10 20 30 40 and a centred pivot give an extra of (-40, -60) and the position (10,
    // 40) + (-20, -30) = (-10, 10).
    _position = Vector2{edge.X, edge.W} + *_extra * Pivot();
}

void Rect::Settle() {
    if (_hang.IsSet || _inset.IsSet) {
        unfold();
        sizesChange();
    }
    if (Parent()) {
        const Vector3 now = node().Position;
        // Compares the position too, because code can move an object without changing a size.
        if (std::exchange(node().Settled, Node::SizeChanges) == Node::SizeChanges && Vector2{now.X, now.Y} == _placed) return;
        follow();
        return place();
    }
    Size(); // notices a change of the screen's size
    if (auto* top = canvas()) top->Fit();
}

void Rect::place() {
    if (!Parent()) return;
    _placed = origin() + _position;
    Vector3& position = node().Position;
    position = {_placed.X, _placed.Y, position.Z};
}

Vector2 Rect::AnchoredPosition() const {
    follow();
    return _position;
}
void Rect::SetAnchoredPosition(Vector2 position) {
    _position = position;
    place();
}

void Rect::SetAnchorMin(Vector2 anchor) {
    // Must precede the change: a move by code is measured from the origin of the old anchors.
    follow();
    change(_anchorMin, anchor);
    place();
}
void Rect::SetAnchorMax(Vector2 anchor) {
    follow();
    change(_anchorMax, anchor);
    place();
}
void Rect::SetPivot(Vector2 pivot) {
    follow();
    change(_pivot, pivot);
    place();
}

Vector2 Rect::OffsetMin() const { return AnchoredPosition() - *_extra * Pivot(); }
Vector2 Rect::OffsetMax() const { return OffsetMin() + _extra; }
// Keeps the upper right corner: with offsets 0 and 100, a new minimum of 20 gives an extra of 80.
void Rect::SetOffsetMin(Vector2 offset) {
    const Vector2 high = OffsetMax();
    change(_extra, high - offset);
    SetAnchoredPosition(offset + *_extra * Pivot());
}
void Rect::SetOffsetMax(Vector2 offset) {
    const Vector2 low = OffsetMin();
    change(_extra, offset - low);
    SetAnchoredPosition(low + *_extra * Pivot());
}

void Rect::SetSize(Vector2 size) {
    follow();
    const Rect* parent = Parent();
    change(_extra, parent ? size - parent->Size() * (AnchorMax() - AnchorMin()) : size);
    place();
}

void Rect::Fill() {
    change(_anchorMin, {});
    change(_anchorMax, {1, 1});
    change(_pivot, {0.5f, 0.5f});
    change(_extra, {});
    SetAnchoredPosition({});
}

void Rect::PutAt(Vector2 corner, Vector2 size) {
    change(_anchorMin, {0, 1});
    change(_anchorMax, {0, 1});
    change(_extra, size);
    // Corner (10, -20), size (100, 40) and a centred pivot give the position (60, -40).
    SetAnchoredPosition({corner.X + size.X * Pivot().X, corner.Y - size.Y * (1 - Pivot().Y)});
}

Box Rect::Corners() const {
    const Vector2 size = Size(), low = size * Pivot() * -1;
    return {low, low + size};
}

Affine Rect::Local(const Node& node) {
    // the usual case: no rotation
    if (node.Rotation == Quaternion{}) return {{node.Scale.X, 0}, {0, node.Scale.Y}, {node.Position.X, node.Position.Y}};
    const Vector3 across = node.Rotation * Vector3{node.Scale.X, 0, 0}, up = node.Rotation * Vector3{0, node.Scale.Y, 0};
    return {{across.X, across.Y}, {up.X, up.Y}, {node.Position.X, node.Position.Y}};
}

Affine Rect::ToPixels() const {
    Affine place;
    // Parents are multiplied from the left, so that the object's own transform applies first.
    for (const Node* at = &node(); at; at = at->Parent) place = Local(*at) * place;
    return place;
}

}
