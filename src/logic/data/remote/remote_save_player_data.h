#pragma once
#include "logic/data/base_save_player_data.h"
#include "logic/data/remote/load_verdict.h"
#include "logic/data/remote/other_save.h"
#include "logic/data/remote/remote_backup_file_watcher.h"
#include "logic/data/remote/remote_data_web_request_helper.h"
#include "logic/data/remote/remote_save_backup_handler.h"
#include "logic/data/remote/remote_save_player_data_cache.h"

namespace Engine {
class Json;
}

namespace Logic {

/// The save that the web service keeps. How this device's can stand against it:
///
/// | state          | which shows in                           | and so                                                                          |
/// |----------------|------------------------------------------|---------------------------------------------------------------------------------|
/// | not loaded yet | `SaveDataInitiallyLoaded` is false       | saves wait                                                                      |
/// | in step        | there is no backup file                  | a save sends what has changed                                                   |
/// | ahead          | there is one                             | it is sent every 30 seconds in the menus, and before a load reads               |
/// | perhaps behind | `HasToReadFirst`                         | nothing is sent: in the menus saves wait, in a match they only write the file   |
/// | behind         | the service has what `AtService` doesn't | a load takes that over; with a file here, too, the player is asked which counts |
///
/// - A save writes the whole store to the file, then sends what the service hasn't confirmed yet. Once it is confirmed the file goes, unless a
///   newer save has written it meanwhile.
/// - One request runs at a time: saves and loads wait for each other, and for their own kind. A save that waits writes the file at once, since
///   the app may end.
/// - Nothing is merged. What becomes of the service's save when he has saved here while it was on its way stands in `load_verdict.h`.
class RemoteSavePlayerData : public BaseSavePlayerData {
public:
    static constexpr const char* UploadAPIName = "data";

    /// How the player is asked which save he goes on with; `src/logic/account` fills it in.
    static inline std::function<Tech::Routine(Ref<OtherSave> other, DateTime ownLastPlayed, Ref<SaveChoice> choice)> AskWhichSave;

    /// The backup file is there and can't be read.
    Engine::Event<> FailedToLoadBackUpFile;

    /// He was away for long and may have played on another device. Set it, then load: it is cleared once nothing that he did there can be
    /// missing here.
    bool HasToReadFirst = false;
    /// The last load left the service's save alone, because what he has here is newer. Who wants to know what another device has done loads again.
    bool HasToReadAgain = false;
    /// Set when a save begins.
    bool SaveCalledSinceLastLoad = false;
    /// Right after `SaveAsync`: what it saves lies on this device, whatever becomes of its way to the service.
    bool IsLastSaveOnDisk = false;

    RemoteSavePlayerData(std::vector<DataModelType> dataModelTypes, std::function<std::string()> playerIDQuery,
                         Ref<IRemoteDataWebRequestHelper> requestHelper, Ref<IRemoteSaveBackUpHandler> remoteBackUpHandler);

    void Initialise() override;
    PlayerDataFuture LoadAsync() override;
    PlayerDataFuture SaveAsync() override { return SaveAsync(false); }
    PlayerDataFuture SaveAsync(bool isSaveFromBackup);
    bool HasBackUpFile() const override { return _backUpHandler->HasBackUpFile(); }
    /// Another player's save, usually from the old address. Leaves this store alone.
    RemoteDataFuture LoadMigrationDataAsync(const std::string& playerID, bool useOldURL = true);

    /// What the service has of this player, as far as this device knows. None: nobody knows, or there is no save yet.
    const std::optional<KnownSave>& AtService() const { return _atService; }
    /// These came from the service, or have just been confirmed there.
    void FollowService(const std::vector<Ref<IDataModel>>& models) { _atService = KnownSave::Of(models); }
    /// The service has told when the account ends, if it does. That counts for this device, too, also over what a backup file says: a wish that
    /// never reached the service before its day is asked for again.
    void FollowDeletionDate(DateTime date);

protected:
    void Start() override;

private:
    struct Busy;
    struct Waiting;

    Doubt doubt() const;
    bool hasToWait() const { return !SaveDataInitiallyLoaded || _isSaveInProgress || _isLoadInProgress || doubt() == Doubt::InMenus; }

    Tech::Flow::Routine load(PlayerDataFuture future, PlayerDataFuture earlier);
    enum class BackUp { None, Read, Broken };
    BackUp readBackUp();
    void goOnFrom(RemoteSaveBackUpFile& file);
    bool goesOnAfterBadBackUp();
    /// Sends the file, or gives it up for what he has done on another device. Good when the player has a game to go on with.
    Tech::Flow::Routine settleBackUp(Ref<PlayerDataResult> result);
    PlayerDataResult finishLoad(const RemoteDataResponse& response);
    Engine::Json readOwn(const std::string& reply) const;
    void takeOver(const std::string& reply);
    void completeProperties(const std::string& reply);

    Tech::Flow::Routine save(PlayerDataFuture future, bool isSaveFromBackup);
    bool writeBackUp();
    RemoteDataFuture sendChanges();
    PlayerDataResult finishSave(const RemoteDataResponse& response, const KnownSave& sent);
    void tryAutoSave();
    /// Whether the service or the backup file has a save of this player: the next start must know that there is something to read.
    void noteSave(bool exists);
    void dropLateDeletion();

    RemoteDataFuture request(const std::string& playerID, bool useOldURL) const;

    bool _isLoadInProgress = false, _isSaveInProgress = false;
    PlayerDataFuture _lastLoad;
    int _waitingSaves = 0;
    /// The file was written after the last request had been made.
    bool _isFileNewer = false;
    /// The service didn't want the last save, so the file keeps it.
    bool _isRefused = false;
    std::optional<KnownSave> _atService;
    /// As the service has told it in this run.
    std::optional<DateTime> _deletionDate;
    RemoteSavePlayerDataCache _savePlayerDataCache;
    std::function<std::string()> _playerIDQuery;
    Ref<IRemoteDataWebRequestHelper> _requestHelper;
    Ref<IRemoteSaveBackUpHandler> _backUpHandler;
};

/// The store behind `Globals::RemotePlayerData`, for who needs more of it than its models, `SaveAsync` and `LoadAsync`.
inline RemoteSavePlayerData& RemoteSave() { return static_cast<RemoteSavePlayerData&>(*Globals::RemotePlayerData); }

}
