#pragma once
#include <cstdint>

/// Developer settings for matches.
namespace Logic::BattingDevTools {

/// True: if the player doesn't tap in time, the ball is hit automatically for about `ForcedDevScore` runs; 0: not hit, 99: a random number of runs.
inline bool IsForcedScoreEnabled = false;
inline int ForcedDevScore = 0;
/// True: the screen shows the remaining time of the over.
inline bool ShowGameTimers = false;
/// True while the developer menu is shown. Matches then ignore taps.
inline bool IsMenuOpen = false;
/// Card id of the bowler that bots should pick. The developer menu sets it, but no bot uses it yet.
inline std::uint32_t ForcedBotBowlerID = 0;

}
