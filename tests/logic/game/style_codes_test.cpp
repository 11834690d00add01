/*
 * Checks the number of every bowling style found among the cards against a fixed table, so a
 * changed number, a missing style or a new one fails the test.
 */
#include "logic/game/style_codes.h"
#include "tests/logic/player_fixture.h"

using namespace Logic;

struct StyleCodesTest : PlayerTest {};

TEST_F(StyleCodesTest, EachBowlingStyleHasTheNumberThatTheWebServiceExpects) {
    std::map<std::string, std::uint32_t> codes;
    // Cards that share a style write to the same entry, so the last of them decides its number.
    for (const auto& card : MetaData::Instance->AllCardCharacterData) codes[card->BowlingStyleString] = StyleCodes::OfBowler(*card);
    EXPECT_EQ(codes, (std::map<std::string, std::uint32_t>{{"card_style_slow", 1},
                                                           {"card_style_medium", 2},
                                                           {"card_style_fast", 3},
                                                           {"card_style_fingerspin", 4},
                                                           {"card_style_wristspin", 5},
                                                           {"card_style_inswing", 6},
                                                           {"card_style_outswing", 7}}));
}
