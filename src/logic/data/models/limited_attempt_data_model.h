#pragma once
#include "logic/data/stored_model.h"

namespace Logic {

struct LimitedAttemptData;

/// The player's state in the running event: a few tries, more can be bought, the best score decides the reward.
class LimitedAttemptDataModel : public StoredModel {
public:
    /// 0: no event yet.
    std::uint32_t LimitedAttemptID = 0;
    std::uint32_t AttemptsRemaining = 0;
    int HighestScore = 0;
    int FirstAttemptScore = 0;
    std::vector<int> AllScores;
    std::uint32_t TotalAttempts = 0;
    /// Extra attempts were bought: while any are left, the event lasts until its hard end.
    bool PurchaseMade = false;
    /// "dd/MM/yyyy". Only the web service moves it on.
    std::string ServerDateString = UtcNow().ToText("dd/MM/yyyy");
    /// 1 to 5; 0: none.
    std::uint32_t RewardIDReadyToCollect = 0;

    /// By the web service's day, since players set their clocks; the hours are the phone's.
    DateTime ServiceNow() const;
    /// The service was asked in between.
    void FollowServerDate(const LimitedAttemptDataModel& newest);

    int Version() const override { return 1; }
    std::string DataModelName() const override { return "limitedattempts"; }
    /// Both begin a new event's state when the event has changed.
    void Serialise(ISerialiser& serialiser) override;
    void Deserialise(IDeserialiser& deserialiser) override;

    /// The event that runs for this player, or none. Begins its state when it is a new one, but not while a prize of the last one waits.
    Ref<LimitedAttemptData> GetCurrentActiveLimitedAttemptData();
    /// Announced but not begun, or none.
    static Ref<LimitedAttemptData> GetPreviewLimitedAttemptData();
    /// The player's last one, or none.
    Ref<LimitedAttemptData> GetLastActiveLimitedAttemptData() const;
    /// None when no event runs.
    TimeSpan GetEventFinishTime();
    /// At the start of an attempt; saves.
    void MakeAttempt();
    void UpdateHighestScore(int score);
    /// Doesn't save.
    void AddAttemptsFromPurchase(std::uint32_t extraAttempts);
    void MarkRewardReadyToCollect(int rewardLevel) { RewardIDReadyToCollect = static_cast<std::uint32_t>(rewardLevel); }
    void CollectReward() { RewardIDReadyToCollect = 0; }
    bool CanSellCardInShop();

private:
    DateTime _heardServerDate = UtcNow();

    void Fields(StoredFields& fields) override;
    DateTime lastDayOf(const LimitedAttemptData& event) const;
    bool isRunning(const LimitedAttemptData& event) const;
    /// None when it has left the tables.
    Ref<LimitedAttemptData> ownEvent() const;
    void beginEvent(const LimitedAttemptData& event);
    void countCardsAnew();

    /// The shop still counts how many of the last event's card were bought.
    bool _sellsNewCard = false;
};

}
