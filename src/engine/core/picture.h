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
    /// For files of ours: only the size is read now, the pixels when somebody first asks for them. A run without drawing never does.
    static Ref<Texture> Open(Bytes file);
    /// Rows from the top, four bytes a pixel.
    Texture(int width, int height, Bytes pixels) : Width(width), Height(height), _pixels(std::move(pixels)) {}
    const Bytes& Pixels() const;
    /// Half as wide and half as high.
    Ref<Texture> Halved() const;
    Bytes ToPng() const;

    const int Width, Height;

private:
    mutable Bytes _pixels, _file;
};

class Sprite : public Asset {
public:
    /// The whole picture, pivot (0, 0).
    static Ref<Sprite> From(Ref<Texture> texture);

    Ref<Texture> Picture;
    /// Part of the picture, 0..1 from its upper left.
    Vector2 UvMin{0, 0}, UvMax{1, 1};
    /// Pixels.
    Vector2 Size, Pivot;
    /// Nine-slice borders in pixels: left, top, right, bottom.
    Vector4 Border;
};

}
