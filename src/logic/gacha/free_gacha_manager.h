#pragma once
#include "logic/data/models/gacha_data_model.h"
#include "tech/flow/flow.h"

namespace Logic {

/// Free boxes. The player gets a new box every few hours, but can have at most two. Free boxes open without an unlocking time.
class FreeGachaManager : public Tech::Transient {
public:
    Engine::Event<> GachaOpened;
    Engine::Event<> NextFreeGachaReady;

    const int RefreshTimeInMinutes;

    explicit FreeGachaManager(Ref<GachaDataModel> gachaDataModel);

    bool CanCollect() const { return _gachaDataModel->CurrentFreeGachaCount != 0; }
    std::uint32_t CurrentGachaCount() const { return _gachaDataModel->CurrentFreeGachaCount; }
    DateTime NextGachaTime() const { return _gachaDataModel->NextFreeGachaTime; }
    std::string GetTimeLeftString() const;
    /// Makes the next free box available when its time has come. Called in each frame while the front end is shown.
    void Update();
    void Open();
    /// Called after the first match.
    void onboardingFinished() { _gachaDataModel->SetNextFreeGachaTime(UtcNow() + GachaDataModel::UntilFirstFreeGacha); }

private:
    void isReady();
    bool isFull() const { return CurrentGachaCount() == _gachaDataModel->MaxFreeGachaCount(); }

    Ref<GachaDataModel> _gachaDataModel;
};

}
