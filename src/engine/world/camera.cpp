/*
 * Turns the fields and transforms of cameras, the sun and meshes into the plain structs that a
 * `Painter` receives. They are computed anew at each call, so a changed field takes effect at the
 * next one. `Camera::ToScreen` starts from the same `Draw` result, so its points match the
 * picture.
 */
#include "engine/world/camera.h"
#include "engine/core/device.h"
#include "engine/scene/template.h"

namespace Engine {

static const Components::Known<Camera> camera("Camera");
static const Components::Known<Sun> sun("Sun");
static const Components::Known<MeshRenderer> meshRenderer("MeshRenderer");

void Camera::OnCreate() {
    DrawPlaces();
    for (const int layer : _hides.Get()) SetLayer(layer, false);
}

void Camera::SetLayer(int layer, bool seen) {
    // `layer` must be 0..31, the bits of the mask. Hiding layer 3 sets the bit with value 8;
    // `Draw` inverts the mask into the layers to show.
    const std::uint32_t bit = 1u << layer;
    _hiddenLayers = seen ? _hiddenLayers & ~bit : _hiddenLayers | bit;
}

CameraDraw Camera::Draw() const {
    const Vector4 area = _area;
    const Vector2 screen = Display().Size;
    CameraDraw draw;
    draw.View = Matrix4::Placed(_object.Position(), _object.Rotation(), {1, 1, 1}).Inverse();
    constexpr float Nearest = 0.6f; // metres; closer objects are cut off, because a bat that swings past the camera would fill the screen
    // Uses the aspect ratio of the camera's area, not of the screen: the left half of 1920 x 1080
    // gives 960 / 1080.
    draw.Projection = Matrix4::Perspective(_fieldOfView, screen.X * area.Z / (screen.Y * area.W), Nearest, 600);
    draw.Area = area;
    draw.Layers = ~_hiddenLayers;
    draw.Above = _above;
    draw.Horizon = _horizon;
    draw.Order = _order;
    return draw;
}

Vector3 Camera::ToScreen(Vector3 point) const {
    const auto draw = Draw();
    const Vector3 seen = draw.View.Point(point), flat = draw.Projection.Point(seen);
    const Vector2 screen = Display().Size;
    // Maps -1..1 to the area, then to pixels: in the right half of a screen 1920 pixels wide, x =
    // 0 becomes 1440.
    return {(draw.Area.X + (flat.X + 1) / 2 * draw.Area.Z) * screen.X, (draw.Area.Y + (flat.Y + 1) / 2 * draw.Area.W) * screen.Y, seen.Z};
}

void Sun::Set(Colour sun, Colour sky, float shadow) {
    _sun = sun;
    _sky = sky;
    _shadow = shadow;
}

Light Sun::Light() const {
    Engine::Light light;
    light.Direction = _object.Rotation() * Vector3{0, 0, 1};
    light.Sun = _sun;
    light.Sky = _sky;
    light.Ground = _ground;
    light.Shadow = _shadow;
    light.Over = _air;
    return light;
}

const Ref<Material>& MeshRenderer::Shading() {
    // Copies only at the first call, so that changes don't reach other users of the material.
    // `SetShading` clears the flag, so the next call copies again.
    if (!std::exchange(_isOwn, true)) _shading = std::make_shared<Material>(_shading.Exists() ? *_shading : Material());
    return _shading.Get();
}
void MeshRenderer::SetShading(Ref<Material> shading) {
    _shading = std::move(shading);
    _isOwn = false;
}

MeshDraw MeshRenderer::Draw() const {
    MeshDraw draw;
    draw.Shape = Shape;
    draw.Shading = _shading.Get();
    draw.Place = _object.ToWorld();
    if (Bones) draw.Bones = Bones();
    draw.Layer = _object.Layer();
    draw.Tint = Tint;
    draw.CastsShadow = CastsShadow;
    draw.Outline = Outline;
    return draw;
}

}
