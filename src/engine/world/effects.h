#pragma once
#include "engine/world/visible.h"

namespace Engine {

/// Base of effects that build their own mesh, in world coordinates.
class Effect : public Visible {
public:
    /// If the result has no shape, nothing is drawn.
    virtual MeshDraw Draw() const = 0;

protected:
    MeshDraw drawn(const Ref<Mesh>& mesh, const Ref<Material>& material) const;

private:
    void AddTo(Painter& painter) const final {
        if (auto draw = Draw(); draw.Shape) painter.Add(std::move(draw));
    }
};

/// Draws a trail along the object's last positions, such as the stripe behind a ball.
class Trail final : public Effect {
public:
    /// The colours from the newest to the oldest point.
    void SetTint(Gradient tint) { _tint = std::move(tint); }
    void SetSeconds(float seconds) { _seconds = seconds; }
    /// Removes all points. Call it when the object is moved elsewhere.
    void Clear() { _points.clear(); }

    /// Brightness of a comet (a trail with a glowing head), 0..1. 0 hides the trail, for example when a spectator has caught the ball.
    float Light = 1;
    /// Sets how long a comet's tail looks from `eye`: 1 to 1.5 times `angle` (radians), longer behind fast objects. A new or very slow comet has a
    /// shorter tail. `angle` 0: the length depends only on `Seconds`.
    void SeeFrom(Vector3 eye, float angle) {
        _eye = eye;
        _angle = angle;
    }
    /// Only for comets. n: the depth test treats the comet as 1 + n times closer to the camera, so that objects around it don't hide it.
    float Nearer = 0;

    MeshDraw Draw() const override;

private:
    void OnHide() override { Clear(); }
    void OnLateFrame() override;
    MeshDraw drawComet(Mesh& mesh) const;
    /// Adds a ribbon of light that faces along `ahead`, brightest at the head.
    void addTail(Mesh& mesh, Vector3 ahead) const;
    Colour lit(float age) const; // `age`: 0 at the head, 1 at the end of the tail
    /// The smoothed position of a point: corners are rounded over up to `most` points on each side.
    Vector3 bent(std::size_t at, std::size_t most) const;
    struct Point {
        Vector3 Place;
        float Width; // differs along the trail, because a ball can grow while it flies
        double Time;
    };
    /// The tail of a comet.
    struct Tail {
        std::vector<float> Ages; // of all points: 0 at the head, 1 at the end of the tail and behind it
        float Length = 0; // how long the tail looks from `_eye`, in multiples of `_angle`
    };
    Tail tail() const;
    Vector3 wayFromEye(const Point& point) const;

    Field<Gradient> _tint{this, "Tint", Gradient{{{0, {1, 1, 1, 0.9f}}, {1, {1, 1, 1, 0}}}}};
    Field<float> _seconds{this, "Seconds", 0.5f}, _width{this, "Width", 0.12f};
    // size of the glow around the head, in widths of the trail. More than 0 makes the trail a comet, which faces along the object's +z
    Field<float> _halo{this, "Halo", 0.f};
    std::vector<Point> _points; // the oldest point first
    double _now = 0;
    Vector3 _eye;
    float _angle = 0;
    mutable Ref<Mesh> _mesh;
    mutable Ref<Material> _light;
};

/// Particles that fly and fall: paper, sparks, fireworks. Their sizes and speeds scale with the object, but not `Gravity`.
class Particles final : public Effect {
public:
    void Play();
    /// Ends the effect: no more bursts start. Existing particles continue.
    void Stop();
    /// Adapts particles with `ColoursByDay` to a bright sky, where light would be invisible: sparks become thin coloured lines, and shells leave
    /// clouds of powder. The colours alternate between shells; of three or more, the one most like the sky isn't used.
    void SetByDay(Colour above, Colour horizon);

