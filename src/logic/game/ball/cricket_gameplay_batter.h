#pragma once
#include "logic/game/ball/batting_action.h"
#include "logic/game/ball/cricket_gameplay_hit_ball.h"

namespace Logic {

struct GameScreenModel;
struct PlayerBallStrike;

/// Evaluates the player's tap, and hits the ball when it reaches the bat. For each ball, call `Reset`, then `AttemptToStrikeBall...` if the player
/// taps, then `StrikeBall`. To replay a ball of the opponent, call `Reset`, `SplitScreenStartAttempt`, `SplitScreenStrikeBall`.
class CricketGameplayBatter final : public Tech::Transient {
public:
    /// Raised with the result of each ball: immediately after a tap that misses, otherwise when the ball reaches the bat.
    Engine::Event<const Logic::HitBallLaunchData&> BatterBallStrike;
    /// Raised when the ball hits the batter's body.
    Engine::Event<> BatterStruck;

    /// The result of the current ball, until the next `Reset`. After a miss, `skillDifference` and `forceDifference` in this record are 0: use the
    /// functions `SkillDifference` and `ForceSkillDifference` instead.
    Logic::HitBallLaunchData HitBallLaunchData;
    /// Time of the tap, in seconds since the ball has left the bowler's hand; 0 if the player didn't tap.
    float BallStrikeTime = 0;
    /// True: the ball hits the batter's body. The bowled ball must then be hidden when it reaches the batter.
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

    /// The differences between the batter's card and the bowler's card that were used to evaluate the tap. The opponent's device needs these values
    /// to replay the ball, even after a miss.
    std::int32_t SkillDifference() const { return _currentSkillDifference; }
    std::int32_t ForceSkillDifference() const { return _currentForceSkillDifference; }

    /// In a replay, call `SplitScreenStartAttempt` at the moment of the opponent's tap, and `SplitScreenStrikeBall` when the ball reaches the bat.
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
