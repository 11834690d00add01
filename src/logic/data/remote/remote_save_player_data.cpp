#include "logic/data/remote/remote_save_player_data.h"
#include "engine/core/json.h"
#include "logic/core/globals.h"
#include "logic/core/navigation.h"
#include "logic/core/player_data_boot.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/meta_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/data/models/user_properties_data_model.h"
#include "logic/data/newer_save.h"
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

static bool hasPlayerID() { return SavedHere<LocalPlayerDataModel>()->HasPlayerID(); }

bool RemoteSavePlayerData::canBeBehind() const { return SaveDataInitiallyLoaded && hasPlayerID(); }

bool RemoteSavePlayerData::hasUnsentPlay() const { return !_atService || !_atService->Holds(KnownSave::Of(GetAllDataModels())); }

/// Of somebody who may have played elsewhere, too: with a file he would be asked which game is his.
bool RemoteSavePlayerData::isWorthAFile() const {
    const auto isPaid = [](const auto& purchase) { return purchase.second->State == PendingPurchaseDataState::Authorised; };
    return !MayBeBehind() || HasBackUpFile() || hasUnsentPlay() || std::ranges::any_of(GetDataModel<ShopDataModel>()->PendingPurchases, isPaid);
}

// ---- loading: first what the file has, then what the service has

PlayerDataFuture RemoteSavePlayerData::startLoad(bool isUnseen) {
    _isLoadInProgress = true;
    const auto future = NewFuture<PlayerDataResult>("Future: LoadAsync");
    On(future->Arrived, [this](const PlayerDataResult& result) {
        if (result.DidSucceed) SaveDataInitiallyLoaded = true;
        _isLoadInProgress = false;
    });
    NewCoroutine(load(future, std::exchange(_lastLoad, future), isUnseen));
    return future;
}

Tech::Flow::Routine RemoteSavePlayerData::load(PlayerDataFuture future, PlayerDataFuture earlier, bool isUnseen) {
    const auto result = std::make_shared<PlayerDataResult>();
    try {
        while (_isSaveInProgress || (earlier && !earlier->IsDeleted())) co_yield Engine::NextFrame();
        _isLoadInProgress = true; // the earlier one has cleared it
        SaveCalledSinceLastLoad = HasToReadAgain = false;
        Info("RemoteSavePlayerData => Start load");
        bool goesOn = true;
        const auto backUp = readBackUp();
        if (backUp == BackUp::Broken) {
            goesOn = goesOnAfterBadBackUp();
            result->ErrorMessage = "Failed to Load Backup File";
        } else if (backUp == BackUp::Read) {
            co_yield settleBackUp(result, isUnseen);
            goesOn = result->DidSucceed;
            if (!goesOn) {
                Warning("Failed to save loaded back up file. Preserving local back up file.");
                result->ErrorMessage = "Failed Post-backup load save with error: " + result->ErrorMessage;
            }
        }
        if (goesOn && !hasPlayerID()) {
            *result = {true, false, "", 0}; // nobody that the service knows
        } else if (goesOn) {
            const double asked = Engine::Clock::Uptime();
            const auto response = request(_playerIDQuery(), false);
            co_yield response;
            *result = finishLoad(response->Value, asked, isUnseen);
        }
    } catch (const std::exception& error) {
        Error(std::string("RemoteSavePlayerData => Load ended with exception: ") + error.what());
        *result = {false, false, std::string("Failed to load with error: ") + error.what(), 0};
    }
    future->SetValue(*result);
}

