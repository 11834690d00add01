/*
 * Small independent components that size, place or draw parts of a screen. Two of them wait
 * briefly and then stretch their object, and one of these also derives the cells of a grid from
 * the new width. The others follow an object with a shadow, draw part of a curve, and choose a
 * sprite by number.
 */
#include "view/ui/layout_widgets.h"
#include "engine/core/console.h"
#include "engine/scene/template.h"

namespace View {

using Engine::Components::Known;
using Engine::Rect;
using Engine::Vector2;

static const Known<SetGridChildSize> gridSize("SetGridChildSize");
static const Known<ResetSelfAchorsPos> resetAnchors("ResetSelfAchorsPos");
static const Known<SimpleShadowCardFollow> shadow("SimpleShadowCardFollow");
static const Known<BezierCurveLineRenderer> bezier("BezierCurveLineRenderer");
static const Known<SpriteRarityChanger> rarity("SpriteRarityChanger");

// With both offsets at zero, the edges lie on the anchors.
static void stretch(const Engine::SceneObject& object) {
    auto& rect = Rect::Of(object);
    rect.SetOffsetMin({});
    rect.SetOffsetMax({});
}

Engine::Routine SetGridChildSize::setSize() {
    co_await Engine::Seconds(0.5f);
    // Must come before the width is read, because the cells are computed from the stretched size.
    stretch(_object);
    const float width = Rect::Of(_object).Size().X;
    // Example: a width of 1000, a spacing of 0.1 and a `_divWidth` of 4 give cells of (1000 - 400)
    // / 4 = 150 and spaces of 100 / 4 = 25.
    const float cell = (width - width * _spacingProcent * _divWidth) / _divWidth, space = width * _spacingProcent / _divWidth;
    const auto grid = _object.Get<Engine::Grid>();
    grid->SetCellSize({cell, cell / _aspectRatio});
    grid->SetSpacing({space, space});
}

Engine::Routine ResetSelfAchorsPos::reset() {
    co_await Engine::Seconds(0.1f);
    stretch(_object);
}

void SimpleShadowCardFollow::OnLateFrame() {
    if (_locksRotation) _object.SetRotation(_startRotation);
    auto position = _followObj->Position();
    // Measured before Y is locked, or it would be 0 whenever `_locksY` is set. An object 1 above
    // the locked height, with a `_maxHeight` of 4, gives 0.25, a quarter of the way from the
    // smallest to the largest scale.
    const float height = std::clamp((position.Y - _lockedYPos) / _maxHeight, 0.f, 1.f);
    if (_locksY) position.Y = _lockedYPos;
    _object.SetPosition(position);
    if (!_scales) return;
    const float scale = _minScale + (_maxScale - _minScale) * height;
    _object.SetLocalScale({scale, scale, scale});
}

void BezierCurveLineRenderer::UpdateLines(float progress) {
    if (!_bezierCurve.Exists() || !_lineRenderer.Exists()) return;
    // The count is rounded down, and the maximum keeps a negative progress from becoming a huge
    // size.
    std::vector<Vector2> points(static_cast<std::size_t>(std::max(_totalPoints * progress, 0.f)));
    // Divides by the full count, not by the current one, so points already drawn stay in place as
    // the line grows. With 20 points and a progress of 0.5, ten points cover 0 to 0.45.
    for (std::size_t i = 0; i < points.size(); ++i) points[i] = _bezierCurve->At(static_cast<float>(i) / _totalPoints);
    _lineRenderer->SetPoints(std::move(points));
}

void SpriteRarityChanger::SetSpriteByID(int id) {
    if (!_sprites.Exists() || _sprites->GetListSize() == 0)
        return Engine::Console::Write(Engine::LogKind::Error, "Gameobject" + _object.Name() + "doesn't have RaritySpriteList");
    // A number past the end of the list shows the first sprite.
    _object.Get<Engine::Image>()->SetPicture(_sprites->GetData(id < _sprites->GetListSize() ? id : 0));
}

}
