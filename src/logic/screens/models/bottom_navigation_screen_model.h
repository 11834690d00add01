#pragma once
#include "logic/screens/models/screen_models.h"

namespace Logic {

struct BottomNavigationScreenModel : EmptyScreenModel {
    /// The player looked at the cards since the last new one came.
    bool NewCardTextShown = false;
    bool DisableBottomNavigationButtons = false;
};

}
