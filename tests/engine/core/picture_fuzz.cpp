/*
 * Decodes arbitrary bytes as a picture and traps, which the fuzzer reports as a crash, if the
 * result breaks a promise about its size.
 */
#include "engine/core/picture.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    const Engine::Bytes file(data, data + size);
    const bool costsLittle = Engine::Texture::CostsLittle(file);
    if (const auto picture = Engine::Texture::Decode(file)) {
        if (picture->Pixels().size() != static_cast<std::size_t>(picture->Width) * picture->Height * 4) __builtin_trap();
        // A picture called cheap before decoding must keep within 1024 pixels per side.
        if (costsLittle && (picture->Width > 1024 || picture->Height > 1024)) __builtin_trap();
    }
    return 0;
}
