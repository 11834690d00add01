#pragma once
#include "engine/core/maths.h"
#include "engine/core/picture.h"
#include <map>
#include <variant>

namespace Engine {

/// How a surface looks: the name of a look that the renderer knows ("Lit", "Unlit", "Additive", "Greyed", ...), a picture, and values.
class Material : public Asset {
public:
    using Value = std::variant<float, int, Colour, Vector4>;

    void Set(const std::string& name, Value value) { _values[name] = value; }
    template <class T> T Get(const std::string& name, T absent = {}) const {
        const auto place = _values.find(name);
        if (place == _values.end()) return absent;
        const T* value = std::get_if<T>(&place->second);
        return value ? *value : absent;
    }
    const std::map<std::string, Value>& Values() const { return _values; }

    std::string Look = "Lit";
    Ref<Texture> Picture;
    Vector2 TextureScale{1, 1}, TextureOffset;

private:
    std::map<std::string, Value> _values;
};

}
