#include "engine/ui/pointer_router.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/device.h"
#include "engine/scene/stage.h"
#include "engine/ui/scroll_area.h"
#include "engine/ui/surface.h"
#include "engine/ui/text_input.h"

namespace Engine {

namespace {

template <class F> SceneObject nearest(Node* from, F isWanted) {
    const auto holds = [&](const auto& component) {
        const auto* widget = dynamic_cast<const Widget*>(component.get());
        return widget && widget->Enabled() && isWanted(*widget);
    };
    while (from && std::none_of(from->Components.begin(), from->Components.end(), holds)) from = from->Parent;
    return from ? from->Self() : SceneObject();
}

SceneObject nearest(Node* from, PointerKind kind) {
    return nearest(from, [kind](const Widget& widget) { return widget.Handles(kind); });
}

/// Stops scroll areas that glide under the finger. Returns true if an area was gliding; then the touch presses nothing, but can still scroll.
bool stop(const SceneObject& touched) {
    bool wasGliding = false;
    for (const auto& area : ScrollArea::Above(touched)) {
        if (area->IsHeld()) continue;
        wasGliding |= area->IsGliding();
        area->StopMovement();
    }
    return wasGliding;
}

/// Sends an event to all widgets of an object that handle this kind. Checks the object before each call, because a handler can hide or destroy any
/// object.
void send(const SceneObject& to, PointerKind kind, const Pointer& pointer) {
    const auto node = to.Lock();
    if (!node) return;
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
    // The frame that removes the button can be long, and the player sees its result only afterwards.
    const bool isThere = isClickedThere();
    if (isThere || _clicked.WasThere) _clicked.At = Clock::Uptime();
    _clicked.WasThere = isThere;
    if (const Vector2 screen = Display().Size; std::exchange(_screen, screen) != screen)
        for (Finger& one : std::exchange(_fingers, {})) {
            one.Click = {};
            ended(one);
        }
    for (const Touch& touch : std::vector(Input::Touches())) {
        if (touch.Phase == TouchPhase::Began) {
            began(touch);
            continue;
        }
        const auto place = std::ranges::find_if(_fingers, [&](const Finger& one) { return one.Now.Finger == touch.Finger; });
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
    const double since = Clock::Uptime() - _clicked.At; // negative if a test has restarted the clock
    return since >= 0 && since < SecondTouch && _clicked.Place.Holds(pixel) && !isClickedThere() && !meetsClicked(pixel);
}

bool PointerRouter::meetsClicked(Vector2 pixel) const { return nearest(Surface::Current().At(pixel), PointerKind::Click) == _clicked.Button; }

bool PointerRouter::isClickedThere() const {
    const auto node = _clicked.Button.Lock();
    return node && node->ActiveInScene && meetsClicked(Rect::Of(*node).ToPixels()(_clicked.Spot));
}

void PointerRouter::began(const Touch& touch) {
    // A touch has no end if a test has restarted the app meanwhile.
    std::erase_if(_fingers, [&](const Finger& one) { return one.Now.Finger == touch.Finger; });
    if (HasJustGone(touch.Position)) return;
    Node* hit = Surface::Current().At(touch.Position);
    Finger finger;
    finger.Now = {touch.Finger, touch.Position, {}, hit ? hit->Self() : SceneObject()};
    finger.Start = touch.Position;
    SceneObject down;
    if (!stop(finger.Now.Pressed)) {
        finger.Up = nearest(hit, PointerKind::Up);
        finger.Click = nearest(hit, PointerKind::Click);
        down = nearest(hit, PointerKind::Down);
    }
    TextInput::Touched(finger.Click);
    hover(finger, hit);
    send(down, PointerKind::Down, finger.Now);
    _fingers.push_back(std::move(finger));
}

void PointerRouter::hover(Finger& finger, Node* over) {
    const SceneObject now = nearest(over, PointerKind::Enter); // widgets that handle `Enter` also handle `Exit`
    if (now == finger.Over) return;
    send(std::exchange(finger.Over, now), PointerKind::Exit, finger.Now);
    send(now, PointerKind::Enter, finger.Now);
}

void PointerRouter::moved(Finger& finger, Vector2 position) {
    finger.Now.Delta = position - finger.Now.Position;
    if (finger.Now.Delta == Vector2{}) return;
    finger.Now.Position = position;
    hover(finger, Surface::Current().At(position));
    if (!finger.Drag) beginDrag(finger);
    send(finger.Drag, PointerKind::Drag, finger.Now);
}

void PointerRouter::beginDrag(Finger& finger) {
    if (!finger.Now.Pressed) return;
    const Vector2 way = finger.Now.Position - finger.Start;
    const float across = std::abs(way.X), along = std::abs(way.Y), enough = DragDistance * Canvas::Outermost(finger.Now.Pressed)->Scale();
    const auto isFar = [&](bool isAcross) { return way.Length() >= (isAcross ? 2 * enough : enough); };
    if (!isFar(across > along)) return;
    const auto taker = [&](bool isAcross) {
        return nearest(&*finger.Now.Pressed, [isAcross](const Widget& widget) { return widget.TakesDrag(isAcross); });
    };
    finger.Drag = taker(across > along);
    // Accepts slanting movements, and long swipes across an object that scrolls in the other direction.
    const bool isSlanting = std::min(across, along) >= enough, isSwipe = way.Length() >= 3 * enough;
    if (!finger.Drag && (isSlanting || isSwipe) && isFar(across <= along)) finger.Drag = taker(across <= along);
    if (!finger.Drag) return;
    finger.Click = {};
    finger.Now.Delta = way;
    send(finger.Drag, PointerKind::BeginDrag, finger.Now);
    finger.Now.Delta = {}; // `BeginDrag` has already reported the movement
    // Releases the pressed object, unless it is the dragged object, which is released when the finger is lifted.
    if (finger.Up != finger.Drag) send(std::exchange(finger.Up, {}), PointerKind::Up, finger.Now);
}

void PointerRouter::ended(Finger& finger) {
    finger.Now.Delta = {};
    Node* over = Surface::Current().At(finger.Now.Position);
    const bool isClick = finger.Click && nearest(over, PointerKind::Click) == finger.Click;
    send(finger.Up, PointerKind::Up, finger.Now);
    send(finger.Drag, PointerKind::EndDrag, finger.Now);
    if (isClick && finger.Click) { // a handler of `Up` can have destroyed the button
        const auto& button = Rect::Of(finger.Click);
        _clicked = {finger.Click, button.OnScreen(), button.ToPixels().Back(finger.Now.Position), Clock::Uptime(), true};
        send(finger.Click, PointerKind::Click, finger.Now);
    }
    hover(finger, nullptr);
}

}