/// None: there is no file, or it is another player's.
RemoteSavePlayerData::BackUp RemoteSavePlayerData::readBackUp() {
    if (!HasBackUpFile()) return BackUp::None;
    if (SaveDataInitiallyLoaded) return BackUp::Read; // in the middle of a run the store is never older than the file
    const auto file = _backUpHandler->CreateBackUpData(GetSupportedDataModelTypes());
    const bool didSucceed = file->LoadAsync()->Value.DidSucceed;
    const bool isOwn = file->PlayerID.empty() || !hasPlayerID() || file->PlayerID == _playerIDQuery();
    if (didSucceed && isOwn) goOnFrom(*file);
    file->Delete();
    if (didSucceed && !isOwn) Warning("RemoteSavePlayerData => The backup file is another player's"); // the next save replaces it
    return !didSucceed ? BackUp::Broken : isOwn ? BackUp::Read : BackUp::None;
}

/// At the start its models take the place of the store's.
void RemoteSavePlayerData::goOnFrom(RemoteSaveBackUpFile& file) {
    if (!file.HasDateModel(typeid(MetaDataModel))) {
        file.SetDataModel(std::make_shared<MetaDataModel>(DateTime::Min()));
        Warning("RemoveSavePlayerData.loadFromBackUpFile => No meta data model - set new model.");
    }
    Clone(file);
    // The store has a new player's models for those that the file, perhaps of an older version, doesn't hold. Sent, they would wipe out what the
    // service has.
    const bool canServiceHaveMore = hasPlayerID();
    GetDataModel<UserPropertiesDataModel>()->IsComplete = !canServiceHaveMore;
    for (const auto& [type, model] : _dataModels)
        if (canServiceHaveMore && !file.HasDateModel(type)) _savePlayerDataCache.TakeAsSaved(model);
    if (_deletionDate) GetDataModel<PlayerDataModel>()->AccountDeleteDate = *_deletionDate;
    _atService = file.AtService;
    SaveDataInitiallyLoaded = true;
    Info("RemoteSavePlayerData => End load");
}

bool RemoteSavePlayerData::goesOnAfterBadBackUp() {
    if (NewerSave::IsInTheWay) return false; // an update can read it
    FailedToLoadBackUpFile.Raise();
    const auto& constants = *MetaData::Instance->ParsedConstantData;
    if (constants.RemoveBadBackupSaveFiles) {
        Info("Destroying remote backup save!");
        _backUpHandler->DestroyBackUpFile();
        noteSave(false); // it may have been the only one
    }
    return constants.DoAutoRetryOnBadBackupSaveFile;
}

/// Of a player who got an id and never saved the service has no more than a name.
static bool holdsSave(const Engine::Json& parts) { return parts.Find("wallet") && parts.Find("cards"); }

bool RemoteSavePlayerData::isAsLeft(const Engine::Json& parts) {
    if (!_atService || !holdsSave(parts)) return true;
    const auto now = KnownSave::Of(parts);
    // Changed there, it counts. Else the own does: he may have asked for it offline.
    if (std::exchange(_atService->AccountDeleteDate, now.AccountDeleteDate) != now.AccountDeleteDate) FollowDeletionDate(now.AccountDeleteDate);
    _isBehind = !_atService->Holds(now);
    return !_isBehind;
}

