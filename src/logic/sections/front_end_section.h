#pragma once
#include "logic/sections/section.h"

namespace Logic {

/// A bar whose content depends on the current screen.
struct IFrontEndBar {
    virtual ~IFrontEndBar() = default;
    virtual void DisplayForScreen(FrontEndScreenType screenType) = 0;
};

/// The menus. The section opens when the main menu, its background and its bars have loaded. Other screens load later, at the latest when opened.
class FrontEndSection final : public Section {
public:
    FrontEndSection(Ref<ISectionView> view, Ref<IScreenFactory> screenFactory, Ref<IScreenFactory> commonScreenFactory)
        : Section(std::move(view), "Front End Section"), _screenFactory(std::move(screenFactory)),
          _commonScreenFactory(std::move(commonScreenFactory)) {}

    SectionType Type() const override { return SectionType::FrontEnd; }
    Routine LoadAsync() override;
    /// Opening the main menu clears the stack of opened screens, so the back key can't lead to earlier screens.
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
    /// Shows or hides a common screen. Before showing the screen, loads it if it isn't loaded yet, or if an earlier attempt has failed.
    void setActive(CommonScreenType common, bool active);
    void display(CommonScreenType bar, FrontEndScreenType screenType);

    Ref<IScreenFactory> _screenFactory, _commonScreenFactory;
    std::array<Ref<IScreenPresenter>, 4> _commonScreens;
    std::array<bool, 4> _isWanted{};
};

}
