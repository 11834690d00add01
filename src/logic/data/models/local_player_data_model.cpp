#include "logic/data/models/local_player_data_model.h"
#include "logic/core/globals.h"
#include "logic/core/on_app_pause_utility.h"
#include "logic/data/base_local_save_data.h"
#include "tech/general/log.h"

namespace Logic {

void LocalPlayerDataModel::Serialise(ISerialiser& serialiser) {
    BaseDataModel::Serialise(serialiser);
    serialiser.WriteString(PlayerID, "PlayerID");
    serialiser.WriteDateTime(NextProfileUpdateTime, "NextProfileUpdateTime");
    serialiser.WriteBool(HasSeenLeagueReveal, "HasSeenLeagueReveal");
    serialiser.WriteLong(AppForegroundSeconds, "AppForegroundSeconds");
    serialiser.WriteInt(PreviousPlace, "PreviousPlace");
    serialiser.WriteStringArray(CompletedOnboardingStates, "CompletedOnboardingStates");
    serialiser.WriteString(LastMatchLogs, "LastMatchLogs");
    serialiser.WriteBool(RemoteDataSuccessfullySaved, "RemoteDataSuccessfullySaved");
    serialiser.WriteString(DateTimeUtility::FormatToPHPString(AccountDeleteDate), "AccountDeleteDate");
}

void LocalPlayerDataModel::Deserialise(IDeserialiser& deserialiser) {
    BaseDataModel::Deserialise(deserialiser);
    SetPlayerID(ReadText(deserialiser, "PlayerID"));
    NextProfileUpdateTime = deserialiser.ReadDateTime("NextProfileUpdateTime");
    HasSeenLeagueReveal = deserialiser.ReadBool("HasSeenLeagueReveal");
    AppForegroundSeconds = deserialiser.Readlong("AppForegroundSeconds");
    PreviousPlace = deserialiser.ReadInt("PreviousPlace");
    CompletedOnboardingStates = deserialiser.ReadStringArray("CompletedOnboardingStates");
    LastMatchLogs = ReadText(deserialiser, "LastMatchLogs");
    if (DeserialisedVersion <= 2) UseSocialLoginAvatar = deserialiser.ReadBool("UseSocialLoginAvatar");
    RemoteDataSuccessfullySaved = deserialiser.ReadBool("RemoteDataSuccessfullySaved");
    AccountDeleteDate = ReadDate(deserialiser, "AccountDeleteDate");
    if (DeserialisedVersion == 2) LevelUnlockRevealID = deserialiser.ReadUInt("LevelUnlockRevealID");
    if (!std::exchange(_listensToPauses, true)) On(Globals::OnAppPausedUtility->OnAppPaused, &LocalPlayerDataModel::appPaused);
}

void LocalPlayerDataModel::appPaused(bool paused) {
    if (!paused) {
        _foregroundSince = UtcNow();
        return;
    }
    GetForegroundTime();
    Globals::LocalPlayerData->SaveAsync();
}

std::int64_t LocalPlayerDataModel::GetForegroundTime() {
    const auto now = UtcNow();
    AppForegroundSeconds += (now - std::exchange(_foregroundSince, now)).Ticks / TimeSpan::PerSecond;
    return AppForegroundSeconds;
}

void LocalPlayerDataModel::SetPlayerID(const std::string& playerID) {
    Tech::Log::Info("LocalPlayerDataModel.SetPlayerID => ");
    PlayerID = playerID;
    PlayerIDSet.Raise(PlayerID);
}

void LocalPlayerDataModel::ScheduleNextProfileUpdate() {
    NextProfileUpdateTime = ComingMidnight(UtcNow());
    Globals::LocalPlayerData->SaveAsync();
}

void LocalPlayerDataModel::FlagAccountForDeletion() {
    AccountDeleteDate = UtcNow() + TimeSpan::FromDays(7);
    Globals::LocalPlayerData->SaveAsync();
}

void LocalPlayerDataModel::CancelAccountDeletion() {
    AccountDeleteDate = DateTime::Min();
    Globals::LocalPlayerData->SaveAsync();
}

}
