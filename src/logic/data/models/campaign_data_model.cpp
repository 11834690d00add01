#include "logic/data/models/campaign_data_model.h"
#include "engine/core/language.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/globals.h"
#include "logic/core/local_notifications.h"
#include "logic/core/reminders.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/stats_data_model.h"

namespace Logic {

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
    // A phone's clock that was ahead for a single start would begin the next campaign, and this one's runs would be gone: the service's day
    // counts too, give or take one.
    const auto now = UtcNow(), atService = Saved<LimitedAttemptDataModel>()->ServiceNow();
    const auto day = TimeSpan::FromDays(1);
    for (const auto& campaign : MetaData::Instance->AllCampaign) {
        const auto start = startOf(*campaign), end = endOf(*campaign);
        const bool isRunning = start <= now && now <= end && start - day <= atService && atService <= end + day;
        if (isRunning && !levelsOf(campaign->ID).empty()) return campaign; // without levels there is nothing to play for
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

void CampaignDataModel::HandleData(const StatsTrackingData& match) {
    BeginRunningCampaign();
    const auto campaign = GetCurrentActiveCampaign();
    if (!campaign || campaign->ID != ActiveCampaignID || !HasShownInitialCampaignLaunch) return;
    if (match.HighestMatchScore > 0) {
        CurrentTotalRuns += match.HighestMatchScore;
        LastMatchRuns = match.HighestMatchScore;
    }
    const auto next = GetNextCampaignLevelData();
    const bool reached = next && CurrentTotalRuns >= static_cast<std::int64_t>(next->Target);
    AnalyticsUtility::LogCampaignRunsAdded(static_cast<int>(campaign->ID), LastMatchRuns, CurrentTotalRuns,
                                           reached ? Engine::NameOf(next->RewardBoxType) : "");
    scheduleReminders();
}

static std::string replaced(std::string text, std::string_view placeholder, const std::string& value) {
    for (auto at = text.find(placeholder); at != std::string::npos; at = text.find(placeholder, at + value.size()))
        text.replace(at, placeholder.size(), value);
    return text;
}

void CampaignDataModel::scheduleReminders() const {
    const auto campaign = GetCurrentActiveCampaign();
    const auto next = GetNextCampaignLevelData();
    if (!campaign || !next || !HasShownInitialCampaignLaunch || !Globals::LocalNotificationHandler) return;

    auto& phone = *Globals::LocalNotificationHandler;
    const std::string name = Engine::Language::Get(campaign->Name);
    const auto left = static_cast<std::int64_t>(next->Target) - CurrentTotalRuns;
    if (left <= 0) {
        if (const auto* ready = RowOf(Reminder::CampaignBagWon))
            phone.SetNotification(static_cast<int>(ready->ID), TimeSpan::FromMinutes(ready->Delay), replaced(ready->Title(), "{name}", name),
                                  replaced(ready->Description(), "{name}", name), {});
        return;
    }
    for (const auto reminder : {Reminder::CampaignTomorrow, Reminder::CampaignInThreeDays}) {
        const auto* row = RowOf(reminder);
        if (!row) continue;
        const auto delay = TimeSpan::FromMinutes(row->Delay);
        if (endOf(*campaign) > UtcNow() + delay)
            phone.SetNotification(static_cast<int>(row->ID), delay, replaced(row->Title(), "{runs}", std::to_string(left)),
                                  replaced(row->Description(), "{name}", name), {});
        else
            phone.CancelNotification(static_cast<int>(row->ID));
    }
}

}
