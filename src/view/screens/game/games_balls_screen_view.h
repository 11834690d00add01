#pragma once
#include "logic/game/round_score.h"
#include "view/screens/game/match_summary_layouts.h"

namespace View {

/// What each ball of an over brought.
namespace GamesBallsScreenView {
/// Balls that were never bowled are marked as missing. Throws for runs that no ball brings.
void HandleScores(const PlayerBallScoreLayout& row, const std::vector<Logic::RoundScore>& roundScores);
}

}
