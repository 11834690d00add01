#include "engine/core/json.h"
#include "engine/core/text.h"
#include <algorithm>
#include <charconv>
#include <cmath>
#include <utility>

namespace Engine {

namespace {

constexpr std::size_t LongestJson = 64 << 20; // in bytes
constexpr int MostDepth = 200; // `Reader` is recursive, so deeper nesting could overflow the stack

/// A strict parser: accepts no extensions, such as comments, and no invalid UTF-8. Passes each token to `Target`.
template <class Target> class Reader {
public:
    Reader(std::string_view text, Target& target) : _text(text), _to(target) {}

    void Read() {
        if (_text.size() > LongestJson) throw JsonError("JSON is too long");
        if (_text.starts_with("\xEF\xBB\xBF")) _at = 3; // skips a byte order mark, which some editors write
        value(0);
        next();
        if (_at < _text.size()) fail();
    }

private:
    [[noreturn]] void fail() const {
        const auto before = _text.substr(0, _at);
        const auto line = std::count(before.begin(), before.end(), '\n') + 1;
        // On the first line, `rfind` returns npos, and npos + 1 is 0.
        throw JsonError("Invalid JSON: line " + std::to_string(line) + ", column " + std::to_string(_at - (before.rfind('\n') + 1) + 1));
    }
    char now() const { return _at < _text.size() ? _text[_at] : '\0'; }
    /// Skips white space and returns the next character.
    char next() {
        while (now() == ' ' || now() == '\n' || now() == '\r' || now() == '\t') ++_at;
        return now();
    }
    bool skip(char wanted) { return now() == wanted && ++_at; }
    void need(char wanted) {
        if (next() != wanted) fail();
        ++_at;
    }

    void value(int depth) {
        switch (next()) {
        case '{':
            return list(depth, JsonKind::StartObject, JsonKind::EndObject, '}', [&] {
                if (next() != '"') fail();
                _to.Put(JsonKind::PropertyName, text());
                need(':');
                value(depth + 1);
            });
        case '[': return list(depth, JsonKind::StartArray, JsonKind::EndArray, ']', [&] { value(depth + 1); });
        case '"': return _to.Put(JsonKind::String, text());
        case 't': return word("true", JsonKind::Boolean);
        case 'f': return word("false", JsonKind::Boolean);
        case 'n': return word("null", JsonKind::Null);
        default: number();
        }
    }

    void list(int depth, JsonKind begin, JsonKind end, char close, auto&& item) {
        if (depth >= MostDepth) throw JsonError("JSON is nested too deeply");
        _to.Put(begin, {});
        ++_at;
        if (next() != close) {
            item();
            while (next() == ',') {
                ++_at;
                item();
            }
        }
        need(close);
        _to.Put(end, {});
    }

    void word(std::string_view wanted, JsonKind kind) {
        if (_text.substr(_at, wanted.size()) != wanted) fail();
        _at += wanted.size();
        _to.Put(kind, wanted);
    }

    void digits() {
        if (!isDigit(now())) fail();
        while (isDigit(now())) ++_at;
    }
    static bool isDigit(char c) { return c >= '0' && c <= '9'; }

    void number() {
        const auto start = _at;
        skip('-');
        if (!skip('0')) digits();
        const auto whole = _at;
        if (skip('.')) digits();
        const bool isScaled = skip('e') || skip('E');
        if (isScaled) {
            if (!skip('+')) skip('-');
            digits();
        }
        const auto text = _text.substr(start, _at - start);
        // Refuses numbers that a double can't hold. Without an exponent, they have more than 300 characters.
        if ((isScaled || text.size() > 300) && !ParseDouble(text)) fail();
        _to.Put(_at == whole ? JsonKind::Integer : JsonKind::Float, text);
    }

    /// The content of a string, valid until the next string is read.
    std::string_view text() {
        std::string_view text;
        _unescaped.clear();
        const auto start = _at++;
        bool isAscii = true;
        for (;;) {
            const char *const from = _text.data() + _at, *const end = _text.data() + _text.size(), *to = from;
            signed char seen = 0; // negative after a non-ASCII byte. This loop takes much of the startup time, so it does as little as possible
            for (; to < end && *to != '"' && *to != '\\' && static_cast<unsigned char>(*to) >= 0x20; ++to) seen |= static_cast<signed char>(*to);
            isAscii &= seen >= 0;
            _at += to - from;
            text = {from, to};
            if (now() == '"' && _unescaped.empty()) break; // the usual case: no escapes, so nothing is copied
            text = _unescaped.append(from, to);
            if (now() == '"') break;
            if (!skip('\\')) fail();
            _unescaped += escaped();
        }
        ++_at;
        if (!isAscii && ValidUtf8(text) != text) {
            _at = start;
            fail();
        }
        return text;
    }

    std::string escaped() {
        static constexpr std::string_view names = "\"\\/bfnrt", meant = "\"\\/\b\f\n\r\t";
        if (skip('u')) {
            char32_t point = unit();
            if (point >= 0xD800 && point < 0xDC00 && skip('\\') && skip('u')) {
                const char32_t low = unit();
                if (low < 0xDC00 || low >= 0xE000) fail();
                point = 0x10000 + ((point - 0xD800) << 10) + (low - 0xDC00);
            }
            if (point >= 0xD800 && point < 0xE000) fail(); // an unpaired surrogate
            return FromCodePoint(point);
        }
        const auto place = names.find(now());
        if (place == names.npos) fail();
        ++_at;
        return {meant[place]};
    }

    char32_t unit() {
        std::uint32_t value = 0;
        const auto part = _text.substr(_at, 4);
        if (part.size() < 4 || std::from_chars(part.data(), part.data() + 4, value, 16).ptr != part.data() + 4) fail();
        _at += 4;
        return value;
    }

    const std::string_view _text;
    Target& _to;
    std::size_t _at = 0;
    std::string _unescaped;
};

struct TokenList {
    std::vector<JsonToken> Tokens;
    void Put(JsonKind kind, std::string_view text) { Tokens.push_back({kind, std::string(text)}); }
};

/// Builds a `Json`. For `ItemByItem`, it reuses the items and members of the previous row. Surplus ones are removed at the end of a value.
struct Tree {
    struct Place {
        Json* Value;
        std::size_t Count = 0; // number of the value's items or members read so far
    };
    Json Root;
    std::vector<Place> Open; // lists and objects whose end hasn't been read yet, outermost first
    std::string Name;
    // Number of members in the last completed object. The next object reserves memory for the same number, because the rows of a table are alike.
    // Each number is used only once, so that deep nesting can't waste memory.
    std::size_t Latest = 0;

