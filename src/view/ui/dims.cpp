/*
 * Fades and scales widgets smoothly. `Dims` computes its opacity from the clock when asked, while
 * `StepsForward` moves a share a little in each frame.
 */
#include "view/ui/dims.h"
#include "engine/core/clock.h"
#include "engine/scene/template.h"
#include "engine/ui/canvas.h"

namespace View {

static const Engine::Components::Known<Dims> knownDims("Dims");
static const Engine::Components::Known<StepsForward> knownStepsForward("StepsForward");

float Dims::strength() const {
    const float time = static_cast<float>(Engine::Clock::Uptime() - _since) - (_isDimmed ? *_delay : 0);
    // The first case also avoids dividing by a duration of 0. During the delay the time is
    // negative, and the clamp keeps the share at 0.
    const float share = time >= _seconds ? 1 : std::clamp(time / _seconds, 0.f, 1.f);
    return _from + ((_isDimmed ? *_to : 1) - _from) * share;
}

void Dims::SetDimmed(bool dimmed) {
    if (dimmed == _isDimmed) return;
    // Must come before the two changes below, which `strength()` reads. A fade reversed at 0.5
    // thus continues from 0.5 without a jump.
    _from = strength();
    _isDimmed = dimmed;
    _since = Engine::Clock::Uptime();
}

void Dims::OnMove(Engine::Motion& motion) { motion.Alpha *= strength(); }

// ---- StepsForward

float StepsForward::largest() const {
    const auto canvas = Engine::Canvas::Outermost(_object);
    return canvas ? std::min(_widest * canvas->ScreenSize().X / Place().Size().X, _to.Get()) : 1;
}

void StepsForward::OnFrame(float seconds) {
    const float wanted = _isForward ? 1.f : 0.f;
    if (_share == wanted) return;
    _share = std::clamp(wanted, _share - seconds / _seconds, _share + seconds / _seconds);
    // Eases in and out: a share of 0.25 becomes about 0.16, and 0.5 stays 0.5.
    const float scale = 1 + (largest() - 1) * _share * _share * (3 - 2 * _share);
    _object.SetLocalScale({scale, scale, 1});
}

}
