#pragma once
#include "engine/core/files.h"
#include "tech/flow/flow.h"

namespace Tech::Networking::ImageDownloadUtility {

/// The only way in for pictures that other players choose. None when it could not be fetched, is larger than `mostBytes`, no picture, or one that
/// would bind the phone (`Texture::CostsLittle`). Whether it is whole shows when it is decoded.
Ref<Future<std::optional<Engine::Bytes>>> DownloadImage(const std::string& imageURL, std::size_t mostBytes = 1 << 20);

}
