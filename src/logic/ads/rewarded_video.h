#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// One video that the player watches for a reward, from the button to what he gets for it. When none can be had, he is told so. Some networks
/// tell the reward long after the close: it counts until the next video begins.
class RewardedVideo final : public Tech::Transient {
public:
    struct Plan {
        /// Where in the game, for the ad network.
        std::string Placement;
        /// The pop-up with the button goes first, instead of waiting behind.
        bool DismissesPopUp = false;
        /// Puts it into the player's data, as soon as the network tells that it is earned. The save follows by itself.
        std::function<void()> Reward;
        /// Shows what came, once the player's models were read again.
        std::function<void()> Show = [] {};
        /// The screen is the player's again, but he has seen too little for a reward.
        std::function<void()> Return = [] {};
    };
    /// A second one is refused while the first runs.
    static void Watch(Plan plan);
    static bool IsWatching() { return !_current.expired(); }

    explicit RewardedVideo(Plan plan) : Transient("Rewarded Video"), _plan(std::move(plan)) {}

private:
    void Start() override;
    Tech::Routine watch();
    void end();
    void reward();
    void give();
    void showLate();
    Tech::Routine tellThatThereIsNone();

    const Plan _plan;
    bool _isShown = false, _isRewarded = false, _isGiven = false;
    static inline std::weak_ptr<RewardedVideo> _current, _unpaid;
};

}
