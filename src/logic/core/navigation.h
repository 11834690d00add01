#pragma once
#include "logic/core/globals.h"
#include "logic/sections/wendrock_section_controller.h"

namespace Logic {

/// The current section; `None` while the app starts and while the next section loads.
inline SectionType CurrentSectionType() {
    const auto& controller = Globals::SectionController;
    if (!controller || !controller->CurrentSection) return SectionType::None;
    return static_cast<SectionType>(controller->CurrentSection->SectionID());
}

/// The current screen of the front end. nullopt in other sections, and until the front end shows its first screen.
inline std::optional<FrontEndScreenType> CurrentFrontEndScreen() {
    const auto screens = CurrentSectionType() == SectionType::FrontEnd ? Globals::CurrentScreenController() : nullptr;
    const auto screen = screens ? screens->ActiveScreen() : nullptr;
    return screen ? std::optional(static_cast<FrontEndScreenType>(screen->ScreenID())) : std::nullopt;
}

/// Opens a screen of the front end, which must be the current section. Does nothing while a section loads.
inline void GotoFrontEndScreen(FrontEndScreenType screen) {
    const auto& controller = Globals::SectionController;
    if (controller && controller->CurrentSection) controller->CurrentSection->TransitionToScreen(static_cast<int>(screen), false);
}

}
