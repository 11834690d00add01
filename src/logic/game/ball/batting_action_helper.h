#pragma once
#include "logic/game/ball/batting_action.h"

namespace Logic {

struct GameScreenModel;

/// Selects the shot that a batter plays.
namespace BattingActionHelper {
using Shot = Engine::Ref<const BattingAction>;

/// Selects by the card's hand and style. Returns `MissAction` if there is no shot for the zone.
Shot GetBattingAction(const GameScreenModel& gameModel, const CardCharacter& batter, NewBattingStrikeZone strikeZone, BallType ballType);
/// Selects only by the hand. If there is no shot for the zone, returns the last miss in the list, or the first shot if there is no miss. Throws if
/// the list is empty.
Shot GetBattingAction(const BattingActions& allBattingActions, BowlerHand batterHand, NewBattingStrikeZone strikeZone);
/// Does the same, but also considers the card's style. For tools that test shots without a match.
Shot GetBattingAction(const BattingActions& allBattingActions, const CardCharacter& batter, NewBattingStrikeZone strikeZone);
/// Returns a shot on the wrong side, which misses the ball. Throws for zones that no delivery to this hand has.
Shot GetMissBattingAction(const GameScreenModel& gameModel, BowlerHand batterHand, NewBattingStrikeZone strikeZone);
/// Also finds alternate shots. Returns `MissAction` if the id is unknown.
Shot GetBattingActionForID(const GameScreenModel& gameModel, std::int32_t batActionID);
bool isValidForBattingStyle(const CardCharacter& batter, const std::string& batActionStyle);
}

}
