#include "engine/ui/scroll_area.h"
#include "engine/core/app.h"
#include "engine/scene/stage.h"
#include "engine/scene/template.h"

namespace Engine {

namespace {

const Components::Known<ScrollArea> knownScrollArea("ScrollArea");

constexpr float KeptEachSecond = 0.13f; // share of the speed that remains after a second of gliding
constexpr float Pull = 160;             // strength of the spring that pulls the content back from beyond its end, or to the nearest row
constexpr float Slow = 400; // speed in canvas units per second; below it, the content snaps to a row
constexpr float LongestStep = 1 / 60.f; // seconds; with long steps the spring would oscillate
constexpr float Give = 0.55f; // movement of the content per movement of the finger, when it begins to move beyond its end

/// Returns how far the content moves beyond its end if the finger has pulled by `over` canvas units beyond this end. The content moves less than the
/// finger, and never more than the viewport's length.
float stretched(float over, float length) { return over * Give / (1 + std::abs(over) * Give / length); }
/// The inverse of `stretched`: returns how far the finger must pull to move the content by `beyond`. The limit 0.95 avoids a division by 0.
float pulled(float beyond, float length) { return beyond / (1 - std::min(std::abs(beyond) / length, 0.95f)) / Give; }

}

std::vector<Handle<ScrollArea>> ScrollArea::Above(const SceneObject& object) {
    std::vector<Handle<ScrollArea>> areas;
    for (SceneObject at = object; at; at = at.Parent())
        if (const auto area = at.Get<ScrollArea>()) areas.push_back(area);
    return areas;
}

Vector2 ScrollArea::place() const {
    const Vector3 position = _content->LocalPosition();
    return {position.X, position.Y};
}

ScrollArea::Room ScrollArea::room() const {
    const Box view = Rect::Of(Viewport()).Corners();
    const Box content = Around(Rect::Local(*_content), Rect::Of(_content).Corners());
    Room room{view.Max - content.Max, view.Min - content.Min};
    // Content smaller than the viewport stays in its upper left corner.
    if (room.Back.X > room.On.X) room.Back.X = room.On.X;
    if (room.Back.Y > room.On.Y) room.On.Y = room.Back.Y;
    return room;
}

std::vector<Box> ScrollArea::parts() const {
    const Affine content = Rect::Local(*_content);
    std::vector<Box> parts;
    for (const auto& child : (*_content).Children)
        if (child->Active) parts.push_back(Around(content * Rect::Local(*child), Rect::Of(*child).Corners()));
    if (parts.empty()) parts.push_back(Around(content, Rect::Of(_content).Corners()));
    return parts;
}

Vector2 ScrollArea::gap() const {
    const Room room = this->room();
    Vector2 gap = movable(room.Missing());
    // Aligns a row to the upper edge or, at the end of the content, the last row to the lower edge.
    if (!_restsOnRows || gap != Vector2{} || std::abs(_speed.Y) > Slow || room.On.Y < 1) return gap;
    const float edge = Rect::Of(Viewport()).Corners().Max.Y;
    for (const Box& row : parts())
        if (row.Min.Y < edge - 0.1f && row.Max.Y > edge + 0.1f) gap.Y = edge - (edge - row.Min.Y > row.Max.Y - edge ? row.Max.Y : row.Min.Y);
    return {0, std::clamp(gap.Y, room.Back.Y, room.On.Y)};
}

void ScrollArea::soften() const {
    Rect& view = Rect::Of(Viewport());
    view.FadesWithin = {};
    if (!_along || !_fades) return;
    const Box shown = view.Corners();
    for (const Box& part : parts()) {
        const auto cut = [&](float edge) {
            const float width = std::min({part.Max.Y - edge, edge - part.Min.Y, FadedHeight});
            return width < 0.5f ? 0 : width;
        };
        view.FadesWithin = {std::max(view.FadesWithin.X, cut(shown.Max.Y)), std::max(view.FadesWithin.Y, cut(shown.Min.Y))};
    }
}

Vector2 ScrollArea::ScrollPosition() const {
    const Room room = this->room();
    const Vector2 length = room.On - room.Back;
    return {length.X > 0 ? std::clamp(room.On.X / length.X, 0.f, 1.f) : 0, length.Y > 0 ? std::clamp(room.On.Y / length.Y, 0.f, 1.f) : 1};
}

void ScrollArea::SetScrollPosition(Vector2 position) {
    const Room room = this->room();
    _speed = {};
    const Vector2 before = place();
    move(room.On - (room.On - room.Back) * position);
    _from += place() - before; // a drag in progress continues from the new position
}

void ScrollArea::move(Vector2 way) {
    way = movable(way);
    Rect& rect = Rect::Of(_content);
    if (way != Vector2{}) rect.SetAnchoredPosition(rect.AnchoredPosition() + way);
    _placed = place();
}

void ScrollArea::beginDrag(const Pointer& pointer) {
    _isHeld = true;
    _finger = pointer.Finger;
    _speed = {};
    _placed = place();
    _dragged = {};
    const Vector2 missing = room().Missing(), size = Rect::Of(Viewport()).Size();
    _from = _placed + missing - Vector2{pulled(missing.X, size.X), pulled(missing.Y, size.Y)};
    _start = Rect::Of(Viewport()).ToPixels().Back(pointer.Position - pointer.Delta);
}

void ScrollArea::drag(const Pointer& pointer) {
    if (!_isHeld) beginDrag(pointer); // the newest finger was lifted, so an older one scrolls again
    if (_finger != pointer.Finger) return;
    const Vector2 before = place();
    _from += before - _placed; // code may have scrolled the content since the last touch event
    move(_from + WayOf(pointer) - before);
    const Vector2 missing = room().Missing(), size = Rect::Of(Viewport()).Size();
    move(missing - Vector2{stretched(missing.X, size.X), stretched(missing.Y, size.Y)});
    _dragged += place() - before;
}

Vector2 ScrollArea::WayOf(const Pointer& pointer) const {
    return pointer.Finger == _finger ? Rect::Of(Viewport()).ToPixels().Back(pointer.Position) - _start : Vector2{};
}

void ScrollArea::OnLateFrame() {
    run();
    soften();
}

void ScrollArea::run() {
    const float seconds = App::FrameSeconds();
    const Vector2 size = Rect::Of(Viewport()).Size();
    const bool isResized = std::exchange(_size, size) != size;
    if (_isHeld) { // measures the finger's speed, averaged, for the glide after the finger is lifted
        const Vector2 way = std::exchange(_dragged, {});
        if (seconds > 0) _speed = _speed + (way / seconds - _speed) * std::min(1.f, seconds * 14);
        return;
    }
    if (place() != _placed || isResized) { // code has moved the content, or the viewport was resized: the glide ends
        _speed = {};
        _placed = place();
        return;
    }
    for (float rest = seconds; rest > 0; rest -= LongestStep) glide(std::min(rest, LongestStep));
}

void ScrollArea::glide(float seconds) {
    const Vector2 missing = gap();
    if (_speed == Vector2{} && missing == Vector2{}) return;
    const auto next = [&](float speed, float gap) {
        if (gap != 0) return speed + (gap * Pull - speed * 2 * std::sqrt(Pull)) * seconds;
        if (!_runsOn || std::abs(speed) < 8) return 0.f; // below 8 units per second, the movement is hardly visible
        return speed * std::pow(KeptEachSecond, seconds);
    };
    _speed = {next(_speed.X, missing.X), next(_speed.Y, missing.Y)};
    move(_speed * seconds);
    const Vector2 left = gap();
    if (left != Vector2{} && left.Length() < 0.5f && _speed.Length() < 20) { // close to the rest position, and slow
        move(left);
        _speed = {};
    }
}

void ScrollArea::SetEnabled(bool enabled) {
    Widget::SetEnabled(enabled);
    _isHeld = false;
    _speed = {};
}

void ScrollArea::OnShow() {
    Rect::Of(Viewport()).CutsChildren = true;
    _isHeld = false;
    _speed = {};
}

bool ScrollArea::Handles(PointerKind kind) const {
    return kind == PointerKind::BeginDrag || kind == PointerKind::Drag || kind == PointerKind::EndDrag;
}

bool ScrollArea::TakesDrag(bool isAcross) const {
    const Room room = this->room();
    const Vector2 length = movable(room.On - room.Back);
    return (isAcross ? length.X : length.Y) > 1;
}

void ScrollArea::OnPointer(PointerKind kind, const Pointer& pointer) {
    if (kind == PointerKind::BeginDrag) beginDrag(pointer);
    if (kind == PointerKind::Drag) drag(pointer);
    if (kind == PointerKind::EndDrag && pointer.Finger == _finger) _isHeld = false;
}

}
