/*
 * Writes a sample record and single values with the binary, text and JSON serialisers, reads them
 * back, and compares the results with expected values, bytes or messages. `Ground` supplies the
 * record, `written` collects the output of one writer, and the `expectTo...` templates run the
 * same check for a pair of writer and reader. The other tests pin down the exact output of a
 * format, or feed a reader with handmade data that is old, damaged or unusual. Changing an
 * expected byte or text here means that data stored earlier may no longer be readable.
 */
#include "framework/data/binary_serialiser.h"
#include "framework/data/data_model.h"
#include "framework/data/json_serialiser.h"
#include "framework/data/text_serialiser.h"
#include <gtest/gtest.h>
#include <limits>

using namespace OrvaneFramework;
using Engine::ToBytes;
using Engine::ToString;

namespace {

/// A record with values of many types. Version 1 had no `Visits`.
struct Ground : BaseDataModel {
    int Version() const override { return 2; }
    // The fields must be written in the order in which `Deserialise` reads them: the binary and
    // text formats store no names, and the JSON reader refuses a member with another name than the
    // one it expects.
    void Serialise(ISerialiser& writer) override {
        BaseDataModel::Serialise(writer);
        writer.WriteString(Name, "Name");
        writer.WriteInt(Visits, "Visits");
        writer.WriteLong(Runs, "Runs");
        writer.WriteFloat(Share, "Share");
        writer.WriteDouble(Mean, "Mean");
        writer.WriteBool(IsOpen, "IsOpen");
        writer.WriteChar(Mark, "Mark");
        writer.WriteByte(Tier, "Tier");
        writer.WriteDateTime(Built, "Built");
        writer.WriteUIntArray(Overs, "Overs");
        writer.WriteBoolArray(Wins, "Wins");
        writer.WriteStringArray(Stands, "Stands");
        std::vector<WriteCallback> ends;
        // The callbacks hold references to the elements of `Ends`, so `Ends` mustn't change before
        // the array has been written.
        for (const auto& end : Ends) ends.push_back([&end](ISerialiser& nested) { nested.WriteString(end, "End"); });
        writer.WriteSerializableArray(ends, "Ends");
    }
    void Deserialise(IDeserialiser& reader) override {
        // Has to come first, because it sets `DeserialisedVersion`, on which the reading of
        // `Visits` depends.
        BaseDataModel::Deserialise(reader);
        Name = reader.ReadString("Name").value_or("");
        // In data of version 1, `Runs` directly follows `Name`. Reading `Visits` there would
        // consume the bytes of `Runs`, or fail on its name in JSON. The field then keeps its
        // current value, which is 0 in a new record.
        if (DeserialisedVersion >= 2) Visits = reader.ReadInt("Visits");
        Runs = reader.Readlong("Runs");
        Share = reader.ReadFloat("Share");
        Mean = reader.ReadDouble("Mean");
        IsOpen = reader.ReadBool("IsOpen");
        Mark = reader.ReadChar("Mark");
        Tier = reader.ReadByte("Tier");
        Built = reader.ReadDateTime("Built");
        Overs = reader.ReadUIntArray("Overs");
        Wins = reader.ReadBoolArray("Wins");
        Stands = reader.ReadStringArray("Stands");
        // The callback below appends one text per nested record, so without this, reading into a
        // used record would add to its old list.
        Ends.clear();
        reader.ReadDeserialisableArray([this](IDeserialiser& nested) { Ends.push_back(nested.ReadString("End").value_or("")); }, "Ends");
    }
    // The values lie where formats tend to fail: the smallest 64-bit number, the largest byte and
    // unsigned number, a fraction that binary can't hold exactly, an empty text within a list, and
    // a name with quotes, a line break and letters outside ASCII.
    static Ground Example() {
        Ground ground;
        ground.Name = "Lakeside \"Oval\"\nमैदान";
        ground.Visits = -7;
        ground.Runs = std::numeric_limits<std::int64_t>::min();
        ground.Share = 0.1f;
        ground.Mean = 2;
        ground.IsOpen = true;
        ground.Mark = u'\u00E9';
        ground.Tier = 255;
        ground.Built = DateTime(2023, 3, 5, 7, 8, 9);
        ground.Overs = {5, 4294967295u};
        ground.Wins = {true, false};
        ground.Stands = {"", "North"};
        ground.Ends = {"Pavilion", "River"};
        return ground;
    }
    // Compares floating-point values exactly, since a format has to give back the same bits. The
    // version isn't compared, so `expectToKeepAllValues` checks it separately.
    bool operator==(const Ground& o) const {
        return Name == o.Name && Visits == o.Visits && Runs == o.Runs && Share == o.Share && Mean == o.Mean && IsOpen == o.IsOpen &&
               Mark == o.Mark && Tier == o.Tier && Built == o.Built && Overs == o.Overs && Wins == o.Wins && Stands == o.Stands && Ends == o.Ends;
    }
    std::string Name;
    int Visits = 0;
    std::int64_t Runs = 0;
    float Share = 0;
    double Mean = 0;
    bool IsOpen = false;
    char16_t Mark = u' ';
    std::uint8_t Tier = 0;
    DateTime Built;
    std::vector<std::uint32_t> Overs;
    std::vector<bool> Wins;
    std::vector<std::string> Stands, Ends;
};

// Runs `write` on a new writer and disposes of the writer before the bytes are returned.
// Exceptions pass through to the caller, which the tests with `EXPECT_THROW` rely on.
template <class Writer> Bytes written(auto&& write) {
    Bytes bytes;
    Writer writer(bytes);
    write(writer);
    writer.Dispose();
    return bytes;
}

template <class Writer> Bytes writtenExample() {
    return written<Writer>([](auto& writer) { Ground::Example().Serialise(writer); });
}

template <class Writer, class Reader> void expectToKeepAllValues() {
    const Bytes bytes = writtenExample<Writer>();
    Ground back;
    Reader reader(bytes);
    back.Deserialise(reader);
    reader.Dispose();
    EXPECT_TRUE(back == Ground::Example()) << ToString(bytes);
    EXPECT_EQ(back.DeserialisedVersion, 2);
}

/// `optional`: the end of the data that may be missing.
template <class Writer, class Reader> void expectToRefuseIncompleteData(std::string_view optional = "") {
    // Tries all beginnings of the data, from no bytes to all but the last one. A beginning shorter
    // than `needed` must lead to a `std::runtime_error`; from `needed` on, both acceptance and
    // refusal are fine. With an empty `optional`, no beginning may be accepted.
    const Bytes bytes = writtenExample<Writer>();
    const std::size_t needed = bytes.size() - optional.size();
    for (std::size_t length = 0; length < bytes.size(); ++length) {
        const Bytes cut(bytes.begin(), bytes.begin() + static_cast<std::ptrdiff_t>(length));
        try {
            Reader damaged(cut);
            Ground rest;
            // The reader isn't disposed of afterwards, so the refusal has to come from the
            // constructor or from reading, even if JSON lacks nothing but its last brace.
            rest.Deserialise(damaged);
            EXPECT_GE(length, needed) << "incomplete data was accepted";
        } catch (const std::runtime_error&) {
        }
    }
}

TEST(Serialisers, EachFormatKeepsAllValues) {
    expectToKeepAllValues<BinarySerialiser, BinaryDeserialiser>();
    expectToKeepAllValues<TextSerialiser, TextDeserialiser>();
    expectToKeepAllValues<JsonSerialiser, JsonDeserialiser>();
}

TEST(Serialisers, EachFormatRefusesIncompleteData) {
    expectToRefuseIncompleteData<BinarySerialiser, BinaryDeserialiser>();
    // The optional end has 16 bytes. Without it, the data stops right after the count 2 of `Ends`;
    // both texts are then read as missing and become "".
    expectToRefuseIncompleteData<TextSerialiser, TextDeserialiser>("\nPavilion\nRiver\n"); // strings at the end may be missing
    expectToRefuseIncompleteData<JsonSerialiser, JsonDeserialiser>();
}

TEST(Serialisers, JsonOfAnOlderVersionWithQuotedNumbersAndAnInvalidDateCanBeRead) {
    // `Visits` is absent, as it was in version 1. `Share` is a whole number for a float, `Mean`
    // uses an exponent, and `Name` is null, which `Ground` turns into "".
    const auto bytes = ToBytes(R"({"DataVersion":1,"Name":null,"Runs":"12","Share":1,"Mean":1e2,"IsOpen":true,"Mark":"x","Tier":3,"Built":"soon",)"
                               R"("Overs":[],"Wins":[],"Stands":[],"Ends":[]})");
    JsonDeserialiser reader(bytes);
    Ground ground;
    ground.Deserialise(reader);
    reader.Dispose();
    EXPECT_EQ(ground.DeserialisedVersion, 1);
    EXPECT_EQ(ground.Runs, 12) << "a number written in quotes wasn't read from JSON";
    EXPECT_EQ(ground.Mean, 100);
    EXPECT_EQ(ground.Built, DateTime::Min()) << "an invalid date wasn't replaced by the default";
}

TEST(Serialisers, TheBinarySerialiserWritesTheExpectedBytes) {
    const auto bytes = [](auto write) { return written<BinarySerialiser>(write); };
    using B = Bytes;
    // Numbers are stored with the lowest byte first and a fixed size: four bytes for an int, eight
    // for a long.
    EXPECT_EQ(bytes([](auto& w) { w.WriteInt(1, ""); }), (B{1, 0, 0, 0}));
    EXPECT_EQ(bytes([](auto& w) { w.WriteLong(-2, ""); }), (B{0xFE, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF}));
    EXPECT_EQ(bytes([](auto& w) { w.WriteFloat(1, ""); }), (B{0, 0, 0x80, 0x3F}));
    // A text starts with its length in bytes, which takes a single byte up to 127.
    EXPECT_EQ(bytes([](auto& w) { w.WriteString("Hi", ""); }), (B{2, 'H', 'i'}));
    EXPECT_EQ(bytes([](auto& w) { w.WriteString("", ""); }), (B{0}));
    // A character is stored as UTF-8 without a length, so it takes two bytes here.
    EXPECT_EQ(bytes([](auto& w) { w.WriteChar(u'\u00E9', ""); }), (B{0xC3, 0xA9}));
    // A list starts with its count as a four-byte int, unlike the shorter length of a text.
    EXPECT_EQ(bytes([](auto& w) { w.WriteIntArray({5, 6}, ""); }), (B{2, 0, 0, 0, 5, 0, 0, 0, 6, 0, 0, 0}));
    // Lengths are split into groups of seven bits, the lowest first, and the top bit says that
    // more follow. 300 is 2 * 128 + 44, so the first byte is 44 + 128 = 0xAC and the second is 2.
    const auto longText = bytes([](auto& w) { w.WriteString(std::string(300, 'x'), ""); });
    EXPECT_EQ(B(longText.begin(), longText.begin() + 2), (B{0xAC, 0x02}));
    // A date is stored as a text of 19 characters, hence 0x13. The literal is split because the
    // digits of the date would otherwise count as part of the hexadecimal escape.
    EXPECT_EQ(ToString(bytes([](auto& w) { w.WriteDateTime(DateTime(2024, 1, 15, 13, 5, 9), ""); })), "\x13" "01/15/2024 13:05:09");
    // `{}` is a missing text, not an empty one. JSON writes null for it, but the binary format
    // refuses it.
    EXPECT_THROW(bytes([](auto& w) { w.WriteString({}, ""); }), std::invalid_argument);
}

// The counts are 2147483647, -1 as a signed number, and 3 with only two bytes left, although even
// an empty text takes one byte.
TEST(Serialisers, AWrongCountInBinaryDataThrowsBeforeMemoryIsAllocated) {
    // Lists of texts, because many systems would grant the 8 GB for a list of numbers, but not the 64 GB for a list of texts.
    for (const Bytes& bytes : {Bytes{0xFF, 0xFF, 0xFF, 0x7F}, Bytes{0xFF, 0xFF, 0xFF, 0xFF}, Bytes{3, 0, 0, 0, 1, 0}})
        EXPECT_THROW(BinaryDeserialiser(bytes).ReadStringArray(""), FormatError);
    // The first length goes on after its fifth byte, although five groups of seven bits are enough
    // for 32 bits. The second has all 32 bits set, which is -1 as a signed number. The third
    // promises five bytes, but one follows.
    for (const Bytes& bytes : {Bytes{0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 1}, Bytes{0xFF, 0xFF, 0xFF, 0xFF, 0x0F}, Bytes{5, 'a'}})
        EXPECT_THROW(BinaryDeserialiser(bytes).ReadString(""), FormatError);
}

TEST(Serialisers, AnInvalidByteOfATextIsReadAsAReplacementCharacter) {
    // 0xFF occurs nowhere in valid UTF-8. It becomes U+FFFD, which is EF BF BD in UTF-8, and the
    // rest of the text is kept.
    const Bytes bytes{2, 'a', 0xFF};
    EXPECT_EQ(BinaryDeserialiser(bytes).ReadString(""), "a\xEF\xBF\xBD");
}

TEST(Serialisers, TheTextSerialiserWritesAValuePerLine) {
    const auto bytes = written<TextSerialiser>([](auto& w) {
        w.WriteInt(3, "");
        w.WriteBool(true, "");
        w.WriteString("abc", "");
        // Writes the count on a line of its own before the elements, so this list takes three
        // lines.
        w.WriteIntArray({1, 2}, "");
        // The values lie on both sides of the change to exponents: 0.00001 is still written out,
        // while 0.000001 becomes 1E-06 with an exponent of two digits.
        for (const double value : {1e20, 0.00001, 0.000001, 0.1, 123456789012345.0}) w.WriteDouble(value, "");
        // A float is rounded to seven significant digits, which leaves no decimals here.
        w.WriteFloat(1234567.8f, "");
    });
    EXPECT_EQ(ToString(bytes), "3\nTrue\nabc\n2\n1\n2\n1E+20\n0.00001\n1E-06\n0.1\n123456789012345\n1234568\n");
}

TEST(Serialisers, TheTextDeserialiserAcceptsAByteOrderMarkBlanksAndAllLineBreaks) {
    // The three lines end with a different break each, and the last break doesn't start another
    // line.
    const auto bytes = ToBytes("\xEF\xBB\xBF 12 \r\ntRUE\rx\n");
    TextDeserialiser reader(bytes);
    EXPECT_EQ(reader.ReadInt(""), 12);
    EXPECT_TRUE(reader.ReadBool(""));
    EXPECT_EQ(reader.ReadChar(""), u'x');
    // With no line left, a text is reported as missing, while a number throws. That is why texts
    // at the end of the data can be cut off unnoticed.
    EXPECT_EQ(reader.ReadString(""), std::nullopt);
    EXPECT_THROW(reader.ReadInt(""), EndOfDataError);
}

TEST(Serialisers, TheJsonSerialiserWritesTheExpectedText) {
    const auto text = ToString(written<JsonSerialiser>([](auto& w) {
        w.WriteInt(3, "DataVersion");
        w.WriteStringArray({}, "");
        // A whole float gets ".0", so that it still looks like a floating-point number in JSON.
        w.WriteFloat(2, "a");
        w.WriteFloat(0.1f, "b");
        w.WriteDouble(std::numeric_limits<double>::quiet_NaN(), "c");
        w.WriteString({}, "d");
        // The bytes E2 80 A8 are U+2028, a line separator, which is escaped like the control
        // character before it, whereas the é stays as it is.
        w.WriteString("\"\\\t\x01\xE2\x80\xA8é", "e");
        w.WriteSerializable({}, "f");
        // Bytes are written as Base64, not as a list of numbers.
        w.WriteByteArray({0, 255}, "g");
    }));
    EXPECT_EQ(text, "{\"DataVersion\":3,\"\":[],\"a\":2.0,\"b\":0.1,\"c\":\"NaN\",\"d\":null,"
                    "\"e\":\"\\\"\\\\\\t\\u0001\\u2028é\",\"f\":{},\"g\":\"AP8=\"}");
    EXPECT_EQ(ToString(written<JsonSerialiser>([](auto&) {})), "{}");
    // As the first member, an int without a name is refused, although the list above may have an
    // empty name after `DataVersion`.
    EXPECT_THROW(written<JsonSerialiser>([](auto& w) { w.WriteInt(3, ""); }), std::logic_error);
}

TEST(Serialisers, HalfASurrogatePairIsReadAsAReplacementCharacter) {
    // 0xD83D is the first half of a surrogate pair and has no valid UTF-8 form by itself. Writing
    // it mustn't throw.
    const auto write = [](auto& w) { w.WriteChar(char16_t{0xD83D}, "c"); };
    const auto lines = written<TextSerialiser>(write), json = written<JsonSerialiser>(write);
    EXPECT_EQ(TextDeserialiser(lines).ReadChar("c"), u'\uFFFD');
    EXPECT_EQ(JsonDeserialiser(json).ReadChar("c"), u'\uFFFD');
}

/// Reads JSON. Returns the message of the exception, or "" if there is none.
std::string failure(const char* text, auto read) {
    const auto bytes = ToBytes(text);
    try {
        JsonDeserialiser reader(bytes);
        read(reader);
        // Belongs inside the `try`, because members that nobody has read are only reported here.
        reader.Dispose();
    } catch (const std::exception& error) {
        return error.what();
    }
    return "";
}

TEST(Serialisers, TheJsonDeserialiserRefusesUnexpectedMembersAndTypes) {
    const auto version = [](JsonDeserialiser& reader) { reader.ReadInt("DataVersion"); };
    EXPECT_EQ(failure("{}", [](auto&) {}), "");
    EXPECT_EQ(failure(R"({"Other":1})", version),
              "Data does not match. Actual Token:PropertyName, Actual Value:Other. Expected Token:PropertyName, Expected Value:DataVersion");
    EXPECT_EQ(failure(R"({"DataVersion":1,"More":2})", version),
              "Did not find expected JsonToken when disposing deserialiser. TokenType: PropertyName Value: More");
    EXPECT_NE(failure(R"({"DataVersion":1.5})", version), "");
    EXPECT_NE(failure(R"({"DataVersion":null})", version), "");
    // 4294967296 is 2 to the power of 32; cut to 32 bits it would pass as 0.
    EXPECT_NE(failure(R"({"DataVersion":4294967296})", version), "");
    EXPECT_NE(failure(R"([1])", version), "");
}

TEST(Serialisers, NamedRecordsAreReadFromJsonInAnyOrder) {
    std::string order;
    const auto named = [&](JsonDeserialiser& reader) {
        Engine::OrderedMap<std::string, ReadCallback> callbacks;
        callbacks.Add("a", [&](IDeserialiser&) { order += "a"; });
        callbacks.Add("b", [&](IDeserialiser& nested) { order += "b" + std::to_string(nested.ReadInt("x")); });
        reader.ReadDeserialisables(callbacks);
    };
    // The data names "b" before "a", while the callbacks were added the other way round. The order
    // of the data decides, and "b" also reads its own member.
    EXPECT_EQ(failure(R"({"b":{"x":1},"a":{}})", named), "");
    EXPECT_EQ(order, "b1a");
    EXPECT_NE(failure(R"({"c":{}})", named), "") << "an unknown name was accepted";
}

}
