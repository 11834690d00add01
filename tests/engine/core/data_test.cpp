/*
 * Checks the value types and helpers of the core with literal inputs and known results: JSON,
 * numbers and text, UTF-8, dates, curves, rotations, hashes, Base64 and translated texts. Damaged
 * input is part of the checks, because a parser must refuse it in the way its callers expect: JSON
 * and Base64 throw, numbers and dates return an empty result. The languages test changes static
 * state, so it selects English again before it ends.
 */
#include "engine/core/console.h"
#include "engine/core/crypto.h"
#include "engine/core/curve.h"
#include "engine/core/date_time.h"
#include "engine/core/json.h"
#include "engine/core/language.h"
#include "engine/core/maths.h"
#include "engine/core/text.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

TEST(Json, ParsingAndWritingKeepsMemberOrderDuplicateKeysAndAllDigits) {
    // The text is written back unchanged only if numbers keep their original characters: 1.50 and
    // 1e3 would look different after a conversion to `double` and back, and the 30 digits of `big`
    // would be rounded.
    const std::string text = R"({"b":1.50,"a":[1e3,-5,true,null,"x\ny"],"b":{"deep":{}},"big":123456789012345678901234567890})";
    EXPECT_EQ(Json::Parse(text).Write(), text);
    // Of two members with the same key, `At` returns the first: 1.50, not the object that follows
    // later.
    EXPECT_EQ(Json::Parse(text).At("b").ToDouble(), 1.5);
    // 30 digits don't fit into a 64-bit integer, so the conversion throws instead of returning a
    // wrapped number. Parsing alone doesn't fail.
    EXPECT_THROW(Json::Parse(text).At("big").ToInt(), JsonError);
    EXPECT_THROW(Json::Parse(text).At("c"), JsonError);
    for (const std::string bad : {"", "{", "[1,]", "{\"a\":1} x", "\"\xFF\"", "{'a':1}"}) EXPECT_THROW(Json::Parse(bad), JsonError) << bad;
    // Two million open brackets would overflow the stack of a parser that calls itself for each
    // level without a limit. The result must be an ordinary `JsonError`.
    EXPECT_THROW(Json::Parse(std::string(2'000'000, '[')), JsonError);
    try {
        Json::Parse("{\"a\": 1,\n  \"b\": ?}");
        FAIL();
    } catch (const JsonError& error) {
        // Lines and columns count from 1: after the line break come two spaces, `"b"` in columns 3
        // to 5, the colon, a space, and the question mark in column 8.
        EXPECT_NE(std::string(error.what()).find("line 2, column 8"), std::string::npos) << error.what();
    }
}

TEST(Json, AnyTextSurvivesQuotingAndParsing) {
    // The length of 13 is necessary because the text contains a zero byte, at which a string made
    // from a plain pointer would end.
    const std::string text("\"\\/\t\r\n\b\f\x01\x7F\0 a", 13);
    for (const std::string& one : {text, std::string("\u0085\u2028\u2029 नमस्ते \U0001F3CF")}) EXPECT_EQ(Json::Parse(QuoteJson(one)).Text, one);
    // U+2028 is written as an escape, while the invalid byte 0xFF becomes the replacement
    // character U+FFFD, so the output is valid UTF-8 even if the input isn't.
    EXPECT_EQ(QuoteJson("a\u2028\xFF"), "\"a\\u2028\uFFFD\"");
    // A surrogate pair is joined into one character: 0x10000 + (0x3C << 10) + 0x3CF = 0x1F3CF.
    EXPECT_EQ(Json::Parse(R"("\ud83c\udfcf")").Text, "\U0001F3CF");
    // Half a surrogate pair, an unknown escape and an unescaped line break inside a string are all
    // errors.
    for (const char* bad : {R"("\ud83c")", R"("\x")", "\"a\nb\""}) EXPECT_THROW(Json::Parse(bad), JsonError) << bad;
}

TEST(Text, NumbersAreFormattedExactlyAndParsedStrictly) {
    // A `float` must be formatted as such: 0.1f converted to `double` would show further digits
    // after 0.1. An exponent appears for 1e20, but not for 0.00001.
    const std::pair<float, const char*> floats[] = {{0.1f, "0.1"},        {2, "2"}, {1e20f, "1E+20"}, {0, "0"}, {-1234567, "-1234567"},
                                                    {0.00001f, "0.00001"}};
    for (const auto& [value, text] : floats) EXPECT_EQ(ToText(value), text);
    // 1.25 has an exact binary form, so this is a true tie, and `ToText` rounds it away from zero.
    // `RoundHalfToEven` below turns the tie 0.125 into 0.12 instead.
    EXPECT_EQ(ToText(1.25, 1), "1.3");
    EXPECT_EQ(RoundHalfToEven(2.5), 2);
    EXPECT_EQ(RoundHalfToEven(0.125, 2), 0.12);
    EXPECT_EQ(RoundHalfAway(-2.5), -3);
    // The last text has 20 digits and is larger than any 64-bit integer. It must be refused, not
    // cut to the largest value.
    for (const char* bad : {"", "1x", "1.5", "99999999999999999999"}) EXPECT_FALSE(ParseInt(bad)) << bad;
    EXPECT_EQ(ParseInt(" +12 "), 12);
    // Spaces around a number and one plus sign are accepted above, but not a second sign or a
    // space after the sign. 1e999 is well formed, but exceeds the range of `double`.
    for (const char* bad : {"inf", "nan", "0x1", "1,5", "--1", "++5", "+-5", "+ 5", "1e999"}) EXPECT_FALSE(ParseDouble(bad)) << bad;
    EXPECT_EQ(ParseDouble("-1.5e3"), -1500);
    EXPECT_EQ(WithCommas(-1234567), "-1,234,567");
}

