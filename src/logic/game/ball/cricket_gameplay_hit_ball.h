#pragma once
#include "logic/game/ball/batting_action.h"
#include "logic/game/ball/match_physicals.h"
#include "logic/game/round_score.h"
#include "tech/flow/flow.h"

namespace Logic {

/// The ball after a hit, and the runs that it has scored so far. Each player has his own object. For each ball, call `ResetBall`, then `LaunchBall`
/// if it is hit, and `GetTriggerHitValues` some seconds later.
class CricketGameplayHitBall final : public Tech::Service {
public:
    /// Raised when the ball reaches the boundary, at most once per ball. Passes `Four` or `Six`, and the position.
    Engine::Event<ScoreType, Engine::Vector3> boundaryTriggered;
    /// Raised each time the ball touches the ground after it has reached the boundary.
    Engine::Event<Engine::Vector3> groundTriggered;

    const Engine::Ref<ICricketGameplayHitBall> HitBallPhysical;

    explicit CricketGameplayHitBall(Engine::Ref<ICricketGameplayHitBall> hitBallPhysical);

    void Setup();
    void ResetBall(bool isPlayer, bool isVisibleBall);
    /// If `hitForce` is 0, the ball stays hidden and scores no runs.
    void LaunchBall(const HitBallLaunchData& launchData);
    /// Lets the ball fall down from the batter's body. It scores no runs.
    void DropBallFromBodyBlow(const HitBallLaunchData& launchData);
    ScoreType GetTriggerHitValues() const { return _scoreTriggerHitValue; }
    /// Returns the distance of the ball from a point near the middle of the pitch, in metres; 0 if the ball wasn't hit.
    float GetDistanceTravelled() const;
    /// Stops the ball. Its runs are then final.
    void ignoreTriggersAfterRoundEnd();

    bool BallHitGround() const { return _ballHitGround; }
    bool HasHitBall() const { return _hasHitBall; }

private:
    void boundaryTriggerHit();
    void groundTriggerHit();
    void areaLeft(ScoreType worth);
    void release(const HitBallLaunchData& launchData);

    /// True from the hit until the ball's score is final. False: the ball scores no runs, even if it moves.
    bool _isCounting = false;
    bool _hasHitBall = false, _ballHitGround = false, _ballHitBoundary = false;
    ScoreType _scoreTriggerHitValue = ScoreType::Zero;
};

}
