#pragma once
#include "logic/data/base_save_player_data.h"
#include "logic/data/remote/other_save.h"
#include "logic/data/remote/remote_backup_file_watcher.h"
#include "logic/data/remote/remote_data_web_request_helper.h"
#include "logic/data/remote/remote_save_backup_handler.h"
#include "logic/data/remote/remote_save_player_data_cache.h"
#include "logic/data/remote/save_rule.h"

namespace Engine {
class Json;
}

namespace Logic {

/// The save that the web service keeps. Each one names itself and the one from which it was made, and the service takes it only when nothing else has
/// come in between. So no device has to know where the player was meanwhile.
///
/// - A save writes the whole store to the backup file, then sends what the service hasn't confirmed yet. Once it is confirmed the file goes, unless a
///   newer save has written it meanwhile. The file's existence means: not confirmed yet. It is sent again every 30 seconds in the menus.
/// - What is saved before the first load waits for it, and is then written once for all who asked.
/// - When the service refuses the first load, he goes on with what the file has.
/// - One that isn't taken leaves the file, and `HasPlayedElsewhere` asks for a load.
/// - After a load, `SaveRule` says whether the game goes on that is here, or the one that the service has. If only the player can say, he is asked
///   once he is back in the menus.
class RemoteSavePlayerData : public BaseSavePlayerData {
public:
    static constexpr const char* UploadAPIName = "data";

    /// How the player is asked which save he goes on with; `src/logic/account` fills it in.
    static inline std::function<Tech::Routine(Ref<OtherSave> other, DateTime ownLastPlayed, Ref<SaveChoice> choice)> AskWhichSave;
    /// A save wasn't taken. Who hears it loads at the next good moment.
    static inline Engine::Event<> HasPlayedElsewhere;

    /// The backup file is there and can't be read.
    Engine::Event<> FailedToLoadBackUpFile;

    /// Right after `SaveAsync`: what it saves lies on this device, whatever becomes of its way to the service.
    bool IsLastSaveOnDisk = false;

    RemoteSavePlayerData(std::vector<DataModelType> dataModelTypes, std::function<std::string()> playerIDQuery,
                         Ref<IRemoteDataWebRequestHelper> requestHelper, Ref<IRemoteSaveBackUpHandler> remoteBackUpHandler);

    PlayerDataFuture LoadAsync() override { return startLoad(false); }
    /// While he does something else: he is asked nothing. Fails when only he can say which game goes on.
    PlayerDataFuture LoadUnseenAsync() { return startLoad(true); }
    PlayerDataFuture SaveAsync() override;
    bool HasBackUpFile() const override { return _backUpHandler->HasBackUpFile(); }
    /// Also of what a full disk had no room for.
    bool IsUnsent() const { return _rule.IsUnsent(); }
    /// Another player's save, usually from the old address. Leaves this store alone.
    RemoteDataFuture LoadMigrationDataAsync(const std::string& playerID, bool useOldURL = true);

    /// The service has told that he has played elsewhere, and he goes on without that here.
    bool IsBehind() const { return _isBehind; }
    const KnownSave& Known() const { return _rule.Known(); }
    /// Another device may have made this save, but he would miss nothing if the game here went over it.
    bool MayGoOver(const OtherSave& there) const;
    /// The store gets this save's models.
    void GoOnFrom(const OtherSave& save);
    /// The service has told when the account ends, if it does. That counts for this device, too: a wish that never reached the service before its
    /// day is asked for again.
    void FollowDeletionDate(DateTime date);

protected:
    void Start() override;

private:
    struct Busy;

    PlayerDataFuture startLoad(bool isUnseen);
    Tech::Flow::Routine load(PlayerDataFuture future, bool isUnseen);
    bool readBackUp();
    /// Deletes the file if the tables say so.
    void dropBadBackUp();
    Engine::Json readOwn(const std::string& reply) const;
    /// None: only he can say.
    SaveChoice choose(const Engine::Json& parts, const OtherSave* theirs) const;
    Tech::Flow::Routine ask(Ref<OtherSave> theirs, bool isUnseen, Ref<SaveChoice> choice);
    void takeOver(const std::string& reply, const Engine::Json& parts);
    void keepOwn(const OtherSave& theirs, const Engine::Json& parts);

    PlayerDataFuture startSave();
    Tech::Flow::Routine save(PlayerDataFuture future);
    bool writeBackUp();
    PlayerDataResult finishSave(const RemoteDataResponse& response, const KnownSave& sent, DateTime sentDate);
    void confirm(std::int64_t number);
    void hearDeletionDate(DateTime own, DateTime there);
    void tryAutoSave();
    /// Whether the service or the backup file has a save of this player: the next start must know that there is something to read.
    void noteSave(bool exists);

    RemoteDataFuture request(const std::string& playerID, bool useOldURL) const;

    /// A save or a load talks with the service; the others wait.
    bool _isBusy = false;
    bool _isBehind = false;
    /// Only until it begins.
    Tech::Flow::Link<Tech::Flow::Future<PlayerDataResult>> _saveAfterLoad;
    SaveRule _rule;
    /// When the account ends, as this device and the service last agreed.
    DateTime _agreedDeleteDate;
    /// What the file at this start didn't hold; the service may.
    std::set<std::string> _missing;
    RemoteSavePlayerDataCache _savePlayerDataCache;
    std::function<std::string()> _playerIDQuery;
    Ref<IRemoteDataWebRequestHelper> _requestHelper;
    Ref<IRemoteSaveBackUpHandler> _backUpHandler;
};

/// The store behind `Globals::RemotePlayerData`, for who needs more of it than its models, `SaveAsync` and `LoadAsync`.
inline RemoteSavePlayerData& RemoteSave() { return static_cast<RemoteSavePlayerData&>(*Globals::RemotePlayerData); }

}
