#include "logic/account/remote_save_sync.h"
#include "engine/core/device.h"
#include "engine/core/json.h"
#include "engine/core/text.h"
#include "logic/account/account_change.h"
#include "logic/account/remote_user_migration.h"
#include "logic/account/which_save.h"
#include "logic/core/app_services_handler.h"
#include "logic/core/build_info.h"
#include "logic/core/globals.h"
#include "logic/core/navigation.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/data/newer_save.h"
#include "logic/data/remote/other_save.h"
#include "logic/data/remote/remote_save_player_data.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/popups/message_pop_ups.h"
#include "logic/screens/popups/pop_ups.h"
#include "logic/startup/player_data_boot.h"

namespace Logic {

using Engine::Routine;
using RemoteSaveSync::SignInEnd;
using Tech::Log::Info;

// ---- ids

bool RemoteSaveSyncHelper::HasOtherSignIn(const PlayerIDs& ids, const PlayerID& used) {
    using Keys = StandardPlayerIDsData;
    return std::ranges::any_of(ids, [&used](const PlayerID& id) {
        const auto& key = id.first;
        return id != used && (key == Keys::FacebookAppScopedID || key == Keys::GooglePlayGamesProviderID || key == Keys::AppleSignInProviderID);
    });
}

Engine::OrderedMap<std::string, std::string> RemoteSaveSyncHelper::CombinePlayerIDs(const PlayerIDs& oldPlayerIDs, const PlayerIDs& newPlayerIDs) {
    Engine::OrderedMap<std::string, std::string> combined;
    for (const auto& [key, value] : newPlayerIDs) combined.Set(key, value);
    for (const auto& [key, value] : oldPlayerIDs)
        if (combined.Has(key))
            Tech::Log::Warning("RemoteSaveSyncHelper.CombinePlayerIDs => Unable to add old player id as new player id already has value for key: " +
                               key);
        else
            combined.Set(key, value);
    return combined;
}

bool RemoteSaveSyncHelper::AreAccountsEquivalent(const std::string& currentPlayerID, const WalletDataModel& currentWalletDataModel,
                                                 const std::string& serverPlayerID, const WalletDataModel* serverWalletDataModel) {
    if (currentPlayerID != serverPlayerID || !serverWalletDataModel) return false;
    for (const auto& [type, consumable] : currentWalletDataModel.Consumables) {
        const auto* there = serverWalletDataModel->Consumables.Find(type);
        if (!there || there->Value != consumable.Value) return false;
    }
    return true;
}

namespace {

/// Asks the web service for these models of the player with this id.
RemoteDataFuture findSave(const std::string& providerID, const std::string& providerKey, const std::vector<Ref<IDataModel>>& models) {
    const auto request = RemoteDataWebRequestHelper::BuildModelsRequest(providerKey, providerID, models);
    return RemoteDataWebRequestHelper::MakeFindRequestAsync(request, RemoteSaveSync::FindPlayerAPIName);
}

/// Asks the web service to remove these ids from the player.
RemoteDataFuture unlinkAccounts(const std::string& playerID, const std::vector<PlayerID>& ids) {
    const auto request = RemoteDataWebRequestHelper::BuildJsonRequest([&](ISerialiser& writer) {
        writer.WriteString(playerID, "PlayerId");
        for (const auto& [key, value] : ids) writer.WriteString(value, key);
    });
    return RemoteDataWebRequestHelper::MakeSetRequestAsync(request, RemoteSaveSync::UnlinkPlayerAPIName);
}

// ---- accounts

/// Returns the id of another account of this provider that is linked to the save of this device; empty if there is none.
std::string accountOfAnother(const std::string& providerID, const std::string& providerKey) {
    const auto ids = Saved<PlayerDataModel>()->PlayerIDs.StandardIDs.GetAllIDs();
    const auto own = std::ranges::find(ids, providerKey, &PlayerID::first);
    return own == ids.end() || own->second == providerID ? "" : own->second;
}

// ---- choosing a save

/// True if `other` is an earlier state of the save on this device, so it can be overwritten without loss.
bool isOwnEarlier(const OtherSave& other) { return other.PlayerID == ThisPhone()->PlayerID && RemoteSave().MayGoOver(other); }

/// Called before a search asks the player. After the first match, waits until he is in the menu: otherwise, the match's rewards would be added to the
/// save that he chooses.
Routine waitForEndOfMatch() {
    if (!Saved<OnBoardingDataModel>()->IsOnBoardingGameTutorialComplete()) co_return;
    const auto& sections = Globals::SectionController;
    const auto isInMenu = [&sections] { return CurrentSectionType() == SectionType::FrontEnd && !sections->IsTransitioning(); };
    // After a failed request, the loading screen covers the match, and the player couldn't leave it. The screen stays while a section loads (`None`).
    if (!isInMenu() && CurrentSectionType() != SectionType::None) Globals::LoadingScreenPresenter->SetActive(false);
    while (!isInMenu()) co_await Tech::NextFrame();
}

/// Called if a search has found a save that a newer version of the game has written. A new player can first play his first match.
Routine askForUpdate() {
    if (!Saved<OnBoardingDataModel>()->IsOnBoardingGameTutorialComplete()) co_return;
    co_await waitForEndOfMatch();
    co_await PlayerDataBoot::WaitForUpdate();
}

Routine decide(Ref<OtherSave> other, bool isSearch, Ref<SaveChoice> choice) {
    const bool isOtherComplete = other->Get<OnBoardingDataModel>()->IsOnBoardingComplete();
    if (isSearch && !isOtherComplete && Saved<OnBoardingDataModel>()->IsOnBoardingGameTutorialComplete()) {
        // The service may have created an empty account for this phone, although its reply was lost.
        *choice = SaveChoice::Device;
        co_return;
    }
    if (isSearch) co_await waitForEndOfMatch();
    if (Saved<OnBoardingDataModel>()->IsOnBoardingComplete()) {
        if (isOwnEarlier(*other) || RemoteSaveSyncHelper::AreAccountsEquivalent(ThisPhone()->PlayerID, *Saved<WalletDataModel>(), other->PlayerID,
                                                                                other->Get<WalletDataModel>().get())) {
            Info("RemoteSaveSync.Sync =>  Accounts equivalent - don't update");
            *choice = SaveChoice::Device;
            co_return;
        }
        Info("RemoteSaveSync.Sync => Not in onboarding - show options for selection");
        co_await AskWhichSave(other, DateTime::Min(), choice);
    } else if (!isOtherComplete) {
        Info("RemoteSaveSync.Sync => Both saves in onboarding - automatically use server data");
        *choice = SaveChoice::Server;
    } else {
        Info("RemoteSaveSync.Sync => Remote save not in onboarding - selection offered");
        co_await AskWhetherToContinue(other, choice);
    }
}

/// Adds the ids of both saves to the save that is kept, and asks the web service to remove the old ids from the player of the other save. Saves in
/// the same frame in which it sends this request: if the app ended before saving, a sign-in could lead to no save at all.
Routine merge(std::vector<PlayerID> oldPlayerIDs, std::vector<PlayerID> newPlayerIDs, std::string formerPlayerID) {
    const auto combined = RemoteSaveSyncHelper::CombinePlayerIDs(oldPlayerIDs, newPlayerIDs);
    Ref<Tech::Transient> unlink = Tech::Transient::DeletedTransient();
    const bool hadID = !formerPlayerID.empty() && formerPlayerID != LocalPlayerDataModel::NoPlayerID;
    if (hadID && ThisPhone()->HasPlayerID() && formerPlayerID != ThisPhone()->PlayerID) {
        Info("RemoteSaveSync.Sync => Unlink the former player id");
        unlink = unlinkAccounts(formerPlayerID, oldPlayerIDs);
    }
    auto& ids = Saved<PlayerDataModel>()->PlayerIDs;
    ids.StandardIDs.SetNewIDs({combined.begin(), combined.end()});
    ids.EnrichedIDs.AddID(EnrichedPlayerIDsData::FormerPlayerID, formerPlayerID); // agreed, even if it is his own id or that of a phone without one
    const auto save = Globals::RemotePlayerData->SaveAsync();
    co_await EndOf(unlink);
    co_await EndOf(save);
}

/// Called after another save was taken on a borrowed phone. The owner of the phone keeps the old save with all its sign-ins.
Routine leaveOldSave(std::string formerPlayerID) {
    Saved<PlayerDataModel>()->SetDefaultAvatar(); // the image file on this device still shows the owner of the old save
    // Comes before the next save: the service links this phone's advertising id to the new save only if no other save has it. If a friend returns a
    // borrowed phone, a reinstalled game would otherwise find the friend's save.
    const auto unlink = unlinkAccounts(formerPlayerID, {{EnrichedPlayerIDsData::GAID, Engine::Device().AdvertisingId}});
    co_await EndOf(unlink);
    co_await EndOf(Globals::RemotePlayerData->SaveAsync());
}

/// Replaces the save of this device with `other`; a failure changes nothing. If another sign-in leads to the old save, this may be a borrowed phone:
/// the old save keeps all its sign-ins, so that its owner can find it again. The old save of a guest couldn't be found again, so its ids are added to
/// `other`. If the disk is full, the player can free up space and retry.
Routine takeOver(Ref<OtherSave> other, std::string providerID, std::string providerKey, bool isSearch, Ref<SignInEnd> end) {
    Globals::PopUps->ShowInFront(PopUpScreenType::Waiting);
    const auto isSafe = std::make_shared<bool>(false);
    co_await OtherSave::SecureOwnGame(other->PlayerID, isSafe);
    if (!*isSafe) co_return;

    const auto oldPlayerIDs = Saved<PlayerDataModel>()->PlayerIDs.StandardIDs.GetAllIDs();
    const auto newPlayerIDs = other->Get<PlayerDataModel>()->PlayerIDs.StandardIDs.GetAllIDs();
    const std::string formerPlayerID = ThisPhone()->PlayerID;
    const bool hasOtherSignIn = RemoteSaveSyncHelper::HasOtherSignIn(oldPlayerIDs, {providerKey, providerID});
    const bool isTutorialOver = Saved<OnBoardingDataModel>()->IsOnBoardingComplete() || other->Get<OnBoardingDataModel>()->IsOnBoardingComplete();
    if (other->Take()) {
        *end = SignInEnd::Linked;
        if (isTutorialOver) Saved<OnBoardingDataModel>()->UpdateOnBoardingState(OnBoardingStates::Tutorial_Complete, false, false);
        Globals::RemotePlayerData->Update();
        if (hasOtherSignIn && formerPlayerID != other->PlayerID) co_await EndOf(leaveOldSave(formerPlayerID));
        else co_await EndOf(merge(oldPlayerIDs, newPlayerIDs, formerPlayerID));
    } else {
        const auto triesAgain = std::make_shared<bool>();
        co_await AskYesNo("not_loaded", "not_loaded_description", "Retry", "Later", triesAgain);
        // Begins with `SecureOwnGame` again: the failed `Take` has started a save, whose reply must arrive before `other` is taken.
        if (*triesAgain) co_await takeOver(other, providerID, providerKey, isSearch, end);
        else if (!isSearch) *end = SignInEnd::Refused; // a search stays `Failed`, so that it is repeated
    }
}

/// Keeps the save of this device, and links the sign-in to it. `other`: the save that the player gives up; null if there is none. If several sign-ins
/// lead to `other`, only the sign-in just used is moved: the player may have chosen the wrong save on a borrowed phone.
Routine keepOwn(Ref<OtherSave> other, std::string providerID, std::string providerKey, Ref<SignInEnd> end) {
    const auto another = accountOfAnother(providerID, providerKey);
    const auto isAgreed = std::make_shared<bool>(another.empty());
    if (!*isAgreed) co_await AskYesNo("account_of_another_title", "account_of_another", "Yes", "No", isAgreed);
    if (!*isAgreed) {
        *end = SignInEnd::Refused;
        co_return;
    }

    Globals::PopUps->ShowInFront(PopUpScreenType::Waiting); // shown again, because `Sync` closes it when the service has found a save
    const std::string own = ThisPhone()->PlayerID;
    if (!another.empty()) {
        const auto unlink = unlinkAccounts(own, {{providerKey, another}});
        co_await EndOf(unlink);
        // Stop if the service hasn't processed the request, because both accounts could then lead to this save. A refusal counts as processed.
        if (unlink->Value.Result != RemoteDataResult::Success && !unlink->Value.IsRefusal) co_return;
    }
    *end = SignInEnd::Linked;
    auto& ids = Saved<PlayerDataModel>()->PlayerIDs.StandardIDs;
    ids.AddID(providerKey, providerID, true);
    if (other) {
        auto theirs = other->Get<PlayerDataModel>()->PlayerIDs.StandardIDs.GetAllIDs();
        if (own != other->PlayerID && RemoteSaveSyncHelper::HasOtherSignIn(theirs, {providerKey, providerID})) theirs = {{providerKey, providerID}};
        co_await EndOf(merge(theirs, ids.GetAllIDs(), other->PlayerID));
    } else {
        co_await EndOf(Globals::RemotePlayerData->SaveAsync());
    }
}

/// In the partner edition, looks for a save that the player still has in the standard edition. Sets `isOver` to true if the sign-in has ended. The
/// result of the sign-in is then in `end`.
Routine lookInOtherEdition(std::string providerID, std::string providerKey, bool isSearch, Ref<SignInEnd> end, Ref<bool> isOver) {
    if (!BuildInfo::IsKesuBuild() || !MetaData::Instance->ParsedConstantData->MigrationActive) co_return;
    if (isSearch) co_await waitForEndOfMatch();
    const auto migration = Tech::New<Tech::Future<bool>>("SocialMigrationCheck");
    const auto isAnswered = std::make_shared<bool>(true);
    NewerSave::IsInTheWay = false; // the check below doesn't reset it if the service has no save
    co_await RemoteUserMigration::SocialLoginMigrationCheck(migration, providerID, providerKey, isAnswered);
    if (isSearch && !*isAnswered && NewerSave::IsInTheWay) co_await askForUpdate();
    *isOver = !*isAnswered || migration->Value;
    if (migration->Value) *end = SignInEnd::Linked;
}

/// Called if a search has found a save that can't be read.
Routine endSearchWithoutSave(Ref<SignInEnd> end) {
    if (NewerSave::IsInTheWay) co_await askForUpdate();
    // A damaged save counts as none, because the new game would otherwise never get a player id. During the app's start, the search stays unanswered:
    // the game may be updated before the player needs an id, and may then be able to read the save.
    else if (Globals::IsInitialised) *end = SignInEnd::Refused;
}

/// Continues with the chosen save. `other`: the save that the service has found; null if there is none.
Routine applyChoice(SaveChoice choice, Ref<OtherSave> other, std::string providerID, std::string providerKey, bool isSearch, Ref<SignInEnd> end) {
    if (choice == SaveChoice::Server) {
        co_await takeOver(other, providerID, providerKey, isSearch, end);
        co_return;
    }
    // True: a player in the tutorial has declined the other save. It may belong to another person, such as his parent, and keeps all its sign-ins.
    const bool isOtherDeclined = other && !Saved<OnBoardingDataModel>()->IsOnBoardingComplete();
    if (isSearch || isOtherDeclined) *end = SignInEnd::Refused; // changes nothing
    else co_await keepOwn(other, providerID, providerKey, end);
}

void checkForAccountDeletionPostLoad() {
    const auto date = Saved<PlayerDataModel>()->AccountDeleteDate;
    if (date == DateTime::Min()) return;
    ThisPhone()->AccountDeleteDate = date; // the pop-up reads the date there
    Globals::PopUps->Show(PopUpScreenType::DeleteInformation);
}

}

Routine RemoteSaveSync::Sync(std::string providerID, std::string providerKey, bool isSearch, Ref<SignInEnd> end) {
    while (AccountChange::Turn::IsTaken()) co_await Tech::NextFrame();
    const AccountChange::Turn turn;
    *end = SignInEnd::Failed;

    if (Globals::RemotePlayerData->SaveDataInitiallyLoaded && ThisPhone()->HasPlayerID()) {
        // Save and load first. If the player has continued on another device, the next load would replace the save of this device, and the new link
        // to the account would be lost.
        Globals::RemotePlayerData->SaveAsync();
        const auto load = Globals::RemotePlayerData->LoadAsync();
        co_await EndOf(load);
        if (!load->Value.DidSucceed) co_return;
    }
    const auto found = findSave(providerID, providerKey, Globals::RemotePlayerData->GetAllDataModels());
    co_await found;
    const auto& reply = found->Value;
    const bool isFound = reply.Result == RemoteDataResult::Success;
    Info(std::string("RemoteSaveSync.Sync => Has Existing Player Data On Server: ") + Engine::ToText(isFound));
    // Stop if the reply isn't clear. If the account was linked now, its older save could no longer be reached.
    if (!isFound && !reply.IsRefusal) co_return;
    Ref<OtherSave> other;
    const auto choice = std::make_shared<SaveChoice>(SaveChoice::None);
    if (!isFound) {
        const auto isOver = std::make_shared<bool>(false);
        co_await lookInOtherEdition(providerID, providerKey, isSearch, end, isOver);
        if (!*isOver) *choice = SaveChoice::Device;
    } else {
        Globals::PopUps->Dismiss(PopUpScreenType::Waiting);
        other = OtherSave::Read(reply.JsonData);
        if (!other) {
            if (isSearch) co_await endSearchWithoutSave(end);
            co_return;
        }
        co_await decide(other, isSearch, choice);
        Info(std::string("RemoteSaveSync.Sync => Remote save not in onboarding - Has Player Chosen Server Data: ") +
             Engine::ToText(*choice == SaveChoice::Server));
    }
    // `EndOf`, because the waiting pop-up must also close after an error: the player can't close it.
    if (*choice != SaveChoice::None) co_await EndOf(applyChoice(*choice, other, providerID, providerKey, isSearch, end));
    Globals::PopUps->Dismiss(PopUpScreenType::Waiting);
    // During the app's start, later steps set the player id for analytics and show the pop-up about an account deletion.
    const bool isAppStarting = isSearch && !Globals::IsInitialised;
    if (isAppStarting || *end != SignInEnd::Linked) co_return;
    Globals::AppServicesHandler->SetUserId(ThisPhone()->PlayerID);
    checkForAccountDeletionPostLoad();
}

Routine RemoteSaveSync::AskWhetherAccountIsLost(std::string providerID, std::string providerKey, Ref<bool> isLost) {
    // The link to the account is sent with a save. Until the service has confirmed this save, it may not know of the link.
    const auto isSettled = [] { return !AccountChange::IsUnderWay() && !RemoteSave().IsUnsent(); };
    if (!isSettled()) co_return;
    const std::string own = ThisPhone()->PlayerID;
    const auto player = Saved<PlayerDataModel>();
    const auto found = findSave(providerID, providerKey, {player});
    co_await EndOf(found);
    if (!isSettled() || found->Value.Result != RemoteDataResult::Success) co_return;
    const auto holder = Engine::Json::Parse(found->Value.JsonData).At(player->DataModelName()).At("PlayerId").Text;
    *isLost = holder != own && own == ThisPhone()->PlayerID;
}
}
