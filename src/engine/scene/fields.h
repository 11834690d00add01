#pragma once
// What template, scene and data files fill in: members of the form
//     Field<Button> PlayButton{this, "PlayButton"};
//     Field<float> FadeSeconds{this, "FadeSeconds", 0.2f};
//     Field<std::vector<LedRecord>> Leds{this, "Leds", Optional};
// A field is a number, text, enumerator, vector, colour, curve or gradient, an asset, a component or scene object of the same tree,
// a nested `Record`, a `Layout` on a child, or a list of any of these. A component or object is found by the field's name or by a path
// in the file; one that is missing is an error naming both, unless the field is `Optional`.
#include "engine/core/curve.h"
#include "engine/core/maths.h"
#include "engine/core/picture.h"
#include "engine/scene/scene_object.h"
#include <string>
#include <vector>

namespace Engine {

class FieldBase;
class FieldReader; // what a file says of one field; see field_reader.h
struct FieldValue;

inline constexpr struct OptionalTag {
} Optional;

/// Base of everything that has fields.
class Fields {
public:
    virtual ~Fields() = default;
    const std::vector<FieldBase*>& AllFields() const { return _fields; }
    /// All from the lines of one place in a file. What no field has asked for is a fault.
    void ReadFields(const FieldReader& reader);
    void CopyFields(const Fields& from, const FieldReader& reader);

protected:
    Fields() = default;
    Fields(const Fields&) {} // each copy's own fields register themselves
    Fields& operator=(const Fields&) { return *this; }

private:
    std::vector<FieldBase*> _fields;
    friend class FieldBase;
};

class FieldBase {
public:
    FieldBase(const FieldBase&) = delete;
    FieldBase& operator=(const FieldBase&) = delete;

    /// `value`: what the file says of it, if it does.
    void Read(const FieldReader& around, const FieldValue* value);
    /// Takes the value of the same field of another object, references moved into the copied tree.
    virtual void CopyFrom(const FieldBase& other, const FieldReader& reader) = 0;
    /// What a template without a file gets for this field.
    virtual std::string Kind() const = 0;

    const std::string Name;
    const bool IsOptional;
    bool IsSet = false;

protected:
    /// `findsItself`: without a word in the file it is the object of its own name.
    FieldBase(Fields* owner, std::string_view name, bool optional, bool findsItself);
    virtual ~FieldBase();
    /// Throws what is wrong with the file's words.
    virtual void take(const FieldReader& reader) = 0;

private:
    void read(const FieldReader& reader);
    const bool _findsItself;
};

/// A nested part of a file.
class Record : public Fields {};

/// A file of its own, loaded as an asset.
class DataAsset : public Asset, public Fields {};

}

#include "engine/scene/field.h"
