/*
 * Converts numbers to text and back, and checks, cuts, joins and fills texts. Numbers are written
 * by `shortest` or with fixed decimals, and read by `parseNumber`, which returns an empty optional
 * for bad input instead of throwing. The functions that read UTF-8 characters step through the
 * bytes with `decode`. It consumes at least one byte per call, even of damaged text, so their
 * loops always end.
 */
#include "engine/core/text.h"
#include "engine/core/console.h"
#include <cerrno>
#include <charconv>
#include <utility>

namespace Engine {

namespace {

double rounded(double value, int decimals, double (*round)(double)) {
    const double scale = std::pow(10.0, decimals);
    const double result = round(value * scale) / scale;
    return std::isfinite(result) ? result : value; // infinite: `value` is so large that it has no decimals
}

template <class T> std::string shortest(T value) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
    char text[64];
    const T size = std::fabs(value);
    // In the agreed text form, numbers below 0.00001 and from 1e7 (float) or 1e15 (double) have an exponent.
    const bool plain = size == 0 || (size >= static_cast<T>(1e-5) && size < static_cast<T>(sizeof(T) == 4 ? 1e7 : 1e15));
    const auto format = plain ? std::chars_format::fixed : std::chars_format::scientific;
    // Without a precision, `to_chars` writes the fewest digits that read back as the same value.
    // So 0.1f gives "0.1", and 1e7f gives "1E+07" once the letter is replaced.
    std::string result(text, std::to_chars(text, text + sizeof text, value, format).ptr);
    if (const auto e = result.find('e'); e != std::string::npos) result[e] = 'E';
    return result;
}

bool isSpace(char c) { return c == ' ' || (c >= '\t' && c <= '\r'); }

std::string_view trimmed(std::string_view text) {
    while (!text.empty() && isSpace(text.front())) text.remove_prefix(1);
    while (!text.empty() && isSpace(text.back())) text.remove_suffix(1);
    return text;
}

/// Parses the whole text, which must begin with a digit, a point or one minus.
template <class T> bool readWhole(std::string_view text, T& value) {
    const char* const end = text.data() + text.size();
    // Integers take this branch; `double` takes it only where the library offers the overload.
    if constexpr (requires { std::from_chars(text.data(), end, value); }) {
        const auto [last, error] = std::from_chars(text.data(), end, value);
        // Both checks are needed: "12a" stops before the end without an error, and a number that
        // is too large reports an error.
        return error == std::errc() && last == end;
    } else {
        // Phones' standard libraries have `from_chars` for `double` only since 2025. `strtod` also accepts "0x10" and "1e999", which are rejected
        // below.
        const std::string whole(text);
        char* last = nullptr;
        // `strtod` sets `errno` on failure but doesn't reset it on success, so an old error would
        // reject a good number.
        errno = 0;
        value = std::strtod(whole.c_str(), &last);
        // `ERANGE` may also be set for tiny results that can still be represented. So 1e-310 is
        // accepted, but 1e-999, which becomes 0, is rejected.
        const bool isOutOfRange = errno == ERANGE && std::fpclassify(value) != FP_SUBNORMAL;
        return last == whole.c_str() + whole.size() && !isOutOfRange && text.find_first_of("xX") == text.npos;
    }
}

template <class T> std::optional<T> parseNumber(std::string_view text) {
    text = trimmed(text);
    // `from_chars` doesn't accept a plus. "+5" becomes "5", but "+-5" keeps its plus and fails the
    // check below.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    // The bool serves as the start position: 1 skips a minus, 0 keeps the whole text. In "--5",
    // the second minus remains and is rejected.
    const auto digits = text.substr(text.starts_with('-'));
    if (digits.empty() || !(digits.front() == '.' || (digits.front() >= '0' && digits.front() <= '9'))) return {}; // rejects "inf" and "nan"
    T value{};
    if (!readWhole(text, value)) return {};
    return value;
}

/// Length and value of the first character. An invalid byte counts as U+FFFD of length 1.
std::pair<std::size_t, char32_t> decode(std::string_view text) {
    const auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[i]); };
    // The text must not be empty; each caller checks this before the call.
    const unsigned char first = byte(0);
    if (first < 0x80) return {1, first};
    const std::size_t length = first >= 0xF0 ? 4 : first >= 0xE0 ? 3 : 2;
    // 0x80 to 0xBF can't begin a character, 0xC0 and 0xC1 could only begin overlong forms, and
    // bytes above 0xF4 would lead beyond U+10FFFF. A character cut off by the end of the text is
    // invalid too.
    if (first < 0xC2 || first > 0xF4 || text.size() < length) return {1, 0xFFFD};
    // Keeps the value bits of the first byte: the mask is 0x1F, 0x0F or 0x07 for length 2, 3 or 4.
    // For C3 A9, 0xC3 gives 3, and the loop makes (3 << 6) | 0x29 = 0xE9.
    char32_t value = first & (0x7F >> length);
    for (std::size_t i = 1; i < length; ++i) {
        if ((byte(i) & 0xC0) != 0x80) return {1, 0xFFFD};
        value = (value << 6) | (byte(i) & 0x3F);
    }
    // Length 2 needs no check here, because the first byte is at least 0xC2.
    const bool overlong = (length == 3 && value < 0x800) || (length == 4 && value < 0x10000);
    if (overlong || value > 0x10FFFF || (value >= 0xD800 && value < 0xE000)) return {1, 0xFFFD};
    return {length, value};
}

}

