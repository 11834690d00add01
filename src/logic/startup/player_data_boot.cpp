#include "logic/startup/player_data_boot.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/json.h"
#include "engine/core/settings.h"
#include "framework/services/analytics_manager.h"
#include "framework/services/user_login_manager.h"
#include "logic/account/account_change.h"
#include "logic/account/remote_save_sync.h"
#include "logic/account/remote_user_migration.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/app_services_handler.h"
#include "logic/core/build_info.h"
#include "logic/core/globals.h"
#include "logic/core/leagues.h"
#include "logic/core/scene_pop_ups.h"
#include "logic/data/local_save_player_data.h"
#include "logic/data/models/league_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/data/newer_save.h"
#include "logic/data/remote/lumbrook_remote_save_player_data.h"
#include "logic/data/remote/player_id_request.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/networking/internet_connectivity_action.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/popups/message_pop_ups.h"
#include "logic/screens/popups/pop_ups.h"
#include "logic/sections/wendrock_section_controller.h"
#include "logic/shop/purchase_handler.h"
#include "tech/general/random.h"
#include "tech/general/tell.h"
#include <fmt/format.h>
#include <optional>

namespace Logic {

using Engine::Routine;

static void showProgress(float progress) { Globals::LoadingScreenPresenter->ShowLoadingProgress(progress, ""); }

bool PlayerDataBoot::IsDue(DateTime deletionDate) {
    return deletionDate != DateTime::Min() && deletionDate < Saved<LimitedAttemptDataModel>()->ServiceNow();
}
using PlayerDataBoot::IsDue;

bool PlayerDataBoot::IsDeletionOpen() {
    const auto phone = ThisPhone();
    const bool isRequested = Saved<PlayerDataModel>()->AccountDeleteDate != DateTime::Min() || phone->AccountDeleteDate != DateTime::Min();
    return isRequested || phone->AsksAgainAboutDeletion;
}

std::string Globals::CreateGuestPlayerName() {
    // The random number is generated even if the setting replaces the name. Otherwise, the setting would change all later random numbers of a run
    // with a fixed seed.
    const std::string guest = fmt::format("Guest{:07}", Tech::Random::NextInt(0, 9999999));
    return Engine::Config::Has("debug.PlayerName") ? Engine::Config::Get("debug.PlayerName") : guest;
}

namespace {

struct BoxSaver : Engine::Listener {
    bool HasChanged = false;
    Ref<void> EndOfFrame;
    BoxSaver() {
        On(GachaManager::GachaChanged, [this] {
            HasChanged = true;
            if (Globals::RemotePlayerData) RemoteSave().IsLastSaveOnDisk = false; // a later save in this frame sets it again
        });
        EndOfFrame = Engine::App::During(Engine::Phase::End, [this](float) {
            if (!std::exchange(HasChanged, false) || !Globals::RemotePlayerData || RemoteSave().IsLastSaveOnDisk) return;
            Globals::RemotePlayerData->SaveAsync();
        });
    }
};

}

void PlayerDataBoot::SaveOnBoxChange() {
    static std::optional<BoxSaver> saver;
    saver.emplace(); // in a test program, discards an unsaved change of the previous test
}

// ---- looking for an earlier save of the player

std::string PlayerDataBoot::AdvertisingID() {
    const auto ids = Saved<PlayerDataModel>()->PlayerIDs.EnrichedIDs.GetIDs(EnrichedPlayerIDsData::GAID);
    return ids.empty() ? "" : ids.front();
}
bool PlayerDataBoot::IsUsableAdvertisingID(const std::string& id) { return !id.empty() && id != "00000000-0000-0000-0000-000000000000"; }

static Routine checkForSaveByID() {
    const auto id = PlayerDataBoot::AdvertisingID();
    if (!PlayerDataBoot::IsUsableAdvertisingID(id)) {
        Tech::Log::Error("Dont save - advertiserID is " + id);
        co_return;
    }
    const auto end = std::make_shared<RemoteSaveSync::SignInEnd>();
    co_await RemoteSaveSync::Sync(id, EnrichedPlayerIDsData::GAID, true, end);
    if (*end == RemoteSaveSync::SignInEnd::Failed) co_return;
    ThisPhone()->HasSearchedForSave = true;
    Globals::LocalPlayerData->SaveAsync();
}

/// True if the player may have an earlier save for which no search was answered yet.
static bool mayHaveEarlierSave() {
    return !ThisPhone()->HasPlayerID() && !ThisPhone()->HasSearchedForSave && PlayerDataBoot::IsUsableAdvertisingID(PlayerDataBoot::AdvertisingID());
}

// ---- loading at the app's start

static Routine saveLocal() {
    Tech::CodeDiagnostic time("Globals.loadPlayerData => LocalPlayerData.SaveAsync");
    const auto save = Globals::LocalPlayerData->SaveAsync();
    co_await save;
    if (!save->Value.DidSucceed) Tech::Log::Error("Failed to save local player data.");
}

static Routine firstLaunch() {
    co_await saveLocal();
    showProgress(0.55f);
    co_await EndOf(checkForSaveByID()); // if this fails, the player begins a new game; until it is saved, each launch looks for the earlier save
    if (!ThisPhone()->HasPlayerID()) {
        const auto wallet = Saved<WalletDataModel>();
        for (const auto type : {ConsumableType::HardCurrency, ConsumableType::SoftCurrency})
            AnalyticsUtility::LogEarnVirtualCurrency(type, CurrencyEarnType::Preset_Balance, wallet->Consumables.At(type).Value);
    }
    Tech::Tell([] { Globals::Analytics->FirstRunInitialisation(); });
    Globals::IsFirstRun = true;
}

Routine PlayerDataBoot::WaitForUpdate() {
    Globals::ScenePopUps->ShowForcedUpdate();
    while (true) co_await Tech::NextFrame();
}

Routine PlayerDataBoot::LoadRemote(std::string location, std::function<void(const PlayerDataResult&)> onFailure) {
    while (true) {
        NewerSave::IsInTheWay = false;
        const auto load = Globals::RemotePlayerData->LoadAsync();
        co_await EndOf(load);
        const auto result = load->Value;
        if (result.DidSucceed) co_return;
        if (NewerSave::IsInTheWay) co_await WaitForUpdate();
        onFailure(result);
        co_await InternetConnectivityAction::DeterminePopupToDisplay(location, "DataLoad: " + result.ErrorMessage, result.AttemptCount,
                                                                     result.DidHaveConnectionIssues);
        co_await InternetConnectivityAction::WaitForRetry();
    }
}

static void logProfile() {
    const auto stats = Saved<StatsDataModel>();
    AnalyticsUtility::LogProfileStatsOnLaunch(stats->TotalRuns, stats->TotalRoundsWon, stats->TotalWins, stats->TotalSixes, stats->TotalBallsFaced,
                                              stats->TotalTimesDismissed, stats->TotalMatches);
}

/// True if the player has a save. `RemoteDataSuccessfullySaved` can be false although he has one: after a damaged backup file was deleted, the web
/// service may still have his save, and if the disk is full, the flag can't be stored. A player id or a backup file is therefore enough.
static bool hasSave() {
    return ThisPhone()->RemoteDataSuccessfullySaved || ThisPhone()->HasPlayerID() || Globals::RemotePlayerData->HasBackUpFile();
}

/// Never returns if the local data can't be read.
static Routine loadLocal() {
    Tech::CodeDiagnostic time("Globals.loadPlayerData => LocalPlayerData.LoadAsync");
    const auto load = Globals::LocalPlayerData->LoadAsync();
    co_await load;
    time.Dispose();
    showProgress(0.52f);
    if (load->Value.DidSucceed) co_return;
    Tech::Log::Warning("Failed to load local player data.");
    if (NewerSave::IsInTheWay) co_await PlayerDataBoot::WaitForUpdate();
    Globals::ScenePopUps->ShowDataIssues(load->Value.ErrorMessage);
    while (true) co_await Tech::NextFrame(); // never continues, because saving would overwrite data that may still be recovered
}

static Routine loadRemoteAtLaunch() {
    Tech::CodeDiagnostic time("Globals.loadPlayerData => RemotePlayerData.LoadAsync");
    // In a variable, because g++ 12 would destroy a lambda after `co_await` twice.
    auto load = PlayerDataBoot::LoadRemote("AppLaunch", [](const PlayerDataResult& result) {
        if (!result.DidHaveConnectionIssues) Globals::ScenePopUps->SendDataIssuesFeedback(result.ErrorMessage);
    });
    co_await std::move(load);
}

Routine Globals::loadPlayerData() {
    Tech::CodeDiagnostic time("Load Player Data");
    Globals::LocalPlayerData->Initialise();
    {
        Tech::CodeDiagnostic part("Globals.loadPlayerData => RemotePlayerData.Initialise");
        Globals::RemotePlayerData->Initialise();
    }
    showProgress(0.5f);
    if (!Globals::LocalPlayerData->DoesHaveSaveFile()) {
        co_await firstLaunch();
    } else {
        co_await loadLocal();
        if (IsDue(ThisPhone()->AccountDeleteDate)) {
            const auto isDue = std::make_shared<bool>(false);
            co_await PlayerDataBoot::AskWhetherDeletionIsDue(isDue);
            if (*isDue) {
                co_await DeleteSaveData(); // also loads the data of the new guest
                co_return;
            }
        }
        // Until the player has an id or a save, each launch looks for an earlier save of his, because the last request may have failed. In the
        // partner's edition, he can also still accept a save that he has declined.
        const bool isSearched = ThisPhone()->HasSearchedForSave && !BuildInfo::IsKesuBuild();
        if (!hasSave() && !isSearched) {
            showProgress(0.55f);
            co_await EndOf(checkForSaveByID());
        }
    }
    showProgress(0.6f);
    if (hasSave()) {
        co_await loadRemoteAtLaunch();
    } else { // a new player: he gets another guest name at each launch until he has an id or a save
        Saved<PlayerDataModel>()->SetPlayerName(Globals::CreateGuestPlayerName(), false, false, true);
        Saved<PlayerDataModel>()->SetPlayerCountry(PlayerDataModel::DefaultFlagCode);
    }
    RemoteUserMigration::GoOn();
    AnalyticsUtility::LogAppLoadStage("PlayerData_Synced");
    logProfile();
    showProgress(0.65f);
    if (IsDue(Saved<PlayerDataModel>()->AccountDeleteDate)) co_await DeleteSaveData();
}

// ---- account deletion

static Routine readDeletionDate(Ref<Tech::Future<bool>> isAnswered) {
    const auto player = std::make_shared<PlayerDataModel>();
    const auto event = std::make_shared<LimitedAttemptDataModel>(); // also contains the web service's date
    const auto request = RemoteDataWebRequestHelper::BuildModelsRequest("PlayerId", ThisPhone()->PlayerID, {player, event});
    NewerSave::IsInTheWay = false;
    const auto reply = RemoteDataWebRequestHelper::MakeGetRequestAsync(request, RemoteSavePlayerData::UploadAPIName);
    co_await reply;
    bool hasAnswer = reply->Value.IsRefusal; // the web service doesn't know the player, so the deletion date on this device counts
    if (reply->Value.Result == RemoteDataResult::Success) {
        try {
            hasAnswer = Engine::Json::Parse(reply->Value.JsonData).Find(player->DataModelName()) != nullptr;
            RemoteSavePlayerDataLoader::LoadData(reply->Value.JsonData, {player, event}, true);
            Saved<LimitedAttemptDataModel>()->FollowServerDate(*event);
            if (hasAnswer) RemoteSave().FollowDeletionDate(player->AccountDeleteDate);
        } catch (const std::exception&) {
            hasAnswer = false;
        }
    }
    if (!hasAnswer && NewerSave::IsInTheWay) co_await PlayerDataBoot::WaitForUpdate();
    isAnswered->SetValue(hasAnswer);
}

Routine PlayerDataBoot::AskWhetherDeletionIsDue(Ref<bool> isDue) {
    if (ThisPhone()->HasPlayerID()) {
        InternetConnectivityAction::Action ask = [] {
            const auto isAnswered = Tech::New<Tech::Future<bool>>("Future: readDeletionDate");
            isAnswered->EndWith(*Tech::New<Tech::Coroutine>(readDeletionDate(isAnswered)));
            return isAnswered;
        };
        co_await InternetConnectivityAction::RunAction(ask, "AccountDeletion");
    }
    *isDue = IsDue(ThisPhone()->AccountDeleteDate);
}

void PlayerDataBoot::DeleteFiles() {
    Engine::Settings::Delete("LastUTCTimeDataSent"); // the time of the last report that was sent by `DataIssuesErrorPopup`
    for (const auto& file :
         {LocalSavePlayerData::LocalSavePlayerDataFilePath(), RemoteSaveBackUpHandler::BackUpFilePath(), PlayerDataModel::AvatarFilePath()})
        Engine::Files::Delete(file);
}

Routine Globals::DeleteSaveData() {
    if (Globals::UserLoginManager) Globals::UserLoginManager->LogOutAll("AccountDeletion");
    Globals::AppServicesHandler->SetCrashReporterPlayerID("");
    Globals::AppServicesHandler->SetUserId("");
    PlayerDataBoot::DeleteFiles();
    Globals::SetPlayerData(Tech::New<LocalSavePlayerData>(), Tech::New<LumbrookRemoteSavePlayerData>());
    co_await loadPlayerData();
    PlayerDataBoot::SkipTutorial();
}

// ---- player id

/// Requests a new player id, or finds an earlier save and its id. `id` stays empty after a failure. The search must come first, because the service
/// links the advertising id to the new player, and a guest's earlier save couldn't be found any more.
static Routine requestID(Ref<std::string> id) {
    while (AccountChange::Turn::IsTaken()) co_await Tech::NextFrame(); // another search is running
    if (mayHaveEarlierSave()) co_await checkForSaveByID();
    if (mayHaveEarlierSave()) co_return; // the search has failed
    if (ThisPhone()->HasPlayerID()) {
        *id = ThisPhone()->PlayerID;
        co_return;
    }
    const auto request = PlayerIDRequest::RequestPlayerID(*Saved<PlayerDataModel>());
    co_await request;
    *id = request->Value;
}

static Routine askForID(Ref<std::string> id, Ref<Tech::Future<bool>> succeeded) {
    co_await requestID(id);
    succeeded->SetValue(!id->empty());
}

/// Called if a new player id couldn't be written to the disk. Without the id, the player could lose his save when the app restarts. He can retry, or
/// continue to play, because later saves of `LocalPlayerData` contain the id, too.
static Routine warnThatIdIsNotSaved() {
    const auto triesAgain = std::make_shared<bool>(true);
    while (*triesAgain) {
        while (!WendrockPurchaseHandler::MayInterruptPlayer() || Globals::PopUps->IsShowingPopUp() || Globals::LoadingScreenPresenter->IsActive())
            co_await Tech::NextFrame();
        if (Globals::LocalPlayerData->SaveAsync()->Value.DidSucceed) co_return; // the id is now saved, for example because the disk has space again
        co_await AskYesNo("not_saved", "not_saved_description", "Retry", "Later", triesAgain);
    }
}

/// Stores the new player id, unless another request has already stored one.
static void takeID(const std::string& id) {
    if (ThisPhone()->HasPlayerID()) return;
    ThisPhone()->SetPlayerID(id);
    Globals::AppServicesHandler->SetCrashReporterPlayerID(id);
    if (!Globals::LocalPlayerData->SaveAsync()->Value.DidSucceed) Tech::New<Tech::Coroutine>(warnThatIdIsNotSaved());
    Tech::Tell([] { Globals::Analytics->RegisterIDs(); });
}

Routine Globals::AssignLocalPlayerID(bool canDisableLoading) {
    const auto id = std::make_shared<std::string>();
    InternetConnectivityAction::Action ask = [id] {
        const auto succeeded = Tech::New<Tech::Future<bool>>("Future: requestPlayerID");
        succeeded->EndWith(*Tech::New<Tech::Coroutine>(askForID(id, succeeded)));
        return succeeded;
    };
    co_await InternetConnectivityAction::RunAction(ask, "PlayerIDRequest");
    // During a transition, the next section still needs the loading screen.
    if (canDisableLoading && !Globals::SectionController->IsTransitioning()) Globals::LoadingScreenPresenter->SetActive(false);
    takeID(*id);
}

Routine PlayerDataBoot::TryToBecomeKnown(Ref<bool> isKnown) {
    const auto id = std::make_shared<std::string>();
    co_await requestID(id);
    *isKnown = !id->empty();
    if (!*isKnown) co_return;
    Globals::RemotePlayerData->SaveDataInitiallyLoaded = true;
    takeID(*id);
    co_await Globals::DoRemoteSaveForPlayerID();
}

static Routine reloadAfterFirstSave() {
    const auto load = Globals::RemotePlayerData->LoadAsync();
    co_await load;
    if (load->Value.DidSucceed) {
        Tech::Log::Info("Loaded successfully!");
        co_return;
    }
    if (!load->Value.DidHaveConnectionIssues) Globals::ScenePopUps->SendDataIssuesFeedback(load->Value.ErrorMessage);
    Tech::Log::Report(Tech::WendrockException("Globals.DoRemoteSaveForPlayerID => " + load->Value.ErrorMessage));
}

/// Called when the web service has the player's first save. If the disk was full, `LocalPlayerData.sav` still says that he has no id, and the next
/// start would begin a new game. If the file can't be replaced, deletes it: without this file, the next start searches for his save.
static void storeIDAgain() {
    if (Globals::LocalPlayerData->SaveAsync()->Value.DidSucceed) return;
    Engine::App::Guard([] { Engine::Files::Delete(LocalSavePlayerData::LocalSavePlayerDataFilePath()); });
    Globals::LocalPlayerData->SaveAsync(); // the deleted file has made room
}

Routine Globals::DoRemoteSaveForPlayerID() {
    Tech::Log::Info("DoRemoteSaveForPlayerID start");
    const auto save = Globals::RemotePlayerData->SaveAsync();
    co_await save;
    if (save->Value.DidSucceed) {
        storeIDAgain();
        co_await EndOf(reloadAfterFirstSave());
    } else {
        Tech::Log::Error("Failed to save remote player data.");
    }
    if (Globals::LeagueManager) {
        Globals::LeagueManager->Initialise();
        LeagueDataModel::Reset();
    }
    Tech::Log::Info("DoRemoteSaveForPlayerID end");
}

Routine Globals::AssignPlayerIDDoRemoteSave(bool canDisableLoading) {
    // Saves on this device first, because the request for an id can take long or fail.
    Globals::RemotePlayerData->SaveDataInitiallyLoaded = true;
    Globals::RemotePlayerData->SaveAsync();
    co_await AssignLocalPlayerID(canDisableLoading);
    co_await DoRemoteSaveForPlayerID();
}

void Globals::AssignPlayerIDDoRemoteSaveGlobals(bool canDisableLoading) {
    // The coroutine has no owner, so that it isn't deleted with the current section.
    Tech::New<Tech::Coroutine>(AssignPlayerIDDoRemoteSave(canDisableLoading));
}

}
