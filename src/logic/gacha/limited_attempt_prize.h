#pragma once
#include "logic/meta/records/boxes.h"
#include <array>

namespace Logic {

enum class FrontEndScreenType : int;
struct LimitedAttemptData;

/// The five bags of an event, each for so many runs in one try.
namespace LimitedAttemptPrize {
std::array<int, 5> Targets(const LimitedAttemptData& event);
std::array<BoxTypes, 5> Bags(const LimitedAttemptData& event);
/// The highest target that so many runs reach, 1 to 5; 0: none. All bags up to it are won.
int ReachedWith(int runs, const LimitedAttemptData& event);
/// With so many runs in a try that is over: the bags wait for the menu. Not saved here: the match's rewards are, a moment later and with this.
void Earn(int runs, const LimitedAttemptData& event);
/// Gives all bags that wait, at once: the contents are the player's, and the bags' screen shows them next, then goes on to `next`. False, and
/// they go on waiting, while the tables don't have their event.
bool Give(FrontEndScreenType next);
}

}
