#include "logic/account/remote_save_sync.h"
#include "logic/core/app_services_handler.h"
#include "logic/core/build_info.h"
#include "logic/core/globals.h"
#include "logic/data/base_local_save_data.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/account/account_change.h"
#include "logic/account/which_save.h"
#include "logic/data/remote/other_save.h"
#include "logic/data/remote/remote_data_web_request_helper.h"
#include "logic/account/remote_user_migration.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/popups/pop_ups.h"

namespace Logic {

using Engine::Routine;
using Tech::Log::Info;

// ---- ids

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

const char* text(bool value) { return value ? "True" : "False"; }

std::string createUnlinkJsonPayload(const std::string& formerPlayerID, const std::vector<PlayerID>& ids) {
    return RemoteDataWebRequestHelper::BuildJsonRequest([&](ISerialiser& writer) {
        writer.WriteString(formerPlayerID, "PlayerId");
        for (const auto& [key, value] : ids) writer.WriteString(value, key.c_str());
    });
}

// ---- whose save

using Choice = SaveChoice;

struct Decision {
    Choice Chosen = Choice::None;
    /// Who has finished the first steps on one of the two doesn't do them again.
    bool CompletesOnBoarding = true;
};

Routine decide(Ref<OtherSave> other, Ref<Decision> decision) {
    const Ref<Choice> choice(decision, &decision->Chosen);
    if (Saved<OnBoardingDataModel>()->IsOnBoardingComplete()) {
        if (RemoteSaveSyncHelper::AreAccountsEquivalent(SavedHere<LocalPlayerDataModel>()->PlayerID, *Saved<WalletDataModel>(), other->PlayerID,
                                                        other->Get<WalletDataModel>().get())) {
            Info("RemoteSaveSync.Sync =>  Accounts equivalent - don't update");
            *choice = Choice::Device;
            co_return;
        }
        Info("RemoteSaveSync.Sync => Not in onboarding - show options for selection");
        co_yield AskWhichSave(other, DateTime::Min(), choice);
    } else if (!other->Get<OnBoardingDataModel>()->IsOnBoardingComplete()) {
        Info("RemoteSaveSync.Sync => Both saves in onboarding - automatically use server data");
        decision->CompletesOnBoarding = false;
        *choice = Choice::Server;
    } else {
        Info("RemoteSaveSync.Sync => Remote save not in onboarding - selection offered");
        co_yield AskWhetherToGoOnWith(other, choice);
    }
}

/// The save here gets the ids of both, and the given-up account loses its own. The save is on the disk before the service hears of either:
/// else an end in between would leave the sign-in leading nowhere.
Routine merge(std::vector<PlayerID> oldPlayerIDs, std::vector<PlayerID> newPlayerIDs, std::string formerPlayerID, bool isSamePlayer, bool saves) {
    const auto combined = RemoteSaveSyncHelper::CombinePlayerIDs(oldPlayerIDs, newPlayerIDs);
    Ref<Tech::Transient> unlink = Tech::Transient::DeletedTransient(), save = unlink;
    if (SavedHere<LocalPlayerDataModel>()->HasPlayerID() && !formerPlayerID.empty() && formerPlayerID != LocalPlayerDataModel::NoPlayerID &&
        !isSamePlayer) {
        Info("RemoteSaveSync.Sync => Unlink the former player id");
        unlink = RemoteDataWebRequestHelper::MakeSetRequestAsync(createUnlinkJsonPayload(formerPlayerID, oldPlayerIDs),
                                                                 RemoteSaveSync::UnlinkPlayerAPIName);
    }
    auto& ids = Saved<PlayerDataModel>()->PlayerIDs;
    ids.StandardIDs.SetNewIDs({combined.begin(), combined.end()});
    ids.EnrichedIDs.AddID(EnrichedPlayerIDsData::FormerPlayerID, formerPlayerID);
    if (saves) save = Globals::RemotePlayerData->SaveAsync();
    co_yield EndOf(unlink);
    co_yield EndOf(save);
}

/// False in `isTaken`: all is as it was.
Routine takeOver(Ref<OtherSave> other, bool completesOnBoarding, Ref<bool> isTaken) {
    Globals::PopUps->ShowInFront(PopUpScreenType::Waiting);
    co_yield OtherSave::SecureOwnGame(other->PlayerID, isTaken);
    if (*isTaken) {
        const auto oldPlayerIDs = Saved<PlayerDataModel>()->PlayerIDs.StandardIDs.GetAllIDs();
        const auto newPlayerIDs = other->Get<PlayerDataModel>()->PlayerIDs.StandardIDs.GetAllIDs();
        const std::string formerPlayerID = SavedHere<LocalPlayerDataModel>()->PlayerID;
        *isTaken = other->Take();
        if (*isTaken) {
            if (completesOnBoarding) Saved<OnBoardingDataModel>()->UpdateOnBoardingState(OnBoardingStates::Tutorial_Complete, false, false);
            Globals::RemotePlayerData->Update();
            co_yield merge(oldPlayerIDs, newPlayerIDs, formerPlayerID, formerPlayerID == other->PlayerID, true);
        }
    }
    Globals::PopUps->Dismiss(PopUpScreenType::Waiting);
}

Routine keepOwn(Ref<OtherSave> other, std::string providerID, std::string providerKey, bool isFromInitialLoad) {
    auto& ids = Saved<PlayerDataModel>()->PlayerIDs.StandardIDs;
    if (!isFromInitialLoad) ids.AddID(providerKey, providerID, true);
    co_yield merge(other->Get<PlayerDataModel>()->PlayerIDs.StandardIDs.GetAllIDs(), ids.GetAllIDs(), other->PlayerID,
                   SavedHere<LocalPlayerDataModel>()->PlayerID == other->PlayerID, !isFromInitialLoad);
    Globals::PopUps->Dismiss(PopUpScreenType::Waiting);
}

/// Nobody else has this sign-in. In the partner's edition his game may still be in the other one.
Routine linkToOwn(std::string providerID, std::string providerKey, bool isFromInitialLoad, Ref<bool> isLinked) {
    if (BuildInfo::IsKesuBuild() && MetaData::Instance->ParsedConstantData->MigrationActive) {
        const auto migration = Tech::New<Tech::Future<bool>>("SocialMigrationCheck");
        const auto isAnswered = std::make_shared<bool>(true);
        co_yield RemoteUserMigration::SocialLoginMigrationCheck(migration, providerID, providerKey, isAnswered);
        *isLinked = *isAnswered;
        if (!*isLinked || migration->Value) co_return;
    }
    *isLinked = true;
    if (isFromInitialLoad) co_return;
    Saved<PlayerDataModel>()->PlayerIDs.StandardIDs.AddID(providerKey, providerID, true);
    const auto save = Globals::RemotePlayerData->SaveAsync();
    co_yield save;
}

void checkForAccountDeletionPostLoad() {
    const auto date = Saved<PlayerDataModel>()->AccountDeleteDate;
    if (date == DateTime::Min()) return;
    SavedHere<LocalPlayerDataModel>()->AccountDeleteDate = date;
    Globals::PopUps->Show(PopUpScreenType::DeleteInformation);
}

}

