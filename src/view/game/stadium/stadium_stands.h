#pragma once
#include "view/game/stadium/stadium.h"

namespace View {

/// Builds the stands with their spectators, and the floodlight masts.
class StadiumStands {
public:
    explicit StadiumStands(const Stadium& stadium);

    /// `Solid`: steps, roofs and masts. `Crowd`: spectators in every second row. `MoreCrowd`: spectators in the other rows, which weak phones don't
    /// show. `Lamps`: lamps, windows and other bright parts. `Glow`: light around floodlights, and searchlights. `Beams`: beams of light, visible
    /// only from behind the batter. `Cloths`: banners.
    Engine::MeshBuilder Solid, Crowd, MoreCrowd, Lamps, Glow, Beams, Cloths;

    std::vector<Stadium::Slope> Slopes;
    /// How far the stands, without the pavilion, extend beyond the boundary at an angle, in metres.
    static float DepthAt(const StadiumDescription& place, float degrees);

    /// The texture of spectators: sitting in the left half, cheering in the right half.
    static Engine::Ref<Engine::Texture> PictureOfPeople();
    /// The texture of lamps, windows and banners.
    static Engine::Ref<Engine::Texture> PictureOfPrints(const StadiumDescription& place);
    static Engine::Ref<Engine::Texture> PictureOfGlow();

private:
    /// How far a stand extends beyond the boundary, and its height, in metres.
    struct Reach {
        float From, To, Depth, Height;
    };
    /// A part of a stand, between two angles.
    struct Piece {
        float From, To;
        int Number;
    };
    /// A point `beyond` metres outside the boundary.
    Vector3 at(float degrees, float beyond, float height) const { return _stadium.AtBoundary(degrees, beyond) + Vector3{0, height, 0}; }
    void build(const StadiumDescription::Stand& stand, float beyond);
    void buildPavilion();
    void buildRow(const StadiumDescription::Stand& stand, Piece piece, int tier, int row, float beyond, float height);
    void seat(const StadiumDescription::Stand& stand, Colour team, Vector3 from, Vector3 along, float light, Engine::MeshBuilder& crowd);
    void buildStairs(const StadiumDescription::Stand& stand, float front, float back, float low, float high, bool isCovered);
    void buildRoof(const StadiumDescription::Stand& stand, float front, float back, float height);
    void buildStairwell(const StadiumDescription::Stand& stand, float end, float side, float back, float top);
    Engine::MeshBuilder& glass();
    Engine::Colour floodlit(Engine::Colour tint, Engine::Vector3 place, float light) const;
    void glowAlong(Engine::Vector3 a, Engine::Vector3 z, Engine::Colour tint);
    void buildFlag(Vector3 foot, Colour tint);
    void close(const StadiumDescription::Stand& stand, float front, float back, float low, float high, float above, bool hasRoof);
    void buildMasts();
    void buildSunbeams();
    void shineOnPitch(Vector3 lamp, Colour light);
    void shineOnSky(float angle, float beyond);

    const Stadium& _stadium;
    std::vector<Reach> _reaches;
    std::uint32_t _nextSeed = 11; // for the spectators of the next row
};

}
