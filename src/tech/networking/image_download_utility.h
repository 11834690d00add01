#pragma once
#include "engine/core/files.h"
#include "tech/flow/flow.h"

namespace Tech::Networking::ImageDownloadUtility {

/// Downloads a picture. Use only this function for pictures that other players choose. nullopt if the download fails, or if the file is larger than
/// `mostBytes`, isn't a picture, or would take too long to decode (`Texture::CostsLittle`). Damaged pictures are noticed only when they are decoded.
Ref<Future<std::optional<Engine::Bytes>>> DownloadImage(const std::string& imageURL, std::size_t mostBytes = 1 << 20);

}
