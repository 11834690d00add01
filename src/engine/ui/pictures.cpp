// Pictures as assets: files under content/pictures, and those of the house style by their name.
#include "engine/core/console.h"
#include "engine/core/files.h"
#include "engine/render/painter.h"
#include "engine/scene/assets.h"
#include "engine/ui/theme.h"
#include <filesystem>
#include <sstream>

namespace Engine {

namespace {

Ref<Asset> loadTexture(const std::string& path) {
    for (const char* kind : {".png", ".jpg"}) {
        const std::string file = std::filesystem::absolute(Assets::Folder() + "/pictures/" + path + kind).string();
        if (!Files::Exists(file)) continue;
        if (auto picture = Texture::Open(Files::Read(file))) {
            if (Render::Current()) picture->Pixels(); // now, and not in the frame that shows it
            return picture;
        }
        Console::Write(LogKind::Error, "Faults in content:\n" + file + ": no picture that can be read");
        return Theme::White()->Picture;
    }
    return nullptr;
}

/// Beside the picture: left, top, right and bottom, in pixels. Most have none.
Vector4 readBorder(const std::string& path) {
    const std::string file = std::filesystem::absolute(Assets::Folder() + "/pictures/" + path + ".border").string();
    if (!Files::Exists(file)) return {};
    std::istringstream words(ToString(Files::Read(file)));
    Vector4 border;
    if (!(words >> border.X >> border.Y >> border.Z >> border.W)) Console::Write(LogKind::Error, "Faults in content:\n" + file + ": expected four numbers");
    return border;
}

Ref<Asset> loadSprite(const std::string& path) {
    if (path.find('/') == std::string::npos && Theme::Has(path)) return Theme::Picture(path);
    const auto picture = Assets::LoadNow<Texture>(path);
    if (!picture) return nullptr;
    auto sprite = Sprite::From(picture);
    sprite->Border = readBorder(path);
    return sprite;
}

const bool loadsPictures = (Assets::AddLoader<Texture>(loadTexture), Assets::AddLoader<Sprite>(loadSprite), true);

}

}
