/*
 * Turns elapsed seconds into a number, two ring fills and a background colour.
 */
#include "view/ui/outline_ui_clock.h"
#include "engine/scene/template.h"

namespace View {

static const Engine::Components::Known<OutlineUIClock> knownOutlineUIClock("OutlineUIClock");

void OutlineUIClock::UpdateTime(float time, float fullTime, bool clamp) {
    // After 2.5 of 10 seconds, the share is 0.75 and the number is 7.5 rounded up, so 8.
    float share = 1 - time / fullTime, value = std::ceil(fullTime - time);
    if (clamp) {
        share = std::max(share, 0.f);
        value = std::max(value, 0.f);
    }
    _textClock->SetValue(std::to_string(static_cast<int>(value)));
    _clockFill->SetFill(share);
    _bgClockFill->SetFill(share);
    _ground->SetTint(time < fullTime && time >= fullTime - 1 ? _last : _usual);
}

}
