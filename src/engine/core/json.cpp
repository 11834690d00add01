#include "engine/core/json.h"
#include "engine/core/text.h"
#include <nlohmann/json.hpp>

namespace Engine {

namespace {

constexpr std::size_t LongestJson = 64 << 20;
constexpr int MostDepth = 200;

/// Passes the library's events on to `Target`, which has a method for each kind of token.
template <class Target> struct Sax final : nlohmann::json_sax<nlohmann::json> {
    explicit Sax(Target& target) : To(target) {}

    bool null() override { return To.Put(JsonKind::Null, "null"); }
    bool boolean(bool value) override { return To.Put(JsonKind::Boolean, value ? "true" : "false"); }
    bool number_integer(number_integer_t value) override { return To.Put(JsonKind::Integer, std::to_string(value)); }
    bool number_unsigned(number_unsigned_t value) override { return To.Put(JsonKind::Integer, std::to_string(value)); }
    bool number_float(number_float_t, const string_t& text) override {
        const bool whole = text.find_first_of(".eE") == text.npos; // an integer too long for the library
        return To.Put(whole ? JsonKind::Integer : JsonKind::Float, text);
    }
    bool string(string_t& value) override { return To.Put(JsonKind::String, std::move(value)); }
    bool binary(binary_t&) override { return false; }
    bool start_object(std::size_t) override { return deeper() && To.Put(JsonKind::StartObject, ""); }
    bool key(string_t& value) override { return To.Put(JsonKind::PropertyName, std::move(value)); }
    bool end_object() override { return --_depth, To.Put(JsonKind::EndObject, ""); }
    bool start_array(std::size_t) override { return deeper() && To.Put(JsonKind::StartArray, ""); }
    bool end_array() override { return --_depth, To.Put(JsonKind::EndArray, ""); }
    bool parse_error(std::size_t, const std::string&, const nlohmann::detail::exception& error) override { throw JsonError(error.what()); }

    Target& To;

private:
    bool deeper() {
        if (++_depth > MostDepth) throw JsonError("JSON is nested too deeply");
        return true;
    }
    int _depth = 0;
};

template <class Target> void parse(std::string_view text, Target& target) {
    if (text.size() > LongestJson) throw JsonError("JSON is too long");
    Sax<Target> sax(target);
    nlohmann::json::sax_parse(text.begin(), text.end(), &sax);
}

struct TokenList {
    std::vector<JsonToken> Tokens;
    bool Put(JsonKind kind, std::string text) {
        Tokens.push_back({kind, std::move(text)});
        return true;
    }
};

struct Tree {
    Json Root;
    std::vector<Json*> Open;
    std::string Name;

    Json& place(Json value) {
        if (Open.empty()) return Root = std::move(value);
        Json& parent = *Open.back();
        if (parent.Type == Json::Kind::Array) return parent.Items.emplace_back(std::move(value));
        return parent.Members.emplace_back(std::move(Name), std::move(value)).second;
    }
    bool Put(JsonKind kind, std::string text) {
        switch (kind) {
        case JsonKind::PropertyName: Name = std::move(text); break;
        case JsonKind::StartObject: Open.push_back(&place(Json::Object())); break;
        case JsonKind::StartArray: Open.push_back(&place(Json::Array())); break;
        case JsonKind::EndObject:
        case JsonKind::EndArray: Open.pop_back(); break;
        default: {
            Json value;
            value.Type = kind == JsonKind::Integer   ? Json::Kind::Integer
                         : kind == JsonKind::Float   ? Json::Kind::Float
                         : kind == JsonKind::Boolean ? Json::Kind::Boolean
                         : kind == JsonKind::String  ? Json::Kind::String
                                                     : Json::Kind::Null;
            value.Text = std::move(text);
            place(std::move(value));
        }
        }
        return true;
    }
};

void write(const Json& value, std::string& text) {
    const auto list = [&](const auto& items, char open, char close, auto&& each) {
        text += open;
        bool first = true;
        for (const auto& item : items) {
            if (!std::exchange(first, false)) text += ',';
            each(item);
        }
        text += close;
    };
    switch (value.Type) {
    case Json::Kind::Null: text += "null"; break;
    case Json::Kind::String: text += QuoteJson(value.Text); break;
    case Json::Kind::Array: list(value.Items, '[', ']', [&](const Json& item) { write(item, text); }); break;
    case Json::Kind::Object:
        list(value.Members, '{', '}', [&](const auto& member) {
            text += QuoteJson(member.first) + ":";
            write(member.second, text);
        });
        break;
    default: text += value.Text;
    }
}

}

Json::Json(std::int64_t value) : Type(Kind::Integer), Text(std::to_string(value)) {}

Json::Json(double value) : Type(Kind::Float), Text(ToText(value)) {
    if (!std::isfinite(value)) Type = Kind::String; // JSON has no number for these
}

Json Json::Parse(std::string_view text) {
    Tree tree;
    parse(text, tree);
    return std::move(tree.Root);
}

std::string Json::Write() const {
    std::string text;
    write(*this, text);
    return text;
}

const Json* Json::Find(std::string_view name) const {
    for (const auto& [key, value] : Members)
        if (key == name) return &value;
    return nullptr;
}

const Json& Json::At(std::string_view name) const {
    if (const Json* value = Find(name)) return *value;
    throw JsonError("There is no \"" + std::string(name) + "\"");
}

Json& Json::Add(std::string name, Json value) { return Members.emplace_back(std::move(name), std::move(value)).second; }

std::int64_t Json::ToInt() const {
    if (Type == Kind::Integer)
        if (const auto value = ParseInt(Text)) return *value;
    throw JsonError("Not a whole number: " + Text);
}

double Json::ToDouble() const {
    if (Type == Kind::Integer || Type == Kind::Float)
        if (const auto value = ParseDouble(Text)) return *value;
    throw JsonError("Not a number: " + Text);
}

bool Json::ToBool() const {
    if (Type != Kind::Boolean) throw JsonError("Neither true nor false: " + Text);
    return Text == "true";
}

std::vector<JsonToken> ReadJsonTokens(std::string_view text) {
    TokenList list;
    parse(text, list);
    return std::move(list.Tokens);
}

std::string QuoteJson(std::string_view text) {
    static constexpr char hex[] = "0123456789abcdef";
    const std::string valid = ValidUtf8(text);
    std::string quoted = "\"";
    const auto unicode = [&](unsigned value) {
        quoted += "\\u";
        for (int shift = 12; shift >= 0; shift -= 4) quoted += hex[value >> shift & 15];
    };
    for (std::size_t i = 0; i < valid.size(); ++i) {
        const auto c = static_cast<unsigned char>(valid[i]);
        switch (c) {
        case '"': quoted += "\\\""; break;
        case '\\': quoted += "\\\\"; break;
        case '\t': quoted += "\\t"; break;
        case '\n': quoted += "\\n"; break;
        case '\r': quoted += "\\r"; break;
        case '\f': quoted += "\\f"; break;
        case '\b': quoted += "\\b"; break;
        default:
            // Line ends that older readers trip over: U+0085, U+2028 and U+2029.
            if (c < 0x20) {
                unicode(c);
            } else if (valid.compare(i, 2, "\xC2\x85") == 0) {
                unicode(0x85);
                i += 1;
            } else if (valid.compare(i, 3, "\xE2\x80\xA8") == 0 || valid.compare(i, 3, "\xE2\x80\xA9") == 0) {
                unicode(valid[i + 2] == '\xA8' ? 0x2028 : 0x2029);
                i += 2;
            } else {
                quoted += valid[i];
            }
        }
    }
    return quoted + "\"";
}

}
