#pragma once
#include <cstdint>

/// What developers may ask of a match.
namespace Logic::BattingDevTools {

/// Each ball is struck for so many runs by itself; 99: for any.
inline bool IsForcedScoreEnabled = false;
inline int ForcedDevScore = 0;
/// The over's clock stands on the screen.
inline bool ShowGameTimers = false;
/// The developers' menu lies over the match: taps are its own.
inline bool IsMenuOpen = false;
/// Kept for whoever needs it; no bot asks yet.
inline std::uint32_t ForcedBotBowlerID = 0;

}
