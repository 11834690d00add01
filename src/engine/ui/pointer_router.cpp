#include "engine/ui/pointer_router.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/scene/stage.h"
#include "engine/ui/surface.h"
#include "engine/ui/text_input.h"

namespace Engine {

namespace {

bool handles(const Node& node, PointerKind kind) {
    return std::any_of(node.Components.begin(), node.Components.end(), [kind](const auto& one) {
        const auto* widget = dynamic_cast<const Widget*>(one.get());
        return widget && widget->Enabled() && widget->Handles(kind);
    });
}

SceneObject nearest(Node* from, PointerKind kind) {
    while (from && !handles(*from, kind)) from = from->Parent;
    return from ? from->Self() : SceneObject();
}

/// To all components of that object. A handler may hide or destroy anything, so each is asked again.
void send(const SceneObject& to, PointerKind kind, const Pointer& pointer) {
    const auto node = to.Lock();
    if (!node || node->Destroyed) return;
    for (const auto& one : std::vector(node->Components)) {
        auto* widget = dynamic_cast<Widget*>(one.get());
        if (!widget || !node->ActiveInScene || !widget->Enabled() || !widget->Handles(kind)) continue;
        App::Guard([&] { widget->OnPointer(kind, pointer); });
    }
}

}

PointerRouter& PointerRouter::Current() {
    static PointerRouter router;
    return router;
}

void PointerRouter::Step() {
    for (const Touch& touch : std::vector(Input::Touches())) {
        if (touch.Phase == TouchPhase::Began) {
            began(touch);
            continue;
        }
        const auto place = std::find_if(_fingers.begin(), _fingers.end(), [&](const Finger& one) { return one.Now.Finger == touch.Finger; });
        if (place == _fingers.end()) continue;
        moved(*place, touch.Position);
        if (touch.Phase != TouchPhase::Ended) continue;
        Finger last = std::move(*place);
        _fingers.erase(place);
        ended(last);
    }
}

bool PointerRouter::HasJustGone(Vector2 pixel) const {
    constexpr double SecondTouch = 0.25;
    const double since = Clock::Uptime() - _clicked.At;
    if (since < 0 || since >= SecondTouch || !_clicked.Place.Holds(pixel)) return false;
    const auto node = _clicked.Button.Lock();
    return !node || node->Destroyed || !node->ActiveInScene;
}

void PointerRouter::began(const Touch& touch) {
    std::erase_if(_fingers, [&](const Finger& one) { return one.Now.Finger == touch.Finger; });
    if (HasJustGone(touch.Position)) return;
    Node* hit = Surface::Current().At(touch.Position);
    Finger finger;
    finger.Now = {touch.Finger, touch.Position, {}, hit ? hit->Self() : SceneObject()};
    finger.Start = touch.Position;
    finger.Up = nearest(hit, PointerKind::Up);
    finger.Click = nearest(hit, PointerKind::Click);
    const SceneObject down = nearest(hit, PointerKind::Down);
    TextInput::Touched(finger.Click);
    hover(finger, hit);
    send(down, PointerKind::Down, finger.Now);
    _fingers.push_back(std::move(finger));
}

void PointerRouter::hover(Finger& finger, Node* over) {
    const SceneObject entered = nearest(over, PointerKind::Enter), toLeave = nearest(over, PointerKind::Exit);
    if (!(toLeave == finger.ToLeave)) send(std::exchange(finger.ToLeave, toLeave), PointerKind::Exit, finger.Now);
    if (!(entered == finger.Entered)) send(finger.Entered = entered, PointerKind::Enter, finger.Now);
}

void PointerRouter::moved(Finger& finger, Vector2 position) {
    finger.Now.Delta = position - finger.Now.Position;
    if (finger.Now.Delta == Vector2{}) return;
    finger.Now.Position = position;
    hover(finger, Surface::Current().At(position));
    if (!finger.IsDragging) beginDrag(finger);
    if (finger.IsDragging) send(finger.Drag, PointerKind::Drag, finger.Now);
}

void PointerRouter::beginDrag(Finger& finger) {
    if (!finger.Now.Pressed) return;
    const auto canvas = Canvas::Above(finger.Now.Pressed);
    if (!canvas || (finger.Now.Position - finger.Start).Length() < DragDistance * canvas->Scale()) return;
    Node* from = &*finger.Now.Pressed;
    finger.BeginDrag = nearest(from, PointerKind::BeginDrag);
    finger.Drag = nearest(from, PointerKind::Drag);
    finger.EndDrag = nearest(from, PointerKind::EndDrag);
    if (!finger.BeginDrag && !finger.Drag && !finger.EndDrag) return; // then it stays a press
    finger.IsDragging = true;
    finger.Click = {};
    Pointer whole = finger.Now;
    whole.Delta = finger.Now.Position - finger.Start;
    send(finger.BeginDrag, PointerKind::BeginDrag, whole);
    if (!(finger.Up == finger.Drag)) send(std::exchange(finger.Up, {}), PointerKind::Up, finger.Now);
}

void PointerRouter::ended(Finger& finger) {
    finger.Now.Delta = {};
    Node* over = Surface::Current().At(finger.Now.Position);
    const bool isClick = finger.Click && nearest(over, PointerKind::Click) == finger.Click;
    send(finger.Up, PointerKind::Up, finger.Now);
    if (finger.IsDragging) send(finger.EndDrag, PointerKind::EndDrag, finger.Now);
    if (isClick) {
        const auto& button = Rect::Of(finger.Click);
        _clicked = {finger.Click, Around(button.ToPixels(), button.Corners()), Clock::Uptime()};
        send(finger.Click, PointerKind::Click, finger.Now);
    }
    hover(finger, nullptr);
}

}
