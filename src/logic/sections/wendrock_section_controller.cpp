/*
 * Supplies the game's own decisions to the general section controller: how pop-ups are cleared,
 * which section replaces one that failed, and which error is shown if none loads. Typed requests
 * are logged and passed to the base class as numbers.
 */
#include "logic/sections/wendrock_section_controller.h"
#include "logic/core/globals.h"
#include "logic/core/scene_pop_ups.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/popups/pop_ups.h"

namespace Logic {

Engine::Ref<Tech::Transient> WendrockSectionController::TransitionToSection(SectionType section, const std::string& transitionID) {
    Tech::Log::Info("WendrockSectionController.TransitionToSection => Section: " + Engine::NameOf(section) + ", TransitionID: " + transitionID);
    return TransitionToSection(static_cast<int>(section), transitionID);
}

void WendrockSectionController::clearPopups() {
    if (Globals::PopUps) Globals::PopUps->ClearPopups();
}

// Ignores the failed section's id and looks only at the saved tutorial progress. The result can
// therefore be the section that has just failed.
int WendrockSectionController::sectionInsteadOf(int) {
    Globals::LoadingScreenPresenter->ForceKeepLoaderOn = false; // the flag was set for the section that has failed
    const bool knowsTheGame = Saved<OnBoardingDataModel>()->IsOnBoardingGameTutorialComplete();
    return static_cast<int>(knowsTheGame ? SectionType::FrontEnd : SectionType::Tutorial);
}

void WendrockSectionController::showNoSectionError() { Globals::ScenePopUps->ShowDataIssues("No section could be loaded"); }
}
