#pragma once
#include "engine/core/picture.h"

namespace Engine {

/// A texture atlas: a page of small images, which a canvas can draw in one call. `Pixels()` is empty: the painter uploads the images one by one.
class PicturePage : public Texture {
public:
    static constexpr int Side = 2048;
    /// `Halvings`: number of mipmap levels below the full size. `Edge`: width of the border around each image in pixels; in the smallest level, it is
    /// 1. With more levels, neighbouring images would become visible.
    static constexpr int Halvings = 3, Edge = 1 << Halvings;

    struct Spot {
        std::weak_ptr<const Texture> Of;
        Ref<const PicturePage> Page; // freed together with its last spot
        int X, Y;                    // position of the image, excluding its border
        int Width;                   // including its borders
        std::uint64_t Number;        // higher for each new image; the painter remembers the last number that it has uploaded
        double LastShown;
    };
    struct Row {
        int Y, Height;
        std::vector<std::weak_ptr<Spot>> Spots; // sorted from left to right
    };

    /// The space on the page for an image's width or height, including its borders.
    static int WithEdges(int size) { return (size + Edge - 1) / Edge * Edge + 2 * Edge; }

    PicturePage() : Texture(Side, Side, {}) {}
    std::vector<Row> Rows;
    std::uint64_t Newest = 0; // the highest `Spot::Number` on this page
};

/// The texture that contains an image: a page or, for large and live images, the image itself.
struct PicturePlace {
    Ref<const Texture> Picture;
    Vector2 UvMin{0, 0}, UvSize{1, 1};
    static PicturePlace Of(const Ref<const Texture>& picture);
};

}
