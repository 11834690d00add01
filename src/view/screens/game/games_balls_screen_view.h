#pragma once
#include "logic/game/round_score.h"
#include "view/screens/game/match_summary_layouts.h"

namespace View {

/// Shows the result of each ball of an over.
namespace GamesBallsScreenView {
/// Marks balls without a score as missing. Throws for runs that have no mark, such as 5.
void HandleScores(const PlayerBallScoreLayout& row, const std::vector<Logic::RoundScore>& roundScores);
}

}
