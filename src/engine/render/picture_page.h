#pragma once
#include "engine/core/picture.h"

namespace Engine {

/// A texture page of small pictures, which a canvas can draw in one call. `Pixels()` is empty: the painter uploads the pictures one by one.
class PicturePage : public Texture {
public:
    static constexpr int Side = 2048;
    /// Number of smaller mipmap levels. In the smallest, the border around each picture is one pixel wide; beyond it, neighbours would become
    /// visible.
    static constexpr int Halvings = 3, Edge = 1 << Halvings;

    struct Spot {
        std::weak_ptr<const Texture> Of;
        Ref<const PicturePage> Page; // freed together with its last picture
        int X, Y;                    // position of the picture, excluding its border
        int Width;                   // including its borders
        std::uint64_t Number;        // increasing; the painter remembers the last number that it has uploaded
        double LastShown;
    };
    struct Row {
        int Y, Height;
        std::vector<std::weak_ptr<Spot>> Spots; // sorted from left to right
    };

    /// The space on the page for a picture's width or height, including its borders.
    static int WithEdges(int size) { return (size + Edge - 1) / Edge * Edge + 2 * Edge; }

    PicturePage() : Texture(Side, Side, {}) {}
    std::vector<Row> Rows;
};

/// The texture that contains a picture: a page or, for large pictures, the picture itself.
struct PicturePlace {
    Ref<const Texture> Picture;
    Vector2 UvMin{0, 0}, UvSize{1, 1};
    static PicturePlace Of(const Ref<const Texture>& picture);
};

}
