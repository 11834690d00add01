#pragma once
#include "logic/screens/screen_presenter.h"

namespace Logic {

/// Kept over all visits to the menus.
struct MenuBackgroundScreenModel : EmptyScreenModel {
    /// As it was read or downloaded; empty while there is none.
    Engine::Bytes DownloadedBackgroundImage;
};

struct IMenuBackgroundScreenView : virtual OrvaneFramework::IScreenView {
    virtual void ActivateMenuBackground(bool active) = 0;
};

/// What lies behind the menus. Each screen of the front end switches it on or off.
class MenuBackgroundPresenter final : public OrvaneScreenPresenter<IMenuBackgroundScreenView, MenuBackgroundScreenModel, FrontEndSection> {
public:
    MenuBackgroundPresenter(Ref<IMenuBackgroundScreenView> view, FrontEndSection& section)
        : OrvaneScreenPresenter(std::move(view), section, "MenuBackgroundPresenter") {}

    int ScreenID() const override { return static_cast<int>(CommonScreenType::MenuBackground); }
    void SetActive(bool active) override {
        OrvaneScreenPresenter::SetActive(active);
        View->ActivateMenuBackground(active);
    }
};

}
