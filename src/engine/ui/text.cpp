#include "engine/ui/text.h"
#include "engine/core/language.h"
#include "engine/scene/template.h"
#include "engine/ui/brush.h"
#include "engine/ui/theme.h"

namespace Engine {

static const Components::Known<Text> knownText("Text");

const std::string& Text::Value() const {
    if (!_key->empty() && std::exchange(_language, Language::Selected()) != Language::Selected()) _value = Language::Get(_key, _values);
    return _value;
}

void Text::SetValue(std::string value) {
    _key = std::string();
    _value = std::move(value);
}

void Text::SetKey(std::string key, std::vector<std::string> values) {
    _key = std::move(key);
    _values = std::move(values);
    _language = -1;
    if (_key->empty()) _value = std::string();
}

void Text::OnCopied(const Component& from) { _values = static_cast<const Text&>(from)._values; }

const Text::Look& Text::look() const {
    if (_look.Of == *_style) return _look;
    _look.Of = _style;
    _look.Size = Theme::LetterSize(_style);
    _look.IsBold = *_style != "text" && *_style != "small";
    return _look;
}

TextStyle Text::style(float scale) const {
    TextStyle style;
    style.Size = (_size > 0 ? *_size : look().Size) * scale;
    style.Bold = look().IsBold;
    style.Horizontal = _across;
    style.Vertical = _along;
    style.Wrap = _wraps;
    style.SmallestSize = _smallest * scale;
    style.Outline = _outline * scale;
    return style;
}

std::string Text::shown() const {
    const std::string& words = Instead.empty() ? Value() : Instead;
    return _icon->empty() ? words : "<sprite=\"" + *_icon + "\" index=0>" + (words.empty() ? "" : " ") + words;
}

Vector2 Text::NeededSize(float width) const {
    TextStyle wanted = style(1);
    wanted.Wrap = width > 0;
    return MeasureText(shown(), wanted, {width, 0});
}

ShapedText Text::Shaped() const { return ShapeText(shown(), style(1), Place().Corners().Size()); }

Box Text::Caret(const std::string& words) const {
    constexpr float Gap = 4, Width = 5; // `Gap`: between the text and the caret
    const Box box = Place().Corners();
    const ShapedText shaped = ShapeText(words, style(1), box.Size());
    const Vector2 left{std::min(box.Min.X + shaped.End.X + Gap, box.Max.X), box.Max.Y + shaped.End.Y}; // the middle of the left edge
    const float half = shaped.LetterSize * 0.6f;
    return {left - Vector2{0, half}, left + Vector2{Width, half}};
}

/// Releases the letters: a texture page of up to 8 MB stays in memory as long as any text uses it.
void Text::OnHide() {
    _shaped = {};
    _shapedBox = {-1, -1};
}

void Text::OnDraw(Rect& rect, Brush& brush) {
    const Colour tint = Shown();
    const std::string words = shown();
    if (words.empty() || Value() == "{0}" || tint.A <= 0) return; // "{0}" is a placeholder that code hasn't replaced yet
    const Box box = rect.Corners();
    // Renders strongly enlarged texts at twice the resolution.
    const float scale = brush.Scale * (brush.Place.Across.Length() > 1.5f * brush.Scale ? 2 : 1);
    const Vector2 size = box.Size() * scale;
    if (const TextStyle wanted = style(scale); wanted != _shapedStyle || size != _shapedBox || words != _shapedText) {
        _shaped = ShapeText(words, wanted, size);
        _shapedStyle = wanted;
        _shapedBox = size;
        _shapedText = words;
        _shapedArea = {};
        for (const auto* glyphs : {&_shaped.Glyphs, &_shaped.Outlines})
            for (const Glyph& glyph : *glyphs)
                _shapedArea = _shapedArea.IsEmpty() ? Box{glyph.Min, glyph.Max} : _shapedArea.Around({glyph.Min, glyph.Max});
    }
    brush.Place = {brush.Place.Across / scale, brush.Place.Up / scale, brush.Place({box.Min.X, box.Max.Y})};
    // Rounds the position to whole pixels, where letters are sharp, unless the text is rotated or scaled.
    if (brush.Place.Across == Vector2{1, 0}) brush.Place.Origin = {std::round(brush.Place.Origin.X), std::round(brush.Place.Origin.Y)};
    if (_shaped.Outlines.empty()) paintFlat(brush, tint);
    else paintSolid(brush, tint);
    // The text is drawn once more after it was hidden, for its closing animation: releases the letters again.
    if (!_object.IsActiveInScene()) OnHide();
}

void Text::paintFlat(Brush& brush, Colour tint) const {
    const bool isLight = tint.R + tint.G + tint.B > 1.5f;
    const Colour shadow = _shadow.IsSet ? *_shadow : Theme::ColourOf("night").WithAlpha(look().IsBold && isLight ? 0.6f : 0.f);
    if (shadow.A > 0)
        paint(brush, _shaped.Glyphs, {0, -std::max(1.f, std::round(_shapedStyle.Size / 18))}, shadow.WithAlpha(shadow.A * tint.A), false);
    paint(brush, _shaped.Glyphs, {}, tint, true);
}

/// Draws letters that look solid, like the numbers on the field: a side below, light along the upper edges, and a gradient.
void Text::paintSolid(Brush& brush, Colour tint) const {
    const Colour outline = _outlineTint.IsSet ? *_outlineTint : Theme::ColourOf("night"), side = SideOf(tint);
    const float size = _shapedStyle.Size, edge = std::round(size / 45); // `edge` is 0 for small letters
    const Vector2 below{0, -std::round(size / 20) - edge};
    // The outline fades out faster than the letters, because it would darken them.
    const float visible = tint.A * brush.Alpha, under = tint.A * visible * visible;
    for (const Vector2 shift : {below, Vector2{}}) paint(brush, _shaped.Outlines, shift, outline.WithAlpha(outline.A * under), false);
    paint(brush, _shaped.Glyphs, below, side.WithAlpha(under), false);
    const auto lighter = [&](float white) { return Colour::Mix(tint, {1, 1, 1, tint.A}, white); };
    if (edge > 0) paint(brush, _shaped.Glyphs, {}, lighter(0.9f).WithAlpha(under), false);
    if (edge > 2) paint(brush, _shaped.Glyphs, {0, -std::round(edge / 2)}, lighter(0.75f).WithAlpha(under), false);
    paint(brush, _shaped.Glyphs, {0, -edge}, lighter(0.6f), true, Colour::Mix(tint, side, 0.15f));
}

/// Draws the letters, grouped by texture page. Letters don't overlap, so their order doesn't matter.
void Text::paint(Brush& brush, const std::vector<Glyph>& glyphs, Vector2 shift, Colour tint, bool withIcons, std::optional<Colour> lowest) const {
    const float line = _shapedArea.Size().Y / static_cast<float>(_shaped.Lines);
    const auto draw = [&](const Glyph& glyph) {
        const Box box{glyph.Min + shift, glyph.Max + shift};
        if (!lowest || glyph.IsIcon) return brush.Quad(box, glyph.UvMin, glyph.UvMax);
        const float top = _shapedArea.Max.Y - line * std::floor((_shapedArea.Max.Y - (glyph.Min.Y + glyph.Max.Y) / 2) / line);
        const auto at = [&](float y) { return Colour::Mix(tint, *lowest, std::clamp((top - y) / line, 0.f, 1.f)); };
        brush.Quad(box, glyph.UvMin, glyph.UvMax, at(glyph.Max.Y), at(glyph.Min.Y));
    };
    std::vector<const Texture*> pages;
    for (const Glyph& first : glyphs) {
        const Texture* page = first.Page.get();
        if ((first.IsIcon && !withIcons) || std::ranges::find(pages, page) != pages.end()) continue;
        pages.push_back(page);
        brush.Use(first.Page, Shading(), first.IsIcon ? _iconTint->WithAlpha(_iconTint->A * tint.A) : lowest ? Colour{} : tint,
                  {_shapedArea.Min + shift, _shapedArea.Max + shift}, !first.IsIcon);
        for (const Glyph& glyph : glyphs)
            if (glyph.Page.get() == page) draw(glyph);
    }
}

}
