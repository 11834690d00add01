#include "engine/core/picture.h"
#include "engine/core/console.h"
#include <png.h>
#include <turbojpeg.h>

namespace Engine {

namespace {

constexpr std::size_t MostBytes = 16 << 20;
constexpr unsigned MostPixels = 4096 * 4096;

bool isTooLarge(unsigned width, unsigned height) { return width == 0 || height == 0 || width > MostPixels / height; }

Ref<Texture> readPng(const Bytes& bytes, bool withPixels) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    const std::unique_ptr<png_image, void (*)(png_image*)> end(&image, png_image_free);
    if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size()) || isTooLarge(image.width, image.height)) return {};
    image.format = PNG_FORMAT_RGBA;
    if (!withPixels) return std::make_shared<Texture>(static_cast<int>(image.width), static_cast<int>(image.height), Bytes());
    Bytes pixels(PNG_IMAGE_SIZE(image));
    if (!png_image_finish_read(&image, nullptr, pixels.data(), 0, nullptr)) return {};
    return std::make_shared<Texture>(static_cast<int>(image.width), static_cast<int>(image.height), std::move(pixels));
}

Ref<Texture> readJpeg(const Bytes& bytes, bool withPixels) {
    const std::unique_ptr<void, int (*)(void*)> reader(tjInitDecompress(), tjDestroy);
    int width = 0, height = 0, sampling = 0, space = 0;
    const auto size = static_cast<unsigned long>(bytes.size());
    if (!reader || tjDecompressHeader3(reader.get(), bytes.data(), size, &width, &height, &sampling, &space) != 0) return {};
    if (width <= 0 || height <= 0 || isTooLarge(static_cast<unsigned>(width), static_cast<unsigned>(height))) return {};
    if (!withPixels) return std::make_shared<Texture>(width, height, Bytes());
    Bytes pixels(static_cast<std::size_t>(width) * height * 4);
    // A picture cut short gives a warning and is shown as far as it goes.
    const int result = tjDecompress2(reader.get(), bytes.data(), size, pixels.data(), width, 0, height, TJPF_RGBA, TJFLAG_LIMITSCANS);
    if (result != 0 && tjGetErrorCode(reader.get()) != TJERR_WARNING) return {};
    return std::make_shared<Texture>(width, height, std::move(pixels));
}

Ref<Texture> read(const Bytes& bytes, bool withPixels) {
    if (bytes.size() < 8 || bytes.size() > MostBytes) return {};
    return bytes[0] == 0xFF && bytes[1] == 0xD8 ? readJpeg(bytes, withPixels) : readPng(bytes, withPixels);
}

}

Ref<Texture> Texture::Decode(const Bytes& bytes) { return read(bytes, true); }

Ref<Texture> Texture::Open(Bytes file) {
    auto picture = read(file, false);
    if (picture) picture->_file = std::move(file);
    return picture;
}

const Bytes& Texture::Pixels() const {
    if (const Bytes file = std::exchange(_file, {}); !file.empty()) {
        if (const auto whole = Decode(file))
            _pixels = std::move(whole->_pixels);
        else
            Console::Write(LogKind::Error, "Faults in content:\n" + Name + ": a picture that breaks off");
    }
    return _pixels;
}

Bytes Texture::ToPng() const {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(Width);
    image.height = static_cast<png_uint_32>(Height);
    image.format = PNG_FORMAT_RGBA;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image); // asking for the right one takes as long as writing
    Bytes png(size);
    if (!png_image_write_to_memory(&image, png.data(), &size, 0, Pixels().data(), 0, nullptr)) throw std::runtime_error(image.message);
    return {png.data(), png.data() + size};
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
