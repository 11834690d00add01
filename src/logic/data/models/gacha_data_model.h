#pragma once
#include "logic/data/stored_model.h"
#include "logic/gacha/gacha_slot_data.h"

namespace Logic {

/// The player's boxes: four slots, the free boxes and their timer, the daily rounds box, and where the cycle of won boxes stands.
class GachaDataModel : public StoredModel {
public:
    static constexpr int TotalSlots = 4;

    /// The rounds tally or its day changed.
    Engine::Event<> RoundsChanged;

    /// UTC; the last moment there is while both free boxes wait.
    DateTime NextFreeGachaTime;
    std::uint32_t CurrentRoundsTally = 0;
    /// What one rounds box costs.
    std::uint32_t CurrentRoundsNeeded = 0;
    std::uint32_t NumberOfRoundGachasOpened = 0;
    /// Local time.
    DateTime RoundsGachaResetTime;
    std::vector<Ref<GachaSlotData>> Slots;
    std::uint32_t CurrentFreeGachaCount = 0;
    /// The stadium of each round in the tally. Never fewer, or an older game on his other phone couldn't open the box.
    std::vector<int> CurrentRoundsLevels;
    /// Seed of the order in which boxes are won.
    std::uint32_t GachaHash;

    GachaDataModel();
    int Version() const override { return 1; }
    std::string DataModelName() const override { return "gacha"; }

    std::uint32_t CurrentGachaCycleIndex() const;
    std::uint32_t MaxFreeGachaCount() const { return 2; }
    void GachaAdded();
    /// `rounds` above 0.
    void AddRounds(int rounds, int maxTally, int stadiumLevel);
    void CollectRoundsBox(int cost);
    /// The daily reset. With `mayCollectAnother` the tally carries over.
    void Reset(bool mayCollectAnother);
    int GetAverageRoundsStadiumLevel() const;
    void FreeGachaAvailable(int refreshMinutes);
    /// Only while a free box waits.
    void OpenFreeBox(int refreshMinutes);
    void SpeedUpFreeGachaTime(int seconds) { NextFreeGachaTime = UtcNow() + TimeSpan::FromSeconds(seconds); }
    void SetNextFreeGachaTime(DateTime time) { NextFreeGachaTime = time; }

private:
    void Fields(StoredFields& fields) override;
    void setRoundsNeeded();
    /// Of a day that took the tally; and an older game also keeps what was won beyond it. That makes no box smaller: the highest stadiums stay.
    void dropUncountedRounds();
    std::uint32_t _currentGachaCycleIndex = 0;
};

}
