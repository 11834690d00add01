#pragma once
// The logic module's long-lived objects, accessible from everywhere on the main thread. A member is null until the app's start has created the
// object. Include the header of the type that you use.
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
    /// Objects that the view module passes to `LoadAnalytics` and `LoadAsync`. Defined in logic_boot.h.
    struct Settings;
    /// Called first. Creates the objects that are needed while `LoadAsync` runs.
    static void Intialise(Engine::Ref<BaseLocalSaveData> local, Engine::Ref<BaseSavePlayerData> remote, Engine::Ref<IScenePopUps> scenePopUps);
    static void LoadAnalytics(const Settings& settings);
    /// Sets all members that `Intialise` hasn't set. Waits for the player if he has to make a decision. If a required step fails, `IsInitialised`
    /// stays false.
    static Engine::Routine LoadAsync(Engine::Ref<WendrockSectionController> sectionController,
                                     Engine::Ref<Logic::LoadingScreenPresenter> loadingScreenPresenter, Settings settings);
    /// The current step of the app's start, for error reports.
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
    /// True once `LoadAsync` has succeeded.
    static inline bool IsInitialised = false;
    static inline bool IsFirstRun = false;

    /// The screens of the current section; null at the app's start and while the next section loads.
    static Engine::Ref<OrvaneFramework::IScreenController> CurrentScreenController();

    /// Replaces the local and the remote store of the player's data. Deletes the old stores, which cancels their pending saves.
    static void SetPlayerData(Engine::Ref<BaseLocalSaveData> local, Engine::Ref<BaseSavePlayerData> remote);
    /// Raised by `SetPlayerData`. Code that keeps a model or listens to a store must switch to the new store.
    static inline Engine::Event<> PlayerDataReplaced;

    /// Loads the local data, if there is any. Then loads the remote save if the player has an id or a save; otherwise, he becomes a guest with a new
    /// name. If the local data can't be read, the app's start doesn't continue. If the web service can't be reached, the player can retry.
    static Engine::Routine loadPlayerData();
    /// Deletes the player's save and avatar image on this device, and creates a new guest.
    static Engine::Routine DeleteSaveData();
    /// Returns a random name such as "Guest0004711".
    static std::string CreateGuestPlayerName();

    /// Requests a player id from the web service, and stores it. Retries until the service has assigned an id.
    static Engine::Routine AssignLocalPlayerID(bool canDisableLoading);
    /// Saves to the web service for the first time with a new player id.
    static Engine::Routine DoRemoteSaveForPlayerID();
    /// Saves on this device, then calls `AssignLocalPlayerID` and `DoRemoteSaveForPlayerID`.
    static Engine::Routine AssignPlayerIDDoRemoteSave(bool canDisableLoading);
    /// Runs `AssignPlayerIDDoRemoteSave` in the background. Continues even if the caller is deleted.
    static void AssignPlayerIDDoRemoteSaveGlobals(bool canDisableLoading);

    /// Clamps the trophies that the player has earned in each stadium to the stadium's maximum, and sets the wallet's trophies to the sum of all
    /// stadiums.
    static void ValidateTrophiesAreCorrect(WalletDataModel& wallet);

    /// Releases all objects, at the end of the program or of a test.
    static void Clear();
};

}
