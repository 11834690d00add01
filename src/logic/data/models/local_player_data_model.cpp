/*
 * Keeps the data that belongs to this phone: the player's id, the time spent in the app, purchases
 * already given and a planned account deletion. Loading announces the id through `PlayerIDSet` and
 * starts listening to pauses, and each pause saves the time. `SetPlayerID` and `GetForegroundTime`
 * change the model without saving.
 */
#include "logic/data/models/local_player_data_model.h"
#include "logic/core/globals.h"
#include "logic/core/on_app_pause_utility.h"
#include "logic/data/base_local_save_data.h"
#include "logic/data/models/player_data_model.h"
#include "tech/general/log.h"

namespace Logic {

Ref<LocalPlayerDataModel> ThisPhone() { return SavedHere<LocalPlayerDataModel>(); }

void LocalPlayerDataModel::Fields(StoredFields& fields) {
    // Reading writes straight to `_playerID`, without the check and event of `SetPlayerID`;
    // `Deserialise` raises the event afterwards.
    fields("PlayerID", _playerID).InMonthsFirst("NextProfileUpdateTime", NextProfileUpdateTime)("HasSeenLeagueReveal", HasSeenLeagueReveal);
    fields("AppForegroundSeconds", AppForegroundSeconds)("PreviousPlace", PreviousPlace)("CompletedOnboardingStates", CompletedOnboardingStates);
    fields("LastMatchLogs", LastMatchLogs).Since(1, 2)("UseSocialLoginAvatar", UseSocialLoginAvatar);
    fields.Since(1)("RemoteDataSuccessfullySaved", RemoteDataSuccessfullySaved)("AccountDeleteDate", AccountDeleteDate);
    fields.Since(2, 2)("LevelUnlockRevealID", LevelUnlockRevealID);
    fields.Since(4)("HasMigrationReward", HasMigrationReward);
    fields.Since(5)("GivenPurchases", GivenPurchases, GivenPurchase::Key);
    fields.Since(6)("HasToTellOfMove", HasToTellOfMove)("AsksAgainAboutDeletion", AsksAgainAboutDeletion);
    fields.Since(7)("PreviousPlaceWeek", PreviousPlaceWeek);
    fields.Since(8)("HasSearchedForSave", HasSearchedForSave);
}

void LocalPlayerDataModel::Deserialise(IDeserialiser& deserialiser) {
    StoredModel::Deserialise(deserialiser);
    SetPlayerID(PlayerID); // raises `PlayerIDSet`
    // The flag prevents a second subscription if the model is read again; otherwise each pause
    // would be handled twice.
    if (!std::exchange(_listensToPauses, true)) On(Globals::OnAppPausedUtility->OnAppPaused, &LocalPlayerDataModel::appPaused);
}

void LocalPlayerDataModel::appPaused(bool paused) {
    if (!paused) {
        // Starts a new period, so that time in the background isn't counted.
        _foregroundSince = UtcNow();
        return;
    }
    // Called for its side effect: it adds the period that ends now to the total before the save.
    GetForegroundTime();
    Globals::LocalPlayerData->SaveAsync();
}

std::int64_t LocalPlayerDataModel::GetForegroundTime() {
    const auto now = UtcNow();
    // Moves the start to now while adding, so that no period counts twice. Only whole seconds are
    // added: 90.7 seconds give 90.
    AppForegroundSeconds += (now - std::exchange(_foregroundSince, now)).Ticks / TimeSpan::PerSecond;
    return AppForegroundSeconds;
}

void LocalPlayerDataModel::SetPlayerID(const std::string& playerID) {
    Tech::Log::Info("LocalPlayerDataModel.SetPlayerID => ");
    // Setting the same id again is allowed, and `Deserialise` relies on it.
    if (HasPlayerID() && playerID != PlayerID) throw std::logic_error("This save already has another player id");
    // Must run before `_playerID` changes, because it finds these purchases by the old, still
    // empty id.
    if (!HasPlayerID())
        for (const auto& [transaction, given] : GivenPurchases)
            if (given->PlayerID == PlayerID) given->PlayerID = playerID; // bought before the player had an id
    _playerID = playerID;
    PlayerIDSet.Raise(PlayerID);
}

void LocalPlayerDataModel::ScheduleNextProfileUpdate() {
    NextProfileUpdateTime = ComingMidnight(UtcNow());
    Globals::LocalPlayerData->SaveAsync();
}

void LocalPlayerDataModel::NoteGiven(const PendingPurchaseData& purchase) {
    constexpr std::size_t kept = 10;
    // The transaction id is the key, so a purchase without one can't be noted.
    if (purchase.TransactionID.empty()) return;
    GivenPurchases.Set(purchase.TransactionID, std::make_shared<GivenPurchase>(GivenPurchase{purchase, PlayerID}));
    // One call adds at most one entry, so removing one is enough: the eleventh pushes out the
    // first in the map's order.
    if (GivenPurchases.size() > kept) GivenPurchases.Remove(GivenPurchases.begin()->first);
    Globals::LocalPlayerData->SaveAsync();
}

void LocalPlayerDataModel::FlagAccountForDeletion() {
    AccountDeleteDate = PlayerDataModel::NextDeletionDate();
    AsksAgainAboutDeletion = false;
    Globals::LocalPlayerData->SaveAsync();
}

void LocalPlayerDataModel::CancelAccountDeletion() {
    // `DateTime::Min()` stands for no planned deletion.
    AccountDeleteDate = DateTime::Min();
    AsksAgainAboutDeletion = false;
    Globals::LocalPlayerData->SaveAsync();
}

}
