#pragma once
// Gives a match access to the parts of the current stadium. `StadiumSceneReferences` explains when each `Instance` is empty.
#include "logic/game/ball/stadium_targets.h"
#include "logic/game/game_mode.h"
#include "logic/game/round_score.h"
#include "logic/networking/packet_type.h"
#include "view/game/cameras/camera_behaviour_setup.h"
#include "view/game/stadium/flock.h"
#include "view/game/stadium/game_hit_timing_indicator_references.h"
#include "view/game/stadium/stadium.h"
#include "view/game/stadium/stadium_scoring_effects.h"
#include "view/game/stadium/stumps_bowled_effect.h"

namespace View {

/// Reactions of the stadium to a match: spectators, boards, boundary rope, stumps and fireworks. Each side of the split screen has its own effects.
class StadiumSceneReferences final : public Engine::Component {
public:
    /// Empty while no stadium is loaded. A match waits for its stadium before it creates balls (`HumanPlayerView::LoadGame`), and the stadium is
    /// unloaded only together with the match's section, so code that runs during balls or results needs no check. But a side of a match can exist
    /// earlier than its stadium, in samples of match screens also without one, and after its stadium if an event's section couldn't be loaded. Code
    /// that can run then must check `Instance`: while the match loads, and in each frame of the side's camera.
    static inline Engine::Handle<StadiumSceneReferences> Instance;
    /// The current stadium. Don't search for an object named "Stadium": the lobby screen also contains an object with this name.
    static Engine::Handle<Stadium> Place();
    /// True at night. By day, and if no stadium is loaded, the ball is red.
    static bool HasWhiteBall();

    void SetStadiumForQuality(Logic::DeviceCapabilityLevel capabilityLevel);
    void SetStadiumForGameMode(Logic::ModeType mode);
    /// True if beginners see when to tap, by a line on the grass and by marks at the ball.
    bool ShowsTimingLine() const { return _showsTimingLine; }
    void ResetEffects();
    void ResetOpponentEffects();
    /// Prepares stumps, signs, birds and timing line for the player's next ball.
    void TurnStarted();
    /// Prepares stumps and signs for the opponent's next ball. Separate from `TurnStarted`, because his last ball is still shown at that moment.
    void OpponentTurnStarted();
    /// Places the line that shows beginners when to tap.
    void AlignTimingLine(const Logic::BowlingAction& delivery);
    /// Called when the ball is bowled to the player.
    void BallReleased();
    /// Called after a hit or a miss. The spectators cheer for a good shot before its result is known.
    void BallHit(const Engine::Ref<const Logic::BattingAction>& battingAction, float hitForce, bool isPlayer);
    /// Lets the stumps fall, and shows the sign "OUT", after `delayToStumps` seconds, when the ball reaches the stumps.
    void BatterDismissal(float delayToStumps, bool isPlayer);
    /// Shows the sign for no runs after `delayToStumps` seconds, when the ball passes the stumps.
    void BatterEscapes(float delayToStumps, bool isPlayer);
    /// Called when a hit ball touches the ground behind the boundary.
    void GroundHitPlayer(Vector3 position);
    void GroundHitOpponent(Vector3 position);
    void BoundaryHitPlayer(Logic::ScoreType scoreType, Vector3 position);
    void BoundaryHitOpponent(Logic::ScoreType scoreType, Vector3 position);
    /// Shows dust where the ball bowled to the player bounces.
    void RaiseDust(Vector3 place);
    /// Called with the player's camera in each frame. `ball` is the position of the hit ball.
    void SeenFrom(const Engine::Camera& camera, Vector3 ball) {
        flock->SeeFrom(camera, ball);
        Place()->SeeFrom(camera.Object().Position());
    }
    /// Position of the camera behind the batter. The real position differs by at most 1 m.
    static constexpr Vector3 BattingEye{0, 2.6f, 28.2f};
    /// True if a camera at `eye` is behind the batter; false if it follows a ball or shows the batter from the front.
    static bool IsBehindBatter(Vector3 eye) { return (eye - BattingEye).Length() < 3; }
    /// Shows a sign with the ball's runs: where the ball has stopped in the field, or beside the batter after a miss.
    void BallLies(Logic::ScoreType scoreType, Vector3 position, bool isPlayer);
    /// Called when the runs of the player's ball are known; -2: a wicket. Celebrates a four or a six.
    void BallResult(int runs);
    /// Moves the remaining fireworks to a place in front of the camera, because the camera has turned away from the ball.
    void CelebrateBefore(const Engine::SceneObject& camera);
    /// Hides the sign with the player's runs, because the score now includes them.
    void BallIsCounted();
    /// Hides the line that shows when to tap. Called when the camera turns to the batter, because a corner of the line would be visible.
    void HideTimingLine() { gameHitTimingReferences->SetHitTimingActive(false); }
    void DoRoundEndEffects(bool isCelebrated, bool isLeftHander);
    void DoVictoryEffects(bool didWin, bool isLeftHander);
    /// Hides the birds at the end of a match, when panels cover the field.
    void SendBirdsAway() { flock->Object().SetActive(false); }

private:
    void OnCreate() override;
    void OnDestroy() override;
    Engine::Routine dismiss(float delay, bool isPlayer);
    Engine::Routine escape(float delay, bool isPlayer);

