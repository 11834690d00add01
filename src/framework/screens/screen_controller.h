#pragma once
#include "framework/screens/screen.h"
#include <map>

namespace OrvaneFramework {

class SectionController;

class ScreenController : public Tech::Transient, public IScreenController {
public:
    /// How long the small loading overlay stays at least, so that it doesn't flicker.
    static constexpr float ScreenLoaderMinimumTimeInSeconds = 0.5f;
    /// The small overlay that covers a first load.
    static bool IsScreenLoaderShown();

    /// Makes a presenter for each number; none is loaded yet.
    ScreenController(SectionController& sectionController, std::vector<int> screenIDs, Ref<IScreenFactory> screenFactory);

    Ref<IScreenPresenter> ActiveScreen() const override { return _screens.empty() ? nullptr : _screens.back(); }
    bool CanGoBackAScreen() const override;
    Ref<IScreenPresenter> GetScreenPresenterOfType(int screenType) const override { return _screenMap.at(screenType); }
    ScreenFuture TransitionToScreen(int screenID, bool clearScreenStack) override;
    ScreenFuture TransitionToScreen(const Ref<IScreenPresenter>& screenPresenter, bool clearScreenStack) override;
    /// To the nearest screen below that can be gone back to; an error when there is none.
    ScreenFuture TransitionBackAScreen() override;
    /// One after another. Over when the returned object is deleted.
    Ref<Tech::Transient> LoadAllScreens() { return NewCoroutine(loadAll()); }

    /// For one whose load has ended. Half of it may be there, so the next try makes it anew.
    static void DeleteUnlessLoaded(IScreenPresenter& presenter);

    /// The way here, the active screen last. One may stand in it twice.
    const std::vector<Ref<IScreenPresenter>>& Screens() const { return _screens; }

protected:
    void Start() override;

private:
    ScreenFuture loadScreenIfNecessary(int screenID);
    void loadBehindOverlay(const ScreenFuture& future, const Ref<IScreenPresenter>& presenter);
    void arrive(const ScreenFuture& future, const Ref<IScreenPresenter>& presenter);
    Routine waitForOther(ScreenFuture future, Ref<IScreenPresenter> presenter);
    Routine loadAll();
    /// Where on the way going back leads; none when nowhere.
    std::optional<std::size_t> wayBack() const;

    Tech::Link<SectionController> _sectionController;
    const std::vector<int> _screenIDs;
    Ref<IScreenFactory> _screenFactory;
    std::map<int, Ref<IScreenPresenter>> _screenMap;
    std::vector<Ref<IScreenPresenter>> _screens;
    int _behindOverlay = 0;
};

}
