#include "engine/world/effects.h"
#include "engine/core/app.h"
#include "engine/scene/template.h"
#include <numbers>
#include <random>
#include <utility>

namespace Engine {

static const Components::Known<Trail> trail("Trail");
static const Components::Known<Particles> particles("Particles");

static Ref<Material> look(const char* name) {
    const auto material = std::make_shared<Material>();
    material->Look = name;
    return material;
}

/// The texture coordinate u tells the shader "Pieces" how to draw a vertex. -1..1: as light. 5..7 (around `Powder`): as powder in the sun. `Flat`:
/// in its own colour, like paper. Between `Shrinks` and 3: the same, but smaller close to the camera (see `keepSmall`).
static constexpr Vector2 Flat{3, 3}, Powder{6, 0};
static constexpr float Shrinks = 2;

static std::uint32_t vertex(Mesh& mesh, Vector3 place, Colour tint, Vector2 glow = Flat) {
    mesh.Vertices.push_back({place, {0, 1, 0}, glow, tint, 0});
    return static_cast<std::uint32_t>(mesh.Vertices.size() - 1);
}

static Mesh& begin(Ref<Mesh>& mesh) {
    if (!mesh) mesh = std::make_shared<Mesh>();
    mesh->Vertices.clear();
    mesh->Indices.clear();
    ++mesh->Change;
    return *mesh;
}

/// Returns the object's scale, by which its effects are enlarged.
static float scaleOf(const SceneObject& object) { return object.ToWorld().Direction({1, 0, 0}).Length(); }

/// Adds a quad. Its vertices can run clockwise or anticlockwise, because transparent materials are visible from both sides.
static void quad(Mesh& mesh, std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
    for (const auto index : {a, b, c, a, c, d}) mesh.Indices.push_back(index);
}

/// Connects the vertex `middle` with the ring of the `corners` vertices that follow it.
static void fan(Mesh& mesh, std::uint32_t middle, std::uint32_t corners) {
    for (std::uint32_t i = 0; i < corners; ++i)
        for (const auto index : {middle, middle + 1 + i, middle + 1 + (i + 1) % corners}) mesh.Indices.push_back(index);
}

/// Adds a glow that faces along the +z of `turned`. `glow`: texture coordinate of its centre: (0, 0) for light, or `Powder`. `shape` stretches it.
static void addGlow(Mesh& mesh, Vector3 place, Quaternion turned, float reach, Colour tint, Vector2 glow = {}, Vector2 shape = {1, 1}) {
    const Vector3 right = turned * Vector3{reach * shape.X, 0, 0}, up = turned * Vector3{0, reach * shape.Y, 0};
    const Colour above = glow.X > 0 ? Colour::Mix(tint, {1, 1, 1, tint.A}, 0.4f) : tint; // powder is lighter at the top, as in the sun
    quad(mesh, vertex(mesh, place - right - up, tint, glow + Vector2{-1, -1}), vertex(mesh, place - right + up, above, glow + Vector2{-1, 1}),
         vertex(mesh, place + right + up, above, glow + Vector2{1, 1}), vertex(mesh, place + right - up, tint, glow + Vector2{1, -1}));
}

MeshDraw Effect::drawn(const Ref<Mesh>& mesh, const Ref<Material>& material) const {
    MeshDraw draw;
    draw.Shape = mesh;
    draw.Shading = material;
    draw.Layer = _object.Layer();
    return draw;
}

// ---- trails

void Trail::OnLateFrame() {
    if (!Render::Current()) return; // nothing to do in a run without drawing
    _now += App::FrameSeconds();
    const float width = _width * scaleOf(_object);
    // if the width changes by more than this factor in a frame, the camera has changed, so the older points get the new scale
    constexpr float Cut = 1.25f;
    if (const float more = _points.empty() ? 1 : width / _points.back().Width; more > Cut || more < 1 / Cut)
        for (auto& point : _points) point.Width *= more;
    _points.push_back({_object.Position(), width, _now});
    // length of the path kept for a comet: the tail of a slow ball needs a long path to look as long as `SeeFrom` demands
    constexpr float KeptSeconds = 5;
    const double oldest = _now - (_angle > 0 ? std::max(KeptSeconds, _seconds.Get()) : _seconds.Get());
    _points.erase(_points.begin(), std::ranges::find_if(_points, [oldest](const Point& point) { return point.Time >= oldest; }));
}

Vector3 Trail::bent(std::size_t at, std::size_t most) const {
    const std::size_t round = std::min({at, _points.size() - 1 - at, most});
    Vector3 sum = _points[at].Place;
    for (std::size_t k = 1; k <= round; ++k) sum += _points[at - k].Place + _points[at + k].Place;
    return sum / static_cast<float>(2 * round + 1);
}

/// Draws a comet if `Halo` is set. Otherwise draws two crossed ribbons, which are visible from every side, brightest in the middle, and end in a
/// point.
MeshDraw Trail::Draw() const {
    if (_points.size() < 2 || Light <= 0) return {};
    Mesh& mesh = begin(_mesh);
    if (_halo > 0) return drawComet(mesh);
    const float newest = static_cast<float>(_points.size() - 1);
    // `Cooler`: the transparent edges have the colour of a point older by this share of `Seconds`. `Wider`: width with these edges, in widths of the
    // trail
    constexpr float Cooler = 0.3f, Wider = 3.2f;
    constexpr std::size_t Smooth = 4; // number of points on each side over which corners are rounded
    for (const Vector3 side : {Vector3{1, 0, 0}, Vector3{0, 1, 0}}) {
        std::uint32_t last[3] = {};
        for (std::size_t i = 0; i < _points.size(); ++i) {
            const auto& point = _points[i];
            const float age = static_cast<float>(_now - point.Time) / _seconds;
            Colour tint = _tint->At(age);
            tint.A *= 2 - tint.A; // stays nearly opaque for a long time, then fades quickly
            const Colour edge = _tint->At(std::min(age + Cooler, 1.f)).WithAlpha(0);
            const float along = static_cast<float>(i) / newest;
            const Vector3 place = bent(i, Smooth), half = side * (point.Width / 2 * Wider * along * along);
            const std::uint32_t now[] = {vertex(mesh, place + half, edge), vertex(mesh, place, tint), vertex(mesh, place - half, edge)};
            for (int strip = 0; strip < 2 && i > 0; ++strip) quad(mesh, last[strip], now[strip], now[strip + 1], last[strip + 1]);
            std::copy_n(now, 3, last);
        }
    }
    static const Ref<Material> soft = look("Soft"); // additive light would be invisible against a bright sky
    return drawn(_mesh, soft);
}

Vector3 Trail::wayFromEye(const Point& point) const { return (point.Place - _eye).Normalised(); }

Trail::Tail Trail::tail() const {
    Tail tail{std::vector<float>(_points.size())};
    float seen = 0; // how long the path from the head to a point looks from `_eye`, in multiples of `_angle`
    for (std::size_t i = _points.size(); i-- > 0;) {
        if (_angle > 0 && i + 1 < _points.size()) seen += Cross(wayFromEye(_points[i]), wayFromEye(_points[i + 1])).Length() / _angle;
        const float old = static_cast<float>(_now - _points[i].Time) / _seconds;
        tail.Ages[i] = std::min(_angle > 0 ? std::max(std::min(old, seen), seen / 1.5f) : old, 1.f); // faster objects have a longer tail
        if (tail.Ages[i] < 1) tail.Length = seen;
    }
    // if the tail is shorter than demanded, stretches the ages to 0..1, so that it still ends in a point
    if (const float oldest = tail.Ages.front(); _angle > 0 && oldest > 0)
        for (float& age : tail.Ages) age /= oldest;
    return tail;
}

Colour Trail::lit(float age) const {
    const Colour tint = _tint->At(age);
    return tint.WithAlpha(tint.A * Light);
}

MeshDraw Trail::drawComet(Mesh& mesh) const {
    const Quaternion turned = _object.Rotation();
    const Vector3 ahead = turned * Vector3{0, 0, 1};
    addTail(mesh, ahead);
    const float radius = _points.back().Width / 2;
    addGlow(mesh, _object.Position() + ahead * radius, turned, _halo * radius, lit(0));
    if (!_light) _light = look("Pieces");
    _light->Set("_Nearer", Nearer);
    return drawn(_mesh, _light);
}

void Trail::addTail(Mesh& mesh, Vector3 ahead) const {
    const auto& head = _points.back();
    const auto [ages, length] = tail();
    float shown = 1; // opacity of the tail
    Vector3 side;
    std::size_t first = 0;
    // `Bend`: the direction at a point is measured between the points this many places before and after it. Otherwise, a ball that flies straight
    // away and bounces would twist the ribbon. `Smooth`: number of points on each side over which corners are rounded.
    constexpr std::size_t Bend = 8, Smooth = 24;
    if (_angle > 0) {
        first = static_cast<std::size_t>(std::ranges::find_if(ages, [](float age) { return age < 1; }) - ages.begin());
        const Vector3 way = wayFromEye(head) - wayFromEye(_points[first]);
        side = Cross(way, ahead).Normalised();
        // hides the tail while the path of a high ball seems to turn back, because the ribbon would fold
        if (length > 0) shown = std::clamp(2.5f * way.Length() / (length * _angle) - 1.25f, 0.f, 1.f);
    }
    for (std::size_t i = first; i < _points.size(); ++i) {
        Point point = _points[i];
        float age = ages[i];
        float along = static_cast<float>(i) / static_cast<float>(_points.size() - 1); // 0 at the thin end of the tail, 1 at the head
        if (_angle > 0) { // keeps the visible width constant, although the tail comes closer to the eye
            along = 1 - age;
            point.Place = bent(i, Smooth);
            point.Width = head.Width * (point.Place - _eye).Length() / (head.Place - _eye).Length();
            age *= age; // stays golden for longer, because faint orange light looks brown on grass
        }
        const Vector3 way = _points[std::min(i + Bend, _points.size() - 1)].Place - _points[i - std::min(i, Bend)].Place, across = Cross(way, ahead);
        if (_angle <= 0 && across.Length() > 1e-4f) side = across.Normalised();
        // no width at the oldest point, because the ball may have rested there
        const float begun = std::min((point.Place - _points.front().Place).Length() / (4 * point.Width), 1.f);
        const Vector3 half = side * (point.Width / 2 * begun * std::sqrt(along) * (0.4f + 0.6f * along));
        Colour tint = lit(age);
        tint.A *= shown;
        const Vector3 place = point.Place + ahead * (point.Width / 2); // slightly behind the flying object
        const auto now = vertex(mesh, place + half, tint, {-1, 0.5f * age});
        vertex(mesh, place - half, tint, {1, 0.5f * age});
        if (i > first) quad(mesh, now - 2, now, now + 1, now - 1);
        if (i + 1 == _points.size()) { // adds a round end in front of the head
            const Vector3 round = way.Normalised() * (point.Width / 2);
            const auto tip = vertex(mesh, place + half + round, tint, {-1, -1});
            vertex(mesh, place - half + round, tint, {1, -1});
            quad(mesh, now, tip, tip + 1, now + 1);
        }
    }
}

// ---- particles

static constexpr float Turn = 2 * std::numbers::pi_v<float>;

/// Returns a random number from a separate generator, because effects must not change the direction of shots.
static float chance(float low, float high) {
    static std::mt19937 dice;
    return std::uniform_real_distribution(low, high)(dice);
}

static Vector3 anyWay() {
    const float up = chance(-1, 1), around = chance(0, Turn), out = std::sqrt(1 - up * up);
    return {out * std::cos(around), up, out * std::sin(around)};
}

/// Returns the direction with index `one` of `of` evenly distributed directions. Random directions would leave clusters and gaps.
static Vector3 evenWay(int one, int of) {
    constexpr float Golden = 2.4f; // the golden angle in radians
    const float up = 2 * (static_cast<float>(one) + chance(0, 1)) / static_cast<float>(of) - 1, out = std::sqrt(1 - up * up);
    const float around = Golden * static_cast<float>(one) + chance(-0.3f, 0.3f);
    return {out * std::cos(around), up, out * std::sin(around)};
}

void Particles::OnShow() {
    if (_playsOnShow) Play();
}

void Particles::Play() {
    _isPlaying = true;
    _time = 0;
    _next = _nextRising = 0;
    _firstColour = static_cast<std::size_t>(chance(0, 60)); // 60 is a multiple of 1 to 6, so all of up to six colours are equally likely
    _last = _object.Position();
    burstInTime();
}

void Particles::Stop() { _isPlaying = false; }

void Particles::burstInTime() {
    constexpr float Rises = 0.6f; // maximum number of seconds that a shell rises before it bursts
    for (; isShell() && _nextRising < _bursts->size() && (*_bursts)[_nextRising].W - Rises <= _time; ++_nextRising) startShell(_nextRising);
    for (; _next < _bursts->size() && (*_bursts)[_next].W <= _time; ++_next) burst(_next);
}

void Particles::startShell(std::size_t shell) {
    const auto& [x, y, z, when] = (*_bursts)[shell];
    const float left = when - _time, scale = scaleOf(_object);
    if (left <= 0) return;
    const Vector3 up{0, _rise * scale, 0};
    _pieces.push_back({_object.ToWorld().Point({x, y, z}) - up, up / left, 0, left, (_isByDay ? 0.8f : 1.5f) * _size * scale,
                       _isByDay ? colourByDay(shell) : Colour{1, 0.82f, 0.45f}, Kind::Rising});
}

void Particles::burst(std::size_t index) {
    // sparks start this share of a tail's length away from the centre, because sparks at the same point would look like a blob
    constexpr float Opened = 0.3f;
    const Vector4& at = (*_bursts)[index];
    const Vector3 place = _object.ToWorld().Point({at.X, at.Y, at.Z});
    const bool isPowder = isShell() && _isByDay;
    const Colour outer = isPowder ? colourByDay(index) : anyColour(), inner = isPowder ? colourByDay(index + 1) : anyColour();
    const float force = !isShell() ? 1 : index % 2 ? 1.15f : 0.75f; // alternates between small and large bursts
    const float flash = force * _flash * scaleOf(_object);
    if (isPowder) addClouds(place, flash, outer);
    if (_flash > 0) _pieces.push_back({place, {}, 0, !isShell() ? 0.1f : _isByDay ? 0.35f : 0.7f, flash, outer, Kind::Star});
    for (int i = 0; i < _piecesPerBurst; ++i) {
        const bool isInner = _isRound && i % 3 == 0;
        add(place, !_isRound ? anyColour() : isInner ? inner : outer, force * (isInner ? 0.5f : 1), Opened * _tail, i);
        if (isShell() && i % 4 == 0) _pieces.back().Size *= _isByDay ? 1.4f : 1.8f;
    }
}

void Particles::addClouds(Vector3 place, float reach, Colour tint) {
    constexpr int Clouds = 9;
    for (int i = 0; i < Clouds; ++i) {
        const Vector3 way = evenWay(i, Clouds);
        _pieces.push_back({place + way * (0.32f * reach), way * (0.9f * reach), 0, _life * chance(0.75f, 0.95f), reach * chance(0.42f, 0.6f),
                           Colour::Mix(tint, {}, 0.15f), Kind::Cloud});
    }
}

void Particles::SetByDay(Colour above, Colour horizon) {
    if (_isByDay || !_byDay.IsSet) return; // a second call would remove another colour
    _isByDay = true;
    if (_byDay->size() < 3) return;
    auto colours = _byDay.Get();
    const auto apart = [](Colour a, Colour b) { return Vector3{a.R - b.R, a.G - b.G, a.B - b.B}.Length(); };
    colours.erase(std::ranges::min_element(colours, {}, [&](Colour one) { return std::min(apart(one, above), apart(one, horizon)); }));
    _byDay = std::move(colours);
}

Colour Particles::colourByDay(std::size_t shell) const { return (*_byDay)[(_firstColour + shell) % _byDay->size()]; }

Colour Particles::anyColour() const {
    const auto& colours = _isByDay ? *_byDay : *_colours;
    if (colours.empty()) return {};
    return colours[std::min(static_cast<std::size_t>(chance(0, static_cast<float>(colours.size()))), colours.size() - 1)];
}

void Particles::add(Vector3 place, Colour tint, float force, float flown, int one) {
    const float scale = scaleOf(_object);
    const Vector3 way = _isRound ? (one < 0 ? anyWay() : evenWay(one, _piecesPerBurst)) * chance(0.7f, 1)
                                 : _object.Rotation() * Vector3{chance(-_spread, _spread), chance(0.4f, 1), chance(-_spread, _spread)};
    const Vector3 speed = way * (_speed * scale * force);
    // pieces that all fly upwards start at different distances, because at the same point they would look like a heap
    const float ahead = _isRound || flown > 0 ? flown : chance(0, 0.12f);
    _pieces.push_back({place + speed * ahead, speed, flown, flown + _life * (_isByDay ? chance(0.55f, 0.75f) : chance(0.6f, 1.2f)),
                       _size * scale * chance(0.6f, 1.3f), tint});
}

void Particles::OnFrame(float seconds) {
    if (_isPlaying) {
        _time += seconds;
        burstInTime();
        const Vector3 here = _object.Position(), way = here - std::exchange(_last, here);
        for (_due += _rate * seconds + _shed * way.Length(); _due >= 1; --_due) add(here - way * chance(0, 1), anyColour());
    }
    const float kept = std::exp(-_drag * seconds);
    for (auto& piece : _pieces) {
        piece.Age += seconds;
        if (piece.Is != Kind::Rising) piece.Speed = piece.Speed * kept - Vector3{0, piece.Is == Kind::Bit ? _gravity * seconds : 0, 0};
        piece.Place += piece.Speed * seconds;
    }
    std::erase_if(_pieces, [](const Piece& piece) { return piece.Age >= piece.Life; });
}

/// Adds a curled piece of paper that rotates and shines when it faces the sun.
static void addScrap(Mesh& mesh, Vector3 place, float size, float age, Colour tint) {
    const float turn = age * 7 + size * 90, tumble = turn * 0.7f; // `size`: so that each piece begins at another angle
    const Vector3 right{std::cos(turn), 0, std::sin(turn)}, up{-right.Z * std::sin(tumble), std::cos(tumble), right.X * std::sin(tumble)},
        out = Cross(right, up);
    std::uint32_t last = 0;
    for (const float side : {-1.f, 0.f, 1.f}) {
        const float light = std::abs(Dot(out + right * (0.7f * side), {0.3f, 0.72f, -0.5f})), gleam = std::max(0.f, light - 0.6f),
                    shade = 0.85f + 0.25f * light;
        const Colour lit = Colour::Mix(tint * Colour{shade, shade, shade}, {1, 1, 1, tint.A}, std::min(1.f, 1.6f * gleam));
        const Vector3 at = place + (right * (0.9f * side) - out * (0.45f * std::abs(side))) * size, half = up * (0.5f * size);
        const auto now = vertex(mesh, at - half, lit);
        vertex(mesh, at + half, lit);
        if (side > -1) quad(mesh, last, last + 1, now + 1, now);
        last = now;
    }
}

/// Adds a glowing head with a tail. `before` returns the head's position a number of seconds ago. By day, the tail is a long, thin, coloured line,
/// because light would be invisible.
static void addSpark(Mesh& mesh, const auto& before, float tail, Quaternion turned, float reach, Colour tint, bool isByDay) {
    const Vector2 glow = isByDay ? Powder : Vector2{};
    const Vector3 ahead = turned * Vector3{0, 0, 1};
    constexpr int Parts = 2;
    for (int i = 0; i <= Parts; ++i) {
        const float ago = static_cast<float>(i) / Parts, left = 1 - ago;
        const Vector3 at = before(ago * tail), way = before((ago + 0.1f) * tail) - at;
        const Vector3 side = Cross(way, ahead).Normalised() * (reach * (isByDay ? 0.65f * left : 0.17f + 0.38f * left));
        const Colour there = tint.WithAlpha(tint.A * (isByDay ? std::sqrt(left) : 0.9f * left));
        const float cooled = isByDay ? std::min(ago, 0.4f) : 0; // the tail is white only next to the head
        const auto now = vertex(mesh, at - side, there, glow + Vector2{-1, cooled});
        vertex(mesh, at + side, there, glow + Vector2{1, cooled});
        if (i > 0) quad(mesh, now - 2, now, now + 1, now - 1);
    }
    addGlow(mesh, before(0), turned, reach, tint, glow);
}

/// Adds a glint of four thin rays, for burning powder.
static void addGlint(Mesh& mesh, Vector3 place, Quaternion turned, float reach, Colour tint) {
    for (const Vector2 ray : {Vector2{1, 0.14f}, {0.14f, 1}}) addGlow(mesh, place, turned, reach, tint, Powder, ray);
}

/// Lets the shader shrink the piece when it comes close to the camera. `first`: index of the piece's first vertex. `reach`: more than the distance of
/// any vertex from the middle.
static void keepSmall(Mesh& mesh, std::size_t first, Vector3 middle, float reach) {
    for (; first < mesh.Vertices.size(); ++first) {
        auto& corner = mesh.Vertices[first];
        corner.Normal = corner.Position - middle; // the shader gets only its direction, so `Uv` contains its length
        corner.Uv = {Shrinks + corner.Normal.Length() / reach, reach};
    }
}

/// Adds a flash with irregular rays, facing along the object's +z.
static void addStar(Mesh& mesh, Vector3 place, Quaternion turned, float reach, Colour tint) {
    constexpr float Rays[] = {1, 0.5f, 0.78f, 0.42f, 0.92f, 0.6f, 0.45f, 0.85f, 0.5f, 0.7f, 0.4f};
    constexpr std::uint32_t Corners = 2 * std::size(Rays);
    addGlow(mesh, place, turned, reach, tint.WithAlpha(0.7f * tint.A), Powder);
    for (const auto& [size, colour] : {std::pair{1.2f, tint}, {0.75f, Colour{1, 1, 0.92f, tint.A}}}) { // coloured rays, and white rays inside
        const auto middle = vertex(mesh, place, colour);
        for (std::uint32_t i = 0; i < Corners; ++i) {
            const float turn = (static_cast<float>(i) + 0.8f) * Turn / Corners, far = reach * size * (i % 2 ? 0.26f : Rays[i / 2]);
            vertex(mesh, place + turned * Vector3{std::cos(turn) * far, std::sin(turn) * far, 0}, colour.WithAlpha(i % 2 ? 0.8f * tint.A : 0));
        }
        fan(mesh, middle, Corners);
    }
}

/// Adds a soft, round cloud of dust.
static void addPuff(Mesh& mesh, Vector3 place, Quaternion turned, float reach, Colour tint) {
    constexpr std::uint32_t Corners = 9;
    const auto middle = vertex(mesh, place, tint);
    for (std::uint32_t i = 0; i < Corners; ++i) {
        const float turn = static_cast<float>(i) * Turn / Corners;
        vertex(mesh, place + turned * Vector3{std::cos(turn) * reach, std::sin(turn) * reach, 0}, tint.WithAlpha(0));
    }
    fan(mesh, middle, Corners);
}

Vector3 Particles::placeBefore(const Piece& piece, float seconds) const {
    if (piece.Is == Kind::Rising) return piece.Place - piece.Speed * seconds;
    const float drag = std::max(_drag.Get(), 0.01f);
    const Vector3 falls{0, -_gravity / drag, 0};
    return piece.Place - falls * seconds - (piece.Speed - falls) * (std::expm1(drag * seconds) / drag);
}

void Particles::draw(Mesh& mesh, const Piece& piece, Quaternion turned) const {
    const float left = 1 - piece.Age / piece.Life; // falls from 1 to 0 during the piece's life
    const auto tint = [&piece](float alpha) { return piece.Tint.WithAlpha(alpha); };
    if (piece.Is == Kind::Cloud)
        return addGlow(mesh, piece.Place, turned, piece.Size * (1.5f - 0.5f * left * left), tint(0.11f * std::min(1.f, 2 * left)), Powder);
    if (piece.Is == Kind::Star && isShell())
        return addGlow(mesh, piece.Place, turned, piece.Size * (1.5f - 0.5f * left), tint((_isByDay ? 0.4f : 0.6f) * left * left),
                       _isByDay ? Powder : Vector2{});
    if (piece.Is == Kind::Star) // largest at the beginning
        return addStar(mesh, piece.Place, turned, piece.Size * (0.6f + 0.4f * left), tint(std::min(1.f, 3 * left)));
    if (_isDust) return addPuff(mesh, piece.Place, turned, piece.Size * (1.6f - 1.2f * left * left), tint(piece.Tint.A * left));

    const bool isFlickering = isShell() && left < 0.5f && !_isByDay; // sparks flicker while they burn out
    const float glitter = isFlickering ? 0.65f + 0.35f * std::sin(45 * piece.Age + 99 * piece.Size) : 1;
    const float fades = piece.Is == Kind::Rising && _isByDay ? 1 : std::min(1.f, _isByDay ? 3.5f * left * left : 2.5f * left);
    const Colour faded = tint(piece.Tint.A * glitter * fades);
    if (_tail > 0) return drawSpark(mesh, piece, turned, left, faded);
    const std::size_t first = mesh.Vertices.size();
    // starts small, because the pieces of a burst start close together, where large pieces would look like a heap
    const float size = piece.Size * std::min(1.f, 0.15f + 2 * piece.Age);
    addScrap(mesh, piece.Place, size, piece.Age, faded);
    keepSmall(mesh, first, piece.Place, 1.2f * size);
}

void Particles::drawSpark(Mesh& mesh, const Piece& piece, Quaternion turned, float left, Colour tint) const {
    const float tail = _isByDay ? 1.6f * _tail * std::min(1.f, 2 * left) : _tail.Get();
    const float reach = piece.Size * (_isByDay ? 0.27f + 0.15f * left : 0.4f + 0.6f * left);
    const auto before = [&](float seconds) { return placeBefore(piece, seconds); };
    addSpark(mesh, before, std::min(tail, piece.Age), turned, reach, tint, _isByDay);
    const float twinkle = std::sin(26 * piece.Age + 99 * piece.Size);
    if (_isByDay && isShell() && piece.Is == Kind::Bit && left < 0.6f && twinkle > 0.3f)
        addGlint(mesh, piece.Place, turned, 1.7f * piece.Size * twinkle * std::min(1.f, 4 * left), piece.Tint);
}

MeshDraw Particles::Draw() const {
    if (_pieces.empty()) return {};
    Mesh& mesh = begin(_mesh);
    const Quaternion turned = _object.Rotation();
    for (const auto& piece : _pieces) draw(mesh, piece, turned);
    static const Ref<Material> pieces = [] {
        const auto material = look("Pieces");
        material->Set("_Farther", 4.f); // sorted as if 4 m farther away, so that trails at the same place are drawn over the pieces
        return material;
    }();
    return drawn(_mesh, pieces);
}

}
