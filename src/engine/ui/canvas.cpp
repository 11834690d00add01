/*
 * Fits widgets to the screen with one scale, which the outermost canvas computes and nested ones
 * request through the canvases above them. The order is inherited in the same way, unless a canvas
 * has its own. `OnShow` registers the canvas with `Surface` and, if its rect has no parent,
 * arranges it at once; `OnHide` removes it again.
 */
#include "engine/ui/canvas.h"
#include "engine/core/device.h"
#include "engine/scene/stage.h"
#include "engine/ui/surface.h"

namespace Engine {

static const Components::Known<Canvas> knownCanvas("Canvas");

static Canvas* canvasAbove(const SceneObject& object) {
    for (Node* node = (*object).Parent; node; node = node->Parent)
        for (const auto& one : node->Components)
            if (auto* canvas = dynamic_cast<Canvas*>(one.get())) return canvas;
    return nullptr;
}

int Canvas::Order() const {
    if (_order != Inherited) return _order;
    const Canvas* above = canvasAbove(_object);
    return above ? above->Order() : 0;
}
void Canvas::SetOrder(int order) { _order = order; }

void Canvas::SetMatch(float match) {
    _match = match;
    ++Node::SizeChanges;
    Fit();
}

Handle<Canvas> Canvas::Outermost(const SceneObject& object) {
    Handle<Canvas> top = object.Get<Canvas>();
    for (SceneObject at = object.Parent(); at; at = at.Parent())
        if (const auto canvas = at.Get<Canvas>()) top = canvas;
    return top;
}

float Canvas::Scale() const {
    if (const Canvas* above = canvasAbove(_object)) return above->Scale();
    const Vector2 screen = Display().Size;
    // Interpolates logarithmically, so that `_match` 0.5 is the geometric mean.
    const float wide = std::log2(screen.X / ReferenceSize.X), high = std::log2(std::min(screen.Y / ReferenceSize.Y, screen.X / Narrowest));
    // With a match of 1, a screen of 1200 x 1000 gets min(0.89, 1200 / 1500) = 0.8, so the canvas
    // measures 1500 x 1250 units.
    return std::exp2(wide + (high - wide) * _match);
}

Vector2 Canvas::ScreenSize() const { return Display().Size / Scale(); }

void Canvas::Fit() {
    Rect& rect = Place();
    if (rect.Parent()) return;
    const float scale = Scale();
    // The position is that of the pivot, so it has to move with the pivot for the canvas to cover
    // the screen.
    const Vector2 pivot = Display().Size * rect.Pivot();
    (*_object).Position = {pivot.X, pivot.Y, 0};
    (*_object).Scale = {scale, scale, scale};
}

void Canvas::Arrange() { Surface::Current().Arrange(*_object); }

void Canvas::OnShow() {
    ++Node::SizeChanges;
    Surface::Current().Add(*this);
    if (!Place().Parent()) Arrange();
}
void Canvas::OnHide() { Surface::Current().Remove(*this); }

}
