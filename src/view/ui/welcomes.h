#pragma once
#include "engine/render/live_picture.h"
#include "engine/ui/widget.h"
#include "view/game/cricketers/cricketer.h"

namespace View {

/// The live cricketer of the main menu. Once loaded, he replaces the still picture, in exactly the same position. Weak phones keep the picture.
class Welcomes final : public Engine::Widget {
public:
    // The still picture is rendered with the same values, as a square.
    static constexpr Vector3 CameraAt{0, 0.75f, 3.2f}, CameraTo{-0.25f, 0.9f, 0}, SunAngles{20, 168, 0};
    static constexpr float FieldOfView = 42;
    static constexpr Engine::Colour Sun{1.1f, 0.96f, 0.76f}, Sky{0.62f, 0.60f, 0.66f};

    void OnShow() override;
    void OnHide() override;
    void OnDestroy() override;
    void OnFrame(float seconds) override;
    void OnMove(Engine::Motion& motion) override;
    void OnDraw(Engine::Rect& rect, Engine::Brush& brush) override;

private:
    Engine::Routine load();
    void playNext();
    Engine::MeshDraw shadow(const Engine::MeshDraw& player) const;

    Engine::Field<int> _card{this, "Card", 1};
    Engine::Field<Engine::Vector4> _still{this, "Still"}; // the part of the camera's view that the picture shows: left, bottom, width, height
    Engine::Field<Engine::Vector4> _seen{this, "Seen"}; // the part in which he moves
    Engine::Field<Engine::SceneObject> _shadow{this, "Shadow"}; // the still picture's shadow; the live cricketer has his own
    Engine::Field<Engine::SceneObject> _ball{this, "Ball"}; // the ball that he hits
    Engine::Field<Vector3> _place{this, "Place", Vector3{}}; // where he stands. For strokes he moves to the origin, where the picture was taken.
    Engine::Field<std::vector<std::string>> _does{this, "Does"};
    Engine::Handle<Cricketer> _player;
    Engine::Handle<Engine::Animator> _animator;
    std::string _last;
    float _waits = 0; // seconds until his next move
    float _there = 0; // 0: at the origin, 1: at `Place`
    bool _isLoaded = false, _isLive = false;
    Engine::Ref<Engine::LivePicture> _picture;
};

}
