#pragma once
// The start on the logic side, in the order in which its steps need each other.
#include "framework/screens/screen.h"
#include "framework/services/ad_manager.h"
#include "framework/services/analytics_manager.h"
#include "framework/services/push_notifications.h"
#include "framework/services/user_login_manager.h"
#include "logic/core/local_notifications.h"
#include "logic/core/on_app_pause_utility.h"
#include "logic/core/remote_config_manager.h"
#include "logic/core/scene_pop_ups.h"

namespace Logic {

class BaseLocalSaveData;
class BaseSavePlayerData;
class LoadingScreenPresenter;
class WendrockSectionController;

/// What the view side brings.
struct BootSettings {
    Engine::Ref<OrvaneFramework::IAnalyticsFactory> AnalyticsFactory;
    Engine::Ref<OrvaneFramework::IScreenFactory> PopUpsFactory;
    Engine::Ref<IRemoteConfigFactory> RemoteConfigFactory;
    Engine::Ref<OrvaneFramework::IUserLoginFactory> UserLoginFactory;
    Engine::Ref<OrvaneFramework::AdManager> AdsHandler;
    Engine::Ref<OrvaneFramework::IPushNotificationFactory> PushNotificationFactory;
    Engine::Ref<ILocalNotificationHandler> NotificationHandler;
    Engine::Ref<IOnAppPauseUtility> OnAppPauseUtility;
    Engine::Ref<BaseRemoteConfigManager> RemoteConfigManager;
};

namespace Boot {
/// Before anything else: what may be asked for while the rest still loads.
void Intialise(Engine::Ref<BaseLocalSaveData> local, Engine::Ref<BaseSavePlayerData> remote, Engine::Ref<IScenePopUps> scenePopUps);
void LoadAnalytics(const BootSettings& settings);
/// Ends with `Globals::IsInitialised`. When that is still false, a step broke off; one that waits for the player waits in here.
Engine::Routine LoadAsync(Engine::Ref<WendrockSectionController> sectionController, Engine::Ref<LoadingScreenPresenter> loadingScreenPresenter,
                          BootSettings settings);
/// The step under way, for reports.
const std::string& CurrentStep();
}

}
