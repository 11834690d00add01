#pragma once
#include "logic/game/ball/bowling_action.h"

/// Makes edited deliveries part of the game: writes the table that takes the place of the flight table's entries.
namespace DevTools::BowlingActionsCodeGenerator {

/// Into this copy of the sources, in the place of what was there. Build, and the game bowls so.
void Generate(const std::vector<const Logic::BowlingAction*>& bowlingActions);
/// The file's text, the deliveries in the given order.
std::string Write(const std::vector<const Logic::BowlingAction*>& bowlingActions);
std::string generatedCodeFilePath();

}
