#pragma once
#include "engine/ui/skeletal_graphic.h"
#include "logic/meta/records/boxes.h"

namespace View {

struct Box_Game;

/// The moves of a kit bag, on any graphic that shows one. Each takes the place of the one before.
class GachaAnimationView : Engine::Listener {
public:
    explicit GachaAnimationView(Engine::Handle<Engine::SkeletalGraphic> graphic);

    /// Stands still.
    void None() { _graphic->Rest(); }
    void Reset() { _graphic->Play("land_Idle", false); }
    void Land() { _graphic->Play("land", false); }
    void LandWaitingIdle() { _graphic->Play("waiting_idle", true); }
    // All leave it open.
    void StartOpenAni() { _graphic->Play("open", false); }
    void OnTap() { _graphic->Play("tap", false); }
    /// Shuts once more and shakes: something good is still in it.
    void HoldBack() { _graphic->Play("hold", false); }

    // A bag with a skin of its own wears that, others the one of their kind.
    void SetSkin(const Logic::Box& box);
    void SetSkin(const Box_Game& box);
    void SetSkin(const std::string& name) { _graphic->SetSkin(name); }
    void SetSkin(Logic::BoxTypes type);

    /// One that stands before others would wash them out.
    void ShineAround(bool shines) { _graphic->ShinesAround = shines; }
    void SetActive(bool shown) { _graphic->Object().SetActive(shown); }
    /// Whether it moves at all.
    bool CheckAnimationState() const { return _graphic->IsPlaying(); }

private:
    const Engine::Handle<Engine::SkeletalGraphic> _graphic;
};

}
