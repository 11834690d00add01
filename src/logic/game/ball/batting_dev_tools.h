#pragma once
#include <cstdint>

/// Developer settings for matches.
namespace Logic::BattingDevTools {

/// True: each ball is hit automatically, for `ForcedDevScore` runs. 99: a random number of runs.
inline bool IsForcedScoreEnabled = false;
inline int ForcedDevScore = 0;
/// Shows the over's remaining time on the screen.
inline bool ShowGameTimers = false;
/// True while the developer menu covers the match, which then ignores taps.
inline bool IsMenuOpen = false;
/// Set by the developer menu. No bot uses it yet.
inline std::uint32_t ForcedBotBowlerID = 0;

}
