#pragma once

/// Dimensions of the pitch in metres, used for the ground, the stumps and the deliveries. z increases from the bowler to the batter. The ball leaves
/// the bowler's hand at z = 2.44, and reaches the bat at z = 18.62.
namespace Logic::Pitch {

inline constexpr float BowlersStumpsZ = 1.22f, StumpsZ = 20.12f;
/// Distance between the stumps and the popping crease, behind which the batter stands.
inline constexpr float CreaseToStumps = 1.22f;
inline constexpr float HalfWidth = 1.55f;
inline constexpr float StumpsHeight = 0.72f, StumpsHalfWidth = 0.114f, StumpRadius = 0.021f;
inline constexpr float BallRadius = 0.036f;

}
