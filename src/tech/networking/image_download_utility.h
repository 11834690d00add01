#pragma once
#include "engine/core/files.h"
#include "tech/flow/flow.h"

namespace Tech::Networking::ImageDownloadUtility {

/// Downloads a PNG or JPEG image. Images that other players have chosen must be downloaded with this function, because it rejects dangerous files.
/// The result is nullopt if the download fails, or if the file is larger than `mostBytes`, has another format, or would take too long to decode
/// (`Texture::CostsLittle`). Some damaged images are detected only when they are decoded.
Ref<Future<std::optional<Engine::Bytes>>> DownloadImage(const std::string& imageURL, std::size_t mostBytes = 1 << 20);

}
