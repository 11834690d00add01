/*
 * Builds a fixed set of meshes once and hands them to the painter again in each draw phase,
 * together with cameras and a light. `OnCreate` fills `_draws` and `_figure` before it registers
 * the hook, so `draw` finds them complete. The ground and the effects stay as built, while the
 * figure is stored once and drawn three times with new bone matrices. `_time` drives both the ring
 * and the figures' swing.
 */
#include "engine/core/app.h"
#include "engine/core/device.h"
#include "engine/render/mesh_builder.h"
#include "engine/render/text_shaper.h"
#include "engine/scene/component.h"
#include "engine/scene/scenes.h"
#include "host/shows/show.h"

using namespace Engine;

namespace {

/// Shows what the painter can do with meshes: several looks, a figure with bones, shadows and a second camera. Draws them without scene objects.
class Meshes final : public Component {
public:
    void OnCreate() override {
        ground();
        figure();
        effects();
        _hook = App::During(Phase::Draw, [this](float seconds) { draw(seconds); });
    }
    // The callback captures `this`, so the hook must not outlive the component.
    void OnDestroy() override { _hook.reset(); }

private:
    static Ref<Material> materialOf(const std::string& look) {
        auto material = std::make_shared<Material>();
        material->Look = look;
        return material;
    }

    // Turns what the builder has gathered into one draw. The returned reference points into
    // `_draws`, and the next call can move the elements, so callers change the draw at once, as
    // with `CastsShadow` and `Place`.
    MeshDraw& add(MeshBuilder& builder, Ref<const Material> material, Colour tint = {}) {
        MeshDraw draw;
        draw.Shape = builder.Take();
        draw.Shading = std::move(material);
        draw.Tint = tint;
        return _draws.emplace_back(std::move(draw));
    }

    void ground() {
        MeshBuilder b;
        // The stripes cover z from -60 to 60: the last one, 23, begins at -60 + 5 * 23 = 55 and is
        // 5 deep.
        for (int stripe = 0; stripe < 24; ++stripe) { // stripes of mown grass
            b.Tint = stripe % 2 ? Colour{0.30f, 0.58f, 0.22f} : Colour{0.26f, 0.52f, 0.19f};
            b.Sheet({-60, 0, -60.f + 5 * stripe}, {120, 0, 0}, {0, 0, 5});
        }
        b.Tint = {0.80f, 0.70f, 0.48f};
        // Lies 0.01 above the grass, because two surfaces at the same height would flicker.
        b.Sheet({-1.5f, 0.01f, -11}, {3, 0, 0}, {0, 0, 22});
        add(b, materialOf("Lit"));
        b.Tint = {0.95f, 0.86f, 0.6f};
        for (const float end : {-10.f, 10.f})
            for (const float x : {-0.12f, 0.f, 0.12f}) {
                b.Place = Matrix4::Placed({x, 0, end}, {}, {1, 1, 1});
                b.Tube(0.02f, 0.02f, 0.72f, 8);
            }
        // The stumps are a draw of their own because the shadow flag holds for a whole draw, and
        // the ground leaves it unset.
        add(b, materialOf("Lit")).CastsShadow = true;
    }

    /// Bones: 0 body, 1 and 2 legs, 3 arms with the bat.
    void figure() {
        MeshBuilder b;
        // `Bone`, `Tint` and `Place` stay set in the builder after the call, and the shapes that
        // follow rely on this.
        const auto limb = [&](int bone, Vector3 at, float radius, float length, Colour tint) {
            b.Bone = bone;
            b.Tint = tint;
            b.Place = Matrix4::Placed(at, {}, {1, 1, 1});
            b.Tube(radius * 0.8f, radius, length);
        };
        const Colour shirt{0.1f, 0.3f, 0.85f}, skin{0.6f, 0.4f, 0.27f}, pads{0.95f, 0.95f, 0.97f};
        limb(1, {-0.13f, 0, 0}, 0.11f, 0.85f, pads);
        limb(2, {0.13f, 0, 0}, 0.11f, 0.85f, pads);
        // The body comes after the legs so that bone 0 is still set for the head and the cap
        // below.
        limb(0, {0, 0.8f, 0}, 0.26f, 0.62f, shirt);
        b.Tint = skin;
        b.Place = Matrix4::Placed({0, 1.58f, 0}, {}, {1, 1, 1});
        b.Ball(0.14f);
        b.Tint = shirt;
        b.Place = Matrix4::Placed({0, 1.62f, 0}, {}, {1, 0.9f, 1});
        b.Turned({{0.17f, 0}, {0.15f, 0.1f}, {0.08f, 0.16f}, {0, 0.17f}});
        for (const float x : {-0.2f, 0.2f}) limb(3, {x, 0.75f, 0.12f}, 0.06f, 0.55f, skin);
        // The bat sets no bone: it keeps bone 3 from the arms and therefore swings with them.
        b.Tint = {0.9f, 0.75f, 0.45f};
        b.Place = Matrix4::Placed({0, 0.35f, 0.2f}, {}, {1, 1, 1});
        b.Box({0.11f, 0.6f, 0.05f});
        _figure = b.Take();
    }

