#pragma once
#include "engine/core/picture.h"

/// Pictures from bytes that were downloaded or kept on the device.
namespace Logic::TextureUtility {

/// PNG or JPEG; none when it can't be read.
Engine::Ref<Engine::Texture> TextureFromEncodedPNG(const Engine::Bytes& bytes);
/// The whole picture, from its lower left corner.
Engine::Ref<Engine::Sprite> TextureToSprite(const Engine::Ref<Engine::Texture>& texture);
Engine::Ref<Engine::Sprite> SpriteFromEncodedPNG(const Engine::Bytes& bytes);

/// PNG, or JPEG as a server writes it. Only the first bytes are looked at.
bool IsDataAValidTexture(const Engine::Bytes& bytes);
/// Also what cameras and drawing programs write, and a JPEG must be complete.
bool IsValidImageFile(const Engine::Bytes& bytes);
bool ByteArrayStartsWith(const Engine::Bytes& a, const Engine::Bytes& b);

}
