#pragma once
#include "logic/data/models/gacha_data_model.h"
#include "tech/flow/flow.h"

namespace Logic {

struct GachaConstant;

/// The rounds box, for which the player pays with won overs. He can open only a limited number per day. The day ends at midnight, local time.
class RoundsGachaManager : public Tech::Transient {
public:
    Engine::Event<> GachaOpened;

    const std::uint32_t MaxGachasCanCollect;

    RoundsGachaManager(const GachaConstant& constants, Ref<GachaDataModel> gachaDataModel);

    std::uint32_t CollectCost() const { return _gachaDataModel->CurrentRoundsNeeded; }
    std::uint32_t CurrentRoundsTally() const { return _gachaDataModel->CurrentRoundsTally; }
    std::uint32_t NumberOfRoundGachasOpened() const { return _gachaDataModel->NumberOfRoundGachasOpened; }
    DateTime ResetTime() const { return _gachaDataModel->RoundsGachaResetTime; }
    bool CanCollectAnotherGacha() const { return NumberOfRoundGachasOpened() < MaxGachasCanCollect; }
    bool HasEnoughRoundsToCollect() const { return CurrentRoundsTally() >= CollectCost(); }

    /// Resets the daily values when a new day has begun. Called in each frame while the front end is shown.
    void Update();
    void Reset() { _gachaDataModel->Reset(CanCollectAnotherGacha()); }
    /// `rounds`: overs that the player has won in a match. `level`: the `Order` of the stadium where he played.
    void AddRounds(int rounds, int level);
    /// Throws if `CanCollectAnotherGacha` or `HasEnoughRoundsToCollect` returns false.
    void CollectBox();
    std::string GetCooldownTimerString() const;

private:
    Ref<GachaDataModel> _gachaDataModel;
};

}
