#pragma once
#include "logic/meta/records/boxes.h"
#include <array>

namespace Logic {

enum class FrontEndScreenType : int;
struct LimitedAttemptData;

/// The five kit bags of an event. Each has a target: the number of runs with which the player wins it in one attempt.
namespace LimitedAttemptPrize {
std::array<int, 5> Targets(const LimitedAttemptData& event);
std::array<BoxTypes, 5> Bags(const LimitedAttemptData& event);
/// Returns the number, from 1 to 5, of the highest target that `runs` reaches; 0 if it reaches none. The player wins all kit bags up to this number.
int ReachedWith(int runs, const LimitedAttemptData& event);
/// Called at the end of an attempt. Stores how many kit bags the player has won; the menu gives them to him later. Doesn't save, because the match's
/// rewards are saved directly afterwards.
void Earn(int runs, const LimitedAttemptData& event);
/// Gives the player all kit bags that he has won, and queues them for the reward screen. `next`: the screen that follows the reward screen. Returns
/// false if he has won none, or if the event isn't in the tables. If the event is missing, he can still get the kit bags later, until another event
/// begins.
bool Give(FrontEndScreenType next);
}

}
