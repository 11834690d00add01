#pragma once
#include "view/game/stadium/stadium.h"

namespace View {

/// Stands with their crowd, and the masts behind them.
class StadiumStands {
public:
    explicit StadiumStands(const Stadium& stadium);

    /// Steps, roofs and masts; people, in every second row only where a phone is weak; lamps and windows, the light around
    /// those, and what of it is seen from behind the batter; cloths on the walls.
    Engine::MeshBuilder Solid, Crowd, MoreCrowd, Lamps, Glow, Beams, Cloths;

    std::vector<Stadium::Slope> Slopes;
    /// Metres beyond the boundary that the stands take up at an angle.
    static float DepthAt(const StadiumDescription& place, float degrees);

    /// People in a row, sitting in the left half and cheering in the right.
    static Engine::Ref<Engine::Texture> PictureOfPeople();
    /// Lamps, windows, and the place's cloths.
    static Engine::Ref<Engine::Texture> PictureOfPrints(const StadiumDescription& place);
    static Engine::Ref<Engine::Texture> PictureOfGlow();

private:
    /// How far a stand goes beyond the boundary, and how high.
    struct Reach {
        float From, To, Depth, Height;
    };
    /// One piece of a stand, between two angles.
    struct Piece {
        float From, To;
        int Number;
    };
    void build(const StadiumDescription::Stand& stand, float beyond);
    void buildPavilion();
    void buildRow(const StadiumDescription::Stand& stand, Piece piece, float beyond, float height, float below, float light,
                  Engine::MeshBuilder& people);
    void seat(const StadiumDescription::Stand& stand, Colour fans, Vector3 from, Vector3 along, float light, Engine::MeshBuilder& people);
    void buildStairs(const StadiumDescription::Stand& stand, float front, float back, float low, float high, bool isCovered);
    void buildRoof(const StadiumDescription::Stand& stand, float front, float back, float height);
    void buildStairwell(const StadiumDescription::Stand& stand, float end, float side, float back, float top);
    Engine::MeshBuilder& glass();
    Engine::Colour floodlit(Engine::Colour tint, Engine::Vector3 place, float light) const;
    void glowAlong(Engine::Vector3 a, Engine::Vector3 z, Engine::Colour tint);
    void buildFlag(Vector3 foot, Colour tint);
    void close(const StadiumDescription::Stand& stand, float front, float back, float low, float high, float above);
    void buildMasts();
    void shineOnPitch(Vector3 lamp, Colour light);
    void shineOnSky(float angle, float beyond);

    const Stadium& _stadium;
    std::vector<Reach> _reaches;
    std::uint32_t _people = 11;
};

}
