#pragma once
#include "engine/world/visible.h"

namespace Engine {

/// Makes a new mesh each frame, in the world's own space.
class Effect : public Visible {
public:
    /// Without a shape nothing is drawn.
    virtual MeshDraw Draw() const = 0;

private:
    void AddTo(Painter& painter) const final {
        if (auto draw = Draw(); draw.Shape) painter.Add(std::move(draw));
    }
};

/// Draws where its object was in the last moments, as the stripe behind a ball.
class Trail final : public Effect {
public:
    /// From the newest end to the oldest.
    void SetTint(Gradient tint) { _tint = std::move(tint); }
    void SetSeconds(float seconds) { _seconds = seconds; }
    /// Drops the points, so that an object moved elsewhere draws no streak.
    void Clear() { _points.clear(); }

    /// Of a comet, 0..1: what somebody has doesn't burn.
    float Light = 1;
    /// From this eye a comet's tail is at least so long, as an angle, however slowly its head moves; none: only its `Seconds` count.
    void SeeFrom(Vector3 eye, float angle) {
        _eye = eye;
        _angle = angle;
    }
    /// See `_Nearer` of `Material`.
    float Nearer = 0;

    MeshDraw Draw() const override;

private:
    void OnHide() override { Clear(); }
    void OnLateFrame() override;
    MeshDraw drawComet(Mesh& mesh) const;
    /// Where that point is drawn: a corner of the way becomes a bend, over so many points to each side.
    Vector3 bent(std::size_t at, std::size_t most) const;
    struct Point {
        Vector3 Place;
        float Width; // a ball grows on its way
        double Time;
    };
    Field<Gradient> _tint{this, "Tint", Gradient{{{0, {1, 1, 1, 0.9f}}, {1, {1, 1, 1, 0}}}}};
    Field<float> _seconds{this, "Seconds", 0.5f}, _width{this, "Width", 0.12f};
    Field<float> _halo{this, "Halo", 0.f}; // widths of the light round its head, which makes it a comet: it is seen from where its object looks
    std::vector<Point> _points; // oldest first
    double _now = 0;
    Vector3 _eye;
    float _angle = 0;
    mutable Ref<Mesh> _mesh;
    mutable Ref<Material> _light;
};

/// Small pieces that fly and fall: paper, sparks, fireworks. All grow with their object.
class Particles final : public Effect {
public:
    void Play();
    /// Nothing more bursts. What flies, falls.
    void Stop();
    /// Light is lost before a bright sky: what has colours for the day is fine threads there, and shells leave powder. Each shell has another colour
    /// around that of the next; of many, the one most like the sky is left out.
    void SetByDay(Colour above, Colour horizon);

    MeshDraw Draw() const override;

private:
    void OnShow() override;
    void OnHide() override {
        Stop();
        _pieces.clear();
    }
    void OnFrame(float seconds) override;
    void burstInTime();
    Colour anyColour() const;
    Colour colourByDay(std::size_t shell) const;
    void add(Vector3 place, Colour tint, float force = 1, float flown = 0, int one = -1);

    enum class Kind { Bit, Star, Rising, Cloud };
    struct Piece {
        Vector3 Place, Speed;
        float Age, Life, Size;
        Colour Tint;
        Kind Is = Kind::Bit;
    };
    /// Where, seen from the object, and after how many seconds. One that is moved takes along what is still to burst.
    Field<std::vector<Vector4>> _bursts{this, "Bursts", std::vector<Vector4>{{}}};
    Field<int> _burst{this, "Burst", 30}; // pieces of each
    Field<float> _rate{this, "Rate", 0.f}; // more each second while it plays
    Field<float> _shed{this, "Shed", 0.f}; // and for each metre that their object moves meanwhile
    Field<float> _life{this, "Life", 1.f}, _speed{this, "Speed", 4.f}, _size{this, "Size", 0.12f}, _gravity{this, "Gravity", 6.f};
    Field<float> _spread{this, "Spread", 1.f}; // upwards, and so far aside
    Field<bool> _isRound{this, "Round", false}; // to all sides, each burst in one colour around another
    Field<float> _drag{this, "Drag", 0.f}; // after a second e^-Drag of the speed is left
    Field<float> _tail{this, "Tail", 0.f}; // seconds of a piece's way that glow behind it; none: it is paper
    Field<bool> _isDust{this, "Dust", false}; // or a cloud, seen from where their object looks
    Field<float> _rise{this, "Rise", 0.f}; // metres that a shell is seen to climb before it bursts
    Field<float> _flash{this, "Flash", 0.f}; // metres of the crack of light with which a burst begins, seen from there too
    Field<std::vector<Colour>> _colours{this, "Colours", Optional}, _byDay{this, "ColoursByDay", Optional};
    Field<bool> _playsOnShow{this, "PlaysOnShow", false};
    std::vector<Piece> _pieces;
    bool _isPlaying = false, _isPainted = false;
    float _time = 0, _due = 0;
    Vector3 _last;
    std::size_t _next = 0, _nextRising = 0, _firstColour = 0; // burst, and what the first has by day
    mutable Ref<Mesh> _mesh;
};

}
