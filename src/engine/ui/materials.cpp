// Loads materials from content/materials. A file names a look (a shader with its settings, see material.h). Some looks also read an image and values:
//
//     Look = Board
//     Picture = Stadium/Words
//     _Colour = #1030A0
//     _Tile = 2
#include "engine/core/text.h"
#include "engine/render/material.h"
#include "engine/scene/assets.h"
#include <filesystem>

namespace Engine {

namespace {

// The form of the text picks the type that `Set` receives: `#1030A0` becomes a colour, four
// numbers a `Vector4`, `2` an int and `0.5` a float. Two or three numbers are refused.
Material::Value valueOf(const std::string& text) {
    if (text.starts_with('#')) return Detail::ReadColour(text);
    const auto numbers = Detail::ReadNumbers(text, 1, 4);
    if (numbers.size() == 4) return Vector4{numbers[0], numbers[1], numbers[2], numbers[3]};
    if (numbers.size() != 1) throw std::invalid_argument("expected a colour, one number or four");
    if (const auto whole = ParseInt(text)) return static_cast<int>(*whole);
    return numbers[0];
}

// Names with a leading underscore go to `Set` with the underscore kept. A name that matches no
// branch throws, which `load` turns into a fault for that line.
void take(Material& material, const FieldValue& line) {
    const auto vector = [&] {
        const auto numbers = Detail::ReadNumbers(line.Text, 2, 2);
        return Vector2{numbers[0], numbers[1]};
    };
    if (line.Name == "Look")
        material.Look = line.Text;
    else if (line.Name == "Picture")
        material.Picture = Assets::LoadNow<Texture>(line.Text);
    else if (line.Name == "TextureScale")
        material.TextureScale = vector();
    else if (line.Name == "TextureOffset")
        material.TextureOffset = vector();
    else if (line.Name.starts_with('_'))
        material.Set(line.Name, valueOf(line.Text));
    else
        throw std::invalid_argument("a material has no such value");
}

// Gives null if the file doesn't exist. A line that throws `std::invalid_argument` is recorded and
// skipped, so the other lines still apply and the material is returned even with faults.
Ref<Asset> load(const std::string& path) {
    const std::string file = std::filesystem::absolute(Assets::Folder() + "/materials/" + path + ".txt").string();
    if (!Files::Exists(file)) return nullptr;
    Faults faults(file);
    auto material = std::make_shared<Material>();
    for (const auto& line : ReadIndented(Files::ReadText(file), faults)) {
        try {
            take(*material, line);
        } catch (const std::invalid_argument& error) {
            faults.Add(line.Line, line.Name + ": " + error.what());
        }
    }
    faults.Tell();
    return material;
}

// Initialising this constant is what registers `load`; the comma expression only supplies its
// value.
const bool loadsMaterials = (Assets::AddLoader<Material>(load), true);

}

}
