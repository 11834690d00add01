#pragma once
#include "logic/screens/screen_presenter.h"

namespace Logic {

/// Keeps the picture between visits to the menus.
struct MenuBackgroundScreenModel : EmptyScreenModel {
    /// The encoded picture, as read or downloaded; empty if there is none.
    Engine::Bytes DownloadedBackgroundImage;
};

struct IMenuBackgroundScreenView : virtual OrvaneFramework::IScreenView {
    virtual void ActivateMenuBackground(bool active) = 0;
};

/// The background of the menus. Each screen of the front end shows or hides it.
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
