#include "engine/core/picture.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    if (const auto picture = Engine::Texture::Decode({data, data + size}))
        if (picture->Pixels().size() != static_cast<std::size_t>(picture->Width) * picture->Height * 4) __builtin_trap();
    return 0;
}
