#pragma once
// Letters as they stand in a line: Latin, Hindi and the rupee sign mixed, with icons between them. Needs no drawing, so that texts have
// their size in every run.
#include "engine/core/event.h"
#include "engine/core/maths.h"
#include "engine/core/picture.h"
#include <string>
#include <vector>

namespace Engine {

struct TextStyle {
    bool operator==(const TextStyle&) const = default;
    float Size = 36; // pixels of one em
    bool Bold = false; // the typeface of titles, buttons and numbers instead of that of sentences
    enum class Across { Left, Centre, Right } Horizontal = Across::Left;
    enum class Along { Top, Middle, Bottom } Vertical = Along::Top;
    bool Wrap = true;
    /// Shrinks down to this size until the text fits its box; 0: never.
    float SmallestSize = 0;
    float LineSpacing = 0; // in letter sizes; 0: as the script needs it
    float Outline = 0;     // pixels that a second, thicker letter reaches beyond each
};

struct Glyph {
    Vector2 Min, Max;     // pixels, y up, from the box's upper left
    Vector2 UvMin, UvMax; // in its page
    Ref<const Texture> Page;
    bool IsIcon = false; // drawn in its own colours
    std::size_t Character = 0; // first byte of what it shows
};

struct ShapedText {
    std::vector<Glyph> Glyphs, Outlines;
    Vector2 Size;
    int Lines = 0;
    Vector2 End;           // where the next letter would stand: the middle of its height, from the box's upper left
    float LetterSize = 0;  // after shrinking
};

/// `box` width and height in pixels; 0 means as wide or high as needed. `<sprite="soft_currency_icon" index=0>` becomes an icon.
ShapedText ShapeText(const std::string& text, const TextStyle& style, Vector2 box);
/// Only its size; draws no letter.
Vector2 MeasureText(const std::string& text, const TextStyle& style, Vector2 box);
/// One line in the middle of each row, white on nothing: for boards in the stadium.
Ref<Texture> PictureOfTexts(const std::vector<std::string>& rows, int width, int rowHeight);
/// The side of a solid letter below its face: deeper and never grey.
Colour SideOf(Colour face);
/// One line in its colours, as wide as it needs: for a sign that stands on the field.
Ref<Texture> PictureOfSign(const std::string& text, int height, Colour letters, Colour outline);
/// The picture behind `<sprite="name" ...>`. Set before texts with it are shaped.
void SetTextIcon(const std::string& name, Ref<Sprite> picture);

}
