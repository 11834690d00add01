/*
 * Loads the menu section and keeps its shared bars in step with the open screen. `LoadAsync` loads
 * the common screens, the section's own view and the main menu side by side; with lazy loading,
 * `loadAhead` then loads further screens one by one. `setActive` records whether a common screen
 * is wanted and loads it if necessary, while `display` tells a loaded bar which screen it
 * accompanies.
 */
#include "logic/sections/front_end_section.h"
#include "engine/core/app.h"
#include "engine/core/console.h"

namespace Logic {

Routine FrontEndSection::LoadAsync() {
    makeScreens<FrontEndScreenType>(_screenFactory);
    const auto barrier = NewBarrier("FrontEndSesctionLoadAsyncBarrier");
    barrier->AddBlocker(NewCoroutine(loadCommonScreens()));
    // Kept in a variable because its failure is checked after the barrier. Failures of the common
    // screens are tolerated.
    const auto place = NewCoroutine(Section::LoadAsync());
    barrier->AddBlocker(place);
    const auto menu = _screens->GetScreenPresenterOfType(static_cast<int>(FrontEndScreenType::MainMenu));
    if (LazyLoadScreens) barrier->AddBlocker(NewCoroutine(menu->LoadAsync()));
    else
        barrier->AddBlocker(_screens->LoadAllScreens());
    const Tech::CodeDiagnostic time("FrontEndSection.LoadCommonScreens");
    // If all the loading has already ended, there is nothing to wait for, and the unused barrier
    // is deleted.
    if (barrier->IsBlocked())
        co_await barrier;
    else
        barrier->Delete();
    OrvaneFramework::ScreenController::DeleteUnlessLoaded(*menu);
    place->ThrowIfBrokenOff(); // throws if the view couldn't be loaded; otherwise, the menu would open over the scene of the last match
    // Not awaited, so the section can open while the other screens are still loading.
    if (LazyLoadScreens) NewCoroutine(loadAhead());
}

/// Loads further screens while the player is in the menu. If he opens a screen that hasn't begun to load, the loading overlay covers it for at least
/// half a second.
Routine FrontEndSection::loadAhead() {
    using enum FrontEndScreenType;
    // The main menu is absent because `LoadAsync` has already handled it. The five other screens
    // left out load when they are opened.
    static constexpr std::array likeliestFirst{LevelSelect,          GachaReward, CardInventory,  Shop,    SocialLeaderboard,
                                               PlayerProfileDisplay, Campaign,    LimitedAttempt, Settings};
    while (Globals::SectionController->CurrentSection.get() != this) co_await Tech::NextFrame();
    for (const auto type : likeliestFirst) {
        co_await Tech::Seconds(0.1f); // pauses between the screens, so that the menu's animations don't stutter
        const auto screen = _screens->GetScreenPresenterOfType(static_cast<int>(type));
        // Checked after the pause, because the player may have opened this screen in the meantime.
        // A second load must not start then.
        if (screen->HasLoaded() || screen->IsLoading() || screen->IsDeleted()) continue;
        // Waits for each screen before the next begins. `EndOf` lets the loop go on after a
        // failure, and the next line discards the failed screen.
        co_await EndOf(screen->LoadAsync());
        OrvaneFramework::ScreenController::DeleteUnlessLoaded(*screen);
    }
}

Routine FrontEndSection::loadCommonScreens() {
    using enum CommonScreenType;
    // `NetworkConnectionIssue` is left out. `setActive` loads it when it is first needed.
    static constexpr std::array order{MenuBackground, BottomNavigation, TopConsumables};
    for (const auto type : order) co_await EndOf(loadCommonScreen(type)); // `EndOf`, because the menu opens even if one of these screens fails
}

Routine FrontEndSection::loadCommonScreen(CommonScreenType type) {
    const auto screen = _commonScreenFactory->CreatePresenter(static_cast<int>(type));
    // Stored before the wait, so `setActive` can see that the screen is loading and doesn't start
    // a second load.
    _commonScreens[static_cast<std::size_t>(type)] = screen;
    co_await screen->LoadAsync();
}

ScreenFuture FrontEndSection::TransitionToScreen(FrontEndScreenType screenType) {
    Engine::Console::Write(Engine::LogKind::Info, "FrontEndSection.TransitionToScreen => Screen: " + Engine::NameOf(screenType));
    // A bar that isn't loaded yet ignores these calls. If `setActive` loads it, it catches up
    // afterwards.
    display(CommonScreenType::TopConsumables, screenType);
    display(CommonScreenType::BottomNavigation, screenType);
    return Section::TransitionToScreen(static_cast<int>(screenType), screenType == FrontEndScreenType::MainMenu);
}

// The flag is ignored, because the screen alone decides whether the stack is cleared.
ScreenFuture FrontEndSection::TransitionToScreen(int screenID, bool) {
    return TransitionToScreen(static_cast<FrontEndScreenType>(screenID));
}

// Here the target is known only once the screen arrives, so the bars are updated in the callback
// and not beforehand.
ScreenFuture FrontEndSection::TransitionBackAScreen() {
    const auto back = Section::TransitionBackAScreen();
    On(back->Arrived, [this](const Ref<IScreenPresenter>& screen) {
        const auto type = static_cast<FrontEndScreenType>(screen->ScreenID());
        display(CommonScreenType::TopConsumables, type);
        display(CommonScreenType::BottomNavigation, type);
    });
    return back;
}

void FrontEndSection::setActive(CommonScreenType common, bool active) {
    const auto place = static_cast<std::size_t>(common);
    // Recorded even if the screen can't be shown yet. If it is requested and then hidden while it
    // loads, the callback below finds false and keeps it hidden.
    _isWanted[place] = active;
    const auto screen = _commonScreens[place];
    // An exception of a common screen must not prevent other screens from opening.
    if (screen && screen->HasLoaded()) return void(Engine::App::Guard([&] { screen->SetActive(active); }));
    if (!active || Globals::SectionController->CurrentSection.get() != this || (screen && screen->IsLoading())) return;
    // A screen that is neither loaded nor loading here is left from a failed attempt, and
    // `loadCommonScreen` puts a new one in its place.
    if (screen) OrvaneFramework::ScreenController::DeleteUnlessLoaded(*screen);
    // Runs when the coroutine ends, even after a failure, hence the test of `HasLoaded`. The array
    // is read again because the coroutine has replaced the presenter.
    On(NewCoroutine(loadCommonScreen(common))->Deleted, [this, common, place] {
        if (IsDeleted() || !_commonScreens[place]->HasLoaded()) return;
        // The screen has loaded by now, so this call takes the early return above and can't start
        // another load.
        setActive(common, _isWanted[place]);
        if (const auto shown = _screens->ActiveScreen()) display(common, static_cast<FrontEndScreenType>(shown->ScreenID()));
    });
}

void FrontEndSection::display(CommonScreenType bar, FrontEndScreenType screenType) {
    const auto& screen = _commonScreens[static_cast<std::size_t>(bar)];
    // The cast gives null for an empty slot and for a common screen that isn't a bar, so `screen`
    // is only used when it exists.
    if (const auto found = std::dynamic_pointer_cast<IFrontEndBar>(screen); found && screen->HasLoaded())
        Engine::App::Guard([&] { found->DisplayForScreen(screenType); });
}

}
