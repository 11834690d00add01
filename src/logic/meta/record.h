#pragma once
// Reads rows of the data tables. A record lists its columns once:
//     COLUMNS(Order, _Name, StadiumActive)
// A table column that isn't listed is ignored. A field whose column is missing in the table keeps its default value.
#include "engine/core/event.h"
#include "engine/core/json.h"
#include "engine/core/names.h"

namespace Logic {

/// Splits "A, B, C" into names.
class ColumnNames {
public:
    explicit ColumnNames(std::string_view list);
    const std::vector<std::string>& All() const { return _names; }

private:
    std::vector<std::string> _names;
};

/// Reads the fields of a record from a table row in JSON.
class RowReader {
public:
    explicit RowReader(const Engine::Json& row) : _row(row) {}

    template <class... T> void Fill(const ColumnNames& names, T&... fields) const {
        std::size_t column = 0;
        (read(names.All()[column++], fields), ...);
    }
    /// Returns the row's id; 0 if it has no id.
    std::uint32_t ID() const;

private:
    template <class T> void read(const std::string& name, T& field) const {
        const auto* value = find(name);
        if (value) {
            try {
                convert(*value, field);
            } catch (const Engine::JsonError& error) {
                throw Engine::JsonError(name + ": " + error.what());
            }
        }
    }
    /// Columns usually have the same order as the fields, so the search starts after the last column that was found.
    const Engine::Json* find(const std::string& name) const;

    static void convert(const Engine::Json& value, bool& field) { field = value.ToBool(); }
    static void convert(const Engine::Json& value, float& field) { field = static_cast<float>(value.ToDouble()); }
    static void convert(const Engine::Json& value, double& field) { field = value.ToDouble(); }
    static void convert(const Engine::Json& value, std::string& field);
    template <std::integral T> static void convert(const Engine::Json& value, T& field) {
        const auto number = value.ToInt();
        if (!std::in_range<T>(number)) throw Engine::JsonError("Out of range: " + value.Text);
        field = static_cast<T>(number);
    }
    template <class E>
        requires std::is_enum_v<E>
    static void convert(const Engine::Json& value, E& field) {
        std::int32_t number = 0;
        convert(value, number);
        field = static_cast<E>(number);
    }
    template <class T> static void convert(const Engine::Json& value, std::vector<T>& field) {
        if (value.Type != Engine::Json::Kind::Array) throw Engine::JsonError("Expected a list");
        field.assign(value.Items.size(), {});
        for (std::size_t i = 0; i < field.size(); ++i) convert(value.Items[i], field[i]);
    }
    /// Reads a nested record.
    template <class T>
        requires requires(T& record, const RowReader& reader) { record.Read(reader); }
    static void convert(const Engine::Json& value, T& field) {
        field.Read(RowReader(value));
    }

    const Engine::Json& _row;
    mutable std::size_t _next = 0;
};

#define COLUMNS(...)                                        \
    void Read(const Logic::RowReader& row) {                \
        static const Logic::ColumnNames names(#__VA_ARGS__); \
        row.Fill(names, __VA_ARGS__);                       \
    }

/// Base class of all records that have an id.
struct IMetaData {
    explicit IMetaData(std::uint32_t id) : ID(id) {}
    virtual ~IMetaData() = default;
    std::uint32_t ID;
};

/// Reads all rows of a table in JSON. Throws if a row is invalid. If a column has a wrong value, the message contains the number of the row and the
/// name of the column.
template <class Record> std::vector<Engine::Ref<Record>> ReadRows(std::string_view json) {
    std::vector<Engine::Ref<Record>> records;
    std::size_t number = 0;
    Engine::Json::ParseItems(json, [&](const Engine::Json& row) {
        ++number;
        if (row.Type != Engine::Json::Kind::Object) throw Engine::JsonError("A row of the table isn't a JSON object");
        try {
            const RowReader reader(row);
            records.push_back(std::make_shared<Record>(reader.ID()));
            records.back()->Read(reader);
        } catch (const Engine::JsonError& error) {
            throw Engine::JsonError("Row " + std::to_string(number) + ", " + error.what());
        }
    });
    return records;
}

}
