#pragma once
#include "engine/core/files.h"
#include "tech/flow/flow.h"

namespace Tech::Networking::ImageDownloadUtility {

/// The picture's bytes; none when it could not be fetched.
Ref<Future<std::optional<Engine::Bytes>>> DownloadImage(const std::string& imageURL);

}
