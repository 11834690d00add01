#pragma once
#include "engine/render/live_picture.h"
#include "engine/ui/widget.h"
#include "view/game/cricketers/cricketer.h"

namespace View {

/// Takes over from the still picture beside it as soon as he has loaded, and stands there exactly as in it. A weak phone keeps the picture.
class Welcomes final : public Engine::Widget {
public:
    // The still picture is taken with the same, as high as wide.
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
    Engine::Field<Engine::Vector4> _seen{this, "Seen"}; // and the part in which he moves
    Engine::Field<Engine::SceneObject> _shadow{this, "Shadow"}; // the picture's, for he has one of his own
    Engine::Field<Engine::SceneObject> _ball{this, "Ball"}; // that he strikes
    Engine::Field<Vector3> _place{this, "Place", Vector3{}}; // where he stands; strokes end where the picture was taken
    Engine::Field<std::vector<std::string>> _does{this, "Does"};
    Engine::Handle<Cricketer> _player;
    Engine::Handle<Engine::Animator> _animator;
    std::string _last;
    float _waits = 0; // seconds until he does something
    float _there = 0; // how near he is to where he stands, 0..1
    bool _isLoaded = false, _isLive = false;
    Engine::Ref<Engine::LivePicture> _picture;
};

}