    void effects() {
        MeshBuilder b;
        b.Sheet({-7, 0.3f, 24}, {14, 0, 0}, {0, 1.4f, 0});
        const auto board = materialOf("Board");
        board->Set("_Colour", Colour{0.1f, 0.2f, 0.7f});
        board->Set("_Flames", 1);
        board->Set("_Tile", 2);
        board->Set("_TimeTest", 1.f);
        board->Picture = PictureOfTexts({"", "FOUR", "SIX!", "OUT", ""}, 512, 64);
        add(b, board);
        for (int seat = 0; seat < 300; ++seat) {
            // Six rows of 50 seats. The factor 37 shares no divisor with 100, so neighbours get
            // very different moments: seats 0 to 3 get 0, 0.37, 0.74 and 0.11. Seat 57 is in row 1
            // at x = 7 * 0.6 - 15 = -10.8, with the moment 0.09.
            const float row = static_cast<float>(seat / 50), x = static_cast<float>(seat % 50) * 0.6f - 15,
                        moment = static_cast<float>(seat * 37 % 100) / 100;
            // From alpha 0.5, the tint also replaces white, and without a picture, the spectators are white.
            b.Tint = {0.4f + 0.6f * moment, 0.35f + 0.5f * static_cast<float>(seat % 3) / 2, 0.9f - 0.6f * moment, 0.5f + moment / 2};
            b.Sheet({x, 2 + row * 0.6f, 26 + row}, {0.45f, 0, 0}, {0, 0.9f, 0});
        }
        const auto crowd = materialOf("Crowd");
        crowd->Set("_Amplitude", 0.5f);
        crowd->Set("_FlipbookSpeed", 150.f);
        add(b, crowd);
        b.Tint = {};
        b.Place = Matrix4::Placed({4, 0.03f, 4}, {}, {1, 1, 1});
        b.Disc(8);
        // The balls below are built around the origin, and the `Place` of their draws moves them.
        b.Place = {};
        // Repeats the x and z of the disc's centre, so both must be moved together.
        _ring->Set("_RingPos", Vector4{4, 0, 4, 0});
        add(b, _ring, {1, 0.85f, 0.3f});
        b.Ball(0.25f);
        add(b, materialOf("Additive"), {1, 0.6f, 0.2f}).Place = Matrix4::Placed({-2, 2.5f, 2}, {}, {1, 1, 1});
        b.Ball(0.5f);
        add(b, materialOf("Soft"), {1, 1, 1, 0.4f}).Place = Matrix4::Placed({-3, 0.5f, 0}, {}, {1, 1, 1});
    }

    void draw(float seconds) {
        auto* painter = Render::Current();
        // Without a painter, the time stands still too.
        if (!painter) return;
        _time += seconds;
        const Vector2 screen = Display().Size;
        CameraDraw camera;
        // The view matrix leads from the world to the camera, hence the inverse of the camera's
        // own placement.
        camera.View = Matrix4::Placed({1.8f, 2.6f, -16}, Quaternion::FromAngles({9, -5, 0}), {1, 1, 1}).Inverse();
        camera.Projection = Matrix4::Perspective(50, screen.X / screen.Y, 0.1f, 300);
        painter->Add(camera);
        camera.Area = {0.68f, 0.64f, 0.3f, 0.33f};
        camera.View = Matrix4::Placed({7, 5, 2}, Quaternion::FromAngles({28, 235, 0}), {1, 1, 1}).Inverse();
        // The aspect ratio must be that of the area and not of the screen, or the picture would be
        // stretched. On 1600x900, it is 480 / 297, about 1.62.
        camera.Projection = Matrix4::Perspective(50, screen.X * 0.3f / (screen.Y * 0.33f), 0.1f, 300);
        camera.Order = 1;
        painter->Add(camera);
        painter->Add(Light());
        // Runs from 0 to just below 1 every 1.5 s: at 4 s, it is 1 / 1.5, about 0.67. The stored
        // draw shares this material, so it needs no rebuilding.
        _ring->Set("_TimeInput", std::fmod(_time, 1.5f) / 1.5f);
        for (const auto& draw : _draws) painter->Add(draw);
        for (int i = 0; i < 3; ++i) painter->Add(player({static_cast<float>(i) * 2.5f - 1.5f, 0, -9 + static_cast<float>(i) * 6}, i));
    }

    MeshDraw player(Vector3 at, int which) const {
        MeshDraw draw;
        draw.Shape = _figure;
        draw.Place = Matrix4::Placed(at, Quaternion::FromAngles({0, static_cast<float>(which) * 100, 0}), {1, 1, 1});
        draw.CastsShadow = true;
        // Moves the joint to the origin, turns, and moves back, so the joint itself stays in
        // place. Without this, a limb would turn around the figure's origin on the ground.
        const auto turned = [](Vector3 joint, float degrees) {
            return Matrix4::Placed(joint, Quaternion::FromAngles({degrees, 0, 0}), {1, 1, 1}) * Matrix4::Placed(-joint, {}, {1, 1, 1});
        };
        const float swing = std::sin(_time * 5 + static_cast<float>(which));
        // The order must match the bone numbers in `figure`. The legs swing against each other by
        // up to 30 degrees, and the arms move between -90 and -10 degrees.
        draw.Bones = {{}, turned({0, 0.85f, 0}, swing * 30), turned({0, 0.85f, 0}, -swing * 30), turned({0, 1.3f, 0}, -50 + swing * 40)};
        return draw;
    }

    std::vector<MeshDraw> _draws;
    const Ref<Material> _ring = materialOf("Ring");
    Ref<const Mesh> _figure;
    float _time = 0;
    Ref<void> _hook;
};

const Host::Show meshes("meshes", "what the painter can do with meshes", [] { Scenes::Create("Meshes").Add<Meshes>(); });

}
