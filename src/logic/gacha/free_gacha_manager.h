#pragma once
#include "logic/data/models/gacha_data_model.h"
#include "tech/flow/flow.h"

namespace Logic {

/// Free boxes: a new one every few hours, at most two in store, opened without an unlocking time.
class FreeGachaManager : public Tech::Flow::Transient {
public:
    Engine::Event<> GachaOpened;
    Engine::Event<> NextFreeGachaReady;

    const int RefreshTimeInMinutes;

    explicit FreeGachaManager(Ref<GachaDataModel> gachaDataModel);

    bool CanCollect() const { return _gachaDataModel->CurrentFreeGachaCount != 0; }
    std::uint32_t CurrentGachaCount() const { return _gachaDataModel->CurrentFreeGachaCount; }
    DateTime NextGachaTime() const { return _gachaDataModel->NextFreeGachaTime; }
    std::string GetTimeLeftString() const;
    /// Called in each frame of the front end.
    void Update();
    void Open();
    /// The first free box comes 15 minutes after the first match.
    void onboardingFinished() { _gachaDataModel->SetNextFreeGachaTime(UtcNow() + TimeSpan::FromMinutes(15)); }

private:
    void isReady();

    Ref<GachaDataModel> _gachaDataModel;
    /// The maximum number of free boxes is in store.
    bool _isReadiedUp;
};

}
