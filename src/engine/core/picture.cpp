#include "engine/core/picture.h"
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#pragma GCC diagnostic ignored "-Wsign-compare"
#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_STATIC
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#define STBI_NO_STDIO
#define STBI_MAX_DIMENSIONS 4096
#include <stb/stb_image.h>
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STB_IMAGE_WRITE_STATIC
#define STBI_WRITE_NO_STDIO
#include <stb/stb_image_write.h>
#pragma GCC diagnostic pop

namespace Engine {

Ref<Texture> Texture::Decode(const Bytes& bytes) {
    constexpr std::size_t most = 16 << 20;
    constexpr long mostPixels = 4096L * 4096;
    if (bytes.empty() || bytes.size() > most) return {};
    int width = 0, height = 0, channels = 0;
    const auto* data = bytes.data();
    const int size = static_cast<int>(bytes.size());
    if (!stbi_info_from_memory(data, size, &width, &height, &channels) || static_cast<long>(width) * height > mostPixels) return {};
    const std::unique_ptr<stbi_uc, void (*)(void*)> pixels(stbi_load_from_memory(data, size, &width, &height, &channels, 4), stbi_image_free);
    if (!pixels) return {};
    return std::make_shared<Texture>(width, height, Bytes(pixels.get(), pixels.get() + static_cast<std::size_t>(width) * height * 4));
}

Bytes Texture::ToPng() const {
    Bytes png;
    const auto put = [](void* context, void* data, int size) {
        const auto* bytes = static_cast<std::uint8_t*>(data);
        static_cast<Bytes*>(context)->insert(static_cast<Bytes*>(context)->end(), bytes, bytes + size);
    };
    stbi_write_png_to_func(put, &png, Width, Height, 4, Pixels.data(), Width * 4);
    return png;
}

Ref<Sprite> Sprite::From(Ref<Texture> texture) {
    auto sprite = std::make_shared<Sprite>();
    if (texture) {
        sprite->Name = texture->Name;
        sprite->Size = {static_cast<float>(texture->Width), static_cast<float>(texture->Height)};
    }
    sprite->Picture = std::move(texture);
    return sprite;
}

}
