#pragma once
#include "engine/core/picture.h"

/// Creates textures and sprites from image files.
namespace Logic::TextureUtility {

/// Reads PNG or JPEG; null if the image can't be decoded or is too large.
Engine::Ref<Engine::Texture> TextureFromEncodedPNG(const Engine::Bytes& bytes);
/// Null if `texture` is null.
Engine::Ref<Engine::Sprite> TextureToSprite(const Engine::Ref<Engine::Texture>& texture);
Engine::Ref<Engine::Sprite> SpriteFromEncodedPNG(const Engine::Bytes& bytes);

/// True for PNG, and for JPEG with a JFIF header. Checks only the first bytes.
bool IsDataAValidTexture(const Engine::Bytes& bytes);
/// True for PNG, BMP, GIF, TIFF, and JPEG with its end mark. Checks only the first and last bytes.
bool IsValidImageFile(const Engine::Bytes& bytes);
bool ByteArrayStartsWith(const Engine::Bytes& a, const Engine::Bytes& b);

}
