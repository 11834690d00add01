#pragma once
#include "framework/sections/section_controller.h"
#include "logic/screens/screen_types.h"

namespace Logic {

/// Switches between the sections of the game.
class WendrockSectionController : public OrvaneFramework::SectionController {
public:
    using SectionController::SectionController;
    using SectionController::TransitionToSection;
    Engine::Ref<Tech::Transient> TransitionToSection(SectionType section, const std::string& transitionID);

private:
    void clearPopups() override;
    /// Returns the replacement for a section that can't be loaded: the tutorial until the first match is over, then the front end.
    int sectionInsteadOf(int sectionID) override;
    void showNoSectionError() override;
};

}
