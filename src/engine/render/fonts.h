#pragma once
// Fonts and their rendered letters. Each weight has several fonts: a part of a text uses the first font that has its letters.
#include "engine/render/glyph_page.h"
#include <string_view>

namespace Engine {

struct FontFace;

namespace Fonts {

struct Letter {
    const FontFace* Face = nullptr;
    std::uint32_t Id = 0;
    float Advance = 0, X = 0, Y = 0; // in ems
    std::size_t Cluster = 0;         // index in the text of the first byte of the letter's cluster (letters that belong together)
};

/// Returns the letters of a text from left to right, with ligatures and marks. All digits have the same width, so that the text doesn't shake while a
/// number counts up. Ordinals such as 11th use normal digits. `text` must be valid UTF-8: see `ValidUtf8`.
std::vector<Letter> Shape(std::string_view text, bool isBold);

struct Drawn {
    Ref<const GlyphPage> Page; // null: nothing to draw, as for a blank
    int X = 0, Y = 0, Width = 0, Height = 0;
    int Left = 0, Top = 0; // from the pen to the upper left corner of the rendered letter; y points up
};

/// Renders a letter, or returns the cached one. `shift`: fraction of a pixel by which the pen is to the right of a whole pixel. `outline`: pixels by
/// which the letter is thicker on all sides; draw it behind the normal letter.
const Drawn& Draw(const Letter& letter, float size, float shift, float outline = 0);

/// Removes signs that no font contains, such as emojis, from a player's name, because they would be shown as boxes. Keeps all letters, even if no
/// font contains them. Returns an empty text if nothing visible remains.
std::string Readable(std::string_view name);
}

}
