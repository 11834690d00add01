#pragma once
#include "engine/render/painter.h"
#include "engine/scene/component.h"

namespace Engine {

/// Makes a new mesh each frame, in the world's own space.
class Effect : public Component {
public:
    /// Without a shape nothing is drawn.
    virtual MeshDraw Draw() const = 0;
};

/// Draws where its object was in the last moments, as the stripe behind a ball.
class Trail final : public Effect {
public:
    /// From the newest end to the oldest.
    const Gradient& Tint() const { return _tint.Get(); }
    void SetTint(Gradient tint) { _tint = std::move(tint); }
    float Seconds() const { return _seconds; }
    void SetSeconds(float seconds) { _seconds = seconds; }
    /// Drops the points, so that an object moved elsewhere draws no streak.
    void Clear() { _points.clear(); }

    MeshDraw Draw() const override;

private:
    void OnHide() override { Clear(); }
    void OnLateFrame() override;
    struct Point {
        Vector3 Place;
        double Time;
    };
    Field<Gradient> _tint{this, "Tint", Gradient{{{0, {1, 1, 1, 0.9f}}, {1, {1, 1, 1, 0}}}}};
    Field<float> _seconds{this, "Seconds", 0.5f}, _width{this, "Width", 0.12f};
    std::vector<Point> _points; // oldest first
    double _now = 0;
    mutable Ref<Mesh> _mesh;
};

/// Small pieces that fly up and fall: dust, sparks, confetti.
class Particles final : public Effect {
public:
    void Play();
    void Stop() { _isPlaying = false; }
    bool IsPlaying() const { return _isPlaying; }

    MeshDraw Draw() const override;

private:
    void OnShow() override;
    void OnHide() override { _pieces.clear(); }
    void OnFrame(float seconds) override;
    void add();

    struct Piece {
        Vector3 Place, Speed;
        float Age = 0, Life = 1, Size = 0.1f;
        Colour Tint;
    };
    Field<int> _burst{this, "Burst", 30};            // at once
    Field<float> _rate{this, "Rate", 0.f};           // more each second while it plays
    Field<float> _life{this, "Life", 1.f}, _speed{this, "Speed", 4.f}, _spread{this, "Spread", 1.f}, _size{this, "Size", 0.12f};
    Field<float> _gravity{this, "Gravity", 6.f};
    Field<std::vector<Colour>> _colours{this, "Colours", Optional};
    Field<Ref<Material>> _shading{this, "Shading", Optional};
    Field<bool> _playsOnShow{this, "PlaysOnShow", false};
    std::vector<Piece> _pieces;
    bool _isPlaying = false;
    float _due = 0;
    mutable Ref<Mesh> _mesh;
};

}
