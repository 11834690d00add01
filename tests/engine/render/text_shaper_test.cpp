/*
 * Checks how a text becomes positioned glyphs: widths, joined Hindi letters, mixed scripts,
 * wrapping, shrinking, alignment and inline icons. Most checks compare `ShapeText` with
 * `MeasureText` or with a second text, so they don't depend on the exact widths of the letters.
 * Two tests call `Fonts::Shape` directly, because they need the ids or the order of the glyphs in
 * a run. Counts of joined letters rely on `Character`, which the glyphs of one cluster share.
 */
#include "engine/render/text_shaper.h"
#include "engine/render/fonts.h"
#include <gtest/gtest.h>
#include <set>

using namespace Engine;

namespace {

TextStyle style(float size = 40) {
    TextStyle style;
    style.Size = size;
    return style;
}
// Glyphs of one cluster carry the same `Character`, and the set keeps it once, so its size is the
// number of clusters, however many glyphs a font draws for them.
std::set<std::size_t> clusters(const ShapedText& text) {
    std::set<std::size_t> found;
    for (const auto& glyph : text.Glyphs) found.insert(glyph.Character);
    return found;
}

TEST(TextShaper, ATextsWidthDependsOnItsLettersAndSize) {
    const auto width = [](const char* text) { return MeasureText(text, style(), {}).X; };
    EXPECT_GT(width("WWWW"), 2 * width("iiii"));
    // Width must grow in proportion to the size: a third of 40, taken three times, gives the width
    // at 40 again, apart from rounding.
    EXPECT_NEAR(width("Howzat"), 3 * MeasureText("Howzat", style(40.f / 3), {}).X, 0.5f);
    EXPECT_EQ(width(""), 0);
    const auto shaped = ShapeText("Howzat", style(), {});
    EXPECT_EQ(shaped.Size, MeasureText("Howzat", style(), {}));
    EXPECT_NEAR(shaped.Glyphs.back().Max.X, shaped.Size.X, 4);
}

TEST(TextShaper, AHindiConjunctWithItsVowelSignsIsOneCluster) {
    // The syllables ksha, kta, ki (its vowel sign is drawn before the consonant) and stri (three consonants).
    for (const char* one : {"क्ष", "क्त", "कि", "स्त्री"}) EXPECT_EQ(clusters(ShapeText(one, style(), {})).size(), 1u) << one;
    // If the font only put the two consonants side by side, the widths would be about equal. Less
    // than 80 % shows that they were joined into one narrower sign.
    EXPECT_LT(MeasureText("क्ष", style(), {}).X, 0.8f * MeasureText("कष", style(), {}).X);
    EXPECT_EQ(clusters(ShapeText("क्रिकेट", style(), {})).size(), 3u); // three clusters: kri, ke, t
}

TEST(TextShaper, ALineCanContainSeveralScripts) {
    auto title = style();
    title.Bold = true; // the bold font contains both Latin and Hindi letters
    // The space adds no glyph, so the two clusters are the Latin letter and the Hindi syllable.
    EXPECT_EQ(clusters(ShapeText("A कि", title, {})).size(), 2u) << "a Hindi consonant and its vowel sign were separated after a Latin letter";
    const auto shaped = ShapeText("Win जीतो ₹500!", style(), {});
    EXPECT_EQ(shaped.Lines, 1);
    // Letters that no font contains are shown as gaps of equal width. The letters below have other widths, so the fonts contain them.
    const float box = MeasureText("\U000F1234", style(), {}).X;
    for (const char* one : {"₹", "जी", "W"}) EXPECT_NE(MeasureText(one, style(), {}).X, box) << one;
}

TEST(TextShaper, AnEllipsisAfterHindiLettersIsVisible) {
    const auto letters = Fonts::Shape("जी…", false);
    // Glyph 0 of a font is the one it shows for characters that it doesn't contain.
    EXPECT_NE(letters.back().Id, 0u) << "the font chosen for the sign doesn't contain it";
}

TEST(TextShaper, DigitsInAnArabicNameKeepTheirOrder) {
    const auto digits = Fonts::Shape("محمد12", true);
    ASSERT_GE(digits.size(), 2u);
    // Glyphs come in the order in which they are drawn, from left to right. The digits end an
    // Arabic name, so they are drawn first, but among themselves they must still read 1, then 2.
    EXPECT_LT(digits[0].Cluster, digits[1].Cluster) << "the player's name ends with 21";
}

TEST(TextShaper, ReadableKeepsLettersAndRemovesEmojis) {
    // Each pair holds a written text and what must be left of it. In the last pair, even the
    // ordinary space goes, because nothing visible remains, whereas "Raj " keeps the space after
    // its letters.
    for (const auto& [written, readable] : std::initializer_list<std::pair<const char*, const char*>>{
             {"Raj 🏏", "Raj "},
             {"👨‍👩‍👧‍👦Asha👍🏽❤️", "Asha"}, // joined emojis, and some with a skin tone or a variant
             {"🇮🇳Raj🏴󠁧󠁢󠁥󠁮󠁧󠁿7", "Raj7"},
             {"🤷‍♂️Ravi👩‍⚕️", "Ravi"}, // the fonts contain the signs that are joined to these emojis
             {"7️⃣", "7\uFE0F"},
             {"श्री र्‍या ☬ ₹",
              "श्री र्‍या ☬ ₹"}, // a joiner that a letter needs, and signs that the fonts contain
             {"王小明 🀄", "王小明 "}, // letters stay, although no font contains them
             {"🔥👑", ""},
             {" \u200B\u3164\u2800", ""}})
        EXPECT_EQ(Fonts::Readable(written), readable) << written;
}

TEST(TextShaper, TextWrapsAtSpacesAndOnlyTooLongWordsAreSplit) {
    const float word = MeasureText("boundary", style(), {}).X;
    // One and a half words fit into the width, so each word gets its own line. A width of 0, as in
    // `{}`, sets no limit.
    const auto wrapped = ShapeText("boundary boundary boundary", style(), {word * 1.5f, 0});
    EXPECT_EQ(wrapped.Lines, 3);
    EXPECT_NEAR(wrapped.Size.X, word, 0.01f);
    // A line is 1.2 times as high as the letter size, so three lines of size 40 take 144 units.
    EXPECT_FLOAT_EQ(wrapped.Size.Y, 3 * 40 * 1.2f);
    EXPECT_EQ(ShapeText("boundary", style(), {word, 0}).Lines, 1) << "a text was wrapped, although the box has the text's measured width";
    // The empty line between the two line breaks counts, too.
    EXPECT_EQ(ShapeText("one\ntwo\n\nfour", style(), {}).Lines, 4);

    // Without spaces, the word has to be split, but only between clusters. One and a half clusters
    // fit into the width, which leaves one for each line.
    const auto cut = ShapeText("स्त्रीस्त्रीस्त्री", style(), {MeasureText("स्त्री", style(), {}).X * 1.5f, 0});
    EXPECT_EQ(cut.Lines, 3) << "a Hindi word of three conjuncts wasn't wrapped into three lines";
    auto single = style();
    single.Wrap = false;
    EXPECT_EQ(ShapeText("boundary boundary", single, {word, 0}).Lines, 1);
}

TEST(TextShaper, TextShrinksUntilItFits) {
    auto shrinking = style(60);
    shrinking.SmallestSize = 20;
    const Vector2 box{400, 80};
    const auto fitting = ShapeText("A long line that needs smaller letters", shrinking, box);
    EXPECT_LE(fitting.Size.X, box.X + 1);
    EXPECT_LE(fitting.Size.Y, box.Y + 1);
    // The lower bound is 48 units. Two lines exceed it at a size above 20, one line at a size
    // above 40.
    EXPECT_GT(fitting.Size.Y, box.Y * 0.6f) << "the text was shrunk more than necessary to fit into its box";
    // One line at the full size is 72 units high and fits into 80, so nothing may shrink.
    EXPECT_EQ(ShapeText("Six", shrinking, box).Size.Y, 60 * 1.2f);
}

TEST(TextShaper, TextIsAlignedAccordingToItsStyle) {
    auto at = style();
    const Vector2 box{600, 200};
    const auto middle = [&](TextStyle::Across across, TextStyle::Along along) {
        at.Horizontal = across;
        at.Vertical = along;
        const auto shaped = ShapeText("HHH", at, box);
        return (shaped.Glyphs.front().Min + shaped.Glyphs.back().Max) / 2;
    };
    const Vector2 centre = middle(TextStyle::Across::Centre, TextStyle::Along::Middle);
    EXPECT_NEAR(centre.X, 300, 1.5f);
    // Y is 0 at the top of the box and falls downwards, so the middle of a box that is 200 high
    // lies at -100.
    EXPECT_NEAR(centre.Y, -100, 1.5f);
    EXPECT_LT(middle(TextStyle::Across::Left, TextStyle::Along::Top).X, 100);
    EXPECT_GT(middle(TextStyle::Across::Left, TextStyle::Along::Top).Y, -40);
    EXPECT_GT(middle(TextStyle::Across::Right, TextStyle::Along::Bottom).X, 500);
    EXPECT_LT(middle(TextStyle::Across::Right, TextStyle::Along::Bottom).Y, -160);
}

TEST(TextShaper, IconsInATextArePlacedInTheLineLikeLetters) {
    // Four bytes for each of the 8 × 8 pixels.
    const auto icon = Sprite::From(std::make_shared<Texture>(8, 8, Bytes(8 * 8 * 4, 255)));
    SetTextIcon("test_coin", icon);
    const auto shaped = ShapeText("<sprite=\"test_coin\" index=0>250", style(), {});
    // One glyph for the icon and one for each of the three digits.
    ASSERT_EQ(shaped.Glyphs.size(), 4u);
    EXPECT_TRUE(shaped.Glyphs[0].IsIcon);
    EXPECT_EQ(shaped.Glyphs[0].Page, icon->Picture);
    EXPECT_GT(shaped.Glyphs[1].Min.X, shaped.Glyphs[0].Max.X - 1);
    // Text that doesn't name an icon is shown as it is written.
    for (const char* odd : {"<sprite=\"nobody\" index=0>", "<sprite=\"", "<sprite=\"test_coin", "a < b > c", "\xFF\xC3"})
        EXPECT_GT(ShapeText(odd, style(), {}).Glyphs.size(), 0u) << odd;
}

}
