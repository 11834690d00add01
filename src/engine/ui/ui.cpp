#include "engine/ui/ui.h"
#include "engine/core/app.h"
#include "engine/core/device.h"
#include "engine/core/input.h"
#include "engine/scene/stage.h"
#include "engine/ui/button.h"
#include "engine/ui/pointer_router.h"
#include "engine/ui/scroll_area.h"
#include "engine/ui/surface.h"
#include "engine/ui/text_input.h"

namespace Engine::Ui {

namespace {

constexpr float Frame = 1 / 60.f;
constexpr int Hand = 90; // finger id that no touch screen uses

struct Aim {
    std::string Fault; // the reason why the object can't be touched; if not empty, the other members aren't set
    SceneObject Object;
    Vector2 Pixel;
};

bool isBelow(const SceneObject& object, const SceneObject& above) {
    for (SceneObject at = object; at; at = at.Parent())
        if (at == above) return true;
    return false;
}

SceneObject shown(const SceneObject& from, const std::string& name) {
    if (!from.Active()) return {};
    if (from.Name() == name) return from;
    for (const auto& child : from.Children())
        if (const auto found = shown(child, name)) return found;
    return {};
}

/// Finds an object by path or name. If several objects have this name, prefers a visible object, because the objects of closed screens still exist,
/// hidden.
SceneObject find(const std::string& path) {
    if (path.find('/') == std::string::npos)
        for (const auto& object : Scenes::TopLevel())
            if (const auto found = shown(object, path)) return found;
    return Scenes::Find(path);
}

/// Returns the point where a finger would touch the object (the middle of its visible part), or the reason why it can't be touched.
Aim aimAt(const std::string& path) {
    const SceneObject object = find(path);
    if (!object) return {"there is no " + path};
    if (!object.IsActiveInScene()) {
        SceneObject hidden = object;
        while (hidden.Active()) hidden = hidden.Parent();
        return {hidden.Path() + " is hidden"};
    }
    const auto canvas = Canvas::Outermost(object);
    if (!canvas) return {path + " isn't on a canvas"};
    canvas->Arrange();
    const Rect& rect = Rect::Of(object);
    Box seen = rect.OnScreen();
    for (const Rect* above = rect.Parent(); above; above = above->Parent()) {
        if (!above->CutsChildren) continue;
        seen = seen.Common(above->OnScreen());
        if (seen.IsEmpty()) return {path + " is scrolled out of " + above->Object().Path()};
    }
    seen = seen.Common({{}, Display().Size});
    if (seen.IsEmpty()) return {path + " is outside the screen"};
    const Vector2 pixel = seen.Min + seen.Size() / 2;
    const SceneObject hit = At(pixel);
    if (!hit) return {path + " doesn't accept touches"};
    if (!isBelow(hit, object)) return {hit.Path() + " lies above it"};
    return {{}, object, pixel};
}

/// Whether the object is on a gliding scroll area. A touch would only stop the area, not press the object.
bool glides(const SceneObject& object) {
    return std::ranges::any_of(ScrollArea::Above(object), [](const auto& area) { return area->IsGliding(); });
}

/// Like `aimAt`, but first waits while a press (or a drag, if `isPress` is false) would be ignored. A player also needs time to find the next target.
Aim aimInTimeAt(const std::string& path, bool isPress) {
    Aim aim = aimAt(path);
    while (aim.Fault.empty() && (PointerRouter::Current().HasJustGone(aim.Pixel) || (isPress && glides(aim.Object)))) {
        App::Step(Frame);
        aim = aimAt(path);
    }
    return aim;
}

void touch(Vector2 pixel, TouchPhase phase) {
    Input::TouchAt(pixel, phase, Hand);
    App::Step(Frame);
}

}

Outcome Press(const std::string& path) {
    const Aim aim = aimInTimeAt(path, true);
    if (!aim.Fault.empty()) return {aim.Fault};
    if (const auto button = aim.Object.Get<Button>(); button && !button->Interactable()) return {path + " is locked"};
    if (const auto input = aim.Object.Get<TextInput>(); input && !input->Interactable()) return {path + " is locked"};
    touch(aim.Pixel, TouchPhase::Began);
    touch(aim.Pixel, TouchPhase::Ended);
    return {};
}

Outcome Drag(const std::string& path, Vector2 by) {
    const Aim aim = aimInTimeAt(path, false);
    if (!aim.Fault.empty()) return {aim.Fault};
    constexpr int Steps = 12;
    touch(aim.Pixel, TouchPhase::Began);
    for (int i = 1; i <= Steps; ++i) touch(aim.Pixel + by * (static_cast<float>(i) / Steps), TouchPhase::Moved);
    touch(aim.Pixel + by, TouchPhase::Ended);
    return {};
}

Outcome Type(const std::string& path, const std::string& text) {
    if (const Outcome pressed = Press(path); !pressed) return pressed;
    const auto input = TextInput::Focused();
    if (!input) return {path + " isn't a text field"};
    while (!input->Value().empty()) {
        const std::size_t length = input->Value().size();
        input->EraseLast();
        if (input->Value().size() >= length) break; // a handler has restored the text
    }
    input->Insert(text);
    App::Step(Frame);
    if (input) input->End();
    return {};
}

std::string Read() {
    std::string all;
    for (const auto& top : Scenes::TopLevel())
        for (const auto& text : top.GetAllBelow<Text>())
            if (text->Object().IsActiveInScene() && text->Enabled() && !text->Value().empty())
                all += text->Object().Path() + ": " + text->Value() + "\n";
    return all;
}

bool StepUntil(const std::function<bool()>& wanted, float seconds) {
    for (float spent = 0; !wanted(); spent += Frame) {
        if (spent >= seconds) return false;
        App::Step(Frame);
    }
    return true;
}

SceneObject At(Vector2 pixel) {
    Node* node = Surface::Current().At(pixel);
    return node ? node->Self() : SceneObject();
}

}
