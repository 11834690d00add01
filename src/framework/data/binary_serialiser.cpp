/*
 * Converts values to bytes and back. Fixed-size numbers pass through `put` and `take`, which move
 * whole bytes, while texts and characters add their own length rules. Damaged data ends in an
 * exception or a replacement character, and lengths are compared with the remaining bytes before
 * anything is read.
 */
#include "framework/data/binary_serialiser.h"

namespace OrvaneFramework {

void BinarySerialiser::put(std::uint64_t value, int count) {
    // The lowest byte comes first: 0x1234 with `count` 2 becomes 34 12.
    for (int i = 0; i < count; ++i) _bytes.push_back(static_cast<std::uint8_t>(value >> 8 * i));
}

void BinarySerialiser::WriteString(const NullableText& value, const std::string&) {
    if (!value) throw std::invalid_argument("The binary format can't store a missing text.");
    auto length = value->size();
    // The high bit marks that another group follows: length 300 becomes AC 02.
    for (; length >= 0x80; length >>= 7) put(length | 0x80, 1);
    put(length, 1);
    _bytes.insert(_bytes.end(), value->begin(), value->end());
}

void BinarySerialiser::WriteChar(char16_t value, const std::string&) {
    // A lone surrogate has no valid UTF-8 form.
    if (value >= 0xD800 && value < 0xE000) throw std::invalid_argument("Half of a surrogate pair is no character.");
    const std::string text = Engine::FromCodePoint(value);
    _bytes.insert(_bytes.end(), text.begin(), text.end());
}

std::uint64_t BinaryDeserialiser::take(std::size_t count) {
    if (count > mostLeft()) throw EndOfDataError();
    std::uint64_t value = 0;
    for (std::size_t i = 0; i < count; ++i) value |= static_cast<std::uint64_t>(_bytes[_position++]) << 8 * i;
    return value;
}

NullableText BinaryDeserialiser::ReadString(const std::string&) {
    std::uint64_t length = 0;
    for (int shift = 0;; shift += 7) {
        // Five groups, with shifts 0 to 28, are the maximum.
        if (shift == 35) throw FormatError("Bad format for the length of a stored text.");
        const auto group = take(1);
        length |= (group & 0x7F) << shift;
        if (!(group & 0x80)) break;
    }
    if (length > 0x7FFFFFFF) throw FormatError("Invalid length of a stored text.");
    if (length > mostLeft()) throw EndOfDataError();
    const auto* start = reinterpret_cast<const char*>(_bytes.data()) + _position;
    _position += length;
    return Engine::ValidUtf8({start, static_cast<std::size_t>(length)});
}

char16_t BinaryDeserialiser::ReadChar(const std::string&) {
    const auto* start = reinterpret_cast<const char*>(_bytes.data()) + _position;
    const auto first = static_cast<std::uint8_t>(take(1));
    // The first byte tells the length in UTF-8. Three bytes suffice for every value that
    // `WriteChar` accepts.
    const std::size_t length = first >= 0xE0 ? 3 : first >= 0xC0 ? 2 : 1;
    // Only checks the bounds and advances; the bytes are decoded through `start`.
    take(length - 1);
    const auto points = Engine::CodePoints({start, length});
    return points.size() == 1 ? static_cast<char16_t>(points[0]) : u'\uFFFD';
}

}
