#pragma once
#include "logic/data/stored_model.h"

namespace Logic {

struct LimitedAttemptData;

/// The player's state in the current event. He has a few attempts and can buy more; the best score decides the reward.
class LimitedAttemptDataModel : public StoredModel {
public:
    /// 0: no event yet.
    std::uint32_t LimitedAttemptID = 0;
    std::uint32_t AttemptsRemaining = 0;
    int HighestScore = 0;
    int FirstAttemptScore = 0;
    std::vector<int> AllScores;
    std::uint32_t TotalAttempts = 0;
    /// True: the player has bought extra attempts. While he has any left, the event lasts until `HardEndDate` instead of `SoftEndDate`.
    bool PurchaseMade = false;
    /// The web service's date, as "dd/MM/yyyy". Only replies of the service change it.
    std::string ServerDateString = UtcNow().ToText("dd/MM/yyyy");
    /// 1 to 5; 0: none.
    std::uint32_t RewardIDReadyToCollect = 0;

    /// The current time by the web service's date, because players can change the phone's clock. The time of day is only approximate.
    DateTime ServiceNow() const;
    /// Takes the service's date from a model that was read later.
    void FollowServerDate(const LimitedAttemptDataModel& newest);

    int Version() const override { return 1; }
    std::string DataModelName() const override { return "limitedattempts"; }
    /// Both functions reset the state if a new event has begun.
    void Serialise(ISerialiser& serialiser) override;
    void Deserialise(IDeserialiser& deserialiser) override;

    /// The current event. Resets the state if it is new. Null if there is none, or if the player must first collect the prize of the last event.
    Ref<LimitedAttemptData> GetCurrentActiveLimitedAttemptData();
    /// The event that is announced but hasn't begun; null if there is none.
    static Ref<LimitedAttemptData> GetPreviewLimitedAttemptData();
    /// The player's last event; null if there is none.
    Ref<LimitedAttemptData> GetLastActiveLimitedAttemptData() const;
    /// Time until the event ends; 0 if there is no event.
    TimeSpan GetEventFinishTime();
    /// Uses up an attempt. Call it at the start of each over. Saves.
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
    /// The event with `LimitedAttemptID`; null if it isn't in the tables any more.
    Ref<LimitedAttemptData> ownEvent() const;
    void beginEvent(const LimitedAttemptData& event);
    void countCardsAnew();

    /// True: the shop's count of bought event cards is still that of the last event, and must be reset.
    bool _sellsNewCard = false;
};

}
