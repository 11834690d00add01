#pragma once
#include "framework/screens/screen.h"
#include <map>

namespace OrvaneFramework {

class SectionController;

class ScreenController : public Tech::Transient, public IScreenController {
public:
    /// Minimum time for which the loading overlay is shown, so that it doesn't flicker.
    static constexpr float ScreenLoaderMinimumTimeInSeconds = 0.5f;
    /// True while the loading overlay is shown. The overlay covers the menu if the player opens a screen that hasn't begun to load.
    static bool IsScreenLoaderShown();

    /// `Start` creates a presenter for each screen id, but doesn't load the screens.
    ScreenController(SectionController& sectionController, std::vector<int> screenIDs, Ref<IScreenFactory> screenFactory);

    Ref<IScreenPresenter> ActiveScreen() const override { return _screens.empty() ? nullptr : _screens.back(); }
    bool CanGoBackAScreen() const override;
    Ref<IScreenPresenter> GetScreenPresenterOfType(int screenType) const override { return _screenMap.at(screenType); }
    ScreenFuture TransitionToScreen(int screenID, bool clearScreenStack) override;
    ScreenFuture TransitionToScreen(const Ref<IScreenPresenter>& screenPresenter, bool clearScreenStack) override;
    /// Goes back to the last earlier screen with `IsBackEnabled`. Throws if there is no such screen.
    ScreenFuture TransitionBackAScreen() override;
    /// Loads all screens one after another. The returned object is deleted when the last screen has loaded or failed.
    Ref<Tech::Transient> LoadAllScreens() { return NewCoroutine(loadAll()); }

    /// Deletes the presenter if its loading has failed, because it may be incomplete. The next attempt creates a new presenter.
    static void DeleteUnlessLoaded(IScreenPresenter& presenter);

    /// The stack of opened screens. The last one is active. The same screen can be in the stack twice.
    const std::vector<Ref<IScreenPresenter>>& Screens() const { return _screens; }

protected:
    void Start() override;

private:
    ScreenFuture loadScreenIfNecessary(int screenID);
    void loadBehindOverlay(const ScreenFuture& future, const Ref<IScreenPresenter>& presenter);
    void arrive(const ScreenFuture& future, const Ref<IScreenPresenter>& presenter);
    Routine waitForOther(ScreenFuture future, Ref<IScreenPresenter> presenter);
    Routine loadAll();
    /// Index in `_screens` of the screen to which the back key leads; nullopt if there is none.
    std::optional<std::size_t> wayBack() const;

    Tech::Link<SectionController> _sectionController;
    const std::vector<int> _screenIDs;
    Ref<IScreenFactory> _screenFactory;
    std::map<int, Ref<IScreenPresenter>> _screenMap;
    std::vector<Ref<IScreenPresenter>> _screens;
    int _behindOverlay = 0;
};

}
