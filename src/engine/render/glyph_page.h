#pragma once
#include "engine/core/picture.h"

namespace Engine {

/// A picture that letters are added to as texts need them: one byte a pixel, how much of it the letter covers. `Pixels()` is empty.
class GlyphPage : public Texture {
public:
    static constexpr int Side = 2048;
    GlyphPage() : Texture(Side, Side, {}) { Cover.reserve(Side * Side); }

    Bytes Cover; // rows from the top, as many as have been needed: the rest is memory that nobody touches
    int ChangedFrom = Side, ChangedTo = 0; // rows that the painter hasn't seen yet

    /// Finds room for a letter; false when the page is full.
    bool Take(int width, int height, int& x, int& y);

private:
    int _x = 0, _y = 0, _rowHeight = 0;
};

}
