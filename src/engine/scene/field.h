/*
 * Turns the text of content files into typed members and copies those members between objects. A
 * `Field<T>` registers itself with its owner through `FieldBase`, which calls back into `take` to
 * read a value and `CopyFrom` to copy one. Both delegate to the `FieldKind<T>` chosen at compile
 * time, which throws an exception with a readable message if the text doesn't fit. Lists and
 * records recurse into the kinds of their parts. References also need the reader's owner to find
 * objects, and its mapping to point into the copied tree.
 */
#pragma once
// Included by fields.h.
#include "engine/core/names.h"
#include "engine/core/text.h"
#include "engine/scene/field_reader.h"
#include <typeindex>

namespace Engine {

class Component;
// Can stay incomplete here: the `std::derived_from` test below needs a complete T, but not a
// complete base.
class Layout;

namespace Assets {
/// Loads an asset by its path. Null if it doesn't exist.
Ref<Asset> LoadByType(std::type_index type, const std::string& path);
}

/// How a type of value is read from a file and stored in a field.
template <class T> struct FieldKind;

namespace Detail {

std::vector<float> ReadNumbers(const std::string& text, std::size_t least, std::size_t most);
Colour ReadColour(const std::string& text);
Curve ReadCurve(const FieldValue& value);
Gradient ReadGradient(const FieldValue& value);

// False for an incomplete T, because its nested type can't be found. `Handle<T>` as the field type
// avoids this test.
template <class T> concept IsReference = std::is_class_v<T> && requires { typename T::IsSceneComponent; };
// Components derive from `Fields` too. Without the exclusion, they would match both the record and
// the reference specialisation.
template <class T> concept IsRecord = std::derived_from<T, Fields> && !IsReference<T>;

}

// Each specialisation of `FieldKind` defines Kept, the stored type; Kind(); Read(reader, kept); Copy(reader, from, to).

template <class T> struct PlainKind {
    using Kept = T;
    // Needs no mapping, since the value points to nothing in the copied tree. For an asset only
    // the pointer is copied, so both fields share one asset.
    static void Copy(const FieldReader&, const Kept& from, Kept& to) { to = from; }
};

template <> struct FieldKind<std::string> : PlainKind<std::string> {
    static std::string Kind() { return "text"; }
    static void Read(const FieldReader& reader, std::string& kept) {
        // A value takes up one line of the file, so a line break is written as a backslash and an
        // n.
        kept = Replaced(reader.Value->Text, "\\n", "\n");
    }
};

template <> struct FieldKind<bool> : PlainKind<bool> {
    static std::string Kind() { return "bool"; }
    static void Read(const FieldReader& reader, bool& kept) {
        const auto& text = reader.Value->Text;
        if (text != "yes" && text != "no") throw std::invalid_argument("expected yes or no");
        kept = text == "yes";
    }
};

template <class T>
    requires(std::is_arithmetic_v<T> && !std::is_same_v<T, bool>)
struct FieldKind<T> : PlainKind<T> {
    static std::string Kind() { return "number"; }
    static void Read(const FieldReader& reader, T& kept) {
        if constexpr (std::is_integral_v<T>) {
            const auto value = ParseInt(reader.Value->Text);
            // The range check prevents wrapping: 300 for an unsigned 8-bit field is an error,
            // whereas the cast alone would store 44.
            if (!value || !std::in_range<T>(*value)) throw std::invalid_argument("expected a whole number");
            kept = static_cast<T>(*value);
        } else {
            const auto value = ParseDouble(reader.Value->Text);
            if (!value) throw std::invalid_argument("expected a number");
            kept = static_cast<T>(*value);
        }
    }
};

template <class T>
    requires std::is_enum_v<T>
struct FieldKind<T> : PlainKind<T> {
    static std::string Kind() { return "choice"; }
    static void Read(const FieldReader& reader, T& kept) {
        const auto value = FromName<T>(reader.Value->Text);
        if (!value) throw std::invalid_argument("\"" + reader.Value->Text + "\" isn't an allowed value");
        kept = *value;
    }
};

template <> struct FieldKind<Vector2> : PlainKind<Vector2> {
    static std::string Kind() { return "vector"; }
    static void Read(const FieldReader& reader, Vector2& kept) {
        // With equal limits, `ReadNumbers` throws unless there are exactly two numbers, so both
        // indexes are valid.
        const auto n = Detail::ReadNumbers(reader.Value->Text, 2, 2);
        kept = {n[0], n[1]};
    }
};
template <> struct FieldKind<Vector3> : PlainKind<Vector3> {
    static std::string Kind() { return "vector"; }
    static void Read(const FieldReader& reader, Vector3& kept) {
        const auto n = Detail::ReadNumbers(reader.Value->Text, 3, 3);
        kept = {n[0], n[1], n[2]};
    }
};
template <> struct FieldKind<Vector4> : PlainKind<Vector4> {
    static std::string Kind() { return "vector"; }
    static void Read(const FieldReader& reader, Vector4& kept) {
        const auto n = Detail::ReadNumbers(reader.Value->Text, 4, 4);
        kept = {n[0], n[1], n[2], n[3]};
    }
};
template <> struct FieldKind<Colour> : PlainKind<Colour> {
    static std::string Kind() { return "colour"; }
    static void Read(const FieldReader& reader, Colour& kept) { kept = Detail::ReadColour(reader.Value->Text); }
};
template <> struct FieldKind<Curve> : PlainKind<Curve> {
    static std::string Kind() { return "curve"; }
    static void Read(const FieldReader& reader, Curve& kept) { kept = Detail::ReadCurve(*reader.Value); }
};
template <> struct FieldKind<Gradient> : PlainKind<Gradient> {
    static std::string Kind() { return "gradient"; }
    static void Read(const FieldReader& reader, Gradient& kept) { kept = Detail::ReadGradient(*reader.Value); }
};

/// An asset, named by its path.
template <std::derived_from<Asset> T> struct FieldKind<Ref<T>> : PlainKind<Ref<T>> {
    static std::string Kind() { return "asset"; }
    static void Read(const FieldReader& reader, Ref<T>& kept) {
        // A missing asset and one of another type both give null here, and so the same message.
        kept = std::dynamic_pointer_cast<T>(Assets::LoadByType(typeid(T), reader.Value->Text));
        if (!kept) throw std::invalid_argument("there is no " + ShortClassName(typeid(T)) + " \"" + reader.Value->Text + "\"");
    }
};

/// An object of the same tree.
template <> struct FieldKind<SceneObject> {
    using Kept = SceneObject;
    // `Field` tests only whether this member exists, not its value. Setting it to false would
    // change nothing.
    static constexpr bool FindsItself = true;
    static std::string Kind() { return "object"; }
    static void Read(const FieldReader& reader, SceneObject& kept) { kept = reader.GetObject(); }
    static void Copy(const FieldReader& reader, const SceneObject& from, SceneObject& to) { to = reader.Copied(from); }
};

/// A component of the same tree. If T is an incomplete type, declare the field as `Field<Handle<T>>`.
template <class T> struct FieldKind<Handle<T>> {
    using Kept = Handle<T>;
    static constexpr bool FindsItself = true;
    static std::string Kind() { return ShortClassName(typeid(T)); }
    static void Read(const FieldReader& reader, Handle<T>& kept) {
        const auto object = reader.GetObject();
        kept = object.template Get<T>();
        // a missing layout is added automatically, so templates needn't name the layouts of nested objects
        if constexpr (std::derived_from<T, Layout>)
            if (!kept) {
                kept = object.template Add<T>();
                // No part of the file describes the added layout, so it reads without a value: its
                // references look for objects with the fields' names, and its other optional
                // fields keep their defaults.
                kept->ReadFields(FieldReader(nullptr, object, *reader.Wrong));
            }
        if (!kept) reader.ThrowMissing(typeid(T));
    }
    static void Copy(const FieldReader& reader, const Handle<T>& from, Handle<T>& to) {
        const auto one = from.Lock();
        // `CopyOf` compares untyped addresses. Both sides must be cast to T first, because the
        // address of a T can differ from that of its `Component` base.
        to = Handle<T>(std::static_pointer_cast<T>(reader.CopyOf(one, one.get(), SceneObject::As<T>)));
    }
};

template <Detail::IsReference T> struct FieldKind<T> : FieldKind<Handle<T>> {};

/// A nested record, stored as a `Ref`, because it holds pointers to its own fields and can't be moved.
template <Detail::IsRecord T> struct FieldKind<T> {
    using Kept = Ref<T>;
    static std::string Kind() { return "record"; }
    static void Read(const FieldReader& reader, Ref<T>& kept) {
        kept = std::make_shared<T>();
        // The owner stays the same, so object names inside a record are searched from the object
        // that holds the record. Inner fields report their own errors, so one bad line doesn't
        // discard the rest of the record.
        kept->ReadFields(reader);
    }
    static void Copy(const FieldReader& reader, const Ref<T>& from, Ref<T>& to) {
        // Each copy gets a record of its own, so later changes to one don't show in the other.
        // Null stays null.
        to = from ? std::make_shared<T>() : nullptr;
        if (from) to->CopyFields(*from, reader);
    }
};

template <class T> struct FieldKind<std::vector<T>> {
    using Kept = std::vector<typename FieldKind<T>::Kept>;
    static std::string Kind() { return "list of " + FieldKind<T>::Kind(); }
    static void Read(const FieldReader& reader, Kept& kept) {
        // The file's list replaces a default list instead of extending it. If an item throws, the
        // items before it stay, the rest are skipped, and `IsSet` isn't updated.
        kept.clear();
        for (const auto& item : reader.Value->Lines) {
            typename FieldKind<T>::Kept one{};
            FieldKind<T>::Read(reader.Inside(&item), one);
            kept.push_back(std::move(one));
        }
    }
    static void Copy(const FieldReader& reader, const Kept& from, Kept& to) {
        to.clear();
        to.reserve(from.size());
        for (const auto& item : from) {
            typename FieldKind<T>::Kept one{};
            FieldKind<T>::Copy(reader, item, one);
            to.push_back(std::move(one));
        }
    }
};

/// A member whose value comes from a file. Use it like the value, or like a pointer to the component.
template <class T> class Field final : public FieldBase {
public:
    using Kept = typename FieldKind<T>::Kept;

    // Without a tag or default, a plain value may be absent from the file, but a reference must be
    // named there or found by the field's name. The other two constructors make any kind optional.
    Field(Fields* owner, std::string_view name) : FieldBase(owner, name, !findsItself, findsItself) {}
    Field(Fields* owner, std::string_view name, OptionalTag) : FieldBase(owner, name, true, findsItself) {}
    Field(Fields* owner, std::string_view name, Kept absent) : FieldBase(owner, name, true, findsItself), _value(std::move(absent)) {}

    const Kept& Get() const { return _value; }
    operator const Kept&() const { return _value; }
    Field& operator=(Kept value) {
        _value = std::move(value);
        IsSet = true;
        return *this;
    }
    // For a pointer-like value such as a `Ref`, returns the value itself, and the language then
    // applies its own `->`. For others, returns the address. The parentheses around `_value`
    // matter: without them, `decltype(auto)` would return a copy.
    decltype(auto) operator->() const {
        if constexpr (requires(const Kept& kept) { kept.operator->(); })
            return (_value);
        else
            return &_value;
    }
    decltype(auto) operator*() const {
        if constexpr (requires(const Kept& kept) { *kept; })
            return *_value;
        else
            return (_value);
    }
    // Compiled only where it is called, so kinds without a conversion to bool, such as text, can
    // still be fields.
    bool Exists() const { return static_cast<bool>(_value); }

    void CopyFrom(const FieldBase& other, const FieldReader& reader) override {
        // The cast is unchecked. It relies on `CopyFields` pairing fields by position in two
        // objects of the same class.
        const auto& from = static_cast<const Field&>(other);
        FieldKind<T>::Copy(reader, from._value, _value);
        IsSet = from.IsSet;
    }
    std::string Kind() const override { return FieldKind<T>::Kind(); }

private:
    /// True for references to objects and components: if the file doesn't mention the field, the object with the field's name is used. Plain values
    /// have a default instead.
    static constexpr bool findsItself = requires { FieldKind<T>::FindsItself; };
    void take(const FieldReader& reader) override { FieldKind<T>::Read(reader, _value); }
    Kept _value{};
};

}