TEST(Text, ATextIsNeverCutInsideACharacter) {
    EXPECT_EQ(FirstCharacters("नमस्ते", 2), "नम");
    // Characters are counted in UTF-16 units, so the emoji counts as two. `a` and the emoji would
    // need 1 + 2 = 3 units; with a limit of 2, the emoji is left out completely.
    EXPECT_EQ(FirstCharacters("a\U0001F3CFb", 2), "a") << "an emoji was split, or counted as one character instead of two";
    EXPECT_EQ(CharacterCount("a\U0001F3CFb"), 4u);
}

TEST(Text, InvalidBytesAreReplacedAndValidTextIsKept) {
    for (const char* valid : {"", "a", "\uFFFDa", "नमस्ते \U0001F3CF"}) EXPECT_EQ(ValidUtf8(valid), valid);
    // Each invalid byte gets its own replacement character: 0xC0 can't occur in UTF-8, and 0xAF
    // can't begin a character. The incomplete three-byte character below therefore gives two
    // replacements, not one.
    EXPECT_EQ(ValidUtf8("a\xC0\xAFz\xFF"), "a\uFFFD\uFFFDz\uFFFD");
    EXPECT_EQ(ValidUtf8("\xE2\x80"), "\uFFFD\uFFFD");
}

// Placeholders count from 0, so {1} is "3" and {0} is "5". {2} has no value and {x} is no number;
// both stay as they are.
TEST(Text, PlaceholdersAreReplacedByTheirValues) { EXPECT_EQ(Fill("{1} of {0} {2} {x}", {"5", "3"}), "3 of 5 {2} {x}"); }

TEST(DateTimes, DatesSurviveFormattingAndInvalidDatesAreRefused) {
    const DateTime moment(2024, 2, 29, 23, 59, 58);
    EXPECT_EQ(moment.ToText("yyyy-MM-dd HH:mm:ss"), "2024-02-29 23:59:58");
    // The pattern contains no time, so the result is midnight and must be compared with `Date()`,
    // not with the moment itself.
    EXPECT_EQ(DateTime::Parse("29/02/2024", "dd/MM/yyyy"), moment.Date());
    // In this order: a day that February doesn't have, 29 February outside a leap year, a day of
    // one digit, a 13th month, a character after the date, and a year of two digits.
    for (const char* bad : {"31/02/2024", "29/02/2023", "1/12/2023", "01/13/2023", "01/12/2023x", "01/12/23"})
        EXPECT_FALSE(DateTime::Parse(bad, "dd/MM/yyyy")) << bad;
    EXPECT_EQ(DateTime::Max().ToText("yyyy-MM-dd HH:mm:ss.fff"), "9999-12-31 23:59:59.999");
    // Sums beyond the range stop at its ends instead of overflowing or throwing.
    EXPECT_EQ(DateTime::Max() + TimeSpan::FromDays(1), DateTime::Max());
    EXPECT_EQ(DateTime::Min() - TimeSpan::FromDays(1), DateTime::Min());
    // This day is a Tuesday, so Monday is 1.
    EXPECT_EQ(DateTime(2026, 12, 22).DayOfWeek(), 2);
}

TEST(Curves, ACurveFollowsItsKeysAndWrapModes) {
    Curve curve = Curve::Linear({{0, 0}, {1, 2}, {2, 2}});
    EXPECT_FLOAT_EQ(curve.At(0.25f), 0.5f);
    EXPECT_FLOAT_EQ(curve.At(9), 2);
    curve.After = WrapMode::Loop;
    curve.Before = WrapMode::PingPong;
    // The keys span 2 s. `Loop` maps 2.5 to 0.5, and `PingPong` below mirrors -0.5 to 0.5; halfway
    // between the values 0 and 2, both give 1.
    EXPECT_FLOAT_EQ(curve.At(2.5f), 1);
    EXPECT_FLOAT_EQ(curve.At(-0.5f), 1);
    // The expected values were calculated by hand.
    EXPECT_FLOAT_EQ((Curve{{{0, 0}, {2, 4}}}).At(1), 2);
    // The numbers of a key are time, value, slope before it and slope after it. At the middle, a
    // cubic Hermite curve gives 0.125 * 1 - 0.125 * -1 = 0.25.
    EXPECT_FLOAT_EQ((Curve{{{0, 0, 0, 1}, {1, 0, -1, 0}}}).At(0.5f), 0.25f);
    // Weights of 1/3 give the same curve as no weights.
    const Curve weighted{{{0, 0, 0, 1, 0, 1 / 3.0f, WeightedMode::Both}, {1, 0, -1, 0, 1 / 3.0f, 0, WeightedMode::Both}}};
    EXPECT_NEAR(weighted.At(0.3f), (Curve{{{0, 0, 0, 1}, {1, 0, -1, 0}}}).At(0.3f), 1e-5f);
    // Invalid times, such as from damaged data, must not cause a crash.
    const float none = std::nanf("");
    // Comparisons with NaN are false, so a search for the surrounding keys can't rely on them to
    // find a place. Here the result must be 2, the value at the end of the curve.
    EXPECT_EQ(curve.At(none), 2);
    (Curve{{{none, 1}, {none, 2}, {0, 3}, {-5, 4}}}).At(1);
}

