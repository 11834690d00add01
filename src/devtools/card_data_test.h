#pragma once

namespace DevTools {

/// Plays 2,000 matches of progress with the live player's own data, by the game's own rules, and tells what he got: `matches_*.csv` has a line for
/// each match, `snapshot_*.csv` the sums. Both go to the data folder. All of it happens in this call, and is saved once, at its end.
void RunCardDataTest();

}
