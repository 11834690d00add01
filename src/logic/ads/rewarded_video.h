#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// A video that the player watches for a reward. If no video is available, a pop-up says so. Some ad networks report the reward long after the video
/// was closed. Such a report is accepted until the next video is shown.
class RewardedVideo final : public Tech::Transient {
public:
    struct Plan {
        /// The place in the game, for the ad network and analytics.
        std::string Placement;
        /// True: closes the current pop-up before the video loads. False: closes this pop-up when the video starts.
        bool DismissesPopUp = false;
        /// Adds the reward to the player's data. Called after the ad network has reported that the player has earned the reward. The data is saved
        /// afterwards.
        std::function<void()> Reward;
        /// Shows the reward. The save is usually reloaded after `Reward`, so don't keep pointers to its models.
        std::function<void()> Show = [] {};
        /// Called instead of `Show` if the reward was reported late, and the player may not be interrupted.
        std::function<void()> ShowLater = [] {};
        /// Called if the video has ended without a reward. `Show` can still follow if the reward is reported later.
        std::function<void()> Return = [] {};
    };
    /// Does nothing while another video is running.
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
    Tech::Routine showNoVideoMessage();

    const Plan _plan;
    bool _isShown = false, _isRewarded = false, _isGiven = false;
    static inline std::weak_ptr<RewardedVideo> _current, _unpaid;
};

}