// The two functions differ only for exact halves: with 0 decimals, 2.5 becomes 2 here and 3 in
// `RoundHalfAway`. `nearbyint` follows the current rounding mode, which is half to even by
// default.
double RoundHalfToEven(double value, int decimals) { return rounded(value, decimals, [](double v) { return std::nearbyint(v); }); }
double RoundHalfAway(double value, int decimals) { return rounded(value, decimals, [](double v) { return std::round(v); }); }

std::string ToText(float value) { return shortest(value); }
std::string ToText(double value) { return shortest(value); }

std::string ToText(double value, int decimals) {
    if (!std::isfinite(value)) return shortest(value);
    char text[400]; // the largest double has 309 digits before the point
    // Rounded beforehand, so that halves go away from zero: 2.5 with 0 decimals gives "3". The
    // fixed format then adds missing zeros: 1.5 with 2 decimals gives "1.50".
    const auto end = std::to_chars(text, text + sizeof text, RoundHalfAway(value, decimals), std::chars_format::fixed, decimals).ptr;
    return {text, end};
}

std::string WithCommas(std::int64_t value) {
    std::string text = std::to_string(value);
    const std::size_t first = value < 0 ? 1 : 0;
    // Works from the right, so an inserted comma doesn't shift the places still to come: 1234567
    // becomes "1234,567", then "1,234,567". `first` skips the minus, otherwise -123 would become
    // "-,123".
    for (std::size_t i = text.size(); i > first + 3;) text.insert(i -= 3, ",");
    return text;
}

std::optional<std::int64_t> ParseInt(std::string_view text) { return parseNumber<std::int64_t>(text); }

std::optional<double> ParseDouble(std::string_view text) {
    const auto word = trimmed(text);
    // These are the words that `shortest` writes, so its output can be read back. `parseNumber`
    // would reject them, as they don't begin with a digit.
    if (word == "NaN") return std::numeric_limits<double>::quiet_NaN();
    if (word == "Infinity") return std::numeric_limits<double>::infinity();
    if (word == "-Infinity") return -std::numeric_limits<double>::infinity();
    return parseNumber<double>(text);
}

std::optional<bool> ParseBool(std::string_view text) {
    const auto word = ToLower(trimmed(text));
    if (word == "true") return true;
    if (word == "false") return false;
    return {};
}

std::vector<char32_t> CodePoints(std::string_view text) {
    std::vector<char32_t> points;
    while (!text.empty()) {
        const auto [length, value] = decode(text);
        points.push_back(value);
        text.remove_prefix(length);
    }
    return points;
}

std::string FromCodePoint(char32_t c) {
    std::string text;
    const auto put = [&](char32_t byte) { text += static_cast<char>(byte); };
    if (c >= 0xD800 && c < 0xE000) c = 0xFFFD; // a surrogate isn't a character, and its bytes would be invalid UTF-8
    if (c < 0x80) {
        put(c);
    } else if (c < 0x800) {
        put(0xC0 | c >> 6);
        put(0x80 | (c & 0x3F));
    } else if (c < 0x10000) {
        // For U+20AC, the three parts are 0x2, 0x02 and 0x2C, which gives the bytes E2 82 AC.
        put(0xE0 | c >> 12);
        put(0x80 | (c >> 6 & 0x3F));
        put(0x80 | (c & 0x3F));
    } else {
        put(0xF0 | c >> 18);
        put(0x80 | (c >> 12 & 0x3F));
        put(0x80 | (c >> 6 & 0x3F));
        put(0x80 | (c & 0x3F));
    }
    return text;
}

