#pragma once
#include "engine/ui/grid.h"
#include "engine/ui/image.h"
#include "engine/ui/line_graphic.h"
#include "view/ui/sprite_lists.h"

namespace View {

/// Calculates the cell size of a grid from the grid's width. Does this shortly after the start, when the width is known.
class SetGridChildSize final : public Engine::Component {
private:
    void OnStart() override { Run(setSize()); }
    Engine::Routine setSize();
    Engine::Field<float> _divWidth{this, "divWidth", 3.f};               // number of columns
    Engine::Field<float> _aspectRatio{this, "aspectRatio", 2.f};         // width of a cell divided by its height
    Engine::Field<float> _spacingProcent{this, "spacingProcent", 0.1f}; // gap between cells, as a share of a column's width
};

/// Makes its element fill the area between its anchors, shortly after the start.
class ResetSelfAchorsPos final : public Engine::Component {
private:
    void OnStart() override { Run(reset()); }
    Engine::Routine reset();
};

/// A shadow that stays under a card and grows as the card rises.
class SimpleShadowCardFollow final : public Engine::Component {
private:
    void OnStart() override { _startRotation = _object.Rotation(); }
    void OnLateFrame() override;

    Engine::Field<Engine::SceneObject> _followObj{this, "followObj"};
    Engine::Field<bool> _locksY{this, "doLockY", false}, _locksRotation{this, "doLockRotation", false}, _scales{this, "doScale", false};
    Engine::Field<float> _lockedYPos{this, "lockedYPos", 0.f};
    Engine::Field<float> _minScale{this, "minScale", 1.f}, _maxScale{this, "maxScale", 2.f}, _maxHeight{this, "maxHeight", 10.f};
    Engine::Quaternion _startRotation;
};

/// Draws a path, or only its first part.
class BezierCurveLineRenderer final : public Engine::Component {
public:
    /// `progress`: the part of the path to draw, from 0 to 1.
    void UpdateLines(float progress);

private:
    Engine::Field<Engine::BezierPath> _bezierCurve{this, "bezierCurve", Engine::Optional};
    Engine::Field<Engine::LineGraphic> _lineRenderer{this, "lineRenderer", Engine::Optional};
    Engine::Field<float> _totalPoints{this, "totalPoints", 100.f};
};

/// Shows the image for a card's rarity.
class SpriteRarityChanger final : public Engine::Component {
public:
    void SetSpriteByID(int id);

private:
    Engine::Field<Engine::Ref<RaritySpriteList>> _sprites{this, "sprites", Engine::Optional};
};

}
