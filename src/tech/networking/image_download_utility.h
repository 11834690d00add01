#pragma once
#include "engine/core/files.h"
#include "tech/flow/flow.h"

namespace Tech::Networking::ImageDownloadUtility {

/// The picture's bytes; none when it could not be fetched or is larger than `mostBytes`: addresses may come from other players. Whether it
/// is a picture shows when it is decoded.
Ref<Future<std::optional<Engine::Bytes>>> DownloadImage(const std::string& imageURL, std::size_t mostBytes = 1 << 20);

}
