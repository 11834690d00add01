#pragma once
#include "logic/data/stored_model.h"

namespace Logic {

struct CampaignData;
struct CampaignLevelsData;
struct StatsTrackingData;

/// The player's progress in a campaign. The runs of his matches are added up. For each milestone that he reaches, he gets a box (a kit bag).
class CampaignDataModel : public StoredModel {
public:
    std::uint32_t ActiveCampaignID = 1;
    /// False: the campaign hasn't been announced to the player yet, so his runs don't count.
    bool HasShownInitialCampaignLaunch = false;
    int CurrentTotalRuns = 0;
    int LastMatchRuns = 0;
    /// `CampaignIndex` of each milestone whose box the player has received.
    std::vector<std::uint32_t> LevelRewardIDsReceived;

    int Version() const override { return 2; }
    std::string DataModelName() const override { return "campaign"; }

    // The following four functions return null if there is no such campaign or milestone.
    static Ref<CampaignData> GetCurrentActiveCampaign();
    static Ref<CampaignData> GetCurrentOrNextAvailableCampaign();
    Ref<CampaignLevelsData> GetNextCampaignLevelData() const;
    Ref<CampaignLevelsData> GetPreviousCampaignLevelData() const;

    static bool IsCampaignActive() { return GetCurrentActiveCampaign() != nullptr; }
    static bool IsCampaignLastDays();
    static bool CanCampaignRewardsStillBeCollected() { return false; }
    /// Returns the campaign with `ActiveCampaignID` until the player has received all boxes that he has won in it, even if the campaign has ended.
    /// Otherwise, returns the current campaign; null if there is none.
    Ref<CampaignData> GetPlayersCampaign() const;
    /// True if the player hasn't received the box of a milestone that he has reached. As long as this is true, no other campaign begins for him.
    bool OwesBag() const;
    /// Resets the progress if a new campaign has begun and `OwesBag()` is false. Don't call it while a save is being read, because the service's date
    /// may still be missing.
    void BeginRunningCampaign();
    /// The milestones of `GetPlayersCampaign()`, in table order.
    std::vector<Ref<CampaignLevelsData>> GetCurrentCampaignLevelsData() const;
    /// Returns the total number of runs needed for the next milestone; 0 if the player has reached all milestones or there is no campaign.
    std::uint32_t GetNextRunsMilestone() const;
    /// True if the player's runs count for the current campaign: it was announced to him, and he has all bags of the last campaign.
    bool HasPlayerSeenCampaign() const;
    int GetCurrentRunsEarned() const { return CurrentTotalRuns; }
    int GetLastMatchRuns() const { return LastMatchRuns; }
    void ResetLastMatchRuns() { LastMatchRuns = 0; }
    /// Marks the box of this milestone as received. Doesn't save.
    void UnlockNextCampaignReward(std::uint32_t campaignIndex) { LevelRewardIDsReceived.push_back(campaignIndex); }
    /// Counts a finished match. Doesn't save.
    void HandleData(const StatsTrackingData& match);
    static DateTime EndOf(const CampaignData& campaign);

private:
    void Fields(StoredFields& fields) override;
    bool isReceived(const CampaignLevelsData& level) const;
    void addRuns(const StatsTrackingData& match);
};

}
