#pragma once
// Numbers and texts, independent of the device's locale.
#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

/// A text that can be missing. A missing text differs from an empty text.
using NullableText = std::optional<std::string>;

/// 2.5 -> 2, 3.5 -> 4.
double RoundHalfToEven(double value, int decimals = 0);
/// 2.5 -> 3, -2.5 -> -3.
double RoundHalfAway(double value, int decimals = 0);

/// With the fewest significant digits that parse to the same value: 0.1, 2, 1E+20.
std::string ToText(float value);
std::string ToText(double value);
/// With exactly `decimals` decimals, rounded half away from zero.
std::string ToText(double value, int decimals);
/// "True" or "False", as in logs and analytics.
inline std::string ToText(std::same_as<bool> auto value) { return value ? "True" : "False"; }
/// Adds thousands separators: "1,234,567".
std::string WithCommas(std::int64_t value);

/// nullopt if any part of the text isn't a number. Surrounding blanks and a sign are accepted. `ParseDouble` also accepts "NaN" and "Infinity".
std::optional<std::int64_t> ParseInt(std::string_view text);
std::optional<double> ParseDouble(std::string_view text);
/// Accepts "true" and "false" in any case.
std::optional<bool> ParseBool(std::string_view text);

/// Returns the beginning of the text: at most `count` UTF-16 units, because other services measure lengths in these units. Never splits a character.
std::string FirstCharacters(std::string_view text, std::size_t count);
/// In UTF-16 units, too.
std::size_t CharacterCount(std::string_view text);
/// Replaces invalid UTF-8 by U+FFFD.
std::string ValidUtf8(std::string_view text);
std::vector<char32_t> CodePoints(std::string_view text);
std::string FromCodePoint(char32_t character);

std::vector<std::string> Split(std::string_view text, char separator);
std::string Join(const std::vector<std::string>& parts, std::string_view separator);
std::string Trim(std::string_view text);
/// Changes ASCII letters only.
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);

/// Replaces each occurrence of `part`.
std::string Replaced(std::string text, std::string_view part, std::string_view by);
/// Replaces "{0}", "{1}" and so on. A placeholder without a value remains in the text and is logged.
std::string Fill(std::string_view pattern, const std::vector<std::string>& values);

}
