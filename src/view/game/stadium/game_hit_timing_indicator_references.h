#pragma once
#include "engine/world/camera.h"
#include "logic/game/ball/bowling_action.h"

namespace View {

using Engine::Field;

/// The bar on the pitch that shows beginners when to tap. The middle of the bar is the ball's position at the perfect moment. The bar's length is
/// half the distance that the ball covers during the time in which a tap can hit it.
class GameHitTimingIndicatorReferences final : public Engine::Component {
public:
    void SetHitTimingActive(bool show) { _object.SetActive(show); }
    void SetHitTimingBar(const Logic::BowlingAction& delivery);
    /// Makes the line in the middle of the bar pulse, to distinguish it from the pitch's own lines. Used in the lessons that explain this line.
    void SetGlowing(bool isGlowing) { _isGlowing = isGlowing; }

private:
    void OnCreate() override;
    void OnFrame(float seconds) override;

    Field<Engine::SceneObject> CentreLine_R{this, "CentreLine_R"}, CentreLine_L{this, "CentreLine_L"};
    Field<Engine::SceneObject> HitTimingBarObject_R{this, "HitTimingBarObject_R"}, HitTimingBarObject_L{this, "HitTimingBarObject_L"};
    Field<float> startZPos{this, "startZPos", 2.44f}, ballDistanceToBat{this, "ballDistanceToBat", 16.18f};
    std::vector<Engine::Handle<Engine::MeshRenderer>> _glows;
    bool _isGlowing = false;
    float _time = 0;
};

}
