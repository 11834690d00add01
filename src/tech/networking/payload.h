#pragma once
// Writes and reads the content of packets. Little-endian; values must be read in the order in which they were written.
#include "engine/core/curve.h"
#include "engine/core/files.h"
#include "engine/core/maths.h"
#include <stdexcept>

namespace Tech::Networking {

using Engine::Bytes;

class PayloadWriter {
public:
    void Put(bool value) { put(value, 1); }
    void Put(char16_t value) { put(value, 2); }
    void Put(std::int16_t value) { put(static_cast<std::uint16_t>(value), 2); }
    void Put(std::uint16_t value) { put(value, 2); }
    void Put(std::int32_t value) { put(static_cast<std::uint32_t>(value), 4); }
    void Put(std::uint32_t value) { put(value, 4); }
    void Put(std::int64_t value) { put(static_cast<std::uint64_t>(value), 8); }
    void Put(float value) { put(std::bit_cast<std::uint32_t>(value), 4); }
    void Put(double value) { put(std::bit_cast<std::uint64_t>(value), 8); }
    void Put(std::uint8_t value) { put(value, 1); }
    void Put(const std::string& value);
    void Put(const char* value) { Put(std::string(value)); }
    void Put(const Engine::CurveKey& key);
    void Put(const Engine::Curve& curve);
    void Put(Engine::Colour colour);
    void Put(Engine::Vector3 vector);

    // Arrays of numbers and bools can have at most 65,535 elements. Arrays of texts and bytes can be longer.
    void PutArray(const std::vector<bool>& values) { putAll(values); }
    void PutArray(const std::vector<std::int16_t>& values) { putAll(values); }
    void PutArray(const std::vector<std::uint16_t>& values) { putAll(values); }
    void PutArray(const std::vector<std::int32_t>& values) { putAll(values); }
    void PutArray(const std::vector<std::uint32_t>& values) { putAll(values); }
    void PutArray(const std::vector<float>& values) { putAll(values); }
    void PutArray(const std::vector<double>& values) { putAll(values); }
    void PutArray(const std::vector<std::string>& values);
    /// Writes the number of bytes, followed by the bytes. Nested records are written in this way.
    void PutArray(const Bytes& values);

    const Bytes& GetPayload() const { return _bytes; }

private:
    void put(std::uint64_t value, int count);
    template <class T> void putAll(const std::vector<T>& values) {
        const auto count = static_cast<std::uint16_t>(values.size());
        Put(count);
        for (std::size_t i = 0; i < count; ++i) Put(static_cast<T>(values[i]));
    }
    Bytes _bytes;
};

/// Reads data from another player's device, which can contain anything: checks each length, and throws when reading past the end.
class PayloadReader {
public:
    explicit PayloadReader(Bytes source) : _bytes(std::move(source)) {}

    bool GetBool() { return take(1) != 0; }
    char16_t GetChar() { return static_cast<char16_t>(take(2)); }
    std::int16_t GetShort() { return static_cast<std::int16_t>(take(2)); }
    std::uint16_t GetUShort() { return static_cast<std::uint16_t>(take(2)); }
    std::int32_t GetInt() { return static_cast<std::int32_t>(take(4)); }
    std::uint32_t GetUInt() { return static_cast<std::uint32_t>(take(4)); }
    std::int64_t GetLong() { return static_cast<std::int64_t>(take(8)); }
    float GetFloat() { return std::bit_cast<float>(static_cast<std::uint32_t>(take(4))); }
    double GetDouble() { return std::bit_cast<double>(take(8)); }
    std::uint8_t GetByte() { return static_cast<std::uint8_t>(take(1)); }
    std::string GetString();
    Engine::CurveKey GetKeyframe();
    Engine::Curve GetAnimationCurve();
    Engine::Colour GetColour();
    Engine::Vector3 GetVector3();

    std::vector<bool> GetBoolArray();
    std::vector<std::int16_t> GetShortArray();
    std::vector<std::uint16_t> GetUShortArray();
    std::vector<std::int32_t> GetIntArray();
    std::vector<std::uint32_t> GetUIntArray();
    std::vector<float> GetFloatArray();
    std::vector<double> GetDoubleArray();
    std::vector<std::string> GetStringArray();
    Bytes GetByteArray();

    std::size_t Left() const { return _bytes.size() - _position; }

private:
    std::uint64_t take(std::size_t count);
    /// Throws if fewer than `count` elements of this size are left.
    std::size_t checked(std::int64_t count, std::size_t size) const;
    Bytes _bytes;
    std::size_t _position = 0;
};

}
