#pragma once
#include "engine/ui/graphic.h"

namespace Engine {

/// A line on the canvas, its points in canvas units from the object's pivot.
class LineGraphic : public Graphic {
public:
    void SetPoints(std::vector<Vector2> points) { _points = std::move(points); }
    const std::vector<Vector2>& Points() const { return _points; }

    void OnDraw(Rect& rect, Brush& brush) override;

private:
    Field<std::vector<Vector2>> _points{this, "Points", Optional};
    Field<float> _thickness{this, "Thickness", 8.f};
    Field<float> _dash{this, "Dash", 0.f}; // length of each stroke and of the gap after it; 0: unbroken
};

/// A smooth path through every third of its points; the two between them pull it.
class BezierPath : public Component {
public:
    /// The point at 0..1 of its length, in canvas units from the object's pivot.
    Vector2 At(float share) const;
    void SetPoints(std::vector<Vector2> points) { _points = std::move(points); }

private:
    void measure() const;

    Field<std::vector<Vector2>> _points{this, "Points"};
    mutable std::vector<Vector2> _measured; // the points that were measured
    mutable std::vector<float> _lengths;    // from the start, at even steps of each piece
};

}
