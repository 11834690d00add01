#pragma once
#include "engine/scene/scene_object.h"
#include <functional>
#include <string>
#include <vector>

namespace Engine {

/// A value in a content file: the text after "=", or the indented lines below.
struct FieldValue {
    std::string Name; // empty for the items of a list
    std::string Text;
    std::vector<FieldValue> Lines;
    int Line = 0;
    std::shared_ptr<const std::string> File = {}; // the file that contains this line; a template can inherit lines from another file

    const FieldValue* Find(const std::string& name) const;
};

/// Collects the errors of a file and logs them as one message.
class Faults {
public:
    explicit Faults(std::string file) : _file(std::move(file)) {}
    void Add(int line, const std::string& text);
    void Add(const FieldValue& place, const std::string& text);
    /// Writes the collected errors to the console, if there are any.
    void Tell();
    bool Any() const { return !_text.empty(); }
    const std::string& Text() const { return _text; }
    const std::string& File() const { return _file; }
    /// Attributes the following errors to the file that `place` comes from.
    Faults& In(const FieldValue& place) {
        if (place.File) _file = *place.File;
        return *this;
    }

private:
    std::string _file, _text;
};

/// Parses an indented file into a tree. A line that begins with "#" is a comment, one with "-" a list item, and "name = text" a value.
std::vector<FieldValue> ReadIndented(const std::string& text, Faults& faults);

/// Everything that a field needs to read or copy its value: the file's value, the owning object, and a mapping from original to copied objects.
class FieldReader {
public:
    FieldReader(const FieldValue* value, SceneObject owner, Faults& faults) : Value(value), Owner(std::move(owner)), Wrong(&faults) {}

    const FieldValue* Value; // null while copying, or if no file mentions the field
    SceneObject Owner;
    Faults* Wrong;
    /// Set while copying. Maps an object of the original tree to its copy, and any other object, also an empty one, to itself.
    std::function<SceneObject(const SceneObject&)> Copied;

    FieldReader Inside(const FieldValue* value) const {
        FieldReader inner = *this;
        inner.Value = value;
        return inner;
    }
    void Fault(const std::string& text) const { Value ? Wrong->Add(*Value, text) : Wrong->Add(0, text); }
    /// Finds an object by a path relative to the owner ("../Bar/Fill"; "" is the owner). If no object has this path, finds the owner itself or its
    /// first descendant with that name.
    SceneObject FindBelow(const std::string& path) const;
    /// Like `FindBelow`, but if nothing is found, repeats the search from each ancestor, up to the top.
    SceneObject FindObject(const std::string& path) const;
    /// The object that the file names. Throws if it doesn't exist.
    SceneObject GetObject() const;
    /// Throws an error saying that the named object lacks this component.
    [[noreturn]] void ThrowMissing(const std::type_info& component) const;
    /// While a tree of objects is being copied: returns the copy of a component, or the component itself if it is outside the tree. `place` is the
    /// component's address, cast to `type`.
    std::shared_ptr<void> CopyOf(std::shared_ptr<Component> component, void* place, SceneObject::Type type) const;
};

}
