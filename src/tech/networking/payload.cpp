/*
 * Turns values into a plain sequence of bytes and back. The bytes contain no types or field names,
 * so each `Put` must match its `Get` in order, width and type of count. All writing of numbers
 * ends in `put`, and all reading of numbers in `take`, which moves `_position` forward. Counts
 * pass through `checked` before memory is reserved for them.
 */
#include "tech/networking/payload.h"

namespace Tech::Networking {

void PayloadWriter::put(std::uint64_t value, int count) {
    // Lowest byte first: 0x1234 with a `count` of 2 is written as 0x34, 0x12.
    for (int i = 0; i < count; ++i) _bytes.push_back(static_cast<std::uint8_t>(value >> 8 * i));
}

void PayloadWriter::Put(const std::string& value) {
    // The length counts bytes, not characters.
    Put(static_cast<std::int32_t>(value.size()));
    _bytes.insert(_bytes.end(), value.begin(), value.end());
}

void PayloadWriter::PutArray(const std::vector<std::string>& values) {
    // The count has 32 bits here, but 16 bits in `putAll`. `GetStringArray` relies on this
    // difference.
    Put(static_cast<std::int32_t>(values.size()));
    for (const auto& value : values) Put(value);
}

void PayloadWriter::PutArray(const Bytes& values) {
    Put(static_cast<std::int32_t>(values.size()));
    _bytes.insert(_bytes.end(), values.begin(), values.end());
}

void PayloadWriter::Put(const Engine::CurveKey& key) {
    // `GetKeyframe` reads the six floats in this order.
    for (const float value : {key.Time, key.Value, key.InTangent, key.OutTangent, key.InWeight, key.OutWeight}) Put(value);
    // Written as a name, so enumerators can be renumbered without changing the format, but not
    // renamed.
    Put(Engine::NameOf(key.Mode));
}

void PayloadWriter::Put(const Engine::Curve& curve) {
    Put(static_cast<std::int32_t>(curve.Keys.size()));
    for (const auto& key : curve.Keys) Put(key);
    // The wrap modes follow the keys; `GetAnimationCurve` expects them there.
    Put(Engine::NameOf(curve.Before));
    Put(Engine::NameOf(curve.After));
}

void PayloadWriter::Put(Engine::Colour colour) {
    for (const float value : {colour.R, colour.G, colour.B, colour.A}) Put(value);
}

void PayloadWriter::Put(Engine::Vector3 vector) {
    for (const float value : {vector.X, vector.Y, vector.Z}) Put(value);
}

std::uint64_t PayloadReader::take(std::size_t count) {
    // Checked before `_position` moves, so a read that fails here consumes nothing.
    checked(static_cast<std::int64_t>(count), 1);
    std::uint64_t value = 0;
    // Widened before the shift, because shifting a 32-bit int by 32 or more is undefined. The
    // bytes 0x34, 0x12 give 0x1234.
    for (std::size_t i = 0; i < count; ++i) value |= static_cast<std::uint64_t>(_bytes[_position++]) << 8 * i;
    return value;
}

std::size_t PayloadReader::checked(std::int64_t count, std::size_t size) const {
    // Divides the rest instead of multiplying the count, which could overflow. With 10 bytes left
    // and a size of 4, at most 2 elements pass. `size` must not be 0.
    if (count < 0 || static_cast<std::uint64_t>(count) > Left() / size) throw std::out_of_range("The payload is shorter than its content requires");
    return static_cast<std::size_t>(count);
}

std::string PayloadReader::GetString() {
    const auto length = GetInt();
    // A negative length is read as an empty text, whereas `GetByteArray` throws for it.
    if (length <= 0) return "";
    const auto count = checked(length, 1);
    const auto* start = reinterpret_cast<const char*>(_bytes.data()) + _position;
    // Advances by the length in the payload, whatever `ValidUtf8` makes of the text.
    _position += count;
    return Engine::ValidUtf8({start, count});
}

Bytes PayloadReader::GetByteArray() {
    // The count is read first, so `checked` compares it with the bytes that follow it.
    const auto count = checked(GetInt(), 1);
    const auto start = _bytes.begin() + static_cast<std::ptrdiff_t>(_position);
    _position += count;
    return {start, start + static_cast<std::ptrdiff_t>(count)};
}

namespace {
template <class T, class Read> std::vector<T> all(std::size_t count, Read read) {
    // Reserves memory for all elements before the first is read, so `count` must have passed
    // `checked`.
    std::vector<T> values(count);
    for (std::size_t i = 0; i < count; ++i) values[i] = read();
    return values;
}

template <class E> E named(const std::string& name) {
    // Accepts the names that the writer got from `NameOf`; an unknown name throws instead of
    // falling back to a default.
    if (const auto value = Engine::FromName<E>(name)) return *value;
    throw std::invalid_argument("Requested value '" + name + "' was not found.");
}
}

std::vector<bool> PayloadReader::GetBoolArray() {
    // The second argument of `checked` is the number of bytes per element, here and in the
    // functions below. It must match the width that `read` consumes.
    return all<bool>(checked(GetUShort(), 1), [this] { return GetBool(); });
}
std::vector<std::int16_t> PayloadReader::GetShortArray() {
    return all<std::int16_t>(checked(GetUShort(), 2), [this] { return GetShort(); });
}
std::vector<std::uint16_t> PayloadReader::GetUShortArray() {
    return all<std::uint16_t>(checked(GetUShort(), 2), [this] { return GetUShort(); });
}
std::vector<std::int32_t> PayloadReader::GetIntArray() {
    return all<std::int32_t>(checked(GetUShort(), 4), [this] { return GetInt(); });
}
std::vector<std::uint32_t> PayloadReader::GetUIntArray() {
    return all<std::uint32_t>(checked(GetUShort(), 4), [this] { return GetUInt(); });
}
std::vector<float> PayloadReader::GetFloatArray() {
    return all<float>(checked(GetUShort(), 4), [this] { return GetFloat(); });
}
std::vector<double> PayloadReader::GetDoubleArray() {
    return all<double>(checked(GetUShort(), 8), [this] { return GetDouble(); });
}
std::vector<std::string> PayloadReader::GetStringArray() {
    // Texts vary in size, so 4 is the minimum: even an empty text has a length of four bytes.
    return all<std::string>(checked(GetInt(), 4), [this] { return GetString(); });
}

Engine::CurveKey PayloadReader::GetKeyframe() {
    Engine::CurveKey key;
    // The same order as in `Put`; a different one would swap values without an error.
    for (float* value : {&key.Time, &key.Value, &key.InTangent, &key.OutTangent, &key.InWeight, &key.OutWeight}) *value = GetFloat();
    key.Mode = named<Engine::WeightedMode>(GetString());
    return key;
}

Engine::Curve PayloadReader::GetAnimationCurve() {
    Engine::Curve curve;
    // 28 is the minimum size of a key: six floats take 24 bytes, and the length of the mode's name
    // takes 4. With 60 bytes left, a count of 3 is rejected at once.
    curve.Keys = all<Engine::CurveKey>(checked(GetInt(), 28), [this] { return GetKeyframe(); });
    curve.Before = named<Engine::WrapMode>(GetString());
    curve.After = named<Engine::WrapMode>(GetString());
    return curve;
}

Engine::Colour PayloadReader::GetColour() {
    Engine::Colour colour;
    // Four floats without a count, 16 bytes in all; `GetFloat` throws if they end early.
    for (float* value : {&colour.R, &colour.G, &colour.B, &colour.A}) *value = GetFloat();
    return colour;
}

Engine::Vector3 PayloadReader::GetVector3() {
    Engine::Vector3 vector;
    for (float* value : {&vector.X, &vector.Y, &vector.Z}) *value = GetFloat();
    return vector;
}

}