    MeshDraw Draw() const override;

private:
    void OnShow() override;
    void OnHide() override {
        Stop();
        _pieces.clear();
    }
    void OnFrame(float seconds) override;
    bool isShell() const { return _rise > 0; } // true: the bursts are fireworks
    Colour anyColour() const;
    Colour colourByDay(std::size_t shell) const;

    /// Bit: paper, dust or a spark. Star: the flash of a burst. Rising: a shell before its burst. Cloud: powder in a bright sky.
    enum class Kind { Bit, Star, Rising, Cloud };
    struct Piece {
        Vector3 Place, Speed;
        float Age, Life;
        float Size; // random for bits, so it also lets each bit rotate and flicker differently
        Colour Tint;
        Kind Is = Kind::Bit;
    };
    /// Starts all shells and bursts whose time has come.
    void burstInTime();
    /// Adds a visible shell, which rises to the place of its burst.
    void startShell(std::size_t shell);
    void burst(std::size_t index);
    /// Adds clouds of powder, because sparks alone are hard to see against a bright sky.
    void addClouds(Vector3 place, float reach, Colour tint);
    /// `flown`: seconds for which the piece has already flown. `one`: index of the piece in its burst; -1: it belongs to no burst.
    void add(Vector3 place, Colour tint, float force = 1, float flown = 0, int one = -1);
    void draw(Mesh& mesh, const Piece& piece, Quaternion turned) const;
    void drawSpark(Mesh& mesh, const Piece& piece, Quaternion turned, float left, Colour tint) const;
    /// The position of a piece a number of seconds ago, calculated from speed, drag and gravity.
    Vector3 placeBefore(const Piece& piece, float seconds) const;

    /// Position relative to the object (x, y, z) and time in seconds (w) of each burst, in chronological order. Future bursts move with the object.
    Field<std::vector<Vector4>> _bursts{this, "Bursts", std::vector<Vector4>{{}}};
    Field<int> _piecesPerBurst{this, "Burst", 30};
    Field<float> _rate{this, "Rate", 0.f}; // additional pieces per second while playing
    Field<float> _shed{this, "Shed", 0.f}; // additional pieces per metre that the object moves
    Field<float> _life{this, "Life", 1.f}, _speed{this, "Speed", 4.f}, _size{this, "Size", 0.12f}, _gravity{this, "Gravity", 6.f};
    Field<float> _spread{this, "Spread", 1.f}; // sideways speed relative to the upward speed
    Field<bool> _isRound{this, "Round", false}; // true: each burst spreads in all directions, and has an outer and an inner colour
    Field<float> _drag{this, "Drag", 0.f}; // e^-Drag of the speed remains after a second
    Field<float> _tail{this, "Tail", 0.f}; // length of a spark's glowing tail, in seconds of its path; 0: the pieces are paper or dust
    Field<bool> _isDust{this, "Dust", false}; // true: the pieces are clouds of dust, which face along the object's +z
    Field<float> _rise{this, "Rise", 0.f}; // metres that a visible shell rises before it bursts; 0: no shell
    Field<float> _flash{this, "Flash", 0.f}; // radius in metres of the flash at the beginning of a burst, facing along the object's +z
    Field<std::vector<Colour>> _colours{this, "Colours", Optional}, _byDay{this, "ColoursByDay", Optional};
    Field<bool> _playsOnShow{this, "PlaysOnShow", false};
    std::vector<Piece> _pieces;
    bool _isPlaying = false;
    bool _isByDay = false; // true: adapted to a bright sky
    float _time = 0; // seconds since `Play`
    float _due = 0; // number of pieces to add because of `Rate` and `Shed`; the fraction remains for the next frame
    Vector3 _last; // the object's position in the last frame
    // `_next`: index of the next burst. `_nextRising`: index of the next shell to rise. `_firstColour`: index of the first shell's colour in
    // `ColoursByDay`, modulo the number of colours
    std::size_t _next = 0, _nextRising = 0, _firstColour = 0;
    mutable Ref<Mesh> _mesh;
};

}
