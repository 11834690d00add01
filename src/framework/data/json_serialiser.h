#pragma once
#include "engine/core/json.h"
#include "engine/core/ordered_map.h"
#include "framework/data/serialiser.h"

namespace OrvaneFramework {

using TextDictionary = Engine::OrderedMap<std::string, std::string>;

/// The JSON format of the web service: one object without blanks, with properties in the order in which they are written.
class JsonSerialiser final : public ISerialiser {
public:
    /// `Dispose` appends the complete text to `bytes`.
    explicit JsonSerialiser(Bytes& bytes) : _bytes(bytes), _text("{") {}

    void WriteUInt(std::uint32_t value, const std::string& name) override { scalar(name, std::to_string(value)); }
    void WriteInt(std::int32_t value, const std::string& name) override { scalar(name, std::to_string(value)); }
    void WriteLong(std::int64_t value, const std::string& name) override { scalar(name, std::to_string(value)); }
    void WriteFloat(float value, const std::string& name) override;
    void WriteDouble(double value, const std::string& name) override;
    void WriteBool(bool value, const std::string& name) override { scalar(name, value ? "true" : "false"); }
    void WriteString(const NullableText& value, const std::string& name) override;
    void WriteChar(char16_t value, const std::string& name) override;
    void WriteByte(std::uint8_t value, const std::string& name) override { scalar(name, std::to_string(value)); }
    void WriteSerializable(const WriteCallback& callback, const std::string& name) override;
    void WriteDateTime(DateTime value, const std::string& name) override;

    void WriteUIntArray(const std::vector<std::uint32_t>& values, const std::string& name) override;
    void WriteIntArray(const std::vector<std::int32_t>& values, const std::string& name) override;
    void WriteLongArray(const std::vector<std::int64_t>& values, const std::string& name) override;
    void WriteFloatArray(const std::vector<float>& values, const std::string& name) override;
    void WriteDoubleArray(const std::vector<double>& values, const std::string& name) override;
    void WriteBoolArray(const std::vector<bool>& values, const std::string& name) override;
    void WriteStringArray(const std::vector<std::string>& values, const std::string& name) override;
    void WriteCharArray(const std::u16string& values, const std::string& name) override;
    /// Writes a Base64 text.
    void WriteByteArray(const Bytes& values, const std::string& name) override;
    void WriteSerializableArray(const std::vector<WriteCallback>& callbacks, const std::string& name) override;
    void WriteDateTimeArray(const std::vector<DateTime>& values, const std::string& name) override;
    void WriteDictionary(const TextDictionary& values, const std::string& name);

    void Dispose() override;

private:
    void separate();
    void property(const std::string& name);
    /// Begins a property or, if the name is empty, the next element of a list. The value must follow.
    void begin(const std::string& name);
    void scalar(const std::string& name, const std::string& text);
    /// Writes an object or a list. `write` writes its content.
    template <class Write> void nested(char open, char close, Write write);
    template <class List, class Write> void list(const std::string& name, const List& values, Write write);

    Bytes& _bytes;
    std::string _text;
    std::string _open = "{"; // one '{' or '[' for each open object or list
};

/// Reads properties strictly in order: a missing, additional or misplaced property is an error. Exception: `ReadDeserialisables`.
class JsonDeserialiser final : public IDeserialiser {
public:
    explicit JsonDeserialiser(const Bytes& bytes);

    std::uint32_t ReadUInt(const std::string& name) override { return number<std::uint32_t>(value(name)); }
    std::int32_t ReadInt(const std::string& name) override { return number<std::int32_t>(value(name)); }
    std::int64_t Readlong(const std::string& name) override { return number<std::int64_t>(value(name)); }
    float ReadFloat(const std::string& name) override { return static_cast<float>(fraction(value(name))); }
    double ReadDouble(const std::string& name) override { return fraction(value(name)); }
    bool ReadBool(const std::string& name) override { return truth(value(name)); }
    /// Returns nullopt if the value is null or an object. After an object, the next call reads the object's first property.
    NullableText ReadString(const std::string& name) override { return text(value(name)); }
    char16_t ReadChar(const std::string& name) override { return character(value(name)); }
    std::uint8_t ReadByte(const std::string& name) override { return number<std::uint8_t>(value(name)); }
    void ReadDeserialisable(const ReadCallback& callback, const std::string& name) override;
    DateTime ReadDateTime(DateTime defaultValue, const std::string& name) override;
    using IDeserialiser::ReadDateTime;
    using IDeserialiser::ReadDateTimeArray;

    std::vector<std::uint32_t> ReadUIntArray(const std::string& name) override;
    std::vector<std::int32_t> ReadIntArray(const std::string& name) override;
    std::vector<std::int64_t> ReadlongArray(const std::string& name) override;
    std::vector<float> ReadFloatArray(const std::string& name) override;
    std::vector<double> ReadDoubleArray(const std::string& name) override;
    std::vector<bool> ReadBoolArray(const std::string& name) override;
    std::vector<std::string> ReadStringArray(const std::string& name) override;
    std::u16string ReadCharArray(const std::string& name) override;
    Bytes ReadByteArray(const std::string& name) override;
    void ReadDeserialisableArray(const ReadCallback& callback, const std::string& name) override;
    std::vector<DateTime> ReadDateTimeArray(DateTime defaultValue, const std::string& name) override;
    TextDictionary ReadDictionary(const std::string& name);
    /// Reads named records in any order. An unknown name is an error.
    void ReadDeserialisables(const Engine::OrderedMap<std::string, ReadCallback>& callbacks);

    void Dispose() override;

private:
    using Token = Engine::JsonToken;
    const Token& next();
    void expect(Engine::JsonKind kind, const NullableText& value = {});
    const Token& value(const std::string& name);
    template <class T> static T number(const Token& token);
    static double fraction(const Token& token);
    static bool truth(const Token& token);
    static NullableText text(const Token& token);
    static char16_t character(const Token& token);
    template <class List, class Read> List list(const std::string& name, Read read);
    void record(const ReadCallback& callback);

    std::vector<Token> _tokens;
    std::size_t _next = 0;
    Token _current;
};

}
