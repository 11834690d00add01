#pragma once
#include "logic/game/ball/bowling_action.h"

/// Makes edited deliveries part of the game: writes the table of flights that is compiled in, in the form of `tools/make_bowling_flights.py`.
namespace DevTools::BowlingActionsCodeGenerator {

/// Replaces the table of this copy of the sources. Build, and the game bowls so.
void Generate(const std::vector<const Logic::BowlingAction*>& bowlingActions);
/// The file's text, the deliveries in the given order. Who wasn't edited goes on sharing his curves.
std::string Write(const std::vector<const Logic::BowlingAction*>& bowlingActions);
std::string generatedCodeFilePath();

/// Whether it flies or counts otherwise than the table says that is compiled in.
bool IsEdited(const Logic::BowlingAction& action);
/// As that table has it.
Logic::BowlingAction AsBuilt(const Logic::BowlingAction& action);

}
