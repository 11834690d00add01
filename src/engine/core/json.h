#pragma once
// JSON that keeps the order of members, repeated members and the exact text of numbers. Dates are plain strings.
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Engine {

struct JsonError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class Json {
public:
    enum class Kind { Null, Boolean, Integer, Float, String, Array, Object };

    Json() = default;
    Json(bool value) : Type(Kind::Boolean), Text(value ? "true" : "false") {}
    Json(std::int64_t value);
    Json(std::uint32_t value) : Json(static_cast<std::int64_t>(value)) {}
    Json(int value) : Json(static_cast<std::int64_t>(value)) {}
    Json(double value);
    Json(std::string value) : Type(Kind::String), Text(std::move(value)) {}
    Json(const char* value) : Json(std::string(value)) {}
    static Json Array() { return Json(Kind::Array); }
    static Json Object() { return Json(Kind::Object); }

    /// Throws a `JsonError` if the text is invalid, too long or nested too deeply. The message of a syntax error contains line and column.
    static Json Parse(std::string_view text);
    /// Calls `hear` for each item of a list while parsing, so that a table needs memory for only one row. Throws if the text isn't a list.
    static void ParseItems(std::string_view text, const std::function<void(const Json& item)>& hear);
    /// Returns the JSON text, on one line and without spaces between the elements.
    std::string Write() const;

    const Json* Find(std::string_view name) const;
    /// Throws if there is no such member.
    const Json& At(std::string_view name) const;
    Json& Add(std::string name, Json value);
    /// These functions throw if the value has another type or is out of range.
    std::int64_t ToInt() const;
    double ToDouble() const;
    bool ToBool() const;

    Kind Type = Kind::Null;
    /// The content of a string, the digits of a number as written, "true" or "false".
    std::string Text;
    std::vector<Json> Items;
    std::vector<std::pair<std::string, Json>> Members;

private:
    explicit Json(Kind kind) : Type(kind) {}
};

/// Kinds of tokens, for reading JSON without building a tree. The game's error messages contain these names.
enum class JsonKind { None, StartObject, StartArray, PropertyName, Integer, Float, String, Boolean, Null, EndObject, EndArray };
struct JsonToken {
    JsonKind Kind = JsonKind::None;
    std::string Text;
};
std::vector<JsonToken> ReadJsonTokens(std::string_view text);
/// Adds quotes and the necessary escapes.
std::string QuoteJson(std::string_view text);

}
