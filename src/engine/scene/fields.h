#pragma once
// Members that are filled from template, scene and data files:
//     Field<Button> PlayButton{this, "PlayButton"};
//     Field<float> FadeSeconds{this, "FadeSeconds", 0.2f};
//     Field<std::vector<LedRecord>> Leds{this, "Leds", Optional};
// A field is a bool, number, text, enumerator, vector, colour, curve or gradient, an asset, a component or scene object of the same tree, a nested
// `Record`, a `Layout` on a child, or a list of any of these. A component or object is found by the field's name, or by a path in the file. If the
// file names none and no object has the field's name, an error with the names of field and owner is logged, unless the field is `Optional`.
#include "engine/core/curve.h"
#include "engine/core/maths.h"
#include "engine/core/picture.h"
#include "engine/scene/scene_object.h"
#include <string>
#include <vector>

namespace Engine {

class FieldBase;
class FieldReader; // defined in field_reader.h
struct FieldValue;

inline constexpr struct OptionalTag {
} Optional;

/// Base of all classes with fields.
class Fields {
public:
    virtual ~Fields() = default;
    const std::vector<FieldBase*>& AllFields() const { return _fields; }
    /// Reads all fields from a part of a file. Lines that match no field are errors.
    void ReadFields(const FieldReader& reader);
    void CopyFields(const Fields& from, const FieldReader& reader);

protected:
    Fields() = default;
    Fields(const Fields&) {} // `_fields` isn't copied: the copy's fields register themselves
    Fields& operator=(const Fields&) { return *this; }

private:
    std::vector<FieldBase*> _fields;
    friend class FieldBase;
};

class FieldBase {
public:
    FieldBase(const FieldBase&) = delete;
    FieldBase& operator=(const FieldBase&) = delete;

    /// `value`: null if the file doesn't mention the field.
    void Read(const FieldReader& around, const FieldValue* value);
    /// Copies the value of another object's field. References are redirected into the copied tree.
    virtual void CopyFrom(const FieldBase& other, const FieldReader& reader) = 0;
    /// The type of the value, such as "number" or "list of asset".
    virtual std::string Kind() const = 0;

    const std::string Name;
    const bool IsOptional;
    bool IsSet = false;

protected:
    /// `findsItself`: if the file doesn't mention the field, it refers to the object with the field's name.
    FieldBase(Fields* owner, std::string_view name, bool optional, bool findsItself);
    virtual ~FieldBase();
    /// Throws if the file's value is invalid.
    virtual void take(const FieldReader& reader) = 0;

private:
    void read(const FieldReader& reader);
    const bool _findsItself;
};

/// Fields in a nested part of a file.
class Record : public Fields {};

/// Fields in a file of their own, loaded as an asset.
class DataAsset : public Asset, public Fields {};

}

#include "engine/scene/field.h"
