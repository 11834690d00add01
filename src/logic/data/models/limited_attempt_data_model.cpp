#include "logic/data/models/limited_attempt_data_model.h"
#include "engine/core/clock.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/meta/meta_data.h"
#include "tech/general/log.h"

namespace Logic {

void LimitedAttemptDataModel::Fields(StoredFields& fields) {
    fields("LimitedAttemptID", LimitedAttemptID)("AttemptsRemaining", AttemptsRemaining)("HighestScore", HighestScore);
    fields("FirstAttempt", FirstAttemptScore)("AllScores", AllScores)("TotalAttempts", TotalAttempts)("PurchaseMade", PurchaseMade);
    fields("ServerDate", ServerDateString)("RewardIDReadyToCollect", RewardIDReadyToCollect);
}

void LimitedAttemptDataModel::Serialise(ISerialiser& serialiser) {
    GetCurrentActiveLimitedAttemptData();
    StoredModel::Serialise(serialiser);
}

void LimitedAttemptDataModel::Deserialise(IDeserialiser& deserialiser) {
    StoredModel::Deserialise(deserialiser);
    _phoneTimeAtLoad = UtcNow();
    _uptimeAtLoad = Engine::Clock::Uptime();
    GetCurrentActiveLimitedAttemptData();
}

DateTime LimitedAttemptDataModel::ServiceNow() const {
    const auto day = DateTimeUtility::FromDateTimeFormatMetaDataFormat(ServerDateString);
    if (day == DateTime::Min()) return UtcNow(); // the service's date is invalid, so the phone's time is used
    const auto then = _phoneTimeAtLoad.Date() == day ? _phoneTimeAtLoad : day;
    return then + TimeSpan::FromSeconds(Engine::Clock::Uptime() - _uptimeAtLoad); // not by the phone's clock, which the player can change
}

void LimitedAttemptDataModel::FollowServerDate(const LimitedAttemptDataModel& newest) {
    ServerDateString = newest.ServerDateString;
    _phoneTimeAtLoad = newest._phoneTimeAtLoad;
    _uptimeAtLoad = newest._uptimeAtLoad;
}

DateTime LimitedAttemptDataModel::lastDayOf(const LimitedAttemptData& event) const {
    return (PurchaseMade && AttemptsRemaining != 0 ? event.HardEndDate : event.SoftEndDate).Date();
}

/// False for an event at a stadium that only newer versions of the game have.
static bool canBePlayed(const LimitedAttemptData& event) {
    const auto* stadium = MetaData::Instance->StadiumData.Find(event.StadiumID);
    return stadium && (*stadium)->StadiumActive;
}

bool LimitedAttemptDataModel::isRunning(const LimitedAttemptData& event) const {
    if (!canBePlayed(event)) return false;
    const auto today = UtcNow().Date(), lastDay = lastDayOf(event);
    const auto serverDay = DateTimeUtility::FromDateTimeFormatMetaDataFormat(ServerDateString);
    // It is agreed that the service's date is compared with `PreviewDate`, but the phone's date with `StartDate`.
    const bool hasBegun = event.PreviewDate.Date() <= serverDay && event.StartDate.Date() <= today;
    return hasBegun && serverDay <= lastDay && today <= lastDay;
}

Ref<LimitedAttemptData> LimitedAttemptDataModel::GetCurrentActiveLimitedAttemptData() {
    for (const auto& event : MetaData::Instance->AllLimitedAttemptData) {
        if (!isRunning(*event)) continue;
        if (LimitedAttemptID != event->ID) {
            if (RewardIDReadyToCollect != 0 && ownEvent()) return {}; // the player must first collect the prize of the last event
            beginEvent(*event);
        }
        if (_isCardTallyOld) resetCardTally();
        return event;
    }
    return {};
}

Ref<LimitedAttemptData> LimitedAttemptDataModel::ownEvent() const {
    const auto* event = MetaData::Instance->LimitedAttemptData.Find(LimitedAttemptID);
    return event ? *event : nullptr;
}

void LimitedAttemptDataModel::beginEvent(const LimitedAttemptData& event) {
    LimitedAttemptID = event.ID;
    AttemptsRemaining = event.DefaultAttempts;
    HighestScore = FirstAttemptScore = 0;
    TotalAttempts = RewardIDReadyToCollect = 0;
    AllScores.clear();
    PurchaseMade = false;
    _isCardTallyOld = true;
}

/// Resets the shop's count of bought event cards. Does nothing while a save is being read, because its shop isn't available yet. Tests of the tables
/// have no save at all.
void LimitedAttemptDataModel::resetCardTally() {
    if (!Globals::RemotePlayerData || Saved<LimitedAttemptDataModel>().get() != this) return;
    _isCardTallyOld = false;
    Saved<ShopDataModel>()->CardPurchaseTallys.at(ShopDataModel::LimitedAttemptTally) = 0;
}

Ref<LimitedAttemptData> LimitedAttemptDataModel::GetPreviewLimitedAttemptData() {
    const auto today = UtcNow().Date();
    for (const auto& event : MetaData::Instance->AllLimitedAttemptData)
        if (event->PreviewDate.Date() <= today && event->StartDate.Date() > today && canBePlayed(*event)) return event;
    return {};
}

Ref<LimitedAttemptData> LimitedAttemptDataModel::GetLastActiveLimitedAttemptData() const {
    if (LimitedAttemptID != 0) return ownEvent();
    const auto today = UtcNow().Date();
    // It is agreed that an event also counts as ended on its hard end date, but not on its soft end date.
    for (const auto& event : MetaData::Instance->AllLimitedAttemptData)
        if (PurchaseMade ? event->HardEndDate.Date() <= today : event->SoftEndDate.Date() < today) return event;
    return {};
}

TimeSpan LimitedAttemptDataModel::GetEventFinishTime() {
    const auto event = GetCurrentActiveLimitedAttemptData();
    return event ? lastDayOf(*event) + TimeSpan::FromDays(1) - UtcNow() : TimeSpan{};
}

void LimitedAttemptDataModel::MakeAttempt() {
    // Each over uses up one attempt. If an event has several overs, the attempts can run out before the last over.
    if (AttemptsRemaining > 0) --AttemptsRemaining;
    ++TotalAttempts;
    Globals::RemotePlayerData->SaveAsync();
}

void LimitedAttemptDataModel::UpdateHighestScore(int score) {
    if (TotalAttempts == 1) FirstAttemptScore = score;
    HighestScore = std::max(HighestScore, score);
    AllScores.push_back(score);
}

void LimitedAttemptDataModel::AddAttemptsFromPurchase(std::uint32_t extraAttempts) {
    Tech::Log::Error("Add attempts: " + std::to_string(extraAttempts));
    PurchaseMade = true;
    AttemptsRemaining += extraAttempts;
}

bool LimitedAttemptDataModel::CanSellCardInShop() {
    const auto event = GetCurrentActiveLimitedAttemptData();
    if (!event) return false;
    const auto unlocked = StadiumsDataModel::PlayerLevel();
    return unlocked >= MetaData::Instance->CardCharacterData.At(event->BowlerID)->CardUnlockLevel;
}

}
