/*
 * Recognises image files by their first bytes, and turns encoded images into textures and sprites.
 * The functions that create a texture don't call the checks, so a caller who wants a check must
 * make it first. A failed decode is passed on as null, through the texture to the sprite.
 */
#include "logic/core/texture_utility.h"
#include <algorithm>

namespace Logic::TextureUtility {

using Engine::Bytes;
using Engine::Ref;

static const Bytes png{0x89, 0x50, 0x4E, 0x47, 0x0D, 0x0A, 0x1A, 0x0A};
static const Bytes jpeg{0xFF, 0xD8, 0xFF};
static const Bytes jfif{0xFF, 0xD8, 0xFF, 0xE0, 0x00, 0x10, 0x4A, 0x46, 0x49, 0x46};
static const Bytes others[] = {
    {0x42, 0x4D},                         // BMP
    {0x47, 0x49, 0x46, 0x38, 0x37, 0x61}, // GIF87a
    {0x47, 0x49, 0x46, 0x38, 0x39, 0x61}, // GIF89a
    {0x49, 0x49, 0x2A, 0x00},             // TIFF, little-endian
    {0x4D, 0x4D, 0x00, 0x2A},             // TIFF, big-endian
};

Ref<Engine::Texture> TextureFromEncodedPNG(const Bytes& bytes) {
    const auto texture = Engine::Texture::Decode(bytes);
    if (texture) texture->Name = "TextureUtil";
    return texture;
}

Ref<Engine::Sprite> TextureToSprite(const Ref<Engine::Texture>& texture) {
    if (!texture) return nullptr;
    // Renames the caller's own texture, so the name from `TextureFromEncodedPNG` is lost.
    texture->Name = "TextureUtilSprite";
    return Engine::Sprite::From(texture);
}

Ref<Engine::Sprite> SpriteFromEncodedPNG(const Bytes& bytes) { return TextureToSprite(TextureFromEncodedPNG(bytes)); }

// The sizes are compared first, because `std::equal` would read past the end of a shorter `a`.
bool ByteArrayStartsWith(const Bytes& a, const Bytes& b) { return a.size() >= b.size() && std::equal(b.begin(), b.end(), a.begin()); }

bool IsDataAValidTexture(const Bytes& bytes) { return ByteArrayStartsWith(bytes, jfif) || ByteArrayStartsWith(bytes, png); }

bool IsValidImageFile(const Bytes& bytes) {
    const auto begins = [&](const Bytes& signature) { return ByteArrayStartsWith(bytes, signature); };
    if (begins(png) || std::ranges::any_of(others, begins)) return true;
    // Five bytes hold the signature and the end mark without overlap. FF D8 FF D9 has both in four
    // bytes, sharing the second FF, and is refused.
    return begins(jpeg) && bytes.size() >= 5 && bytes[bytes.size() - 2] == 0xFF && bytes.back() == 0xD9;
}

}
