#pragma once
#include "engine/core/date_time.h"
#include <string>

namespace Tech {

namespace Maths {
/// Throws if `factor` is outside 0..1 or `to` is less than `from`.
float Lerp(float from, float to, float factor);
template <class T> T Clamp(T value, T minimumValue, T maximumValue) {
    if (value < minimumValue) value = minimumValue;
    return value > maximumValue ? maximumValue : value;
}
bool IsNumberInteger(double value);
/// 3 becomes "3.0"
std::string FormatToAtLeast1DecimalPlace(double value);
std::string FormatToAtLeast1DecimalPlace(float value);
}

/// Interpolates linearly. The factor `t` is clamped to 0..1.
namespace LerpUtility {
float Lerp(float a, float b, float t);
std::int64_t Lerp(std::int64_t a, std::int64_t b, float t);
}

/// Compares versions such as "1.2.10" numerically. If a version can't be read, both functions return true.
namespace VersionChecker {
bool DoesVersionNeedUpdating(const std::string& version, const std::string& minimumVersion);
bool IsVersionGreaterThan(const std::string& versionToCheck, const std::string& versionToCompare);
}

/// Converts between dates (UTC) and Unix times.
namespace DateTimeExtensions {
double UnixTimeStampInMilliSecondsFromDateTime(Engine::DateTime dateTime);
double UnixTimeStampInSecondsFromDateTime(Engine::DateTime dateTime);
Engine::DateTime DateTimeFromUnixTimeStampInMilliSeconds(double milliseconds);
}

}
