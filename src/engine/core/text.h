#pragma once
// Numbers and texts, the same on every device: no locale is ever asked.
#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

/// A text that may be missing, where missing and empty differ.
using NullableText = std::optional<std::string>;

/// 2.5 -> 2, 3.5 -> 4.
double RoundHalfToEven(double value, int decimals = 0);
/// 2.5 -> 3, -2.5 -> -3.
double RoundHalfAway(double value, int decimals = 0);

/// The shortest text that reads back to the same value: 0.1, 2, 1E+20.
std::string ToText(float value);
std::string ToText(double value);
/// Always that many decimals, rounded half away from zero.
std::string ToText(double value, int decimals);
/// "True" or "False", as logs and analytics have it.
inline std::string ToText(std::same_as<bool> auto value) { return value ? "True" : "False"; }
/// 1,234,567
std::string WithCommas(std::int64_t value);

/// Whole text or nothing; surrounding blanks and a sign are accepted.
std::optional<std::int64_t> ParseInt(std::string_view text);
std::optional<double> ParseDouble(std::string_view text);
/// "true" and "false" in any letter case.
std::optional<bool> ParseBool(std::string_view text);

/// At most `count` characters (UTF-16 units, as lengths are counted elsewhere), never cut inside one.
std::string FirstCharacters(std::string_view text, std::size_t count);
std::size_t CharacterCount(std::string_view text);
/// Invalid UTF-8 becomes U+FFFD.
std::string ValidUtf8(std::string_view text);
std::vector<char32_t> CodePoints(std::string_view text);
std::string FromCodePoint(char32_t character);

std::vector<std::string> Split(std::string_view text, char separator);
std::string Join(const std::vector<std::string>& parts, std::string_view separator);
std::string Trim(std::string_view text);
/// ASCII letters only.
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);

/// Fills "{0}", "{1:00}" and so on. A placeholder without a value stays as it is and is logged, never an error.
std::string Fill(std::string_view pattern, const std::vector<std::string>& values);

}
