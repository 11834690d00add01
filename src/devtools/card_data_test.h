#pragma once

namespace DevTools {

/// Simulates the rewards and progress of 2,000 matches with the current player's data. Writes the results to the data folder: `matches_*.csv` has a
/// line for each match, `snapshot_*.csv` the totals. Blocks until all matches are simulated, and saves the player's data once, at the end.
void RunCardDataTest();

}
