#pragma once
#include "logic/meta/records/stadium.h"

namespace Logic::HitAssist {

/// Whether this player is still shown when to tap: beginners, and everybody at a stadium that says so.
bool IsShownAt(const Stadium& stadium);
/// Whether he has won at a stadium that doesn't show it. A match that was lost there leaves no trace.
bool HasWonWithout();
}
