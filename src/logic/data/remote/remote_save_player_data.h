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

/// The player's save, which the web service keeps. Each save is sent with its own name and the name of the save that it is based on. The service
/// rejects the save if another device has saved in between, so no device overwrites the progress of another device.
///
/// - `SaveAsync` writes all models to the backup file, then sends the models that the service hasn't confirmed yet. After the confirmation, the file
///   is deleted, unless a newer save has written it meanwhile. So the file exists only while a save is unconfirmed. In the menus, an unconfirmed
///   save is sent again every 30 seconds.
/// - A save waits while a load or another save runs, and before the first load. All saves requested while it waits are combined with it.
/// - If the service refuses the first load, the player continues with the backup file, if there is one.
/// - If the service rejects a save, the backup file stays, and `HasPlayedElsewhere` requests a load.
/// - After a load, `SaveRule` decides whether the player continues with the save of this device or with the service's save. If only the player can
///   decide, he is asked, but not during a match or by `LoadUnseenAsync`.
class RemoteSavePlayerData : public BaseSavePlayerData {
public:
    static constexpr const char* UploadAPIName = "data";

    /// Asks the player with which save he wants to continue. Set by `src/logic/account`.
    static inline std::function<Tech::Routine(Ref<OtherSave> other, DateTime ownLastPlayed, Ref<SaveChoice> choice)> AskWhichSave;
    /// Raised when the service has rejected a save, because the player has played on another device. The listener should start a load as soon as that
    /// doesn't disturb the player.
    static inline Engine::Event<> HasPlayedElsewhere;

    /// Raised if the backup file is damaged.
    Engine::Event<> FailedToLoadBackUpFile;

    /// Valid right after `SaveAsync`, until a kit bag changes. True: the save is in the backup file, so no progress is lost if the request fails.
    bool IsLastSaveOnDisk = false;

    RemoteSavePlayerData(std::vector<DataModelType> dataModelTypes, std::function<std::string()> playerIDQuery,
                         Ref<IRemoteDataWebRequestHelper> requestHelper, Ref<IRemoteSaveBackUpHandler> remoteBackUpHandler);

    PlayerDataFuture LoadAsync() override { return startLoad(false); }
    /// Loads without asking the player anything, for example during a match. Fails if only the player can decide which save to use.
    PlayerDataFuture LoadUnseenAsync() { return startLoad(true); }
    PlayerDataFuture SaveAsync() override;
    bool HasBackUpFile() const override { return _backUpHandler->HasBackUpFile(); }
    /// True if the service hasn't confirmed the latest save, even if the disk was too full for the backup file.
    bool IsUnsent() const { return _rule.IsUnsent(); }
    /// Fetches the save of any player. Doesn't change this store. `useOldURL`: true asks the service of the standard edition.
    RemoteDataFuture LoadMigrationDataAsync(const std::string& playerID, bool useOldURL = true) { return request(playerID, useOldURL); }

    /// True: the player has played on another device, and this device hasn't loaded that save yet.
    bool IsBehind() const { return _isBehind; }
    const KnownSave& Known() const { return _rule.Known(); }
    /// True if the save of this device can overwrite `there` without loss of progress, or if `there` has no name.
    bool MayGoOver(const OtherSave& there) const;
    /// Replaces the models of this store with the models of `save`.
    void GoOnFrom(const OtherSave& save);
    /// Sets the account's deletion date on this device; `DateTime::Min()`: no deletion. If this cancels a deletion that is due but may not have
    /// reached the service, the player is asked again.
    void FollowDeletionDate(DateTime date);

protected:
    void Start() override;

private:
    struct Busy;

    PlayerDataFuture startLoad(bool isUnseen);
    Tech::Routine load(PlayerDataFuture future, bool isUnseen);
    /// Called after a successful load. `isRefused`: the service has refused the load, so the player continues with the save of this device.
    /// `wasAsked`: he has chosen between two saves.
    void finishLoad(bool isRefused, bool wasAsked);
    bool readBackUp();
    /// Reports the damaged backup file, and deletes it if the constant `RemoveBadBackupSaveFiles` is true.
    void dropBadBackUp();
    Engine::Json readOwn(const std::string& reply) const;
    /// Returns `None` if only the player can decide.
    SaveChoice choose(const Engine::Json& parts, const OtherSave* theirs) const;
    Tech::Routine ask(Ref<OtherSave> theirs, bool isUnseen, Ref<SaveChoice> choice);
    void takeOver(const std::string& reply, const Engine::Json& parts);
    void keepOwn(const OtherSave& theirs, const Engine::Json& parts);

    PlayerDataFuture startSave();
    Tech::Routine save(PlayerDataFuture future);
    bool writeBackUp();
    PlayerDataResult finishSave(const RemoteDataResponse& response, const KnownSave& sent, DateTime sentDate);
    void confirm(std::int64_t number);
    /// True if this device and the service have already had the same save. Before that, `_agreedDeleteDate` may be unknown.
    bool hasHadCommonSave() const { return !_rule.Known().Held.empty(); }
    void hearDeletionDate(DateTime own, DateTime there);
    void tryAutoSave();
    /// Stores on this device whether the service or the backup file has a save of the player, so that the next start loads that save.
    void noteSave(bool exists);

    RemoteDataFuture request(const std::string& playerID, bool useOldURL) const;

    /// True while a save or a load runs. All other saves and loads wait until the running one has ended.
    bool _isBusy = false;
    bool _isBehind = false;
    /// The save that waits for its turn. Null after this save has begun.
    Tech::Link<Tech::Future<PlayerDataResult>> _waitingSave;
    SaveRule _rule;
    /// The account deletion date that this device and the service last had in common.
    DateTime _agreedDeleteDate;
    /// The last deletion date that this device has sent, even if the reply was lost. `DateTime::Min()`: none.
    DateTime _sentDeleteDate;
    /// Names of the models that were missing or incomplete in the backup file when the app started. These models are taken from the service's save.
    std::set<std::string> _missing;
    RemoteSavePlayerDataCache _savePlayerDataCache;
    std::function<std::string()> _playerIDQuery;
    Ref<IRemoteDataWebRequestHelper> _requestHelper;
    Ref<IRemoteSaveBackUpHandler> _backUpHandler;
};

/// Returns `Globals::RemotePlayerData` as its derived class.
inline RemoteSavePlayerData& RemoteSave() { return static_cast<RemoteSavePlayerData&>(*Globals::RemotePlayerData); }

}
