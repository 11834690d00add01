#pragma once
#include "engine/render/text_shaper.h"
#include "engine/ui/graphic.h"

namespace Engine {

/// Shows a text, which can mix Latin, Hindi and the rupee sign. `<sprite="soft_currency_icon" index=0>` becomes an icon. Doesn't receive touches.
class Text : public Graphic {
public:
    /// The text that was set, or the key's text in the current language. Includes icon tags.
    const std::string& Value() const;
    void SetValue(std::string value);
    /// True if the text is empty, or a placeholder that wasn't replaced yet.
    bool SaysNothing() const { return Value().empty() || Value() == "{0}"; }
    /// Shows the text with this key, in the current language.
    void SetKey(std::string key, std::vector<std::string> values = {});

    /// If not empty, drawn instead of the value, for example while a number counts up.
    std::string Instead;

    /// The size of the text if no line is longer than `width`, in canvas units. 0: no limit.
    Vector2 NeededSize(float width = 0) const;

    /// The text as laid out in its rect, after shrinking and line breaks, in canvas units.
    ShapedText Shaped() const;

    /// Position of the caret after `words`, in canvas units relative to the pivot.
    Box Caret(const std::string& words) const;

    void OnDraw(Rect& rect, Brush& brush) override;
    void OnCopied(const Component& from) override;
    void OnHide() override;

private:
    struct Look {
        std::string Of;
        float Size = 0;
        bool IsBold = false;
    };
    const Look& look() const;
    std::string shown() const;
    TextStyle style(float scale) const;
    /// `lowest`: the colour at the lower edge of each line, for a gradient.
    void paint(Brush& brush, const std::vector<Glyph>& glyphs, Vector2 shift, Colour tint, bool withIcons, std::optional<Colour> lowest = {}) const;
    void paintFlat(Brush& brush, Colour tint) const;
    void paintSolid(Brush& brush, Colour tint) const;

    mutable Field<std::string> _value{this, "Value", std::string()};
    Field<std::string> _key{this, "Key", std::string()};
    Field<std::string> _style{this, "Style", std::string("text")}; // name of a letter size in content/theme/house.txt
    Field<std::string> _icon{this, "Icon", std::string()};         // an icon of the theme before the first word
    Field<Colour> _iconTint{this, "IconTint", Colour{}};           // tints white icons, for example on a light background
    Field<float> _size{this, "Size", 0.f};                         // letter size; 0: as in the style
    Field<float> _smallest{this, "Smallest", 0.f};                 // minimum letter size if the text must shrink to fit; 0: never shrinks
    Field<bool> _wraps{this, "Wraps", true};
    Field<TextStyle::Across> _across{this, "Across", TextStyle::Across::Centre};
    Field<TextStyle::Along> _along{this, "Along", TextStyle::Along::Middle};
    Field<Colour> _shadow{this, "Shadow", Optional}; // unset: a translucent shadow below light, bold letters
    Field<float> _outline{this, "Outline", 0.f};     // width of the outline
    Field<Colour> _outlineTint{this, "OutlineTint", Optional}; // unset: the theme's colour "night"

    std::vector<std::string> _values; // values for the placeholders in the key's text
    mutable int _language = -1;       // language of the value, if it comes from a key
    mutable Look _look;
    // The laid-out text, valid while text, style and box stay the same.
    ShapedText _shaped;
    std::string _shapedText;
    Box _shapedArea; // bounds of all letters and icons
    TextStyle _shapedStyle;
    Vector2 _shapedBox{-1, -1};
};

}

NAMES_OF(Engine::TextStyle::Across, Left, Centre, Right);
NAMES_OF(Engine::TextStyle::Along, Top, Middle, Bottom);
