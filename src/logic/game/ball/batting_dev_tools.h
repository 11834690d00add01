#pragma once
#include <cstdint>

/// Developer settings for matches.
namespace Logic::BattingDevTools {

/// True: if the player doesn't tap in time, the ball is hit automatically for about `ForcedDevScore` runs. If `ForcedDevScore` is 99, the number of
/// runs is random.
inline bool IsForcedScoreEnabled = false;
inline int ForcedDevScore = 0;
/// True: the screen shows the remaining time of the over.
inline bool ShowGameTimers = false;
/// True while the developer menu covers the match, which then ignores taps.
inline bool IsMenuOpen = false;
/// Card id of the bowler that bots should pick. The developer menu sets it, but no bot uses it yet.
inline std::uint32_t ForcedBotBowlerID = 0;

}
