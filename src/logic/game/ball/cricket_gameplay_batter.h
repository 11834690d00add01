#pragma once
#include "logic/game/ball/batting_action.h"
#include "logic/game/ball/cricket_gameplay_hit_ball.h"

namespace Logic {

struct GameScreenModel;
struct PlayerBallStrike;

/// Judges one tap a ball, and strikes when the ball is at the bat. In a ball: `Reset`, at most one `AttemptToStrikeBall...`, `StrikeBall`.
/// A replayed one: `Reset`, `SplitScreenStartAttempt`, `SplitScreenStrikeBall`.
class CricketGameplayBatter final : public Tech::Transient {
public:
    /// What became of the ball. A miss is told at the tap, a hit and a ball left alone when it is at the bat. Once a ball, but a replayed
    /// one without a swing is first told as pending.
    Engine::Event<const Logic::HitBallLaunchData&> BatterBallStrike;
    /// The ball meets the body.
    Engine::Event<> BatterStruck;

    /// Of the current ball, until the next `Reset`. A miss has no differences here: send `SkillDifference()` and its like.
    Logic::HitBallLaunchData HitBallLaunchData;
    /// Seconds from the hand to the tap; 0 without one.
    float BallStrikeTime = 0;
    /// The ball ends at the body: take the bowled one away.
    bool BatterBodyHit = false;
    bool BatterOut = false;
    Engine::Ref<IBatterPhysical> BatterPhysical;
    const Engine::Ref<CricketGameplayHitBall> HitBall;

    CricketGameplayBatter(Engine::Ref<CricketGameplayHitBall> hitBall, Engine::Ref<GameScreenModel> gameModel);

    void Setup(Engine::Ref<IBatterPhysical> physical, Engine::Vector3 ballReleasePos, BowlerHand batterHandedness);
    void Reset(Engine::Vector3 ballReleasePos, BowlerHand batterHandedness, bool isSplitScreen);

    /// `ballTime` comes from `TapClock::StrikeTime`. A card that the tables don't have is an error.
    void AttemptToStrikeBallLeft(const BowlingAction& delivery, float ballTime, std::uint32_t selectedBatID);
    void AttemptToStrikeBallRight(const BowlingAction& delivery, float ballTime, std::uint32_t selectedBatID);
    /// When the ball is at the bat, tapped or not.
    void StrikeBall(const BowlingAction& delivery);

    /// What the tap was judged by. The other device judges a replay by it, also that of a miss.
    std::int32_t SkillDifference() const { return _currentSkillDifference; }
    std::int32_t ForceSkillDifference() const { return _currentForceSkillDifference; }

    /// When the replayed ball reaches the moment of the opponent's tap, or the bat.
    void SplitScreenStartAttempt(const BowlingAction& delivery, const PlayerBallStrike& strike);
    void SplitScreenStrikeBall(const BowlingAction& delivery, const PlayerBallStrike& strike);

private:
    void attemptToStrikeBall(bool canStrikeBall, const BowlingAction& delivery, float ballTime, std::uint32_t selectedBatID);
    void compareCards();
    void prepareHit(const BowlingAction& delivery);
    void launch();
    void doFailedBallStrike(const BowlingAction& delivery, BattingShotResult result);
    void dropBall(const BowlingAction& delivery);
    void tell();
    std::string inputDirection() const;

    const Engine::Ref<GameScreenModel> _gameModel;
    Engine::Ref<const BattingAction> _currentBattingAction;
    std::int32_t _currentSkillDifference = 0, _currentForceSkillDifference = 0;
    Engine::Vector3 _ballReleasePosition;
    bool _leftInputReceived = false, _rightInputReceived = false;
};

}
