#pragma once
#include "engine/world/visible.h"

namespace Engine {

/// A camera that looks along its object's +z. Several cameras can be active, each in its own area of the screen.
class Camera final : public Visible {
public:
    float FieldOfView() const { return _fieldOfView; }
    void SetFieldOfView(float degrees) { _fieldOfView = degrees; }
    /// The part of the screen that the camera fills: x and y of its lower left corner, width, height. All are 0..1 of the screen.
    Vector4 Area() const { return _area; }
    void SetArea(Vector4 area) { _area = area; }
    void SetSky(Colour above, Colour horizon) {
        _above = above;
        _horizon = horizon;
    }
    /// Shows or hides a layer.
    void SetLayer(int layer, bool seen);

    CameraDraw Draw() const;
    /// The screen position of a point, in pixels from the lower left corner. z is the distance in front of the camera, negative behind it.
    Vector3 ToScreen(Vector3 point) const;

private:
    void OnCreate() override;
    void AddTo(Painter& painter) const override {
        if (_enabled) painter.Add(Draw());
    }

    Field<float> _fieldOfView{this, "FieldOfView", 50.f};
    Field<Vector4> _area{this, "Area", Vector4{0, 0, 1, 1}};
    Field<int> _order{this, "Order", 0};
    Field<std::vector<int>> _hides{this, "HiddenLayers", Optional};
    Field<Colour> _above{this, "SkyAbove", Colour{0.35f, 0.6f, 0.95f}}, _horizon{this, "SkyHorizon", Colour{0.8f, 0.9f, 1}};
    std::uint32_t _hiddenLayers = 0;
};

/// The light of a scene. Without a `Sun`, default daylight is used.
class Sun final : public Visible {
public:
    Engine::Light Light() const;
    /// `shadow`: darkness of the shadows, 0..1.
    void Set(Colour sun, Colour sky, float shadow);
    /// Light reflected by the ground.
    void SetGround(Colour ground) { _ground = ground; }
    /// Replaces the sky of all cameras.
    void SetAir(Air air) { _air = air; }

private:
    void AddTo(Painter& painter) const override { painter.Add(Light()); }

    Field<Colour> _sun{this, "Sun", Engine::Light().Sun}, _sky{this, "Sky", Engine::Light().Sky}, _ground{this, "Ground", Engine::Light().Ground};
    Field<float> _shadow{this, "Shadow", 0.4f};
    std::optional<Air> _air;
};

/// Draws a mesh at its object's position.
class MeshRenderer final : public Visible {
public:
    Ref<const Mesh> Shape;
    /// Returns the bones of a jointed mesh, in the mesh's coordinates. Called by `Draw`.
    std::function<std::vector<Matrix4>()> Bones;
    Colour Tint;
    bool CastsShadow = false;
    float Outline = 0; // width in pixels

    /// Returns this renderer's own copy of the material, which can be changed.
    const Ref<Material>& Shading();
    void SetShading(Ref<Material> shading);

    MeshDraw Draw() const;

private:
    void AddTo(Painter& painter) const override {
        if (_enabled && Shape) painter.Add(Draw());
    }

    Field<Ref<Material>> _shading{this, "Shading", Optional};
    bool _isOwn = false;
};

}
