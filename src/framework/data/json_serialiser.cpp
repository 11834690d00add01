/*
 * Writes data as one JSON object, and reads it back strictly in order. The writer collects
 * everything in `_text`, and derives commas from its last character and the need for names from
 * `_open`, the stack of open brackets. The reader splits the whole input into tokens first; `next`
 * then walks through them once, and `expect` compares them with what the caller asked for. Reads
 * must therefore repeat the names and the order of the writes; only `ReadDeserialisables` lets the
 * data choose the callback. Both sides finish with `Dispose`.
 */
#include "framework/data/json_serialiser.h"
#include "engine/core/crypto.h"
#include "engine/core/names.h"
#include "tech/general/log.h"
#include <utility>

NAMES_OF(Engine::JsonKind, None, StartObject, StartArray, PropertyName, Integer, Float, String, Boolean, Null, EndObject, EndArray);

namespace OrvaneFramework {

using Engine::JsonKind;

namespace {

// Marks whole values as fractions: the text 3 becomes 3.0. Infinity and NaN are written as quoted
// texts, because JSON has no numbers for them.
template <class T> std::string fractionText(T value) {
    const std::string text = Engine::ToText(value);
    if (!std::isfinite(value)) return Engine::QuoteJson(text);
    return text.find_first_of(".E") == std::string::npos ? text + ".0" : text;
}

/// The value in error messages and dictionaries; empty for null.
std::string shown(const Engine::JsonToken& token) { return token.Kind == JsonKind::Null ? "" : token.Text; }

}

// ---- writing

void JsonSerialiser::separate() {
    // No comma follows an opening bracket. A bracket at the end of a text value can't be mistaken
    // for one, because the closing quote comes after it. `_text` must not be empty here.
    if (_text.back() != '{' && _text.back() != '[') _text += ',';
}

// The caller must append the value directly afterwards, without another `separate`.
void JsonSerialiser::property(const std::string& name) {
    separate();
    _text += Engine::QuoteJson(name) + ":";
}

// Prepares the place for a value. With a name, it becomes a property; without one, it must be an
// array element, so the innermost open bracket decides whether that is allowed.
void JsonSerialiser::begin(const std::string& name) {
    if (!name.empty()) return property(name);
    if (_open.back() == '{') throw std::logic_error("A value inside an object needs a name");
    separate();
}

void JsonSerialiser::scalar(const std::string& name, const std::string& text) {
    begin(name);
    _text += text;
}

// Keeps `_open` in step with the brackets in `_text` while `write` runs, so that `begin` knows
// whether it is inside an object or an array.
template <class Write> void JsonSerialiser::nested(char open, char close, Write write) {
    _text += open;
    _open += open;
    write();
    _open.pop_back();
    _text += close;
}

/// Writes a property with a list. Unlike `begin`, always writes the name, even if it is empty.
template <class List, class Write> void JsonSerialiser::list(const std::string& name, const List& values, Write write) {
    property(name);
    nested('[', ']', [&] {
        for (const auto& value : values) write(value);
    });
}

void JsonSerialiser::WriteFloat(float value, const std::string& name) { scalar(name, fractionText(value)); }
void JsonSerialiser::WriteDouble(double value, const std::string& name) { scalar(name, fractionText(value)); }
// A missing text becomes a bare null and an empty text a pair of quotes, so that `ReadString` can
// tell them apart.
void JsonSerialiser::WriteString(const NullableText& value, const std::string& name) { scalar(name, value ? Engine::QuoteJson(*value) : "null"); }
void JsonSerialiser::WriteChar(char16_t value, const std::string& name) { scalar(name, Engine::QuoteJson(Engine::FromCodePoint(value))); }
void JsonSerialiser::WriteDateTime(DateTime value, const std::string& name) {
    WriteString(SerialisationUtility::GetInvariantCultureSerializableForm(value), name);
}

// An empty callback still writes an empty object, so the property is present for the reader.
void JsonSerialiser::WriteSerializable(const WriteCallback& callback, const std::string& name) {
    begin(name);
    nested('{', '}', [&] {
        if (callback) callback(*this);
    });
}

// This and the other array writers pass an empty name for each element, which `begin` accepts
// because `list` has just opened a square bracket.
void JsonSerialiser::WriteUIntArray(const std::vector<std::uint32_t>& values, const std::string& name) {
    list(name, values, [this](auto value) { WriteUInt(value, ""); });
}
void JsonSerialiser::WriteIntArray(const std::vector<std::int32_t>& values, const std::string& name) {
    list(name, values, [this](auto value) { WriteInt(value, ""); });
}
void JsonSerialiser::WriteLongArray(const std::vector<std::int64_t>& values, const std::string& name) {
    list(name, values, [this](auto value) { WriteLong(value, ""); });
}
void JsonSerialiser::WriteFloatArray(const std::vector<float>& values, const std::string& name) {
    list(name, values, [this](auto value) { WriteFloat(value, ""); });
}
void JsonSerialiser::WriteDoubleArray(const std::vector<double>& values, const std::string& name) {
    list(name, values, [this](auto value) { WriteDouble(value, ""); });
}
void JsonSerialiser::WriteBoolArray(const std::vector<bool>& values, const std::string& name) {
    list(name, values, [this](bool value) { WriteBool(value, ""); });
}
void JsonSerialiser::WriteStringArray(const std::vector<std::string>& values, const std::string& name) {
    list(name, values, [this](const auto& value) { WriteString(value, ""); });
}
void JsonSerialiser::WriteCharArray(const std::u16string& values, const std::string& name) {
    list(name, values, [this](auto value) { WriteChar(value, ""); });
}
// Stored as one Base64 text instead of an array of numbers.
void JsonSerialiser::WriteByteArray(const Bytes& values, const std::string& name) { WriteString(Engine::Crypto::ToBase64(values), name); }
void JsonSerialiser::WriteDateTimeArray(const std::vector<DateTime>& values, const std::string& name) {
    list(name, values, [this](auto value) { WriteDateTime(value, ""); });
}

/// Uses `begin` instead of `list`, because an empty name is an error here, as for a single record.
void JsonSerialiser::WriteSerializableArray(const std::vector<WriteCallback>& callbacks, const std::string& name) {
    begin(name);
    nested('[', ']', [&] {
        for (const auto& callback : callbacks) WriteSerializable(callback, "");
    });
}

// Calls `property` directly instead of `begin`, so even an empty key is valid. Values are always
// quoted.
void JsonSerialiser::WriteDictionary(const TextDictionary& values, const std::string& name) {
    property(name);
    nested('{', '}', [&] {
        for (const auto& [key, value] : values) {
            property(key);
            _text += Engine::QuoteJson(value);
        }
    });
}

// Closes the outermost object, then appends the complete text to `_bytes`. Call it once, after the
// last value: a second call would append another brace and the whole text again.
void JsonSerialiser::Dispose() {
    _text += '}';
    _bytes.insert(_bytes.end(), _text.begin(), _text.end());
}

// ---- reading

JsonDeserialiser::JsonDeserialiser(const Bytes& bytes)
    : _tokens(Engine::ReadJsonTokens({reinterpret_cast<const char*>(bytes.data()), bytes.size()})) {
    // The outermost value must be an object. Its opening brace is consumed here, so that the first
    // read finds a property name.
    next();
    expect(JsonKind::StartObject);
}

// Moves each token out of the list, so there is no way back. After the last token, it returns an
// empty one instead of failing, and leaves the error to the caller's check. The result refers to
// `_current`, which the next call overwrites.
const JsonDeserialiser::Token& JsonDeserialiser::next() {
    return _current = _next < _tokens.size() ? std::move(_tokens[_next++]) : Token{};
}

// Without `value`, only the kind must match; with it, the text must match too.
void JsonDeserialiser::expect(JsonKind kind, const NullableText& value) {
    if (_current.Kind == kind && (!value || _current.Text == *value)) return;
    throw FormatError("Data does not match. Actual Token:" + Engine::NameOf(_current.Kind) + ", Actual Value:" + shown(_current) +
                      ". Expected Token:" + Engine::NameOf(kind) + ", Expected Value:" + value.value_or(""));
}

// Does not search for the name: the very next token must be this property. Returns the token of
// its value, whose kind the caller still has to check.
const JsonDeserialiser::Token& JsonDeserialiser::value(const std::string& name) {
    next();
    expect(JsonKind::PropertyName, name);
    return next();
}

// Parses the text whatever the token's kind is, so a quoted number passes as well. The range is
// checked before the cast: -1 read as an unsigned type throws instead of wrapping to a huge
// number.
template <class T> T JsonDeserialiser::number(const Token& token) {
    const auto value = Engine::ParseInt(token.Text);
    if (!value) throw FormatError("Input text was not a whole number: " + shown(token));
    if (!std::in_range<T>(*value)) throw std::overflow_error("The number is too large or too small: " + token.Text);
    return static_cast<T>(*value);
}

double JsonDeserialiser::fraction(const Token& token) {
    if (const auto value = Engine::ParseDouble(token.Text)) return *value;
    throw FormatError("Input text was not a number: " + shown(token));
}

bool JsonDeserialiser::truth(const Token& token) {
    if (const auto value = Engine::ParseBool(token.Text)) return *value;
    throw FormatError("Input text was neither true nor false: " + shown(token));
}

// Null gives a missing text, not an empty one. Numbers and booleans are not converted, but throw.
NullableText JsonDeserialiser::text(const Token& token) {
    if (token.Kind == JsonKind::Null || token.Kind == JsonKind::StartObject) return {};
    if (token.Kind == JsonKind::String) return token.Text;
    throw FormatError("Expected a text, found " + Engine::NameOf(token.Kind));
}

// Counts code points, not bytes, so one accented letter passes. Code points above 0xFFFF would not
// fit into the result.
char16_t JsonDeserialiser::character(const Token& token) {
    const auto points = Engine::CodePoints(token.Text);
    if (points.size() != 1 || points[0] > 0xFFFF) throw FormatError("Input text was not one character: " + shown(token));
    return static_cast<char16_t>(points[0]);
}

// Expects that the opening brace is already consumed. The callback must read every property of the
// record, because the next token has to be the closing brace; without a callback, only an empty
// object passes.
void JsonDeserialiser::record(const ReadCallback& callback) {
    if (callback) callback(*this);
    next();
    expect(JsonKind::EndObject);
}

void JsonDeserialiser::ReadDeserialisable(const ReadCallback& callback, const std::string& name) {
    value(name);
    expect(JsonKind::StartObject);
    record(callback);
}

DateTime JsonDeserialiser::ReadDateTime(DateTime defaultValue, const std::string& name) {
    return SerialisationUtility::GetDateTimeFromSerialisedString(ReadString(name), defaultValue);
}

// The loop alone advances through the tokens; `read` just converts the current one and must not
// call `next`.
template <class List, class Read> List JsonDeserialiser::list(const std::string& name, Read read) {
    value(name);
    expect(JsonKind::StartArray);
    List values;
    while (next().Kind != JsonKind::EndArray) values.push_back(read(_current));
    return values;
}

std::vector<std::uint32_t> JsonDeserialiser::ReadUIntArray(const std::string& name) {
    return list<std::vector<std::uint32_t>>(name, number<std::uint32_t>);
}
std::vector<std::int32_t> JsonDeserialiser::ReadIntArray(const std::string& name) {
    return list<std::vector<std::int32_t>>(name, number<std::int32_t>);
}
std::vector<std::int64_t> JsonDeserialiser::ReadlongArray(const std::string& name) {
    return list<std::vector<std::int64_t>>(name, number<std::int64_t>);
}
std::vector<float> JsonDeserialiser::ReadFloatArray(const std::string& name) {
    return list<std::vector<float>>(name, [](const Token& token) { return static_cast<float>(fraction(token)); });
}
std::vector<double> JsonDeserialiser::ReadDoubleArray(const std::string& name) { return list<std::vector<double>>(name, fraction); }
std::vector<bool> JsonDeserialiser::ReadBoolArray(const std::string& name) { return list<std::vector<bool>>(name, truth); }
std::vector<std::string> JsonDeserialiser::ReadStringArray(const std::string& name) {
    // The result can't hold missing texts, so null becomes an empty one.
    return list<std::vector<std::string>>(name, [](const Token& token) { return text(token).value_or(""); });
}
std::u16string JsonDeserialiser::ReadCharArray(const std::string& name) { return list<std::u16string>(name, character); }
Bytes JsonDeserialiser::ReadByteArray(const std::string& name) { return Engine::Crypto::FromBase64(ReadString(name).value_or("")); }
std::vector<DateTime> JsonDeserialiser::ReadDateTimeArray(DateTime defaultValue, const std::string& name) {
    return list<std::vector<DateTime>>(name, [&](const Token& token) {
        return SerialisationUtility::GetDateTimeFromSerialisedString(text(token), defaultValue);
    });
}

// The same callback runs once for each element, in the order of the data, so it has to store each
// record separately.
void JsonDeserialiser::ReadDeserialisableArray(const ReadCallback& callback, const std::string& name) {
    value(name);
    expect(JsonKind::StartArray);
    while (next().Kind != JsonKind::EndArray) {
        expect(JsonKind::StartObject);
        record(callback);
    }
}

TextDictionary JsonDeserialiser::ReadDictionary(const std::string& name) {
    value(name);
    expect(JsonKind::StartObject);
    TextDictionary values;
    while (next().Kind == JsonKind::PropertyName) {
        // A copy, because `next` overwrites `_current`.
        const std::string key = _current.Text;
        // Accepts numbers and booleans as their text, and null as an empty text.
        values.Add(key, shown(next()));
    }
    expect(JsonKind::EndObject);
    return values;
}

// Reads named records in whatever order the data has them. The loop ends by consuming the token
// after the last record, normally the end of the whole object, so nothing but `Dispose` should
// follow.
void JsonDeserialiser::ReadDeserialisables(const Engine::OrderedMap<std::string, ReadCallback>& callbacks) {
    while (next().Kind == JsonKind::PropertyName) {
        const std::string name = _current.Text;
        const auto& callback = callbacks.At(name);
        next();
        expect(JsonKind::StartObject);
        record(callback);
        Tech::Log::Info("Deserialsie " + name);
    }
}

void JsonDeserialiser::Dispose() {
    // After ordinary reads, the closing brace is still unread. Finding a property here instead
    // means that the caller has not read all the data.
    next();
    if (_current.Kind == JsonKind::EndObject || _current.Kind == JsonKind::None) return; // None: `ReadDeserialisables` has already read the end
    throw FormatError("Did not find expected JsonToken when disposing deserialiser. TokenType: " + Engine::NameOf(_current.Kind) +
                      " Value: " + shown(_current));
}

}
