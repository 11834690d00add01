#pragma once
#include "logic/game/ball/bowling_action.h"

/// Writes edited deliveries as C++ code. The game uses these deliveries instead of the flight table's entries.
namespace DevTools::BowlingActionsCodeGenerator {

/// Overwrites the generated source file. The game uses the new deliveries after the next build.
void Generate(const std::vector<const Logic::BowlingAction*>& bowlingActions);
/// Returns the file's text, with the deliveries in the given order.
std::string Write(const std::vector<const Logic::BowlingAction*>& bowlingActions);
std::string generatedCodeFilePath();

}
