/*
 * Checks the binary form of packets, how damaged packets are handled, and their text in logs. A
 * record becomes a packet through ToPacket, then bytes, then a packet again, and comes back
 * through Read. Damaged packets are made by editing the payload of a sound one. Reading and fault
 * finding are separate: Read throws if lengths don't fit, while Packet::FindFault judges the
 * values and returns a text that is empty for a sound packet.
 */
#include "logic/networking/lobby_packets.h"
#include "logic/networking/match_packets.h"
#include "tests/logic/game/match_fixture.h"

using namespace Logic;

namespace {

using PacketsTest = PlayerTest;

// Writes the high half of each byte first and a space after each byte, even the last, so expected
// texts must end with a space: 14 becomes "0E ".
std::string hex(const Engine::Bytes& bytes) {
    std::string text;
    for (const auto byte : bytes) text += {"0123456789ABCDEF"[byte >> 4], "0123456789ABCDEF"[byte & 15], ' '};
    return text;
}

/// Returns the packet's bytes as hex digits, and checks that `record` is read back unchanged.
template <class T> std::string travel(const T& record) {
    // Compares bytes instead of records, so T needs no equality operator. A field that is never
    // written would go unnoticed here.
    const auto bytes = ToPacket(record)->GetBytes();
    EXPECT_EQ(hex(ToPacket(Read<T>(Packet(bytes)))->GetBytes()), hex(bytes));
    return hex(bytes);
}

}

TEST_F(PacketsTest, EachPacketHasAFixedBinaryFormat) {
    // The header is a four-byte id and a two-byte version, both with the lowest byte first. The
    // payload follows: 14 is 0E 00 00 00.
    EXPECT_EQ(travel(ConnectToServer{14}), "00 00 00 00 01 00 0E 00 00 00 ");
    EXPECT_EQ(travel(ConnectToServerResponse{true, "", ServerError::IncompatibleVersion}), "01 00 00 00 01 00 01 00 00 00 00 02 00 00 00 ");
    // A string is its length in four bytes and then its characters, without a terminator. The
    // nested score is preceded by its own size: 5 bytes, four for the score and one for the lost
    // wicket.
    EXPECT_EQ(travel(PlayerRoundScore{"s1", 2, {4, false}}),
              "0B 00 00 00 01 00 02 00 00 00 73 31 02 00 00 00 05 00 00 00 04 00 00 00 00 ");
    // Negative integers are stored in two's complement, so -30 is E2 FF FF FF. The float -0.5 is
    // stored as its IEEE 754 bits, BF000000, again with the lowest byte first.
    EXPECT_EQ(travel(PlayerBallStrike{"s1", -0.5f, -30, 7, 24, 3, -4, "l"}),
              "0D 00 00 00 01 00 02 00 00 00 73 31 00 00 00 BF E2 FF FF FF 07 00 00 00 18 00 00 00 03 00 00 00 FC FF FF FF 01 00 00 00 6C ");
    EXPECT_EQ(travel(PlayerStateChange{"s1", PlayerState::Disconnected}), "0E 00 00 00 01 00 02 00 00 00 73 31 01 00 00 00 ");
    EXPECT_EQ(travel(ReadyForGame{}), "10 00 00 00 01 00 ");
    EXPECT_EQ(travel(AllPlayersReadyForGame{}), "16 00 00 00 01 00 ");
    EXPECT_EQ(travel(BowlerSelectionData{"s1", 7, 3}), "13 00 00 00 01 00 02 00 00 00 73 31 07 00 00 00 03 00 00 00 ");
    EXPECT_EQ(travel(BatSelectionData{"s1", 7, 3}), "14 00 00 00 01 00 02 00 00 00 73 31 07 00 00 00 03 00 00 00 ");
    // The emoji takes only two bytes, unlike the four-byte enums in the packets above.
    EXPECT_EQ(travel(EmojiMessage{"", EmojiType::Wow}), "28 00 00 00 01 00 00 00 00 00 67 00 ");
    EXPECT_EQ(travel(EndOfPlayerOver{"s1", 1, {}}), "2C 00 00 00 01 00 02 00 00 00 73 31 01 00 00 00 00 00 00 00 ");
    // A list is its element count, then each element with its size in front: one element, 5 bytes,
    // score -2, wicket lost.
    EXPECT_EQ(travel(EndOfPlayerOver{"", 1, {{-2, true}}}), "2C 00 00 00 01 00 00 00 00 00 01 00 00 00 01 00 00 00 05 00 00 00 FE FF FF FF 01 ");
    EXPECT_EQ(travel(ReadyToContinueGame{"s1", 2}), "2D 00 00 00 01 00 02 00 00 00 73 31 02 00 00 00 ");

    const auto player = ScriptedMatch::player("Asha", PlayerType::Human);
    // This packet has version 0, unlike the others here. The player's own bytes are not fixed by
    // this test, only that they follow the header directly.
    EXPECT_EQ(hex(OpponentDataPacket(*player)->GetBytes()), "2B 00 00 00 00 00 " + hex(player->ToBytes()));
    EXPECT_EQ(travel(PlayerJoinedLobby{player}), "04 00 00 00 01 00 " + hex(player->ToBytes()));
}

