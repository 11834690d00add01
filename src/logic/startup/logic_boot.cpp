#include "logic/startup/logic_boot.h"
#include "engine/core/app.h"
#include "engine/core/services.h"
#include "engine/core/services/notifications.h"
#include "framework/services/native_share.h"
#include "logic/account/process_deep_link_manager.h"
#include "logic/account/remote_data_background_loader.h"
#include "logic/account/remote_user_migration.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/app_services_handler.h"
#include "logic/core/build_info.h"
#include "logic/core/edition_settings.h"
#include "logic/core/globals.h"
#include "logic/data/base_local_save_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/data/remote/remote_save_player_data.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/leagues/leagues_manager.h"
#include "logic/meta/meta_data.h"
#include "logic/networking/base_server.h"
#include "logic/networking/front_end_dev_options_logic.h"
#include "logic/notifications/reminders.h"
#include "logic/screens/back_button_handler.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/models/screen_models.h"
#include "logic/screens/popups/app_version_pop_ups.h"
#include "logic/screens/popups/pop_ups.h"
#include "logic/sections/wendrock_section_controller.h"
#include "logic/shop/purchase_handler.h"
#include "logic/startup/player_data_boot.h"
#include "tech/general/maths.h"
#include <optional>

namespace Logic {

using Engine::Routine;
using Tech::CodeDiagnostic;

static void begin(float progress, const std::string& step) {
    Globals::LoadingScreenPresenter->ShowLoadingProgress(progress, "");
    Globals::CurrentLoadStep = step;
}

namespace {

/// Reports backup files that can't be read. Subscribes to each new store of the player's data.
struct BadBackUpReporter : Engine::Listener {
    BadBackUpReporter() {
        On(Globals::PlayerDataReplaced,
           [this] { On(RemoteSave().FailedToLoadBackUpFile, [] { Globals::ScenePopUps->SendDataIssuesFeedback("Failed to Load Backup File"); }); });
    }
};

}

void Globals::Intialise(Ref<BaseLocalSaveData> local, Ref<BaseSavePlayerData> remote, Ref<IScenePopUps> scenePopUps) {
    static std::optional<BadBackUpReporter> reporter;
    reporter.emplace(); // a test can start the game several times
    Globals::ScenePopUps = std::move(scenePopUps);
    Globals::ScreenModels = std::make_shared<Logic::ScreenModels>();
    Globals::SetPlayerData(std::move(local), std::move(remote));
    Globals::Analytics = std::make_shared<OrvaneFramework::DummyAnalyticsManager>();
    Globals::Analytics->Initialise();
    Globals::AppServicesHandler = std::make_shared<Logic::AppServicesHandler>();
    Tech::Log::Breadcrumb = [](const std::string& step) {
        if (Globals::AppServicesHandler) Globals::AppServicesHandler->LogToCrashReporter(step);
    };
    Tech::Log::Report = [](const std::exception& error) {
        Tech::Log::Error(error.what());
        if (Globals::AppServicesHandler) Globals::AppServicesHandler->LogExceptionToCrashReporter(error);
    };
    Globals::BackButtonHandler = Tech::New<Logic::BackButtonHandler>();
    OrvaneFramework::NativeSharePlugin::ContentProvider = EditionSettings::ApplicationID() + ".provider";
    Globals::ProcessDeepLinkManager = Tech::New<Logic::ProcessDeepLinkManager>();
}

void Globals::LoadAnalytics(const Settings& settings) {
    CodeDiagnostic time("AnalyticsManager.Initialise");
    Globals::Analytics = std::make_shared<OrvaneFramework::AnalyticsManager>(settings.AnalyticsFactory->Create());
    Globals::Analytics->Initialise();
}

// ---- steps of the start

static void loadConstants() {
    MetaData::Instance->LoadConstants();
    const bool isOnline = MetaData::Instance->ParsedConstantData->DefaultServer == "room_service";
    FrontEndDevOptionsLogic::ServerType = isOnline ? ServerType::RoomService : ServerType::Local;
}

static Routine loadRemoteConfig(Globals::Settings settings) {
    CodeDiagnostic time("RemoteConfigManager.Initialise");
    Globals::RemoteConfigManager = settings.RemoteConfigManager;
    co_await Globals::RemoteConfigManager->Initialise(settings.RemoteConfigFactory->Create());
    begin(0.2f, "MetaData.LoadConstants");
    loadConstants();
    AnalyticsUtility::LogAppLoadStage("RemoteConfigManager_Initialised");
}

static Routine startAds() {
    CodeDiagnostic time("AdsManager.Initialise");
    const auto longestWait = MetaData::Instance->AdvertisingConstantData->RewardedVideoTimeOutTimeInSeconds;
    // An exception of the ad network must not stop the app's start.
    Engine::App::Guard([&] { Globals::AdsManager->Initialise(static_cast<int>(longestWait)); });
    if (!Globals::LocalPlayerData->DoesHaveSaveFile()) {
        // A new player must first answer any consent dialog. If the ad network doesn't respond, the app's start continues after the timeout.
        const auto& ads = *Globals::AdsManager->AdsHandler;
        for (float waited = 0; !ads.IsReady() && (waited < static_cast<float>(longestWait) || ads.IsAskingForConsent());
             waited += Tech::Service::DeltaTimeInSeconds)
            co_await Tech::NextFrame();
    }
    AnalyticsUtility::LogAppLoadStage("AdsManager_Initialised");
}

static Routine loadPopUps(Globals::Settings settings) {
    CodeDiagnostic time("PopUps.LoadAsync");
    Globals::PopUps = Tech::New<Logic::PopUps>(settings.PopUpsFactory);
    co_await Globals::PopUps->LoadAsync();
    AnalyticsUtility::LogAppLoadStage("PopUps_Loaded");
}

static Routine validateApplicationVersion_Forced() {
    const auto minimum = MetaData::Instance->ParsedConstantData->MinimumSupportedBuild.value_or("");
    if (minimum.empty() || !Tech::VersionChecker::DoesVersionNeedUpdating(Engine::App::Version(), minimum)) co_return;
    co_await PlayerDataBoot::WaitForUpdate();
}

/// Fetches the remote tables again if the first attempt has failed. Now that the player's data has loaded, the connection probably works. Without the
/// remote tables, league prizes would be small, and there would be no cups or events until the next start.
static Routine retryRemoteConfig() {
    auto& remote = *Globals::RemoteConfigManager;
    if (remote.HasFetched()) co_return;
    co_await EndOf(remote.Fetch());
    if (!remote.HasFetched()) co_return;
    loadConstants();
    MetaData::Instance->LoadData();
    // Without the constant `migration_active`, the search for an earlier save has left out the standard edition. So the search must be repeated
    // before the player gets an id.
    const bool isSearchDue = BuildInfo::IsKesuBuild() && MetaData::Instance->ParsedConstantData->MigrationActive;
    if (isSearchDue && std::exchange(ThisPhone()->HasSearchedForSave, false)) Globals::LocalPlayerData->SaveAsync();
    co_await validateApplicationVersion_Forced();
}

Routine CheckForMigrationOption() {
    Globals::ProcessDeepLinkManager->Initialise();
    if (!ProcessDeepLinkManager::IsMoveOn()) co_return;
    const auto popUp = Globals::PopUps->GetPopup<GameRetiredPopUpScreenPresenter>();
    co_await popUp;
    if (!popUp->Value) co_return; // the pop-up couldn't be loaded, but the game can still be played
    popUp->Value->SetupPopup(Globals::ProcessDeepLinkManager->OtherAppInstalled());
    Globals::PopUps->ShowInFront(popUp->Value);
    struct Absence : Engine::Listener {
        bool HasBegun = false;
        Absence() {
            On(Globals::OnAppPausedUtility->OnAppPaused, [this](bool paused) { HasBegun |= paused; });
        }
    } absence;
    while (Globals::PopUps->CurrentPopUp) co_await Tech::NextFrame();
    // The player may have moved meanwhile, by the button of this pop-up. If he played on here, he would lose what he earns.
    while (absence.HasBegun && RemoteUserMigration::CanHaveMoved()) {
        absence.HasBegun = false; // becomes true again if the player leaves the app during the request
        const auto state = std::make_shared<RemoteUserMigration::MoveState>();
        co_await EndOf(RemoteUserMigration::AskWhetherMoved(state));
        if (*state != RemoteUserMigration::MoveState::Moved) continue;
        co_await RemoteUserMigration::SendToOtherEdition();
        co_return;
    }
}

static void registerDevice(const Globals::Settings& settings) {
    using Engine::App::Guard;
    Guard([] { Engine::Services::Get<Engine::Notifications>().RequestPermission(); });
    Guard([&] {
        Globals::PushNotificationHandler = settings.PushNotificationFactory->Create();
        Globals::PushNotificationHandler->Initialise();
    });
    Guard([] { Globals::Analytics->RegisterIDs(); });
}

static void makeManagers(const Globals::Settings& settings) {
    begin(0.85f, "UserLoginManager");
    Globals::UserLoginManager = std::make_shared<OrvaneFramework::UserLoginManager>(settings.UserLoginFactory->Create());
    begin(0.9f, "ConsumablesManager");
    Globals::ConsumablesManager = std::make_shared<ConsumableManager>();
    Globals::LeagueManager = Tech::New<LeaguesManager>();
    if (ThisPhone()->HasPlayerID()) Globals::LeagueManager->Initialise();
    begin(0.95f, "PurchaseManager");
    Globals::PurchaseManager = settings.PurchaseManager;
    Globals::PurchaseHandler = Tech::New<WendrockPurchaseHandler>();
    Engine::App::Guard([] { Globals::PurchaseManager->InitializePurchasing(); });
    begin(0.95f, "GachasManager");
    Globals::GachasManager = Tech::New<GachaManager>();
    PlayerDataBoot::SaveOnBoxChange();
}

Routine Globals::LoadAsync(Ref<WendrockSectionController> sectionController, Ref<Logic::LoadingScreenPresenter> loadingScreenPresenter,
                           Settings settings) {
    if (Globals::IsInitialised) throw std::logic_error("Attempting to intiialise Globals twice.");
    CodeDiagnostic time("Globals.LoadAsync");
    Globals::LoadingScreenPresenter = loadingScreenPresenter;
    Globals::OnAppPausedUtility = settings.OnAppPauseUtility;
    Globals::OnAppPausedUtility->Initialise();

    begin(0.15f, "RemoteConfigManager.Initialise");
    {
        CodeDiagnostic part("MetaData.Initialise");
        MetaData::Initialise(true);
    }
    co_await loadRemoteConfig(settings);

    begin(0.25f, "MetaData.Load");
    Globals::SectionController = sectionController;
    {
        CodeDiagnostic part("MetaData.Load");
        MetaData::Instance->LoadData();
        AnalyticsUtility::LogAppLoadStage("MetaData_Loaded");
    }

    begin(0.3f, "AdsManager.Initialise");
    RemoteDataWebRequestHelper::Initialise();
    Globals::AdsManager = settings.AdsHandler;
    co_await EndOf(startAds());

    begin(0.35f, "PopUps.LoadAsync");
    // Cancels the notification that asks the player to return to a match: the match has ended, because the app was closed.
    if (const auto* call = RowOf(Reminder::MatchLeftRunning))
        Engine::App::Guard([&] { settings.NotificationHandler->CancelNotification(static_cast<int>(call->ID)); });
    co_await loadPopUps(settings);

    begin(0.4f, "ValidateApplicationVersion");
    co_await validateApplicationVersion_Forced();
    if (BuildInfo::IsKesuBuild()) Globals::ProcessDeepLinkManager->Initialise(); // the standard edition calls it in `CheckForMigrationOption`

    begin(0.45f, "Load Player Data");
    co_await loadPlayerData();
    begin(0.7f, "RemoteConfigManager.Fetch");
    co_await retryRemoteConfig();
    // Cancels the notifications that the last run has scheduled. This is done late in the app's start: a player without a connection may close the
    // app before this point, and should then still get the notifications.
    Globals::LocalNotificationHandler = settings.NotificationHandler;
    Engine::App::Guard([] { Globals::LocalNotificationHandler->Initialise(); });

    begin(0.75f, "CheckForMigrationOption");
    if (!BuildInfo::IsKesuBuild()) co_await EndOf(CheckForMigrationOption());

    begin(0.8f, "RegisterDevice");
    registerDevice(settings);
    makeManagers(settings);
    Globals::ValidateTrophiesAreCorrect(*Saved<WalletDataModel>());
    Saved<StadiumsDataModel>()->WasStadiumUnlocked(); // unlocks stadiums, for example if the tables now require fewer trophies
    RemoteDataBackgroundLoader::Start();
    Globals::IsInitialised = true;
    begin(1, "");
}
}
