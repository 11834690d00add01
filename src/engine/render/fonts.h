#pragma once
// The faces that texts are written in, and the letters drawn from them so far. One weight has several faces: a run of a text is written
// in the first that has its letters.
#include "engine/render/glyph_page.h"
#include <string_view>

namespace Engine {

struct FontFace;

namespace Fonts {

struct Letter {
    const FontFace* Face = nullptr;
    std::uint32_t Id = 0;
    float Advance = 0, X = 0, Y = 0; // in ems
    std::size_t Cluster = 0;         // first byte in the text of what it is part of
};

/// Letters in the order they stand, with ligatures and marks in place. All digits are equally wide, or counting numbers would tremble; not
/// those of a place, such as 11th.
std::vector<Letter> Shape(std::string_view text, bool isBold);

struct Drawn {
    Ref<const GlyphPage> Page; // none: nothing to see, as for a blank
    int X = 0, Y = 0, Width = 0, Height = 0;
    int Left = 0, Top = 0; // from the pen to the picture's upper left, y up
};

/// `shift` 0..1: how far right of a whole pixel the pen stands. `outline`: pixels that the letter is thicker all round, to lie behind it.
const Drawn& Draw(const Letter& letter, float size, float shift, float outline = 0);

/// A name as everybody can read it: without emojis, which would be boxes, and what joins them. Every letter stays, also one that no face has. Empty
/// when there is nothing to see.
std::string Readable(std::string_view name);
}

}
