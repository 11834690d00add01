#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// The batter's taps: which half of the screen. Its owner switches it on while a strike is possible.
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