TEST_F(PacketsTest, LobbyPacketsAreReadBackUnchanged) {
    const auto one = ScriptedMatch::player("Asha", PlayerType::Human), other = ScriptedMatch::player("Bot", PlayerType::AI);
    const auto settings = std::make_shared<GameSettings>(RoundBasedMode(3), MetaData::Instance->StadiumData.At(3), MatchMakingBracketType::Impede);
    travel(GameData{"", {one, other}, settings, -1});
    travel(ConnectToGameAck{{one}});
    auto search = MatchmakingData::CreateFromStadiumData(*MetaData::Instance->StadiumData.At(3), *MetaData::Instance->StadiumData.At(5), 120);
    EXPECT_EQ(search.ToBytes().size(), 16u);
    // The search range comes from the second stadium passed in, not from the first.
    EXPECT_EQ(search.TrophySearchAmountAboveTarget, static_cast<int>(MetaData::Instance->StadiumData.At(5)->SearchRangeAbove));
    travel(ConnectToGameForMatchMaking{search, one, settings, "here", -1, DeviceCapabilityLevel::High});

    // Here the values themselves are compared after reading. Players and settings are held by
    // pointer, so they are dereferenced to compare contents instead of addresses.
    const auto read = Read<GameData>(*ToPacket(GameData{"", {one, other}, settings, -1}));
    ASSERT_EQ(read.Players.size(), 2u);
    EXPECT_EQ(*read.Players[1], *other);
    EXPECT_EQ(*read.Settings, *settings);
}

TEST_F(PacketsTest, InvalidValuesAndLengthsInPacketsAreDetected) {
    auto emoji = ToPacket(EmojiMessage{"me", EmojiType::Angry});
    // The emoji is the last field and two bytes long, so this is its low byte. A value without an
    // emoji must become Unknown instead of making Read throw.
    emoji->Payload[emoji->Payload.size() - 2] = 5;
    EXPECT_EQ(Read<EmojiMessage>(*emoji).EmojiType, EmojiType::Unknown);

    // If a list claims to be longer than its packet, it is rejected before memory is allocated for it.
    auto over = ToPacket(EndOfPlayerOver{"", 1, {}});
    // The payload ends with the element count, whose last byte is the highest: the list now claims
    // 0x7F000000 elements, more than two billion, and holds none.
    over->Payload[over->Payload.size() - 1] = 0x7F;
    EXPECT_ANY_THROW(Read<EndOfPlayerOver>(*over));
    // Extra bytes are ignored if the packet has a newer version than this game knows. Otherwise, they are an error.
    auto ready = ToPacket(ReadyToContinueGame{"s1", 2});
    ready->Payload.push_back(1);
    EXPECT_ANY_THROW(Read<ReadyToContinueGame>(*ready));
    ready->PacketVersion = 2;
    EXPECT_EQ(Read<ReadyToContinueGame>(*ready).OverNumber, 2u);
}

