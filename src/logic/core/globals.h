#pragma once
// The logic module's long-lived objects, accessible from everywhere on the main thread. The start sets each member once per run; until then it is
// null. Include the header of the type that you use.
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
    /// Objects that the view module passes to the start; see logic_boot.h.
    struct Settings;
    /// Called first: creates the objects that are needed while the rest is loading.
    static void Intialise(Engine::Ref<BaseLocalSaveData> local, Engine::Ref<BaseSavePlayerData> remote, Engine::Ref<IScenePopUps> scenePopUps);
    static void LoadAnalytics(const Settings& settings);
    /// Creates the rest, and waits for the player where he has to decide. If a step fails, `IsInitialised` stays false.
    static Engine::Routine LoadAsync(Engine::Ref<WendrockSectionController> sectionController,
                                     Engine::Ref<Logic::LoadingScreenPresenter> loadingScreenPresenter, Settings settings);
    /// The current step of the start, for error reports.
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
    /// True once the start is complete.
    static inline bool IsInitialised = false;
    static inline bool IsFirstRun = false;

    /// The current section's; null during a transition between sections.
    static Engine::Ref<OrvaneFramework::IScreenController> CurrentScreenController();

    /// Replaces both stores. The old ones are deleted, and their pending saves are cancelled.
    static void SetPlayerData(Engine::Ref<BaseLocalSaveData> local, Engine::Ref<BaseSavePlayerData> remote);
    /// Raised when the stores were replaced. Code that keeps a model or listens to a store must switch to the new one.
    static inline Engine::Event<> PlayerDataReplaced;

    /// Creates a guest at the first launch. Later launches load the local save, and the remote one if this install has a player id or has saved
    /// before. An unreadable local save stops the start; if the service can't be reached, the player can retry.
    static Engine::Routine loadPlayerData();
    /// Deletes all data of the player on this device, and creates a new guest.
    static Engine::Routine DeleteSaveData();
    /// "Guest0004711"
    static std::string CreateGuestPlayerName();

    /// Requests a player id from the web service until it succeeds, and stores the id.
    static Engine::Routine AssignLocalPlayerID(bool canDisableLoading);
    /// Saves for the first time with a new player id.
    static Engine::Routine DoRemoteSaveForPlayerID();
    /// Saves on this device, then calls the two functions above.
    static Engine::Routine AssignPlayerIDDoRemoteSave(bool canDisableLoading);
    /// Like `AssignPlayerIDDoRemoteSave`, but runs in the background, even after its caller was deleted.
    static void AssignPlayerIDDoRemoteSaveGlobals(bool canDisableLoading);

    /// Clamps the trophies of each stadium to its range, and sets the wallet's trophies to their sum.
    static void ValidateTrophiesAreCorrect(WalletDataModel& wallet);

    /// Releases all objects, at the end of the program or of a test.
    static void Clear();
};

}
