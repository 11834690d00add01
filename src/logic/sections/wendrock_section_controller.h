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
    /// Returns the section that replaces a section that can't be loaded: the front end, or the tutorial if the player hasn't completed it yet.
    int sectionInsteadOf(int sectionID) override;
    void tellThatThereIsNone() override;
};

}
