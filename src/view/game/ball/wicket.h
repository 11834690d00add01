#pragma once
#include "logic/game/ball/bowling_action.h"
#include "logic/game/round_score.h"
#include "view/core/wendrock_scope.h"

namespace Logic {
class CricketGameplayBallMover;
class CricketGameplayBatter;
class CricketGameplayBowler;
class CricketGameplayHitBall;
struct PlayerBallStrike;
}

namespace View {

class BatterPhysical;
class BowledBallPhysical;
class BowlerPhysical;
class CameraBehaviourSetup;
class GameCameraController;
class GameCameraPhysical;
class HitBallPhysical;

using Engine::Event;
using Engine::Ref;

/// One side of a match on the field, from the run-up to the score: its bowler, batter, bowled ball, hit ball and camera. Used for the player's balls,
/// for the opponent's balls in the small part of the split screen, for lessons and for the practice nets.
///
/// Call `LoadCamera` and `LoadBalls` while a match loads, and `Setup` when their scope has loaded. Before an over, call `SetBowler` and `SetBatter`.
/// For each ball, call `Reset`, a frame later `Play`, then at most one `Tap`, and finally `Score`.
class Wicket final : public Tech::Service {
public:
    Event<> BallReleased;
    /// Raised in each frame while the bowled ball flies, even after it has reached the bat. The value is the time since the release in seconds.
    Event<float> BallFlies;

    // Null until created. `Bowler`, `BowlerPhysical` and `BatterPhysical` are replaced for each over; `Bowler` is null while its figure loads.
    Ref<Logic::CricketGameplayBowler> Bowler;
    Ref<Logic::CricketGameplayBatter> Batter;
    Ref<Logic::CricketGameplayBallMover> BallMover;
    Ref<Logic::CricketGameplayHitBall> HitBall;
    Ref<GameCameraController> GameCam;
    Ref<View::BowlerPhysical> BowlerPhysical;
    Ref<View::BatterPhysical> BatterPhysical;

    /// `isPlayers`: false for the opponent's side, which the small part of the split screen shows.
    Wicket(Tech::Scope& scope, bool isPlayers);

    /// Optional: loads the camera before everything else, to show the stadium while the rest loads. `first`: the camera's first set-up, which moves
    /// the camera for at most `seconds`.
    Tech::Routine LoadCamera(Engine::Handle<CameraBehaviourSetup> first, float seconds);
    /// `showsTiming`: shows beginners when to tap. `isTutorialBall`: uses the ball of the first lessons.
    void LoadBalls(bool showsTiming, bool isTutorialBall = false);
    void Setup();
    Tech::Routine SetBowler(std::uint32_t cardID);
    Tech::Routine SetBatter(std::uint32_t cardID);

    /// Ends the current ball and prepares the next one. `delivery`: null if it isn't known yet.
    void Reset(const Logic::BowlingAction* delivery);
    /// Hides the bowled and the hit ball. Call it before a camera shows the cricketers, because the previous ball would seem to float beside them.
    void ClearBalls();
    /// Bowls a ball. The coroutine ends 5 s after the ball has reached the bat, which is enough time for a hit ball to reach the boundary.
    /// `whenStruck` is called when the ball is at the bat, hit or not; `Batter` then contains the result.
    Ref<Tech::Coroutine> Play(const Logic::BowlingAction& delivery, std::function<void()> whenStruck);
    /// Replays a ball of the opponent, starting with the last strides of the run-up.
    Ref<Tech::Coroutine> Replay(const Logic::PlayerBallStrike& strike, std::function<void()> whenStruck);
    /// Handles a tap `seconds` after the release. Returns the tap's offset from the perfect moment in frames of 1/30 s; negative: early.
    int Tap(const Logic::BowlingAction& delivery, bool isLeft, float seconds);
    /// The ball's runs so far, or a wicket.
    Logic::ScoreType Score() const;
    /// Cancels the current ball.
    void End();

private:
    const Ref<GameCameraPhysical>& camera();
    void setupCamera();
    void updateCamera() const;
    void watchBall() const;
    Ref<Tech::Coroutine> begin(Tech::Routine ball);
    Tech::Routine play(const Logic::BowlingAction* delivery, Ref<const Logic::PlayerBallStrike> replayed, std::function<void()> whenStruck);
    void strike(const Logic::BowlingAction& delivery, const Logic::PlayerBallStrike* replayed, float seconds);

    const Tech::Link<Tech::Scope> _scope;
    const bool _isPlayers;
    Ref<GameCameraPhysical> _camera;
    Ref<BowledBallPhysical> _bowledBall;
    Ref<HitBallPhysical> _struckBall;
    Logic::BowlerHand _bowlingHand = Logic::BowlerHand::Right, _battingHand = Logic::BowlerHand::Right;
    Ref<Tech::Coroutine> _ball;
    Tech::Link<Tech::Timer> _clock, _flight;
    bool _isWatched = false; // true from the release until the ball is over: the bowler and both batters look at the ball
};

}
