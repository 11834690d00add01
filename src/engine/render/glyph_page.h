#pragma once
#include "engine/core/picture.h"

namespace Engine {

/// A texture page to which letters are added when texts need them. One byte per pixel: the letter's coverage. `Pixels()` is empty.
class GlyphPage : public Texture {
public:
    static constexpr int Side = 2048;
    GlyphPage() : Texture(Side, Side, {}) { Cover.reserve(Side * Side); }

    Bytes Cover; // pixels of the used rows, from the top; the rest of the reserved memory stays untouched
    mutable int ChangedFrom = Side, ChangedTo = 0; // range of rows that aren't uploaded yet; `mutable`, because painters reset it

    /// Reserves space for a letter; false if the page is full.
    bool Take(int width, int height, int& x, int& y);

private:
    int _x = 0, _y = 0, _rowHeight = 0;
};

}
