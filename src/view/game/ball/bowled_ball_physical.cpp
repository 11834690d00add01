#include "view/game/ball/bowled_ball_physical.h"
#include "generated/assets/asset_keys.h"
#include "logic/game/ball/pitch.h"
#include "view/game/ball/cricket_ball.h"
#include "view/game/stadium/stadium_references.h"

namespace View {

using Generated::_Assets::_Game::Bowler;

BowledBallPhysical::BowledBallPhysical(Tech::Scope& scope, bool isTutorialBall, bool showsTiming)
    : GamePhysical(scope), _key(isTutorialBall ? Bowler::BowledBall_Tutorial : showsTiming ? Bowler::BowledBall_Timing : Bowler::BowledBall) {}

/// Returns the height at `z` of the line of sight from the camera behind the batter to a point on the bowler. `height`: the point's height. All
/// values are in metres.
static float before(float height, float z) {
    constexpr Vector3 eye = StadiumSceneReferences::BattingEye;
    constexpr float bowler = Logic::Pitch::BowlersStumpsZ + Logic::Pitch::CreaseToStumps + 0.5f;
    return std::lerp(height, eye.Y, (z - bowler) / (eye.Z - bowler));
}

void BowledBallPhysical::SetBallActive(bool active) {
    if (_layout) _layout->BallMoverObject->SetActive(active);
}

Vector3 BowledBallPhysical::BallPlace() const { return _layout ? _layout->BallMoverObject->Position() : Vector3{}; }

void BowledBallPhysical::clearTrails() {
    for (const auto& trail : {_layout->TrailStandard.Get(), _layout->TrailSpecial.Get(), _layout->OnboardingTrail.Get()}) trail->Clear();
}

void BowledBallPhysical::ResetBall() {
    if (!_layout) return;
    clearTrails();
    HideHitTiming();
    _layout->ShadowFollowObject->SetActive(true);
    _finalPosition = {};
}

void BowledBallPhysical::UpdatePosition(Vector3 position) {
    if (!_layout) return;
    _layout->BallMoverObject->SetPosition(position);
    _layout->BallMoverObject->GetBelow<CricketBall>()->ShowToBatter();
    constexpr float Chest = 1.2f;
    if (position.Y > before(Chest, position.Z)) clearTrails(); // clears the trail while it would look like a flame on the bowler's head
}

void BowledBallPhysical::UpdateShadowChild(Vector3 position) {
    _layout->ShadowFollowObject->SetPosition(position);
    if (const auto& line = _layout->PlumbLine.Get()) {
        const float feet = before(0, position.Z); // a longer line would look like a pole through the bowler
        line->ReachUp(std::max(0.f, std::min(_layout->BallMoverObject->Position().Y - position.Y - 0.1f, feet))); // ends below the ball
        // behind the batter's crease, the line would be right in front of the camera
        line->Object().SetActive(position.Z < Logic::Pitch::StumpsZ - Logic::Pitch::CreaseToStumps);
    }
    if (_layout->HitShadowIndicatorObject->Exists()) _layout->HitShadowIndicatorObject->SetPosition(_finalPosition);
}

void BowledBallPhysical::showTrail(const Engine::Handle<Engine::Trail>& shown) {
    for (const auto& trail : {_layout->TrailStandard.Get(), _layout->TrailSpecial.Get(), _layout->OnboardingTrail.Get()})
        trail->Object().SetActive(trail == shown);
}

void BowledBallPhysical::SetBowledBallLayer(bool isPlayer) {
    Tech::SceneObjectUtility::SetLayerRecursively(SceneObject, MatchLayers::OfSide(isPlayer));
}

void BowledBallPhysical::HideHitTiming() {
    if (_layout && _layout->HitShadowIndicatorObject->Exists()) _layout->HitShadowIndicatorObject->SetActive(false);
}

void BowledBallPhysical::ActivateHitTiming() {
    _layout->ShadowFollowObject->SetActive(false);
    _finalPosition = _layout->ShadowFollowObject->Position();
    if (!_layout->HitShadowIndicatorObject->Exists()) return;
    _layout->HitShadowIndicatorObject->SetPosition(_finalPosition);
    _layout->HitShadowIndicatorObject->SetActive(true);
}

}
