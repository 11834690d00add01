/*
 * Controls when the loading screen may disappear, and deletes its view together with the
 * presenter.
 */
#include "logic/screens/loading_screen_presenter.h"
#include "logic/core/globals.h"

namespace Logic {

LoadingScreenPresenter::LoadingScreenPresenter(Engine::Ref<ILoadingSceenView> view)
    : ScreenPresenter(std::move(view), *Globals::ScreenModels, "Screen Presenter") {
    On(Deleted, [this] { View->Delete(); });
}

void LoadingScreenPresenter::SetActive(bool active) {
    if (active) return ScreenPresenter::SetActive(true);
    if (!ForceKeepLoaderOn) ScreenPresenter::SetActive(false);
    // Also runs if the loading screen stays on, so a visible bar returns to 0 without text.
    if (View->IsShowingProgressBar()) ShowLoadingProgress(0, "");
}

}
