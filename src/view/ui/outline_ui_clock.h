#pragma once
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace View {

/// Counts down in a ring. Its ground turns red for the last second, which is seen from the corner of an eye.
class OutlineUIClock final : public Engine::Component {
public:
    /// Without `clamp` the time may run below 0.
    void UpdateTime(float time, float fullTime, bool clamp);

private:
    Engine::Field<Engine::Image> _clockFill{this, "ClockFill"}, _bgClockFill{this, "BgClockFill"};
    Engine::Field<Engine::Text> _textClock{this, "TextClock"};
    Engine::Field<Engine::Image> _ground{this, "Ground"};
    Engine::Field<Engine::Colour> _usual{this, "Usual"}, _last{this, "Last"};
};

}
