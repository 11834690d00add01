#include "engine/render/fonts.h"
#include "engine/core/app.h"
#include "engine/core/console.h"
#include "engine/core/text.h"
#include <filesystem>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include <hb.h>
#include <span>

namespace Engine {

struct FontFace {
    hb_font_t* Shaper = nullptr;
    FT_Face Drawer = nullptr;
    float Em = 0; // the size of an em in the units of the font
    float Larger = 1; // factor by which the letters are enlarged
};

namespace {

/// The font of names, titles, buttons and numbers.
constexpr const char* Titles = "Baloo2-ExtraBold.ttf";
/// A lighter font for sentences, with Latin letters only. Its letters are smaller than those of the fonts below, so they are enlarged.
constexpr const char* Sentences = "Baloo2-SemiBold.ttf";
constexpr float SentencesLarger = 1.09f;
// Fallback fonts. The first one adds Hindi letters to `Sentences`. It has no bold file, because `Titles` contains Hindi letters. The other fonts are
// for players' names. Missing files are skipped.
constexpr const char* Families[] = {"Baloo2Devanagari", "NotoSans",          "NotoSansDevanagari", "NotoSansBengali",
                                    "NotoSansGurmukhi", "NotoSansGujarati",  "NotoSansTamil",      "NotoSansTelugu",
                                    "NotoSansKannada",  "NotoSansMalayalam", "NotoSansOriya",      "NotoSansSinhala",
                                    "NotoSansArabic",   "NotoSansSymbols",   "NotoSansSymbols2",   "NotoSansMath"};

/// Steps per pixel: sizes, offsets and outlines of rendered letters are multiples of a quarter pixel.
constexpr float Steps = 4;

struct Key {
    const FontFace* Face;
    std::uint32_t Id;
    int Size, Shift, Outline;
    bool operator==(const Key&) const = default;
};
struct KeyHash {
    std::size_t operator()(const Key& key) const {
        std::size_t hash = std::hash<const void*>()(key.Face);
        for (const std::size_t part : {std::size_t(key.Id), std::size_t(key.Size), std::size_t(key.Shift), std::size_t(key.Outline)})
            hash = hash * 1'000'003 ^ part;
        return hash;
    }
};

/// The fonts of one weight, in the order in which they are tried. Each file is opened when a character first needs it.
class Weight {
public:
    Weight(const char* name, const char* first, float firstLarger = 1) : _firstLarger(firstLarger) {
        _files.emplace_back(first);
        for (const char* family : Families) _files.push_back(std::string(family) + "-" + name + ".ttf");
    }

    /// Returns the first font with this character; null if there is none.
    const FontFace* With(char32_t character) {
        for (std::size_t i = 0;; ++i) {
            if (i == _faces.size() && !openNext()) return nullptr;
            if (Has(*_faces[i], character)) return _faces[i].get();
        }
    }
    const FontFace* First() { return _faces.empty() && !openNext() ? nullptr : _faces[0].get(); }
    static bool Has(const FontFace& face, char32_t character) {
        hb_codepoint_t id;
        return hb_font_get_nominal_glyph(face.Shaper, character, &id);
    }

private:
    bool openNext() {
        while (_tried < _files.size()) {
            const std::string file = _files[_tried++];
            for (const std::string& folder : {App::HomeFolder() + "/content/fonts/", std::string("/usr/share/fonts/truetype/noto/")}) {
                if (auto face = open(folder + file)) {
                    if (_tried == 1) face->Larger = _firstLarger;
                    _faces.push_back(std::move(face));
                    return true;
                }
            }
            if (_tried == 1) Console::Write(LogKind::Error, "The font " + file + " is missing: texts can't be shown");
        }
        return false;
    }

    static std::unique_ptr<FontFace> open(const std::string& file);

    std::vector<std::string> _files;
    std::vector<std::unique_ptr<FontFace>> _faces;
    std::size_t _tried = 0;
    float _firstLarger;
};

FT_Library library() {
    static FT_Library one = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made)) throw std::runtime_error("FreeType can't be initialised");
        return made;
    }();
    return one;
}

