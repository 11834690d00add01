/*
 * Starts clips on a league icon's skeletal graphic and reacts when one of them completes. The
 * promotion intro passes into its loop by itself, so callers start only the intro. The end of the
 * relegation clip is passed on as `EndOfRelegationAnimation`, for whoever has to wait for it.
 */
#pragma once
#include "engine/ui/skeletal_graphic.h"

namespace View {

/// Plays the animations of a league's icon. Each animation replaces the previous one.
class LeagueIconAnimationView : Engine::Listener {
public:
    explicit LeagueIconAnimationView(Engine::Handle<Engine::SkeletalGraphic> graphic) : _graphic(std::move(graphic)) {
        On(_graphic->Completed, [this](const std::string& clip) {
            // The loop has a different name from the intro, so a completion of the loop doesn't
            // start it again.
            if (clip == "promotion-intro") _graphic->Play("promotion-loop", true);
            if (clip == "relegation") EndOfRelegationAnimation.Raise();
        });
    }

    Engine::Event<> EndOfRelegationAnimation;

    void PlayNormalIntro() { _graphic->Play("leagueIntro", false); }
    void PlayPromotionIntro() { _graphic->Play("promotion-intro", false); }
    void PlayRelegated() { _graphic->Play("relegation", false); }
    void PlayStay() { _graphic->Play("stay", false); }

    /// 0 uses the skin of the first league.
    void SetSkin(std::uint32_t leagueID) { _graphic->SetSkin("leagueIcon_" + std::to_string(std::max(static_cast<std::int32_t>(leagueID), 1))); }
    void SetActive(bool isShown) { _graphic->Object().SetActive(isShown); }

private:
    const Engine::Handle<Engine::SkeletalGraphic> _graphic;
};

}
