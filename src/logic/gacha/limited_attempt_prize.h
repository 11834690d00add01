#pragma once
#include "logic/meta/records/boxes.h"
#include <array>

namespace Logic {

enum class FrontEndScreenType : int;
struct LimitedAttemptData;

/// The five kit bags of an event, each for a number of runs in one attempt.
namespace LimitedAttemptPrize {
std::array<int, 5> Targets(const LimitedAttemptData& event);
std::array<BoxTypes, 5> Bags(const LimitedAttemptData& event);
/// The number of the highest target that `runs` reaches, 1 to 5; 0: none. The player wins all bags up to it.
int ReachedWith(int runs, const LimitedAttemptData& event);
/// Called at the end of an attempt: notes the bags that the menu will give. Doesn't save, because the match's rewards are saved right afterwards.
void Earn(int runs, const LimitedAttemptData& event);
/// Gives all noted bags together, and queues them for the reward screen, which is followed by `next`. False: there are none, or their event isn't in
/// the tables; the bags then stay noted.
bool Give(FrontEndScreenType next);
}

}