std::unique_ptr<FontFace> Weight::open(const std::string& file) {
    std::error_code none;
    if (!std::filesystem::exists(file, none)) return nullptr;
    auto face = std::make_unique<FontFace>();
    hb_blob_t* const content = hb_blob_create_from_file(file.c_str()); // mapped into memory, so only the used parts take memory
    unsigned size = 0;
    const char* data = hb_blob_get_data(content, &size);
    if (size == 0 || FT_New_Memory_Face(library(), reinterpret_cast<const FT_Byte*>(data), size, 0, &face->Drawer)) {
        Console::Write(LogKind::Error, file + " is no font");
        hb_blob_destroy(content);
        return nullptr;
    }
    hb_face_t* shape = hb_face_create(content, 0);
    face->Shaper = hb_font_create(shape);
    face->Em = static_cast<float>(hb_face_get_upem(shape));
    hb_face_destroy(shape);
    return face; // `content` isn't released, because `Drawer` reads from it
}

/// Never freed, because letters are needed until the program ends.
Weight& weight(bool isBold) {
    static Weight &regular = *new Weight("Regular", Sentences, SentencesLarger), &bold = *new Weight("Bold", Titles);
    return isBold ? bold : regular;
}

/// A part of a text that is shaped as a unit.
struct Run {
    const FontFace* Face;
    std::size_t Begin, End;
    hb_script_t Script; // a font can contain several scripts, but each script must be shaped separately
};

hb_script_t scriptOf(char32_t character) {
    const auto script = hb_unicode_script(hb_unicode_funcs_get_default(), character);
    return script == HB_SCRIPT_INHERITED ? HB_SCRIPT_COMMON : script;
}

/// Whether a character uses the font of the letters before it, if that font contains the character: blanks, digits and signs do.
bool isNeutral(char32_t c) {
    const bool isLetter = (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
    return (c < 0x80 && !isLetter) || (c >= 0x2000 && c < 0x2070);
}

/// Whether a character is invisible and changes the shape of its neighbours, such as a joiner. It must have the same font as the letters before it.
bool isJoiner(char32_t c) { return (c >= 0x200B && c < 0x2010) || (c >= 0x2060 && c < 0x2070) || (c >= 0xFE00 && c < 0xFE10); }

std::vector<Run> runsOf(std::string_view text, Weight& faces) {
    std::vector<Run> runs;
    std::size_t at = 0;
    for (const char32_t character : CodePoints(text)) {
        const std::size_t end = at + (character < 0x80 ? 1 : character < 0x800 ? 2 : character < 0x10000 ? 3 : 4);
        const FontFace* face = nullptr;
        if (!runs.empty() && (isJoiner(character) || (isNeutral(character) && Weight::Has(*runs.back().Face, character))))
            face = runs.back().Face;
        else
            face = faces.With(character);
        if (!face) face = runs.empty() ? faces.First() : runs.back().Face; // no font has the character: shows a box, or in sentences a gap
        if (!face) return {};
        const auto script = scriptOf(character);
        const auto before = runs.empty() ? script : runs.back().Script;
        if (!runs.empty() && runs.back().Face == face && (script == before || script == HB_SCRIPT_COMMON || before == HB_SCRIPT_COMMON)) {
            runs.back().End = end;
            if (before == HB_SCRIPT_COMMON) runs.back().Script = script;
        } else {
            runs.push_back({face, at, end, script});
        }
        at = end;
    }
    return runs;
}

/// The rendered letters. When the page is full, all letters are discarded, and rendered again when needed. With more pages, letters of unused sizes
/// would accumulate, and texts with letters on several pages would need more draw calls.
struct Store {
    std::unordered_map<Key, Fonts::Drawn, KeyHash> Letters;
    Ref<GlyphPage> Page = std::make_shared<GlyphPage>();
};
Store& store() {
    static Store& one = *new Store;
    return one;
}

void copy(const FT_Bitmap& from, GlyphPage& page, int x, int y) {
    for (unsigned row = 0; row < from.rows; ++row)
        std::copy_n(from.buffer + row * static_cast<unsigned>(from.pitch), from.width, &page.Cover[(y + row) * GlyphPage::Side + x]);
}

}