TEST(Space, RotationsAreLeftHanded) {
    const auto near = [](Vector3 a, Vector3 b) { return (a - b).Length() < 1e-4f; };
    // A turn by 90 degrees about Y moves forward (+Z) to the right (+X), and one about X, below,
    // moves it down.
    EXPECT_TRUE(near(Quaternion::FromAngles({0, 90, 0}) * Vector3{0, 0, 1}, {1, 0, 0}));
    EXPECT_TRUE(near(Quaternion::FromAngles({90, 0, 0}) * Vector3{0, 0, 1}, {0, -1, 0}));
    // The direction has the length √2, but the rotation must not scale: a vector of length 2 keeps
    // its length.
    EXPECT_TRUE(near(Quaternion::Looking({1, 0, 1}) * Vector3{0, 0, 2}, {std::sqrt(2.0f), 0, std::sqrt(2.0f)}));
    // The angles come back in the range from 0 to 360, so 350 must not return as -10.
    for (const Vector3 angles : {Vector3{10, 20, 30}, Vector3{350, 190, 5}, Vector3{0, 270, 0}})
        EXPECT_TRUE(near(Quaternion::FromAngles(angles).ToAngles(), angles)) << angles.Y;
    const auto place = Matrix4::Placed({1, 2, 3}, Quaternion::FromAngles({0, 90, 0}), {2, 1, 1});
    // The point is scaled to (2, 0, 0), then turned to (0, 0, -2), then moved by (1, 2, 3).
    // Another order of these steps would give another point.
    EXPECT_TRUE(near(place.Point({1, 0, 0}), {1, 2, 1}));
    EXPECT_TRUE(near((place.Inverse() * place).Point({4, 5, 6}), {4, 5, 6}));
}

TEST(Secrets, HashesAndBase64MatchKnownValues) {
    EXPECT_EQ(Crypto::Sha1(ToBytes("abc")), "a9993e364706816aba3e25717850c26c9cd0d89d");
    EXPECT_EQ(Crypto::Sha256({}), "e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855");
    EXPECT_EQ(Crypto::ToBase64(ToBytes("hell")), "aGVsbA==");
    // The lengths leave remainders of 0, 1 and 2 when divided by 3, which covers Base64 without
    // padding, with two and with one padding character.
    for (const std::string text : {"", "h", "he", "hel", "hello"}) EXPECT_EQ(ToString(Crypto::FromBase64(Crypto::ToBase64(ToBytes(text)))), text);
    // The faults are a length that isn't a multiple of 4, padding before the end, a character
    // outside the alphabet, and padding without data.
    for (const char* bad : {"abc", "ab=c", "a!==", "===="}) EXPECT_THROW(Crypto::FromBase64(bad), std::invalid_argument) << bad;
    EXPECT_EQ(Crypto::NewUuid().size(), 36u);
    EXPECT_NE(Crypto::NewUuid(), Crypto::NewUuid());
}

TEST(Languages, TextsFollowTheSelectedLanguageAndFallBackToEnglish) {
    // Declared before `ear`, so that it is destroyed later and the handler can't append to a text
    // that is gone.
    std::string faults;
    struct Ear : Listener {
        using Listener::On;
    } ear;
    ear.On(Console::Written, [&](const LogLine& line) { faults += line.Text; });
    // The fourth line has no equals sign and the fifth repeats a key. Both are reported with file
    // name and line, but the other lines are still loaded.
    Language::Load(Language::English, "# comment\nplay = Play {0}\nonly_english = Yes\nbroken\nplay = Play {0}", "en.txt");
    Language::Load(Language::Hindi, "play = {0} खेलें", "hi.txt");
    EXPECT_NE(faults.find("en.txt:4"), std::string::npos);
    EXPECT_NE(faults.find("en.txt:5"), std::string::npos);
    EXPECT_EQ(Language::Get("play", {"now"}), "Play now");
    Language::Select(Language::Hindi);
    // Each language decides where the value stands: after the verb in English, before it in Hindi.
    EXPECT_EQ(Language::Get("play", {"अभी"}), "अभी खेलें");
    EXPECT_EQ(Language::Get("only_english"), "Yes");
    // An unknown key is returned itself, and the value passed with it is ignored.
    EXPECT_EQ(Language::Get("no_such_key", {"x"}), "no_such_key");
    Language::Select(Language::English);
}

}
