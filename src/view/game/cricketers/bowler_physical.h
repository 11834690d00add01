/*
 * Connects the match logic to a bowler's figure and its animations. Calls about appearance and
 * gaze go to the figure in the layout, calls about movement to the animator controller.
 */
#pragma once
#include "generated/assets/asset_keys.h"
#include "view/game/cricketers/bowler_animator_controller.h"
#include "view/game/game_physical.h"
#include "view/game/match_layouts.h"

namespace View {

/// A bowler on the field.
class BowlerPhysical final : public GamePhysical, public Logic::IBowlerPhysical {
public:
    using Character = Generated::_Assets::_Game::_Bowler::BowlerCharacters;

    BowlerPhysical(Tech::Scope& scope, Character character, std::uint32_t cardID) : GamePhysical(scope), _character(character), _cardID(cardID) {}

    Tech::Routine LoadAsync() override;
    void SetBowlerLayer(bool isPlayerBowler);
    Engine::SceneObject GetBowlerIntroLookAt(bool playerSide) const;

    View::BowlerAnimatorController& BowlerAnimatorController() const override { return *_animatorController; }
    void SetHeldBallVisible(bool isVisible) override { _layout->Figure->SetHeldBallVisible(isVisible); }
    void Watch(Vector3 ball) const {
        if (_layout) _layout->Figure->Watch(ball); // the figure may still be loading
    }
    // Call it only after loading. A ball that passes 1.5 m to the side at a height of 1 m in 0.5 s
    // gives "reaches_right", with `Hurry` at 0.42 / 0.5 = 0.84.
    void SeeStroke(Vector3 ball, Vector3 velocity) const { _animatorController->AnimateStroke(_layout->Figure->Passes(ball, velocity)); }
    void LeaveAtEdgeOf(const Engine::Camera* camera) const {
        if (_layout) _layout->Figure->LeaveAtEdgeOf(camera);
    }
    // Clears only the figure's offset along z; the animation keeps its state.
    void ResetFigure() override { _layout->Figure->ResetFigure(); }

private:
    Tech::AssetKey TemplateKey() const override { return _character; }
    void PostInstantiate() override;

    const Character _character;
    const std::uint32_t _cardID;
    Engine::Handle<BowlerObjLayout> _layout;
    // Null until `PostInstantiate`, because it needs the animator from the layout.
    std::unique_ptr<View::BowlerAnimatorController> _animatorController;
};

}
