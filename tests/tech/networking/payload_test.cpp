/*
 * Checks the byte format of payloads and packets by comparing written values with literal bytes,
 * and checks that damaged input ends in an exception. Numbers are little-endian, and strings and
 * arrays begin with their count. The format is shared by writer and reader, so a change that
 * breaks these literals also breaks the exchange with programs that use the old format.
 */
#include "tech/networking/packet.h"
#include <gtest/gtest.h>

using namespace Tech::Networking;

namespace {

Bytes put(auto value) {
    PayloadWriter writer;
    // Prefers PutArray where the writer accepts the value, so one helper serves single values and
    // arrays.
    if constexpr (requires { writer.PutArray(value); })
        writer.PutArray(value);
    else
        writer.Put(value);
    return writer.GetPayload();
}

TEST(Payload, EachTypeIsWrittenInItsFormat) {
    EXPECT_EQ(put(std::string()), (Bytes{0, 0, 0, 0}));
    // The length counts UTF-8 bytes, not characters: this one letter has length 2.
    EXPECT_EQ(put(std::string("é")), (Bytes{2, 0, 0, 0, 0xC3, 0xA9}));
    EXPECT_EQ(put(std::vector<std::int32_t>()), (Bytes{0, 0}));
    // Arrays of numbers such as this have a count of two bytes, whereas arrays of bytes and of
    // strings use four.
    EXPECT_EQ(put(std::vector<std::int16_t>{-2}), (Bytes{1, 0, 0xFE, 0xFF}));
    EXPECT_EQ(put(Bytes{7}), (Bytes{1, 0, 0, 0, 7}));
    EXPECT_EQ(put(std::vector<std::string>{"a"}), (Bytes{1, 0, 0, 0, 1, 0, 0, 0, 'a'}));
    EXPECT_EQ(DisconnectionData{DisconnectionReason::ClientForcedTimeout}.ToBytes(), (Bytes{3, 0}));
    // Any byte other than zero, here 2, should read as true.
    EXPECT_TRUE(PayloadReader({2}).GetBool());
}

TEST(Payload, ACurveSurvivesWritingAndReading) {
    Engine::Curve curve{
        {{0, 1, 0.5f, -0.5f, 0.3f, 0.3f, Engine::WeightedMode::Both}, {1, 2}}, Engine::WrapMode::Once, Engine::WrapMode::ClampForever};
    const auto bytes = put(curve);
    EXPECT_EQ(PayloadReader(bytes).GetAnimationCurve(), curve);
    // Tries every shorter length, so data cut off at any point inside the curve must throw.
    for (std::size_t length = 0; length < bytes.size(); ++length)
        EXPECT_ANY_THROW(PayloadReader(Bytes(bytes.begin(), bytes.begin() + static_cast<std::ptrdiff_t>(length))).GetAnimationCurve());
}

TEST(Payload, AnElementCountBeyondTheEndOfTheDataThrowsBeforeMemoryIsAllocated) {
    // As a four-byte count this is 2147483647, with two bytes left. The count has to be compared
    // with the remaining bytes before memory is reserved for it.
    const Bytes huge{0xFF, 0xFF, 0xFF, 0x7F, 1, 2};
    EXPECT_THROW(PayloadReader(huge).GetString(), std::out_of_range);
    EXPECT_THROW(PayloadReader(huge).GetByteArray(), std::out_of_range);
    EXPECT_THROW(PayloadReader(huge).GetStringArray(), std::out_of_range);
    EXPECT_THROW(PayloadReader(huge).GetDoubleArray(), std::out_of_range);
    EXPECT_THROW(PayloadReader({0xFF, 0xFF, 0xFF, 0xFF}).GetByteArray(), std::out_of_range);
}

TEST(Payload, APacketBeginsWithItsIdAndVersion) {
    Packet packet(258, static_cast<std::uint16_t>(7));
    // 258 is 1 * 256 + 2, hence the bytes 2, 1, 0, 0; the version takes two more. The header has
    // six bytes, so the five bytes at the end of this test are too few.
    EXPECT_EQ(packet.GetBytes(), (Bytes{2, 1, 0, 0, 7, 0}));
    packet.Payload = {9};
    const Packet back(packet.GetBytes());
    EXPECT_EQ(back.ToString(), "[Packet: id = 258, version: 7, payload size = 1]");
    EXPECT_EQ(back.Payload, Bytes{9});
    EXPECT_THROW(Packet(Bytes{1, 2, 3, 4, 5}), std::out_of_range);
}

TEST(Payload, APacketExceptionContainsTheBytes) {
    // One byte more than a full row of 16, so the dump must start a second row. Its offset value
    // 16 is printed as 10 in hexadecimal.
    Bytes bytes(17);
    for (std::size_t i = 0; i < bytes.size(); ++i) bytes[i] = static_cast<std::uint8_t>(i);
    EXPECT_STREQ(PacketException(bytes, "", "Bad").what(),
                 "Bad\nRawBytes:\n00 01 02 03 04 05 06 07  08 09 0A 0B 0C 0D 0E 0F \n10 \nSender:\n");
}

}