std::string ValidUtf8(std::string_view text) {
    std::string valid;
    valid.reserve(text.size());
    std::size_t copied = 0; // number of bytes of `text` that are already in `valid`
    for (std::size_t at = 0; at < text.size();) {
        const auto [length, value] = decode(text.substr(at));
        // A real U+FFFD in the text has length 3, so only length 1 marks a bad byte.
        const bool isInvalid = value == 0xFFFD && length == 1;
        if (isInvalid) {
            // Copies the valid bytes since the last bad one in one go, then adds U+FFFD in UTF-8.
            // For 'a', FF, 'b', this appends "a" and the replacement, and the line after the loop
            // appends "b".
            valid.append(text, copied, at - copied) += "\xEF\xBF\xBD";
            copied = at + 1;
        }
        at += length;
    }
    valid.append(text, copied);
    return valid;
}

std::size_t CharacterCount(std::string_view text) {
    std::size_t count = 0;
    // Counts UTF-16 units, in which a character above U+FFFF takes two: "a" followed by U+1F600
    // counts 3.
    for (const char32_t point : CodePoints(text)) count += point > 0xFFFF ? 2 : 1;
    return count;
}

std::string FirstCharacters(std::string_view text, std::size_t count) {
    std::size_t used = 0, end = 0;
    while (end < text.size()) {
        const auto [length, value] = decode(text.substr(end));
        used += value > 0xFFFF ? 2 : 1;
        // Stops before a character that doesn't fit completely: with `count` 2, "a" followed by
        // U+1F600 gives "a". The limit uses the same units as `CharacterCount`.
        if (used > count) break;
        end += length;
    }
    return std::string(text.substr(0, end));
}

std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    for (std::size_t start = 0;;) {
        const auto end = text.find(separator, start);
        // For the last part, `end` is `npos`, and `substr` shortens the excessive length to the
        // rest. Empty parts are kept: "a,,b" gives three parts, and an empty text gives one.
        parts.emplace_back(text.substr(start, end - start));
        if (end == std::string_view::npos) return parts;
        start = end + 1;
    }
}

std::string Join(const std::vector<std::string>& parts, std::string_view separator) {
    std::string text;
    for (std::size_t i = 0; i < parts.size(); ++i) {
        if (i) text += separator;
        text += parts[i];
    }
    return text;
}

std::string Trim(std::string_view text) { return std::string(trimmed(text)); }

// Changes only ASCII letters. The bytes of other UTF-8 characters are all 0x80 or higher, so they
// stay intact.
std::string ToLower(std::string_view text) {
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c = static_cast<char>(c + 32);
    return lower;
}

std::string ToUpper(std::string_view text) {
    std::string upper(text);
    for (char& c : upper)
        if (c >= 'a' && c <= 'z') c = static_cast<char>(c - 32);
    return upper;
}

std::string Replaced(std::string text, std::string_view part, std::string_view by) {
    // Continues after the inserted text, so the replacement isn't searched again: replacing "a" by
    // "aa" in "aa" gives "aaaa" and ends.
    for (auto at = text.find(part); at != text.npos; at = text.find(part, at + by.size())) text.replace(at, part.size(), by);
    return text;
}

std::string Fill(std::string_view pattern, const std::vector<std::string>& values) {
    std::string text;
    while (!pattern.empty()) {
        const auto open = pattern.find('{');
        text += pattern.substr(0, open);
        if (open == std::string_view::npos) break;
        pattern.remove_prefix(open);
        const auto close = pattern.find('}');
        // Without a closing brace, the rest is copied unchanged, including the open one.
        if (close == std::string_view::npos) return text += pattern;
        const auto index = ParseInt(pattern.substr(1, close - 1));
        // `cmp_less` compares the signed index with the unsigned size without converting its sign.
        // With the values "5" and "2", "{1} of {0}" gives "2 of 5".
        if (index && *index >= 0 && std::cmp_less(*index, values.size())) {
            text += values[static_cast<std::size_t>(*index)];
        } else {
            // Only numbers without a value are reported; other text in braces, such as "{name}",
            // is kept silently.
            if (index) Console::Write(LogKind::Warning, "No value for placeholder " + std::string(pattern.substr(0, close + 1)));
            text += pattern.substr(0, close + 1);
        }
        // Only the pattern is searched further, so braces inside an inserted value stay as they
        // are.
        pattern.remove_prefix(close + 1);
    }
    return text;
}

}
