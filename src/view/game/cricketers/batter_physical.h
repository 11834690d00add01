#pragma once
#include "logic/game/sides/player_data.h"
#include "view/data/meta_game_data.h"
#include "view/game/cricketers/bat_trail.h"
#include "view/game/cricketers/batter_animator_controller.h"
#include "view/game/match_layouts.h"

namespace View {

/// The cricketer of a card, with his bat.
class BatterPhysical final : public GamePhysical, public Logic::IBatterPhysical {
public:
    static constexpr Vector3 BatterSpawnPos_Right{0, 0, 20}, BatterSpawnPos_Left{-0.46f, 0, 20};

    BatterPhysical(Tech::Scope& scope, Engine::Ref<CardCharacterData> card, std::string name = "BatterPhysical");
    /// A card that the tables don't have is an error.
    BatterPhysical(Tech::Scope& scope, std::uint32_t batterCardID, std::string name = "BatterPhysical");
    /// The first card of his deck.
    BatterPhysical(Tech::Scope& scope, const Logic::PlayerData& player, std::string name = "BatterPhysical");

    Tech::Routine LoadAsync() override;
    /// Bats with the card's hand.
    void UpdateBat(std::uint32_t batCardID);
    /// In the colours of his side, on its layer.
    void SetBatterLayer(bool isPlayerBatter);
    /// Everybody who bats, once panels stand before the ground: where the screen has no room for him beside them, slices of him would look out.
    static void ShowAll(bool on);
    /// He and his partner.
    void Watch(Vector3 ball) const;
    /// What his partner does about a stroke.
    void SeeStroke(Vector3 ball, Vector3 velocity) const;
    void LeaveAtEdgeOf(const Engine::Camera* camera) const;
    /// He who stands at the other end.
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
