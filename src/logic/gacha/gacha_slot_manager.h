#pragma once
#include "logic/data/models/gacha_data_model.h"
#include "tech/flow/flow.h"

namespace Logic {

/// The rules of the four slots: which box is won next, where it goes, and one unlocking at a time.
class GachaSlotManager : public Tech::Flow::Transient {
public:
    static constexpr int TotalSlots = GachaDataModel::TotalSlots;

    /// A slot changed; not when it was emptied.
    Engine::Event<> GachaNeedsSaving;
    Engine::Event<> SlotsFull;

    explicit GachaSlotManager(Ref<GachaDataModel> gachaDataModel);

    const std::vector<Ref<GachaSlotData>>& Slots() const { return _gachaDataModel->Slots; }
    /// Each frame of the front end.
    void Update();
    bool IsUnlocking() const { return hasSlotIn(GachaSlotState::UnlockingGacha); }
    bool ReadyToOpen() const { return hasSlotIn(GachaSlotState::BoxReadyToOpen); }
    bool HasGachaWaiting() const;
    /// A box waits, and no other one is unlocking.
    bool CanStartUnlocking() const { return !IsUnlocking() && hasSlotIn(GachaSlotState::HasBoxNotUnlocking); }
    bool CanAddGacha() const { return hasSlotIn(GachaSlotState::Empty); }
    /// None is an error.
    GachaSlotData& GetSlotUnlocking() const;

    /// The next box of the cycle, for a won match. With four full slots it is lost, and the cycle goes on.
    void AddGacha(int stadiumLevel);
    /// The fixed boxes of the first wins.
    void AddOnBoardingGacha(int stadiumLevel);
    /// The very first one, which the lessons open: puts it there if it isn't.
    void MakeSureOfFirstBag();
    /// Whatever it still waits for.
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