TEST_F(PacketsTest, PacketsWithInvalidDataAreRejected) {
    const auto human = ScriptedMatch::player("Asha", PlayerType::Human);
    const auto strangeDeck = ScriptedMatch::player("Noor", PlayerType::Human);
    // Apart from the name, only this card distinguishes the player from the one accepted below.
    strangeDeck->CardDeck.CharacterDeckCardIDs[0] = 4000;
    const auto faultOf = [](const Engine::Ref<Packet>& packet) { return Packet::FindFault(*packet); };
    EXPECT_EQ(faultOf(OpponentDataPacket(*human)), "");
    EXPECT_NE(faultOf(OpponentDataPacket(*strangeDeck)), "");
    EXPECT_NE(faultOf(OpponentDataPacket(*ScriptedMatch::player("Bot", PlayerType::AI))), "");
    const auto ourselves = remote<PlayerDataModel>()->GetPlayerData();
    EXPECT_NE(faultOf(OpponentDataPacket(*ourselves)), "") << "an opponent with this player's own session id was accepted";
    const auto settings = std::make_shared<GameSettings>(RoundBasedMode(3), MetaData::Instance->AllStadiums.front(), MatchMakingBracketType::Neutral);
    // This device's own player is refused as an opponent above, but is valid in lobby packets.
    for (const auto& [player, isSound] : {std::pair{ourselves, true}, {strangeDeck, false}}) {
        EXPECT_EQ(faultOf(ToPacket(PlayerJoinedLobby{player})).empty(), isSound);
        EXPECT_EQ(faultOf(ToPacket(PlayerLeftLobby{player})).empty(), isSound);
        // The doubtful player comes second, so a check that stopped after the first player would
        // miss it.
        EXPECT_EQ(faultOf(ToPacket(ConnectToGameAck{{human, player}})).empty(), isSound);
        EXPECT_EQ(faultOf(ToPacket(GameData{"", {human, player}, settings, -1})).empty(), isSound);
        EXPECT_EQ(faultOf(ToPacket(ConnectToGameForMatchMaking{{}, player, settings, "", -1, DeviceCapabilityLevel::Low})).empty(), isSound);
    }
    EXPECT_EQ(faultOf(ToPacket(PlayerBallStrike{"s1", 0.1f, 0, 1, 348, 0, 0, ""})), "");
    EXPECT_NE(faultOf(ToPacket(PlayerBallStrike{"s1", 0.1f, 0, 1, 32, 0, 0, ""})), ""); // there is no delivery 32
    // NaN makes every ordered comparison false, so a check that only asks whether the angle is too
    // small or too large would let it pass.
    EXPECT_NE(faultOf(ToPacket(PlayerBallStrike{"s1", NAN, 0, 1, 348, 0, 0, ""})), "");
    // A score of -2 is valid only with a lost wicket, and 6 only without one.
    const std::pair<RoundScore, bool> scores[] = {{{6}, true},   {{-2, true}, true}, {{7}, false},      {{5}, false},
                                                  {{-1}, false}, {{-2}, false},      {{6, true}, false}};
    // The score under test follows a valid 4, so the whole list has to be checked.
    for (const auto& [score, isSound] : scores)
        EXPECT_EQ(faultOf(ToPacket(EndOfPlayerOver{"s1", 1, {{4}, score}})).empty(), isSound) << score.ToString();
    EXPECT_NE(faultOf(std::make_shared<Packet>(12u, std::uint16_t{1})), "");
}

/// Developers search logs for these texts.
TEST_F(PacketsTest, PacketsHaveAFixedFormatInLogs) {
    // The payload size leaves out the header: 6 bytes for the player ID, 4 for the over, 4 for the
    // count and 3 * 9 for the scores make 41. The id is spelled like its enumerator in PacketType.
    EXPECT_EQ((EndOfPlayerOver{"s1", 1, {{4, false}, {0, false}, {6, false}}}.ToString()),
              "[EndOfPlayerOver => PlayerID: s1, OverNumber: 1, RoundScores: 4 / 0 / 6\n"
              "[Packet: id = EndOfPlayerOVer, version: 1, payload size = 41]");
    // A single score is logged in its long form with the wicket, unlike the short list above. Its
    // payload is 6 + 4 + 4 + 5 = 19 bytes.
    EXPECT_EQ((PlayerRoundScore{"s1", 2, {-2, true}}.ToString()),
              "[PlayerRoundScore => PlayerID: s1, RoundNumber: 2, RoundScore: RoundScore => Score: -2, HasLostWicket: True\n"
              "[Packet: id = PlayerRoundScore, version: 1, payload size = 19]");
}
