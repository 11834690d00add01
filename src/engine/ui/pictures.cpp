// Loads images from content/pictures, and images of the theme by name.
#include "engine/core/files.h"
#include "engine/core/text.h"
#include "engine/render/painter.h"
#include "engine/scene/assets.h"
#include "engine/scene/field_reader.h"
#include "engine/ui/theme.h"
#include <filesystem>
#include <sstream>

namespace Engine {

namespace {

void tell(const std::string& file, const std::string& fault) {
    Faults faults(file);
    faults.Add(0, fault);
    faults.Tell();
}

Ref<Asset> loadTexture(const std::string& path) {
    for (const char* kind : {".png", ".jpg"}) {
        const std::string file = std::filesystem::absolute(Assets::Folder() + "/pictures/" + path + kind).string();
        if (!Files::Exists(file)) continue;
        // Decodes the image immediately, so that the first frame that shows it isn't delayed. JPEG images are decoded later, because they are large
        // and many are never shown.
        const bool isSoonSeen = Render::Current() && std::string_view(kind) != ".jpg";
        if (auto picture = Texture::Open([file] { return Files::Read(file); }, isSoonSeen, path.substr(path.rfind('/') + 1))) return picture;
        tell(file, "no picture that can be read");
        return std::make_shared<Texture>(1, 1, Bytes()); // an image without pixels is drawn white
    }
    return nullptr;
}

/// Reads the .border file of an image: left, top, right and bottom, in pixels. Most images have no such file.
Vector4 readBorder(const std::string& path) {
    const std::string file = std::filesystem::absolute(Assets::Folder() + "/pictures/" + path + ".border").string();
    if (!Files::Exists(file)) return {};
    std::istringstream words(Files::ReadText(file));
    Vector4 border;
    if (!(words >> border.X >> border.Y >> border.Z >> border.W)) tell(file, "expected four numbers");
    return border;
}

/// Loads one of several images that are stored in one file, so that they share a draw call. `path` ends with the image's name; the .parts file
/// contains its position.
Ref<Sprite> cutFromSheet(const std::string& path) {
    const auto slash = path.rfind('/');
    if (slash == std::string::npos) return nullptr;
    const std::string list = std::filesystem::absolute(Assets::Folder() + "/pictures/" + path.substr(0, slash) + ".parts").string();
    if (!Files::Exists(list)) return nullptr;
    for (const std::string& line : Split(Files::ReadText(list), '\n')) {
        std::istringstream words(line);
        std::string name;
        Vector2 place, size;
        if (!(words >> name) || name != path.substr(slash + 1)) continue;
        const auto picture = Assets::LoadNow<Texture>(path.substr(0, slash));
        if (!picture || !(words >> place.X >> place.Y >> size.X >> size.Y)) break;
        auto sprite = Sprite::From(picture);
        const Vector2 whole{1.f / static_cast<float>(picture->Width), 1.f / static_cast<float>(picture->Height)};
        sprite->UvMin = place * whole;
        sprite->UvMax = (place + size) * whole;
        sprite->Size = size;
        return sprite;
    }
    tell(list, "no valid position for " + path.substr(slash + 1));
    return nullptr;
}

Ref<Asset> loadSprite(const std::string& path) {
    if (path.find('/') == std::string::npos && Theme::Has(path)) return Theme::Picture(path);
    if (auto part = cutFromSheet(path)) return part;
    const auto picture = Assets::LoadNow<Texture>(path);
    if (!picture) return nullptr;
    auto sprite = Sprite::From(picture);
    sprite->Border = readBorder(path);
    return sprite;
}

const bool loadsPictures = (Assets::AddLoader<Texture>(loadTexture), Assets::AddLoader<Sprite>(loadSprite), true);

}

}
