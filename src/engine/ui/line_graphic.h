#pragma once
#include "engine/ui/graphic.h"

namespace Engine {

/// A line on the canvas. Its points are in canvas units, relative to the object's pivot.
class LineGraphic : public Graphic {
public:
    void SetPoints(std::vector<Vector2> points) { _points = std::move(points); }
    const std::vector<Vector2>& Points() const { return _points; }

    void OnDraw(Rect& rect, Brush& brush) override;

private:
    Field<std::vector<Vector2>> _points{this, "Points", Optional};
    Field<float> _thickness{this, "Thickness", 8.f};
    Field<float> _dash{this, "Dash", 0.f}; // length of the dashes and gaps, rounded to whole segments; 0: a solid line
};

/// A path of cubic Bezier curves: every third point lies on the path, the others are control points.
class BezierPath : public Component {
public:
    /// The point at 0..1 of the path's length, in canvas units relative to the object's pivot.
    Vector2 At(float share) const;
    void SetPoints(std::vector<Vector2> points) { _points = std::move(points); }

private:
    void measure() const;

    Field<std::vector<Vector2>> _points{this, "Points"};
    mutable std::vector<Vector2> _measured; // the points for which `_lengths` is valid
    mutable std::vector<float> _lengths;    // distance from the start, at regular steps of each curve
};

}