Routine RemoteSaveSync::Sync(std::string providerID, std::string providerKey, bool isFromInitialLoad, Ref<bool> isLinked) {
    while (AccountChange::Turn::IsTaken()) co_yield Tech::NextFrame();
    const AccountChange::Turn turn;
    *isLinked = false;

    const auto request = RemoteDataWebRequestHelper::BuildModelsRequest(providerKey, providerID, Globals::RemotePlayerData->GetAllDataModels());
    const auto found = RemoteDataWebRequestHelper::MakeFindRequestAsync(request, FindPlayerAPIName);
    co_yield found;
    const auto reply = found->Value;
    const bool isFound = reply.Result == RemoteDataResult::Success;
    Info(std::string("RemoteSaveSync.Sync => Has Existing Player Data On Server: ") + text(isFound));
    if (!isFound && !reply.IsRefusal) co_return; // nobody knows: linked now, an older game would be out of reach
    if (!isFound) {
        co_yield linkToOwn(providerID, providerKey, isFromInitialLoad, isLinked);
        Globals::PopUps->Dismiss(PopUpScreenType::Waiting);
    } else {
        Globals::PopUps->Dismiss(PopUpScreenType::Waiting);
        const auto other = OtherSave::Read(reply.JsonData);
        if (!other) co_return;
        const auto decision = std::make_shared<Decision>();
        co_yield decide(other, decision);
        if (decision->Chosen == Choice::None) co_return;
        const bool takesServer = decision->Chosen == Choice::Server;
        Info(std::string("RemoteSaveSync.Sync => Remote save not in onboarding - Has Player Chosen Server Data: ") + text(takesServer));
        if (takesServer) {
            co_yield takeOver(other, decision->CompletesOnBoarding, isLinked);
            if (!*isLinked) co_return;
        } else {
            co_yield keepOwn(other, providerID, providerKey, isFromInitialLoad);
            *isLinked = true;
        }
    }
    if (isFromInitialLoad || !*isLinked) co_return;
    Globals::AppServicesHandler->SetUserId(SavedHere<LocalPlayerDataModel>()->PlayerID);
    checkForAccountDeletionPostLoad();
}

}
