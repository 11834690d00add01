/*
 * Decides which campaign counts for the player and adds up his runs in it. Dates and milestones
 * come from the tables in `MetaData`, the progress from the saved fields. After a match,
 * `HandleData` switches to a new campaign if one is due, adds the runs and logs them.
 * `GetPlayersCampaign()` may already return a new campaign while the counters still belong to the
 * old one, so `BeginRunningCampaign` must run before the progress is used.
 */
#include "logic/data/models/campaign_data_model.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/notifications/campaign_reminders.h"

namespace Logic {

static DateTime startOf(const CampaignData& campaign) {
    return DateTimeUtility::FromDateTimeFormatMetaDataFormat(campaign.StartDate);
}

DateTime CampaignDataModel::EndOf(const CampaignData& campaign) {
    return DateTimeUtility::FromDateTimeFormatMetaDataFormat(campaign.EndDate);
}

void CampaignDataModel::Fields(StoredFields& fields) {
    fields("HasShownInitialCampaignLaunch", HasShownInitialCampaignLaunch)("CurrentTotalRuns", CurrentTotalRuns)("LastMatchRuns", LastMatchRuns);
    fields("LevelRewardIDsReceived", LevelRewardIDsReceived);
    fields.Since(2)("CampaignId", ActiveCampaignID);
}

void CampaignDataModel::BeginRunningCampaign() {
    const auto active = GetCurrentActiveCampaign();
    // `OwesBag()` must be checked before the reset, because clearing the runs and the list would
    // lose a box that the player has won but not received.
    if (!active || active->ID == ActiveCampaignID || OwesBag()) return;
    ActiveCampaignID = active->ID;
    // From here on, `addRuns` ignores matches until the new campaign has been announced.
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
    const auto* campaign = MetaData::Instance->Campaign.Find(campaignID);
    return campaign ? *campaign : nullptr;
}

// Example: with 120 runs, targets of 50, 100 and 200, and only the first box received, the
// milestone at 100 is due. A campaign that isn't in the table owes nothing.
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
    // A campaign that has begun for the player continues if he sets the phone's clock back. Otherwise, the last campaign would begin again, and he
    // would lose his runs.
    const auto saved = Saved<CampaignDataModel>();
    const auto own = saved->HasShownInitialCampaignLaunch ? find(saved->ActiveCampaignID) : nullptr;
    const auto isRunning = [&](const Ref<CampaignData>& campaign) {
        const auto start = startOf(*campaign), end = EndOf(*campaign);
        // Only `own` may start later than the phone's time; the other limits apply to it too.
        // Example for a campaign from day 10 to day 20: a service time of day 9.5 is accepted, but
        // 8.5 isn't, even if the phone shows day 12.
        const bool isOpen = (start <= now || campaign == own) && now <= end && start - day <= atService && atService <= end + day;
        return isOpen && !levelsOf(campaign->ID).empty(); // a campaign without milestones has no rewards
    };
    // `own` is tested before the table is searched, so an earlier row with overlapping dates can't
    // replace the campaign in which the player already collects runs.
    if (own && isRunning(own)) return own;
    const auto& all = MetaData::Instance->AllCampaign;
    const auto running = std::ranges::find_if(all, isRunning);
    return running == all.end() ? nullptr : *running;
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
    // Uses only the phone's clock and looks at all rows, whether or not the campaign is active for
    // the player. An end on day 20 gives true from day 17 on.
    return std::ranges::any_of(MetaData::Instance->AllCampaign, [now](const auto& campaign) {
        const auto end = EndOf(*campaign);
        return now <= end && now >= end - TimeSpan::FromDays(3);
    });
}

std::vector<Ref<CampaignLevelsData>> CampaignDataModel::GetCurrentCampaignLevelsData() const {
    const auto campaign = GetPlayersCampaign();
    // It is agreed that a campaign with the id 0 has no milestones.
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

// Compares runs, whereas `GetNextCampaignLevelData` looks at boxes. With 120 runs, targets of 50,
// 100 and 200, and only the first box received, this returns 200, but the other function returns
// the milestone at 100. The rows must be sorted by rising target, because the first match is
// taken.
std::uint32_t CampaignDataModel::GetNextRunsMilestone() const {
    for (const auto& level : GetCurrentCampaignLevelsData())
        if (std::cmp_less(CurrentTotalRuns, level->Target)) return level->Target;
    return 0;
}

bool CampaignDataModel::HasPlayerSeenCampaign() const {
    const auto active = GetCurrentActiveCampaign();
    return active && active->ID == ActiveCampaignID && HasShownInitialCampaignLaunch;
}

void CampaignDataModel::HandleData(const StatsTrackingData& match) {
    addRuns(match);
    CampaignReminders::MatchEnded();
}

void CampaignDataModel::addRuns(const StatsTrackingData& match) {
    BeginRunningCampaign();
    if (!HasPlayerSeenCampaign()) return;
    if (match.HighestMatchScore > 0) { // a match without runs keeps `LastMatchRuns`, because the menu may not have shown it yet
        CurrentTotalRuns += match.HighestMatchScore;
        LastMatchRuns = match.HighestMatchScore;
    }
    // Read after the runs were added, so 45 runs plus 10 reach a target of 50 in this match. Until
    // that box is received, later events name it again.
    const auto next = GetNextCampaignLevelData();
    const bool reached = next && std::cmp_greater_equal(CurrentTotalRuns, next->Target);
    // It is agreed that after a match without runs, the event contains `LastMatchRuns` of an earlier match.
    AnalyticsUtility::LogCampaignRunsAdded(static_cast<int>(ActiveCampaignID), LastMatchRuns, CurrentTotalRuns,
                                           reached ? Engine::NameOf(next->RewardBoxType) : "");
}

}
