#include "logic/screens/popups/app_version_pop_ups.h"
#include "engine/core/app.h"
#include "logic/core/build_info.h"
#include "logic/core/globals.h"
#include "logic/core/later_services.h"

namespace Logic {

void OpenStorePage() {
    Engine::App::OpenUrl(BuildInfo::IsKesuBuild() ? "market://details?id=com.wendrock.tarvel" : "market://details?id=com.orvane.wendrocktarvel");
}

SoftUpdatePopUpPresenter::SoftUpdatePopUpPresenter(const Ref<IStorePopUpView>& view) : PopUpScreenPresenter(view) { On(view->GotoStore, OpenStorePage); }
void SoftUpdatePopUpPresenter::EnteredScreen() {
    PopUpScreenPresenter::EnteredScreen();
    resetDismissedEvent();
}

ForceStorePopUpPresenter::ForceStorePopUpPresenter(const Ref<IStorePopUpView>& view) : PopUpScreenPresenter(view) { On(view->GotoStore, OpenStorePage); }
void ForceStorePopUpPresenter::EnteredScreen() {
    PopUpScreenPresenter::EnteredScreen();
    resetDismissedEvent();
}

GameRetiredPopUpScreenPresenter::GameRetiredPopUpScreenPresenter(Ref<IGameRetiredPopUpView> view) : PopUpScreenPresenter(view), _view(std::move(view)) {
    On(_view->GoToDownload, [] { Engine::App::OpenUrl("https://store.wendrock.example/apps/details?id=com.wendrock.tarvel"); });
    On(_view->GoToDeepLink, [] { Globals::ProcessDeepLinkManager->OpenDeepLinkToNewApp(); });
}

}
