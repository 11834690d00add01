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
    /// Shown when the player has watched all of today's videos.
    Engine::Field<Engine::SceneObject> FreeSoftNotAvailableObject{this, "FreeSoftNotAvailableObject"};
    Engine::Field<Engine::Text> DailyDealTimeLeftText{this, "DailyDealTimeLeftText"};
};

/// Offers coins for watching a video, up to a daily limit. Part of a screen's template.
class DailyRewardAdWatchView final : public Tech::Service {
public:
    explicit DailyRewardAdWatchView(DailyRewardAdWatchLayout& layout);
    void Update() override;

private:
    Engine::Handle<DailyRewardAdWatchLayout> _layout;
};

}
