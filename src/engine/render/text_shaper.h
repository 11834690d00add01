#pragma once
// Lays out texts, which can mix several scripts, the rupee sign and icons. Works without drawing, so texts can always be measured.
#include "engine/core/event.h"
#include "engine/core/maths.h"
#include "engine/core/picture.h"
#include <string>
#include <vector>

namespace Engine {

struct TextStyle {
    bool operator==(const TextStyle&) const = default;
    float Size = 36; // size of an em in pixels
    bool Bold = false; // true: the font of titles, buttons and numbers; false: the font of sentences
    enum class Across { Left, Centre, Right } Horizontal = Across::Left;
    enum class Along { Top, Middle, Bottom } Vertical = Along::Top;
    bool Wrap = true;
    /// Minimum size if the text must shrink to fit into its box; 0: doesn't shrink.
    float SmallestSize = 0;
    float LineSpacing = 0; // in ems; 0: depends on the script and the font
    float Outline = 0;     // width of the outline in pixels; shrinks with the letters
};

struct Glyph {
    Vector2 Min, Max;     // in pixels, y upwards, from the upper left corner of the box
    Vector2 UvMin, UvMax; // position on the texture page
    Ref<const Texture> Page;
    bool IsIcon = false; // true: an icon, which doesn't get the text's colour
    std::size_t Character = 0; // byte index in the text
};

struct ShapedText {
    std::vector<Glyph> Glyphs, Outlines;
    Vector2 Size;
    int Lines = 0;
    Vector2 End;           // position of the next letter: the middle of its height, from the upper left corner of the box
    float LetterSize = 0;  // size of an em in pixels, after shrinking
};

/// Lays out a text. `box` is in pixels; 0 means as wide or high as needed. `<sprite="soft_currency_icon" index=0>` becomes an icon.
ShapedText ShapeText(const std::string& text, const TextStyle& style, Vector2 box);
/// The size of the laid-out text. Renders no letters.
Vector2 MeasureText(const std::string& text, const TextStyle& style, Vector2 box);
/// Renders one centred line per row, white on a transparent background: for boards in the stadium.
Ref<Texture> PictureOfTexts(const std::vector<std::string>& rows, int width, int rowHeight);
/// The colour for the side of a solid letter: darker and more saturated than its face.
Colour SideOf(Colour face);
/// Renders a line as wide as needed, for signs on the field.
Ref<Texture> PictureOfSign(const std::string& text, int height, Colour letters, Colour outline);
/// Sets the icon for `<sprite="name" ...>`. Call it before texts with this icon are laid out.
void SetTextIcon(const std::string& name, Ref<Sprite> picture);

}
