#pragma once
#include "engine/scene/layout.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "logic/ads/video_rewards.h"
#include "tech/flow/flow.h"

namespace View {

struct DailyRewardAdWatchLayout : Engine::Layout {
    Engine::Field<Engine::Button> FreeSoftAvailableButton{this, "FreeSoftAvailableButton"};
    Engine::Field<Engine::Text> CoinAmountText{this, "CoinAmountText"};
    /// All of today's videos are watched.
    Engine::Field<Engine::SceneObject> FreeSoftNotAvailableObject{this, "FreeSoftNotAvailableObject"};
    Engine::Field<Engine::Text> DailyDealTimeLeftText{this, "DailyDealTimeLeftText"};
};

/// Coins for a video, some times a day. Lies in a screen's template.
class DailyRewardAdWatchView final : public Tech::Service {
public:
    explicit DailyRewardAdWatchView(DailyRewardAdWatchLayout& layout);
    void Update() override;

private:
    Engine::Handle<DailyRewardAdWatchLayout> _layout;
};

}
