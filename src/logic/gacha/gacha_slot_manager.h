#pragma once
#include "logic/data/models/gacha_data_model.h"
#include "tech/flow/flow.h"

namespace Logic {

/// The four slots for won boxes. Only one box should unlock at a time, so check `CanStartUnlocking` before `StartUnlockingGacha`.
class GachaSlotManager : public Tech::Transient {
public:
    static constexpr int TotalSlots = GachaDataModel::TotalSlots;

    /// Raised when a box was added, begins to unlock, or has become ready. Not raised when a box was opened, because opening a box saves anyway.
    Engine::Event<> GachaNeedsSaving;
    Engine::Event<> SlotsFull;

    explicit GachaSlotManager(Ref<GachaDataModel> gachaDataModel);

    const std::vector<Ref<GachaSlotData>>& Slots() const { return _gachaDataModel->Slots; }
    /// Updates all slots. Called in each frame while the front end is shown.
    void Update();
    bool IsUnlocking() const { return hasSlotIn(GachaSlotState::UnlockingGacha); }
    bool ReadyToOpen() const { return hasSlotIn(GachaSlotState::BoxReadyToOpen); }
    bool HasGachaWaiting() const;
    /// True if a box can begin to unlock and no other box is unlocking.
    bool CanStartUnlocking() const { return !IsUnlocking() && hasSlotIn(GachaSlotState::HasBoxNotUnlocking); }
    bool CanAddGacha() const { return hasSlotIn(GachaSlotState::Empty); }
    /// Throws if no box is unlocking.
    GachaSlotData& GetSlotUnlocking() const;

    /// Adds a box for a won match. Its type is the next one in a shuffled cycle. If all slots are full, the player doesn't get the box, but the cycle
    /// still advances.
    void AddGacha(int stadiumLevel);
    /// Adds the box for one of the player's first wins. These boxes have fixed types. If no earlier win was counted, also adds the first box of the
    /// tutorial.
    void AddOnBoardingGacha(int stadiumLevel);
    /// Calls `AddOnBoardingGacha` if the first box is missing, because the player must open it in the tutorial.
    void MakeSureOfFirstBag();
    /// Opens the first box, even if it isn't ready.
    void OpenFirstBag();
    void StartUnlockingGacha(int index);
    void InstantUnlock(int index) { Slots().at(static_cast<std::size_t>(index))->InstantOpen(); }
    void OpenGacha(int index) { Slots().at(static_cast<std::size_t>(index))->OpenGacha(); }
    void SpeedUp(int index) { Slots().at(static_cast<std::size_t>(index))->SpeedUp(); }

private:
    bool hasSlotIn(GachaSlotState state) const;
    std::optional<GachaData> getNextOnBoardingGacha(int stadiumLevel);
    void addGacha(GachaData box);

    Ref<GachaDataModel> _gachaDataModel;
};

}
