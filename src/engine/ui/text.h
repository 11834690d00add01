#pragma once
#include "engine/render/text_shaper.h"
#include "engine/ui/graphic.h"

namespace Engine {

/// Latin, Hindi and the rupee sign in one line; `<sprite="soft_currency_icon" index=0>` becomes an icon. Never takes a touch.
class Text : public Graphic {
public:
    /// As it was set, placeholders and icons included.
    const std::string& Value() const { return *_value; }
    void SetValue(std::string value);
    /// Shows a text of the table and follows the language.
    void SetKey(std::string key, std::vector<std::string> values = {});

    /// Canvas units that the text needs when no line may be longer than `width`; 0: no limit.
    Vector2 NeededSize(float width = 0) const;
    /// A kind of text of the house style: "title", "heading", "text", "small" or "button".
    void SetStyle(std::string style) { _style = std::move(style); }
    void SetAlignment(TextStyle::Across across, TextStyle::Along along);

    void OnCreate() override;
    void OnDraw(Rect& rect, Brush& brush) override;

private:
    TextStyle style(float scale) const;
    void translate();
    void paint(Brush& brush, Vector2 corner, Colour tint, bool withIcons) const;

    Field<std::string> _value{this, "Value", std::string()};
    Field<std::string> _key{this, "Key", std::string()};
    Field<std::string> _style{this, "Style", std::string("text")};
    Field<float> _size{this, "Size", 0.f};         // of the letters; 0: as the style says
    Field<float> _smallest{this, "Smallest", 0.f}; // shrinks to fit, down to this
    Field<bool> _bold{this, "Bold", false};
    Field<bool> _wrap{this, "Wrap", true};
    Field<TextStyle::Across> _across{this, "Across", TextStyle::Across::Centre};
    Field<TextStyle::Along> _along{this, "Along", TextStyle::Along::Middle};
    Field<Colour> _shadow{this, "Shadow", Colour{0, 0, 0, 0}};

    std::vector<std::string> _values; // for the key's placeholders
    bool _listens = false;
    // Shaped again only when one of these has changed.
    ShapedText _shaped;
    std::string _shapedText;
    TextStyle _shapedStyle;
    Vector2 _shapedBox{-1, -1};
};

}

NAMES_OF(Engine::TextStyle::Across, {Engine::TextStyle::Across::Left, "Left"}, {Engine::TextStyle::Across::Centre, "Centre"},
         {Engine::TextStyle::Across::Right, "Right"});
NAMES_OF(Engine::TextStyle::Along, {Engine::TextStyle::Along::Top, "Top"}, {Engine::TextStyle::Along::Middle, "Middle"},
         {Engine::TextStyle::Along::Bottom, "Bottom"});
