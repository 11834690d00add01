#pragma once
#include "engine/render/live_picture.h"
#include "engine/ui/widget.h"
#include "view/game/cricketers/cricketer.h"

namespace View {

/// The animated 3D cricketer in the main menu. After loading, the 3D model replaces a still image in exactly the same position. Slow phones keep the
/// still image.
class Welcomes final : public Engine::Widget {
public:
    // The camera and the light of the 3D model. The still image was rendered with the same values, as a square.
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

    Engine::Field<int> _card{this, "Card", 1};
    // the part of the camera image that the still image shows: left, bottom, width, height (0 to 1)
    Engine::Field<Engine::Vector4> _still{this, "Still"};
    Engine::Field<Engine::SceneObject> _shadow{this, "Shadow"}; // the still image's shadow; the 3D model has its own shadow
    Engine::Field<Engine::SceneObject> _ball{this, "Ball"}; // the ball that the cricketer hits
    // position of the cricketer between two shots. Shots are played at the origin, which is also the position in the still image
    Engine::Field<Vector3> _place{this, "Place", Vector3{}};
    Engine::Field<std::vector<std::string>> _does{this, "Does"};
    Engine::Handle<Cricketer> _player;
    Engine::Handle<Engine::Animator> _animator;
    std::string _last;
    float _secondsToNextMove = 0;
    float _distance = 0; // 0: at the origin, 1: at `Place`
    bool _isLoaded = false, _isLive = false;
    Engine::Ref<Engine::LivePicture> _picture;
};

}