/// Joins the clusters of a Hindi conjunct, which HarfBuzz reports separately: a virama joins the letters before and after it.
static void tieConjuncts(std::string_view text, std::vector<Fonts::Letter>& letters) {
    static constexpr std::string_view Virama = "\u094D";
    for (std::size_t i = 1; i < letters.size(); ++i) {
        const std::size_t at = letters[i].Cluster;
        if (at < Virama.size() || text.substr(at - Virama.size(), Virama.size()) != Virama) continue;
        for (std::size_t j = i; j < letters.size() && letters[j].Cluster == at; ++j) letters[j].Cluster = letters[i - 1].Cluster;
    }
}

/// Restores the order of the digits in letters that HarfBuzz has arranged from right to left.
static void keepNumbersForward(std::string_view text, std::span<Fonts::Letter> letters) {
    const auto isDigit = [text](const Fonts::Letter& letter) { return text[letter.Cluster] >= '0' && text[letter.Cluster] <= '9'; };
    for (auto begin = letters.begin(); begin != letters.end();) {
        const auto end = std::find_if_not(begin, letters.end(), isDigit);
        std::reverse(begin, end);
        begin = end == letters.end() ? end : end + 1;
    }
}

/// Whether the text is an ordinal number such as "22nd". Ordinals never count up on the screen, so their digits can have different widths.
static bool isOrdinal(std::string_view text) {
    const std::size_t end = text.find_first_not_of("0123456789");
    return end > 0 && end != std::string_view::npos && text.size() == end + 2 && text.find_first_not_of("dhnrst", end) == std::string_view::npos;
}

std::vector<Fonts::Letter> Fonts::Shape(std::string_view text, bool isBold) {
    std::vector<Letter> letters;
    static hb_buffer_t* const buffer = hb_buffer_create();
    static constexpr hb_feature_t EvenDigits{HB_TAG('t', 'n', 'u', 'm'), 1, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END};
    for (const Run& run : runsOf(text, weight(isBold))) {
        hb_buffer_clear_contents(buffer);
        hb_buffer_add_utf8(buffer, text.data(), static_cast<int>(text.size()), static_cast<unsigned>(run.Begin),
                           static_cast<int>(run.End - run.Begin));
        hb_buffer_guess_segment_properties(buffer);
        hb_shape(run.Face->Shaper, buffer, &EvenDigits, isOrdinal(text) ? 0 : 1);
        unsigned count = 0;
        const auto* infos = hb_buffer_get_glyph_infos(buffer, &count);
        const auto* places = hb_buffer_get_glyph_positions(buffer, &count);
        const float em = run.Face->Em / run.Face->Larger;
        const std::size_t first = letters.size();
        for (unsigned i = 0; i < count; ++i)
            letters.push_back({run.Face, infos[i].codepoint, static_cast<float>(places[i].x_advance) / em,
                               static_cast<float>(places[i].x_offset) / em, static_cast<float>(places[i].y_offset) / em, infos[i].cluster});
        if (HB_DIRECTION_IS_BACKWARD(hb_buffer_get_direction(buffer))) keepNumbersForward(text, std::span(letters).subspan(first));
    }
    tieConjuncts(text, letters);
    return letters;
}

namespace {

using Category = hb_unicode_general_category_t;

/// Includes numbers and marks.
bool isLetter(Category kind) { return kind >= HB_UNICODE_GENERAL_CATEGORY_LOWERCASE_LETTER && kind <= HB_UNICODE_GENERAL_CATEGORY_OTHER_NUMBER; }

/// Whether a sign changes another one, such as an accent, a vowel sign or a joiner.
bool isMark(Category kind) {
    return kind == HB_UNICODE_GENERAL_CATEGORY_FORMAT || kind == HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK ||
           kind == HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK;
}

/// Whether nothing is visible of a sign without other signs beside it.
bool isInvisible(char32_t sign, Category kind) {
    static constexpr std::u32string_view BlankLetters = U"\u115F\u1160\u3164\uFFA0";
    return isMark(kind) || kind == HB_UNICODE_GENERAL_CATEGORY_CONTROL || kind >= HB_UNICODE_GENERAL_CATEGORY_LINE_SEPARATOR ||
           BlankLetters.find(sign) != BlankLetters.npos;
}

}

