#include "engine/core/curve.h"
#include <algorithm>
#include <cmath>

namespace Engine {

namespace {

float hermite(const CurveKey& a, const CurveKey& b, float time) {
    const float d = b.Time - a.Time, s = (time - a.Time) / d;
    const float s2 = s * s, s3 = s2 * s;
    return (2 * s3 - 3 * s2 + 1) * a.Value + (s3 - 2 * s2 + s) * d * a.OutTangent + (-2 * s3 + 3 * s2) * b.Value +
           (s3 - s2) * d * b.InTangent;
}

/// The value between two keys. If a key has a weight, the segment is a Bezier curve. A weight is the length of a handle along the time axis, as a
/// share of the segment's length.
float weighted(const CurveKey& a, const CurveKey& b, float time) {
    const bool out = a.Mode == WeightedMode::Out || a.Mode == WeightedMode::Both;
    const bool in = b.Mode == WeightedMode::In || b.Mode == WeightedMode::Both;
    if (!out && !in) return hermite(a, b, time);
    const float d = b.Time - a.Time;
    const float w1 = out ? a.OutWeight : 1 / 3.0f, w2 = in ? b.InWeight : 1 / 3.0f;
    const auto blend = [](float p0, float p1, float p2, float p3, float s) {
        const float r = 1 - s;
        return r * r * r * p0 + 3 * r * r * s * p1 + 3 * r * s * s * p2 + s * s * s * p3;
    };
    const float wanted = (time - a.Time) / d;
    float low = 0, high = 1;
    for (int i = 0; i < 24; ++i) {
        const float middle = (low + high) / 2;
        (blend(0, w1, 1 - w2, 1, middle) < wanted ? low : high) = middle;
    }
    return blend(a.Value, a.Value + w1 * d * a.OutTangent, b.Value - w2 * d * b.InTangent, b.Value, (low + high) / 2);
}

}

float Curve::At(float time) const {
    if (Keys.empty()) return 0;
    const float first = Keys.front().Time, length = Keys.back().Time - first;
    const WrapMode wrap = time < first ? Before : After;
    if (length > 0 && (time < first || time > first + length) && (wrap == WrapMode::Loop || wrap == WrapMode::PingPong)) {
        const float rounds = std::floor((time - first) / length);
        const float rest = std::clamp(time - first - rounds * length, 0.0f, length);
        const bool back = wrap == WrapMode::PingPong && std::fmod(std::fabs(rounds), 2.0f) == 1;
        time = first + (back ? length - rest : rest);
    }
    if (time <= first) return Keys.front().Value;
    if (time >= first + length) return Keys.back().Value;
    const auto next = std::upper_bound(Keys.begin(), Keys.end(), time, [](float t, const CurveKey& key) { return t < key.Time; });
    // Happens if a time is NaN, or if rounding has made `first + length` later than the last key.
    if (next == Keys.begin() || next == Keys.end()) return Keys.back().Value;
    const CurveKey &a = *(next - 1), &b = *next;
    if (std::isinf(a.OutTangent) || std::isinf(b.InTangent)) return a.Value; // an infinite tangent means a step
    return weighted(a, b, time);
}

Curve Curve::Linear(std::vector<std::pair<float, float>> points) {
    Curve curve;
    for (const auto& [time, value] : points) curve.Keys.push_back({time, value});
    for (std::size_t i = 1; i < curve.Keys.size(); ++i) {
        auto &a = curve.Keys[i - 1], &b = curve.Keys[i];
        a.OutTangent = b.InTangent = (b.Value - a.Value) / (b.Time - a.Time);
    }
    return curve;
}

}
