#pragma once
// Interfaces with which models write and read their fields in any format. Only the JSON format uses the names of the fields.
#include "engine/core/date_time.h"
#include "engine/core/files.h"
#include "engine/core/text.h"
#include <functional>

namespace OrvaneFramework {

using Engine::Bytes;
using Engine::DateTime;
using Engine::NullableText;

class ISerialiser;
class IDeserialiser;
using WriteCallback = std::function<void(ISerialiser&)>;
using ReadCallback = std::function<void(IDeserialiser&)>;

/// Thrown if stored data doesn't have the expected format.
struct FormatError : std::runtime_error {
    using std::runtime_error::runtime_error;
};
struct EndOfDataError : FormatError {
    EndOfDataError() : FormatError("Unable to read beyond the end of the stream.") {}
};

class ISerialiser {
public:
    virtual ~ISerialiser() = default;
    virtual void WriteUInt(std::uint32_t value, const std::string& paramaterName) = 0;
    virtual void WriteInt(std::int32_t value, const std::string& paramaterName) = 0;
    virtual void WriteLong(std::int64_t value, const std::string& paramaterName) = 0;
    virtual void WriteFloat(float value, const std::string& paramaterName) = 0;
    virtual void WriteDouble(double value, const std::string& paramaterName) = 0;
    virtual void WriteBool(bool value, const std::string& paramaterName) = 0;
    /// The binary format throws for nullopt.
    virtual void WriteString(const NullableText& value, const std::string& paramaterName) = 0;
    virtual void WriteChar(char16_t value, const std::string& paramaterName) = 0;
    virtual void WriteByte(std::uint8_t value, const std::string& paramaterName) = 0;
    /// Writes a nested record: the callback writes its fields.
    virtual void WriteSerializable(const WriteCallback& callback, const std::string& parameterName) = 0;
    /// Doesn't write fractions of a second or the time zone.
    virtual void WriteDateTime(DateTime value, const std::string& paramaterName) = 0;

    virtual void WriteUIntArray(const std::vector<std::uint32_t>& values, const std::string& paramaterName) = 0;
    virtual void WriteIntArray(const std::vector<std::int32_t>& values, const std::string& paramaterName) = 0;
    virtual void WriteLongArray(const std::vector<std::int64_t>& values, const std::string& paramaterName) = 0;
    virtual void WriteFloatArray(const std::vector<float>& values, const std::string& paramaterName) = 0;
    virtual void WriteDoubleArray(const std::vector<double>& values, const std::string& paramaterName) = 0;
    virtual void WriteBoolArray(const std::vector<bool>& values, const std::string& paramaterName) = 0;
    virtual void WriteStringArray(const std::vector<std::string>& values, const std::string& paramaterName) = 0;
    virtual void WriteCharArray(const std::u16string& values, const std::string& paramaterName) = 0;
    virtual void WriteByteArray(const Bytes& values, const std::string& paramaterName) = 0;
    virtual void WriteSerializableArray(const std::vector<WriteCallback>& callbacks, const std::string& parameterName) = 0;
    virtual void WriteDateTimeArray(const std::vector<DateTime>& values, const std::string& paramaterName) = 0;

    /// Finishes writing. Not called by destructors, because it can throw.
    virtual void Dispose() {}
};

/// Values must be read in the order in which they were written. Unexpected data throws an exception, mostly a `FormatError`. A date that can't be
/// read is replaced by its default.
class IDeserialiser {
public:
    virtual ~IDeserialiser() = default;
    virtual std::uint32_t ReadUInt(const std::string& paramaterName) = 0;
    virtual std::int32_t ReadInt(const std::string& paramaterName) = 0;
    virtual std::int64_t Readlong(const std::string& paramaterName) = 0;
    virtual float ReadFloat(const std::string& paramaterName) = 0;
    virtual double ReadDouble(const std::string& paramaterName) = 0;
    virtual bool ReadBool(const std::string& paramaterName) = 0;
    virtual NullableText ReadString(const std::string& paramaterName) = 0;
    virtual char16_t ReadChar(const std::string& paramaterName) = 0;
    virtual std::uint8_t ReadByte(const std::string& paramaterName) = 0;
    virtual void ReadDeserialisable(const ReadCallback& callback, const std::string& paramaterName) = 0;
    DateTime ReadDateTime(const std::string& paramaterName) { return ReadDateTime(DateTime::Min(), paramaterName); }
    virtual DateTime ReadDateTime(DateTime defaultValue, const std::string& paramaterName) = 0;

    virtual std::vector<std::uint32_t> ReadUIntArray(const std::string& paramaterName) = 0;
    virtual std::vector<std::int32_t> ReadIntArray(const std::string& paramaterName) = 0;
    virtual std::vector<std::int64_t> ReadlongArray(const std::string& paramaterName) = 0;
    virtual std::vector<float> ReadFloatArray(const std::string& paramaterName) = 0;
    virtual std::vector<double> ReadDoubleArray(const std::string& paramaterName) = 0;
    virtual std::vector<bool> ReadBoolArray(const std::string& paramaterName) = 0;
    /// Texts that are null are returned as empty texts.
    virtual std::vector<std::string> ReadStringArray(const std::string& paramaterName) = 0;
    virtual std::u16string ReadCharArray(const std::string& paramaterName) = 0;
    virtual Bytes ReadByteArray(const std::string& paramaterName) = 0;
    /// Calls the callback for each stored record.
    virtual void ReadDeserialisableArray(const ReadCallback& callback, const std::string& paramaterName) = 0;
    std::vector<DateTime> ReadDateTimeArray(const std::string& paramaterName) { return ReadDateTimeArray(DateTime::Min(), paramaterName); }
    virtual std::vector<DateTime> ReadDateTimeArray(DateTime defaultValue, const std::string& paramaterName) = 0;

    /// Finishes reading. The JSON format throws if there are unread properties.
    virtual void Dispose() {}
};

/// The date format of all serialisers: "MM/dd/yyyy HH:mm:ss".
namespace SerialisationUtility {
inline constexpr DateTime DefaultValue = DateTime::Min();
std::string GetInvariantCultureSerializableForm(DateTime dateTime);
/// If the text can't be read, logs an error and returns `defaultDateTime`.
DateTime GetDateTimeFromSerialisedString(const NullableText& text, DateTime defaultDateTime = DefaultValue);
}

}
