#pragma once
// The logic side's long-lived objects, reached from anywhere on the main thread. Filled once a run by the boot; a member that is read
// before its step is empty. Include the header of the type you use.
#include "engine/core/event.h"

namespace OrvaneFramework {
struct IAnalyticsManager;
struct IPushNotificationHandler;
class AdManager;
class IScreenController;
class UserLoginManager;
}

namespace Logic {

class AppServicesHandler;
class BackButtonHandler;
class BaseLocalSaveData;
class BaseRemoteConfigManager;
class BaseSavePlayerData;
class ConsumableManager;
class GachaManager;
class LoadingScreenPresenter;
class PopUps;
class ScreenModels;
class WalletDataModel;
class WendrockSectionController;
struct ILeaguesManager;
struct ILocalNotificationHandler;
struct IOnAppPauseUtility;
struct IScenePopUps;
struct ProcessDeepLinkManager;

struct Globals {
    static inline Engine::Ref<BaseLocalSaveData> LocalPlayerData;
    static inline Engine::Ref<BaseSavePlayerData> RemotePlayerData;
    static inline Engine::Ref<Logic::ScreenModels> ScreenModels;
    static inline Engine::Ref<OrvaneFramework::IAnalyticsManager> Analytics;
    static inline Engine::Ref<Logic::AppServicesHandler> AppServicesHandler;
    static inline Engine::Ref<BaseRemoteConfigManager> RemoteConfigManager;
    static inline Engine::Ref<Logic::BackButtonHandler> BackButtonHandler;
    static inline Engine::Ref<Logic::LoadingScreenPresenter> LoadingScreenPresenter;
    static inline Engine::Ref<IOnAppPauseUtility> OnAppPausedUtility;
    static inline Engine::Ref<WendrockSectionController> SectionController;
    static inline Engine::Ref<Logic::PopUps> PopUps;
    static inline Engine::Ref<IScenePopUps> ScenePopUps;
    static inline Engine::Ref<Logic::ProcessDeepLinkManager> ProcessDeepLinkManager;
    static inline Engine::Ref<OrvaneFramework::AdManager> AdsManager;
    static inline Engine::Ref<OrvaneFramework::UserLoginManager> UserLoginManager;
    static inline Engine::Ref<OrvaneFramework::IPushNotificationHandler> PushNotificationHandler;
    static inline Engine::Ref<ILocalNotificationHandler> LocalNotificationHandler;
    static inline Engine::Ref<ConsumableManager> ConsumablesManager;
    static inline Engine::Ref<ILeaguesManager> LeagueManager;
    static inline Engine::Ref<GachaManager> GachasManager;
    /// True from the last step of the boot on.
    static inline bool IsInitialised = false;
    static inline bool IsFirstRun = false;

    /// Of the section the app is in; none during a move.
    static Engine::Ref<OrvaneFramework::IScreenController> CurrentScreenController();

    /// The one way to set both stores. Stores that were there end, with every save they had waiting.
    static void SetPlayerData(Engine::Ref<BaseLocalSaveData> local, Engine::Ref<BaseSavePlayerData> remote);
    /// Who keeps a model or listens to a store starts over with the new ones.
    static inline Engine::Event<> PlayerDataReplaced;

    /// Brings each stadium's trophies into its bounds, and the wallet's to their sum.
    static void ValidateTrophiesAreCorrect(WalletDataModel& wallet);

    /// Lets go of everything: the end of a program or of a test.
    static void Clear();
};

}
