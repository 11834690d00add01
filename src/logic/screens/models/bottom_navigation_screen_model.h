#pragma once
#include "logic/screens/models/screen_models.h"

namespace Logic {

struct BottomNavigationScreenModel : EmptyScreenModel {
    /// True: the player has opened the cards since he got the last new one.
    bool NewCardTextShown = false;
    bool DisableBottomNavigationButtons = false;
};

}
