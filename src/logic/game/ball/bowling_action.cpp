/*
 * Fills the fields of a delivery from the words of its identifier, and turns stored delivery ids
 * into pointers to the shared objects in `AllBowlingFlights`.
 */
#include "logic/game/ball/all_bowling_flights.h"

namespace Logic {

// The returned views point into `identifier`, so its text must outlive them. Two underscores in a
// row give an empty word.
static std::vector<std::string_view> wordsOf(std::string_view identifier) {
    std::vector<std::string_view> words;
    for (std::size_t end; (end = identifier.find('_')) != identifier.npos; identifier.remove_prefix(end + 1))
        words.push_back(identifier.substr(0, end));
    words.push_back(identifier);
    return words;
}

void BowlingAction::ValidateBowlingAction() {
    const auto words = wordsOf(BowlingActionID);
    const auto count = words.size();
    if (count < 7) throw std::out_of_range("Too few words in BowlingActionID " + BowlingActionID);
    // All words but the arm are counted from the end, so extra words after the arm do no harm.
    const auto arm = words[0], approach = words[count - 7], speed = words[count - 6], batter = words[count - 2], digit = words[count - 1];
    const bool isOff = digit == "3" || digit == "6", isMiddle = digit == "2" || digit == "5" || digit == "8";

    // Unknown words raise no error: they end up as Left, Around or Fast.
    BatterHand = batter == "RGHT" ? BowlerHand::Right : BowlerHand::Left;
    BallHand = arm == "RGHT" ? BowlerHand::Right : BowlerHand::Left;
    DeliveryApproach = approach == "OVER" ? BowlerApproach::Over : BowlerApproach::Around;
    DeliverySpeed = speed == "SLOW" ? BowlerSpeed::Slow : speed == "MEDM" ? BowlerSpeed::Medium : BowlerSpeed::Fast;
    LeaveShotDismissal = WrongShotDismissal = digit == "2";
    if (isOff || isMiddle) {
        // A right-hander needs a left tap for centre balls and a right tap for off-side balls; for
        // a left-hander it is the reverse. Example: "RGHT" with digit 2 gives `CanHitLeft` true
        // and `CanHitRight` false.
        CanHitLeft = isMiddle == (BatterHand == BowlerHand::Right);
        CanHitRight = !CanHitLeft;
    }

    using enum BattingStrikeVerticalZone;
    const auto height = digit == "8" ? Top : digit == "5" || digit == "6" ? Middle : Bottom;
    if (isMiddle) BattingStrikeZone = {BattingStrikeHorizontalZone::Centre, height};
    if (isOff && batter == "RGHT") BattingStrikeZone = {BattingStrikeHorizontalZone::Right, height};
    if (isOff && batter == "LEFT") BattingStrikeZone = {BattingStrikeHorizontalZone::Left, height};
}

static const BowlingAction* find(std::int32_t key) { return key == -1 ? nullptr : &AllBowlingFlights::BowlingFlights().At(key); }
const BowlingAction* BowlingActionSelectionData::BowlingAction() const { return find(BowlingActionID); }
const BowlingAction* SpecialBowlingActionSelectionData::BowlingAction() const { return find(BowlingActionID); }

}
