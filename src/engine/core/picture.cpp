#include "engine/core/picture.h"
#include "engine/core/console.h"
#include <spng.h>
#include <turbojpeg.h>

namespace Engine {

namespace {

constexpr std::size_t MostBytes = 16 << 20;
constexpr std::int64_t MostPixels = 4096 * 4096;

bool isSizeAllowed(std::int64_t width, std::int64_t height) { return width > 0 && height > 0 && width <= MostPixels / height; }

using PngContext = std::unique_ptr<spng_ctx, void (*)(spng_ctx*)>;

Ref<Texture> readPng(const Bytes& bytes, bool withPixels) {
    const PngContext reader(spng_ctx_new(0), spng_ctx_free);
    spng_ihdr head{};
    if (spng_set_png_buffer(reader.get(), bytes.data(), bytes.size()) != 0 || spng_get_ihdr(reader.get(), &head) != 0) return {};
    if (!isSizeAllowed(head.width, head.height)) return {};
    Bytes pixels(withPixels ? std::size_t{4} * head.width * head.height : 0);
    if (withPixels && spng_decode_image(reader.get(), pixels.data(), pixels.size(), SPNG_FMT_RGBA8, SPNG_DECODE_TRNS) != 0) return {};
    return std::make_shared<Texture>(static_cast<int>(head.width), static_cast<int>(head.height), std::move(pixels));
}

Ref<Texture> readJpeg(const Bytes& bytes, bool withPixels) {
    const std::unique_ptr<void, int (*)(void*)> reader(tjInitDecompress(), tjDestroy);
    int width = 0, height = 0, sampling = 0, space = 0;
    const auto size = static_cast<unsigned long>(bytes.size());
    if (!reader || tjDecompressHeader3(reader.get(), bytes.data(), size, &width, &height, &sampling, &space) != 0) return {};
    if (!isSizeAllowed(width, height)) return {};
    if (space == TJCS_CMYK || space == TJCS_YCCK) return {}; // printing colours, which the library doesn't convert to RGB
    if (!withPixels) return std::make_shared<Texture>(width, height, Bytes());
    Bytes pixels(static_cast<std::size_t>(width) * height * 4);
    // A truncated image causes a warning and is shown as far as it was decoded.
    const int result = tjDecompress2(reader.get(), bytes.data(), size, pixels.data(), width, 0, height, TJPF_RGBA, TJFLAG_LIMITSCANS);
    if (result != 0 && tjGetErrorCode(reader.get()) != TJERR_WARNING) return {};
    return std::make_shared<Texture>(width, height, std::move(pixels));
}

bool isJpeg(const Bytes& bytes) { return bytes[0] == 0xFF && bytes[1] == 0xD8; }

Ref<Texture> read(const Bytes& bytes, bool withPixels) {
    if (bytes.size() < 8 || bytes.size() > MostBytes) return {};
    return isJpeg(bytes) ? readJpeg(bytes, withPixels) : readPng(bytes, withPixels);
}

}

Ref<Texture> Texture::Decode(const Bytes& bytes) {
    auto picture = read(bytes, true);
    if (picture) picture->_file = [bytes] { return bytes; };
    return picture;
}

bool Texture::CostsLittle(const Bytes& bytes) {
    constexpr int longestSide = 1024, mostScans = 30;
    constexpr std::size_t mostTexts = 65 << 10; // in bytes: 64 KB and the library's overhead
    const auto head = read(bytes, false);
    if (!head || head->Width > longestSide || head->Height > longestSide) return false;
    if (isJpeg(bytes)) {
        int scans = 0; // each scan begins with the bytes FF DA, which are rare elsewhere
        for (std::size_t i = 1; i + 3 < bytes.size(); ++i) {
            if (bytes[i - 1] != 0xFF) continue;
            scans += bytes[i] == 0xDA;
            // With arithmetic coding, which no camera uses, a small file can take very long. The header of such an image begins with FF C9 or FF CA,
            // its length (two bytes, below 256) and 8 bits per colour.
            if ((bytes[i] == 0xC9 || bytes[i] == 0xCA) && bytes[i + 1] == 0 && bytes[i + 3] == 8) return false;
        }
        return scans <= mostScans;
    }
    const PngContext reader(spng_ctx_new(0), spng_ctx_free);
    spng_set_png_buffer(reader.get(), bytes.data(), bytes.size());
    spng_set_chunk_limits(reader.get(), mostTexts, mostTexts);
    // Reads only the data before the first row of pixels.
    return spng_decode_image(reader.get(), nullptr, 0, SPNG_FMT_RGBA8, SPNG_DECODE_PROGRESSIVE) == 0;
}

Ref<Texture> Texture::Open(Source file, bool withPixels, std::string name) {
    const Bytes bytes = file();
    auto picture = read(bytes, false);
    if (!picture) return picture;
    picture->_file = std::move(file);
    picture->Name = std::move(name);
    if (withPixels) picture->decode(bytes);
    return picture;
}

void Texture::decode(const Bytes& bytes) const {
    const auto whole = read(bytes, true);
    if (whole && whole->Width == Width && whole->Height == Height) { // the size differs if the file was replaced after `Open`
        _pixels = std::move(whole->_pixels);
    } else {
        _file = nullptr;
        Console::Write(LogKind::Error, "Faults in content:\n" + Name + ": a picture that breaks off");
    }
}

const Bytes& Texture::Pixels() const {
    if (!_pixels.empty() || !_file) return _pixels;
    Bytes bytes;
    try {
        bytes = _file();
    } catch (const FileError&) { // such as too many open files: a later call may succeed
        return _pixels;
    }
    decode(bytes);
    return _pixels;
}

void Texture::DropPixels() const {
    if (_file) _pixels = Bytes();
}

Ref<Texture> Texture::Halved() const {
    const Bytes& from = Pixels();
    const int width = std::max(Width / 2, 1), height = std::max(Height / 2, 1);
    Bytes pixels(from.empty() ? 0 : std::size_t{4} * width * height);
    for (std::size_t to = 0; to < pixels.size(); to += 4) {
        const int x = static_cast<int>(to / 4 % width) * 2, y = static_cast<int>(to / 4 / width) * 2;
        unsigned colours[3]{}, alpha = 0; // weighted by alpha, so that transparent pixels don't change the colour
        for (const int row : {y, std::min(y + 1, Height - 1)})
            for (const int column : {x, std::min(x + 1, Width - 1)}) {
                const auto* pixel = &from[4 * (static_cast<std::size_t>(row) * Width + column)];
                for (int part = 0; part < 3; ++part) colours[part] += pixel[part] * pixel[3];
                alpha += pixel[3];
            }
        for (int part = 0; part < 3; ++part) pixels[to + part] = static_cast<std::uint8_t>(alpha == 0 ? 0 : (colours[part] + alpha / 2) / alpha);
        pixels[to + 3] = static_cast<std::uint8_t>((alpha + 2) / 4);
    }
    return std::make_shared<Texture>(width, height, std::move(pixels));
}

Bytes Texture::ToPng() const {
    const PngContext writer(spng_ctx_new(SPNG_CTX_ENCODER), spng_ctx_free);
    spng_ihdr head{static_cast<std::uint32_t>(Width), static_cast<std::uint32_t>(Height), 8, SPNG_COLOR_TYPE_TRUECOLOR_ALPHA, 0, 0, 0};
    spng_set_option(writer.get(), SPNG_ENCODE_TO_BUFFER, 1);
    spng_set_option(writer.get(), SPNG_FILTER_CHOICE, SPNG_FILTER_CHOICE_SUB); // files as small as with all filters, in two thirds of the time
    spng_set_ihdr(writer.get(), &head);
    spng_encode_image(writer.get(), Pixels().data(), Pixels().size(), SPNG_FMT_PNG, SPNG_ENCODE_FINALIZE);
    std::size_t size = 0;
    int fault = 0;
    const std::unique_ptr<void, void (*)(void*)> png(spng_get_png_buffer(writer.get(), &size, &fault), std::free);
    if (!png) throw std::runtime_error(spng_strerror(fault));
    const auto* begin = static_cast<const std::uint8_t*>(png.get());
    return {begin, begin + size};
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
