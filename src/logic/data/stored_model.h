#pragma once
#include "engine/core/ordered_map.h"
#include "logic/data/model.h"
#include <fmt/format.h>

namespace Logic {

/// Writes or reads the fields of a model. Each field is listed once, for both directions. The order of the fields is part of the format.
class StoredFields {
public:
    /// `version`: the version of the model; 0 for a record without a version. Fields can't be added later to the records inside a model.
    StoredFields(ISerialiser& writer, int version) : _writer(&writer), _version(version) {}
    StoredFields(IDeserialiser& reader, int version) : _reader(&reader), _version(version) {}

    /// The fields after this call exist in versions `first` to `last` of the model. Without `last`, they exist in all versions from `first` on. A
    /// field that doesn't exist in the save's version keeps its value. To add a field, increase the model's version and use `Since`, otherwise older
    /// saves can't be read.
    StoredFields& Since(int first, std::optional<int> last = {}) {
        if (_writer && first > _version)
            throw std::logic_error(fmt::format("StoredFields.Since => A field needs version {}, but the model has version {}", first, _version));
        _isStored = first <= _version && _version <= last.value_or(_version);
        return *this;
    }

    StoredFields& operator()(const char* name, std::uint32_t& value) { return each(name, value, &ISerialiser::WriteUInt, &IDeserialiser::ReadUInt); }
    StoredFields& operator()(const char* name, std::int32_t& value) { return each(name, value, &ISerialiser::WriteInt, &IDeserialiser::ReadInt); }
    StoredFields& operator()(const char* name, std::int64_t& value) { return each(name, value, &ISerialiser::WriteLong, &IDeserialiser::Readlong); }
    StoredFields& operator()(const char* name, float& value) { return each(name, value, &ISerialiser::WriteFloat, &IDeserialiser::ReadFloat); }
    StoredFields& operator()(const char* name, bool& value) { return each(name, value, &ISerialiser::WriteBool, &IDeserialiser::ReadBool); }
    StoredFields& operator()(const char* name, std::vector<std::uint32_t>& values) {
        return each(name, values, &ISerialiser::WriteUIntArray, &IDeserialiser::ReadUIntArray);
    }
    StoredFields& operator()(const char* name, std::vector<std::int32_t>& values) {
        return each(name, values, &ISerialiser::WriteIntArray, &IDeserialiser::ReadIntArray);
    }
    /// Each date is stored as "MM/dd/yyyy HH:mm:ss", unlike a single date.
    StoredFields& operator()(const char* name, std::vector<DateTime>& values) {
        if (_writer && _isStored) _writer->WriteDateTimeArray(values, name);
        if (_reader && _isStored) values = _reader->ReadDateTimeArray(name);
        return *this;
    }
    StoredFields& operator()(const char* name, std::vector<bool>& values) {
        return each(name, values, &ISerialiser::WriteBoolArray, &IDeserialiser::ReadBoolArray);
    }
    StoredFields& operator()(const char* name, std::vector<std::string>& values) {
        return each(name, values, &ISerialiser::WriteStringArray, &IDeserialiser::ReadStringArray);
    }
    StoredFields& operator()(const char* name, std::string& text) {
        if (_writer && _isStored) _writer->WriteString(text, name);
        if (_reader && _isStored) text = ReadText(*_reader, name);
        return *this;
    }
    /// Stored as "yyyy-MM-dd HH:mm:ss".
    StoredFields& operator()(const char* name, DateTime& time) {
        if (_writer && _isStored) _writer->WriteString(DateTimeUtility::FormatToPHPString(time), name);
        if (_reader && _isStored) time = ReadDate(*_reader, name);
        return *this;
    }
    template <class T>
        requires std::is_enum_v<T>
    StoredFields& operator()(const char* name, T& value) {
        auto number = static_cast<std::underlying_type_t<T>>(value);
        (*this)(name, number);
        value = static_cast<T>(number);
        return *this;
    }
    /// Stored as "MM/dd/yyyy HH:mm:ss". Only a few fields use this format.
    StoredFields& InMonthsFirst(const char* name, DateTime& time) {
        if (_writer && _isStored) _writer->WriteDateTime(time, name);
        if (_reader && _isStored) time = _reader->ReadDateTime(name);
        return *this;
    }

    /// Writes or reads a list of records. `T` must have the functions `Serialise` and `Deserialise`.
    template <class T> StoredFields& operator()(const char* name, std::vector<Ref<T>>& records) {
        if (_reader && _isStored) records.clear();
        const auto write = [](const Ref<T>& record, ISerialiser& writer) { record->Serialise(writer); };
        const auto read = [&records](IDeserialiser& reader) {
            records.push_back(std::make_shared<T>());
            records.back()->Deserialise(reader);
        };
        return (*this)(name, records, write, read);
    }
    /// Writes or reads a map of records. `T` must have a function `Fields`. `key`: the field of `T` that is the key of the map.
    template <class K, class T> StoredFields& operator()(const char* name, Engine::OrderedMap<K, Ref<T>>& records, K T::*key) {
        if (_reader && _isStored) records.Clear();
        const auto write = [](const auto& entry, ISerialiser& writer) {
            StoredFields fields(writer, 0);
            entry.second->Fields(fields);
        };
        const auto read = [&records, key](IDeserialiser& reader) {
            const auto record = std::make_shared<T>();
            StoredFields fields(reader, 0);
            record->Fields(fields);
            records.Add((*record).*key, record);
        };
        return (*this)(name, records, write, read);
    }
    /// Writes or reads a list of records with two functions: `write` is called with each record and its writer, `read` with the reader of each stored
    /// record.
    template <class List, class W, class R> StoredFields& operator()(const char* name, const List& records, W write, R read) {
        if (_writer && _isStored) WriteRecords(*_writer, records, write, name);
        if (_reader && _isStored) _reader->ReadDeserialisableArray(read, name);
        return *this;
    }

    /// Returns null while reading.
    ISerialiser* Writer() const { return _writer; }

private:
    template <class T, class W, class R> StoredFields& each(const char* name, T& value, W write, R read) {
        if (_writer && _isStored) (_writer->*write)(value, name);
        if (_reader && _isStored) value = (_reader->*read)(name);
        return *this;
    }

    ISerialiser* _writer = nullptr;
    IDeserialiser* _reader = nullptr;
    int _version = 0;
    bool _isStored = true;
};

/// Base class of models that only list their fields. To correct values after reading, override `Deserialise` and call the base function first.
///     void TotalsModel::Fields(StoredFields& fields) {
///         fields("Wins", Wins)("Losses", Losses);
///         fields.Since(2)("LastWin", LastWin);
///     }
class StoredModel : public BaseDataModel {
public:
    void Serialise(ISerialiser& serialiser) override {
        BaseDataModel::Serialise(serialiser);
        StoredFields fields(serialiser, Version());
        Fields(fields);
    }
    void Deserialise(IDeserialiser& deserialiser) override {
        BaseDataModel::Deserialise(deserialiser);
        StoredFields fields(deserialiser, DeserialisedVersion);
        Fields(fields);
    }

protected:
    virtual void Fields(StoredFields& fields) = 0;
};

}
