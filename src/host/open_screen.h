#pragma once
#include "tech/flow/flow.h"
#include <string>

namespace Host {

/// Leads the starting game to one screen or pop-up, "FeedbackForm", in a state that its file prepares, "GachaReward:legend". Where a screen
/// and a pop-up share a name, the pop-up's is "CampaignPopUp".
///
/// Over when it is open, or has broken off. Throws for an unknown name.
Engine::Ref<Tech::Coroutine> OpenScreen(const std::string& name);
/// All that it can open, each also with its states.
std::vector<std::string> ScreensToOpen();

}
