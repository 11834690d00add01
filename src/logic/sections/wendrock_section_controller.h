#pragma once
#include "framework/sections/section_controller.h"
#include "logic/screens/screen_types.h"

namespace Logic {

/// Moves between the game's sections.
class WendrockSectionController : public OrvaneFramework::SectionController {
public:
    using SectionController::SectionController;
    using SectionController::TransitionToSection;
    Engine::Ref<Tech::Transient> TransitionToSection(SectionType section, const std::string& transitionID);

private:
    void clearPopups() override;
    /// The front end, or the tutorial for a new player.
    int sectionInsteadOf(int sectionID) override;
    void tellThatThereIsNone() override;
};

}
