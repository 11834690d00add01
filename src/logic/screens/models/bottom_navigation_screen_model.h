#pragma once
#include "logic/screens/models/screen_models.h"

namespace Logic {

struct BottomNavigationScreenModel : EmptyScreenModel {
    /// True from when the player presses the button of the card screen until he gets a new card. Hides the text that announces new cards.
    bool NewCardTextShown = false;
    bool DisableBottomNavigationButtons = false;
};

}
