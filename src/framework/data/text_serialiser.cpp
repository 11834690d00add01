/*
 * Converts values to lines of text and back. Each write appends its value and a line break to the
 * caller's byte buffer, while the reader copies its input and moves a position forward line by
 * line. Parameter names are ignored and no types are stored, so values must be read in the order
 * in which they were written. Texts and characters are escaped, because a raw line break would
 * shift all later values.
 */
#include "framework/data/text_serialiser.h"
#include <charconv>
#include <limits>

namespace OrvaneFramework {

namespace {

/// Formats a number with at most `digits` significant digits, and with an exponent if the number is very large or very small.
std::string general(double value, int digits) {
    if (!std::isfinite(value)) return Engine::ToText(value);
    char text[64];
    std::string plain(text, std::to_chars(text, text + 64, value, std::chars_format::general, digits).ptr);
    const auto e = plain.find('e');
    if (e == std::string::npos) return plain;
    const int exponent = std::stoi(plain.substr(e + 1));
    if (exponent == -5) { // the standard library writes 1.2e-05, but this format 0.000012
        // With `digits` + 4 decimals, `digits` significant ones remain, because four zeros follow
        // the point: 1.2e-05 with 7 digits becomes 0.00001200000, then 0.000012.
        std::string fixed(text, std::to_chars(text, text + 64, value, std::chars_format::fixed, digits + 4).ptr);
        while (fixed.ends_with('0')) fixed.pop_back();
        return fixed;
    }
    plain[e] = 'E';
    return plain;
}

std::string escaped(const std::string& text) {
    std::string line;
    for (const char c : text) {
        if (c == '\\')
            line += "\\\\";
        else if (c == '\n')
            line += "\\n";
        else if (c == '\r')
            line += "\\r";
        else
            line += c;
    }
    return line;
}

std::string unescaped(const std::string& line) {
    std::string text;
    for (std::size_t i = 0; i < line.size(); ++i) {
        // A backslash at the end of the line has no partner and stays as it is.
        if (line[i] != '\\' || i + 1 == line.size()) {
            text += line[i];
            continue;
        }
        // Consumes both characters of a pair, so that an escaped backslash before an n doesn't
        // turn into a line break.
        const char c = line[++i];
        if (c == 'n')
            text += '\n';
        else if (c == 'r')
            text += '\r';
        else {
            // Keeps the backslash of an unknown pair, so \t stays two characters.
            if (c != '\\') text += '\\';
            text += c;
        }
    }
    return text;
}

}

void TextSerialiser::line(const std::string& text) {
    _bytes.insert(_bytes.end(), text.begin(), text.end());
    _bytes.push_back('\n');
}

void TextSerialiser::WriteFloat(float value, const std::string&) { line(general(value, 7)); }
void TextSerialiser::WriteDouble(double value, const std::string&) { line(general(value, 15)); }
// Null is written as an empty line and therefore read back as an empty text.
void TextSerialiser::WriteString(const NullableText& value, const std::string&) { line(escaped(value.value_or(""))); }
void TextSerialiser::WriteChar(char16_t value, const std::string&) { line(escaped(Engine::FromCodePoint(value))); }

TextDeserialiser::TextDeserialiser(const Bytes& bytes) : _text(bytes.begin(), bytes.end()) {
    if (_text.starts_with("\xEF\xBB\xBF")) _position = 3;
}

std::optional<std::string> TextDeserialiser::next() {
    if (_position >= _text.size()) return {};
    const auto end = std::min(_text.find_first_of("\r\n", _position), _text.size());
    std::string line = _text.substr(_position, end - _position);
    // Can end up one past the size if the last line has no line break, hence the >= above. For
    // "a\r\nb", the position moves from 0 to 3.
    _position = end + (_text.compare(end, 2, "\r\n") == 0 ? 2 : 1);
    return line;
}

std::string TextDeserialiser::needed() {
    if (auto line = next()) return *line;
    throw EndOfDataError();
}

template <class T> T TextDeserialiser::number() {
    const std::string line = needed();
    const auto value = Engine::ParseInt(line);
    if (!value) throw FormatError("Input text was not a whole number: " + line);
    // Both limits must fit into 64 signed bits, as they do for the types used here. Reading 300 as
    // a byte throws.
    if (*value < static_cast<std::int64_t>(std::numeric_limits<T>::min()) || *value > static_cast<std::int64_t>(std::numeric_limits<T>::max()))
        throw std::overflow_error("The number is too large or too small: " + line);
    return static_cast<T>(*value);
}

double TextDeserialiser::ReadDouble(const std::string&) {
    const std::string line = needed();
    if (const auto value = Engine::ParseDouble(line)) return *value;
    throw FormatError("Input text was not a number: " + line);
}

bool TextDeserialiser::ReadBool(const std::string&) {
    const std::string line = needed();
    if (const auto value = Engine::ParseBool(line)) return *value;
    throw FormatError("Input text was neither True nor False: " + line);
}

NullableText TextDeserialiser::ReadString(const std::string&) {
    // Uses `next` instead of `needed`, because missing data gives null here, not an exception.
    const auto line = next();
    return line ? NullableText(Engine::ValidUtf8(unescaped(*line))) : NullableText();
}

char16_t TextDeserialiser::ReadChar(const std::string&) {
    const auto points = Engine::CodePoints(unescaped(needed()));
    // Counts after unescaping, so an escaped line break is one character. Code points above 0xFFFF
    // don't fit into a `char16_t`.
    if (points.size() != 1 || points[0] > 0xFFFF) throw FormatError("Input text was not one character.");
    return static_cast<char16_t>(points[0]);
}

}
