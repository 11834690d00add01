#pragma once
#include "engine/world/camera.h"

namespace View {

using Engine::Colour;
using Engine::Field;
using Engine::Handle;
using Engine::MeshRenderer;
using Engine::Vector3;

/// A wave that spreads once over the grass, usually with a sign that shows the ball's result before the score includes it.
class GroundSign final : public Engine::Component {
public:
    /// Starts the wave. If the wave has a sign, hides the previous sign of this side of the match. `withSign` false: no new sign, because a ball in
    /// the air may still earn more runs.
    void Show(Vector3 place, float seconds, bool withSign = true);
    void Hide() { _object.SetActive(false); }
    /// Turns a side's newest sign towards the side's camera, and keeps it beside the ball or the batter.
    static void TurnNewestSign(const Engine::Camera& camera, int layer, Vector3 ball);
    static void HideNewestSign(int layer);

private:
    void OnCreate() override;
    void OnFrame(float seconds) override;
    void showBesideBatter(const Engine::Camera& camera);
    void keepSignInSight(const Engine::Camera& camera, Vector3 ball);

    Field<float> _radius{this, "Radius", 4.f};
    Field<Colour> _tint{this, "Tint", Colour{}};
    /// `_sign`: image file of the sign; `_signKey`: key of a text that the sign shows instead of an image. `_signSize`: height of the sign;
    /// `_signAbove`: its distance from the ground; both in metres.
    Field<std::string> _sign{this, "Sign", ""}, _signKey{this, "SignKey", ""};
    Field<float> _signSize{this, "SignSize", 12.f}, _signAbove{this, "SignAbove", 7.f};
    /// Minimum height of the sign, relative to the height of the camera's image; less on narrow screens.
    Field<float> _signLeast{this, "SignLeast", 0.23f};
    /// True: the sign moves with a rolling ball until the ball earns another run or stops.
    Field<bool> _isWithBall{this, "SignWithBall", false};
    /// True: the sign is beside the batter, so that the sign, the batter and the stumps don't hide each other.
    Field<bool> _isBesideBatter{this, "SignBesideBatter", false};
    /// True: the sign is beside the path of a ball that has crossed the boundary.
    Field<bool> _isBesideWay{this, "SignBesideWay", false};
    Handle<MeshRenderer> _renderer;
    Engine::SceneObject _signObject;
    Vector3 _signPlace;
    float _signShape = 1, _signScale = 1, _time = 0, _signTime = 0, _seconds = 1;
    bool _isOnGrass = true, _isRight = false;
};

}
