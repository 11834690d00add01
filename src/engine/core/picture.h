#pragma once
// Pictures as data. Drawing them is the renderer's business.
#include "engine/core/event.h"
#include "engine/core/files.h"
#include "engine/core/maths.h"

namespace Engine {

/// Something loaded by path. The same path gives the same object; the last `Ref` frees it.
class Asset {
public:
    virtual ~Asset() = default;
    std::string Name;
};

class Texture : public Asset {
public:
    /// PNG or JPEG, whatever a name says; a bad one gives none. What strangers send must cost little.
    static Ref<Texture> Decode(const Bytes& bytes);
    /// Whether a picture has at most 1024 pixels a side and, as a PNG, 64 KB of texts, colour profiles and EXIF notes, or, as a JPEG, 30 scans in the
    /// usual coding. No pixel is read for it. Any other may take seconds to decode, however small its file is.
    static bool CostsLittle(const Bytes& bytes);
    /// Reads a file, and again when its pixels are needed once more.
    using Source = std::function<Bytes()>;
    /// Only the size is read now, the pixels when somebody asks for them: a run without drawing never does. `withPixels`: both now, from one reading.
    static Ref<Texture> Open(Source file, bool withPixels = false);
    Texture(int width, int height, Bytes pixels) : Width(width), Height(height), _pixels(std::move(pixels)) {}
    /// Rows from the top, four bytes a pixel. None when the file breaks off, which the console tells once.
    const Bytes& Pixels() const;
    /// For who has them elsewhere now, such as a painter. A picture from a file decodes them again for whoever asks next; any other keeps them.
    void DropPixels() const;
    /// Half as wide and half as high.
    Ref<Texture> Halved() const;
    Bytes ToPng() const;

    const int Width, Height;

private:
    void decode(const Bytes& file) const;

    mutable Bytes _pixels;
    mutable Source _file; // none: made here, or broken
};

class Sprite : public Asset {
public:
    /// The whole picture.
    static Ref<Sprite> From(Ref<Texture> texture);

    Ref<Texture> Picture;
    /// Part of the picture, 0..1 from its upper left.
    Vector2 UvMin{0, 0}, UvMax{1, 1};
    /// Pixels.
    Vector2 Size;
    /// Nine-slice borders in pixels: left, top, right, bottom.
    Vector4 Border;
};

}
