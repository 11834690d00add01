/*
 * Builds arrays, dates and nested records from the single-value reads and writes that derived
 * classes supply. An array becomes an int count followed by its elements, a date becomes a text,
 * and a record is just what its callback writes. Reading mirrors this, but checks the count
 * against the remaining data before it reads elements. Nothing written here marks a type or field,
 * so reads must repeat the order and types of the writes exactly.
 */
#include "framework/data/positional_serialiser.h"

namespace OrvaneFramework {

// Passed as the name in inner calls; one shared object spares a temporary string for each element.
static const std::string None;

// Writes the size, then the elements in order: {7, 9} becomes WriteInt(2) and two element writes,
// an empty list just a 0. The size must fit in an int32, because readCount() reads it back as one.
template <class List, class Write> void PositionalSerialiser::writeAll(const List& values, Write write) {
    WriteInt(static_cast<std::int32_t>(values.size()), None);
    for (const auto& value : values) write(value);
}

// A record gets no length or end mark, so the reader's callback must consume exactly what this one
// writes. An empty callback writes nothing.
void PositionalSerialiser::WriteSerializable(const WriteCallback& callback, const std::string&) {
    if (callback) callback(*this);
}
void PositionalSerialiser::WriteDateTime(DateTime value, const std::string&) {
    WriteString(SerialisationUtility::GetInvariantCultureSerializableForm(value), None);
}
void PositionalSerialiser::WriteUIntArray(const std::vector<std::uint32_t>& values, const std::string&) {
    writeAll(values, [this](auto value) { WriteUInt(value, None); });
}
void PositionalSerialiser::WriteIntArray(const std::vector<std::int32_t>& values, const std::string&) {
    writeAll(values, [this](auto value) { WriteInt(value, None); });
}
void PositionalSerialiser::WriteLongArray(const std::vector<std::int64_t>& values, const std::string&) {
    writeAll(values, [this](auto value) { WriteLong(value, None); });
}
void PositionalSerialiser::WriteFloatArray(const std::vector<float>& values, const std::string&) {
    writeAll(values, [this](auto value) { WriteFloat(value, None); });
}
void PositionalSerialiser::WriteDoubleArray(const std::vector<double>& values, const std::string&) {
    writeAll(values, [this](auto value) { WriteDouble(value, None); });
}
void PositionalSerialiser::WriteBoolArray(const std::vector<bool>& values, const std::string&) {
    writeAll(values, [this](bool value) { WriteBool(value, None); });
}
void PositionalSerialiser::WriteStringArray(const std::vector<std::string>& values, const std::string&) {
    writeAll(values, [this](const auto& value) { WriteString(value, None); });
}
void PositionalSerialiser::WriteCharArray(const std::u16string& values, const std::string&) {
    writeAll(values, [this](auto value) { WriteChar(value, None); });
}
void PositionalSerialiser::WriteByteArray(const Bytes& values, const std::string&) {
    writeAll(values, [this](auto value) { WriteByte(value, None); });
}
// The count is the number of callbacks, and the reader calls its own callback that many times.
void PositionalSerialiser::WriteSerializableArray(const std::vector<WriteCallback>& callbacks, const std::string&) {
    writeAll(callbacks, [this](const auto& callback) { WriteSerializable(callback, None); });
}
void PositionalSerialiser::WriteDateTimeArray(const std::vector<DateTime>& values, const std::string&) {
    writeAll(values, [this](auto value) { WriteDateTime(value, None); });
}

std::size_t PositionalDeserialiser::readCount() {
    const auto count = ReadInt(None);
    // Tested before the cast, because -1 would turn into a huge size_t.
    if (count < 0) throw FormatError("A stored list has a negative length.");
    // A count equal to the limit passes: with 10 left, 10 is accepted and 11 throws.
    if (static_cast<std::size_t>(count) > mostLeft()) throw EndOfDataError();
    return static_cast<std::size_t>(count);
}

template <class List, class Read> List PositionalDeserialiser::readAll(Read read) {
    const auto count = readCount();
    List values;
    // Comes after the check in readCount(), so a damaged length can't reserve room for more than
    // mostLeft() elements.
    values.reserve(count);
    for (std::size_t i = 0; i < count; ++i) values.push_back(read());
    return values;
}

void PositionalDeserialiser::ReadDeserialisable(const ReadCallback& callback, const std::string&) {
    if (callback) callback(*this);
}
// A text that can't be parsed yields the default, while an exception from ReadString() still
// reaches the caller.
DateTime PositionalDeserialiser::ReadDateTime(DateTime defaultValue, const std::string&) {
    return SerialisationUtility::GetDateTimeFromSerialisedString(ReadString(None), defaultValue);
}
std::vector<std::uint32_t> PositionalDeserialiser::ReadUIntArray(const std::string&) {
    return readAll<std::vector<std::uint32_t>>([this] { return ReadUInt(None); });
}
std::vector<std::int32_t> PositionalDeserialiser::ReadIntArray(const std::string&) {
    return readAll<std::vector<std::int32_t>>([this] { return ReadInt(None); });
}
std::vector<std::int64_t> PositionalDeserialiser::ReadlongArray(const std::string&) {
    return readAll<std::vector<std::int64_t>>([this] { return Readlong(None); });
}
std::vector<float> PositionalDeserialiser::ReadFloatArray(const std::string&) {
    return readAll<std::vector<float>>([this] { return ReadFloat(None); });
}
std::vector<double> PositionalDeserialiser::ReadDoubleArray(const std::string&) {
    return readAll<std::vector<double>>([this] { return ReadDouble(None); });
}
std::vector<bool> PositionalDeserialiser::ReadBoolArray(const std::string&) {
    return readAll<std::vector<bool>>([this] { return ReadBool(None); });
}
std::vector<std::string> PositionalDeserialiser::ReadStringArray(const std::string&) {
    return readAll<std::vector<std::string>>([this] { return ReadString(None).value_or(""); });
}
std::u16string PositionalDeserialiser::ReadCharArray(const std::string&) {
    return readAll<std::u16string>([this] { return ReadChar(None); });
}
Bytes PositionalDeserialiser::ReadByteArray(const std::string&) {
    return readAll<Bytes>([this] { return ReadByte(None); });
}
// The callback must consume one whole record per call, or the next call starts in the wrong place.
// It isn't called if the count is 0.
void PositionalDeserialiser::ReadDeserialisableArray(const ReadCallback& callback, const std::string&) {
    for (auto count = readCount(); count > 0; --count) callback(*this);
}
// Each element falls back on its own, so an unreadable date doesn't shorten the list.
std::vector<DateTime> PositionalDeserialiser::ReadDateTimeArray(DateTime defaultValue, const std::string&) {
    return readAll<std::vector<DateTime>>([&] { return ReadDateTime(defaultValue, None); });
}

}