    Field<Engine::Handle<StumpsBowledEffect>> stumpsEffectPlayer{this, "stumpsEffectPlayer"}, stumpsEffectOpponent{this, "stumpsEffectOpponent"};
    Field<Engine::Handle<StadiumScoringEffects>> scoringEffects{this, "scoringEffects"}, opponentScoringEffects{this, "opponentScoringEffects"};
    Field<Engine::SceneObject> victoryEffectsObj{this, "victoryEffectsObj"}, roundWonEffectsObj{this, "roundWonEffectsObj"};
    Field<Engine::Handle<GameHitTimingIndicatorReferences>> gameHitTimingReferences{this, "gameHitTimingReferences"};
    Field<Engine::Handle<Engine::Particles>> dust{this, "dust"};
    Field<Engine::Handle<Flock>> flock{this, "flock"};
    Field<std::vector<Engine::SceneObject>> highQualityObjects{this, "highQualityObjects", Engine::Optional};
    /// Objects that are hidden in a stadium's file and appear when a match is set up. No stadium has any at present.
    Field<std::vector<Engine::SceneObject>> tutorialOffObjects{this, "tutorialOffObjects", Engine::Optional};
    bool _showsTimingLine = false;
};

/// The stadium's camera set-ups.
class StadiumEnvironmentReferences final : public Engine::Component {
public:
    static inline Engine::Handle<StadiumEnvironmentReferences> Instance;

    Field<Engine::Handle<CameraBehaviourSetup>> BowlerSelectCameraSetup{this, "BowlerSelectCameraSetup"};
    /// `splitScreenCameraDataSetup`: camera set-ups for the opponent's part of the split screen. If it isn't set, `cameraDataSetup` is used for both
    /// parts of the split screen.
    Field<StadiumCameraData> cameraDataSetup{this, "cameraDataSetup"},
        splitScreenCameraDataSetup{this, "splitScreenCameraDataSetup", Engine::Optional};
    Field<Engine::Handle<CameraBehaviourSetup>> roundEndCamera{this, "roundEndCamera"}, victoryCamera{this, "victoryCamera"},
        roundEndCamera_Opponent{this, "roundEndCamera_Opponent"}, eventEndCamera{this, "eventEndCamera"};
    /// Shows the batter after a miss, after the ball has stopped, and at the end of an over.
    Field<Engine::Handle<CameraBehaviourSetup>> restCamera{this, "restCamera"};

    /// Chooses the camera set-up that follows a hit ball.
    Engine::Handle<CameraBehaviourSetup> GetStadiumCameraForHitZone(Logic::BattingHitZone hitZone, float force, bool isPlayerSide) const;

private:
    void OnCreate() override;
    void OnDestroy() override;
};

struct StadiumTargetData : Engine::Record {
    Field<Logic::BattingHitZone> targetHitZone{this, "targetHitZone"};
    Field<Engine::SceneObject> targetObjRef{this, "targetObjRef"};
};

class StadiumTargetReferences final : public Engine::Component, public Logic::IStadiumTargets {
public:
    static inline Engine::Handle<StadiumTargetReferences> Instance;

    Field<std::vector<StadiumTargetData>> allStadiumTargets{this, "allStadiumTargets"};
    std::optional<Vector3> GetTargetForHittingZone(Logic::BattingHitZone zone) const override;

private:
    void OnCreate() override;
    void OnDestroy() override;
};

}
