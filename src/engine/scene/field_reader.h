#pragma once
#include "engine/scene/scene_object.h"
#include <functional>
#include <string>
#include <vector>

namespace Engine {

/// What a content file says in one place: a text behind "=", or lines below it.
struct FieldValue {
    std::string Name; // empty for the items of a list
    std::string Text;
    std::vector<FieldValue> Lines;
    int Line = 0;
    std::shared_ptr<const std::string> File = {}; // a template may take over lines of another one

    const FieldValue* Find(const std::string& name) const;
};

/// Collects all that is wrong with a file, to tell it in one go.
class Faults {
public:
    explicit Faults(std::string file) : _file(std::move(file)) {}
    void Add(int line, const std::string& text);
    void Add(const FieldValue& place, const std::string& text);
    /// Writes them to the console, if there are any.
    void Tell();
    bool Any() const { return !_text.empty(); }
    const std::string& Text() const { return _text; }
    const std::string& File() const { return _file; }
    /// What follows is wrong with the file of that place, which this one may have taken over.
    Faults& In(const FieldValue& place) {
        if (place.File) _file = *place.File;
        return *this;
    }

private:
    std::string _file, _text;
};

/// The lines of an indented file as a tree. "#" begins a comment, "-" an item of a list, "name = text" a value.
std::vector<FieldValue> ReadIndented(const std::string& text, Faults& faults);

/// Where a field finds its value: the file's words for it, the object it belongs to, and what the copy of an object became.
class FieldReader {
public:
    FieldReader(const FieldValue* value, SceneObject owner, Faults& faults) : Value(value), Owner(std::move(owner)), Wrong(&faults) {}

    const FieldValue* Value; // none: the file says nothing
    SceneObject Owner;
    Faults* Wrong;
    /// In a copied tree: the copy of an object of the original; the object itself when it lies outside.
    std::function<SceneObject(const SceneObject&)> Copied;

    FieldReader Inside(const FieldValue* value) const {
        FieldReader inner = *this;
        inner.Value = value;
        return inner;
    }
    void Fault(const std::string& text) const { Value ? Wrong->Add(*Value, text) : Wrong->Add(0, text); }
    /// By a path from the owner ("../Bar/Fill", "" is the owner itself), or the first of that name below it.
    SceneObject FindBelow(const std::string& path) const;
    /// As `FindBelow`, or else seen from the nearest object above that has it: anywhere in the same file.
    SceneObject FindObject(const std::string& path) const;
    /// The one that the file names. Throws when there is none.
    SceneObject GetObject() const;
    /// Throws that the object which the file names has no such component.
    [[noreturn]] void ThrowMissing(const std::type_info& component) const;
    /// What a component became in the copied tree; itself when nothing is copied. `place` is where it begins as one of `type`.
    std::shared_ptr<void> CopyOf(std::shared_ptr<Component> component, void* place, SceneObject::Type type) const;
};

}
