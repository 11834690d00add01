#pragma once
#include "logic/game/ball/batting_action.h"
#include "logic/game/ball/cricket_gameplay_hit_ball.h"

namespace Logic {

struct GameScreenModel;
struct PlayerBallStrike;

/// Evaluates the player's tap, and hits the ball when it reaches the bat. For each ball, call `Reset`, `AttemptToStrikeBall...` if the player taps,
/// and `StrikeBall`. For a replay of the opponent's ball, call `Reset`, `SplitScreenStartAttempt`, `SplitScreenStrikeBall`.
class CricketGameplayBatter final : public Tech::Transient {
public:
    /// Raised once per ball with its result: immediately after a tap that misses, otherwise when the ball reaches the bat. For a replayed ball
    /// without a tap, it is raised earlier with the result `Pending`, too.
    Engine::Event<const Logic::HitBallLaunchData&> BatterBallStrike;
    /// Raised when the ball hits the batter's body.
    Engine::Event<> BatterStruck;

    /// The result of the current ball, until the next `Reset`. After a miss, its card differences are 0: use `SkillDifference()` and
    /// `ForceSkillDifference()`.
    Logic::HitBallLaunchData HitBallLaunchData;
    /// Seconds between the ball leaving the hand and the tap; 0 if there was none.
    float BallStrikeTime = 0;
    /// The ball hits the batter's body, so the bowled ball must be hidden there.
    bool BatterBodyHit = false;
    bool BatterOut = false;
    Engine::Ref<IBatterPhysical> BatterPhysical;
    const Engine::Ref<CricketGameplayHitBall> HitBall;

    CricketGameplayBatter(Engine::Ref<CricketGameplayHitBall> hitBall, Engine::Ref<GameScreenModel> gameModel);

    void Setup(Engine::Ref<IBatterPhysical> physical, Engine::Vector3 ballReleasePos, BowlerHand batterHandedness);
    void Reset(Engine::Vector3 ballReleasePos, BowlerHand batterHandedness, bool isSplitScreen);

    /// `ballTime` is the result of `TapClock::StrikeTime`. Throws if the card is unknown.
    void AttemptToStrikeBallLeft(const BowlingAction& delivery, float ballTime, std::uint32_t selectedBatID);
    void AttemptToStrikeBallRight(const BowlingAction& delivery, float ballTime, std::uint32_t selectedBatID);
    /// Call it when the ball reaches the bat, with or without a tap.
    void StrikeBall(const BowlingAction& delivery);

    /// The card differences with which the tap was evaluated. The opponent's device needs them to replay the ball, even after a miss.
    std::int32_t SkillDifference() const { return _currentSkillDifference; }
    std::int32_t ForceSkillDifference() const { return _currentForceSkillDifference; }

    /// Call the first one at the moment of the opponent's tap, the second one when the replayed ball reaches the bat.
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
