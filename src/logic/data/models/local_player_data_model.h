#pragma once
#include "engine/core/event.h"
#include "logic/data/pending_purchase_data.h"

namespace Logic {

class OtherSave;

/// A paid purchase whose reward the player received on this device.
struct GivenPurchase : PendingPurchaseData {
    static constexpr std::string GivenPurchase::*Key = &GivenPurchase::TransactionID;
    std::string PlayerID;

    void Fields(StoredFields& fields) {
        fields("PlayerID", PlayerID);
        PendingPurchaseData::Fields(fields);
    }
};

/// Data of this installation, not of the player's account. Not part of the save that the web service keeps.
class LocalPlayerDataModel : public StoredModel, public Engine::Listener {
public:
    static constexpr const char* NoPlayerID = "XXXX-XXXX-XXXX-XXXX";

    static inline Engine::Event<const std::string&> PlayerIDSet;

    /// Assigned by the web service. Only `OtherSave::Take` can replace an assigned id, because the player's save must be replaced with it.
    const std::string& PlayerID = _playerID;
    DateTime NextProfileUpdateTime;
    bool HasSeenLeagueReveal = false;
    std::int64_t AppForegroundSeconds = 0;
    /// An earlier league place of the player. The game compares it with his current place to show that he has climbed.
    int PreviousPlace = 1;
    /// End date of the league week to which `PreviousPlace` belongs. In any other week, the place doesn't count.
    DateTime PreviousPlaceWeek;
    std::vector<std::string> CompletedOnboardingStates;
    std::string LastMatchLogs;
    /// True: the player has a save at the web service or in the backup file.
    bool RemoteDataSuccessfullySaved = false;
    DateTime AccountDeleteDate;
    /// True: a request to delete the account didn't reach the service in time, so the player must be asked again.
    bool AsksAgainAboutDeletion = false;
    /// True: the player has migrated from the standard edition of the game and hasn't received the reward for this yet.
    bool HasMigrationReward = false;
    /// The last ten purchases by transaction id, newest last. If the player continues with another device's save that lacks one of them,
    /// `WendrockPurchaseHandler` gives him its reward again.
    Engine::OrderedMap<std::string, Ref<GivenPurchase>> GivenPurchases;
    /// True: the service of the standard edition must still be informed that the player has migrated from there.
    bool HasToTellOfMove = false;
    /// True: the web service has said whether the player has an earlier save with this phone's advertising id, and he has chosen whether to use it.
    bool HasSearchedForSave = false;
    // The following two values are only read from older saves. `PlayerDataModel` copies them from this model.
    bool UseSocialLoginAvatar = true;
    std::uint32_t LevelUnlockRevealID = 0;

    LocalPlayerDataModel() = default;
    LocalPlayerDataModel(const LocalPlayerDataModel&) = delete;
    int Version() const override { return 8; }
    void Deserialise(IDeserialiser& deserialiser) override;

    bool HasPlayerID() const { return !PlayerID.empty() && PlayerID != NoPlayerID; }
    /// Sets the player's id. Throws if he already has a different id. Doesn't save.
    void SetPlayerID(const std::string& playerID);
    void ScheduleNextProfileUpdate();
    /// Adds a purchase to `GivenPurchases`, and saves.
    void NoteGiven(const PendingPurchaseData& purchase);
    void SetMatchLogs(const std::string& matchLogsHistory) { LastMatchLogs = matchLogsHistory; }
    /// Returns for how many seconds the app was in the foreground, in total over all runs.
    std::int64_t GetForegroundTime();
    void FlagAccountForDeletion();
    void CancelAccountDeletion();

private:
    friend class OtherSave;
    void Fields(StoredFields& fields) override;
    void appPaused(bool paused);

    std::string _playerID = NoPlayerID;
    DateTime _foregroundSince = UtcNow();
    bool _listensToPauses = false;
};

/// Returns the model in the local store. Call it again after each wait, because the model may have been replaced.
Ref<LocalPlayerDataModel> ThisPhone();

}
