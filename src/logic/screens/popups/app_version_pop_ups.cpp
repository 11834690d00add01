/*
 * Connects the buttons of these pop-ups with the pages that they open. Both update pop-ups lead to
 * the store page of this edition, while the retirement pop-up leads to the other edition, by its
 * web page or by a deep link. No button handler here closes its pop-up.
 */
#include "logic/screens/popups/app_version_pop_ups.h"
#include "engine/core/app.h"
#include "logic/account/process_deep_link_manager.h"
#include "logic/core/edition_settings.h"
#include "logic/core/globals.h"

namespace Logic {

void OpenStorePage() {
    // Android passes `market:` addresses to an installed store app.
    Engine::App::OpenUrl("market://details?id=" + EditionSettings::StoreID());
}

SoftUpdatePopUpPresenter::SoftUpdatePopUpPresenter(const Ref<IStorePopUpView>& view) : PopUpScreenPresenter(view) {
    On(view->GotoStore, OpenStorePage);
}
void SoftUpdatePopUpPresenter::EnteredScreen() {
    PopUpScreenPresenter::EnteredScreen();
    // Runs each time the pop-up is entered, so listeners of `Dismissed` that were added before are
    // lost.
    resetDismissedEvent();
}

ForceStorePopUpPresenter::ForceStorePopUpPresenter(const Ref<IStorePopUpView>& view) : PopUpScreenPresenter(view) {
    On(view->GotoStore, OpenStorePage);
}
void ForceStorePopUpPresenter::EnteredScreen() {
    PopUpScreenPresenter::EnteredScreen();
    resetDismissedEvent();
}

GameRetiredPopUpScreenPresenter::GameRetiredPopUpScreenPresenter(Ref<IGameRetiredPopUpView> view)
    : PopUpScreenPresenter(view), _view(std::move(view)) {
    On(_view->GoToDownload, [] { Engine::App::OpenUrl(EditionSettings::Get("web_page", EditionSettings::Which::Other)); });
    On(_view->GoToDeepLink, [] { Globals::ProcessDeepLinkManager->OpenDeepLinkToNewApp(); });
}
}
