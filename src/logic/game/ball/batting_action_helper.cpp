/*
 * Chooses the shot for a delivery by walking a list of shots until one has the same hand and
 * strike zone and, if a card is given, a style that suits the card. The search that takes a game
 * model and a card can then swap the result for one of its alternate shots; the searches over a
 * plain list don't. A deliberate miss uses the same list search, but with a shifted zone.
 */
#include "logic/game/ball/batting_action_helper.h"
#include "engine/core/text.h"
#include "logic/screens/models/game_screen_model.h"
#include "tech/general/log.h"
#include "tech/general/random.h"
#include <algorithm>

namespace Logic::BattingActionHelper {

namespace {

// The zone must be equal in both parts, so an empty zone is answered only by shots whose own zones
// are both `None`.
bool answers(const BattingAction& shot, BowlerHand hand, NewBattingStrikeZone zone) {
    return shot.BatActionHandedness == hand && NewBattingStrikeZone{shot.HorizontalStrikeZone, shot.VerticalStrikeZone} == zone;
}

bool answers(const BattingAction& shot, const CardCharacter& batter, NewBattingStrikeZone zone) {
    return answers(shot, batter.BattingHand, zone) && isValidForBattingStyle(batter, shot.BatActionStyle);
}

// The type of `batter` selects the overload of `answers`: a hand skips the style check, a card
// includes it. List order matters, because the first match wins.
template <class Batter> Shot firstAnswer(const BattingActions& all, const Batter& batter, NewBattingStrikeZone zone) {
    Shot miss;
    for (const auto& shot : all) {
        if (answers(*shot, batter, zone)) return shot;
        if (shot->HitForce == 0) miss = shot;
    }
    return miss ? miss : all.at(0);
}

// Only the card's text is lowercased, so `style` must be passed in lower case. This is a substring
// search: one card can have several styles.
bool hasStyle(const CardCharacter& batter, const char* style) { return Engine::ToLower(batter._BattingStyle).find(style) != std::string::npos; }

/// True if the batter should play an alternate shot when there is one: always with the style "creative", in half of the cases with the style
/// "standard".
bool playsAlternate(const CardCharacter& batter) {
    return hasStyle(batter, "creative") || (hasStyle(batter, "standard") && Tech::Random::NextInt(0, 2) == 1);
}

}

bool isValidForBattingStyle(const CardCharacter& batter, const std::string& batActionStyle) {
    // The first style found decides, so a card with both words accepts only "elegant" shots.
    for (const char* own : {"elegant", "powerful"})
        if (hasStyle(batter, own)) return batActionStyle == own;
    return batActionStyle != "elegant" && batActionStyle != "powerful";
}

Shot GetBattingAction(const GameScreenModel& gameModel, const CardCharacter& batter, NewBattingStrikeZone strikeZone, BallType ballType) {
    const auto& all = gameModel.AllBatActions;
    const auto shot = std::ranges::find_if(all, [&](const Shot& one) { return answers(*one, batter, strikeZone); });
    if (shot == all.end()) return gameModel.MissAction;
    // The empty list is tested first, so that no random item is drawn from it.
    if ((*shot)->alternateActions.empty() || !playsAlternate(batter)) return *shot;
    const auto other = Tech::Random::RandomItem((*shot)->alternateActions);
    const auto& banned = other->BannedBallTypes;
    // A refused alternate leads back to the regular shot; no second alternate is drawn.
    const bool isRefused = other == gameModel.CurrentSpecialBatAction || std::find(banned.begin(), banned.end(), ballType) != banned.end();
    return isRefused ? *shot : other;
}

Shot GetBattingAction(const BattingActions& allBattingActions, BowlerHand batterHand, NewBattingStrikeZone strikeZone) {
    return firstAnswer(allBattingActions, batterHand, strikeZone);
}
Shot GetBattingAction(const BattingActions& allBattingActions, const CardCharacter& batter, NewBattingStrikeZone strikeZone) {
    return firstAnswer(allBattingActions, batter, strikeZone);
}

Shot GetMissBattingAction(const GameScreenModel& gameModel, BowlerHand batterHand, NewBattingStrikeZone strikeZone) {
    using Across = BattingStrikeHorizontalZone;
    using Height = BattingStrikeVerticalZone;
    const auto off = batterHand == BowlerHand::Right ? Across::Right : Across::Left;
    auto& [across, height] = strikeZone;
    if (height == Height::None || (across != Across::Centre && across != off)) throw Tech::WendrockException("No delivery has this strike zone");
    // Swaps centre and off side. For a right-hander, Right/Middle becomes Centre/Middle, and
    // Centre/Bottom becomes Right/Bottom.
    across = across == Across::Centre ? off : Across::Centre;
    // Centre/Top becomes off side/Middle, because `ValidateBowlingAction` gives the height Top
    // only to centre balls.
    if (height == Height::Top) height = Height::Middle;
    return GetBattingAction(gameModel.AllBatActions, batterHand, strikeZone);
}

Shot GetBattingActionForID(const GameScreenModel& gameModel, std::int32_t batActionID) {
    for (const auto& shot : gameModel.AllBatActions) {
        if (shot->BatActionID == batActionID) return shot;
        for (const auto& other : shot->alternateActions)
            if (other->BatActionID == batActionID) return other;
    }
    return gameModel.MissAction;
}

}
