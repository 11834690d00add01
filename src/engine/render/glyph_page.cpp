/*
 * Packs letters into rows from left to right and records which pixel rows painters must upload.
 */
#include "engine/render/glyph_page.h"
#include <algorithm>

namespace Engine {

bool GlyphPage::Take(int width, int height, int& x, int& y) {
    if (_x + width > Side) {
        _x = 0;
        _y += _rowHeight;
        _rowHeight = 0;
    }
    if (width > Side || _y + height > Side) return false;
    x = _x;
    y = _y;
    _x += width;
    // The tallest letter decides where the next row starts: after heights 20 and 30, it is 30
    // pixels lower.
    _rowHeight = std::max(_rowHeight, height);
    const int below = std::min(y + height + 1, Side); // includes one more row, because texture filtering reads one pixel beyond the letter
    if (const std::size_t needed = std::size_t(Side) * below; needed > Cover.size()) Cover.resize(needed);
    ChangedFrom = std::min(ChangedFrom, y);
    ChangedTo = std::max(ChangedTo, below);
    return true;
}

}
