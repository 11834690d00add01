#pragma once
#include "logic/data/base_save_player_data.h"
#include "logic/data/remote/other_save.h"
#include "logic/data/remote/remote_backup_file_watcher.h"
#include "logic/data/remote/remote_data_web_request_helper.h"
#include "logic/data/remote/remote_save_backup_handler.h"
#include "logic/data/remote/remote_save_player_data_cache.h"
#include "logic/data/remote/whereabouts.h"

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
/// | perhaps behind | he may have been at another device       | a save looks at what the service has before it sends                            |
/// | behind         | `IsBehind`                               | nothing is sent: a load takes that over, or asks him which counts (see there)   |
///
/// - A save writes the whole store to the file, then sends what the service hasn't confirmed yet. Once it is confirmed the file goes, unless a
///   newer save has written it meanwhile.
/// - One request runs at a time: saves and loads wait for each other, and for their own kind. A save that waits writes the file at once, since
///   the app may end.
/// - Nothing is merged. A load takes over what the service has, unless he has saved here since it was asked for. When a file here isn't sent yet
///   and he has played elsewhere, too, he is asked which game is his. So one that may be behind writes a file only for purse, cards and
///   statistics: a new day's shop is no reason to ask him.
class RemoteSavePlayerData : public BaseSavePlayerData {
public:
    static constexpr const char* UploadAPIName = "data";

    /// How the player is asked which save he goes on with; `src/logic/account` fills it in.
    static inline std::function<Tech::Routine(Ref<OtherSave> other, DateTime ownLastPlayed, Ref<SaveChoice> choice)> AskWhichSave;
    /// A save has found that he has played elsewhere, and was kept back. Who hears it loads at the next good moment.
    static inline Engine::Event<> HasPlayedElsewhere;

    /// The backup file is there and can't be read.
    Engine::Event<> FailedToLoadBackUpFile;

    /// The last load left the service's save alone, because what he has here is newer. Who wants to know what another device has done loads again.
    bool HasToReadAgain = false;
    /// Set when a save begins.
    bool SaveCalledSinceLastLoad = false;
    /// Right after `SaveAsync`: what it saves lies on this device, whatever becomes of its way to the service.
    bool IsLastSaveOnDisk = false;

    RemoteSavePlayerData(std::vector<DataModelType> dataModelTypes, std::function<std::string()> playerIDQuery,
                         Ref<IRemoteDataWebRequestHelper> requestHelper, Ref<IRemoteSaveBackUpHandler> remoteBackUpHandler);

    void Initialise() override;
    PlayerDataFuture LoadAsync() override { return startLoad(false); }
    /// While he does something else: he is asked nothing, and what he has begun here stays when nobody has played elsewhere.
    PlayerDataFuture LoadUnseenAsync() { return startLoad(true); }
    PlayerDataFuture SaveAsync() override { return SaveAsync(false); }
    PlayerDataFuture SaveAsync(bool isSaveFromBackup);
    bool HasBackUpFile() const override { return _backUpHandler->HasBackUpFile(); }
    /// Another player's save, usually from the old address. Leaves this store alone.
    RemoteDataFuture LoadMigrationDataAsync(const std::string& playerID, bool useOldURL = true);

    /// Nothing is sent before the service was asked what he has done there.
    bool MayBeBehind() const { return canBeBehind() && _whereabouts.MayBeElsewhere(); }
    /// He has come back from where he may have played, and no answer has told yet.
    bool HasToRead() const { return canBeBehind() && _whereabouts.WasAway(); }
    /// The service has told that he has played elsewhere, and he goes on without that here.
    bool IsBehind() const { return _isBehind; }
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

    bool hasToWait() const { return !SaveDataInitiallyLoaded || _isSaveInProgress || _isLoadInProgress; }
    /// Somebody whom the service doesn't know, or whose save hasn't come yet, has nothing to lose.
    bool canBeBehind() const;
    bool hasUnsentPlay() const;
    bool isWorthAFile() const;

    PlayerDataFuture startLoad(bool isUnseen);
    Tech::Flow::Routine load(PlayerDataFuture future, PlayerDataFuture earlier, bool isUnseen);
    enum class BackUp { None, Read, Broken };
    BackUp readBackUp();
    void goOnFrom(RemoteSaveBackUpFile& file);
    bool goesOnAfterBadBackUp();
    /// Sends the file, or gives it up for what he has done on another device. Good when the player has a game to go on with.
    Tech::Flow::Routine settleBackUp(Ref<PlayerDataResult> result, bool isUnseen);
    PlayerDataResult finishLoad(const RemoteDataResponse& response, double asked, bool isUnseen);
    Engine::Json readOwn(const std::string& reply) const;
    void takeOver(const std::string& reply, double asked);
    /// Whether nobody has played elsewhere, as far as the reply tells.
    bool isAsLeft(const Engine::Json& parts);
    void completeProperties(const std::string& reply);

    Tech::Flow::Routine save(PlayerDataFuture future, bool isSaveFromBackup);
    bool writeBackUp();
    Tech::Flow::Routine look(Ref<PlayerDataResult> result);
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
    bool _isBehind = false;
    /// The file was written after the last request had been made.
    bool _isFileNewer = false;
    /// The service didn't want the last save, so the file keeps it.
    bool _isRefused = false;
    std::optional<KnownSave> _atService;
    Whereabouts _whereabouts;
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
