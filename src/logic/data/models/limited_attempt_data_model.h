#pragma once
#include "engine/core/clock.h"
#include "logic/data/stored_model.h"

namespace Logic {

struct LimitedAttemptData;

/// The player's state in the current event. He has one free attempt and can buy more. Each attempt can win kit bags.
class LimitedAttemptDataModel : public StoredModel {
public:
    /// Id of the event to which this state belongs; 0: the player hasn't had an event yet.
    std::uint32_t LimitedAttemptID = 0;
    std::uint32_t AttemptsRemaining = 0;
    int HighestScore = 0;
    int FirstAttemptScore = 0;
    std::vector<int> AllScores;
    std::uint32_t TotalAttempts = 0;
    /// True: the player has bought extra attempts. While he has attempts left, the event lasts until `HardEndDate` instead of `SoftEndDate`.
    bool PurchaseMade = false;
    /// The web service's date at the last load, as "dd/MM/yyyy". Before the first load, the phone's date.
    std::string ServerDateString = UtcNow().ToText("dd/MM/yyyy");
    /// Number of kit bags that the player has won but not collected yet, 0 to 5.
    std::uint32_t RewardIDReadyToCollect = 0;

    /// Returns the current time, based on the web service's date, because players can change the phone's clock. The time of day is only approximate.
    DateTime ServiceNow() const;
    /// Copies the web service's date from `newest`, a model that was read later than this one.
    void FollowServerDate(const LimitedAttemptDataModel& newest);

    int Version() const override { return 1; }
    std::string DataModelName() const override { return "limitedattempts"; }
    /// `Serialise` and `Deserialise` reset the state if a new event has begun.
    void Serialise(ISerialiser& serialiser) override;
    void Deserialise(IDeserialiser& deserialiser) override;

    /// Returns the current event, and resets the state if the event is new. Returns null if there is no event, or if the player must first collect
    /// the prize of the last event.
    Ref<LimitedAttemptData> GetCurrentActiveLimitedAttemptData();
    /// Returns the event that is announced but hasn't begun; null if there is none.
    static Ref<LimitedAttemptData> GetPreviewLimitedAttemptData();
    /// Returns the event with `LimitedAttemptID` or, if that is 0, the first event in the table that has ended. Null if there is no such event.
    Ref<LimitedAttemptData> GetLastActiveLimitedAttemptData() const;
    /// Returns the time until the current event ends; 0 if there is no event.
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
    DateTime _phoneTimeAtLoad = UtcNow(); // when the service's date arrived
    double _uptimeAtLoad = Engine::Clock::Uptime();

    void Fields(StoredFields& fields) override;
    DateTime lastDayOf(const LimitedAttemptData& event) const;
    bool isRunning(const LimitedAttemptData& event) const;
    /// Returns the event with `LimitedAttemptID`; null if the table doesn't contain it.
    Ref<LimitedAttemptData> ownEvent() const;
    void beginEvent(const LimitedAttemptData& event);
    void resetCardTally();

    /// True: the shop's count of bought event cards still belongs to the last event, and must be reset.
    bool _isCardTallyOld = false;
};

}
