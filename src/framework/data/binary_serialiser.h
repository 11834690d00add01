/*
 * Pairs a writer and a reader for a compact format without names or type marks. Both ignore the
 * name parameter, so the reader must request the same types in the same order as they were
 * written; otherwise it interprets the wrong bytes, often without an error.
 */
#pragma once
#include "framework/data/positional_serialiser.h"

namespace OrvaneFramework {

/// The binary format of save files. Little-endian; texts are preceded by their length, encoded in groups of seven bits.
class BinarySerialiser final : public PositionalSerialiser {
public:
    /// The serialiser appends to `bytes`.
    explicit BinarySerialiser(Bytes& bytes) : _bytes(bytes) {}

    void WriteUInt(std::uint32_t value, const std::string&) override { put(value, 4); }
    // Negative numbers are stored in two's complement: -1 becomes FF FF FF FF.
    void WriteInt(std::int32_t value, const std::string&) override { put(static_cast<std::uint32_t>(value), 4); }
    void WriteLong(std::int64_t value, const std::string&) override { put(static_cast<std::uint64_t>(value), 8); }
    // Stores the exact bits, so that no rounding occurs: 1.0 becomes 00 00 80 3F.
    void WriteFloat(float value, const std::string&) override { put(std::bit_cast<std::uint32_t>(value), 4); }
    void WriteDouble(double value, const std::string&) override { put(std::bit_cast<std::uint64_t>(value), 8); }
    void WriteBool(bool value, const std::string&) override { put(value, 1); }
    void WriteByte(std::uint8_t value, const std::string&) override { put(value, 1); }
    // Throws if the text is missing; an empty text is stored as the single length byte 0.
    void WriteString(const NullableText& value, const std::string& paramaterName) override;
    void WriteChar(char16_t value, const std::string& paramaterName) override;

private:
    void put(std::uint64_t value, int count);
    // Not owned: the vector must outlive the serialiser.
    Bytes& _bytes;
};

class BinaryDeserialiser final : public PositionalDeserialiser {
public:
    /// `bytes` must outlive the deserialiser.
    explicit BinaryDeserialiser(const Bytes& bytes) : _bytes(bytes) {}

    std::uint32_t ReadUInt(const std::string&) override { return static_cast<std::uint32_t>(take(4)); }
    std::int32_t ReadInt(const std::string&) override { return static_cast<std::int32_t>(take(4)); }
    std::int64_t Readlong(const std::string&) override { return static_cast<std::int64_t>(take(8)); }
    float ReadFloat(const std::string&) override { return std::bit_cast<float>(static_cast<std::uint32_t>(take(4))); }
    double ReadDouble(const std::string&) override { return std::bit_cast<double>(take(8)); }
    // Accepts any byte except 0 as true.
    bool ReadBool(const std::string&) override { return take(1) != 0; }
    std::uint8_t ReadByte(const std::string&) override { return static_cast<std::uint8_t>(take(1)); }
    NullableText ReadString(const std::string& paramaterName) override;
    char16_t ReadChar(const std::string& paramaterName) override;

protected:
    // Can't wrap below zero, because `_position` advances only after a check against this value.
    std::size_t mostLeft() const override { return _bytes.size() - _position; }

private:
    // Reads `count` bytes, at most 8, lowest first. If too few are left, throws before `_position`
    // changes.
    std::uint64_t take(std::size_t count);
    const Bytes& _bytes;
    std::size_t _position = 0;
};

}
