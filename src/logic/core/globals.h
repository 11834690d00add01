#pragma once
// The logic side's long-lived objects, reached from anywhere on the main thread. Filled once a run by the boot; a member that is read
// before its step is empty. Include the header of the type you use.
#include "engine/core/routine.h"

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
class WendrockPurchaseHandler;
class WendrockSectionController;
struct ILeaguesManager;
struct ILocalNotificationHandler;
struct IOnAppPauseUtility;
struct IPurchaseManager;
struct IScenePopUps;
struct ProcessDeepLinkManager;

struct Globals {
    /// What the view side brings to the start; see logic_boot.h.
    struct Settings;
    /// Before anything else: what may be asked for while the rest still loads.
    static void Intialise(Engine::Ref<BaseLocalSaveData> local, Engine::Ref<BaseSavePlayerData> remote, Engine::Ref<IScenePopUps> scenePopUps);
    static void LoadAnalytics(const Settings& settings);
    /// Ends with `IsInitialised`. When that is still false, a step broke off; one that waits for the player waits in here.
    static Engine::Routine LoadAsync(Engine::Ref<WendrockSectionController> sectionController,
                                     Engine::Ref<Logic::LoadingScreenPresenter> loadingScreenPresenter, Settings settings);
    /// The step of the start under way, for reports.
    static inline std::string CurrentLoadStep;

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
    static inline Engine::Ref<IPurchaseManager> PurchaseManager;
    static inline Engine::Ref<WendrockPurchaseHandler> PurchaseHandler;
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

    /// A first launch makes a guest; later ones read the saves, the web service's copy only when this install has ever saved there. A save
    /// that can't be read stops the start; a service that can't be reached is asked again whenever the player wants.
    static Engine::Routine loadPlayerData();
    /// Everything of the player on this device goes, and a fresh guest begins.
    static Engine::Routine DeleteSaveData();
    /// "Guest0004711"
    static std::string CreateGuestPlayerName();

    /// Asks the web service until it gives an id, and keeps it.
    static Engine::Routine AssignLocalPlayerID(bool canDisableLoading);
    /// The first save under a new id.
    static Engine::Routine DoRemoteSaveForPlayerID();
    /// One after the other.
    static Engine::Routine AssignPlayerIDDoRemoteSave(bool canDisableLoading);
    /// The same, whatever becomes of who asked.
    static void AssignPlayerIDDoRemoteSaveGlobals(bool canDisableLoading);

    /// Brings each stadium's trophies into its bounds, and the wallet's to their sum.
    static void ValidateTrophiesAreCorrect(WalletDataModel& wallet);

    /// Lets go of everything: the end of a program or of a test.
    static void Clear();
};

}
