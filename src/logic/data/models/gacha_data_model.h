#pragma once
#include "logic/data/stored_model.h"
#include "logic/gacha/gacha_slot_data.h"

namespace Logic {

/// The player's kit bags, which the code also calls boxes: four slots, the free boxes and their timer, the box for won rounds, and the position in
/// the cycle of won boxes.
class GachaDataModel : public StoredModel {
public:
    static constexpr int TotalSlots = 4;

    /// Raised when `CurrentRoundsTally` has changed, and at the daily reset.
    Engine::Event<> RoundsChanged;

    /// When the next free box is available (UTC). `DateTime::Max()` while both free boxes are available.
    DateTime NextFreeGachaTime;
    std::uint32_t CurrentRoundsTally = 0;
    /// Number of won rounds that a rounds box costs.
    std::uint32_t CurrentRoundsNeeded = 0;
    std::uint32_t NumberOfRoundGachasOpened = 0;
    /// The next daily reset of the rounds box, in local time.
    DateTime RoundsGachaResetTime;
    std::vector<Ref<GachaSlotData>> Slots;
    std::uint32_t CurrentFreeGachaCount = 0;
    /// For each round in `CurrentRoundsTally`, the `Order` of the stadium where the player won it. If entries were missing, an older version of the
    /// game on the player's other phone couldn't open the rounds box.
    std::vector<int> CurrentRoundsLevels;
    /// Seed for the random order in which boxes are won.
    std::uint32_t GachaHash;

    GachaDataModel();
    int Version() const override { return 1; }
    std::string DataModelName() const override { return "gacha"; }

    std::uint32_t CurrentGachaCycleIndex() const;
    std::uint32_t MaxFreeGachaCount() const { return 2; }
    static constexpr TimeSpan UntilFirstFreeGacha = TimeSpan::FromMinutes(15);
    void GachaAdded();
    /// Adds won rounds to `CurrentRoundsTally`, up to `maxTally`. `stadiumLevel`: the `Order` of the stadium.
    void AddRounds(int rounds, int maxTally, int stadiumLevel);
    void CollectRoundsBox(int cost);
    /// Starts a new day. `mayCollectAnother`: true keeps the won rounds, false sets `CurrentRoundsTally` to 0.
    void Reset(bool mayCollectAnother);
    int GetAverageRoundsStadiumLevel() const;
    void FreeGachaAvailable(int refreshMinutes);
    /// Throws if no free box is available.
    void OpenFreeBox(int refreshMinutes);
    void SpeedUpFreeGachaTime(int seconds) { NextFreeGachaTime = UtcNow() + TimeSpan::FromSeconds(seconds); }
    void SetNextFreeGachaTime(DateTime time) { NextFreeGachaTime = time; }

private:
    void Fields(StoredFields& fields) override;
    void setRoundsNeeded();
    /// Removes entries of `CurrentRoundsLevels` until there are only as many as counted rounds. More entries exist when a daily reset has set
    /// `CurrentRoundsTally` to 0, and in saves of older versions of the game. Keeps the entries with the highest stadiums, so that the rounds box
    /// doesn't get worse.
    void dropUncountedRounds();
    std::uint32_t _currentGachaCycleIndex = 0;
};

}
