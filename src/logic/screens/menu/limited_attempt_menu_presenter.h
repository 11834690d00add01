#pragma once
#include "logic/screens/models/limited_attempt_menu_screen_model.h"
#include "logic/screens/presenters/front_end_presenters.h"

namespace Logic {

struct ILimitedAttemptMenuScreenView : virtual IScreenView {};

/// The menu of an event. All logic is in the view.
struct LimitedAttemptMenuScreenPresenter final
    : PlainFrontEndPresenter<ILimitedAttemptMenuScreenView, LimitedAttemptMenuScreenModel, FrontEndScreenType::LimitedAttempt, true> {
    LimitedAttemptMenuScreenPresenter(Ref<ILimitedAttemptMenuScreenView> view, FrontEndSection& section)
        : PlainFrontEndPresenter(std::move(view), section, "LimitedAttemptMenuScreenPresenter") {}
    // the bar with coins and gems isn't needed, because extra attempts are bought with real money
    bool ShowTopConsumablesBar() const override { return false; }
};

}
