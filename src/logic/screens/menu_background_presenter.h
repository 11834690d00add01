#pragma once
#include "logic/screens/screen_presenter.h"

namespace Logic {

/// Keeps the background image while the menus are closed.
struct MenuBackgroundScreenModel : EmptyScreenModel {
    /// The image file, still encoded; empty if there is none.
    Engine::Bytes DownloadedBackgroundImage;
};

struct IMenuBackgroundScreenView : virtual OrvaneFramework::IScreenView {
    virtual void ActivateMenuBackground(bool active) = 0;
};

/// The background of the menus. Each screen of the front end shows or hides this background when the screen opens.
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
