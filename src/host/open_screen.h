#pragma once
#include "tech/flow/flow.h"
#include <string>

namespace Host {

/// Opens a screen or pop-up when the game has started, such as "FeedbackForm". A name with a colon opens the screen in a state that its source file
/// defines as a sample: "GachaReward:large". If a screen and a pop-up have the same name, add "PopUp" for the pop-up: "CampaignPopUp".
///
/// The coroutine ends when the screen is open, or with an exception. Throws if the name is unknown.
Engine::Ref<Tech::Coroutine> OpenScreen(const std::string& name);
/// All names that `OpenScreen` accepts, including those with a state.
std::vector<std::string> ScreensToOpen();

}
