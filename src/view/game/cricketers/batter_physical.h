#pragma once
#include "logic/game/sides/player_data.h"
#include "view/data/meta_game_data.h"
#include "view/game/cricketers/bat_trail.h"
#include "view/game/cricketers/batter_animator_controller.h"
#include "view/game/match_layouts.h"

namespace View {

/// A batter on the field with his bat, and his batting partner at the bowler's end.
class BatterPhysical final : public GamePhysical, public Logic::IBatterPhysical {
public:
    static constexpr Vector3 BatterSpawnPos_Right{0, 0, 20}, BatterSpawnPos_Left{-0.46f, 0, 20};

    BatterPhysical(Tech::Scope& scope, Engine::Ref<CardCharacterData> card, std::string name = "BatterPhysical");
    /// Throws if the tables don't contain the card.
    BatterPhysical(Tech::Scope& scope, std::uint32_t batterCardID, std::string name = "BatterPhysical");
    /// Uses the first card of the player's deck.
    BatterPhysical(Tech::Scope& scope, const Logic::PlayerData& player, std::string name = "BatterPhysical");

    Tech::Routine LoadAsync() override;
    /// Mirrors the animations if the card's cricketer is a left-hander.
    void UpdateBat(std::uint32_t batCardID);
    /// Sets the colours of the batter's team and the layer of his side of the match.
    void SetBatterLayer(bool isPlayerBatter);
    /// Shows or hides all batters. On narrow screens they are hidden while panels cover the field, because only slices of them would be visible
    /// between the panels.
    static void ShowAll(bool on);
    /// Turns the heads of the batter and his partner towards the ball.
    void Watch(Vector3 ball) const;
    /// Plays the partner's reaction to a shot.
    void SeeStroke(Vector3 ball, Vector3 velocity) const;
    void LeaveAtEdgeOf(const Engine::Camera* camera) const;
    /// Shows or hides the batting partner at the bowler's end.
    void ShowPartner(bool on);
    Engine::SceneObject GetBatterIntroLookAt(bool playerSide) const;
    std::uint32_t CardID() const { return _card->ID(); }
    bool IsLeftHander() const { return _card->Data->BattingHand == Logic::BowlerHand::Left; }

    View::BatterAnimatorController& BatterAnimatorController() const override { return *_animatorController; }
    void StartParticleEffects() override;
    void StopParticleEffects() override;
    void SetParticleEffectsValues(Vector3 position, Vector3 way, float offsetFromPerfect) override;
    void ActivateShotTrail(bool isSpecialShot) override { _shotTrail->SetTrailActive(!isSpecialShot); }
    void Reset(Logic::BowlerHand handedness) override;
    void ReachFor(Vector3 ball, float seconds) override;

private:
    void Start() override;
    Tech::AssetKey TemplateKey() const override { return _card->GameData->BatterCharacter; }
    void PostInstantiate() override;

    static constexpr float minParticleSize = 1, maxParticleSize = 4;
    const Engine::Ref<CardCharacterData> _card;
    Engine::Handle<BatterObjLayout> _layout;
    Engine::Ref<View::BatterAnimatorController> _animatorController;
    Engine::Ref<BatTrailPhysical> _shotTrail;
    int _ball = 0;
};

}
