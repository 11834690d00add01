/*
 * Checks the decoding of PNG and JPEG files, the estimate of its cost, and the halving of images.
 * `Decode` works on bytes, while `Open` takes a function that returns the file, reads the header
 * at once and the pixels when they are first needed. The helpers build files with one extreme
 * property each, such as a long text or many scans, so that each limit can be tested from both
 * sides.
 */
#include "engine/core/picture.h"
#include <gtest/gtest.h>
#include <spng.h>

using namespace Engine;

namespace {

// Four bytes per pixel, red, green, blue and alpha: one opaque red pixel and one half-transparent
// green pixel.
const Texture dots(2, 1, {255, 0, 0, 255, 0, 255, 0, 128});

TEST(Pictures, AnImageIsReadFromItsPngFileAndAgainAfterAFileError) {
    const auto png = dots.ToPng();
    const auto back = Texture::Decode(png);
    ASSERT_TRUE(back);
    EXPECT_EQ(back->Pixels(), dots.Pixels());
    const auto ours = Texture::Open([&] { return png; });
    EXPECT_EQ(ours->Width, 2);
    EXPECT_EQ(ours->Pixels(), dots.Pixels());
    int asked = 0;
    // The first call serves `Open`, the second fails while the pixels are read, and the third
    // succeeds. An empty result must therefore not be kept: the next call of `Pixels` has to ask
    // for the file again.
    const auto late = Texture::Open([&] { return ++asked == 2 ? throw FileError("Too many open files") : png; });
    EXPECT_TRUE(late->Pixels().empty());
    EXPECT_EQ(late->Pixels(), dots.Pixels());
}

TEST(Pictures, DamagedOrHugeImagesAreRefused) {
    EXPECT_FALSE(Texture::Decode({}));
    EXPECT_FALSE(Texture::Decode(ToBytes("GIF89a")));
    Bytes huge = dots.ToPng();
    // Width and height are big-endian numbers at the offsets 16 and 20. 0x40 in their third bytes
    // adds 16,384 to each, which makes 16,386 by 16,385.
    huge[18] = huge[22] = 0x40; // the header claims more than 16,384 by 16,384 pixels
    EXPECT_FALSE(Texture::Decode(huge));
}

/// Returns a PNG file of one pixel, with a text of `length` characters before the pixel.
Bytes pngWithText(spng_text_type kind, std::size_t length) {
    const std::unique_ptr<spng_ctx, void (*)(spng_ctx*)> writer(spng_ctx_new(SPNG_CTX_ENCODER), spng_ctx_free);
    spng_ihdr head{1, 1, 8, SPNG_COLOR_TYPE_GRAYSCALE, 0, 0, 0};
    std::string letters(length, 'x');
    spng_text text{.keyword = "Comment", .type = kind, .length = length, .text = letters.data()};
    spng_set_option(writer.get(), SPNG_ENCODE_TO_BUFFER, 1);
    spng_set_ihdr(writer.get(), &head);
    spng_set_text(writer.get(), &text, 1);
    EXPECT_EQ(spng_encode_image(writer.get(), "", 1, SPNG_FMT_PNG, SPNG_ENCODE_FINALIZE), 0);
    std::size_t size = 0;
    int fault = 0;
    // The buffer belongs to the caller once it is fetched and must be released with `free`. The
    // encoder is released separately by its own deleter.
    const std::unique_ptr<void, void (*)(void*)> png(spng_get_png_buffer(writer.get(), &size, &fault), std::free);
    return {static_cast<std::uint8_t*>(png.get()), static_cast<std::uint8_t*>(png.get()) + size};
}

/// Returns a grey JPEG file of 1024 by 1024 pixels with `scans` scans. `coding`: the second byte of the marker that names the compression; 0xC2:
/// progressive, with Huffman coding.
Bytes jpegWithScans(int scans, int coding = 0xC2) {
    Bytes jpeg{0xFF, 0xD8, 0xFF, 0xDB, 0, 67, 0};
    jpeg.resize(jpeg.size() + 64, 1);
    for (const int byte :
         {0xFF, coding, 0, 11, 8, 4, 0, 4, 0, 1, 1, 0x11, 0, 0xFF, 0xC4, 0, 20, 0x10, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0xE0})
        jpeg.push_back(static_cast<std::uint8_t>(byte));
    // Each scan adds just 12 bytes to the file, but makes the decoder go through the whole image
    // again. A small file can thus be very slow to decode.
    for (int i = 0; i < scans; ++i) jpeg.insert(jpeg.end(), {0xFF, 0xDA, 0, 8, 1, 1, 0, 1, 63, 0, 0, 0});
    jpeg.insert(jpeg.end(), {0xFF, 0xD9});
    return jpeg;
}

/// `Open` decodes only the header. It must refuse CMYK images, so that the default image is shown instead.
TEST(Pictures, CmykImagesAreRefused) {
    for (const std::uint8_t colours : {1, 3, 4}) {
        // The length field has to grow with the number of colours, because the loop below appends
        // three bytes for each: 8 + 3 * 4 = 20 for four colours. The scan header further down
        // needs two bytes for each.
        Bytes jpeg{0xFF, 0xD8, 0xFF, 0xC0, 0, std::uint8_t(8 + 3 * colours), 8, 0, 8, 0, 8, colours};
        for (std::uint8_t i = 1; i <= colours; ++i) jpeg.insert(jpeg.end(), {i, 0x11, 0});
        jpeg.insert(jpeg.end(), {0xFF, 0xDA, 0, std::uint8_t(6 + 2 * colours), colours});
        for (std::uint8_t i = 1; i <= colours; ++i) jpeg.insert(jpeg.end(), {i, 0});
        jpeg.insert(jpeg.end(), {0, 63, 0, 0xFF, 0xD9});
        // One and three colours must open, although the file contains no compressed pixels, and
        // four must give null.
        EXPECT_EQ(Texture::Open([&] { return jpeg; }) != nullptr, colours != 4) << int(colours);
    }
}

TEST(Pictures, CostsLittleReturnsFalseForImagesThatAreSlowToDecode) {
    // The pixels are all zero and compress well, so the size of the image decides the result, not
    // the size of the file.
    const auto wide = [](int width, int height) { return Texture(width, height, Bytes(4 * width * height)).ToPng(); };
    Bytes falselySummed = pngWithText(SPNG_TEXT, 100'000);
    // Changes the first byte of the checksum of the text: 33 bytes of signature and header, 8 of
    // length and type, 8 for "Comment" and its zero byte, then the text. A wrong checksum must not
    // hide the long text from the estimate.
    ++falselySummed[33 + 8 + 8 + 100'000];
    // The cases lie on both sides of each limit: 1024 and 1025 pixels, 30 and 31 scans, 65,536 and
    // 100,000 characters. For compressed text, the unpacked length has to count too, as the case
    // with 20 KB shows.
    const struct {
        const char* What;
        Bytes File;
        bool CostsLittle;
    } cases[]{
        {"1024 pixels", wide(1024, 1), true},
        {"1025 pixels", wide(1025, 1), false},
        {"1025 rows", wide(1, 1025), false},
        {"a text", pngWithText(SPNG_TEXT, 64 << 10), true},
        {"a compressed text", pngWithText(SPNG_ZTXT, 64 << 10), true},
        {"a long text", pngWithText(SPNG_TEXT, 100'000), false},
        {"a long text with a wrong checksum", falselySummed, false},
        {"a long text, compressed to 20 KB", pngWithText(SPNG_ZTXT, 20'000'000), false},
        {"30 scans", jpegWithScans(30), true},
        {"31 scans", jpegWithScans(31), false},
        {"arithmetic coding", jpegWithScans(1, 0xCA), false},
    };
    for (const auto& [what, file, costsLittle] : cases) {
        // Shows that the file is accepted as an image, so that `false` below means slow and not
        // unreadable.
        EXPECT_TRUE(Texture::Open([&] { return file; })) << what;
        EXPECT_EQ(Texture::CostsLittle(file), costsLittle) << what;
    }
    EXPECT_FALSE(Texture::CostsLittle({}));
    EXPECT_TRUE(Texture::Decode(jpegWithScans(30)));
}

TEST(Pictures, HalvingAnImageIgnoresTheColoursOfTransparentPixels) {
    const Texture picture(5, 3, [] {
        // The value 9 would show up in the result if the third row or the fifth column were
        // included.
        Bytes pixels(4 * 5 * 3, 9); // halving leaves out the last row and column
        for (const int row : {0, 1})
            for (const auto& [column, red, alpha] : {std::array{0, 100, 255}, {1, 200, 255}, {2, 200, 255}, {3, 0, 0}})
                std::ranges::copy(Bytes{static_cast<std::uint8_t>(red), 0, 0, static_cast<std::uint8_t>(alpha)}, &pixels[4 * (5 * row + column)]);
        return pixels;
    }());
    const auto half = picture.Halved();
    EXPECT_EQ(half->Width, 2);
    EXPECT_EQ(half->Height, 1);
    // Left: 100 and 200 are both opaque and give 150. Right: the colour is weighted by alpha, so
    // the transparent black pixels don't darken the 200 to 100, while alpha itself becomes 255 /
    // 2, rounded to 128.
    EXPECT_EQ(half->Pixels(), (Bytes{150, 0, 0, 255, 200, 0, 0, 128}));
    // 2 by 1 becomes 1 by 1 and then stays at that size: a side never shrinks to 0.
    EXPECT_EQ(half->Halved()->Halved()->Pixels().size(), 4u);
}

}
