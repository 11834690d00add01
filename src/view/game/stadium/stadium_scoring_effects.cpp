#include "view/game/stadium/stadium_scoring_effects.h"
#include "engine/world/body.h"
#include "logic/game/ball/pitch.h"
#include "tech/general/log.h"
#include "view/core/audio_manager.h"
#include "view/core/vibration_manager.h"
#include "view/game/game_physical.h"
#include "view/game/stadium/stadium_references.h"

namespace View {

static const Engine::Components::Known<StadiumScoringEffects> knownScoringEffects("StadiumScoringEffects");
static const Engine::Components::Known<StadiumRippleTriggerEffects> knownRippleTriggerEffects("StadiumRippleTriggerEffects");

static constexpr float RopeBrightness = 4; // of the boundary rope after a four or six; its usual glow is 0

// ---- effects of one side of a match; it is agreed that all their waves last `sixRippleDuration`

void StadiumScoringEffects::SetDefaults() {
    CalmDown();
    HideRest();
}

/// Returns the nearest position in front of a stand, because some stadiums have an open side.
static Vector3 inFrontOfStand(Vector3 place) {
    constexpr float Inwards = 18; // minimum distance from the ends of the stand, in degrees
    const float here = std::atan2(place.X, place.Z - Stadium::Middle) / Engine::DegreesToRadians;
    float turn = 360;
    for (const auto& stand : StadiumSceneReferences::Place()->Description()->Stands.Get()) {
        const float half = (stand->To - stand->From) / 2, off = Stadium::FromMiddleOf(stand->From, stand->To, here),
                    most = std::max(half - Inwards, 0.f);
        const float there = half < 180 ? std::clamp(off, -most, most) - off : 0;
        if (std::abs(there) < std::abs(turn)) turn = there;
    }
    const Vector3 middle{0, place.Y, Stadium::Middle};
    return middle + Engine::Quaternion::FromAngles({0, turn, 0}) * (place - middle);
}

void StadiumScoringEffects::CelebrateAt(Vector3 place, float lower) {
    for (const auto* all : {&fourPFX.Get(), &sixPFX.Get()})
        for (const auto& particles : *all) {
            // confetti comes from the spectators
            particles->Object().SetPosition(&particles == &all->front() ? inFrontOfStand(place) : place - Vector3{0, lower, 0});
            particles->Object().LookAt({0, place.Y, Logic::Pitch::StumpsZ}); // turns the effect's x axis parallel to the boards
        }
}

void StadiumScoringEffects::CalmDown() {
    ++_reset;
    for (const auto* all : {&fourPFX.Get(), &sixPFX.Get()})
        for (const auto& particles : *all) particles->Stop();
    lightRope({}, 0);
    showOnBoards(defaultLEDEffects);
    for (const auto* one : {&playerSixBounceEffect, &opponentSixBounceEffect, &playerFourRippleEffect, &opponentFourRippleEffect,
                            &playerSixRippleEffect, &opponentSixRippleEffect})
        if (one->Exists()) (*one)->Hide();
    updateCrowd(defaultCrowdAmplitudeValue, false);
    exciteCrowd({}, 0);
}

void StadiumScoringEffects::PlayerHitEffect(const Engine::Ref<const Logic::BattingAction>& battingAction, float hitForce) {
    if (!battingAction) return Tech::Log::Error("StadiumScoringEffects.PlayerHitEffect => Bat Action is null"); // agreed, but no caller does this
    const float lost = battingAction->HitForce - hitForce; // how much weaker the hit was than this shot can be
    if (lost < 25 && hitForce > 0) updateCrowd(lost < 10 ? sixCrowdAmplitudeValue : fourCrowdAmplitudeValue, true);
}

void StadiumScoringEffects::ShowRest(Logic::ScoreType scoreType, Vector3 position) {
    const auto place = static_cast<std::size_t>(scoreType); // out of range if `restEffects` has no sign for this score
    if (place < restEffects->size()) (*restEffects)[place]->Show(position, sixRippleDuration);
}

void StadiumScoringEffects::HideRest() {
    for (const auto& one : restEffects.Get()) one->Hide();
    if (outEffect.Exists()) outEffect->Hide();
    // the newest sign may belong to a boundary or to the area for two or three runs
    if (!restEffects->empty()) GroundSign::HideNewestSign(restEffects->front()->Object().Layer());
}

void StadiumScoringEffects::BoundaryEffect(Logic::ScoreType scoreType, Vector3 position, bool isPlayer) {
    const bool isSix = scoreType == Logic::ScoreType::Six;
    _awaitsLanding = isSix;
    const auto& wave =
        isPlayer ? (isSix ? playerSixRippleEffect : playerFourRippleEffect) : (isSix ? opponentSixRippleEffect : opponentFourRippleEffect);
    if (wave.Exists()) wave->Show(position, sixRippleDuration);
    if (!isPlayer) return;
    CelebrateAt({position.X, 5, position.Z});
    exciteCrowd(inFrontOfStand(position), isSix ? 1.f : 0.5f);
    celebrateBoundary(isSix); // `ScoreEffect` does this a second time when the score appears
    AudioManager::PlayInSection(AudioKey::fx_zone_4_hit);
    GameGlobals::VibrationManager->VibratePop();
}

void StadiumScoringEffects::BallHitsGroundEffect(bool isPlayer, Vector3 position) {
    const auto& wave = isPlayer ? playerSixBounceEffect : opponentSixBounceEffect;
    if (!std::exchange(_awaitsLanding, false) || !wave.Exists()) return;
    wave->Show(position, sixRippleDuration);
    if (!isPlayer) return;
    AudioManager::PlayInSection(AudioKey::fx_zone_6_hit);
    GameGlobals::VibrationManager->VibratePeek();
}

/// Celebrates a four or a six with boards, rope and particles.
void StadiumScoringEffects::celebrateBoundary(bool isSix) {
    showOnBoards(isSix ? sixLEDEffects : fourLEDEffects);
    lightRope(isSix ? sixEffectColour : fourEffectColour, RopeBrightness);
    for (const auto& particles : isSix ? sixPFX.Get() : fourPFX.Get()) particles->Play();
}

void StadiumScoringEffects::ScoreEffect(bool isSix) {
    celebrateBoundary(isSix);
    AudioManager::PlayInSection(AudioKey::fx_firework_spray);
    if (isSix)
        for (const auto& [key, delay] : {std::pair(AudioKey::fx_firework_small, 0.f), std::pair(AudioKey::fx_firework_big, 0.3f),
                                         std::pair(AudioKey::fx_firework_small, 0.8f), std::pair(AudioKey::fx_firework_big, 1.5f)})
            AudioManager::PlayInSection(key, delay);
    Run(resetAfter(isSix ? sixEffectDuration : fourEffectDuration));
}

void StadiumScoringEffects::PlayerOutEffect() {
    showOnBoards(outLEDEffects);
    updateCrowd(wicketCrowdAmplitudeValue, true);
    if (outEffect.Exists()) outEffect->Show({0, 0, Logic::Pitch::StumpsZ}, sixRippleDuration);
    Run(resetAfter(5));
}

/// Resets the effects after some seconds, unless a newer event has happened.
Engine::Routine StadiumScoringEffects::resetAfter(float seconds) {
    const int mine = ++_reset;
    co_await Engine::Seconds(seconds);
    if (mine == _reset) SetDefaults();
}

void StadiumScoringEffects::DoVictoryCrowd(bool isWin) {
    StopRoutines(); // the reset after the last ball would end the celebration
    updateCrowd(VictoryCrowdAmplitudeValue, true);
    showOnBoards(isWin ? VictoryLEDEffects : LossLEDEffects);
}

void StadiumScoringEffects::updateCrowd(float amplitude, bool celebrate) {
    const auto& crowd = crowdMeshRenderer.Get();
    if (crowd.empty()) return;
    for (const auto& renderer : crowd) {
        renderer->Shading()->Set("_FlipbookSpeed", celebrate ? celebrateFlipbookSpeed.Get() : defaultFlipbookSpeed.Get());
        renderer->Shading()->Set("_Celebrate", celebrate ? 1 : 0);
    }
    Run(moveCrowd(crowd.front()->Shading()->Number("_Amplitude"), amplitude));
}

/// Makes spectators around a place cheer until `CalmDown`.
void StadiumScoringEffects::exciteCrowd(Vector3 place, float strength) {
    for (const auto& renderer : crowdMeshRenderer.Get()) renderer->Shading()->Set("_RingPos", Engine::Vector4{place.X, strength, place.Z, 0});
}

Engine::Routine StadiumScoringEffects::moveCrowd(float from, float to) {
    const int mine = ++_crowdMove;
    for (float share = 0; mine == _crowdMove;) {
        for (const auto& renderer : crowdMeshRenderer.Get()) renderer->Shading()->Set("_Amplitude", from + (to - from) * share);
        if (share >= 1) co_return;
        co_await Engine::NextFrame();
        constexpr float Lasts = 0.5f; // seconds
        share = std::min(share + Tech::Service::DeltaTimeInSeconds / Lasts, 1.f);
    }
}

void StadiumScoringEffects::showOnBoards(const Engine::Ref<StadiumEffectLEDSetup>& setup) {
    if (!setup || !ledMeshRenderer.Exists()) return;
    const auto& board = ledMeshRenderer->Shading();
    const bool isNew = board->Number("_Tile") != static_cast<float>(setup->tileID);
    board->Set("_Tile", setup->tileID.Get());
    if (!_boards) _boards = board->Get<Colour>("_Colour"); // the stadium's default colour
    board->Set("_Colour", setup->primaryColour.IsSet ? setup->primaryColour.Get() : *_boards);
    board->Set("_TextColour", setup->textColour.Get());
    board->Set("_Flames", setup->doFlames ? 1 : 0);
    board->Set("_WideDisplay", setup->doWideDisplay ? 1 : 0);
    if (!isNew) return; // the boards already show this text: the same event is reported twice, first by the ball and then by the score
    ++_textMove;
    if (setup->tileID != 0) Run(letTextIn()); // 0: the game's name, which appears without an animation
}

Engine::Routine StadiumScoringEffects::letTextIn() {
    const int mine = _textMove;
    for (float time = 0; time < 1 && mine == _textMove; time += Tech::Service::DeltaTimeInSeconds) {
        ledMeshRenderer->Shading()->Set("_TimeTest", time);
        co_await Engine::NextFrame();
    }
    if (mine == _textMove) ledMeshRenderer->Shading()->Set("_TimeTest", 1.f);
}

void StadiumScoringEffects::lightRope(Colour colour, float brightness) {
    if (!boundaryRopeMeshRenderer.Exists()) return;
    boundaryRopeMeshRenderer->Shading()->Set("_Brightness", brightness);
    boundaryRopeMeshRenderer->Shading()->Set("_Tint", colour);
}

// ---- the two- and three-run areas

void StadiumRippleTriggerEffects::OnTriggerExit(Engine::Collider& other) {
    if (other.Object().Tag() != "Player Hit Ball") return;
    const bool isPlayer = other.Object().Layer() == MatchLayers::PlayerHitBall;
    if (!isPlayer && other.Object().Layer() != MatchLayers::OpponentHitBall) return; // the invisible ball of a bot
    const auto& wave = isPlayer ? rippleMeshRenderer_Player : rippleMeshRenderer_Opponent;
    if (!wave.Exists()) return;
    if (isPlayer) AudioManager::PlayInSection(_object.Tag() == "Two Detection" ? AudioKey::fx_zone_2_hit : AudioKey::fx_zone_3_hit);
    constexpr float Rolls = 1.5f; // metres; below this height, the ball is rolling
    const Vector3 place = other.Object().Position();
    wave->Show(place, rippleDuration, place.Y < Rolls);
}

}
