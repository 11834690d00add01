#pragma once
#include "logic/screens/models/limited_attempt_menu_screen_model.h"
#include "logic/screens/presenters/front_end_presenters.h"

namespace Logic {

struct ILimitedAttemptMenuScreenView : virtual IScreenView {};

/// Its view does the work.
struct LimitedAttemptMenuScreenPresenter final
    : PlainFrontEndPresenter<ILimitedAttemptMenuScreenView, LimitedAttemptMenuScreenModel, FrontEndScreenType::LimitedAttempt, true> {
    LimitedAttemptMenuScreenPresenter(Ref<ILimitedAttemptMenuScreenView> view, FrontEndSection& section)
        : PlainFrontEndPresenter(std::move(view), section, "LimitedAttemptMenuScreenPresenter") {}
    bool ShowTopConsumablesBar() const override { return false; } // tickets cost money, and a try costs a ticket
};

}
