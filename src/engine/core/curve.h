#pragma once
#include "engine/core/names.h"
#include <vector>

namespace Engine {

enum class WeightedMode { None, In, Out, Both };
enum class WrapMode { Default = 0, Once = 1, Clamp = 1, Loop = 2, PingPong = 4, ClampForever = 8 };

struct CurveKey {
    float Time = 0, Value = 0;
    float InTangent = 0, OutTangent = 0;
    float InWeight = 0, OutWeight = 0; // `InWeight` is used if `Mode` is In or Both, `OutWeight` if it is Out or Both
    WeightedMode Mode = WeightedMode::None;

    bool operator==(const CurveKey&) const = default;
};

/// A cubic curve through its keys. Between two keys, the curve can rise above or fall below the values of both keys.
struct Curve {
    std::vector<CurveKey> Keys;
    WrapMode Before = WrapMode::Default;
    WrapMode After = WrapMode::Default;

    float At(float time) const;
    /// Returns a curve of straight lines between the points (time, value).
    static Curve Linear(std::vector<std::pair<float, float>> points);
    bool operator==(const Curve&) const = default;
};

}

NAMES_OF(Engine::WeightedMode, None, In, Out, Both);
NAMES_OF(Engine::WrapMode, Default, Once, Clamp, Loop, PingPong, ClampForever);
