#pragma once
#include "engine/core/event.h"
#include "logic/data/pending_purchase_data.h"

namespace Logic {

class OtherSave;

/// What somebody has paid for on this device, and got.
struct GivenPurchase : PendingPurchaseData {
    static constexpr std::string GivenPurchase::*Key = &GivenPurchase::TransactionID;
    std::string PlayerID;

    void Fields(StoredFields& fields) {
        fields("PlayerID", PlayerID);
        PendingPurchaseData::Fields(fields);
    }
};

/// What belongs to this install and not to the player's account. Never sent to the web service.
class LocalPlayerDataModel : public StoredModel, public Engine::Listener {
public:
    static constexpr const char* NoPlayerID = "XXXX-XXXX-XXXX-XXXX";

    static inline Engine::Event<const std::string&> PlayerIDSet;

    /// Given by the web service. It says whose save the remote store holds, so another one comes only with that player's save, by `OtherSave::Take`.
    const std::string& PlayerID = _playerID;
    DateTime NextProfileUpdateTime;
    bool HasSeenLeagueReveal = false;
    std::int64_t AppForegroundSeconds = 0;
    /// On the ladder, when he last saw it; and on which day that week ends, since in another one it says nothing about a climb.
    int PreviousPlace = 1;
    DateTime PreviousPlaceWeek;
    std::vector<std::string> CompletedOnboardingStates;
    std::string LastMatchLogs;
    /// There is a save at the web service, or a backup file on the way there.
    bool RemoteDataSuccessfullySaved = false;
    DateTime AccountDeleteDate;
    /// He wanted the account deleted, and the service hasn't heard of it in time.
    bool AsksAgainAboutDeletion = false;
    /// This game has moved here from the other edition, and its player hasn't been thanked yet.
    bool HasMigrationReward = false;
    /// By transaction, the newest last. The other game, if he goes on with that one, may lack such a purchase: `WendrockPurchaseHandler` gives it
    /// again.
    Engine::OrderedMap<std::string, Ref<GivenPurchase>> GivenPurchases;
    /// The other edition's service hasn't heard of it yet.
    bool HasToTellOfMove = false;
    // Only read from older saves; the player model takes them from here.
    bool UseSocialLoginAvatar = true;
    std::uint32_t LevelUnlockRevealID = 0;

    LocalPlayerDataModel() = default;
    LocalPlayerDataModel(const LocalPlayerDataModel&) = delete;
    int Version() const override { return 7; }
    void Deserialise(IDeserialiser& deserialiser) override;

    bool HasPlayerID() const { return !PlayerID.empty() && PlayerID != NoPlayerID; }
    /// The first id of the game that is here; throws when it has one. Doesn't save.
    void SetPlayerID(const std::string& playerID);
    void ScheduleNextProfileUpdate();
    /// Saves.
    void NoteGiven(const PendingPurchaseData& purchase);
    void SetMatchLogs(const std::string& matchLogsHistory) { LastMatchLogs = matchLogsHistory; }
    /// In seconds, over all runs.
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
