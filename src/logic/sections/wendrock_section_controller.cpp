#include "logic/sections/wendrock_section_controller.h"
#include "logic/core/globals.h"
#include "logic/screens/popups/pop_ups.h"

namespace Logic {

Engine::Ref<Tech::Transient> WendrockSectionController::TransitionToSection(SectionType section, const std::string& transitionID) {
    Tech::Log::Info("WendrockSectionController.TransitionToSection => Section: " + Engine::NameOf(section) + ", TransitionID: " + transitionID);
    return TransitionToSection(static_cast<int>(section), transitionID);
}

void WendrockSectionController::clearPopups() {
    if (Globals::PopUps) Globals::PopUps->ClearPopups();
}

}
