#pragma once
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace View {

/// A countdown in a ring. In the last second the background changes its colour, so that the player notices the end without looking at the clock.
class OutlineUIClock final : public Engine::Component {
public:
    /// `time`: seconds since the start of the countdown. `fullTime`: its length in seconds. `clamp`: the countdown stops at 0 instead of becoming
    /// negative.
    void UpdateTime(float time, float fullTime, bool clamp);

private:
    Engine::Field<Engine::Image> _clockFill{this, "ClockFill"}, _bgClockFill{this, "BgClockFill"};
    Engine::Field<Engine::Text> _textClock{this, "TextClock"};
    Engine::Field<Engine::Image> _ground{this, "Ground"};
    Engine::Field<Engine::Colour> _usual{this, "Usual"}, _last{this, "Last"};
};

}
