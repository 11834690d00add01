#pragma once
#include "logic/game/ball/batting_action.h"

namespace Logic {

struct GameScreenModel;

/// Which shot a batter plays.
namespace BattingActionHelper {
using Shot = Engine::Ref<const BattingAction>;

/// By the card's hand and style. `MissAction` when nothing answers the zone.
Shot GetBattingAction(const GameScreenModel& gameModel, const CardCharacter& batter, NewBattingStrikeZone strikeZone, BallType ballType);
/// By the hand alone. When nothing answers the zone: the last miss, or the first shot of all. No shots are an error.
Shot GetBattingAction(const BattingActions& allBattingActions, BowlerHand batterHand, NewBattingStrikeZone strikeZone);
/// The same in the card's style, for tools that try shots without a match.
Shot GetBattingAction(const BattingActions& allBattingActions, const CardCharacter& batter, NewBattingStrikeZone strikeZone);
/// The swing at a ball that comes on the other side. Only for zones that have another side.
Shot GetMissBattingAction(const GameScreenModel& gameModel, BowlerHand batterHand, NewBattingStrikeZone strikeZone);
/// Alternates included; `MissAction` when there is none.
Shot GetBattingActionForID(const GameScreenModel& gameModel, std::int32_t batActionID);
bool isValidForBattingStyle(const CardCharacter& batter, const std::string& batActionStyle);
}

}
