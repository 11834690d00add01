#include "view/ui/dims.h"
#include "engine/core/clock.h"
#include "engine/scene/template.h"

namespace View {

static const Engine::Components::Known<Dims> knownDims("Dims");

float Dims::strength() const {
    const float share = std::clamp(static_cast<float>(Engine::Clock::Uptime() - _since) / _seconds, 0.f, 1.f);
    return _from + ((_isDimmed ? *_to : 1) - _from) * share;
}

void Dims::SetDimmed(bool dimmed) {
    if (dimmed == _isDimmed) return;
    _from = strength();
    _isDimmed = dimmed;
    _since = Engine::Clock::Uptime();
}

void Dims::OnMove(Engine::Motion& motion) { motion.Alpha *= strength(); }

}
