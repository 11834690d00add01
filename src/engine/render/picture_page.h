#pragma once
#include "engine/core/picture.h"

namespace Engine {

/// Small pictures side by side, so that a canvas draws many of them at once. `Pixels()` is empty: the painter uploads one after the other.
class PicturePage : public Texture {
public:
    static constexpr int Side = 2048;
    /// How often a picture can be halved before its neighbours shine through: the edge that is kept free round it is then one pixel wide.
    static constexpr int Halvings = 3, Edge = 1 << Halvings;

    struct Spot {
        std::weak_ptr<const Texture> Of;
        Ref<const PicturePage> Page; // ends with the last spot on it
        int X, Y;                    // of the picture, without its edge
        int Width;                   // with its edges
        std::uint64_t Number;        // later ones have higher numbers: a painter remembers how far it has come
        double LastShown;
    };
    struct Row {
        int Y, Height;
        std::vector<std::weak_ptr<Spot>> Spots; // from left to right
    };

    /// Of a picture's place on the page, for its own width or height.
    static int WithEdges(int size) { return (size + Edge - 1) / Edge * Edge + 2 * Edge; }

    PicturePage() : Texture(Side, Side, {}) {}
    std::vector<Row> Rows;
};

/// Where a picture is drawn from: its part of a page or, if it is large, itself.
struct PicturePlace {
    Ref<const Texture> Picture;
    Vector2 UvMin{0, 0}, UvSize{1, 1};
    static PicturePlace Of(const Ref<const Texture>& picture);
};

}
