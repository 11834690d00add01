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

/// What one place looks like; a file under content/data/Stadiums. Angles go round the field from behind the batter (+z) towards +x:
/// he looks at 180, and sees about 145 to 215.
class StadiumDescription final : public Engine::DataAsset {
public:
    struct Stand : Engine::Record {
        Field<float> From{this, "From", 0.f}, To{this, "To", 360.f}; // degrees
        Field<int> Rows{this, "Rows", 8};
        Field<Colour> Seats{this, "Seats", Colour{0.2f, 0.35f, 0.7f}}, Roof{this, "Roof", Engine::Optional};
        Field<Colour> Awning{this, "Awning", Engine::Optional}; // every other stripe of a roof of cloth
        Field<int> Tiers{this, "Tiers", 1};
        Field<float> Crowd{this, "Crowd", 0.93f}; // how full it is
    };
    /// Things around the ground, scattered between two distances from the boundary.
    struct Scatter : Engine::Record {
        Field<std::string> What{this, "What"};
        Field<int> Count{this, "Count", 20}, Row{this, "Row", 1}; // of each so many stand side by side, as houses do along a street
        Field<float> From{this, "From", 0.f}, To{this, "To", 360.f}, Near{this, "Near", 30.f}, Far{this, "Far", 90.f}, Size{this, "Size", 1.f};
        Field<Colour> Tint{this, "Tint", Colour{}}, Second{this, "Second", Colour{}};
    };
    Field<Colour> Above{this, "Above", Colour{0.30f, 0.55f, 0.95f}}, Horizon{this, "Horizon", Colour{0.80f, 0.90f, 1}};
    Field<Colour> Sun{this, "Sun", Colour{0.70f, 0.67f, 0.60f}}, Sky{this, "Sky", Colour{0.36f, 0.40f, 0.46f}};
    Field<Vector3> SunTurn{this, "SunTurn", Vector3{50, -140, 0}}; // from behind the batter
    Field<Colour> Grass{this, "Grass", Colour{0.27f, 0.56f, 0.20f}}, Mown{this, "Mown", Colour{0.33f, 0.63f, 0.25f}};
    Field<Colour> Land{this, "Land", Colour{0.45f, 0.55f, 0.30f}}, Pitch{this, "Pitch", Colour{0.80f, 0.70f, 0.48f}};
    Field<Colour> Inland{this, "Inland", Engine::Optional}; // the land behind a beach
    Field<Colour> Water{this, "Water", Engine::Optional}; // an open side
    Field<Colour> Beach{this, "Beach", Engine::Optional}; // along its shore, in bays
    Field<Vector2> WaterSide{this, "WaterSide", Vector2{0, 0}}; // degrees
    Field<float> WaterBend{this, "WaterBend", 15.f}; // in so many more it recedes at both ends, or it would end like a carpet
    Field<std::string> Stripes{this, "Stripes", std::string("across")}; // across, along, rings
    Field<float> Boundary{this, "Boundary", 62.f}; // metres from the middle of the pitch
    /// Behind the ball, so nothing red by day and nothing white at night.
    Field<Colour> Boards{this, "Boards", Colour{0.08f, 0.16f, 0.45f}};
    /// Most people wear the first, and the second in every other block: far from skin, or they would seem to wear nothing.
    Field<Colour> Fans{this, "Fans", Colour{0.18f, 0.42f, 0.92f}}, Others{this, "Others", Colour{0.9f, 0.3f, 0.5f}};
    Field<int> Floodlights{this, "Floodlights", 0};
    Field<bool> IsNight{this, "IsNight", false}; // then the ball is white
    Field<Vector2> LowSun{this, "LowSun", Vector2{0, 0}}; // where a sun is seen, at night a moon: to the side and up in degrees
    Field<float> Haze{this, "Haze", 900.f}, Clouds{this, "Clouds", 0.5f}; // as `Engine::Air`
    Field<std::vector<Stand>> Stands{this, "Stands", Engine::Optional};
    Field<std::vector<Scatter>> Around{this, "Around", Engine::Optional};
};

/// Builds a place from its description: ground, pitch, stumps, stands with a crowd, and the volumes that score a hit.
class Stadium final : public Engine::Component {
public:
    const Ref<StadiumDescription>& Description() const { return _description.Get(); }
    /// The middle of the pitch: matches let the ball go at z 2.44 and have it at the bat at 18.62.
    static constexpr float Middle = 11.28f;
    /// By day, what bursts below `thing` has colours that are seen before this sky.
    void PaintForSky(const Engine::SceneObject& thing) const;
    /// As bright as in the morning, however steeply the light falls: else they are lost on the clay.
    Colour LightOfStumps() const;
    /// Where a ball ends that comes down beyond the boards: a tier with its people, or a roof.
    struct Slope {
        bool IsRoof;
        float From, To; // degrees
        float Front, Back; // metres beyond the boundary
        float Low, High;
    };
    /// The player does: elsewhere beams would be streaks.
    void SeeFrom(Vector3 eye);
    /// What stops a ball along the ground.
    static constexpr const char* Boards = "Wall";
    /// On the boundary, at an angle round the field, seen from its middle.
    Vector3 AtBoundary(float degrees, float beyond = 0) const;

private:
    void OnCreate() override;
    Engine::Handle<Engine::MeshRenderer> add(const std::string& name, Engine::MeshBuilder& builder, const std::string& look);
    /// What a weak phone does without.
    Engine::Handle<Engine::MeshRenderer> addMore(const std::string& name, Engine::MeshBuilder& builder, const std::string& look);
    void ground();
    Colour throughAir(Colour own, float far) const;
    void shineThrough(Engine::MeshBuilder& b) const;
    void field(Engine::MeshBuilder& b) const;
    void turf(Engine::MeshBuilder& b) const;
    void creases(Engine::MeshBuilder& b) const;
    void water(Engine::MeshBuilder& b);
    void stumps();
    /// What of them is lit like all that stands around, and is drawn with it.
    Engine::MeshBuilder stands();
    void around(Engine::MeshBuilder stands);
    void screen(struct StadiumSurroundings& built) const;
    void boards();
    void volumes();
    /// Stops a struck ball: a box, at an angle round the field. `out`: metres from the middle to its own.
    void wall(const std::string& name, float degrees, float out, float height, float rise, Vector3 halfSize);
    void walls();
    void land(const Slope& slope);
    void match();
    void light();

    Engine::Handle<Engine::MeshRenderer> _beams;
    Field<Ref<StadiumDescription>> _description{this, "Description"};
    Field<bool> _isPlayedAt{this, "IsPlayedAt", true}; // else without what is made for the batting view: crests on the grass, and birds
};

}
