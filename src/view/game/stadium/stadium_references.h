#pragma once
// What a match asks of the stadium that is open. Each `Instance` is none while no stadium is; ask before calling.
#include "logic/game/ball/stadium_targets.h"
#include "logic/game/game_mode.h"
#include "logic/game/round_score.h"
#include "view/game/cameras/camera_behaviour_setup.h"
#include "view/game/stadium/flock.h"
#include "view/game/stadium/game_hit_timing_indicator_references.h"
#include "view/game/stadium/stadium_scoring_effects.h"
#include "view/game/stadium/stadium.h"
#include "view/game/stadium/stumps_bowled_effect.h"

namespace View {

/// How the place answers to what happens: crowd, boards, rope, stumps, fireworks. Each side of the split screen has its own effects.
class StadiumSceneReferences final : public Engine::Component {
public:
    static inline Engine::Handle<StadiumSceneReferences> Instance;
    /// By name one may find a picture of it in the lobby.
    static Engine::Handle<Stadium> Place();
    /// Under floodlights; by day, and where no match is played, it is red.
    static bool HasWhiteBall();

    void SetStadiumForQuality(int capabilityLevel);
    void SetStadiumForGameMode(Logic::ModeType mode);
    void ResetEffects();
    void ResetOpponentEffects();
    /// Before each ball.
    void TurnStarted();
    /// Shows beginners where on the pitch a perfect tap falls.
    void AlignTimingLine(const Logic::BowlingAction& delivery);
    /// It is on its way to the player's bat.
    void BallReleased();
    /// The crowd feels how good a strike is before it knows what becomes of it.
    void BallHit(const Engine::Ref<const Logic::BattingAction>& battingAction, float hitForce, bool isPlayer);
    /// The stumps fall after so many seconds: when the ball passes them.
    void BatterDismissal(float delayToStumps, bool isPlayer);
    /// The ball passes them, and was worth nothing.
    void BatterEscapes(float delayToStumps, bool isPlayer);
    void GroundHitPlayer(Vector3 position);
    void GroundHitOpponent(Vector3 position);
    void BoundaryHitPlayer(Logic::ScoreType scoreType, Vector3 position);
    void BoundaryHitOpponent(Logic::ScoreType scoreType, Vector3 position);
    /// Where the ball bowled to the player bounces.
    void RaiseDust(Vector3 place);
    /// The player looks on from here. `ball`: the struck one.
    void SeenFrom(const Engine::Camera& camera, Vector3 ball) {
        flock->SeeFrom(camera, ball);
        Place()->SeeFrom(camera.Object().Position());
    }
    /// From where the batter is looked at, within a metre.
    static constexpr Vector3 BattingEye{0, 2.6f, 28.2f};
    /// It has come to rest inside the rope.
    void BallLies(Logic::ScoreType scoreType, Vector3 position, bool isPlayer);
    void BallResult(int runs, bool isPlayer);
    /// It has turned away from where the ball went: what is still to burst for it does so in its sight.
    void CelebrateBefore(const Engine::SceneObject& camera);
    /// The player's own runs stand in the count now, and no longer in the ground.
    void BallIsCounted();
    /// A camera turns to who has batted: a corner of the line would stick into its picture.
    void HideTimingLine() { gameHitTimingReferences->SetHitTimingActive(false); }
    void DoRoundEndEffects(bool isCelebrated, bool isLeftHander);
    void DoVictoryEffects(bool didWin, bool isLeftHander);
    /// Panels lie over the ground from now on, and would cut them.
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
    Field<std::vector<Engine::SceneObject>> tutorialOffObjects{this, "tutorialOffObjects", Engine::Optional};
    /// A six has crossed the rope in this ball.
    bool boundaryHitPlayer = false, boundaryHitOpponent = false;
    bool _isShowingTutorialObjects = false;
};

/// The stadium's camera set-ups.
class StadiumEnvironmentReferences final : public Engine::Component {
public:
    static inline Engine::Handle<StadiumEnvironmentReferences> Instance;

    Field<Engine::Handle<CameraBehaviourSetup>> BowlerSelectCameraSetup{this, "BowlerSelectCameraSetup"};
    /// The small picture's are the same, unless the file names others.
    Field<StadiumCameraData> cameraDataSetup{this, "cameraDataSetup"},
        splitScreenCameraDataSetup{this, "splitScreenCameraDataSetup", Engine::Optional};
    Field<Engine::Handle<CameraBehaviourSetup>> roundEndCamera{this, "roundEndCamera"}, victoryCamera{this, "victoryCamera"},
        roundEndCamera_Opponent{this, "roundEndCamera_Opponent"}, eventEndCamera{this, "eventEndCamera"};
    /// On who has batted, until the next ball: after a miss, and after a ball that has come to rest.
    Field<Engine::Handle<CameraBehaviourSetup>> restCamera{this, "restCamera"};

    /// The one that follows a struck ball.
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
