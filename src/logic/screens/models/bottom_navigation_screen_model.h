#pragma once
#include "logic/screens/models/screen_models.h"

namespace Logic {

struct BottomNavigationScreenModel : EmptyScreenModel {
    /// True: the player has opened the card screen since he got his last new card.
    bool NewCardTextShown = false;
    bool DisableBottomNavigationButtons = false;
};

}
