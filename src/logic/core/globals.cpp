/*
 * Finds the current screens, swaps the player's stores, corrects the trophies and releases the
 * shared objects. It works on the static members of `Globals`, so code that reads them sees a swap
 * at once. Code that keeps its own reference to a store learns of the swap through
 * `PlayerDataReplaced`.
 */
#include "logic/core/globals.h"
#include "framework/services/ad_manager.h"
#include "framework/services/analytics_manager.h"
#include "framework/services/push_notifications.h"
#include "framework/services/user_login_manager.h"
#include "logic/account/process_deep_link_manager.h"
#include "logic/core/app_services_handler.h"
#include "logic/core/on_app_pause_utility.h"
#include "logic/core/scene_pop_ups.h"
#include "logic/data/base_local_save_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/meta/meta_data.h"
#include "logic/notifications/local_notifications.h"
#include "logic/screens/back_button_handler.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/models/screen_models.h"
#include "logic/screens/popups/pop_ups.h"
#include "logic/sections/wendrock_section_controller.h"

namespace Logic {

Engine::Ref<OrvaneFramework::IScreenController> Globals::CurrentScreenController() {
    const auto section = SectionController ? SectionController->CurrentSection : nullptr;
    return section ? section->ScreenController() : nullptr;
}

void Globals::SetPlayerData(Engine::Ref<BaseLocalSaveData> local, Engine::Ref<BaseSavePlayerData> remote) {
    // Both members point to the new stores before an old one is deleted. The comparisons below
    // spare a store that is passed in again.
    const auto oldRemote = std::exchange(RemotePlayerData, std::move(remote));
    const auto oldLocal = std::exchange(LocalPlayerData, std::move(local));
    if (oldRemote && oldRemote != RemotePlayerData) oldRemote->Delete();
    if (oldLocal && oldLocal != LocalPlayerData) oldLocal->Delete();
    // Reads the member at each call, so it follows later swaps, and gives 1 while there is no
    // remote store.
    MetaData::HighestUnlockedStadiumOrder = [] {
        return static_cast<std::uint32_t>(RemotePlayerData ? StadiumsDataModel::PlayerLevel() : 1);
    };
    // Raised last, so that listeners already find the new stores.
    PlayerDataReplaced.Raise();
}

void Globals::ValidateTrophiesAreCorrect(WalletDataModel& wallet) {
    const auto stadiums = RemotePlayerData->GetDataModel<StadiumsDataModel>();
    auto& earned = stadiums->EarnedTrophiesForStadiums;
    std::int64_t sum = 0;
    for (const auto& stadium : MetaData::Instance->AllStadiums) {
        // IDs start at 1 and the list at 0. A stadium without an entry is skipped and adds nothing
        // to the sum.
        if (stadium->ID < 1 || stadium->ID > earned.size()) continue;
        int& trophies = earned[stadium->ID - 1];
        trophies = std::max(trophies, 0);
        // The maximum applies only with remote stadiums. With a maximum of 100 each, earned
        // trophies of 120 and -5 become 100 and 0, sum 100; without remote stadiums the sum is
        // 120.
        if (MetaData::Instance->HasRemoteStadiums) trophies = std::min(trophies, static_cast<int>(stadium->MaxTrophies));
        sum += trophies;
    }
    wallet.Consumables.At(ConsumableType::Trophies).Value = sum;
}

void Globals::Clear() {
    // Only drops the references, without the `Delete` that `SetPlayerData` calls on old stores.
    LocalPlayerData.reset();
    RemotePlayerData.reset();
    ScreenModels.reset();
    Analytics.reset();
    AppServicesHandler.reset();
    RemoteConfigManager.reset();
    BackButtonHandler.reset();
    LoadingScreenPresenter.reset();
    OnAppPausedUtility.reset();
    PopUps.reset();
    ScenePopUps.reset();
    ProcessDeepLinkManager.reset();
    AdsManager.reset();
    UserLoginManager.reset();
    PushNotificationHandler.reset();
    SectionController.reset();
    LocalNotificationHandler.reset();
    PurchaseHandler.reset();
    PurchaseManager.reset();
    ConsumablesManager.reset();
    LeagueManager.reset();
    GachasManager.reset();
    // Static members outlive a test, so flags, load step and listeners must be reset too.
    IsInitialised = IsFirstRun = false;
    CurrentLoadStep.clear();
    PlayerDataReplaced.Clear();
}

}
