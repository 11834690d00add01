#pragma once
#include "logic/game/ball/batting_action.h"

namespace Logic {

struct GameScreenModel;

/// Selects the shot that a batter plays.
namespace BattingActionHelper {
using Shot = Engine::Ref<const BattingAction>;

/// Selects a shot for the hand and the style of the batter's card. Returns `MissAction` if there is no shot for the zone.
Shot GetBattingAction(const GameScreenModel& gameModel, const CardCharacter& batter, NewBattingStrikeZone strikeZone, BallType ballType);
/// Selects a shot for the batter's hand, and ignores the style of the card. If there is no shot for the zone, returns the last shot in the list that
/// misses the ball; if there is none, the first shot. Throws if the list is empty.
Shot GetBattingAction(const BattingActions& allBattingActions, BowlerHand batterHand, NewBattingStrikeZone strikeZone);
/// Selects a shot for the hand and the style of the batter's card. For tools that test shots without a match.
Shot GetBattingAction(const BattingActions& allBattingActions, const CardCharacter& batter, NewBattingStrikeZone strikeZone);
/// Returns a shot for a neighbouring zone, so that the bat misses the ball. Throws if `strikeZone` is incomplete or on the leg side.
Shot GetMissBattingAction(const GameScreenModel& gameModel, BowlerHand batterHand, NewBattingStrikeZone strikeZone);
/// Returns the shot with this id, which can be an alternate shot. Returns `MissAction` if the id is unknown.
Shot GetBattingActionForID(const GameScreenModel& gameModel, std::int32_t batActionID);
bool isValidForBattingStyle(const CardCharacter& batter, const std::string& batActionStyle);
}

}
