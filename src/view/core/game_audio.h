#pragma once
#include "logic/game/ball/bowling_action.h"
#include "logic/game/round_score.h"
#include "view/core/audio_manager.h"
#include <random>

namespace View {

/// Plays the sounds of a match. `HumanPlayerView` owns this object, and calls most of its functions; the screens of the match call the others. All
/// sounds end when the section ends.
class GameAudio final : public Tech::Service {
public:
    explicit GameAudio(Tech::Scope& sectionScope) : Service("GameAudio"), _sectionScope(sectionScope) {}

    /// Loads all clips. Until this has ended, the functions below play no clips.
    Tech::Routine LoadAllContent();

    void GameStarted();
    void DoGameIntro() const;
    /// Starts the sounds of the run-up and of the flying ball. They pause if the match pauses, for example for a lesson during the run-up. The
    /// crowd's sound doesn't pause.
    void BeginDelivery(const Logic::BowlingAction& delivery);
    /// Cancels the remaining sounds that `BeginDelivery` has started.
    void EndDelivery();
    void DoBounceSFX() const;
    void DoSuperBallSFX() const;
    void PlayRoundEndCrowd(bool playerWon) const;
    /// Plays the music at the end of a match. Reduces the crowd's volume meanwhile, because the crowd's band plays another tune.
    void PlayFanfare(bool hasWon);

    void HandlePlayerOut();
    /// `actionHitForce`: the shot's force with perfect timing. `launchHitForce`: the actual force; 0 if the ball wasn't hit.
    void BallHit(float actionHitForce, float launchHitForce);
    void BallMissed();
    void SwooshSound() const;
    void BatterStruck() const;
    void BoundaryTriggered(Logic::ScoreType scoreType);

    void Update() override;

private:
    Engine::Ref<Audio> play(AudioKey key, float delay = 0, bool loops = false) const;
    /// Plays a sound at a slightly random speed, so that repeated hits and cheers sound different. With a `force` below 1, the sound is
    /// quieter and deeper.
    void playVaried(AudioKey key, float delay = 0, float force = 1) const;

    Tech::Link<Tech::Scope> _sectionScope;
    /// The sound of the crowd and its band. It is quieter while a ball is bowled, and louder after a good hit.
    Engine::Ref<Audio> _crowd; // can be null, for example if sounds are off
    float _crowdLevel = 1, _excitement = 0, _breathHeld = 0; // _breathHeld: seconds until the crowd's volume changes again
    bool _isHushed = false;
    mutable std::mt19937 _chance; // separate, so that sounds don't change the random numbers of the match
    Engine::OrderedMap<AudioKey, Engine::Ref<Engine::Sound>> _clips;
};

}
