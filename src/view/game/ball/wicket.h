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
class BowlerPhysical;
class CameraBehaviourSetup;
class GameCameraController;
class GameCameraPhysical;

using Engine::Event;
using Engine::Ref;

/// What happens between the run-up and the score, for one side of a match: its bowler, its batter, the ball on its way, the struck ball
/// and the camera that watches them. Matches, lessons, the small picture and the nets all bowl here.
///
/// While a match loads: `LoadCamera`, `LoadBalls`, and `Setup` when their scope has loaded. Before an over: `SetBowler`, `SetBatter`.
/// In a ball: `Reset`, a frame later `Play` with at most one `Tap`, then `Score`.
class Wicket final : public Tech::Service {
public:
    Event<> BallReleased;
    /// Each frame from then on, with the seconds since; also when the ball has passed the bat.
    Event<float> BallFlies;

    // None before they are loaded. `Bowler` and both figures change with the over.
    Ref<Logic::CricketGameplayBowler> Bowler;
    Ref<Logic::CricketGameplayBatter> Batter;
    Ref<Logic::CricketGameplayBallMover> BallMover;
    Ref<Logic::CricketGameplayHitBall> HitBall;
    Ref<GameCameraController> GameCam;
    Ref<View::BowlerPhysical> BowlerPhysical;
    Ref<View::BatterPhysical> BatterPhysical;

    /// `isPlayers`: seen large, by the player's camera.
    Wicket(Tech::Scope& scope, bool isPlayers);

    /// Only for who wants to look around before the rest has loaded. `first`: what it shows from its first frame on, for so many seconds.
    Tech::Routine LoadCamera(Engine::Handle<CameraBehaviourSetup> first, float seconds);
    /// `showsTiming`: a ball leaves a mark where it was when the player tapped. `isTutorialBall`: the one that the first lessons bowl.
    void LoadBalls(bool showsTiming, bool isTutorialBall = false);
    void Setup();
    Tech::Routine SetBowler(std::uint32_t card);
    Tech::Routine SetBatter(std::uint32_t card);

    /// Everybody to his place. What was still under way ends.
    void Reset(const Logic::BowlingAction* delivery);
    /// Before a camera turns to people: what is left of the last ball would hang in the air beside them.
    void ClearBalls();
    /// Ends when the ball has had its time to reach the rope. `whenStruck`: the ball is at the bat, and `Batter` knows what became of it.
    Ref<Tech::Coroutine> Play(const Logic::BowlingAction& delivery, std::function<void()> whenStruck);
    /// The same as it was struck on the other device, from the last strides on.
    Ref<Tech::Coroutine> Replay(const Logic::PlayerBallStrike& strike, std::function<void()> whenStruck);
    /// So many seconds after the release. How many frames off it was; negative is early.
    int Tap(const Logic::BowlingAction& delivery, bool isLeft, float seconds);
    /// What the ball is worth.
    Logic::ScoreType Score() const;
    /// Breaks the ball off.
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
    Logic::BowlerHand _bowlingHand = Logic::BowlerHand::Right, _battingHand = Logic::BowlerHand::Right;
    Ref<Tech::Coroutine> _ball;
    Tech::Link<Tech::Timer> _clock, _flight;
    bool _isWatched = false; // from the release until the camera turns to who has batted
};

}
