#pragma once
#include "logic/data/stored_model.h"

namespace Logic {

struct CampaignData;
struct CampaignLevelsData;
struct StatsTrackingData;

/// The player's progress in the running campaign: runs scored add up, and each milestone gives a box.
class CampaignDataModel : public StoredModel {
public:
    std::uint32_t ActiveCampaignID = 1;
    /// Runs count only after the campaign was announced to the player.
    bool HasShownInitialCampaignLaunch = false;
    int CurrentTotalRuns = 0;
    int LastMatchRuns = 0;
    /// `CampaignIndex` of each milestone whose box was given.
    std::vector<std::uint32_t> LevelRewardIDsReceived;

    int Version() const override { return 2; }
    std::string DataModelName() const override { return "campaign"; }

    // Each gives none when there is none.
    static Ref<CampaignData> GetCurrentActiveCampaign();
    static Ref<CampaignData> GetCurrentOrNextAvailableCampaign();
    Ref<CampaignLevelsData> GetNextCampaignLevelData() const;
    Ref<CampaignLevelsData> GetPreviousCampaignLevelData() const;

    static bool IsCampaignActive() { return GetCurrentActiveCampaign() != nullptr; }
    static bool IsCampaignLastDays();
    static bool CanCampaignRewardsStillBeCollected() { return false; }
    /// Whose runs these are: the running one's, or an ended one's that still owes bags. None: nothing is on.
    Ref<CampaignData> GetPlayersCampaign() const;
    /// A milestone was reached whose box wasn't given. Until it is, no other campaign begins.
    bool OwesBag() const;
    /// At 0, when another one runs than the last time. Not as soon as a save is read: the service's day is known when all of it is there.
    void BeginRunningCampaign();
    /// Of `GetPlayersCampaign`, in table order.
    std::vector<Ref<CampaignLevelsData>> GetCurrentCampaignLevelsData() const;
    /// 0: no milestone is left.
    std::uint32_t GetNextRunsMilestone() const;
    bool HasPlayerSeenCampaign() const { return HasShownInitialCampaignLaunch && IsCampaignActive(); }
    int GetCurrentRunsEarned() const { return CurrentTotalRuns; }
    int GetLastMatchRuns() const { return LastMatchRuns; }
    void ResetLastMatchRuns() { LastMatchRuns = 0; }
    /// Doesn't save.
    void UnlockNextCampaignReward(std::uint32_t campaignIndex) { LevelRewardIDsReceived.push_back(campaignIndex); }
    /// Counts a finished match. Doesn't save.
    void HandleData(const StatsTrackingData& match);
    /// Replaces the campaign's notifications with those that are true now. Call it when the runs or the bags have changed, and when the player leaves
    /// the app.
    void ScheduleReminders() const;

private:
    void Fields(StoredFields& fields) override;
    bool isReceived(const CampaignLevelsData& level) const;
    void addRuns(const StatsTrackingData& match);
};

}
