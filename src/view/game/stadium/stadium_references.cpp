#include "view/game/stadium/stadium_references.h"
#include "logic/core/globals.h"
#include "logic/game/ball/hit_assist.h"
#include "logic/game/ball/pitch.h"
#include "logic/game/client_game_runner.h"
#include "logic/screens/models/game_screen_model.h"
#include "view/game/game_physical.h"

namespace View {

static const Engine::Components::Known<StadiumSceneReferences> knownSceneReferences("StadiumSceneReferences");
static const Engine::Components::Known<StadiumEnvironmentReferences> knownEnvironmentReferences("StadiumEnvironmentReferences");
static const Engine::Components::Known<StadiumTargetReferences> knownTargetReferences("StadiumTargetReferences");

// ---- events of a match

void StadiumSceneReferences::OnCreate() {
    Instance = Self(this);
    victoryEffectsObj->SetActive(false);
    // Shows each sign once now, because creating it later would delay a frame while a ball is in the air.
    for (const auto& sign : _object.Parent().GetAllBelow<GroundSign>()) {
        sign->Object().SetActive(true);
        sign->Hide();
    }
}
void StadiumSceneReferences::OnDestroy() {
    if (Instance == Self(this)) Instance = nullptr; // `Instance` may already be the next stadium, which must stay set
}

Engine::Handle<Stadium> StadiumSceneReferences::Place() {
    return Instance.Exists() ? Instance->Object().Parent().Get<Stadium>() : Engine::Handle<Stadium>();
}

bool StadiumSceneReferences::HasWhiteBall() {
    const auto stadium = Place();
    return stadium.Exists() && stadium->Description()->IsNight;
}

void StadiumSceneReferences::SetStadiumForQuality(Logic::DeviceCapabilityLevel capabilityLevel) {
    for (const auto& object : highQualityObjects.Get()) object.SetActive(capabilityLevel != Logic::DeviceCapabilityLevel::Low);
}

void StadiumSceneReferences::SetStadiumForGameMode(Logic::ModeType mode) {
    for (const auto& object : tutorialOffObjects.Get()) object.SetActive(true);
    const auto match = Logic::Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>();
    _showsTimingLine = mode != Logic::ModeType::Limited_Attempt && Logic::HitAssist::IsShownAt(*match->GameRunner->GameModel.Settings->StadiumData);
    gameHitTimingReferences->SetHitTimingActive(_showsTimingLine);
    gameHitTimingReferences->SetGlowing(mode == Logic::ModeType::Tutorial);
}

void StadiumSceneReferences::ResetEffects() {
    victoryEffectsObj->SetActive(false);
    scoringEffects->SetDefaults();
}
void StadiumSceneReferences::ResetOpponentEffects() { opponentScoringEffects->SetDefaults(); }

void StadiumSceneReferences::TurnStarted() {
    stumpsEffectPlayer->StopRoutines(); // cancels delayed effects of the previous ball on the stumps and signs
    scoringEffects->HideRest();
    scoringEffects->CelebrateAt({0, -4, -52}, 6); // initial place of the fireworks: above the bowler in the image
    flock->Settle();
    stumpsEffectPlayer->ResetStumps();
    gameHitTimingReferences->SetHitTimingActive(_showsTimingLine);
}

void StadiumSceneReferences::OpponentTurnStarted() {
    stumpsEffectOpponent->StopRoutines();
    ResetOpponentEffects();
    stumpsEffectOpponent->ResetStumps();
}

/// The line is used only if the stadium shows beginners when to tap. Otherwise, its object was never active, so its parts don't exist.
void StadiumSceneReferences::AlignTimingLine(const Logic::BowlingAction& delivery) {
    if (_showsTimingLine) gameHitTimingReferences->SetHitTimingBar(delivery);
}

void StadiumSceneReferences::BallReleased() { flock->Watch(); }

void StadiumSceneReferences::BallHit(const Engine::Ref<const Logic::BattingAction>& battingAction, float hitForce, bool isPlayer) {
    if (isPlayer) flock->FlyUp();
    (isPlayer ? scoringEffects : opponentScoringEffects)->PlayerHitEffect(battingAction, hitForce);
}

/// The stumps of each side own the delayed effects of this side, so that the other side's next ball doesn't cancel them.
void StadiumSceneReferences::BatterDismissal(float delayToStumps, bool isPlayer) {
    (isPlayer ? stumpsEffectPlayer : stumpsEffectOpponent)->Run(dismiss(delayToStumps, isPlayer));
}

Engine::Routine StadiumSceneReferences::dismiss(float delay, bool isPlayer) {
    if (delay > 0) co_await Engine::Seconds(delay);
    (isPlayer ? stumpsEffectPlayer : stumpsEffectOpponent)->BowlStumps();
    (isPlayer ? scoringEffects : opponentScoringEffects)->PlayerOutEffect();
}

void StadiumSceneReferences::BatterEscapes(float delayToStumps, bool isPlayer) {
    (isPlayer ? stumpsEffectPlayer : stumpsEffectOpponent)->Run(escape(delayToStumps, isPlayer));
}

Engine::Routine StadiumSceneReferences::escape(float delay, bool isPlayer) {
    if (delay > 0) co_await Engine::Seconds(delay);
    BallLies(Logic::ScoreType::Zero, {0, 0, Logic::Pitch::StumpsZ}, isPlayer);
}

void StadiumSceneReferences::GroundHitPlayer(Vector3 position) { scoringEffects->BallHitsGroundEffect(true, position); }
void StadiumSceneReferences::GroundHitOpponent(Vector3 position) { opponentScoringEffects->BallHitsGroundEffect(false, position); }

void StadiumSceneReferences::BoundaryHitPlayer(Logic::ScoreType scoreType, Vector3 position) {
    scoringEffects->BoundaryEffect(scoreType, position, true);
}
void StadiumSceneReferences::BoundaryHitOpponent(Logic::ScoreType scoreType, Vector3 position) {
    opponentScoringEffects->BoundaryEffect(scoreType, position, false);
}

void StadiumSceneReferences::RaiseDust(Vector3 place) {
    constexpr float AsItIs = 16; // distance in metres at which dust has its normal size; farther dust is enlarged, so that it stays visible
    const auto cloud = dust->Object();
    cloud.SetPosition({place.X, 0.05f, place.Z});
    cloud.LookAt(BattingEye);
    cloud.SetLocalScale(Vector3{1, 1, 1} * std::clamp((BattingEye - place).Length() / AsItIs, 0.6f, 3.f));
    dust->Play();
}

void StadiumSceneReferences::BallLies(Logic::ScoreType scoreType, Vector3 position, bool isPlayer) {
    (isPlayer ? scoringEffects : opponentScoringEffects)->ShowRest(scoreType, position);
}

void StadiumSceneReferences::BallResult(int runs) {
    if (runs < 4) scoringEffects->CalmDown(); // the sign with the runs stays
    else scoringEffects->ScoreEffect(runs == 6);
}

void StadiumSceneReferences::CelebrateBefore(const Engine::SceneObject& camera) {
    const Vector3 place = camera.Position() + camera.Rotation() * Vector3{0, 0, 65};
    scoringEffects->CelebrateAt({place.X, -4, place.Z}, 9);
}

void StadiumSceneReferences::BallIsCounted() { scoringEffects->HideRest(); }

void StadiumSceneReferences::DoRoundEndEffects(bool isCelebrated, bool isLeftHander) {
    gameHitTimingReferences->SetHitTimingActive(false);
    roundWonEffectsObj->SetActive(false); // restarts the effect
    roundWonEffectsObj->SetLocalScale({isLeftHander ? -1.f : 1.f, 1, 1});
    roundWonEffectsObj->SetActive(isCelebrated);
}

void StadiumSceneReferences::DoVictoryEffects(bool didWin, bool isLeftHander) {
    // Rotation of the effects for left-handers in degrees. Mirroring isn't possible, because left- and right-handers both stand on the left of the
    // camera's image.
    constexpr float ToLeftHandersPicture = -128;
    gameHitTimingReferences->SetHitTimingActive(false);
    victoryEffectsObj->SetAngles({0, isLeftHander ? ToLeftHandersPicture : 0, 0});
    victoryEffectsObj->SetActive(true);
    Tech::SceneObjectUtility::SetLayerRecursively(victoryEffectsObj, MatchLayers::OfSide(didWin));
    scoringEffects->DoVictoryCrowd(didWin);
    opponentScoringEffects->DoVictoryCrowd(!didWin);
}

// ---- cameras and surroundings

void StadiumEnvironmentReferences::OnCreate() { Instance = Self(this); }
void StadiumEnvironmentReferences::OnDestroy() {
    if (Instance == Self(this)) Instance = nullptr;
}

Engine::Handle<CameraBehaviourSetup> StadiumEnvironmentReferences::GetStadiumCameraForHitZone(Logic::BattingHitZone hitZone, float force,
                                                                                              bool isPlayerSide) const {
    Tech::Log::Info("Get stadium camera for a force of " + Engine::ToText(force));
    return (isPlayerSide || !splitScreenCameraDataSetup.IsSet ? cameraDataSetup : splitScreenCameraDataSetup)->SelectCamera(hitZone, force);
}

// ---- targets of shots

void StadiumTargetReferences::OnCreate() {
    Instance = Self(this);
    IStadiumTargets::Instance = this;
}
void StadiumTargetReferences::OnDestroy() {
    if (IStadiumTargets::Instance != this) return;
    IStadiumTargets::Instance = nullptr;
    Instance = nullptr;
}

std::optional<Vector3> StadiumTargetReferences::GetTargetForHittingZone(Logic::BattingHitZone zone) const {
    for (const auto& target : allStadiumTargets.Get())
        if (target->targetHitZone == zone) return target->targetObjRef->Position();
    return {};
}

}
