/*
 * Finds the columns of a record in a JSON row by name and converts ids and texts.
 */
#include "logic/meta/record.h"

namespace Logic {

ColumnNames::ColumnNames(std::string_view list) {
    for (const auto& name : Engine::Split(list, ',')) _names.push_back(Engine::Trim(name));
}

const Engine::Json* RowReader::find(const std::string& name) const {
    const auto& members = _row.Members;
    for (std::size_t step = 0; step < members.size(); ++step) {
        // The search wraps around: with 3 members and `_next` at 3, step 0 looks at index 0. An
        // empty row skips the loop, so the divisor is never 0.
        const std::size_t at = (_next + step) % members.size();
        if (members[at].first != name) continue;
        _next = at + 1;
        return &members[at].second;
    }
    return nullptr;
}

std::uint32_t RowReader::ID() const {
    std::uint32_t id = 0;
    // If both Id and ID occur, the last one counts.
    for (const auto& [name, value] : _row.Members)
        if (name.size() == 2 && Engine::ToLower(name) == "id") convert(value, id);
    return id;
}

void RowReader::convert(const Engine::Json& value, std::string& field) {
    if (value.Type == Engine::Json::Kind::Null) return field.clear();
    if (value.Type == Engine::Json::Kind::Array || value.Type == Engine::Json::Kind::Object) throw Engine::JsonError("Expected a text");
    field = value.Text;
}

}
