#pragma once
#include "engine/world/camera.h"

namespace View {

using Engine::Colour;
using Engine::Field;
using Engine::Handle;
using Engine::MeshRenderer;
using Engine::Vector3;

/// A wave that runs over the grass from a place, once. Above a boundary it carries what the ball is worth, long before the score is told.
class GroundSign final : public Engine::Component {
public:
    /// A ball in the air may still become more than the sign says. A side's newest sign takes the place of the one before.
    void Show(Vector3 place, float seconds, bool withSign = true);
    void Hide() { _object.SetActive(false); }
    /// What a side's newest sign says can be read wherever its camera stands, and ball and trail beside it.
    static void TurnNewestSign(const Engine::Camera& camera, int layer, Vector3 ball);
    /// With the next ball.
    static void HideNewestSign(int layer);

private:
    void OnCreate() override;
    void OnFrame(float seconds) override;
    void showBesideBatter(const Engine::Camera& camera);
    void keepSignInSight(const Engine::Camera& camera, Vector3 struck);

    Field<float> _radius{this, "Radius", 4.f};
    Field<Colour> _tint{this, "Tint", Colour{}};
    /// A picture, or the key of a word; its height, and how far above the ground it stands.
    Field<std::string> _sign{this, "Sign", ""}, _signKey{this, "SignKey", ""};
    Field<float> _signSize{this, "SignSize", 12.f}, _signAbove{this, "SignAbove", 7.f};
    /// Of the picture's height, from however far it is seen.
    Field<float> _signLeast{this, "SignLeast", 0.23f};
    /// It goes on with a ball that rolls, until that is worth more or lies still.
    Field<bool> _isWithBall{this, "SignWithBall", false};
    /// He and the stumps would stand before it, or it before them.
    Field<bool> _isBesideBatter{this, "SignBesideBatter", false};
    /// Beside the way of a ball that flies on.
    Field<bool> _isBesideWay{this, "SignBesideWay", false};
    Handle<MeshRenderer> _renderer;
    Engine::SceneObject _signObject;
    Vector3 _signPlace;
    float _signShape = 1, _signNearer = 1, _time = 0, _signTime = 0, _seconds = 1;
    bool _isOnGrass = true, _isRight = false;
};

}
