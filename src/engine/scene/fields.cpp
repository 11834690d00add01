/*
 * Parses indented files into trees of values, fills fields from such a tree, and copies fields
 * between objects. `ReadIndented` builds the tree, and `Fields::ReadFields` matches its lines to
 * the registered fields by name. The kind of each field then parses the text, with the object
 * search and the value parsers below. Parsers throw on bad text; `FieldBase::read` catches this
 * and adds an entry to the shared `Faults`, so one pass can report several errors. They reach the
 * console only when `Faults::Tell` is called.
 */
#include "engine/scene/fields.h"
#include "engine/core/console.h"
#include "engine/core/text.h"
#include "engine/scene/colour_names.h"
#include "engine/scene/component.h"
#include <algorithm>
#include <charconv>

namespace Engine {

// ---- files with indented lines

const FieldValue* FieldValue::Find(const std::string& name) const {
    for (const auto& line : Lines)
        if (line.Name == name) return &line;
    return nullptr;
}

static std::string fault(const std::string& file, int line, const std::string& text) {
    return "\n" + file + (line > 0 ? ":" + std::to_string(line) : "") + ": " + text;
}

void Faults::Add(int line, const std::string& text) { _text += fault(_file, line, text); }
void Faults::Add(const FieldValue& place, const std::string& text) { _text += fault(place.File ? *place.File : _file, place.Line, text); }

void Faults::Tell() {
    if (Any()) Console::Write(LogKind::Error, "Faults in content:" + _text);
    _text.clear();
}

std::vector<FieldValue> ReadIndented(const std::string& text, Faults& faults) {
    FieldValue root;
    // The values that can contain the current line, each with the indentation of its lines.
    std::vector<std::pair<std::size_t, FieldValue*>> open{{0, &root}};
    // One string shared by all values of the file, so that each can name its origin without a
    // copy.
    const auto file = std::make_shared<const std::string>(faults.File());
    int number = 0;
    for (const auto& raw : Split(text, '\n')) {
        ++number;
        const std::string line = Trim(raw);
        if (line.empty() || line[0] == '#') continue;
        // Always finds a character, because the trimmed line isn't empty. After a tab error, the
        // line is still read, with the blanks before the tab as its indentation.
        const std::size_t indent = raw.find_first_not_of(' ');
        if (raw[indent] == '\t') faults.Add(number, "indent with blanks, not tabs");
        if (indent > open.back().first) {
            // Only the root can be empty here: every other entry gets its first line as soon as it
            // is opened.
            if (open.back().second->Lines.empty()) {
                faults.Add(number, "indented under nothing");
                continue;
            }
            // The pointer stays valid although `Lines` can reallocate: the parent gets another
            // line only after this entry has been popped.
            open.emplace_back(indent, &open.back().second->Lines.back());
        }
        while (indent < open.back().first) open.pop_back();
        // With open levels 0 and 4, a line at 2 closes level 4, is reported, and is added to level
        // 0. The root's 0 is never popped, since no indentation is smaller.
        if (indent != open.back().first) faults.Add(number, "doesn't line up with the lines above");
        FieldValue value;
        value.Line = number;
        value.File = file;
        if (line == "-" || line.starts_with("- ")) {
            value.Text = Trim(line.substr(1));
        } else if (const auto sign = line.find(" = "); sign != std::string::npos) {
            // Splits at the first sign, so "Text = a = b" has the text "a = b".
            value.Name = Trim(line.substr(0, sign));
            value.Text = Trim(line.substr(sign + 3));
        } else if (line.ends_with(" =")) {
            value.Name = Trim(line.substr(0, line.size() - 2));
        } else {
            value.Name = line;
        }
        open.back().second->Lines.push_back(std::move(value));
    }
    return std::move(root.Lines);
}

// ---- fields

static SceneObject findFrom(const SceneObject& owner, const std::string& path) {
    if (const auto object = owner.Child(path)) return object;
    // Only a single name is searched among the descendants. A path with a slash must match exactly
    // from `owner`.
    return path.find('/') == std::string::npos ? owner.FindBelow(path) : SceneObject();
}

SceneObject FieldReader::FindBelow(const std::string& path) const { return Owner ? findFrom(Owner, path) : SceneObject(); }

SceneObject FieldReader::FindObject(const std::string& path) const {
    // Starts at the owner, so if a name occurs several times, the match in the nearest enclosing
    // subtree wins.
    for (SceneObject from = Owner; from; from = from.Parent())
        if (const auto object = findFrom(from, path)) return object;
    return {};
}

SceneObject FieldReader::GetObject() const {
    // `Value` must not be null. `FieldBase::Read` ensures this by passing the line or a substitute
    // for it.
    if (const auto object = FindObject(Value->Text)) return object;
    throw std::invalid_argument("there is no object \"" + Value->Text + "\"");
}

void FieldReader::ThrowMissing(const std::type_info& component) const {
    throw std::invalid_argument("\"" + Value->Text + "\" has no " + ShortClassName(component));
}

std::shared_ptr<void> FieldReader::CopyOf(std::shared_ptr<Component> component, void* place, SceneObject::Type type) const {
    if (component && !component->IsDestroyed()) {
        // Relies on both objects listing their components in the same order: the second of two
        // matches maps to the second on the copy. The copy's components must therefore exist
        // before fields are copied. Outside the tree, both lists come from the same object, so the
        // component maps to itself.
        const auto before = component->Object().FindAll(type, false), after = Copied(component->Object()).FindAll(type, false);
        for (std::size_t i = 0; i < before.size(); ++i) // an object can have several components of a type (UIAnimation)
            if (before[i].get() == place) return after.at(i);
    }
    // Shares ownership with the component but points to `place`, which callers cast back to the
    // concrete type.
    return {std::move(component), place};
}

FieldBase::FieldBase(Fields* owner, std::string_view name, bool optional, bool findsItself)
    : Name(name), IsOptional(optional), _findsItself(findsItself) {
    // Avoids reallocations, because a menu has thousands of objects with fields.
    if (owner->_fields.empty()) owner->_fields.reserve(8);
    // Members are constructed in the order of their declaration, so all objects of a class list
    // their fields in the same order. The owner keeps a plain pointer, so a field must stay at its
    // address.
    owner->_fields.push_back(this);
}

FieldBase::~FieldBase() = default;

void FieldBase::Read(const FieldReader& around, const FieldValue* value) {
    if (value) return read(around.Inside(value));
    if (_findsItself && around.FindBelow(Name)) {
        const FieldValue own{Name, Name, {}, 0};
        return read(around.Inside(&own));
    }
    if (IsOptional) return;
    const std::string place = around.Owner ? "\"" + around.Owner.Name() + "\" has" : "There is";
    around.Inside(nullptr).Fault(place + " nothing for the field " + Name + " (" + Kind() + ")"); // null: no line mentions the field
}

void FieldBase::read(const FieldReader& reader) {
    try {
        take(reader);
        // Reached only if `take` didn't throw, so a faulty line doesn't mark the field as set.
        IsSet = true;
    } catch (const std::exception& error) { reader.Fault(Name + ": " + error.what()); }
}

void Fields::ReadFields(const FieldReader& reader) {
    std::vector<const FieldValue*> matched;
    for (auto* field : _fields) {
        const auto* value = reader.Value ? reader.Value->Find(field->Name) : nullptr;
        if (value) matched.push_back(value);
        field->Read(reader, value);
    }
    if (!reader.Value) return;
    for (const auto& line : reader.Value->Lines) {
        // Compares addresses, not names: `Find` returns the first line of a name, so a second one
        // with the same name remains unmatched and is reported as a repetition.
        if (std::ranges::find(matched, &line) != matched.end()) continue;
        const bool isRepeated = std::ranges::find(matched, line.Name, &FieldValue::Name) != matched.end();
        reader.Wrong->Add(line, isRepeated ? "\"" + line.Name + "\" is set twice" : "there is no field \"" + line.Name + "\"");
    }
}

void Fields::CopyFields(const Fields& from, const FieldReader& reader) {
    // Pairs fields by position, so both objects must be of the same class.
    for (std::size_t i = 0; i < _fields.size(); ++i) _fields[i]->CopyFrom(*from._fields.at(i), reader);
}

// ---- values

namespace Detail {

std::vector<float> ReadNumbers(const std::string& text, std::size_t least, std::size_t most) {
    std::vector<float> numbers;
    for (const auto& word : Split(text, ' ')) {
        if (word.empty()) continue;
        const auto number = ParseDouble(word);
        if (!number) throw std::invalid_argument("expected numbers, not \"" + word + "\"");
        numbers.push_back(static_cast<float>(*number));
    }
    if (numbers.size() < least || numbers.size() > most)
        throw std::invalid_argument("expected " + std::to_string(least) + (most > least ? " to " + std::to_string(most) : "") + " numbers");
    return numbers;
}

Colour ReadColour(const std::string& text) {
    if (!text.empty() && std::isalpha(static_cast<unsigned char>(text[0]))) { // a name, optionally with an alpha value: "night 0.6"
        const auto blank = text.find(' ');
        const auto colour = ColourNamed ? ColourNamed(text.substr(0, blank)) : std::nullopt;
        if (!colour) throw std::invalid_argument("there is no colour " + text.substr(0, blank));
        // The rest begins with the blank, which `ReadNumbers` skips as an empty word: "night 0.6"
        // gives alpha 0.6.
        return blank == std::string::npos ? *colour : colour->WithAlpha(ReadNumbers(text.substr(blank), 1, 1)[0]);
    }
    if (!text.starts_with('#')) {
        const auto n = ReadNumbers(text, 3, 4);
        return {n[0], n[1], n[2], n.size() > 3 ? n[3] : 1};
    }
    unsigned value = 0;
    const auto* end = text.data() + text.size();
    // The lengths include the "#". `from_chars` stops at the first character that isn't a hex
    // digit, so comparing its end rejects text such as "#12g456".
    if ((text.size() != 7 && text.size() != 9) || std::from_chars(text.data() + 1, end, value, 16).ptr != end)
        throw std::invalid_argument("expected a colour such as #1a2b3c or #1a2b3cff");
    // Appends an opaque alpha: 0x1a2b3c becomes 0x1a2b3cff. Red is then 0x1a = 26, and 26 / 255 is
    // about 0.1.
    if (text.size() == 7) value = value << 8 | 0xFF;
    const auto part = [value](int shift) { return static_cast<float>(value >> shift & 0xFF) / 255; };
    return {part(24), part(16), part(8), part(0)};
}

/// Either a named curve, such as "= ease", or a line for each key: time, value, in and out tangents, in and out weights, mode. The optional lines
/// `before` and `after` set the wrap modes.
Curve ReadCurve(const FieldValue& value) {
    if (value.Lines.empty()) {
        if (value.Text == "line") return Curve::Linear({{0, 0}, {1, 1}});
        if (value.Text == "ease") return {{{0, 0}, {1, 1}}};
        // Leaves the first key with slope 2 and reaches the last one flat, so it is fast at first
        // and slows down.
        if (value.Text == "ease out") return {{{0, 0, 0, 2}, {1, 1, 0, 0}}};
        if (value.Text == "ease in") return {{{0, 0, 0, 0}, {1, 1, 2, 0}}};
        if (value.Text == "bounce") return {{{0, 0, 0, 2.6f}, {0.6f, 1.12f, 0, 0}, {1, 1, 0, 0}}};
        throw std::invalid_argument("expected line, ease, ease in, ease out, bounce, or keys");
    }
    Curve curve;
    for (const auto& line : value.Lines) {
        if (line.Name == "before" || line.Name == "after") {
            const auto wrap = FromName<WrapMode>(line.Text);
            if (!wrap) throw std::invalid_argument("\"" + line.Text + "\" isn't a wrap mode");
            (line.Name == "before" ? curve.Before : curve.After) = *wrap;
            continue;
        }
        std::string numbers = line.Text;
        CurveKey key;
        // The mode is optional. If the last word isn't the name of one, it stays in the text and
        // is read as a number.
        if (const auto last = numbers.rfind(' '); last != std::string::npos)
            if (const auto mode = FromName<WeightedMode>(numbers.substr(last + 1))) {
                key.Mode = *mode;
                numbers.resize(last);
            }
        const auto n = ReadNumbers(numbers, 2, 6);
        // The order is that of the numbers in the file. The limit of 6 above must match this
        // array; numbers left out keep the key's defaults.
        float* parts[] = {&key.Time, &key.Value, &key.InTangent, &key.OutTangent, &key.InWeight, &key.OutWeight};
        for (std::size_t i = 0; i < n.size(); ++i) *parts[i] = n[i];
        curve.Keys.push_back(key);
    }
    return curve;
}

/// One line per key: time and colour.
Gradient ReadGradient(const FieldValue& value) {
    Gradient gradient;
    for (const auto& line : value.Lines) {
        const auto blank = line.Text.find(' ');
        if (blank == std::string::npos) throw std::invalid_argument("expected a time and a colour");
        // Only the first blank separates, so "0.5 night 0.6" is time 0.5 and colour "night 0.6".
        // `ReadColour` looks at the first character, so the blank must be trimmed.
        gradient.Keys.push_back({ReadNumbers(line.Text.substr(0, blank), 1, 1)[0], ReadColour(Trim(line.Text.substr(blank)))});
    }
    return gradient;
}

}

}
