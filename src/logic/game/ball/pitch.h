#pragma once

/// The pitch in metres, z from the bowler to the batter. The ground is drawn by these, deliveries are made for them, and the stumps fall by
/// them. Deliveries leave the hand at z 2.44 and are at the bat at 18.62.
namespace Logic::Pitch {

inline constexpr float BowlersStumpsZ = 1.22f, StumpsZ = 20.12f;
/// Popping creases lie so far before the stumps: a batter stands behind his.
inline constexpr float CreaseToStumps = 1.22f;
inline constexpr float HalfWidth = 1.55f;
inline constexpr float StumpsHeight = 0.72f, StumpsHalfWidth = 0.114f, StumpRadius = 0.021f;
inline constexpr float BallRadius = 0.036f;

}
