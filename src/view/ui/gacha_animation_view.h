#pragma once
#include "engine/ui/skeletal_graphic.h"
#include "logic/meta/records/boxes.h"

namespace View {

struct Box_Game;

/// Plays the animations of a kit bag. Each animation replaces the previous one.
class GachaAnimationView : Engine::Listener {
public:
    explicit GachaAnimationView(Engine::Handle<Engine::SkeletalGraphic> graphic);

    /// Shows the initial pose.
    void None() { _graphic->Rest(); }
    void Reset() { _graphic->Play("land_Idle", false); }
    void Land() { _graphic->Play("land", false); }
    void LandWaitingIdle() { _graphic->Play("waiting_idle", true); }
    // After these animations the bag is open.
    void StartOpenAni() { _graphic->Play("open", false); }
    void OnTap() { _graphic->Play("tap", false); }
    /// Closes the bag again and shakes it, to show that it still contains something valuable.
    void HoldBack() { _graphic->Play("hold", false); }

    // These two functions set the bag's own skin. If the bag has none, they set the skin of its type.
    void SetSkin(const Logic::Box& box);
    void SetSkin(const Box_Game& box);
    void SetSkin(const std::string& name) { _graphic->SetSkin(name); }
    void SetSkin(Logic::BoxTypes type);

    /// false: hides the bag's glow, which would make bags behind it look pale.
    void ShineAround(bool shines) { _graphic->ShinesAround = shines; }
    void SetActive(bool shown) { _graphic->Object().SetActive(shown); }
    /// True while an animation plays.
    bool CheckAnimationState() const { return _graphic->IsPlaying(); }

private:
    const Engine::Handle<Engine::SkeletalGraphic> _graphic;
};

}
