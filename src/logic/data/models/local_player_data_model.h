#pragma once
#include "engine/core/event.h"
#include "logic/data/pending_purchase_data.h"

namespace Logic {

class OtherSave;

/// A paid purchase whose reward was given on this device.
struct GivenPurchase : PendingPurchaseData {
    static constexpr std::string GivenPurchase::*Key = &GivenPurchase::TransactionID;
    std::string PlayerID;

    void Fields(StoredFields& fields) {
        fields("PlayerID", PlayerID);
        PendingPurchaseData::Fields(fields);
    }
};

/// Data of this installation, not of the player's account. Never sent to the web service.
class LocalPlayerDataModel : public StoredModel, public Engine::Listener {
public:
    static constexpr const char* NoPlayerID = "XXXX-XXXX-XXXX-XXXX";

    static inline Engine::Event<const std::string&> PlayerIDSet;

    /// Assigned by the web service. The remote store has this player's save, so only `OtherSave::Take` can change the id, together with the save.
    const std::string& PlayerID = _playerID;
    DateTime NextProfileUpdateTime;
    bool HasSeenLeagueReveal = false;
    std::int64_t AppForegroundSeconds = 0;
    /// The player's place in the league when he last saw it, and the end date of that week. In another week, the place can't be compared.
    int PreviousPlace = 1;
    DateTime PreviousPlaceWeek;
    std::vector<std::string> CompletedOnboardingStates;
    std::string LastMatchLogs;
    /// True: the player has a save at the web service or in the backup file.
    bool RemoteDataSuccessfullySaved = false;
    DateTime AccountDeleteDate;
    /// True: a request to delete the account didn't reach the service in time, so the player must be asked again.
    bool AsksAgainAboutDeletion = false;
    /// True: the player has moved here from the other edition and hasn't received the reward for it yet.
    bool HasMigrationReward = false;
    /// By transaction id, newest last. If the player switches to a save that lacks one of them, `WendrockPurchaseHandler` gives the reward again.
    Engine::OrderedMap<std::string, Ref<GivenPurchase>> GivenPurchases;
    /// True: the other edition's service hasn't confirmed yet that it knows of the move.
    bool HasToTellOfMove = false;
    // Only read from older saves. `PlayerDataModel` takes the values from here.
    bool UseSocialLoginAvatar = true;
    std::uint32_t LevelUnlockRevealID = 0;

    LocalPlayerDataModel() = default;
    LocalPlayerDataModel(const LocalPlayerDataModel&) = delete;
    int Version() const override { return 7; }
    void Deserialise(IDeserialiser& deserialiser) override;

    bool HasPlayerID() const { return !PlayerID.empty() && PlayerID != NoPlayerID; }
    /// Sets the first id of this save. Throws if it already has another one. Doesn't save.
    void SetPlayerID(const std::string& playerID);
    void ScheduleNextProfileUpdate();
    /// Adds a purchase to `GivenPurchases`, which keeps the last ten. Saves.
    void NoteGiven(const PendingPurchaseData& purchase);
    void SetMatchLogs(const std::string& matchLogsHistory) { LastMatchLogs = matchLogsHistory; }
    /// Seconds that the app was in the foreground, over all runs.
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

}