/// Sent without a look at the service, the file might take back what he has done on another device since.
Tech::Flow::Routine RemoteSavePlayerData::settleBackUp(Ref<PlayerDataResult> result, bool isUnseen) {
    try {
        auto lastPlayed = DateTimeUtility::FromFormattedPHPString(GetDataModel<MetaDataModel>()->LastSaveDateTime());
        if (lastPlayed != DateTime::Min()) lastPlayed = lastPlayed + (LocalNow() - UtcNow());

        const double asked = Engine::Clock::Uptime();
        RemoteDataResponse reply;
        if (hasPlayerID()) {
            const auto response = request(_playerIDQuery(), false);
            co_yield response;
            reply = response->Value;
            if (reply.Result != RemoteDataResult::Success && !reply.IsRefusal) {
                *result = {false, !reply.DidConnectToServer, "Failed to load with error: " + reply.ErrorMessage, 0};
                co_return;
            }
        }

        const bool isRead = reply.Result == RemoteDataResult::Success;
        const auto parts = isRead ? readOwn(reply.JsonData) : Engine::Json();
        if (!isAsLeft(parts)) {
            Info("RemoteSavePlayerData => Somebody has played on another device");
            if (isUnseen || CurrentSectionType() == SectionType::Game) throw std::runtime_error("He is asked in the menu");
            const auto choice = std::make_shared<SaveChoice>(SaveChoice::None);
            const auto other = OtherSave::Read(reply.JsonData);
            if (other) co_yield AskWhichSave(other, lastPlayed, choice);
            if (*choice == SaveChoice::None) throw std::runtime_error("Nobody knows which game he goes on with");
            if (*choice == SaveChoice::Server) {
                _backUpHandler->DestroyBackUpFile();
                takeOver(reply.JsonData, asked);
                *result = {true, false, "", 0};
                co_return;
            }
            _atService = KnownSave::Of(parts); // he isn't asked again at each new try
        }

        _whereabouts.KnowAllUntil(asked);
        _isLoadInProgress = _isBehind = false; // the save below has to run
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

PlayerDataResult RemoteSavePlayerData::finishLoad(const RemoteDataResponse& response, double asked, bool isUnseen) {
    const bool didSucceed = response.Result == RemoteDataResult::Success;
    const auto parts = didSucceed ? readOwn(response.JsonData) : Engine::Json();
    // Taken for the player's own, it would leave him with nothing, here and with the next save at the service too.
    if (didSucceed && !holdsSave(parts) && SavedHere<LocalPlayerDataModel>()->RemoteDataSuccessfullySaved)
        throw std::runtime_error("The reply holds no wallet or no cards");

    bool isOwnNewer = SaveCalledSinceLastLoad;
    if (didSucceed && SaveDataInitiallyLoaded) { // before the first load this device has nothing of his
        const bool hasNothingNew = isAsLeft(parts);
        isOwnNewer = isOwnNewer || HasBackUpFile() || (hasNothingNew && (isUnseen || _waitingSaves > 0 || hasUnsentPlay()));
        if (hasNothingNew) _whereabouts.KnowAllUntil(asked);
    }
    if (isOwnNewer) {
        Info("RemoteSavePlayerData => Ignore");
        HasToReadAgain = didSucceed && !_isRefused; // what was refused is kept here, so another load would bring nothing else
        if (didSucceed) completeProperties(response.JsonData);
    } else if (didSucceed) {
        takeOver(response.JsonData, asked);
        if (isUnseen) { // who keeps a model has to hear of it; else he does who shows the loading screen
            RemoteSavePlayerDataCache::ShouldClearCache = false;
            Update();
        }
    }
    Info("RemoteSavePlayerData => End load");
    return {didSucceed, !response.DidConnectToServer, didSucceed ? "" : "Failed to load with error: " + response.ErrorMessage,
            response.AttemptNumber};
}

/// A reply that went astray must not become the player's save, and through his next one the service's.
Engine::Json RemoteSavePlayerData::readOwn(const std::string& reply) const {
    const auto own = _playerIDQuery();
    auto parts = Engine::Json::Parse(reply);
    for (const auto& [name, part] : parts.Members) {
        const auto* id = part.Find("PlayerId");
        if (id && id->Text != own) throw std::runtime_error("The reply is about another player");
    }
    return parts;
}

/// All models of the reply or none: what can't be read throws before the store changes.
void RemoteSavePlayerData::takeOver(const std::string& reply, double asked) {
    std::vector<Ref<IDataModel>> empty;
    for (const auto& [type, model] : _dataModels) empty.push_back(DataModelType::Find(type).Create());
    const auto loaded = RemoteSavePlayerDataLoader::LoadData(reply, std::move(empty), true).DataModels;
    const auto parts = Engine::Json::Parse(reply);
    for (const auto& model : loaded)
        if (parts.Find(model->DataModelName())) SetDataModel(model);
    completeProperties(reply);
    if (parts.Find("player")) FollowDeletionDate(GetDataModel<PlayerDataModel>()->AccountDeleteDate);
    _savePlayerDataCache.ForgetWhatDiffersFrom(loaded);
    _atService = KnownSave::Of(parts);
    _whereabouts.KnowAllUntil(asked);
    _isBehind = false;
    if (holdsSave(parts)) noteSave(true);
}

/// A backup file holds none: the service has them, or he has had none before.
void RemoteSavePlayerData::completeProperties(const std::string& reply) {
    const auto own = GetDataModel<UserPropertiesDataModel>();
    if (own->IsComplete) return;
    const auto earlier = std::make_shared<UserPropertiesDataModel>();
    if (Engine::Json::Parse(reply).Find(own->DataModelName()))
        SetDataModel(RemoteSavePlayerDataLoader::LoadData(reply, {earlier}, true).DataModels[0]);
    own->IsComplete = true;
}

// ---- saving: first into the file, then to the service

PlayerDataFuture RemoteSavePlayerData::SaveAsync(bool isSaveFromBackup) {
    IsLastSaveOnDisk = false;
    const auto future = NewFuture<PlayerDataResult>("Future: SaveAsync");
    NewCoroutine(save(future, isSaveFromBackup));
    return future;
}

Tech::Flow::Routine RemoteSavePlayerData::save(PlayerDataFuture future, bool isSaveFromBackup) {
    if (hasToWait()) {
        const Waiting waiting(_waitingSaves);
        if (SaveDataInitiallyLoaded && !isSaveFromBackup && isWorthAFile()) writeBackUp(); // the app may end before its turn comes
        while (hasToWait()) co_yield Engine::NextFrame();
    }
    const Busy busy(_isSaveInProgress);
    SaveCalledSinceLastLoad = true;
    Info("RemoteSavePlayerData => Start save");
    dropLateDeletion();
    const auto result = std::make_shared<PlayerDataResult>(PlayerDataResult{true, false, "", 0});
    try {
        if (isSaveFromBackup) Info("RemoveSavePlayerData.saveAsync => save is from backup file");
        if (!isSaveFromBackup && MayBeBehind()) { // who sends the file has looked just now
            if (isWorthAFile()) writeBackUp();
            co_yield look(result);
        }
        if (result->DidSucceed) {
            const bool isBackedUp = isSaveFromBackup || writeBackUp();
            if (hasPlayerID()) {
                _isFileNewer = _isRefused = false;
                const auto sent = KnownSave::Of(GetAllDataModels());
                const auto response = sendChanges();
                co_yield response;
                *result = finishSave(response->Value, sent);
            } else { // nobody to send it for yet: the file keeps it
                *result = {isBackedUp, false, isBackedUp ? "" : "Failed to save remote backup file!", 0};
            }
        }
    } catch (const std::exception& error) {
        Error(std::string("RemoteSavePlayerData => Save ended with exception: ") + error.what());
        *result = {false, false, std::string("Failed to save with error: ") + error.what(), 0};
    }
    if (result->DidSucceed) noteSave(true);
    future->SetValue(*result);
    Info("RemoteSavePlayerData => End save");
}

/// Good when what he has here may go over what the service has.
Tech::Flow::Routine RemoteSavePlayerData::look(Ref<PlayerDataResult> result) {
    *result = {false, false, "Failed to save with error: The service's save can't be read", 0};
    const double asked = Engine::Clock::Uptime();
    const auto response = request(_playerIDQuery(), false);
    co_yield response;
    const auto& reply = response->Value;
    const bool isRead = reply.Result == RemoteDataResult::Success;
    if (!isRead && !reply.IsRefusal) {
        *result = {false, !reply.DidConnectToServer, "Failed to save with error: " + reply.ErrorMessage, 0};
    } else if (!isRead || isAsLeft(readOwn(reply.JsonData))) {
        _whereabouts.KnowAllUntil(asked);
        *result = {true, false, "", 0};
    } else {
        Info("RemoteSavePlayerData => Somebody has played on another device");
        *result = {false, false, "Kept back: he has played on another device", 0};
        HasPlayedElsewhere.Raise();
    }
}

bool RemoteSavePlayerData::writeBackUp() {
    GetDataModel<MetaDataModel>()->SetSaveDateTime();
    const auto file = _backUpHandler->CreateBackUpData(*this, GetSupportedDataModelTypes());
    if (hasPlayerID()) file->PlayerID = _playerIDQuery();
    if (_atService) _atService->Hashes.merge(KnownSave::Of(GetAllDataModels()).Hashes); // it may arrive without an answer
    file->AtService = _atService;
    file->Initialise();
    const bool didSucceed = file->SaveAsync()->Value.DidSucceed;
    file->Delete();
    IsLastSaveOnDisk = didSucceed;
    if (didSucceed) {
        _isFileNewer = true;
        noteSave(true); // before the request: the app may end while it is on its way
    } else {
        Error("Failed to save remote backup file!"); // an older one may lie there still
    }
    return didSucceed;
}

RemoteDataFuture RemoteSavePlayerData::sendChanges() {
    auto models = GetAllDataModels();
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

PlayerDataResult RemoteSavePlayerData::finishSave(const RemoteDataResponse& response, const KnownSave& sent) {
    _isRefused = response.IsRefusal;
    if (response.Result != RemoteDataResult::Success)
        return {false, !response.DidConnectToServer, "Failed to save with error: " + response.ErrorMessage, 0};
    // A save that waits may have written the file meanwhile. One that the disk had no room for has not: the old file would win at the next start.
    if (!_isFileNewer && HasBackUpFile()) _backUpHandler->DestroyBackUpFile();
    _savePlayerDataCache.PushLocalCacheToSavedData();
    _atService = sent;
    return {true, false, "", 0};
}

void RemoteSavePlayerData::tryAutoSave() {
    if (!hasToWait() && HasBackUpFile() && hasPlayerID() && CurrentSectionType() == SectionType::FrontEnd) SaveAsync();
}

void RemoteSavePlayerData::noteSave(bool exists) {
    const auto local = SavedHere<LocalPlayerDataModel>();
    if (local->RemoteDataSuccessfullySaved == exists) return;
    if (exists) Info("Did save remote data");
    local->RemoteDataSuccessfullySaved = exists;
    if (!Globals::LocalPlayerData->SaveAsync()->Value.DidSucceed) local->RemoteDataSuccessfullySaved = !exists; // the next save tries again
}

// ---- the end of the account

void RemoteSavePlayerData::FollowDeletionDate(DateTime date) {
    _deletionDate = date;
    GetDataModel<PlayerDataModel>()->AccountDeleteDate = date;
    const auto local = SavedHere<LocalPlayerDataModel>();
    const auto own = std::exchange(local->AccountDeleteDate, date);
    if (own == date) return;
    if (date == DateTime::Min() && HasBackUpFile() && PlayerDataBoot::IsDue(own)) local->AsksAgainAboutDeletion = true;
    Globals::LocalPlayerData->SaveAsync();
}

/// One that the service hears of only after its day would end the account at once, and nobody could take it back.
void RemoteSavePlayerData::dropLateDeletion() {
    const auto date = GetDataModel<PlayerDataModel>()->AccountDeleteDate;
    if (PlayerDataBoot::IsDue(date) && _atService && date != _atService->AccountDeleteDate) FollowDeletionDate(DateTime::Min());
}

// ---- asking the service

RemoteDataFuture RemoteSavePlayerData::request(const std::string& playerID, bool useOldURL) const {
    const auto models = RemoteDataWebRequestHelper::BuildModelsRequest("PlayerId", playerID, GetAllDataModels());
    return _requestHelper->MakeGetRequestAsync(models, UploadAPIName, useOldURL);
}

RemoteDataFuture RemoteSavePlayerData::LoadMigrationDataAsync(const std::string& playerID, bool useOldURL) {
    return request(playerID, useOldURL);
}

}
