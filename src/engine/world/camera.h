#pragma once
#include "engine/world/visible.h"

namespace Engine {

/// Looks along its object's +z. Several may be on at once, each in an area of the screen of its own.
class Camera final : public Visible {
public:
    float FieldOfView() const { return _fieldOfView; }
    void SetFieldOfView(float degrees) { _fieldOfView = degrees; }
    /// Of the screen: x, y from the lower left, width, height; 0..1.
    Vector4 Area() const { return _area; }
    void SetArea(Vector4 area) { _area = area; }
    void SetSky(Colour above, Colour horizon) {
        _above = above;
        _horizon = horizon;
    }
    /// What it sees.
    void SetLayer(int layer, bool seen);

    CameraDraw Draw() const;
    /// Where a point of the world stands on the screen, in pixels from the lower left; z is its distance, negative behind the camera.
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

/// The one light of a place. Without one it is a plain day.
class Sun final : public Visible {
public:
    Engine::Light Light() const;
    /// `shadow`: how dark they are, 0..1.
    void Set(Colour sun, Colour sky, float shadow);
    /// What shines up from below.
    void SetGround(Colour ground) { _ground = ground; }
    /// Takes the place of every camera's own sky.
    void SetAir(Air air) { _air = air; }

private:
    void AddTo(Painter& painter) const override { painter.Add(Light()); }

    Field<Colour> _sun{this, "Sun", Engine::Light().Sun}, _sky{this, "Sky", Engine::Light().Sky}, _ground{this, "Ground", Engine::Light().Ground};
    Field<float> _shadow{this, "Shadow", 0.4f};
    std::optional<Air> _air;
};

/// Draws a mesh at its object's place.
class MeshRenderer final : public Visible {
public:
    Ref<const Mesh> Shape;
    /// Of a jointed mesh, in the mesh's own space. Asked for only when it is drawn.
    std::function<std::vector<Matrix4>()> Bones;
    Colour Tint;
    bool CastsShadow = false;
    float Outline = 0; // pixels

    /// Its own copy from the first time that it is asked for.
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
