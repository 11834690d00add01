#include "engine/render/text_shaper.h"
#include "engine/core/text.h"
#include "engine/render/fonts.h"

namespace Engine {

namespace {

// The gap beside an icon, and the heights of capitals and icons, in ems. Capitals are vertically centred in their line. The height of capitals in
// sentences is 9% too large, which moves sentences down by about a pixel. A correction would move all sentences on all screens.
constexpr float IconGap = 0.06f;
float capitalHeight(bool isBold) { return isBold ? 0.602f : 0.714f; }
float iconHeight(bool isBold) { return capitalHeight(isBold) * 1.75f; }

/// Sets the line spacing if the style leaves it open. Hindi needs more, because it has signs above the letters.
TextStyle withLineSpacing(TextStyle style, const std::string& text) {
    if (style.LineSpacing > 0) return style;
    const bool isHindi = text.find("\xE0\xA4") != std::string::npos || text.find("\xE0\xA5") != std::string::npos; // UTF-8 of these letters
    style.LineSpacing = isHindi ? 1.3f : style.Bold ? 1.f : 1.2f;
    return style;
}

/// A letter or an icon in a line, measured in ems.
struct Piece {
    Fonts::Letter Letter;
    Ref<const Sprite> Icon;
    bool IsBlank = false, EndsLine = false;
};
using Pieces = std::vector<Piece>;

struct Row {
    std::size_t Begin, End; // indexes of the row's pieces
    float Width;            // in ems, excluding blanks at its end
};

std::unordered_map<std::string, Ref<Sprite>>& icons() {
    static std::unordered_map<std::string, Ref<Sprite>> all;
    return all;
}
Piece iconPiece(const Ref<Sprite>& icon, std::size_t at, bool isBold) {
    Piece piece;
    piece.Icon = icon;
    piece.Letter.Cluster = at;
    piece.Letter.Advance = iconHeight(isBold) * icon->Size.X / std::max(1.f, icon->Size.Y) + 2 * IconGap;
    return piece;
}

/// Adds the letters of a part of the text that contains no icons.
void addLetters(Pieces& pieces, std::string_view text, std::size_t begin, std::size_t end, bool isBold) {
    while (begin < end) {
        const std::size_t stop = std::min(end, text.find('\n', begin));
        for (auto& letter : Fonts::Shape(text.substr(begin, stop - begin), isBold)) {
            const bool isBlank = text[begin + letter.Cluster] == ' ' || text[begin + letter.Cluster] == '\t';
            letter.Cluster += begin;
            pieces.push_back({letter, nullptr, isBlank, false});
        }
        if (stop < end) {
            Piece lineEnd;
            lineEnd.Letter.Cluster = stop;
            lineEnd.IsBlank = lineEnd.EndsLine = true;
            pieces.push_back(lineEnd);
        }
        begin = stop + 1;
    }
}

Pieces split(const std::string& text, bool isBold) {
    static constexpr std::string_view Tag = "<sprite=\"";
    Pieces pieces;
    std::size_t done = 0;
    for (std::size_t at = 0; (at = text.find(Tag, at)) != std::string::npos;) {
        const std::size_t name = at + Tag.size(), quote = text.find('"', name), end = text.find('>', name);
        const auto icon = quote < end && end != std::string::npos ? icons().find(text.substr(name, quote - name)) : icons().end();
        if (icon == icons().end()) {
            at = name; // unknown icon: shows the tag as text, so that the mistake is noticed
            continue;
        }
        addLetters(pieces, text, done, at, isBold);
        pieces.push_back(iconPiece(icon->second, at, isBold));
        at = done = end + 1;
    }
    addLetters(pieces, text, done, text.size(), isBold);
    return pieces;
}

/// Returns the letters and icons of a text. Cached, because widgets repeatedly need the size of the same texts.
const Pieces& piecesOf(const std::string& written, bool isBold) {
    static constexpr std::size_t Most = 16'000; // maximum number of cached pieces per weight; texts aren't counted, because their length varies
    static struct {
        std::unordered_map<std::string, Pieces> Texts;
        std::size_t Count = 0;
    } known[2];
    auto& [texts, count] = known[isBold];
    if (const auto place = texts.find(written); place != texts.end()) return place->second;
    Pieces pieces = split(ValidUtf8(written), isBold);
    if (count + pieces.size() > Most) {
        texts.clear();
        count = 0;
    }
    count += pieces.size();
    return texts[written] = std::move(pieces);
}

/// Breaks a text into lines. `width` is in ems; 0: no limit. Sets `cutsWords` if a word had to be broken.
std::vector<Row> linesOf(const Pieces& pieces, float width, bool& cutsWords) {
    constexpr float Slack = 0.01f; // tolerance, so that a text fits into its own measured width
    std::vector<Row> lines;
    std::size_t begin = 0, afterBlank = 0; // `afterBlank`: index after the line's last blank, where the line can end
    float pen = 0, wide = 0, wideAtBlank = 0; // `wide`: width up to the last visible piece; `wideAtBlank`: width if the line ends at the last blank
    const auto close = [&](std::size_t end, float lineWidth) {
        lines.push_back({begin, end, lineWidth});
        begin = afterBlank = end;
        pen = wide = wideAtBlank = 0;
    };
    for (std::size_t i = 0; i < pieces.size(); ++i) {
        const Piece& piece = pieces[i];
        if (piece.EndsLine) {
            close(i + 1, wide);
            continue;
        }
        pen += piece.Letter.Advance;
        if (piece.IsBlank) {
            wideAtBlank = wide;
            afterBlank = i + 1;
            continue;
        }
        if (width <= 0 || pen <= width + Slack) {
            wide = pen;
            continue;
        }
        std::size_t next = afterBlank;
        float lineWidth = wideAtBlank;
        if (wideAtBlank <= 0) {
            next = i; // a word longer than the line is broken between clusters
            lineWidth = pen - piece.Letter.Advance;
            for (; next > begin && pieces[next - 1].Letter.Cluster == piece.Letter.Cluster; --next) lineWidth -= pieces[next - 1].Letter.Advance;
            if (next == begin) { // the line's first cluster is wider than the line
                wide = pen;
                continue;
            }
            cutsWords = true;
        }
        close(next, lineWidth);
        i = next - 1;
    }
    lines.push_back({begin, pieces.size(), wide});
    return lines;
}

/// The lines of a text at one size of its letters.
struct LaidOutText {
    float Size = 0; // size of an em in pixels
    std::vector<Row> Lines;
    Vector2 Taken; // width and height in pixels
    bool Fits = true;
};

LaidOutText layOut(const Pieces& pieces, const TextStyle& style, Vector2 box, float size) {
    LaidOutText text;
    text.Size = size;
    bool cutsWords = false;
    text.Lines = linesOf(pieces, style.Wrap && box.X > 0 ? box.X / size : 0, cutsWords);
    for (const Row& line : text.Lines) text.Taken.X = std::max(text.Taken.X, line.Width * size);
    text.Taken.Y = static_cast<float>(text.Lines.size()) * size * style.LineSpacing;
    text.Fits = !cutsWords && (box.X <= 0 || text.Taken.X <= box.X + 0.5f) && (box.Y <= 0 || text.Taken.Y <= box.Y + 0.5f);
    return text;
}

/// Lays out a text at the size of its style. If it doesn't fit into the box, and the style allows smaller letters, shrinks it.
LaidOutText layOutInBox(const Pieces& pieces, const TextStyle& style, Vector2 box) {
    LaidOutText text = layOut(pieces, style, box, std::max(1.f, style.Size));
    if (text.Fits || style.SmallestSize <= 0 || style.SmallestSize >= style.Size) return text;
    LaidOutText best = layOut(pieces, style, box, style.SmallestSize);
    float fits = style.SmallestSize, tooLarge = style.Size;
    while (best.Fits && tooLarge - fits > 0.5f) {
        const float middle = (fits + tooLarge) / 2;
        if (text = layOut(pieces, style, box, middle); text.Fits) {
            best = std::move(text);
            fits = middle;
        } else {
            tooLarge = middle;
        }
    }
    return best;
}

float share(TextStyle::Across across) { return static_cast<float>(across) / 2; }
float share(TextStyle::Along along) { return static_cast<float>(along) / 2; }

void addGlyph(std::vector<Glyph>& glyphs, const Piece& piece, Vector2 pen, float size, bool isBold, float outline) {
    Glyph glyph;
    glyph.Character = piece.Letter.Cluster;
    if (piece.Icon) {
        const float high = iconHeight(isBold) * size, wide = (piece.Letter.Advance - 2 * IconGap) * size;
        const float low = pen.Y + (capitalHeight(isBold) * size - high) / 2;
        glyph.Min = {pen.X + IconGap * size, low};
        glyph.Max = glyph.Min + Vector2{wide, high};
        glyph.UvMin = piece.Icon->UvMin;
        glyph.UvMax = piece.Icon->UvMax;
        glyph.Page = piece.Icon->Picture;
        glyph.IsIcon = true;
    } else {
        // Large letters are placed at whole pixels. The difference isn't visible, and each letter needs one image instead of up to four (one per
        // quarter of a pixel).
        constexpr float Large = 40;
        const float exact = pen.X + piece.Letter.X * size, x = size < Large ? exact : std::round(exact), whole = std::floor(x);
        const auto& drawn = Fonts::Draw(piece.Letter, size, x - whole, outline);
        if (!drawn.Page) return;
        const auto w = static_cast<float>(drawn.Width), h = static_cast<float>(drawn.Height);
        const Vector2 place{static_cast<float>(drawn.X), static_cast<float>(drawn.Y)};
        const float left = whole + static_cast<float>(drawn.Left), top = std::round(pen.Y + piece.Letter.Y * size) + static_cast<float>(drawn.Top);
        glyph.Min = {left, top - h};
        glyph.Max = {left + w, top};
        glyph.UvMin = place / GlyphPage::Side;
        glyph.UvMax = (place + Vector2{w, h}) / GlyphPage::Side;
        glyph.Page = drawn.Page;
    }
    glyphs.push_back(std::move(glyph));
}

}

void SetTextIcon(const std::string& name, Ref<Sprite> picture) { icons()[name] = std::move(picture); }

Vector2 MeasureText(const std::string& text, const TextStyle& wanted, Vector2 box) {
    const TextStyle style = withLineSpacing(wanted, text);
    return layOutInBox(piecesOf(text, style.Bold), style, box).Taken;
}

ShapedText ShapeText(const std::string& text, const TextStyle& wanted, Vector2 box) {
    const TextStyle style = withLineSpacing(wanted, text);
    const Pieces& pieces = piecesOf(text, style.Bold);
    const LaidOutText laidOut = layOutInBox(pieces, style, box);
    ShapedText shaped;
    shaped.Size = laidOut.Taken;
    shaped.LetterSize = laidOut.Size;
    shaped.Lines = static_cast<int>(laidOut.Lines.size());
    const Vector2 room{box.X > 0 ? box.X : laidOut.Taken.X, box.Y > 0 ? box.Y : laidOut.Taken.Y};
    const float line = laidOut.Size * style.LineSpacing;
    float baseline = -(room.Y - laidOut.Taken.Y) * share(style.Vertical) - (line + capitalHeight(style.Bold) * laidOut.Size) / 2;
    const float outline = style.Outline * laidOut.Size / std::max(1.f, style.Size);
    for (const Row& one : laidOut.Lines) {
        Vector2 pen{(room.X - one.Width * laidOut.Size) * share(style.Horizontal), std::round(baseline)};
        for (std::size_t i = one.Begin; i < one.End; ++i) {
            if (outline > 0 && !pieces[i].IsBlank && !pieces[i].Icon) addGlyph(shaped.Outlines, pieces[i], pen, laidOut.Size, style.Bold, outline);
            if (!pieces[i].IsBlank) addGlyph(shaped.Glyphs, pieces[i], pen, laidOut.Size, style.Bold, 0);
            pen.X += pieces[i].Letter.Advance * laidOut.Size;
        }
        shaped.End = {pen.X, baseline + capitalHeight(style.Bold) * laidOut.Size / 2};
        baseline -= line;
    }
    return shaped;
}

/// Calls `put` for each pixel of the letters, with its byte index in the image and its coverage. `fromX`, `fromY`: the upper left corner of the
/// text's box in the image.
template <class Put> static void eachPixel(const std::vector<Glyph>& glyphs, int fromX, int fromY, int width, int height, const Put& put) {
    for (const Glyph& glyph : glyphs) {
        const auto* page = dynamic_cast<const GlyphPage*>(glyph.Page.get());
        if (!page) continue; // icons are skipped
        const int left = fromX + static_cast<int>(glyph.Min.X), top = fromY - static_cast<int>(glyph.Max.Y);
        const int pageX = static_cast<int>(glyph.UvMin.X * GlyphPage::Side), pageY = static_cast<int>(glyph.UvMin.Y * GlyphPage::Side);
        const Vector2 size = glyph.Max - glyph.Min;
        for (int y = std::max(0, -top); y < static_cast<int>(size.Y) && top + y < height; ++y)
            for (int x = std::max(0, -left); x < static_cast<int>(size.X) && left + x < width; ++x)
                put(4 * (std::size_t(top + y) * width + left + x), page->Cover[(pageY + y) * GlyphPage::Side + pageX + x]);
    }
}

Ref<Texture> PictureOfTexts(const std::vector<std::string>& rows, int width, int rowHeight) {
    const int height = rowHeight * static_cast<int>(rows.size());
    Bytes pixels(std::size_t(4) * width * height, 255);
    for (std::size_t i = 3; i < pixels.size(); i += 4) pixels[i] = 0;
    TextStyle style;
    style.Size = static_cast<float>(rowHeight) * 0.95f;
    style.Bold = true;
    style.Wrap = false;
    style.SmallestSize = 8;
    style.LineSpacing = 1;
    style.Horizontal = TextStyle::Across::Centre;
    style.Vertical = TextStyle::Along::Middle;
    for (std::size_t row = 0; row < rows.size(); ++row)
        eachPixel(ShapeText(rows[row], style, {static_cast<float>(width), static_cast<float>(rowHeight)}).Glyphs, 0,
                  static_cast<int>(row) * rowHeight, width, height,
                  [&](std::size_t pixel, std::uint8_t cover) { pixels[pixel + 3] = std::max(pixels[pixel + 3], cover); });
    return std::make_shared<Texture>(width, height, std::move(pixels));
}

Colour SideOf(Colour face) {
    const auto deep = [](float part) { return 0.88f * std::pow(part, 3.5f); };
    const float most = std::max({face.R, face.G, face.B, 0.01f}), least = std::min({face.R, face.G, face.B});
    // White and grey letters have no colour that could be deepened, so their side is blue.
    const Colour coloured{deep(face.R), deep(face.G), deep(face.B), face.A}, blue{0.5f * most, 0.66f * most, 0.91f * most, face.A};
    return Colour::Mix(blue, coloured, std::clamp(6 * (1 - least / most), 0.f, 1.f));
}

Ref<Texture> PictureOfSign(const std::string& text, int height, Colour letters, Colour outline) {
    TextStyle style;
    style.Size = static_cast<float>(height) * 0.66f;
    style.Bold = true;
    style.Wrap = false;
    style.Outline = static_cast<float>(height) * 0.06f;
    style.Vertical = TextStyle::Along::Middle;
    const auto shaped = ShapeText(text, style, {0, static_cast<float>(height)});
    const int edge = static_cast<int>(std::ceil(style.Outline)) + 2, width = static_cast<int>(std::ceil(shaped.Size.X)) + 2 * edge;
    const auto byte = [](float share) { return static_cast<std::uint8_t>(std::lround(std::clamp(share, 0.f, 1.f) * 255)); };
    Bytes pixels(std::size_t(4) * width * height);
    const auto dye = [&](std::size_t pixel, Colour colour) {
        pixels[pixel] = byte(colour.R), pixels[pixel + 1] = byte(colour.G), pixels[pixel + 2] = byte(colour.B);
    };
    for (std::size_t i = 0; i < pixels.size(); i += 4) dye(i, outline);
    const int deep = height / 20; // height of the visible side below each letter, which makes the text look solid
    for (const int down : {deep, 0})
        eachPixel(shaped.Outlines, edge, down, width, height,
                  [&](std::size_t pixel, std::uint8_t cover) { pixels[pixel + 3] = std::max(pixels[pixel + 3], cover); });
    const Colour side = SideOf(letters);
    for (const int down : {deep, deep / 2})
        eachPixel(shaped.Glyphs, edge, down, width, height, [&](std::size_t pixel, std::uint8_t cover) {
            if (cover > 0) dye(pixel, Colour::Mix(outline, side, static_cast<float>(cover) / 255));
        });
    // The face of the letters: white at the top, and in their colour below. Pixels that it covers by less than half keep the colour of the side.
    eachPixel(shaped.Glyphs, edge, 0, width, height, [&](std::size_t pixel, std::uint8_t cover) {
        const float low = static_cast<float>(pixel / 4 / static_cast<std::size_t>(width)) / static_cast<float>(height);
        const Colour face = Colour::Mix({}, letters, std::clamp(2 * low - 0.2f, 0.f, 1.f));
        if (cover > 127) dye(pixel, Colour::Mix(side, face, static_cast<float>(cover) / 255));
    });
    return std::make_shared<Texture>(width, height, std::move(pixels));
}
}
