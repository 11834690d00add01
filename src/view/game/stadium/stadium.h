#pragma once
#include "engine/media/audio_source.h"
#include "engine/render/mesh_builder.h"
#include "engine/world/camera.h"

namespace View {

using Engine::Colour;
using Engine::Field;
using Engine::Ref;
using Engine::Vector2;
using Engine::Vector3;

/// The appearance of a stadium, from a file in content/data/Stadiums. Angles around the field: 0 degrees is behind the batter (+z), 90 degrees is +x.
/// The batter looks towards 180 degrees; the camera behind him shows about 145 to 215 degrees.
class StadiumDescription final : public Engine::DataAsset {
public:
    struct Stand : Engine::Record {
        Field<float> From{this, "From", 0.f}, To{this, "To", 360.f}; // angles around the field, in degrees
        Field<int> Rows{this, "Rows", 8};
        Field<Colour> Seats{this, "Seats", Colour{0.2f, 0.35f, 0.7f}}, Roof{this, "Roof", Engine::Optional};
        Field<Colour> Awning{this, "Awning", Engine::Optional}; // colour of every second stripe of a cloth roof
        Field<int> Tiers{this, "Tiers", 1};
        Field<float> Crowd{this, "Crowd", 0.93f}; // share of occupied seats
    };
    /// Objects around the stadium, distributed between two distances from the boundary in metres (`Near`, `Far`).
    struct Scatter : Engine::Record {
        Field<std::string> What{this, "What"};
        // `Row`: number of objects side by side at each position, such as houses along a street
        Field<int> Count{this, "Count", 20}, Row{this, "Row", 1};
        Field<float> From{this, "From", 0.f}, To{this, "To", 360.f}, Near{this, "Near", 30.f}, Far{this, "Far", 90.f}, Size{this, "Size", 1.f};
        Field<Colour> Tint{this, "Tint", Colour{}}, Second{this, "Second", Colour{}};
    };
    Field<Colour> Above{this, "Above", Colour{0.30f, 0.55f, 0.95f}}, Horizon{this, "Horizon", Colour{0.80f, 0.90f, 1}};
    Field<Colour> Sun{this, "Sun", Colour{0.70f, 0.67f, 0.60f}}, Sky{this, "Sky", Colour{0.36f, 0.40f, 0.46f}};
    Field<Vector3> SunTurn{this, "SunTurn", Vector3{50, -140, 0}}; // angles of the light, which comes from behind the batter
    Field<Colour> Grass{this, "Grass", Colour{0.27f, 0.56f, 0.20f}}, Mown{this, "Mown", Colour{0.33f, 0.63f, 0.25f}};
    Field<Colour> Land{this, "Land", Colour{0.45f, 0.55f, 0.30f}}, Pitch{this, "Pitch", Colour{0.80f, 0.70f, 0.48f}};
    Field<Colour> Inland{this, "Inland", Engine::Optional}; // colour of the land away from the water; `Land` is then the colour near the water
    Field<Colour> Water{this, "Water", Engine::Optional}; // colour of the water on one side of the stadium; not set: no water
    Field<Colour> Beach{this, "Beach", Engine::Optional}; // colour of a beach along the water
    Field<Vector2> WaterSide{this, "WaterSide", Vector2{0, 0}}; // angles between which the water is, in degrees
    // degrees added at both ends of `WaterSide`, in which the shore moves away, so that the water doesn't end in a straight line
    Field<float> WaterBend{this, "WaterBend", 15.f};
    Field<std::string> Stripes{this, "Stripes", std::string("across")}; // direction of the mown stripes: across, along or rings
    Field<float> Boundary{this, "Boundary", 62.f}; // in metres, from the middle of the pitch
    /// The boards must not be red by day or white at night, because the ball has these colours and is seen in front of them.
    Field<Colour> Boards{this, "Boards", Colour{0.08f, 0.16f, 0.45f}};
    /// Colours of most spectators' shirts, alternating from block to block. They must differ from skin colours.
    Field<Colour> Fans{this, "Fans", Colour{0.18f, 0.42f, 0.92f}}, Others{this, "Others", Colour{0.9f, 0.3f, 0.5f}};
    Field<int> Floodlights{this, "Floodlights", 0};
    Field<bool> IsNight{this, "IsNight", false}; // at night the ball is white
    // position of the visible sun or moon: x: horizontal angle, y: vertical angle, in degrees; 0 0: no sun or moon is visible
    Field<Vector2> LowSun{this, "LowSun", Vector2{0, 0}};
    // `Haze`: an object is half hidden at 0.5 to 0.7 times this distance, in metres; `Clouds`: visibility of clouds, 0..1
    Field<float> Haze{this, "Haze", 900.f}, Clouds{this, "Clouds", 0.5f};
    Field<std::vector<Stand>> Stands{this, "Stands", Engine::Optional};
    Field<std::vector<Scatter>> Around{this, "Around", Engine::Optional};
};

/// Builds a stadium from its description: ground, pitch, stumps, stands with spectators, and the volumes that count runs.
class Stadium final : public Engine::Component {
public:
    const Ref<StadiumDescription>& Description() const { return _description.Get(); }
    /// z of the pitch's middle in the coordinates of a match.
    static constexpr float Middle = 11.28f;
    /// By day, changes the colours of the particles below `thing`, so that they are visible against this stadium's sky.
    void PaintForSky(const Engine::SceneObject& thing) const;
    /// Tint that keeps the stumps bright under steep light, so that they are visible against the clay.
    Colour LightOfStumps() const;
    /// A surface behind the boards on which balls land: a tier with spectators, or a roof.
    struct Slope {
        bool IsRoof;
        float From, To; // angles around the field, in degrees
        float Front, Back; // in metres beyond the boundary
        float Low, High; // heights at the front and at the back, in metres
    };
    /// Called with the position of the player's camera. Shows the beams of light only to a camera behind the batter. From other positions, the beams
    /// would look like streaks.
    void SeeFrom(Vector3 eye);
    /// Angle between a direction and the middle of a stand, -180 to 180 degrees. `from` and `to` are the stand's ends, such as 324 and 396.
    static float FromMiddleOf(float from, float to, float degrees) { return std::remainder(degrees - from - (to - from) / 2, 360.f); }
    /// Distance of the boards from the boundary, in metres.
    static constexpr float BoardsDistance = 3;
    /// Object name of the colliders of the boards and the sight screen, which stop balls.
    static constexpr const char* Boards = "Wall";
    /// A point on the boundary, or `beyond` metres outside it, relative to the middle of the pitch.
    Vector3 AtBoundary(float degrees, float beyond = 0) const;

private:
    void OnCreate() override;
    /// True for the landscape below a cup's path (CupMap.txt), which is seen from high above. It is the only description without stands.
    bool isMap() const { return _description->Stands->empty(); }
    Engine::Handle<Engine::MeshRenderer> add(const std::string& name, Engine::MeshBuilder& builder, const std::string& look);
    /// Like `add`, but weak phones don't show this mesh.
    Engine::Handle<Engine::MeshRenderer> addMore(const std::string& name, Engine::MeshBuilder& builder, const std::string& look);
    void ground();
    void rope();
    Colour throughAir(Colour own, float far) const;
    void shineThrough(Engine::MeshBuilder& b) const;
    void countryside(Engine::MeshBuilder& b) const;
    void lawn(Engine::MeshBuilder& b) const;
    void turf(Engine::MeshBuilder& b) const;
    void creases(Engine::MeshBuilder& b) const;
    void water();
    void stumps();
    /// Builds the stands. Returns the lit parts of the stands, so that they can be drawn as one mesh with the surroundings.
    Engine::MeshBuilder stands();
    void shadeSurroundings(Engine::MeshBuilder& lit) const;
    void around(Engine::MeshBuilder stands);
    void screen(struct StadiumSurroundings& built) const;
    void boards();
    void volumes();
    /// Adds a solid box that stops balls. `degrees`: angle around the field; `beyond`: distance from the boundary, in metres; `rise`:
    /// inclination in degrees. Inclined boxes count as ground for a ball that lands on them.
    void wall(const std::string& name, float degrees, float beyond, float height, float rise, Vector3 halfSize);
    void walls();
    void land(const Slope& slope);
    void match();
    void light();

    Engine::Handle<Engine::MeshRenderer> _beams;
    Field<Ref<StadiumDescription>> _description{this, "Description"};
    // false: no match is played here, so crests on the grass, birds and beams of light are left out
    Field<bool> _isPlayedAt{this, "IsPlayedAt", true};
};

}
