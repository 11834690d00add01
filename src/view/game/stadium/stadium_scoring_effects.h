#pragma once
#include "engine/world/effects.h"
#include "logic/game/ball/batting_action.h"
#include "logic/game/round_score.h"
#include "view/game/stadium/ground_sign.h"

namespace View {

/// The text and colours of the LED boards.
struct StadiumEffectLEDSetup : Engine::Record {
    Field<int> tileID{this, "tileID", 0};
    Field<Colour> primaryColour{this, "primaryColour", Engine::Optional}, textColour{this, "textColour", Colour{1, 0.85f, 0.3f}};
    Field<bool> doFlames{this, "doFlames", false}, doWideDisplay{this, "doWideDisplay", false};
};

/// Shows the events of one side of a match. The player's side controls spectators, boards and the boundary rope. Both sides have signs and waves on
/// the grass. Each side has its own component, in which the fields for the other side stay empty.
class StadiumScoringEffects final : public Engine::Component {
public:
    void SetDefaults();
    /// Ends all effects except the signs for up to three runs and for a wicket.
    void CalmDown();
    void PlayerHitEffect(const Engine::Ref<const Logic::BattingAction>& battingAction, float hitForce);
    /// Called when a ball touches the ground behind the boundary. Shows a wave where a six lands, but not at its next bounces.
    void BallHitsGroundEffect(bool isPlayer, Vector3 position);
    /// Shows the ball's runs where it has stopped inside the boundary, or beside the batter if it was missed.
    void ShowRest(Logic::ScoreType scoreType, Vector3 position);
    void HideRest();
    /// Called when a ball crosses the boundary, for a four or a six.
    void BoundaryEffect(Logic::ScoreType scoreType, Vector3 position, bool isPlayer);
    /// Moves confetti and fireworks to a place that the camera shows. `lower`: moves the fireworks down by this number of metres, for cameras that
    /// show little of the sky.
    void CelebrateAt(Vector3 place, float lower = 0);
    /// Celebrates a four or a six on the player's side when the score appears. Resets all effects after some seconds.
    void ScoreEffect(bool isSix);
    /// Shows the sign "OUT" beside the batter and a wave at the stumps. On the player's side, boards and spectators also react. Resets all effects
    /// after 5 s, unless a newer event has happened.
    void PlayerOutEffect();
    void DoVictoryCrowd(bool isWin);

private:
    void OnCreate() override { SetDefaults(); }
    void updateCrowd(float amplitude, bool celebrate);
    void exciteCrowd(Vector3 place, float strength);
    Engine::Routine moveCrowd(float from, float to);
    void showOnBoards(const Engine::Ref<StadiumEffectLEDSetup>& setup);
    Engine::Routine letTextIn();
    void lightRope(Colour colour, float brightness);
    void celebrateBoundary(bool isSix);
    Engine::Routine resetAfter(float seconds);

    Field<Handle<MeshRenderer>> ledMeshRenderer{this, "ledMeshRenderer", Engine::Optional},
        boundaryRopeMeshRenderer{this, "boundaryRopeMeshRenderer", Engine::Optional};
    Field<std::vector<Handle<MeshRenderer>>> crowdMeshRenderer{this, "crowdMeshRenderer", Engine::Optional};
    Field<Handle<GroundSign>> playerSixBounceEffect{this, "playerSixBounceEffect", Engine::Optional},
        opponentSixBounceEffect{this, "opponentSixBounceEffect", Engine::Optional},
        playerFourRippleEffect{this, "playerFourRippleEffect", Engine::Optional},
        opponentFourRippleEffect{this, "opponentFourRippleEffect", Engine::Optional},
        playerSixRippleEffect{this, "playerSixRippleEffect", Engine::Optional},
        opponentSixRippleEffect{this, "opponentSixRippleEffect", Engine::Optional};
    /// The signs for no, one, two and three runs.
    Field<std::vector<Handle<GroundSign>>> restEffects{this, "restEffects", Engine::Optional};
    Field<Handle<GroundSign>> outEffect{this, "outEffect", Engine::Optional};
    Field<float> defaultCrowdAmplitudeValue{this, "defaultCrowdAmplitudeValue", 0.06f};
    Field<StadiumEffectLEDSetup> defaultLEDEffects{this, "defaultLEDEffects", Engine::Optional};
    Field<Colour> fourEffectColour{this, "fourEffectColour", Colour{0.4f, 0.8f, 1}};
    Field<float> fourEffectDuration{this, "fourEffectDuration", 2.5f};
    /// The first particles of `fourPFX` and of `sixPFX` are confetti, which comes from the spectators; the others are fireworks.
    Field<std::vector<Handle<Engine::Particles>>> fourPFX{this, "fourPFX", Engine::Optional};
    Field<float> fourCrowdAmplitudeValue{this, "fourCrowdAmplitudeValue", 0.3f};
    Field<StadiumEffectLEDSetup> fourLEDEffects{this, "fourLEDEffects", Engine::Optional};
    Field<Colour> sixEffectColour{this, "sixEffectColour", Colour{1, 0.5f, 0.2f}};
    Field<float> sixEffectDuration{this, "sixEffectDuration", 3.f}, sixRippleDuration{this, "sixRippleDuration", 1.2f};
    Field<std::vector<Handle<Engine::Particles>>> sixPFX{this, "sixPFX", Engine::Optional};
    Field<float> sixCrowdAmplitudeValue{this, "sixCrowdAmplitudeValue", 0.55f};
    Field<StadiumEffectLEDSetup> sixLEDEffects{this, "sixLEDEffects", Engine::Optional};
    Field<float> wicketCrowdAmplitudeValue{this, "wicketCrowdAmplitudeValue", 0.25f};
    Field<StadiumEffectLEDSetup> outLEDEffects{this, "outLEDEffects", Engine::Optional};
    Field<float> VictoryCrowdAmplitudeValue{this, "VictoryCrowdAmplitudeValue", 0.6f};
    Field<StadiumEffectLEDSetup> VictoryLEDEffects{this, "VictoryLEDEffects", Engine::Optional},
        LossLEDEffects{this, "LossLEDEffects", Engine::Optional};
    Field<float> defaultFlipbookSpeed{this, "defaultFlipbookSpeed", 10.f}, celebrateFlipbookSpeed{this, "celebrateFlipbookSpeed", 150.f};
    bool _awaitsLanding = false; // true from the moment when a six crosses the boundary until it lands
    std::optional<Colour> _boards; // the colour of the boards before their first change
    // Counters that cancel older coroutines: only the latest coroutine of each kind continues.
    int _crowdMove = 0, _textMove = 0, _reset = 0;
};

/// Component of the volumes for two and three runs. If a hit ball leaves the volume close to the ground, shows a wave and the runs there.
class StadiumRippleTriggerEffects final : public Engine::Component {
private:
    void OnTriggerExit(Engine::Collider& other) override;

    Field<Handle<GroundSign>> rippleMeshRenderer_Player{this, "rippleMeshRenderer_Player", Engine::Optional},
        rippleMeshRenderer_Opponent{this, "rippleMeshRenderer_Opponent", Engine::Optional};
    Field<float> rippleDuration{this, "rippleDuration", 1.6f};
};

}
