#pragma once
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace View {

/// Counts down in a ring.
class OutlineUIClock final : public Engine::Component {
public:
    /// Without `clamp` the time may run below 0.
    void UpdateTime(float time, float fullTime, bool clamp);

private:
    Engine::Field<Engine::Image> _clockFill{this, "ClockFill"}, _bgClockFill{this, "BgClockFill"};
    Engine::Field<Engine::Text> _textClock{this, "TextClock"};
};

}
