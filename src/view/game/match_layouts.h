#pragma once
// Layouts of the objects of a match. A layout gives code access to the parts of a template.
#include "engine/scene/layout.h"
#include "engine/world/animator.h"
#include "engine/world/body.h"
#include "engine/world/camera.h"
#include "engine/world/effects.h"
#include "view/game/cricketers/cricketer.h"
#include "view/game/stadium/ground_mark.h"

namespace View {

using Engine::Field;
using Engine::Handle;
using Engine::SceneObject;
using Engine::Vector3;

struct BatterObjLayout final : Engine::Layout {
    Field<Handle<Engine::Animator>> BatterAnimator{this, "BatterAnimator"};
    Field<Handle<Cricketer>> Figure{this, "Figure"};
    /// The batting partner, at the bowler's end.
    Field<Handle<Cricketer>> Partner{this, "Partner", Engine::Optional};
    Field<Handle<Engine::Particles>> FlashparticleParticlesystem{this, "FlashparticleParticlesystem"}, Streaks{this, "Streaks"};
    /// Follows the bat's blade.
    Field<SceneObject> ShotTrailParent{this, "ShotTrailParent"};
    Field<SceneObject> BatterIntroLookAt_PlayerSide{this, "BatterIntroLookAt_PlayerSide"},
        BatterIntroLookAt_OpponentSide{this, "BatterIntroLookAt_OpponentSide"};
};

struct BowlerObjLayout final : Engine::Layout {
    Field<Handle<Engine::Animator>> BowlerObjAnimator{this, "BowlerObjAnimator"};
    Field<Handle<Cricketer>> Figure{this, "Figure"};
    Field<SceneObject> BowlerIntroLookAt_PlayerSide{this, "BowlerIntroLookAt_PlayerSide"},
        BowlerIntroLookAt_OpponentSide{this, "BowlerIntroLookAt_OpponentSide"};
};

struct BowledBallLayout final : Engine::Layout {
    Field<SceneObject> BallMoverObject{this, "BallMoverObject"};
    Field<Handle<Engine::Trail>> TrailStandard{this, "TrailStandard"}, TrailSpecial{this, "TrailSpecial"},
        TrailGold{this, "TrailGold", Engine::Optional}, OnboardingTrail{this, "OnboardingTrail"};
    Field<SceneObject> ShadowFollowObject{this, "ShadowFollowObject"};
    // The next two objects help with the timing of taps. Only the templates for beginners contain them.
    Field<SceneObject> HitShadowIndicatorObject{this, "HitShadowIndicatorObject", Engine::Optional};
    Field<Handle<View::PlumbLine>> PlumbLine{this, "PlumbLine", Engine::Optional};
};

struct HitBallObjLayout final : Engine::Layout {
    Field<Handle<Engine::RigidBody>> _hitballobjRigidbody{this, "_hitballobjRigidbody"};
    Field<Handle<Engine::Trail>> _cricketballTrailrenderer{this, "_cricketballTrailrenderer"};
    Field<std::vector<Handle<Engine::Particles>>> Bounce{this, "Bounce", Engine::Optional};
    // Effects of the player's hit ball. `Blaze`: after the ball has crossed the boundary in the air; `Landing`: where it lands behind the boards;
    // `Splash`: where the boards stop it.
    Field<SceneObject> Blaze{this, "Blaze", Engine::Optional};
    Field<std::vector<Handle<Engine::Particles>>> Landing{this, "Landing", Engine::Optional}, Splash{this, "Splash", Engine::Optional};
};

/// The camera behind the batter. In the names below, "RightSide" and "LeftSide" mean the batter's hand, "RightHand" and "LeftHand" the bowler's hand.
struct GameCameraLayout final : Engine::Layout {
    Field<Handle<Engine::Camera>> GameCameraCamera{this, "GameCameraCamera"};
    Field<Vector3> RightSideStandardCameraPositionRightHand{this, "RightSideStandardCameraPositionRightHand"};
    Field<Vector3> RightSideStandardCameraEulerRightHand{this, "RightSideStandardCameraEulerRightHand"};
    Field<Vector3> RightSideStandardCameraPositionLeftHand{this, "RightSideStandardCameraPositionLeftHand"};
    Field<Vector3> RightSideStandardCameraEulerLeftHand{this, "RightSideStandardCameraEulerLeftHand"};
    Field<Vector3> LeftSideStandardCameraPositionRightHand{this, "LeftSideStandardCameraPositionRightHand"};
    Field<Vector3> LeftSideStandardCameraEulerRightHand{this, "LeftSideStandardCameraEulerRightHand"};
    Field<Vector3> LeftSideStandardCameraPositionLeftHand{this, "LeftSideStandardCameraPositionLeftHand"};
    Field<Vector3> LeftSideStandardCameraEulerLeftHand{this, "LeftSideStandardCameraEulerLeftHand"};
};

}
