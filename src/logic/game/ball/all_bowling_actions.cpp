// Written by `./play --show bowling`. Change it there, not here.
#include "logic/game/ball/flight_edits.h"

namespace Logic::AllBowlingActions
{
	using Engine::WeightedMode;
	using Engine::WrapMode;
	const std::map<std::int32_t, BowlingAction> BowlingActions =
	{
	};
}
