#pragma once
#include "logic/core/globals.h"
#include "logic/sections/wendrock_section_controller.h"

namespace Logic {

/// The section the app is in; `None` at start and during a move.
inline SectionType CurrentSectionType() {
    const auto& controller = Globals::SectionController;
    if (!controller || !controller->CurrentSection) return SectionType::None;
    return static_cast<SectionType>(controller->CurrentSection->SectionID());
}

/// None while the front end shows nothing yet, and in a match.
inline std::optional<FrontEndScreenType> CurrentFrontEndScreen() {
    const auto screens = CurrentSectionType() == SectionType::FrontEnd ? Globals::CurrentScreenController() : nullptr;
    const auto screen = screens ? screens->ActiveScreen() : nullptr;
    return screen ? std::optional(static_cast<FrontEndScreenType>(screen->ScreenID())) : std::nullopt;
}

/// Moves the current section to one of its screens; back leads to the one before. Nothing happens where no section is shown.
inline void GotoFrontEndScreen(FrontEndScreenType screen) {
    const auto& controller = Globals::SectionController;
    if (controller && controller->CurrentSection) controller->CurrentSection->TransitionToScreen(static_cast<int>(screen), false);
}

}
