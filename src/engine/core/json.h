#pragma once
// JSON as the game needs it: members in written order, repeated ones kept, each number with its own text, no text taken for a date.
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>
#include <cstdint>
#include <stdexcept>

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

    /// Throws a JsonError that tells line and column. Size and depth are bounded.
    static Json Parse(std::string_view text);
    /// Each item of a list once it is read, and then it is gone: a table takes the memory of one row. Throws for whatever isn't a list.
    static void ParseItems(std::string_view text, const std::function<void(const Json& item)>& hear);
    /// Compact, one line.
    std::string Write() const;

    const Json* Find(std::string_view name) const;
    /// Throws when there is none.
    const Json& At(std::string_view name) const;
    Json& Add(std::string name, Json value);
    /// Throw when the value is of another kind or out of range.
    std::int64_t ToInt() const;
    double ToDouble() const;
    bool ToBool() const;

    Kind Type = Kind::Null;
    /// A string's content, a number's own digits, "true" or "false".
    std::string Text;
    std::vector<Json> Items;
    std::vector<std::pair<std::string, Json>> Members;

private:
    explicit Json(Kind kind) : Type(kind) {}
};

/// One after another, without building a tree. Names as they stand in messages.
enum class JsonKind { None, StartObject, StartArray, PropertyName, Integer, Float, String, Boolean, Null, EndObject, EndArray };
struct JsonToken {
    JsonKind Kind = JsonKind::None;
    std::string Text;
};
std::vector<JsonToken> ReadJsonTokens(std::string_view text);
/// In quotes, with the escapes that a reader needs and no others.
std::string QuoteJson(std::string_view text);

}
