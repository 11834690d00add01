/*
 * Declares a writer and a reader base that turn arrays, dates and nested records into sequences of
 * single values. Both leave the single-value methods, such as WriteInt() and ReadInt(), to derived
 * classes, which thereby choose the encoding. The two sides must change together, because each
 * read has to consume what the matching write produced.
 */
#pragma once
#include "framework/data/serialiser.h"

namespace OrvaneFramework {

/// Common base of the binary and the text format: values without names, arrays preceded by their length.
class PositionalSerialiser : public ISerialiser {
public:
    // The names passed to these methods are ignored; only the order identifies a value.
    void WriteSerializable(const WriteCallback& callback, const std::string& parameterName) override;
    void WriteDateTime(DateTime value, const std::string& paramaterName) override;
    void WriteUIntArray(const std::vector<std::uint32_t>& values, const std::string& paramaterName) override;
    void WriteIntArray(const std::vector<std::int32_t>& values, const std::string& paramaterName) override;
    void WriteLongArray(const std::vector<std::int64_t>& values, const std::string& paramaterName) override;
    void WriteFloatArray(const std::vector<float>& values, const std::string& paramaterName) override;
    void WriteDoubleArray(const std::vector<double>& values, const std::string& paramaterName) override;
    void WriteBoolArray(const std::vector<bool>& values, const std::string& paramaterName) override;
    void WriteStringArray(const std::vector<std::string>& values, const std::string& paramaterName) override;
    void WriteCharArray(const std::u16string& values, const std::string& paramaterName) override;
    // Passes the bytes one at a time to WriteByte(), after the count.
    void WriteByteArray(const Bytes& values, const std::string& paramaterName) override;
    void WriteSerializableArray(const std::vector<WriteCallback>& callbacks, const std::string& parameterName) override;
    void WriteDateTimeArray(const std::vector<DateTime>& values, const std::string& paramaterName) override;

private:
    // Defined in the .cpp file, so it can be used only there.
    template <class List, class Write> void writeAll(const List& values, Write write);
};

// Holds no position itself: the derived class advances through the data with each read, and
// mostLeft() must reflect that. Since mostLeft() isn't told the element type, its result must suit
// the smallest element, or valid arrays of small elements would be rejected.
class PositionalDeserialiser : public IDeserialiser {
public:
    void ReadDeserialisable(const ReadCallback& callback, const std::string& paramaterName) override;
    DateTime ReadDateTime(DateTime defaultValue, const std::string& paramaterName) override;
    std::vector<std::uint32_t> ReadUIntArray(const std::string& paramaterName) override;
    std::vector<std::int32_t> ReadIntArray(const std::string& paramaterName) override;
    std::vector<std::int64_t> ReadlongArray(const std::string& paramaterName) override;
    std::vector<float> ReadFloatArray(const std::string& paramaterName) override;
    std::vector<double> ReadDoubleArray(const std::string& paramaterName) override;
    std::vector<bool> ReadBoolArray(const std::string& paramaterName) override;
    std::vector<std::string> ReadStringArray(const std::string& paramaterName) override;
    std::u16string ReadCharArray(const std::string& paramaterName) override;
    Bytes ReadByteArray(const std::string& paramaterName) override;
    void ReadDeserialisableArray(const ReadCallback& callback, const std::string& paramaterName) override;
    std::vector<DateTime> ReadDateTimeArray(DateTime defaultValue, const std::string& paramaterName) override;
    using IDeserialiser::ReadDateTime;
    using IDeserialiser::ReadDateTimeArray;

protected:
    /// The number of array elements that the rest of the data can contain at most. If a stored array length is larger, the data is damaged, and no
    /// memory must be allocated for it.
    virtual std::size_t mostLeft() const = 0;

private:
    // Throws FormatError for a negative length and EndOfDataError for one above mostLeft(), which
    // is asked after the length itself has been consumed.
    std::size_t readCount();
    // `List` can't be deduced and must be named in the call; it needs reserve() and push_back().
    template <class List, class Read> List readAll(Read read);
};

}
