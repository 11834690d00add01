/*
 * Small helpers for interpolation, number texts, version comparison and Unix times. None of them
 * changes shared state, so calls don't depend on each other. The version functions both go through
 * `parsed`, and the date functions all measure from `Epoch`.
 */
#include "tech/general/maths.h"
#include "engine/core/text.h"
#include <stdexcept>

namespace Tech {

float Maths::Lerp(float from, float to, float factor) {
    // Negated so that NaN is rejected too: both comparisons are false for it.
    if (!(factor >= 0 && factor <= 1)) throw std::invalid_argument("factor must be between 0 and 1.");
    if (to < from) throw std::invalid_argument("to must be greater than or equal to from");
    // Equal bounds skip the formula, which would give NaN for two equal infinities.
    return from == to ? from : (to - from) * factor + from;
}

// Infinity and NaN count as not whole, because `fmod` returns NaN for them.
bool Maths::IsNumberInteger(double value) { return std::fmod(value, 1) == 0; }

std::string Maths::FormatToAtLeast1DecimalPlace(double value) { return Engine::ToText(value) + (IsNumberInteger(value) ? ".0" : ""); }
std::string Maths::FormatToAtLeast1DecimalPlace(float value) {
    // Widened only for the test; the text is made from the float itself.
    return Engine::ToText(value) + (IsNumberInteger(static_cast<double>(value)) ? ".0" : "");
}

float LerpUtility::Lerp(float a, float b, float t) { return a + (b - a) * Maths::Clamp(t, 0.0f, 1.0f); }
std::int64_t LerpUtility::Lerp(std::int64_t a, std::int64_t b, float t) {
    // The cast cuts off the fraction: from 0 to 5 with `t` = 0.5 gives 2.5, so 2.
    return static_cast<std::int64_t>(Maths::Clamp(t, 0.0f, 1.0f) * static_cast<float>(b - a) + static_cast<float>(a));
}

namespace {
std::optional<std::array<std::int64_t, 3>> parsed(const std::string& version) {
    const auto parts = Engine::Split(version, '.');
    // Parts after the third are ignored.
    if (parts.size() < 3) return {};
    std::array<std::int64_t, 3> numbers{};
    for (std::size_t i = 0; i < 3; ++i) {
        const auto number = Engine::ParseInt(parts[i]);
        // Each part must also fit into 32 bits: 2147483648 makes the whole version unreadable.
        if (!number || *number != static_cast<std::int32_t>(*number)) return {};
        numbers[i] = *number;
    }
    return numbers;
}
}

bool VersionChecker::DoesVersionNeedUpdating(const std::string& version, const std::string& minimumVersion) {
    const auto have = parsed(version), need = parsed(minimumVersion);
    // Arrays are compared from the first number on: 1.2.10 is less than 1.10.0, because 2 < 10
    // decides.
    return !have || !need || *have < *need;
}

bool VersionChecker::IsVersionGreaterThan(const std::string& versionToCheck, const std::string& versionToCompare) {
    // "Greater" is "less" with the arguments swapped, so equal versions give false.
    return DoesVersionNeedUpdating(versionToCompare, versionToCheck);
}

static const Engine::DateTime Epoch(1970, 1, 1);

double DateTimeExtensions::UnixTimeStampInMilliSecondsFromDateTime(Engine::DateTime dateTime) {
    // Converted to double before the division, to keep fractions: 15,000 ticks are 1.5 ms.
    return static_cast<double>((dateTime - Epoch).Ticks) / 10'000;
}
double DateTimeExtensions::UnixTimeStampInSecondsFromDateTime(Engine::DateTime dateTime) { return (dateTime - Epoch).TotalSeconds(); }
Engine::DateTime DateTimeExtensions::DateTimeFromUnixTimeStampInMilliSeconds(double milliseconds) {
    // Rounds to whole milliseconds before scaling to ticks, so smaller fractions of a date are
    // lost on the way back.
    return Epoch + Engine::TimeSpan{static_cast<std::int64_t>(Engine::RoundHalfAway(milliseconds)) * 10'000};
}

}
