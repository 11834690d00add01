#pragma once
// Images as data, without code for drawing.
#include "engine/core/event.h"
#include "engine/core/files.h"
#include "engine/core/maths.h"

namespace Engine {

/// Base of all content that `Assets` loads by path, such as textures.
class Asset {
public:
    virtual ~Asset() = default;
    std::string Name;
};

class Texture : public Asset {
public:
    /// Reads PNG or JPEG; null if that fails. If the data comes from another player, call `CostsLittle` first.
    static Ref<Texture> Decode(const Bytes& bytes);
    /// Whether decoding is cheap enough for data from other players: at most 1024 pixels per side; a PNG with at most 64 KB of texts, colour profiles
    /// and EXIF data; a JPEG with at most 30 scans and without arithmetic coding. A small file beyond these limits can take seconds to decode. Reads
    /// no pixels.
    static bool CostsLittle(const Bytes& bytes);
    /// Reads the file. Called again each time `Pixels` has to decode the image.
    using Source = std::function<Bytes()>;
    /// Decodes only the size, and reads the file again when `Pixels` is called. `withPixels`: decodes the pixels immediately. `name`: for error
    /// messages.
    static Ref<Texture> Open(Source file, bool withPixels = false, std::string name = "");
    Texture(int width, int height, Bytes pixels) : Width(width), Height(height), _pixels(std::move(pixels)) {}
    /// Rows from the top, four bytes per pixel. Empty if the file can't be read or is damaged; damage is logged once.
    const Bytes& Pixels() const;
    /// Frees the pixels, for example after a painter has uploaded them. `Pixels` decodes them again from the file. An image without a file keeps its
    /// pixels.
    void DropPixels() const;
    /// A copy with half the width and height.
    Ref<Texture> Halved() const;
    Bytes ToPng() const;

    const int Width, Height;

private:
    void decode(const Bytes& file) const;

    mutable Bytes _pixels;
    mutable Source _file; // empty: created by code, or the file is damaged
};

class Sprite : public Asset {
public:
    /// Returns a sprite that shows the whole image.
    static Ref<Sprite> From(Ref<Texture> texture);

    Ref<Texture> Picture;
    /// The part of the image that is shown: 0..1 from the upper left corner.
    Vector2 UvMin{0, 0}, UvMax{1, 1};
    /// In pixels.
    Vector2 Size;
    /// Nine-slice borders in pixels: left, top, right, bottom.
    Vector4 Border;
};

}
