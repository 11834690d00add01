#pragma once

/// Dimensions of the pitch in metres; z increases from the bowler to the batter. They are used to draw the ground and the stumps, and to make the
/// deliveries. Deliveries leave the hand at z 2.44 and reach the bat at 18.62.
namespace Logic::Pitch {

inline constexpr float BowlersStumpsZ = 1.22f, StumpsZ = 20.12f;
/// Distance between the stumps and the popping crease, behind which the batter stands.
inline constexpr float CreaseToStumps = 1.22f;
inline constexpr float HalfWidth = 1.55f;
inline constexpr float StumpsHeight = 0.72f, StumpsHalfWidth = 0.114f, StumpRadius = 0.021f;
inline constexpr float BallRadius = 0.036f;

}
