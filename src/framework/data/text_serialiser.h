#pragma once
#include "framework/data/positional_serialiser.h"

namespace OrvaneFramework {

/// A readable format for saves, with one value per line. Line breaks in texts are written as \n or \r, backslashes as \\.
class TextSerialiser final : public PositionalSerialiser {
public:
    explicit TextSerialiser(Bytes& bytes) : _bytes(bytes) {}

    void WriteUInt(std::uint32_t value, const std::string&) override { line(std::to_string(value)); }
    void WriteInt(std::int32_t value, const std::string&) override { line(std::to_string(value)); }
    void WriteLong(std::int64_t value, const std::string&) override { line(std::to_string(value)); }
    void WriteFloat(float value, const std::string& paramaterName) override;
    void WriteDouble(double value, const std::string& paramaterName) override;
    void WriteBool(bool value, const std::string&) override { line(value ? "True" : "False"); }
    void WriteByte(std::uint8_t value, const std::string&) override { line(std::to_string(value)); }
    void WriteString(const NullableText& value, const std::string& paramaterName) override;
    void WriteChar(char16_t value, const std::string& paramaterName) override;

private:
    void line(const std::string& text);
    Bytes& _bytes;
};

/// After the end of the data, reading a text returns nullopt, a date its default, and any other value throws.
class TextDeserialiser final : public PositionalDeserialiser {
public:
    explicit TextDeserialiser(const Bytes& bytes);

    std::uint32_t ReadUInt(const std::string&) override { return number<std::uint32_t>(); }
    std::int32_t ReadInt(const std::string&) override { return number<std::int32_t>(); }
    std::int64_t Readlong(const std::string&) override { return number<std::int64_t>(); }
    float ReadFloat(const std::string& paramaterName) override { return static_cast<float>(ReadDouble(paramaterName)); }
    double ReadDouble(const std::string& paramaterName) override;
    bool ReadBool(const std::string& paramaterName) override;
    std::uint8_t ReadByte(const std::string&) override { return number<std::uint8_t>(); }
    NullableText ReadString(const std::string& paramaterName) override;
    char16_t ReadChar(const std::string& paramaterName) override;

protected:
    /// Returns the largest valid number of elements that can follow: one for each remaining byte, and 1024 more, because reading a text after the end
    /// of the data is no error.
    std::size_t mostLeft() const override { return _text.size() - _position + 1024; }

private:
    std::optional<std::string> next();
    std::string needed();
    template <class T> T number();

    std::string _text;
    std::size_t _position = 0;
};

}