    /// Returns the next element of `all`: reuses an element of an earlier row, or adds a new element.
    template <class T> T& next(std::vector<T>& all) {
        const auto place = Open.back().Count++;
        return place < all.size() ? all[place] : all.emplace_back();
    }
    Json& place() {
        if (Open.empty()) return Root;
        Json& parent = *Open.back().Value;
        if (parent.Type == Json::Kind::Array) return next(parent.Items);
        auto& [name, value] = next(parent.Members);
        name = Name;
        return value;
    }
    void Put(JsonKind kind, std::string_view text) {
        if (kind == JsonKind::EndObject || kind == JsonKind::EndArray) {
            const auto [value, count] = Open.back();
            value->Members.resize(kind == JsonKind::EndObject ? count : 0);
            value->Items.resize(kind == JsonKind::EndArray ? count : 0);
            if (kind == JsonKind::EndObject) Latest = count;
            return Open.pop_back();
        }
        if (kind == JsonKind::PropertyName) return void(Name = text);
        Json& value = place();
        value.Text = text;
        switch (kind) {
        case JsonKind::Integer: value.Type = Json::Kind::Integer; break;
        case JsonKind::Float: value.Type = Json::Kind::Float; break;
        case JsonKind::Boolean: value.Type = Json::Kind::Boolean; break;
        case JsonKind::String: value.Type = Json::Kind::String; break;
        case JsonKind::StartArray: value.Type = Json::Kind::Array; break;
        case JsonKind::StartObject: value.Type = Json::Kind::Object; break;
        default: value.Type = Json::Kind::Null;
        }
        if (value.Type == Json::Kind::Object) value.Members.reserve(std::exchange(Latest, 0));
        if (value.Type == Json::Kind::Array || value.Type == Json::Kind::Object) return Open.push_back({&value});
        value.Members.clear();
        value.Items.clear();
    }
};

/// Passes each item of a list to `Hear`. Reuses the memory of an item for the next item.
struct ItemByItem : Tree {
    const std::function<void(const Json&)>& Hear;
    explicit ItemByItem(const std::function<void(const Json&)>& hear) : Hear(hear) {}
    void Put(JsonKind kind, std::string_view text) {
        Tree::Put(kind, text);
        if (Open.size() != 1 || Root.Type != Json::Kind::Array || Open.back().Count == 0) return;
        Open.back().Count = 0;
        Hear(Root.Items.front());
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
    if (!std::isfinite(value)) Type = Kind::String; // JSON has no infinity or NaN
}

Json Json::Parse(std::string_view text) {
    Tree tree;
    Reader(text, tree).Read();
    return std::move(tree.Root);
}

void Json::ParseItems(std::string_view text, const std::function<void(const Json&)>& hear) {
    ItemByItem items(hear);
    Reader(text, items).Read();
    if (items.Root.Type != Kind::Array) throw JsonError("Not a list");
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
    Reader(text, list).Read();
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
            if (c < 0x20) {
                unicode(c);
            } else if (valid.compare(i, 2, "\xC2\x85") == 0) { // older parsers reject the line separators U+0085, U+2028 and U+2029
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
