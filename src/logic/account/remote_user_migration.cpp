#include "logic/account/remote_user_migration.h"
#include "engine/core/json.h"
#include "engine/core/services.h"
#include "engine/core/services/sign_in.h"
#include "engine/core/settings.h"
#include "logic/account/account_change.h"
#include "logic/account/process_deep_link_manager.h"
#include "logic/account/remote_save_sync.h"
#include "logic/core/app_services_handler.h"
#include "logic/core/build_info.h"
#include "logic/core/globals.h"
#include "logic/data/base_local_save_data.h"
#include "logic/data/models/league_data_model.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/data/newer_save.h"
#include "logic/data/remote/other_save.h"
#include "logic/data/remote/remote_data_web_request_helper.h"
#include "logic/data/remote/remote_save_player_data.h"
#include "logic/gacha/instant_box.h"
#include "logic/networking/internet_connectivity_action.h"
#include "logic/screens/models/main_menu_screen_model.h"
#include "logic/screens/popups/account_pop_ups.h"
#include "logic/screens/popups/message_pop_ups.h"
#include "logic/screens/popups/pop_ups.h"
#include "logic/startup/logic_boot.h"
#include "logic/startup/player_data_boot.h"

namespace Logic {

using Engine::Routine;
using Tech::Log::Error;
using Tech::Log::Info;

namespace {

/// Timeout for the social network, while the player is waiting.
constexpr float LongestWaitForNetworkInSeconds = 30;

MainMenuScreenModel& mainMenu() { return *Globals::ScreenModels->GetDataModel<MainMenuScreenModel>(); }

/// Options of a migration. Most of them depend on how the save was found.
struct MigrationKind {
    std::string Name, RefusedLog = "Migration data refused", AcceptedLog = "Migration data selected";
    /// True: the save was found by the link between the editions. It is agreed that such a save gets no ids of the save on this device, and that its
    /// league isn't changed.
    bool IsByLink = false;
    /// True: the ids of both saves are combined before the first save after the move; false: after it. Agreed for each way of finding the save.
    bool CombinesIDsBeforeSave = false;
    PlayerID SignIn = {}; // the sign-in with which the save was found; empty: the save was found without a sign-in
    /// True: the player has moved before, and continues with the save that he already has in this edition.
    bool HasMovedBefore = false;
    bool IsBySignIn() const { return !SignIn.first.empty(); }
    std::string Log(const std::string& what) const { return "RemoteUserMigration." + Name + " => " + what; }
};

enum class End { Refused, Moved, Failed };

/// Asks the service of the standard edition for the save of the player with this id.
RemoteDataFuture findPlayer(const std::string& idName, const std::string& id) {
    const auto request = RemoteDataWebRequestHelper::BuildModelsRequest(idName, id, Globals::RemotePlayerData->GetAllDataModels());
    return RemoteDataWebRequestHelper::MakeGetRequestAsync(request, RemoteUserMigration::MigrationAPIName, true);
}

/// Returns the save in the reply. Null if the request has failed or the save can't be read.
Ref<OtherSave> saveIn(const RemoteDataFuture& reply) {
    return reply->Value.Result == RemoteDataResult::Success ? OtherSave::Read(reply->Value.JsonData) : nullptr;
}

/// Shows that the migration has failed. After a sign-in, the player can retry immediately. Other migrations are offered only at the beginning of the
/// tutorial, so the message asks him to restart the game.
Routine tellOfFailure(bool isBySignIn) {
    const auto got = Globals::PopUps->GetPopup<OkErrorPopUpPresenter>();
    co_await EndOf(got);
    if (!got->Value) co_return;
    if (isBySignIn) got->Value->SetUI("fb_profile_error", "migration_error_description", "OK");
    else got->Value->SetUI("User Migration", "migration_error_start_again", "OK");
    Globals::PopUps->ShowInFront(got->Value);
}

/// Listens for the player's answer in the pop-up.
struct Answer : Engine::Listener {
    enum { None, Yes, No } Given = None;
    explicit Answer(UserMigrationPopUpScreenPresenter& popUp) {
        On(popUp.DoMigration, [this] { Given = Yes; });
        On(popUp.CancelMigration, [this] { Given = No; });
    }
};

/// Asks the player whether to move `other` to this device. Asks again if a change of section closes the pop-up. If the pop-up can't be loaded,
/// `isAgreed` stays false.
Routine ask(Ref<OtherSave> other, bool isBySignIn, Ref<bool> isAgreed) {
    while (true) {
        const auto got = Globals::PopUps->GetPopup<UserMigrationPopUpScreenPresenter>();
        co_await EndOf(got);
        const auto popUp = got->Value;
        if (!popUp) co_return;
        Answer answer(*popUp);
        popUp->SetPopUp(*other->Get<PlayerDataModel>(), *other->Get<WalletDataModel>(), other->LastPlayed(), isBySignIn);
        Globals::PopUps->ShowInFront(popUp);
        while (answer.Given == Answer::None && popUp->IsActive() && !popUp->IsDeleted()) co_await Tech::NextFrame();
        *isAgreed = answer.Given == Answer::Yes;
        if (answer.Given != Answer::None) co_return;
        co_await Tech::NextFrame();
    }
}

/// Removes purchases that aren't paid yet: only the store of the other edition could complete them, and in this edition they would block new
/// purchases. Paid purchases are moved, and the player gets the items here. The store of the other edition still refunds the paid purchases, because
/// that edition can't know that he has received the items.
void leaveOpenOrders(const OtherSave& other) {
    auto& orders = other.Get<ShopDataModel>()->PendingPurchases;
    std::vector<std::string> open;
    for (const auto& [product, order] : orders)
        if (order->State == PendingPurchaseDataState::Pending) open.push_back(product);
    for (const auto& product : open) orders.Remove(product);
}

/// Replaces `other` with the player's newest save in the other edition, because he may have continued there before he answered here. Sends this save
/// to the service of this edition, which must succeed before the device uses the save.
Routine copyToThisEdition(Ref<OtherSave> other, Ref<bool> isCopied) {
    const auto reply = RemoteSave().LoadMigrationDataAsync(other->PlayerID);
    co_await reply;
    const auto newest = saveIn(reply);
    if (!newest) co_return;
    *other = *newest;
    leaveOpenOrders(*other);
    // The social network gives each edition another id for the same person.
    other->Get<PlayerDataModel>()->PlayerIDs.StandardIDs.RemoveID(StandardPlayerIDsData::FacebookAppScopedID);
    const auto request = RemoteSavePlayerDataCache().BuildSetRequest(other->Models(), other->PlayerID).value(); // a new cache sends all models
    const auto set = RemoteDataWebRequestHelper::MakeSetRequestAsync(request, RemoteSavePlayerData::UploadAPIName);
    co_await set;
    *isCopied = set->Value.Result == RemoteDataResult::Success;
    if (*isCopied) other->Name = SaveName::In(set->Value.JsonData);
}

/// Informs the service of the standard edition that the save was moved. Repeated at each start of the app until it has succeeded and the player has
/// collected the migration reward.
Routine markAsMoved(MigrationKind kind) {
    const auto request =
        RemoteDataWebRequestHelper::BuildJsonRequest([](ISerialiser& writer) { writer.WriteString(ThisPhone()->PlayerID, "PlayerId"); });
    const auto set = RemoteDataWebRequestHelper::MakeSetRequestAsync(request, RemoteUserMigration::MigrationAPIName, true);
    co_await EndOf(set);
    const bool isDone = set->Value.Result == RemoteDataResult::Success;
    Info(kind.Log(isDone ? "migration/set success" : "migration/set failed"));
    if (isDone && std::exchange(ThisPhone()->HasToTellOfMove, false)) Globals::LocalPlayerData->SaveAsync();
}

/// True if the save on this device may belong to another person, who has lent the player this phone: another sign-in leads to it.
bool isPhoneBorrowed(const MigrationKind& kind) {
    const auto ids = Saved<PlayerDataModel>()->PlayerIDs.StandardIDs.GetAllIDs();
    return kind.IsBySignIn() && RemoteSaveSyncHelper::HasOtherSignIn(ids, kind.SignIn);
}

/// Returns the ids of the save after its move: its own ids, and those of the save on this device. On a borrowed phone, the sign-ins of the owner must
/// still lead to the owner's save.
std::vector<PlayerID> idsAfterMove(const OtherSave& other, const MigrationKind& kind, bool isBorrowed) {
    std::vector<PlayerID> oldPlayerIDs;
    if (!kind.IsByLink && !isBorrowed) oldPlayerIDs = Saved<PlayerDataModel>()->PlayerIDs.StandardIDs.GetAllIDs();
    auto newPlayerIDs = other.Get<PlayerDataModel>()->PlayerIDs.StandardIDs.GetAllIDs();
    if (kind.IsBySignIn()) {
        const auto isOfSameProvider = [&kind](const PlayerID& id) { return id.first == kind.SignIn.first; };
        std::erase_if(oldPlayerIDs, isOfSameProvider);
        oldPlayerIDs.push_back(kind.SignIn);
        if (kind.HasMovedBefore) std::erase_if(newPlayerIDs, isOfSameProvider); // the new sign-in replaces that of the earlier move
    }
    const auto combined = RemoteSaveSyncHelper::CombinePlayerIDs(oldPlayerIDs, newPlayerIDs);
    return {combined.begin(), combined.end()};
}

/// Replaces the save of this device with `other`.
Routine adopt(Ref<OtherSave> other, MigrationKind kind, Ref<End> end) {
    Globals::AppServicesHandler->LogToCrashReporter(kind.Log("true"));
    Info(kind.Log(kind.AcceptedLog));
    *end = End::Failed;
    const auto isSafe = std::make_shared<bool>(false);
    co_await OtherSave::SecureOwnGame(other->PlayerID, isSafe);
    if (!*isSafe) co_return;
    if (!kind.HasMovedBefore) {
        const auto isCopied = std::make_shared<bool>(false);
        co_await copyToThisEdition(other, isCopied);
        if (!*isCopied) co_return;
    }

    const bool isBorrowed = isPhoneBorrowed(kind);
    const auto ids = idsAfterMove(*other, kind, isBorrowed);
    if (!other->Take(true)) co_return;
    *end = End::Moved;
    if (isBorrowed) Saved<PlayerDataModel>()->SetDefaultAvatar(); // the image file on this device still shows the owner of the phone
    if (const auto onBoarding = Saved<OnBoardingDataModel>(); !onBoarding->IsOnBoardingComplete())
        onBoarding->UpdateOnBoardingState(OnBoardingStates::Tutorial_Complete, false, true);
    if (!kind.IsByLink && !kind.HasMovedBefore) Saved<LeagueDataModel>()->DoLeagueMigration();
    if (kind.CombinesIDsBeforeSave) Saved<PlayerDataModel>()->PlayerIDs.StandardIDs.SetNewIDs(ids);
    const auto save = Globals::RemotePlayerData->SaveAsync();
    const auto tell = Tech::New<Tech::Coroutine>(markAsMoved(kind));
    co_await save;
    Info(kind.Log("Saves completed"));
    Globals::RemotePlayerData->Update();
    if (!kind.CombinesIDsBeforeSave) Saved<PlayerDataModel>()->PlayerIDs.StandardIDs.SetNewIDs(ids);
    co_await EndOf(tell);
    mainMenu().HasMigrationRewardToCollect = ThisPhone()->HasMigrationReward;
}

/// The player's save at the service of this edition.
struct SaveHere {
    /// False: the service gave no clear reply.
    bool IsAnswered = false;
    /// Null: the service has no save of the player.
    Ref<OtherSave> Save;
};

Routine readHere(std::string playerID, Ref<SaveHere> here) {
    const auto reply = RemoteSave().LoadMigrationDataAsync(playerID, false);
    co_await reply;
    here->Save = saveIn(reply);
    here->IsAnswered = here->Save || reply->Value.IsRefusal;
}

/// Finds the save with which the player has continued in this edition after an earlier migration. Copies left by failed migrations and saves of
/// deleted accounts don't count.
Routine findHere(Ref<OtherSave> other, Ref<SaveHere> here) {
    co_await readHere(other->PlayerID, here);
    if (!here->Save) co_return;
    const auto known = here->Save->Get<PlayerDataModel>();
    const bool hasMoved = other->Get<PlayerDataModel>()->Migrated || known->Migrated;
    if (!hasMoved || PlayerDataBoot::IsDue(known->AccountDeleteDate)) here->Save.reset();
}

Routine offer(Ref<OtherSave> other, MigrationKind kind, Ref<End> end) {
    *end = End::Failed;
    const auto here = std::make_shared<SaveHere>();
    co_await EndOf(findHere(other, here));
    if (!here->IsAnswered) {
        Globals::PopUps->Dismiss(PopUpScreenType::UserMigration);
        co_await tellOfFailure(kind.IsBySignIn());
        co_return;
    }
    *end = End::Refused;
    kind.HasMovedBefore = here->Save != nullptr;
    if (kind.HasMovedBefore) other = here->Save;
    else if (other->Get<PlayerDataModel>()->Migrated) {
        Error("Dont migrate - migration flag on migration/get is TRUE");
        Globals::PopUps->Dismiss(PopUpScreenType::UserMigration);
        co_return;
    }
    const auto isAgreed = std::make_shared<bool>(false);
    co_await ask(other, kind.IsBySignIn(), isAgreed);
    if (!*isAgreed) {
        Info(kind.Log(kind.RefusedLog));
        co_return;
    }
    co_await EndOf(adopt(other, kind, end)); // continues even after an exception, because `end` holds the result
    Globals::PopUps->Dismiss(PopUpScreenType::UserMigration);
    if (*end == End::Failed) co_await tellOfFailure(kind.IsBySignIn());
}

/// Replaces `id` with the id that the social network gives the same person in the standard edition. Keeps `id` if the reply contains no ids. Sets
/// `isAnswered` to false after a timeout or an error.
Routine findStandardID(MigrationKind kind, Ref<std::string> id, Ref<bool> isAnswered) {
    const std::string query = "me/ids_for_business/?app=" + Engine::Config::Get("social.standard.application_id");
    Info(kind.Log(query));
    const auto reply = Engine::Services::Get<Engine::SocialNetwork>().Query(query);
    for (float left = LongestWaitForNetworkInSeconds; !reply.IsDone() && left > 0; left -= Tech::Service::DeltaTimeInSeconds)
        co_await Tech::NextFrame();
    *isAnswered = false;
    try {
        const auto found = Engine::Json::Parse(reply.Result() ? reply.Result()->Raw : "");
        for (const auto& entry : found.At("data").Items)
            if (const auto* own = entry.Find("id"); own && !own->Text.empty()) *id = own->Text; // agreed: the last of several ids counts
        *isAnswered = true;
    } catch (const std::exception&) {
        Error("Error, Check Raw Results");
    }
}
}

void RemoteUserMigration::GoOn() {
    mainMenu().HasMigrationRewardToCollect = ThisPhone()->HasMigrationReward && !Saved<PlayerDataModel>()->Migrated;
    // Older files lack `HasToTellOfMove`. With such a file, an uncollected reward shows that the service may not know of the move yet.
    if (ThisPhone()->HasToTellOfMove || mainMenu().HasMigrationRewardToCollect) Tech::New<Tech::Coroutine>(markAsMoved({"GoOn"}));
}

bool RemoteUserMigration::CanHaveMoved() { return !BuildInfo::IsKesuBuild() && ProcessDeepLinkManager::IsMoveOn() && ThisPhone()->HasPlayerID(); }

Routine RemoteUserMigration::AskWhetherMoved(Ref<MoveState> state) {
    const auto here = std::make_shared<SaveHere>();
    *state = MoveState::Unknown;
    co_await readHere(ThisPhone()->PlayerID, here);
    if (!here->IsAnswered) co_return;
    const bool hasMoved = here->Save && here->Save->Get<PlayerDataModel>()->Migrated;
    *state = hasMoved ? MoveState::Moved : MoveState::NotMoved;
}

Routine RemoteUserMigration::SendToOtherEdition() {
    Saved<PlayerDataModel>()->Migrated = true;
    co_await CheckForMigrationOption();
}

void RemoteUserMigration::GiveReward() {
    const auto opened = InstantBox::Draw(RewardBag, StadiumsDataModel::PlayerLevel());
    InstantBox::Give(opened, "Bag_Free", [] { Saved<PlayerDataModel>()->MigrationRewardReceived(); });
    ThisPhone()->HasMigrationReward = false;
    Globals::LocalPlayerData->SaveAsync();
    mainMenu().HasMigrationRewardToCollect = false;
    InstantBox::Show(opened);
}

Routine RemoteUserMigration::CheckUserMigration() {
    const MigrationKind kind{"CheckUserMigration", "Refused migrated data", "Using migrated data"};
    Info(kind.Log("start"));
    if (const auto& links = *Globals::ProcessDeepLinkManager; links.DeepLinkExists && !links.PlayerID.empty()) {
        co_await DeepLinkMigrationCheck(links.PlayerID);
        co_return;
    }
    const auto id = PlayerDataBoot::AdvertisingID();
    if (!PlayerDataBoot::IsUsableAdvertisingID(id)) {
        Error("Dont migrate - advertiserID is " + id);
        co_return;
    }
    while (AccountChange::Turn::IsTaken()) co_await Tech::NextFrame();
    const AccountChange::Turn turn;
    Info(kind.Log("Check for a save by the advertising id"));
    const auto reply = findPlayer("gaid", id); // agreed: in lower case, unlike `EnrichedPlayerIDsData::GAID`
    co_await reply;
    const auto other = saveIn(reply);
    if (!other) {
        Info(kind.Log("migration/get failed - continue to tutorial"));
        co_return;
    }
    Info(kind.Log("Migration data found"));
    const auto end = std::make_shared<End>();
    co_await offer(other, kind, end);
}

Routine RemoteUserMigration::DeepLinkMigrationCheck(std::string playerIDToMigrate) {
    MigrationKind kind{"DeepLinkMigrationCheck"};
    kind.IsByLink = true;
    while (AccountChange::Turn::IsTaken()) co_await Tech::NextFrame();
    const AccountChange::Turn turn;
    Info(kind.Log("start"));
    const auto got = Globals::PopUps->GetPopup<UserMigrationPopUpScreenPresenter>();
    co_await EndOf(got);
    const auto popUp = got->Value;
    if (!popUp) co_return;
    popUp->SetLoadingState();
    Globals::PopUps->ShowInFront(popUp);

    Error("Start load");
    const auto reply = RemoteSave().LoadMigrationDataAsync(playerIDToMigrate);
    co_await reply;
    const auto other = saveIn(reply);
    const bool hasEnded = other && PlayerDataBoot::IsDue(other->Get<PlayerDataModel>()->AccountDeleteDate);
    if (!other || hasEnded) {
        Error("DeepLinkMigrationCheck => Initial load failed with error: " + reply->Value.ErrorMessage);
        if (!hasEnded && !reply->Value.IsRefusal) { // no clear reply: the player may have a save
            Globals::PopUps->Dismiss(PopUpScreenType::UserMigration);
            co_await tellOfFailure(false);
            co_return;
        }
        popUp->SetFailedPopup();
        while (popUp->IsActive() && !popUp->IsDeleted()) co_await Tech::NextFrame();
        co_return;
    }
    Info(kind.Log("Migration data found"));
    const auto end = std::make_shared<End>();
    co_await offer(other, kind, end);
}

Routine RemoteUserMigration::SocialLoginMigrationCheck(Ref<Tech::Future<bool>> migrationOccurs, std::string providerID, std::string providerKey,
                                                       Ref<bool> isAnswered) {
    MigrationKind kind{"SocialLoginMigrationCheck"};
    kind.CombinesIDsBeforeSave = true;
    if (const auto& keys = StandardPlayerIDsData::StandardIDKeys(); std::ranges::find(keys, providerKey) != keys.end())
        kind.SignIn = {providerKey, providerID};
    *isAnswered = true;
    Error("SocialLoginMigrationCheck START");
    if (providerKey == StandardPlayerIDsData::FacebookAppScopedID) {
        const auto id = std::make_shared<std::string>(providerID);
        co_await findStandardID(kind, id, isAnswered);
        if (!*isAnswered) {
            migrationOccurs->SetValue(false);
            co_return;
        }
        providerID = *id;
    }
    const auto reply = findPlayer(providerKey, providerID);
    co_await reply;
    Globals::PopUps->Dismiss(PopUpScreenType::Waiting);
    const auto other = saveIn(reply);
    if (!other) {
        // A guest's damaged save counts as none, and so does a missing reply if he has already pressed "Retry". Otherwise, his new game would never
        // get a player id.
        const bool isGuest = !kind.IsBySignIn();
        if (reply->Value.Result == RemoteDataResult::Success) *isAnswered = isGuest && !NewerSave::IsInTheWay;
        else *isAnswered = reply->Value.IsRefusal || (isGuest && InternetConnectivityAction::AttemptNumber > 0);
        Info(kind.Log("Migration data not found"));
        migrationOccurs->SetValue(false);
        co_return;
    }
    Info(kind.Log("Migration data found"));
    if (other->PlayerID == ThisPhone()->PlayerID) { // he has moved by the link between the editions, and now signs in for the first time
        migrationOccurs->SetValue(false);
        co_return;
    }
    const auto end = std::make_shared<End>();
    co_await offer(other, kind, end);
    *isAnswered = *end != End::Failed;
    migrationOccurs->SetValue(*end == End::Moved);
}

}