std::string Fonts::Readable(std::string_view name) {
    std::string readable;
    bool isLeftOut = false, isJoined = false, isSeen = false;
    for (const char32_t sign : CodePoints(name)) {
        const auto kind = hb_unicode_general_category(hb_unicode_funcs_get_default(), sign);
        if (kind == HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK) continue; // removes the frame of keycap emojis
        // If a sign is removed, its marks and the signs joined to it are removed, too.
        if (!isMark(kind) && !isJoined) isLeftOut = !isLetter(kind) && !weight(true).With(sign);
        isJoined = isLeftOut && sign == U'\u200D';
        if (isLeftOut) continue;
        readable += FromCodePoint(sign);
        isSeen = isSeen || !isInvisible(sign, kind);
    }
    return isSeen ? readable : "";
}

/// Renders the letter in `slot`. Returns null if that fails. `outline` is in pixels.
static FT_BitmapGlyph pictureOf(FT_GlyphSlot slot, float outline) {
    static FT_Stroker const stroker = [] {
        FT_Stroker made = nullptr;
        FT_Stroker_New(library(), &made);
        return made;
    }();
    FT_Glyph glyph = nullptr;
    if (FT_Get_Glyph(slot, &glyph)) return nullptr;
    if (outline > 0) {
        FT_Stroker_Set(stroker, static_cast<FT_Fixed>(outline * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
    }
    if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true)) {
        FT_Done_Glyph(glyph);
        return nullptr;
    }
    return reinterpret_cast<FT_BitmapGlyph>(glyph);
}

const Fonts::Drawn& Fonts::Draw(const Letter& letter, float size, float shift, float outline) {
    constexpr float LargestSize = 600; // in pixels; larger letters are rendered at this size, but no text of the game is so large
    const Key key{letter.Face, letter.Id, std::max(1, static_cast<int>(std::lround(std::min(size, LargestSize) * Steps))),
                  static_cast<int>(shift * Steps), static_cast<int>(std::lround(outline * Steps))};
    Store& all = store();
    if (const auto known = all.Letters.find(key); known != all.Letters.end()) return known->second;
    Drawn drawn;
    FT_Face face = letter.Face->Drawer;
    FT_Set_Char_Size(face, 0, static_cast<FT_F26Dot6>(static_cast<float>(key.Size) * letter.Face->Larger * 64 / Steps), 72, 72);
    if (FT_Load_Glyph(face, letter.Id, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP)) return all.Letters[key] = drawn;
    FT_Outline_Translate(&face->glyph->outline, static_cast<FT_Pos>(key.Shift * 64 / Steps), 0);
    const FT_BitmapGlyph picture = pictureOf(face->glyph, static_cast<float>(key.Outline) / Steps);
    if (!picture) return all.Letters[key] = drawn;
    if (const FT_Bitmap& bitmap = picture->bitmap; bitmap.width > 0 && bitmap.rows > 0) {
        // A transparent border of one pixel, so that scaled or rotated letters have soft edges.
        drawn.Width = static_cast<int>(bitmap.width) + 2;
        drawn.Height = static_cast<int>(bitmap.rows) + 2;
        drawn.Left = picture->left - 1;
        drawn.Top = picture->top + 1;
        const auto takePlace = [&] { return all.Page->Take(drawn.Width, drawn.Height, drawn.X, drawn.Y); };
        bool fits = takePlace();
        if (!fits) {
            all = {}; // safe, because visible texts keep references to their pages
            fits = takePlace();
        }
        if (fits) { // false: the letter is larger than a page
            copy(bitmap, *all.Page, drawn.X + 1, drawn.Y + 1);
            drawn.Page = all.Page;
        }
    }
    FT_Done_Glyph(&picture->root);
    return all.Letters[key] = drawn;
}

}
