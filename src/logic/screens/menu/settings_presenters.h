/*
 * Registers the settings screen with the front end by passing its types and screen type to the
 * shared base class.
 */
#pragma once
#include "logic/screens/presenters/front_end_presenters.h"

namespace Logic {

// Has no data, but the base class template needs a model type.
struct SettingsScreenModel : EmptyScreenModel {};
struct ISettingsScreenView : virtual IScreenView {};

/// The settings screen. All logic is in the view.
struct SettingsScreenPresenter final : PlainFrontEndPresenter<ISettingsScreenView, SettingsScreenModel, FrontEndScreenType::Settings, false> {
    SettingsScreenPresenter(Ref<ISettingsScreenView> view, FrontEndSection& section)
        : PlainFrontEndPresenter(std::move(view), section, "SettingsScreenPresenter") {}
};

}
