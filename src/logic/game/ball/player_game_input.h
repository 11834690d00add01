#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// Detects taps on the left and right half of the screen. The owner enables this object while the ball can be hit.
class PlayerGameInput : public Tech::Service {
public:
    Engine::Event<> HitBallLeft, HitBallRight;

    PlayerGameInput() : Service("PlayerGameInput") {}
    bool IsEnabled() const { return _isEnabled; }
    void SetEnabled(bool isEnabled);
    void Update() override;

private:
    bool _isEnabled = false;
};

}
