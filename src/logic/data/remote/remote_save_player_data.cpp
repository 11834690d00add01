#include "logic/data/remote/remote_save_player_data.h"
#include "engine/core/json.h"
#include "logic/core/globals.h"
#include "logic/core/navigation.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/meta_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/user_properties_data_model.h"
#include "logic/data/remote/other_save.h"
#include "logic/meta/meta_data.h"
#include "tech/general/log.h"

namespace Logic {

using Tech::Log::Error;
using Tech::Log::Info;
using Tech::Log::Warning;

/// Holds a flag for as long as the step runs, however it ends: a flag left behind would stop every later save.
struct RemoteSavePlayerData::Busy {
    explicit Busy(bool& flag) : _flag(flag) { _flag = true; }
    ~Busy() { _flag = false; }
    Busy(const Busy&) = delete;

private:
    bool& _flag;
};

/// Counts a save until its turn comes.
struct RemoteSavePlayerData::Waiting {
    explicit Waiting(int& saves) : _saves(saves) { ++_saves; }
    ~Waiting() { --_saves; }
    Waiting(const Waiting&) = delete;

private:
    int& _saves;
};

RemoteSavePlayerData::RemoteSavePlayerData(std::vector<DataModelType> dataModelTypes, std::function<std::string()> playerIDQuery,
                                           Ref<IRemoteDataWebRequestHelper> requestHelper,
                                           Ref<IRemoteSaveBackUpHandler> remoteBackUpHandler)
    : BaseSavePlayerData(std::move(dataModelTypes), "RemoteSavePlayerData"), _playerIDQuery(std::move(playerIDQuery)),
      _requestHelper(std::move(requestHelper)), _backUpHandler(std::move(remoteBackUpHandler)) {
    On(Updated, [this] { _savePlayerDataCache.ClearCache(false); });
}

void RemoteSavePlayerData::Start() {
    BaseSavePlayerData::Start();
    const auto watcher = AddDependant(Tech::Flow::New<RemoteBackUpFileWatcher>());
    On(watcher->OnSaveTimerEnd, &RemoteSavePlayerData::tryAutoSave);
}

void RemoteSavePlayerData::Initialise() {
    BaseSavePlayerData::Initialise();
    SaveCalledSinceLastLoad = _isLoadInProgress = _isSaveInProgress = false;
}

PlayerDataFuture RemoteSavePlayerData::SaveAsync(bool isSaveFromBackup) {
    IsLastSaveOnDisk = false;
    const auto future = NewFuture<PlayerDataResult>("Future: SaveAsync");
    NewCoroutine(save(future, isSaveFromBackup));
    return future;
}

Tech::Flow::Routine RemoteSavePlayerData::save(PlayerDataFuture future, bool isSaveFromBackup) {
    if (hasToWait()) {
        const Waiting waiting(_waitingSaves);
        const bool isOfNoUse = isBehind() && !HasBackUpFile(); // he would be asked whether it is his game
        if (SaveDataInitiallyLoaded && !isSaveFromBackup && !isOfNoUse) writeBackUp(); // the app may end before its turn comes
        while (hasToWait()) co_yield Engine::NextFrame();
    }
    const Busy busy(_isSaveInProgress);
    SaveCalledSinceLastLoad = true;
    Info("RemoteSavePlayerData => Start save");
    dropLateDeletion();
    PlayerDataResult result{false, false, "", 0};
    try {
        if (isSaveFromBackup) Info("RemoveSavePlayerData.saveAsync => save is from backup file");
        const bool isBackedUp = isSaveFromBackup || writeBackUp();
        if (SavedHere<LocalPlayerDataModel>()->HasPlayerID() && !HasToReadFirst) {
            const auto response = sendChanges();
            co_yield response;
            result = finishSave(response->Value);
        } else {
            // Nobody to send it for yet, or nobody knows over what: the file keeps it.
            result = {isBackedUp, false, isBackedUp ? "" : "Failed to save remote backup file!", 0};
        }
    } catch (const std::exception& error) {
        Error(std::string("RemoteSavePlayerData => Save ended with exception: ") + error.what());
        result = {false, false, std::string("Failed to save with error: ") + error.what(), 0};
    }
    if (result.DidSucceed) noteSave(true);
    future->SetValue(result);
    Info("RemoteSavePlayerData => End save");
}

bool RemoteSavePlayerData::isBehind() const { return HasToReadFirst && CurrentSectionType() == SectionType::FrontEnd; }

bool RemoteSavePlayerData::writeBackUp() {
    GetDataModel<MetaDataModel>()->SetSaveDateTime();
    const auto file = _backUpHandler->CreateBackUpData(*this, GetSupportedDataModelTypes());
    if (SavedHere<LocalPlayerDataModel>()->HasPlayerID()) file->PlayerID = _playerIDQuery();
    if (_atService) _atService->Hashes.merge(KnownSave::Of(GetAllDataModels()).Hashes); // it may arrive without an answer
    file->AtService = _atService;
    file->Initialise();
    const bool didSucceed = file->SaveAsync()->Value.DidSucceed;
    file->Delete();
    IsLastSaveOnDisk = didSucceed;
    if (didSucceed) {
        _isFileNewer = true;
        noteSave(true);
    } else {
        Error("Failed to save remote backup file!"); // an older one may lie there still
    }
    return didSucceed;
}

RemoteDataFuture RemoteSavePlayerData::sendChanges() {
    _isFileNewer = _isRefused = false;
    auto models = GetAllDataModels();
    _sent = KnownSave::Of(models);
    // Read from the backup file, which holds no properties, this one would wipe out those that the service has.
    std::erase_if(models, [](const auto& model) {
        const auto* properties = dynamic_cast<const UserPropertiesDataModel*>(model.get());
        return properties && !properties->IsComplete;
    });
    if (const auto request = _savePlayerDataCache.BuildSetRequest(models, _playerIDQuery()))
        return _requestHelper->MakeSetRequestAsync(*request, UploadAPIName, false);
    auto unchanged = Tech::Flow::New<Tech::Flow::Future<RemoteDataResponse>>("Future: saveAsync");
    unchanged->SetValue({RemoteDataResult::Success, R"({"Result":"success"})", false, "", 0});
    return unchanged;
}

PlayerDataResult RemoteSavePlayerData::finishSave(const RemoteDataResponse& response) {
    _isRefused = response.IsRefusal;
    if (response.Result != RemoteDataResult::Success)
        return {false, !response.DidConnectToServer, "Failed to save with error: " + response.ErrorMessage, 0};
    // A save that waits may have written the file meanwhile. One that the disk had no room for has not: the old file would win at the next start.
    if (!_isFileNewer && HasBackUpFile()) _backUpHandler->DestroyBackUpFile();
    _savePlayerDataCache.PushLocalCacheToSavedData();
    _atService = _sent;
    return {true, false, "", 0};
}

/// Before the request: the app may end while it is on its way, and the next start must know that there is something to read.
void RemoteSavePlayerData::noteSave(bool exists) {
    const auto local = SavedHere<LocalPlayerDataModel>();
    if (local->RemoteDataSuccessfullySaved == exists) return;
    if (exists) Info("Did save remote data");
    local->RemoteDataSuccessfullySaved = exists;
    if (!Globals::LocalPlayerData->SaveAsync()->Value.DidSucceed) local->RemoteDataSuccessfullySaved = !exists; // the next save tries again
}

PlayerDataFuture RemoteSavePlayerData::LoadAsync() {
    SaveCalledSinceLastLoad = HasIgnoredLoad = false;
    _isLoadInProgress = true;
    const auto future = NewFuture<PlayerDataResult>("Future: LoadAsync");
    On(future->Arrived, [this](const PlayerDataResult& result) {
        if (result.DidSucceed) SaveDataInitiallyLoaded = true;
        _isLoadInProgress = false;
    });
    NewCoroutine(load(future));
    return future;
}

Tech::Flow::Routine RemoteSavePlayerData::load(PlayerDataFuture future) {
    PlayerDataResult result{false, false, "", 0};
    try {
        while (_isSaveInProgress) co_yield Engine::NextFrame();
        Info("RemoteSavePlayerData => Start load");
        bool readsFromService = true;
        const auto backUp = readBackUp();
        if (backUp == BackUp::Broken) {
            readsFromService = goesOnAfterBadBackUp();
            result.ErrorMessage = "Failed to Load Backup File";
        } else if (backUp == BackUp::Own) {
            const auto settled = std::make_shared<PlayerDataResult>(result);
            co_yield settleBackUp(settled);
            result = *settled;
            readsFromService = result.DidSucceed;
            if (!result.DidSucceed) {
                Warning("Failed to save loaded back up file. Preserving local back up file.");
                result.ErrorMessage = "Failed Post-backup load save with error: " + result.ErrorMessage;
            }
        }
        if (readsFromService && !SavedHere<LocalPlayerDataModel>()->HasPlayerID()) {
            result = {true, false, "", 0}; // nobody that the service knows
        } else if (readsFromService) {
            const auto response = request(_playerIDQuery(), false);
            co_yield response;
            result = finishLoad(response->Value);
        }
    } catch (const std::exception& error) {
        Error(std::string("RemoteSavePlayerData => Load ended with exception: ") + error.what());
        result = {false, false, std::string("Failed to load with error: ") + error.what(), 0};
    }
    future->SetValue(result);
}

/// Of a player who got an id and never saved the service has no more than a name.
static bool holdsSave(const Engine::Json& parts) { return parts.Find("wallet") && parts.Find("cards"); }

/// Sent at once, the file might take back what he has done on another device since.
Tech::Flow::Routine RemoteSavePlayerData::settleBackUp(Ref<PlayerDataResult> result) {
    try {
        auto fileFrom = DateTimeUtility::FromFormattedPHPString(GetDataModel<MetaDataModel>()->LastSaveDateTime());
        if (fileFrom != DateTime::Min()) fileFrom = fileFrom + (LocalNow() - UtcNow());
        bool isRead = false;
        if (SavedHere<LocalPlayerDataModel>()->HasPlayerID()) {
            const auto reply = request(_playerIDQuery(), false);
            co_yield reply;
            isRead = reply->Value.Result == RemoteDataResult::Success;
            if (!isRead && !reply->Value.IsRefusal) {
                *result = {false, !reply->Value.DidConnectToServer, "Failed to load with error: " + reply->Value.ErrorMessage, 0};
                co_return;
            }
            if (isRead && isFromAnotherDevice(reply->Value.JsonData)) {
                Info("RemoteSavePlayerData => Somebody has played on another device");
                if (CurrentSectionType() == SectionType::Game) throw std::runtime_error("He is asked in the menu");
                const auto choice = std::make_shared<SaveChoice>(SaveChoice::None);
                const auto other = OtherSave::Read(reply->Value.JsonData);
                if (other) co_yield AskWhichSave(other, fileFrom, choice);
                if (*choice == SaveChoice::None) throw std::runtime_error("Nobody knows which game he goes on with");
                if (*choice == SaveChoice::Server) {
                    _backUpHandler->DestroyBackUpFile();
                    takeOver(reply->Value.JsonData);
                    *result = {true, false, "", 0};
                    co_return;
                }
                _atService = KnownSave::Of(Engine::Json::Parse(reply->Value.JsonData)); // he isn't asked again at each new try
            }
        }
        _isLoadInProgress = HasToReadFirst = false; // the save below has to run
        const auto push = SaveAsync(true);
        // At once: another save may begin before this routine goes on, and must count.
        On(push->Arrived, [this](const PlayerDataResult& pushed) {
            if (pushed.DidSucceed) SaveCalledSinceLastLoad = false;
        });
        co_yield push;
        *result = push->Value;
        // Something newer has reached the service, and yet nobody else has played: his clock was put right. His next save has a new stamp.
        if (_isRefused && isRead) result->DidSucceed = true;
    } catch (const std::exception& error) {
        *result = {false, false, error.what(), 0};
    }
}

bool RemoteSavePlayerData::isFromAnotherDevice(const std::string& reply) {
    const auto parts = Engine::Json::Parse(reply);
    requireOwn(parts);
    if (!_atService || !holdsSave(parts)) return false;
    const auto now = KnownSave::Of(parts);
    // Else the file's counts: he may have asked for it offline.
    if (now.AccountDeleteDate != _atService->AccountDeleteDate) FollowDeletionDate(now.AccountDeleteDate);
    return !_atService->Holds(now);
}

/// At the start the file's models take the place of the store's. In the middle of a run the store is never older than the file.
RemoteSavePlayerData::BackUp RemoteSavePlayerData::readBackUp() {
    if (!HasBackUpFile()) return BackUp::None;
    if (SaveDataInitiallyLoaded) return BackUp::Own;
    const auto file = _backUpHandler->CreateBackUpData(GetSupportedDataModelTypes());
    const bool didSucceed = file->LoadAsync()->Value.DidSucceed;
    const bool isOwn = file->PlayerID.empty() || !SavedHere<LocalPlayerDataModel>()->HasPlayerID() || file->PlayerID == _playerIDQuery();
    if (didSucceed && isOwn) {
        if (!file->HasDateModel(typeid(MetaDataModel))) {
            file->SetDataModel(std::make_shared<MetaDataModel>(DateTime::Min()));
            Warning("RemoveSavePlayerData.loadFromBackUpFile => No meta data model - set new model.");
        }
        Clone(*file);
        leaveTheRestToTheService(*file);
        if (_deletionDate) GetDataModel<PlayerDataModel>()->AccountDeleteDate = *_deletionDate;
        _atService = file->AtService;
        SaveDataInitiallyLoaded = true;
        Info("RemoteSavePlayerData => End load");
    }
    file->Delete();
    if (didSucceed && !isOwn) Warning("RemoteSavePlayerData => The backup file is another player's"); // the next save replaces it
    return !didSucceed ? BackUp::Broken : isOwn ? BackUp::Own : BackUp::AnotherPlayers;
}

/// The store has a new player's models for those that the file, perhaps of an older version, doesn't hold. Sent, they would
/// wipe out what the service has.
void RemoteSavePlayerData::leaveTheRestToTheService(const BaseSavePlayerData& file) {
    const bool canHaveMore = SavedHere<LocalPlayerDataModel>()->HasPlayerID();
    GetDataModel<UserPropertiesDataModel>()->IsComplete = !canHaveMore;
    if (!canHaveMore) return;
    for (const auto& [type, model] : _dataModels)
        if (!file.HasDateModel(type)) _savePlayerDataCache.TakeAsSaved(model);
}

bool RemoteSavePlayerData::goesOnAfterBadBackUp() {
    FailedToLoadBackUpFile.Raise();
    const auto& constants = *MetaData::Instance->ParsedConstantData;
    if (constants.RemoveBadBackupSaveFiles) {
        Info("Destroying remote backup save!");
        _backUpHandler->DestroyBackUpFile();
        noteSave(false); // it may have been the only one
    }
    return constants.DoAutoRetryOnBadBackupSaveFile;
}

PlayerDataResult RemoteSavePlayerData::finishLoad(const RemoteDataResponse& response) {
    const bool didSucceed = response.Result == RemoteDataResult::Success;
    const auto parts = didSucceed ? Engine::Json::Parse(response.JsonData) : Engine::Json();
    requireOwn(parts);
    const std::string error = didSucceed ? "" : "Failed to load with error: " + response.ErrorMessage;
    const bool isSave = didSucceed && holdsSave(parts);
    // Taken for the player's own, it would leave him with nothing, here and with the next save at the service too.
    if (didSucceed && !isSave && SavedHere<LocalPlayerDataModel>()->RemoteDataSuccessfullySaved)
        throw std::runtime_error("The reply holds no wallet or no cards");
    const bool hasNobodyElsePlayed = didSucceed && _atService && _atService->Holds(KnownSave::Of(parts));
    const bool wasBehind = isBehind(), wasAwayInMatch = HasToReadFirst && !wasBehind;
    if (hasNobodyElsePlayed) HasToReadFirst = false;
    if (SaveCalledSinceLastLoad || (SaveDataInitiallyLoaded && _waitingSaves > 0 && (hasNobodyElsePlayed || !wasBehind))) {
        Info("RemoteSavePlayerData => Ignore");
        HasIgnoredLoad = didSucceed && !_isRefused; // a refused save is kept, so another load would bring nothing else
        if (didSucceed && !GetDataModel<UserPropertiesDataModel>()->IsComplete) {
            // They come from a backup file, which holds none: only the service has them.
            const auto properties = std::make_shared<UserPropertiesDataModel>();
            SetDataModel(RemoteSavePlayerDataLoader::LoadData(response.JsonData, {properties}, true).DataModels[0]);
        }
    } else if (didSucceed && !(hasNobodyElsePlayed && wasAwayInMatch)) { // a match has counted things that aren't saved yet
        takeOver(response.JsonData);
        if (isSave) noteSave(true);
    }
    Info("RemoteSavePlayerData => End load");
    return {didSucceed, !response.DidConnectToServer, error, response.AttemptNumber};
}

/// A reply that went astray must not become the player's save, and through his next one the service's.
void RemoteSavePlayerData::requireOwn(const Engine::Json& parts) const {
    const auto own = _playerIDQuery();
    for (const auto& [name, part] : parts.Members) {
        const auto* id = part.Find("PlayerId");
        if (id && id->Text != own) throw std::runtime_error("The reply is about another player");
    }
}

/// All models of the reply or none: what can't be read throws before the store changes.
void RemoteSavePlayerData::takeOver(const std::string& reply) {
    const auto loaded = RemoteSavePlayerDataLoader::LoadData(reply, emptyModels(), true).DataModels;
    const auto parts = Engine::Json::Parse(reply);
    for (const auto& model : loaded)
        if (parts.Find(model->DataModelName())) SetDataModel(model);
    if (parts.Find("player")) FollowDeletionDate(GetDataModel<PlayerDataModel>()->AccountDeleteDate);
    _savePlayerDataCache.ForgetWhatDiffersFrom(loaded);
    HasToReadFirst = false;
    _atService = KnownSave::Of(parts);
}

void RemoteSavePlayerData::FollowDeletionDate(DateTime date) {
    _deletionDate = date;
    GetDataModel<PlayerDataModel>()->AccountDeleteDate = date;
    const auto local = SavedHere<LocalPlayerDataModel>();
    const auto own = std::exchange(local->AccountDeleteDate, date);
    if (own == date) return;
    if (date == DateTime::Min() && HasBackUpFile() && own < GetDataModel<LimitedAttemptDataModel>()->ServiceNow())
        local->AsksAgainAboutDeletion = true;
    Globals::LocalPlayerData->SaveAsync();
}

/// One that the service hears of only after its day would end the account at once, and nobody could take it back.
void RemoteSavePlayerData::dropLateDeletion() {
    const auto date = GetDataModel<PlayerDataModel>()->AccountDeleteDate;
    const bool isOver = date != DateTime::Min() && date < GetDataModel<LimitedAttemptDataModel>()->ServiceNow();
    if (isOver && _atService && date != _atService->AccountDeleteDate) FollowDeletionDate(DateTime::Min());
}

std::vector<Ref<IDataModel>> RemoteSavePlayerData::emptyModels() const {
    std::vector<Ref<IDataModel>> models;
    for (const auto& [type, model] : _dataModels) models.push_back(DataModelType::Find(type).Create());
    return models;
}

RemoteDataFuture RemoteSavePlayerData::request(const std::string& playerID, bool useOldURL) const {
    const auto models = RemoteDataWebRequestHelper::BuildModelsRequest("PlayerId", playerID, GetAllDataModels());
    return _requestHelper->MakeGetRequestAsync(models, UploadAPIName, useOldURL);
}

RemoteDataFuture RemoteSavePlayerData::LoadMigrationDataAsync(const std::string& playerID, bool useOldURL) {
    return request(playerID, useOldURL);
}

void RemoteSavePlayerData::tryAutoSave() {
    if (!hasToWait() && HasBackUpFile() && SavedHere<LocalPlayerDataModel>()->HasPlayerID() && CurrentSectionType() == SectionType::FrontEnd)
        SaveAsync();
}

}
