#pragma once
#include "logic/game/ball/bowling_action.h"
#include "logic/game/round_score.h"
#include "view/core/audio_manager.h"
#include <random>

namespace View {

/// What a match sounds like to the player who sees it. The match's view owns one and tells it what happens; everything plays in the scope
/// of the section, and ends with it.
class GameAudio final : public Tech::Service {
public:
    explicit GameAudio(Tech::Scope& sectionScope) : Service("GameAudio"), _sectionScope(sectionScope) {}

    /// All clips; before that nothing is heard.
    Tech::Routine LoadAllContent();

    void GameStarted();
    void DoGameIntro() const;
    /// The ball's own sounds stand still while the match does, which a lesson stops in the run-up. The crowd goes on.
    void BeginDelivery(const Logic::BowlingAction& delivery);
    /// One that breaks off isn't heard any more.
    void EndDelivery();
    void DoBounceSFX() const;
    void DoSuperBallSFX() const;
    void PlayRoundEndCrowd(bool playerWon) const;
    /// After the match. The band has a tune of its own, and leaves the field to this one.
    void PlayFanfare(bool hasWon);

    void HandlePlayerOut();
    /// The force that the shot could have had, and the one that the ball got: 0 is no hit.
    void BallHit(float actionHitForce, float launchHitForce);
    void BallMissed();
    void SwooshSound() const;
    void BatterStruck() const;
    void BoundaryTriggered(Logic::ScoreType scoreType);

    void Update() override;

private:
    Engine::Ref<Audio> play(AudioKey key, float delay = 0, bool loops = false) const;
    /// For strokes and cheers: one recording each, a little faster or slower each time. With less `force` than 1 it is quieter and deeper.
    void playVaried(AudioKey key, float delay = 0, float force = 1) const;

    Tech::Link<Tech::Scope> _sectionScope;
    /// The crowd and its band fall silent for a ball, and are louder the better it was struck.
    Engine::Ref<Audio> _crowd; // none with sounds off
    float _crowdLevel = 1, _excitement = 0, _breathHeld = 0; // seconds
    bool _isHushed = false;
    mutable std::mt19937 _chance; // its own: what is heard must not decide what happens
    Engine::OrderedMap<AudioKey, Engine::Ref<Engine::Sound>> _clips;
};

}
