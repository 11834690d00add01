/*
 * Puts one batter on the field together with his optional partner, his animation controller and a
 * bat trail of his own, and passes the events of a ball on to them. `Start` creates the trail,
 * `LoadAsync` loads it after the character, and `PostInstantiate` fetches the layout and connects
 * the parts. Only `Watch` and `LeaveAtEdgeOf` accept calls before the layout exists; the other
 * methods that use it need `PostInstantiate` to have run. The partner may be absent, so each use
 * of him is checked first.
 */
#include "view/game/cricketers/batter_physical.h"
#include "engine/core/device.h"
#include "logic/core/globals.h"
#include "logic/game/ball/pitch.h"
#include "logic/game/client_game_runner.h"
#include "logic/screens/models/game_screen_model.h"
#include "view/game/stadium/stadium_references.h"

namespace View {

BatterPhysical::BatterPhysical(Tech::Scope& scope, Engine::Ref<CardCharacterData> card, std::string name)
    : GamePhysical(scope, std::move(name)), _card(std::move(card)) {}
BatterPhysical::BatterPhysical(Tech::Scope& scope, std::uint32_t batterCardID, std::string name)
    : BatterPhysical(scope, GameGlobals::MetaData->CardCharacterData.At(batterCardID), std::move(name)) {}
// The batter is the first character card of the player's deck, so the deck must not be empty.
BatterPhysical::BatterPhysical(Tech::Scope& scope, const Logic::PlayerData& player, std::string name)
    : BatterPhysical(scope, player.CardDeck.CharacterDeckCardIDs.front(), std::move(name)) {}

void BatterPhysical::Start() {
    GamePhysical::Start();
    _shotTrail = AddDependant(Tech::New<BatTrailPhysical>(*Scope)); // owned by the batter, not by the match
}

Tech::Routine BatterPhysical::LoadAsync() {
    co_await GamePhysical::LoadAsync();
    co_await loadDownloadedTemplate("Game/Batter/Characters/");
    co_await _shotTrail->LoadAsync();
}

void BatterPhysical::PostInstantiate() {
    _layout = SceneObject.Get<BatterObjLayout>();
    // Runs before the controller exists, which is why `Reset` checks for it. `UpdateBat` has no
    // such check and must come after the controller is created.
    Reset(Logic::BowlerHand::Right);
    _animatorController = AddDependant(Tech::New<View::BatterAnimatorController>(_layout->BatterAnimator));
    UpdateBat(CardID());
    _shotTrail->Instantiate();
    _shotTrail->SetParent(_layout->ShotTrailParent, false);
    _shotTrail->SetTrailActive(false);
}

void BatterPhysical::UpdateBat(std::uint32_t batCardID) {
    const auto& card = *Logic::MetaData::Instance->CardCharacterData.At(batCardID);
    // Only the batting hand is taken from the card; the figure's looks are set in
    // `SetBatterLayer`.
    _animatorController->MirrorAnimation(card.BattingHand == Logic::BowlerHand::Left);
}

void BatterPhysical::SetBatterLayer(bool isPlayerBatter) {
    const Team team = isPlayerBatter ? Team::Mine : Team::Theirs;
    _layout->Figure->Dress(CardID(), team);
    // The partner gets card 12, or 20 if the batter himself is 12, so that the two never look the
    // same.
    if (const auto partner = _layout->Partner.Get()) partner->Dress(CardID() == 12 ? 20 : 12, team); // the partner has no card of his own
    Tech::SceneObjectUtility::SetLayerRecursively(SceneObject, MatchLayers::OfSide(isPlayerBatter));
}

void BatterPhysical::ShowAll(bool on) {
    // Affects the batters of both sides, not just this one.
    for (const auto& batter : IterateOverTransients<BatterPhysical>()) batter->SetActive(on);
}

void BatterPhysical::ShowPartner(bool on) {
    if (const auto partner = _layout->Partner.Get()) partner->Object().SetActive(on);
}

Engine::SceneObject BatterPhysical::GetBatterIntroLookAt(bool playerSide) const {
    return playerSide ? _layout->BatterIntroLookAt_PlayerSide : _layout->BatterIntroLookAt_OpponentSide;
}

void BatterPhysical::StartParticleEffects() {
    _layout->FlashparticleParticlesystem->Play();
    _layout->Streaks->Play();
}

void BatterPhysical::StopParticleEffects() {
    _layout->FlashparticleParticlesystem->Stop();
    _layout->Streaks->Stop();
    // The trail is hidden here too, although `StartParticleEffects` doesn't show it.
    _shotTrail->SetTrailActive(false);
}

void BatterPhysical::SetParticleEffectsValues(Vector3 position, Vector3 way, float offsetFromPerfect) {
    const auto& runner = Logic::Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameRunner;
    const int difference = runner ? runner->HumanPlayerView->SkillDifference() : 0; // `runner` is null in the practice nets
    const float range = Logic::BatterStats::GetCurrentTimingRange(difference);
    // With a range of 0.2, an offset of 0.05 gives 0.05 / 0.1 = 0.5, a flash halfway between the
    // largest and the smallest size. Early taps have negative offsets and are clamped to 0, the
    // largest size.
    const float off = std::clamp(offsetFromPerfect / (range * 0.5f), 0.f, 1.f); // 0: perfect or early, 1: as late as a hit can be
    const auto flash = _layout->FlashparticleParticlesystem->Object();
    constexpr Vector3 eye = StadiumSceneReferences::BattingEye;
    const Vector3 behind = (position - eye).Normalised() * 0.5f; // behind bat and ball, so that the flash doesn't hide them
    flash.SetPosition(position + behind);
    // The position must be set first, because the direction to the eye is computed from it.
    flash.SetRotation(Engine::Quaternion::Looking(eye - flash.Position(), way)); // the effect's up axis points along the ball's path
    flash.SetLocalScale(Vector3{1, 1, 1} * (maxParticleSize + (minParticleSize - maxParticleSize) * off));
}

void BatterPhysical::Reset(Logic::BowlerHand handedness) {
    const bool isLeft = handedness == Logic::BowlerHand::Left;
    SceneObject.SetPosition(isLeft ? BatterSpawnPos_Left : BatterSpawnPos_Right);
    const auto partner = _layout->Partner.Get();
    if (!partner) return;
    // Places the partner where the batter doesn't hide him. On tablets, the opponent's part of the split screen covers the right side.
    const auto screen = Engine::Display().Size;
    // A 2400 x 1080 screen is wider than 1080 * 1.7 = 1836, so the partner stands at -3; on 2048 x
    // 1536 the limit is 2611 and he stands at 4.2. The sign of `x` also decides which way he is
    // turned below.
    const float x = isLeft ? 3.f : screen.X > screen.Y * 1.7f ? -3.f : 4.2f;
    partner->Object().SetPosition({x, 0, Logic::Pitch::BowlersStumpsZ + 1.3f});
    partner->Object().SetAngles({0, x > 0 ? -20.f : 20.f, 0});
    // `LastBall` must be read before the controller's `ResetAnimation`, which clears the miss and
    // the boundary; afterwards the partner would no longer react to the ball.
    const std::string last = _animatorController ? _animatorController->LastBall() : "";
    // Without a result to react to, the counter cycles through three waiting animations, so two
    // such resets in a row never choose the same one. A partner whose animator isn't playing
    // anything yet is left alone.
    if (const auto animator = partner->Object().Get<Engine::Animator>(); animator && !animator->Current().empty())
        animator->PlayAfterCut("partner_" + (last.empty() ? std::to_string(++_ball % 3) : last));
}

void BatterPhysical::Watch(Vector3 ball) const {
    if (!_layout) return; // the figure may still be loading
    _layout->Figure->Watch(ball);
    if (const auto partner = _layout->Partner.Get()) partner->Watch(ball);
}

void BatterPhysical::SeeStroke(Vector3 ball, Vector3 velocity) const {
    const auto partner = _layout->Partner.Get();
    const auto animator = partner ? partner->Object().Get<Engine::Animator>() : nullptr;
    if (!animator) return;
    // In metres. `High`: a ball at this height flies over the partner; `Near`: he ducks if a lower ball passes closer than this distance.
    constexpr float High = 2.6f, Near = 1.8f;
    const Vector3 passes = partner->Passes(ball, velocity);
    // Height is tested first, so a ball at 2.6 m or more never makes him duck, however close it
    // is. At a height of 1 m with `Z` above 0, an `X` of -1.2 makes him duck, and an `X` of 2 lets
    // him stay.
    animator->Play(passes.Y >= High ? "partner_lifts" : passes.Z > 0 && std::abs(passes.X) < Near ? "partner_ducks" : "partner_stays");
}

void BatterPhysical::LeaveAtEdgeOf(const Engine::Camera* camera) const {
    if (!_layout) return;
    // The figure's result decides about the trail: as soon as it is false, the trail is switched
    // off as well, so that it doesn't remain without its batter.
    if (!_layout->Figure->LeaveAtEdgeOf(camera)) _shotTrail->SetTrailActive(false);
    if (const auto partner = _layout->Partner.Get()) partner->LeaveAtEdgeOf(camera);
}

void BatterPhysical::ReachFor(Vector3 ball, float seconds) { _layout->Figure->ReachFor(ball, seconds); }

}
