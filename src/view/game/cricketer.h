#pragma once
#include "engine/world/animator.h"
#include "engine/world/camera.h"
#include "view/game/cricketer_moves.h"

namespace View {

enum class CricketerRole { Batter, Bowler };

}

NAMES_OF(View::CricketerRole, {View::CricketerRole::Batter, "Batter"}, {View::CricketerRole::Bowler, "Bowler"});

namespace View {

/// What tells one cricketer from another. The same card always looks the same.
struct CricketerLook {
    Engine::Colour Skin{0.62f, 0.42f, 0.28f}, Hair{0.08f, 0.06f, 0.05f}, Shirt{0.12f, 0.35f, 0.85f}, Trim{1, 0.82f, 0.25f}, Trousers{0.12f, 0.35f, 0.85f};
    enum class Beard { None, Moustache, Full } Chin = Beard::None;
    bool HasLongHair = false;
    float Height = 1, Width = 1;

    static CricketerLook OfCard(std::uint32_t cardID, Engine::Colour shirt, Engine::Colour trim);
};

/// One jointed cricketer. His `Animator` says what he does; this shows it.
class Cricketer final : public Engine::Component {
public:
    void SetLook(CricketerRole role, const CricketerLook& look);
    /// Bats or bowls with the other hand.
    void SetMirrored(bool mirrored) { _isMirrored = mirrored; }
    /// Where his bowling hand, or the middle of his blade, is in the world.
    Vector3 Hand() const;
    Vector3 Blade() const;

private:
    enum Bone { HipsBone, ChestBone, HeadBone, UpperArmL, ForeArmL, UpperArmR, ForeArmR, ThighL, ShinL, FootL, ThighR, ShinR, FootR, BatBone, BoneCount };

    void OnCreate() override;
    void OnLateFrame() override;
    void learn();
    void build();
    void place(const Posture& posture);
    void limb(Bone upper, Bone lower, Vector3 root, Vector3 end, float upperLength, float lowerLength, Vector3 hint);
    Posture now() const;
    Vector3 hand() const;

    Engine::Field<CricketerRole> _role{this, "Role", CricketerRole::Batter};
    Engine::Field<int> _card{this, "Card", 0};
    Engine::Field<bool> _mirrored{this, "Mirrored", false};
    CricketerLook _look;
    bool _isMirrored = false;
    float _way = 0; // metres from where he was placed
    Engine::Ref<CricketerMoves> _moves;
    Engine::Handle<Engine::Animator> _animator;
    Engine::Handle<Engine::MeshRenderer> _renderer;
};

}
