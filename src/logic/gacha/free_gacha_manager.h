#pragma once
#include "logic/data/models/gacha_data_model.h"
#include "tech/flow/flow.h"

namespace Logic {

/// Free boxes: one every few hours, at most two waiting, opened at once.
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
    /// Each frame of the front end.
    void Update();
    void Open();
    /// The first box comes a quarter of an hour after the first match.
    void onboardingFinished() { _gachaDataModel->SetNextFreeGachaTime(UtcNow() + TimeSpan::FromMinutes(15)); }

private:
    void isReady();

    Ref<GachaDataModel> _gachaDataModel;
    /// Two wait.
    bool _isReadiedUp;
};

}
