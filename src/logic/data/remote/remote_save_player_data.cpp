#include "logic/data/remote/remote_save_player_data.h"
#include "engine/core/json.h"
#include "logic/core/globals.h"
#include "logic/core/navigation.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/meta_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/data/models/user_properties_data_model.h"
#include "logic/data/newer_save.h"
#include "logic/data/remote/other_save.h"
#include "logic/meta/meta_data.h"
#include "logic/startup/player_data_boot.h"
#include "tech/general/tell.h"

namespace Logic {

using Tech::Log::Error;
using Tech::Log::Info;
using Tech::Log::Warning;

/// Sets a flag, and clears the flag in the destructor, even after an exception or a cancellation. Otherwise, all later saves would wait forever.
struct RemoteSavePlayerData::Busy {
    explicit Busy(bool& flag) : _flag(flag) { _flag = true; }
    ~Busy() { _flag = false; }
    Busy(const Busy&) = delete;

private:
    bool& _flag;
};

RemoteSavePlayerData::RemoteSavePlayerData(std::vector<DataModelType> dataModelTypes, std::function<std::string()> playerIDQuery,
                                           Ref<IRemoteDataWebRequestHelper> requestHelper, Ref<IRemoteSaveBackUpHandler> remoteBackUpHandler)
    : BaseSavePlayerData(std::move(dataModelTypes), "RemoteSavePlayerData"), _playerIDQuery(std::move(playerIDQuery)),
      _requestHelper(std::move(requestHelper)), _backUpHandler(std::move(remoteBackUpHandler)) {
    On(Updated, [this] { _savePlayerDataCache.ClearCache(false); });
}

void RemoteSavePlayerData::Start() {
    BaseSavePlayerData::Start();
    const auto watcher = AddDependant(Tech::New<RemoteBackUpFileWatcher>());
    On(watcher->OnSaveTimerEnd, &RemoteSavePlayerData::tryAutoSave);
}

static bool hasPlayerID() { return ThisPhone()->HasPlayerID(); }

// ---- loading: first from the backup file, then from the service

PlayerDataFuture RemoteSavePlayerData::startLoad(bool isUnseen) {
    const auto future = NewFuture<PlayerDataResult>("Future: LoadAsync");
    future->EndWith(*NewCoroutine(load(future, isUnseen)));
    return future;
}

Tech::Routine RemoteSavePlayerData::load(PlayerDataFuture future, bool isUnseen) {
    while (_isBusy) co_await Engine::NextFrame();
    PlayerDataResult result{true, false, "", 0};
    bool wasAsked = false, isRefused = false;
    try {
        const Busy busy(_isBusy);
        Info("RemoteSavePlayerData => Start load");
        const bool canContinue = SaveDataInitiallyLoaded || readBackUp();
        const bool hasOwnSave = SaveDataInitiallyLoaded || HasBackUpFile();
        if (!canContinue) {
            result = {false, false, "Failed to Load Backup File", 0};
        } else if (hasPlayerID()) {
            const auto response = request(_playerIDQuery(), false);
            co_await response;
            const auto& reply = response->Value;
            if (reply.Result == RemoteDataResult::Success) {
                const auto parts = readOwn(reply.JsonData);
                const auto theirs = OtherSave::Read(reply.JsonData);
                const auto choice = std::make_shared<SaveChoice>(choose(parts, theirs.get()));
                wasAsked = *choice == SaveChoice::None;
                if (wasAsked) co_await ask(theirs, isUnseen, choice);
                if (*choice == SaveChoice::None) throw std::runtime_error("The player hasn't chosen between two saves");
                if (*choice == SaveChoice::Server) takeOver(reply.JsonData, parts);
                else if (theirs) keepOwn(*theirs, parts);
            } else if (reply.IsRefusal && hasOwnSave) {
                isRefused = true; // the service refused the load, for example because it doesn't know the player: he keeps the save of this device
            } else {
                result = {false, !reply.DidConnectToServer, "Failed to load with error: " + reply.ErrorMessage, reply.AttemptNumber};
            }
        }
    } catch (const std::exception& error) {
        Error(std::string("RemoteSavePlayerData => Load ended with exception: ") + error.what());
        result = {false, false, std::string("Failed to load with error: ") + error.what(), 0};
    }
    Info("RemoteSavePlayerData => End load");
    if (result.DidSucceed) finishLoad(isRefused, wasAsked);
    future->SetValue(result);
}

void RemoteSavePlayerData::finishLoad(bool isRefused, bool wasAsked) {
    const bool isFirst = !std::exchange(SaveDataInitiallyLoaded, true);
    if (isRefused && isFirst) _rule.GoOnRefused(KnownSave::HoldsOf(GetAllDataModels()));
    else if (!isRefused && (isFirst || _rule.IsRefused())) _rule.LeaveEarlierRuns();

    const auto deletion = GetDataModel<PlayerDataModel>()->AccountDeleteDate;
    const bool isDeletionAgreed = deletion == _agreedDeleteDate;
    // If the service knows of a due deletion, the caller deletes the account. Otherwise, `save` cancels the deletion, and the player is asked again.
    if (isDeletionAgreed && PlayerDataBoot::IsDue(deletion)) return;
    // While this device waited for the player's choice, he may have continued on his other device. A save detects that.
    if (hasPlayerID() && (wasAsked || IsUnsent() || !isDeletionAgreed)) SaveAsync();
}

/// Replaces the store's models with the models of the backup file, at the start. Returns false if the file can't be read and the load must fail.
bool RemoteSavePlayerData::readBackUp() {
    if (!HasBackUpFile()) return true;
    const auto file = _backUpHandler->CreateBackUpData(GetSupportedDataModelTypes());
    const bool isRead = file->LoadAsync()->Value.DidSucceed;
    const auto& origin = file->Origin;
    const bool isOwn = origin.PlayerID.empty() || !hasPlayerID() || origin.PlayerID == _playerIDQuery();
    if (isRead && isOwn) {
        if (!file->HasDateModel(typeid(MetaDataModel))) {
            file->SetDataModel(std::make_shared<MetaDataModel>(DateTime::Min()));
            Warning("RemoveSavePlayerData.loadFromBackUpFile => No meta data model - set new model.");
        }
        // The file contains only the version number of this model, not its properties.
        _missing = {GetDataModel<UserPropertiesDataModel>()->DataModelName()};
        for (const auto& [type, model] : _dataModels)
            if (!file->HasDateModel(type)) _missing.insert(model->DataModelName());
        Clone(*file);
        _rule.StartFrom(origin);
        _agreedDeleteDate = origin.AccountDeleteDate;
        _sentDeleteDate = origin.SentDeleteDate;
    }
    file->Delete();
    if (!isRead) {
        if (NewerSave::IsInTheWay) return false; // keep the file, because an updated game can read it
        dropBadBackUp();
        return MetaData::Instance->ParsedConstantData->DoAutoRetryOnBadBackupSaveFile; // true: continues with the service's save
    }
    if (!isOwn) {
        Warning("RemoteSavePlayerData => The backup file is another player's");
        _backUpHandler->DestroyBackUpFile();
    }
    return true;
}

void RemoteSavePlayerData::dropBadBackUp() {
    FailedToLoadBackUpFile.Raise();
    if (!MetaData::Instance->ParsedConstantData->RemoveBadBackupSaveFiles) return;
    Info("Destroying remote backup save!");
    _backUpHandler->DestroyBackUpFile();
    noteSave(false); // the file may have been the only save
}

/// Parses the reply. Throws if it contains another player's data, which would replace the player's save on this device, and later at the service.
Engine::Json RemoteSavePlayerData::readOwn(const std::string& reply) const {
    const auto own = _playerIDQuery();
    auto parts = Engine::Json::Parse(reply);
    for (const auto& [name, part] : parts.Members) {
        const auto* id = part.Find("PlayerId");
        if (id && id->Text != own) throw std::runtime_error("The reply contains another player's data");
    }
    return parts;
}

/// True if the reply contains a save. If the player has an id but has never saved, the service has only his profile.
static bool holdsSave(const Engine::Json& parts) { return parts.Find("wallet") && parts.Find("cards"); }

/// True if the account was deleted. The reply then contains only the deletion date and today's date. Both must come from the service: if a missing
/// date was replaced by a default value, a faulty reply could delete the player's save.
static bool isOfDeletedAccount(const Engine::Json& parts, const OtherSave& theirs) {
    if (holdsSave(parts) || !parts.Find("limitedattempts")) return false;
    const auto end = theirs.Get<PlayerDataModel>()->AccountDeleteDate;
    const auto& today = theirs.Get<LimitedAttemptDataModel>()->ServerDateString;
    return end != DateTime::Min() && end < DateTimeUtility::FromDateTimeFormatMetaDataFormat(today);
}

static KnownSave knownSaveOf(const OtherSave& there) { return {there.Name, KnownSave::HoldsOf(there.Models())}; }

bool RemoteSavePlayerData::MayGoOver(const OtherSave& there) const {
    return _rule.MayGoOver(knownSaveOf(there), KnownSave::HoldsOf(GetAllDataModels()));
}

SaveChoice RemoteSavePlayerData::choose(const Engine::Json& parts, const OtherSave* theirs) const {
    if (!theirs && !parts.Members.empty()) throw std::runtime_error("The service's save can't be read");
    // The account was deleted. Keep this device's save for now: the caller of `LoadAsync` deletes it, unless the player has cancelled the deletion.
    if (theirs && isOfDeletedAccount(parts, *theirs)) return SaveChoice::Device;
    // Without this check, the app could start with the wallet or the cards of a new player, and the next save would overwrite the service's save.
    if (!holdsSave(parts) && !IsUnsent() && ThisPhone()->RemoteDataSuccessfullySaved)
        throw std::runtime_error("The wallet or the cards are missing in the reply");
    const auto there = holdsSave(parts) ? knownSaveOf(*theirs) : KnownSave();
    return _rule.Choose(there, KnownSave::HoldsOf(GetAllDataModels()), !SaveDataInitiallyLoaded, CurrentSectionType() == SectionType::Game);
}

/// Asks the player which save to keep. If `isUnseen` is true or during a match, `choice` stays None, and he is asked later in the menus.
Tech::Routine RemoteSavePlayerData::ask(Ref<OtherSave> theirs, bool isUnseen, Ref<SaveChoice> choice) {
    Info("RemoteSavePlayerData => Somebody has played on another device");
    _isBehind = true;
    if (isUnseen || CurrentSectionType() == SectionType::Game) co_return;
    auto lastPlayed = DateTimeUtility::FromFormattedPHPString(GetDataModel<MetaDataModel>()->LastSaveDateTime());
    if (lastPlayed != DateTime::Min()) lastPlayed = lastPlayed + (LocalNow() - UtcNow()); // from UTC to local time
    co_await AskWhichSave(theirs, lastPlayed, choice);
}

/// Copies paid purchases whose reward the player hasn't received, because he must get the reward with either save. Returns false if there are none.
static bool bringAlongPaid(const ShopDataModel& from, ShopDataModel& to) {
    bool isAny = false;
    for (const auto& [product, order] : from.PendingPurchases) {
        if (order->State != PendingPurchaseDataState::Authorised || to.WasGranted(order->TransactionID)) continue;
        to.PendingPurchases.Set(product, order);
        isAny = true;
    }
    return isAny;
}

/// Replaces the store's models with the models of the reply. If a model can't be read, throws before changing anything. Reads the reply again,
/// because `OtherSave::Read` skips the side effects of reading, which are needed now (`ForeignSave`).
void RemoteSavePlayerData::takeOver(const std::string& reply, const Engine::Json& parts) {
    std::vector<Ref<IDataModel>> empty;
    for (const auto& [type, model] : _dataModels) empty.push_back(DataModelType::Find(type).Create());
    const auto loaded = RemoteSavePlayerDataLoader::LoadData(reply, std::move(empty), true).DataModels;
    const auto ownDate = GetDataModel<PlayerDataModel>()->AccountDeleteDate;
    const auto ownShop = GetDataModel<ShopDataModel>();
    for (const auto& model : loaded)
        if (parts.Find(model->DataModelName())) SetDataModel(model);
    _missing.clear();
    _savePlayerDataCache.ForgetWhatDiffersFrom(loaded);
    if (parts.Find("player")) hearDeletionDate(ownDate, GetDataModel<PlayerDataModel>()->AccountDeleteDate);
    _rule.GoOnFrom({SaveName::In(reply), KnownSave::HoldsOf(GetAllDataModels())});
    _isBehind = false;
    confirm(_rule.Origin().Number);
    if (holdsSave(parts)) noteSave(true);
    if (const auto shop = GetDataModel<ShopDataModel>(); shop != ownShop && bringAlongPaid(*ownShop, *shop)) SaveAsync();
    RemoteSavePlayerDataCache::ShouldClearCache = false; // for `Update`, which would clear the cache although it matches the new models
    Tech::Tell([this] { Update(); }); // notifies listeners that have stored a model
}

/// Keeps the models of this device. From the service, takes only the models that were missing in the backup file, the current date, the account's
/// deletion date, and whether the player has migrated.
void RemoteSavePlayerData::keepOwn(const OtherSave& theirs, const Engine::Json& parts) {
    Info("RemoteSavePlayerData => Ignore");
    for (const auto& model : theirs.Models())
        if (_missing.contains(model->DataModelName()) && parts.Find(model->DataModelName())) SetDataModel(model);
    // If models were missing, the user properties were among them, and `OtherSave::Read` hasn't sent them to the analytics services.
    if (!std::exchange(_missing, {}).empty()) GetDataModel<UserPropertiesDataModel>()->TellAnalytics();
    // The next save must send all models that differ, otherwise the service would have a mixture of both saves.
    if (holdsSave(parts)) _savePlayerDataCache.ForgetWhatDiffersFrom(theirs.Models());
    else _savePlayerDataCache.ClearCache(false);

    if (parts.Find("limitedattempts")) GetDataModel<LimitedAttemptDataModel>()->FollowServerDate(*theirs.Get<LimitedAttemptDataModel>());
    if (parts.Find("player")) {
        const auto there = theirs.Get<PlayerDataModel>(), own = GetDataModel<PlayerDataModel>();
        own->Migrated = own->Migrated || there->Migrated;
        // A profile without a save has no deletion date. Following it would cancel a deletion requested on this device.
        if (holdsSave(parts) || isOfDeletedAccount(parts, theirs)) hearDeletionDate(own->AccountDeleteDate, there->AccountDeleteDate);
    }
    _rule.GoOnOver(theirs.Name);
    _isBehind = false;
}

void RemoteSavePlayerData::GoOnFrom(const OtherSave& save) {
    for (const auto& model : save.Models()) SetDataModel(model);
    _missing.clear();
    _rule.GoOnFrom(knownSaveOf(save));
    _agreedDeleteDate = save.Get<PlayerDataModel>()->AccountDeleteDate;
    if (_rule.IsRefused()) _rule.LeaveEarlierRuns();
    _isBehind = false;
    SaveDataInitiallyLoaded = true;
}

// ---- saving: first to the backup file, then to the service

PlayerDataFuture RemoteSavePlayerData::SaveAsync() {
    IsLastSaveOnDisk = false;
    if (SaveDataInitiallyLoaded && !_isBusy && !_waitingSave) return startSave();
    if (SaveDataInitiallyLoaded) writeBackUp(); // the app may end while this save waits
    // One save is enough for all waiting callers. On a bad connection, a reload would otherwise wait for the timeout of each save.
    if (!_waitingSave) _waitingSave = startSave();
    // Each caller gets its own future. A caller that deletes its future doesn't cancel the save for other callers.
    const auto future = NewFuture<PlayerDataResult>("Future: SaveAsync");
    On(_waitingSave->Arrived, [future](const PlayerDataResult& result) { future->SetValue(result); });
    future->EndWith(*_waitingSave);
    return future;
}

PlayerDataFuture RemoteSavePlayerData::startSave() {
    const auto future = NewFuture<PlayerDataResult>("Future: SaveAsync");
    future->EndWith(*NewCoroutine(save(future)));
    return future;
}

Tech::Routine RemoteSavePlayerData::save(PlayerDataFuture future) {
    while (!SaveDataInitiallyLoaded || _isBusy) co_await Engine::NextFrame();
    if (future == _waitingSave.Get()) _waitingSave = nullptr; // changes from now on need another save
    const Busy busy(_isBusy);
    Info("RemoteSavePlayerData => Start save");
    PlayerDataResult result{true, false, "", 0};
    try {
        const auto deletion = GetDataModel<PlayerDataModel>()->AccountDeleteDate;
        // The service doesn't know of this deletion, although it is due. Cancels it, and the player is asked again.
        if (PlayerDataBoot::IsDue(deletion) && hasHadCommonSave() && deletion != _agreedDeleteDate) FollowDeletionDate(DateTime::Min());
        const auto sentDate = GetDataModel<PlayerDataModel>()->AccountDeleteDate;
        if (sentDate != DateTime::Min()) _sentDeleteDate = sentDate;
        const bool isBackedUp = writeBackUp();
        if (!hasPlayerID()) { // without a player id, the save can't be sent yet; it stays in the backup file
            result = {isBackedUp, false, isBackedUp ? "" : "Failed to save remote backup file!", 0};
        } else {
            const auto models = GetAllDataModels();
            const auto held = KnownSave::HoldsOf(models);
            const KnownSave sent{{_rule.Origin().Number, _rule.Origin().Device, held}, held};
            if (const auto changes = _savePlayerDataCache.BuildSetRequest(models, _playerIDQuery(), sent.Name, _rule.Known().Name)) {
                const auto response = _requestHelper->MakeSetRequestAsync(*changes, UploadAPIName, false);
                co_await response;
                result = finishSave(response->Value, sent, sentDate);
            } else { // the service already has all changes
                confirm(sent.Name.Number);
            }
        }
    } catch (const std::exception& error) {
        Error(std::string("RemoteSavePlayerData => Save ended with exception: ") + error.what());
        result = {false, false, std::string("Failed to save with error: ") + error.what(), 0};
    }
    if (result.DidSucceed) noteSave(true);
    future->SetValue(result);
    Info("RemoteSavePlayerData => End save");
}

bool RemoteSavePlayerData::writeBackUp() {
    GetDataModel<MetaDataModel>()->SetSaveDateTime();
    _rule.NumberNextSave();
    const auto file = _backUpHandler->CreateBackUpData(*this, GetSupportedDataModelTypes());
    file->Origin = _rule.Origin();
    file->Origin.PlayerID = hasPlayerID() ? _playerIDQuery() : "";
    file->Origin.AccountDeleteDate = _agreedDeleteDate;
    file->Origin.SentDeleteDate = _sentDeleteDate;
    file->Initialise();
    const bool didSucceed = file->SaveAsync()->Value.DidSucceed;
    file->Delete();
    IsLastSaveOnDisk = didSucceed;
    if (didSucceed) noteSave(true); // called before the request is sent, because the app may end during the request
    else Error("Failed to save remote backup file!"); // doesn't call `noteSave(false)`, because an older file may still exist
    return didSucceed;
}

PlayerDataResult RemoteSavePlayerData::finishSave(const RemoteDataResponse& response, const KnownSave& sent, DateTime sentDate) {
    if (response.Result != RemoteDataResult::Success)
        return {false, !response.DidConnectToServer, "Failed to save with error: " + response.ErrorMessage, 0};
    const auto there = SaveName::In(response.JsonData);
    if (!there.By.empty() && there != sent.Name) {
        Info("RemoteSavePlayerData => Somebody has played on another device");
        _isBehind = true;
        HasPlayedElsewhere.Raise();
        return {false, false, "Rejected: the player has played on another device", 0};
    }
    _isBehind = false;
    if (_rule.NoteAccepted(sent, there)) {
        confirm(sent.Name.Number);
        _savePlayerDataCache.PushLocalCacheToSavedData();
        _agreedDeleteDate = sentDate;
    } else {
        SaveAsync(); // a delayed request from before the start of the app could still overwrite the accepted save
    }
    return {true, false, "", 0};
}

/// Deletes the backup file, unless a waiting save has written a newer one meanwhile.
void RemoteSavePlayerData::confirm(std::int64_t number) {
    _rule.Confirm(number);
    if (!IsUnsent() && HasBackUpFile()) _backUpHandler->DestroyBackUpFile();
}

void RemoteSavePlayerData::tryAutoSave() {
    if (SaveDataInitiallyLoaded && !_isBusy && IsUnsent() && hasPlayerID() && CurrentSectionType() == SectionType::FrontEnd) SaveAsync();
}

void RemoteSavePlayerData::noteSave(bool exists) {
    const auto local = ThisPhone();
    if (local->RemoteDataSuccessfullySaved == exists) return;
    if (exists) Info("Did save remote data");
    local->RemoteDataSuccessfullySaved = exists;
    if (!Globals::LocalPlayerData->SaveAsync()->Value.DidSucceed) local->RemoteDataSuccessfullySaved = !exists; // the next save tries again
}

// ---- account deletion

/// Chooses between this device's deletion date (`own`) and the service's deletion date (`there`). The service's date counts if it is new to this
/// device, otherwise `own`, which may not have reached the service yet. A date that this device has sent isn't new, even if the reply was lost. If
/// `own` has already passed, it is ignored: otherwise, the account would be deleted immediately, and the player couldn't cancel the deletion.
void RemoteSavePlayerData::hearDeletionDate(DateTime own, DateTime there) {
    const bool isFromHere = there != DateTime::Min() && there == _sentDeleteDate;
    const bool isNews = !isFromHere && (!hasHadCommonSave() || _agreedDeleteDate != there);
    _agreedDeleteDate = there;
    FollowDeletionDate(isNews || PlayerDataBoot::IsDue(own) ? there : own);
}

void RemoteSavePlayerData::FollowDeletionDate(DateTime date) {
    GetDataModel<PlayerDataModel>()->AccountDeleteDate = date;
    const auto local = ThisPhone();
    const auto own = std::exchange(local->AccountDeleteDate, date);
    if (own == date) return;
    if (date == DateTime::Min() && HasBackUpFile() && PlayerDataBoot::IsDue(own)) local->AsksAgainAboutDeletion = true;
    Globals::LocalPlayerData->SaveAsync();
}

// ---- requests

RemoteDataFuture RemoteSavePlayerData::request(const std::string& playerID, bool useOldURL) const {
    const auto models = RemoteDataWebRequestHelper::BuildModelsRequest("PlayerId", playerID, GetAllDataModels());
    return _requestHelper->MakeGetRequestAsync(models, UploadAPIName, useOldURL);
}

}
