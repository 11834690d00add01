/*
 * Reloads the remote save behind the loading screen. The routine waits until a screen exists,
 * covers it, runs `load` through the connectivity action and only then updates the player data.
 */
#include "logic/data/remote/remote_data_background_loader.h"
#include "logic/core/internet_connectivity_action.h"
#include "logic/core/navigation.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/remote/remote_save_player_data_cache.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/popups/pop_ups.h"

namespace Logic {

static Tech::Ref<Tech::Future<bool>> load() {
    struct Load final : Tech::Future<bool> {
        Load() : Future("Future: RemoteDataBackgroundLoader") {
            const auto read = Globals::RemotePlayerData->LoadAsync();
            // Waits for the end of the read, not for its value, so a read that ends without a
            // value yields false instead of leaving this future open.
            On(read->Deleted, [this, read] {
                if (!IsDeleted()) SetValue(read->HasValueBeenSet && read->Value.DidSucceed);
            });
        }
    };
    return Tech::New<Load>();
}

Tech::Routine RemoteDataBackgroundLoader::DoForcedBackgroundLoadOnReturn(bool hideLoaderOnComplete) {
    while (!Globals::CurrentScreenController()) co_yield Tech::NextFrame();
    Globals::PopUps->DismissCurrentPopup();
    Globals::LoadingScreenPresenter->ShowLoadingSpinner("");
    Globals::LoadingScreenPresenter->SetActive(true);
    co_yield InternetConnectivityAction::RunAction(load, "MainMenu-BackgroundLoader");
    RemoteSavePlayerDataCache::ShouldClearCache = false;
    Globals::RemotePlayerData->Update();
    // If `hideLoaderOnComplete` is false, the loading screen stays visible and the caller has to
    // hide it.
    if (hideLoaderOnComplete) Globals::LoadingScreenPresenter->SetActive(false);
}

}
