#pragma once
#include "engine/render/text_shaper.h"
#include "engine/ui/graphic.h"

namespace Engine {

/// Latin, Hindi and the rupee sign in one line; `<sprite="soft_currency_icon" index=0>` becomes an icon. Never takes a touch.
class Text : public Graphic {
public:
    /// As it was set, placeholders and icons included.
    const std::string& Value() const;
    void SetValue(std::string value);
    /// Shows a text of the table and follows the language.
    void SetKey(std::string key, std::vector<std::string> values = {});

    /// Drawn in place of the value while it isn't empty, such as a number on its way.
    std::string Instead;

    /// Canvas units that the text takes when no line may be longer than `width`; 0: no limit.
    Vector2 NeededSize(float width = 0) const;

    /// As its words come out in its rect, after shrinking and breaking; canvas units.
    ShapedText Shaped() const;

    /// Where somebody who writes `words` into this text would go on: canvas units as seen from the pivot.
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
    /// To `lowest` at the end of each line.
    void paint(Brush& brush, const std::vector<Glyph>& glyphs, Vector2 shift, Colour tint, bool withIcons, std::optional<Colour> lowest = {}) const;
    void paintFlat(Brush& brush, Colour tint) const;
    void paintSolid(Brush& brush, Colour tint) const;

    mutable Field<std::string> _value{this, "Value", std::string()};
    Field<std::string> _key{this, "Key", std::string()};
    Field<std::string> _style{this, "Style", std::string("text")}; // see `size` in content/theme/house.txt
    Field<std::string> _icon{this, "Icon", std::string()};         // of the house, before the first word
    Field<Colour> _iconTint{this, "IconTint", Colour{}};           // for a white one on a light ground
    Field<float> _size{this, "Size", 0.f};                         // of the letters; 0: as the style says
    Field<float> _smallest{this, "Smallest", 0.f};                 // shrinks down to this until it fits; 0: never
    Field<bool> _wraps{this, "Wraps", true};
    Field<TextStyle::Across> _across{this, "Across", TextStyle::Across::Centre};
    Field<TextStyle::Along> _along{this, "Along", TextStyle::Along::Middle};
    Field<Colour> _shadow{this, "Shadow", Optional}; // none: a soft one below light letters
    Field<float> _outline{this, "Outline", 0.f};     // how far it reaches beyond the letters
    Field<Colour> _outlineTint{this, "OutlineTint", Optional}; // none: night

    std::vector<std::string> _values; // for the key's placeholders
    mutable int _language = -1;       // of the value, when it comes from a key
    mutable Look _look;
    // Shaped again only when one of these has changed.
    ShapedText _shaped;
    std::string _shapedText;
    Box _shapedArea; // of all letters
    TextStyle _shapedStyle;
    Vector2 _shapedBox{-1, -1};
};

}

NAMES_OF(Engine::TextStyle::Across, Left, Centre, Right);
NAMES_OF(Engine::TextStyle::Along, Top, Middle, Bottom);
