#pragma once

namespace DevTools {

/// Simulates the rewards and progress of 2,000 matches with the current player's data. Writes the results to the data folder: `matches_*.csv` has a
/// line for each match, `snapshot_*.csv` the totals. Returns when everything is done, and saves only once, at the end.
void RunCardDataTest();

}
