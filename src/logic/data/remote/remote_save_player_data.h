#pragma once
#include "logic/data/base_save_player_data.h"
#include "logic/data/remote/other_save.h"
#include "logic/data/remote/remote_backup_file_watcher.h"
#include "logic/data/remote/remote_data_web_request_helper.h"
#include "logic/data/remote/remote_save_backup_handler.h"
#include "logic/data/remote/remote_save_player_data_cache.h"

namespace Engine {
class Json;
}

namespace Logic {

/// The save that the web service keeps.
///
/// A save first writes the whole store to a backup file, then sends what changed since the last confirmed save; when the service has
/// confirmed what the file holds, or something newer, the file goes. While it exists the save is tried again every 30 seconds, and a load sends it
/// before it takes anything over; but when the player has played on another device since (`KnownSave`), he is asked first which game he goes on
/// with. One request runs at a time: saves wait for loads and loads for saves, but the file is written at once. Nothing is merged: a load's reply
/// that comes after a newer save was asked for is ignored.
class RemoteSavePlayerData : public BaseSavePlayerData {
public:
    static constexpr const char* UploadAPIName = "data";

    /// How the player is asked which save he goes on with; `src/logic/account` fills it in.
    static inline std::function<Tech::Routine(Ref<OtherSave> other, DateTime ownLastPlayed, Ref<SaveChoice> choice)> AskWhichSave;

    /// The backup file is there and can't be read.
    Engine::Event<> FailedToLoadBackUpFile;

    /// Set when a save begins.
    bool SaveCalledSinceLastLoad = false;
    /// A newer save was asked for while the last load ran, so its answer was left alone. Who wants to know what another device has done loads again.
    bool HasIgnoredLoad = false;
    /// He may have played on another device meanwhile: until the service's save has been read, a match's saves only go to the file. In the menus
    /// they wait: he has done nothing there yet, but a new day's shop and its like save at once.
    bool HasToReadFirst = false;
    /// What the last save held lies on this device, whatever becomes of its way to the service.
    bool IsLastSaveOnDisk = false;

    RemoteSavePlayerData(std::vector<DataModelType> dataModelTypes, std::function<std::string()> playerIDQuery,
                         Ref<IRemoteDataWebRequestHelper> requestHelper, Ref<IRemoteSaveBackUpHandler> remoteBackUpHandler);

    void Initialise() override;
    PlayerDataFuture SaveAsync() override { return SaveAsync(false); }
    PlayerDataFuture SaveAsync(bool isSaveFromBackup);
    PlayerDataFuture LoadAsync() override;
    bool HasBackUpFile() const override { return _backUpHandler->HasBackUpFile(); }
    /// The service has told when the account ends, if it does. That counts for this device, too, also over what a backup file says: a wish that
    /// never reached the service before its day is asked for again.
    void FollowDeletionDate(DateTime date);
    /// What the service has of this player, as far as this device knows. None: nobody knows, or there is no save yet.
    const std::optional<KnownSave>& AtService() const { return _atService; }
    /// These came from the service, or have just been confirmed there.
    void FollowService(const std::vector<Ref<IDataModel>>& models) { _atService = KnownSave::Of(models); }
    /// Another player's save, usually from the old address. Leaves this store alone.
    RemoteDataFuture LoadMigrationDataAsync(const std::string& playerID, bool useOldURL = true);

protected:
    void Start() override;

private:
    struct Busy;
    struct Waiting;

    bool hasToWait() const { return !SaveDataInitiallyLoaded || _isSaveInProgress || _isLoadInProgress || isBehind(); }
    bool isBehind() const;
    Tech::Flow::Routine save(PlayerDataFuture future, bool isSaveFromBackup);
    bool writeBackUp();
    RemoteDataFuture sendChanges();
    PlayerDataResult finishSave(const RemoteDataResponse& response);
    /// Whether the service or the backup file has a save of this player.
    void noteSave(bool exists);

    Tech::Flow::Routine load(PlayerDataFuture future);
    enum class BackUp { None, Own, AnotherPlayers, Broken };
    BackUp readBackUp();
    /// What becomes of a file of his own. Good when the player has a game to go on with.
    Tech::Flow::Routine settleBackUp(Ref<PlayerDataResult> result);
    bool isFromAnotherDevice(const std::string& reply);
    void leaveTheRestToTheService(const BaseSavePlayerData& file);
    bool goesOnAfterBadBackUp();
    PlayerDataResult finishLoad(const RemoteDataResponse& response);
    void dropLateDeletion();
    void requireOwn(const Engine::Json& parts) const;
    void takeOver(const std::string& reply);

    RemoteDataFuture request(const std::string& playerID, bool useOldURL) const;
    std::vector<Ref<IDataModel>> emptyModels() const;
    void tryAutoSave();

    bool _isLoadInProgress = false, _isSaveInProgress = false;
    /// The backup file holds a save that is newer than the last request.
    bool _isFileNewer = false;
    int _waitingSaves = 0;
    std::optional<DateTime> _deletionDate;
    std::optional<KnownSave> _atService;
    KnownSave _sent;
    bool _isRefused = false;
    RemoteSavePlayerDataCache _savePlayerDataCache;
    std::function<std::string()> _playerIDQuery;
    Ref<IRemoteDataWebRequestHelper> _requestHelper;
    Ref<IRemoteSaveBackUpHandler> _backUpHandler;
};

}
