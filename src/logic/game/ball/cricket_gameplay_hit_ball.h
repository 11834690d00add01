#pragma once
#include "logic/game/ball/batting_action.h"
#include "logic/game/ball/match_physicals.h"
#include "logic/game/round_score.h"
#include "tech/flow/flow.h"

namespace Logic {

/// The struck ball of one side, and what it is worth so far. In a ball: `ResetBall`, `LaunchBall` if it is struck, and some seconds later
/// `GetTriggerHitValues`.
class CricketGameplayHitBall final : public Tech::Service {
public:
    /// The ball has reached the rope: four or six, and where. Once a ball.
    Engine::Event<ScoreType, Engine::Vector3> boundaryTriggered;
    /// It comes down behind the rope.
    Engine::Event<Engine::Vector3> groundTriggered;

    const Engine::Ref<ICricketGameplayHitBall> HitBallPhysical;

    explicit CricketGameplayHitBall(Engine::Ref<ICricketGameplayHitBall> hitBallPhysical);

    void Setup();
    void ResetBall(bool isPlayer, bool isVisibleBall);
    /// Without force the ball stays hidden, and is worth nothing.
    void LaunchBall(const HitBallLaunchData& launchData);
    /// It falls down where it met the body, and is worth nothing.
    void DropBallFromBodyBlow(const HitBallLaunchData& launchData);
    ScoreType GetTriggerHitValues() const { return _scoreTriggerHitValue; }
    /// In metres from the middle of the pitch; 0 for a ball that wasn't struck.
    float GetDistanceTravelled() const;
    /// From here on nothing that happens to the ball counts.
    void ignoreTriggersAfterRoundEnd();

    bool BallHitGround() const { return _ballHitGround; }
    bool HasHitBall() const { return _hasHitBall; }

private:
    void boundaryTriggerHit();
    void groundTriggerHit();
    void areaLeft(ScoreType worth);
    void release(const HitBallLaunchData& launchData);

    /// From the strike until the ball is over: before and after, things move the ball that are no stroke.
    bool _isCounting = false;
    bool _hasHitBall = false, _ballHitGround = false, _ballHitBoundary = false;
    ScoreType _scoreTriggerHitValue = ScoreType::Zero;
};

}
