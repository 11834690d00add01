#include "logic/data/models/campaign_data_model.h"
#include "engine/core/language.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/globals.h"
#include "logic/core/local_notifications.h"
#include "logic/core/reminders.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/screens/models/screen_models.h"

namespace Logic {

/// The time at which the last match ended. Kept until the app ends. Not part of a data model, because a load can replace the data models.
struct LastCampaignMatch : EmptyScreenModel {
    std::optional<DateTime> End; // UTC; `nullopt`: no match has ended since the start of the app
};

static Ref<LastCampaignMatch> lastMatch() { return Globals::ScreenModels->GetDataModel<LastCampaignMatch>(); }

static DateTime startOf(const CampaignData& campaign) {
    return DateTimeUtility::FromDateTimeFormatMetaDataFormat(campaign.StartDate);
}

static DateTime endOf(const CampaignData& campaign) {
    return DateTimeUtility::FromDateTimeFormatMetaDataFormat(campaign.EndDate);
}

void CampaignDataModel::Fields(StoredFields& fields) {
    fields("HasShownInitialCampaignLaunch", HasShownInitialCampaignLaunch)("CurrentTotalRuns", CurrentTotalRuns)("LastMatchRuns", LastMatchRuns);
    fields("LevelRewardIDsReceived", LevelRewardIDsReceived);
    fields.Since(2)("CampaignId", ActiveCampaignID);
}

void CampaignDataModel::BeginRunningCampaign() {
    const auto active = GetCurrentActiveCampaign();
    if (!active || active->ID == ActiveCampaignID || OwesBag()) return;
    ActiveCampaignID = active->ID;
    HasShownInitialCampaignLaunch = false;
    CurrentTotalRuns = LastMatchRuns = 0;
    LevelRewardIDsReceived.clear();
}

static std::vector<Ref<CampaignLevelsData>> levelsOf(std::uint32_t campaignID) {
    std::vector<Ref<CampaignLevelsData>> levels;
    for (const auto& level : MetaData::Instance->AllCampaignLevels)
        if (level->CampaignId == campaignID) levels.push_back(level);
    return levels;
}

static Ref<CampaignData> find(std::uint32_t campaignID) {
    const auto& all = MetaData::Instance->AllCampaign;
    const auto found = std::ranges::find(all, campaignID, &CampaignData::ID);
    return found == all.end() ? nullptr : *found;
}

bool CampaignDataModel::OwesBag() const {
    const auto isDue = [this](const auto& level) { return !isReceived(*level) && std::cmp_greater_equal(CurrentTotalRuns, level->Target); };
    return find(ActiveCampaignID) && std::ranges::any_of(levelsOf(ActiveCampaignID), isDue);
}

Ref<CampaignData> CampaignDataModel::GetPlayersCampaign() const { return OwesBag() ? find(ActiveCampaignID) : GetCurrentActiveCampaign(); }

Ref<CampaignData> CampaignDataModel::GetCurrentActiveCampaign() {
    // If the phone's clock is wrong, the next campaign could begin too early and reset the runs. So the service's date must also be within the
    // campaign, with a tolerance of 1 day.
    const auto now = UtcNow(), atService = Saved<LimitedAttemptDataModel>()->ServiceNow();
    const auto day = TimeSpan::FromDays(1);
    for (const auto& campaign : MetaData::Instance->AllCampaign) {
        const auto start = startOf(*campaign), end = endOf(*campaign);
        const bool isRunning = start <= now && now <= end && start - day <= atService && atService <= end + day;
        if (isRunning && !levelsOf(campaign->ID).empty()) return campaign; // a campaign without milestones has no rewards
    }
    return {};
}

Ref<CampaignData> CampaignDataModel::GetCurrentOrNextAvailableCampaign() {
    if (auto active = GetCurrentActiveCampaign()) return active;
    Ref<CampaignData> next;
    for (const auto& campaign : MetaData::Instance->AllCampaign)
        if (startOf(*campaign) > UtcNow() && (!next || startOf(*campaign) < startOf(*next))) next = campaign;
    return next;
}

bool CampaignDataModel::IsCampaignLastDays() {
    const auto now = UtcNow();
    return std::ranges::any_of(MetaData::Instance->AllCampaign, [now](const auto& campaign) {
        const auto end = endOf(*campaign);
        return now <= end && now >= end - TimeSpan::FromDays(3);
    });
}

std::vector<Ref<CampaignLevelsData>> CampaignDataModel::GetCurrentCampaignLevelsData() const {
    const auto campaign = GetPlayersCampaign();
    return campaign && campaign->ID != 0 ? levelsOf(campaign->ID) : std::vector<Ref<CampaignLevelsData>>();
}

bool CampaignDataModel::isReceived(const CampaignLevelsData& level) const {
    return std::ranges::find(LevelRewardIDsReceived, level.CampaignIndex) != LevelRewardIDsReceived.end();
}

Ref<CampaignLevelsData> CampaignDataModel::GetNextCampaignLevelData() const {
    for (const auto& level : GetCurrentCampaignLevelsData())
        if (!isReceived(*level)) return level;
    return {};
}

Ref<CampaignLevelsData> CampaignDataModel::GetPreviousCampaignLevelData() const {
    Ref<CampaignLevelsData> last;
    for (const auto& level : GetCurrentCampaignLevelsData())
        if (isReceived(*level)) last = level;
    return last;
}

std::uint32_t CampaignDataModel::GetNextRunsMilestone() const {
    for (const auto& level : GetCurrentCampaignLevelsData())
        if (static_cast<std::int64_t>(level->Target) > CurrentTotalRuns) return static_cast<std::uint32_t>(level->Target);
    return 0;
}

bool CampaignDataModel::HasPlayerSeenCampaign() const {
    const auto active = GetCurrentActiveCampaign();
    return active && active->ID == ActiveCampaignID && HasShownInitialCampaignLaunch;
}

void CampaignDataModel::HandleData(const StatsTrackingData& match) {
    lastMatch()->End = UtcNow();
    addRuns(match);
    ScheduleReminders();
}

void CampaignDataModel::addRuns(const StatsTrackingData& match) {
    BeginRunningCampaign();
    if (!HasPlayerSeenCampaign()) return;
    if (match.HighestMatchScore > 0) {
        CurrentTotalRuns += match.HighestMatchScore;
        LastMatchRuns = match.HighestMatchScore;
    }
    const auto next = GetNextCampaignLevelData();
    const bool reached = next && CurrentTotalRuns >= static_cast<std::int64_t>(next->Target);
    AnalyticsUtility::LogCampaignRunsAdded(static_cast<int>(ActiveCampaignID), LastMatchRuns, CurrentTotalRuns,
                                           reached ? Engine::NameOf(next->RewardBoxType) : "");
}

static std::string replaced(std::string text, std::string_view placeholder, const std::string& value) {
    for (auto at = text.find(placeholder); at != std::string::npos; at = text.find(placeholder, at + value.size()))
        text.replace(at, placeholder.size(), value);
    return text;
}

void CampaignDataModel::ScheduleReminders() const {
    if (!Globals::LocalNotificationHandler) return;
    auto& phone = *Globals::LocalNotificationHandler;
    for (const auto reminder : {Reminder::CampaignTomorrow, Reminder::CampaignInThreeDays, Reminder::CampaignBagWon})
        if (const auto* row = RowOf(reminder)) phone.CancelNotification(static_cast<int>(row->ID));

    const auto campaign = GetPlayersCampaign();
    const auto next = GetNextCampaignLevelData();
    // Until the current campaign has begun for this player, his runs don't count for it.
    if (!next || campaign->ID != ActiveCampaignID || !HasShownInitialCampaignLaunch) return;

    const std::string name = Engine::Language::Get(campaign->Name);
    const auto left = static_cast<std::int64_t>(next->Target) - CurrentTotalRuns;
    const auto fill = [&](const std::string& text) { return replaced(replaced(text, "{name}", name), "{runs}", std::to_string(left)); };
    const auto schedule = [&](const LocalNotificationData& row, TimeSpan delay) {
        phone.SetNotification(static_cast<int>(row.ID), delay, fill(row.Title()), fill(row.Description()), {});
    };
    if (left <= 0) {
        if (const auto* row = RowToSchedule(Reminder::CampaignBagWon)) schedule(*row, TimeSpan::FromMinutes(row->Delay));
        return;
    }
    const auto played = lastMatch()->End;
    if (!played) return;
    for (const auto reminder : {Reminder::CampaignTomorrow, Reminder::CampaignInThreeDays}) {
        const auto* row = RowToSchedule(reminder);
        if (!row) continue;
        const auto time = *played + TimeSpan::FromMinutes(row->Delay);
        if (UtcNow() < time && time < endOf(*campaign)) schedule(*row, time - UtcNow());
    }
}
}
