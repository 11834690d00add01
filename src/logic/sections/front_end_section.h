#pragma once
#include "logic/sections/section.h"

namespace Logic {

/// A bar that follows the screen being shown.
struct IFrontEndBar {
    virtual ~IFrontEndBar() = default;
    virtual void DisplayForScreen(FrontEndScreenType screenType) = 0;
};

/// The menus. Opens after loading the main menu and what stays up across screens; others load one by one behind it, or when first opened.
class FrontEndSection final : public Section {
public:
    FrontEndSection(Ref<ISectionView> view, Ref<IScreenFactory> screenFactory, Ref<IScreenFactory> commonScreenFactory)
        : Section(std::move(view), "Front End Section"), _screenFactory(std::move(screenFactory)),
          _commonScreenFactory(std::move(commonScreenFactory)) {}

    SectionType Type() const override { return SectionType::FrontEnd; }
    Routine LoadAsync() override;
    /// The main menu starts the way anew; every other screen can be gone back from.
    ScreenFuture TransitionToScreen(FrontEndScreenType screenType);
    ScreenFuture TransitionToScreen(int screenID, bool clearScreenStack) override;
    ScreenFuture TransitionBackAScreen() override;

    void UpdateBottomNavigationSelected(FrontEndScreenType screenType) { display(CommonScreenType::BottomNavigation, screenType); }
    void SetBottomNavigationBarActive(bool active) { setActive(CommonScreenType::BottomNavigation, active); }
    void SetTopConsumablesBarActive(bool active) { setActive(CommonScreenType::TopConsumables, active); }
    void SetNetworkConnectionIssuesDisplayActive(bool active) { setActive(CommonScreenType::NetworkConnectionIssue, active); }
    void SetMenuSceneBackground(bool active) { setActive(CommonScreenType::MenuBackground, active); }

    bool LazyLoadScreens = true;

private:
    Routine loadAhead();
    Routine loadCommonScreens();
    Routine loadCommonScreen(CommonScreenType type);
    /// Loads it first where it isn't there: nobody has asked for it yet, or it couldn't be read.
    void setActive(CommonScreenType common, bool active);
    void display(CommonScreenType bar, FrontEndScreenType screenType);

    Ref<IScreenFactory> _screenFactory, _commonScreenFactory;
    std::array<Ref<IScreenPresenter>, 4> _commonScreens;
    std::array<bool, 4> _isWanted{};
};

}
