#include "engine/world/effects.h"
#include "engine/core/app.h"
#include "engine/core/dice.h"
#include "engine/scene/template.h"

namespace Engine {

static const Components::Known<Trail> trail("Trail");
static const Components::Known<Particles> particles("Particles");

static Ref<Material> look(const char* name) {
    const auto material = std::make_shared<Material>();
    material->Look = name;
    return material;
}

static std::uint32_t vertex(Mesh& mesh, Vector3 place, Colour tint) {
    mesh.Vertices.push_back({place, {0, 1, 0}, {}, tint, 0});
    return static_cast<std::uint32_t>(mesh.Vertices.size() - 1);
}

static Mesh& begin(Ref<Mesh>& mesh) {
    if (!mesh) mesh = std::make_shared<Mesh>();
    mesh->Vertices.clear();
    mesh->Indices.clear();
    ++mesh->Change;
    return *mesh;
}

/// Effects grow with their object.
static float scaleOf(const SceneObject& object) { return object.ToWorld().Direction({1, 0, 0}).Length(); }

/// Seen from both sides.
static void quad(Mesh& mesh, std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
    for (const auto index : {a, b, c, a, c, d, a, c, b, a, d, c}) mesh.Indices.push_back(index);
}

// ---- trails

void Trail::OnLateFrame() {
    if (!Render::Current()) return; // only ever seen
    _now += App::FrameSeconds();
    _points.push_back({_object.Position(), _now});
    const double oldest = _now - _seconds;
    _points.erase(_points.begin(), std::ranges::find_if(_points, [oldest](const Point& point) { return point.Time >= oldest; }));
}

/// Two crossed ribbons, so that it shows from every side.
MeshDraw Trail::Draw() const {
    if (_points.size() < 2) return {};
    Mesh& mesh = begin(_mesh);
    const float width = _width * scaleOf(_object);
    for (const Vector3 side : {Vector3{1, 0, 0}, Vector3{0, 1, 0}}) {
        std::uint32_t last[2] = {};
        for (std::size_t i = 0; i < _points.size(); ++i) {
            const float age = static_cast<float>(_now - _points[i].Time) / _seconds;
            const Colour tint = _tint->At(age);
            const Vector3 half = side * (width * (1 - age) / 2);
            const std::uint32_t now[2] = {vertex(mesh, _points[i].Place + half, tint), vertex(mesh, _points[i].Place - half, tint)};
            if (i > 0) quad(mesh, last[0], now[0], now[1], last[1]);
            std::copy_n(now, 2, last);
        }
    }
    static const Ref<Material> soft = look("Soft"); // light would be lost before a bright sky
    MeshDraw draw;
    draw.Shape = _mesh;
    draw.Shading = soft;
    draw.Layer = _object.Layer();
    return draw;
}

// ---- particles

void Particles::OnShow() {
    if (_playsOnShow) Play();
}

void Particles::Play() {
    _isPlaying = true;
    for (int i = 0; i < _burst; ++i) add();
}

void Particles::add() {
    const auto random = [](float range) { return Dice::Range(-range, range); };
    Piece piece;
    piece.Place = _object.Position();
    const float scale = scaleOf(_object);
    piece.Speed = _object.Rotation() * Vector3{random(_spread), Dice::Range(0.4f, 1.f), random(_spread)} * (_speed * scale);
    piece.Life = _life * Dice::Range(0.6f, 1.2f);
    piece.Size = _size * scale * Dice::Range(0.6f, 1.3f);
    if (!_colours->empty()) piece.Tint = (*_colours)[static_cast<std::size_t>(Dice::Range(0, static_cast<int>(_colours->size())))];
    _pieces.push_back(piece);
}

void Particles::OnFrame(float seconds) {
    if (_isPlaying)
        for (_due += _rate * seconds; _due >= 1; --_due) add();
    for (auto& piece : _pieces) {
        piece.Age += seconds;
        piece.Speed.Y -= _gravity * seconds;
        piece.Place += piece.Speed * seconds;
    }
    std::erase_if(_pieces, [](const Piece& piece) { return piece.Age >= piece.Life; });
    if (_pieces.empty() && _rate <= 0) _isPlaying = false;
}

MeshDraw Particles::Draw() const {
    if (_pieces.empty()) return {};
    Mesh& mesh = begin(_mesh);
    for (const auto& piece : _pieces) {
        const Colour tint = piece.Tint.WithAlpha(piece.Tint.A * (1 - piece.Age / piece.Life));
        const float turn = piece.Age * 7 + piece.Size * 90;
        const Vector3 right = Vector3{std::cos(turn), std::sin(turn * 0.7f) * 0.5f, std::sin(turn)} * piece.Size, up = Vector3{0, 1, 0} * piece.Size;
        quad(mesh, vertex(mesh, piece.Place - right - up, tint), vertex(mesh, piece.Place - right + up, tint),
             vertex(mesh, piece.Place + right + up, tint), vertex(mesh, piece.Place + right - up, tint));
    }
    static const Ref<Material> soft = look("Soft");
    MeshDraw draw;
    draw.Shape = _mesh;
    draw.Shading = _shading.Exists() ? _shading.Get() : soft;
    draw.Layer = _object.Layer();
    return draw;
}

}
