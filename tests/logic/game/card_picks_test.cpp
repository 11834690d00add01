/*
 * Tests how bowlers and bats are picked before an over: the packets and recorded times of a pick,
 * the rest that a picked card needs, and the bowler suggested to the AI. The first test moves a
 * stopwatch forward in single frames and then reads the side's timings, the runner's flags and the
 * packets that reach the server. In the other two, the picks made so far decide the next answer,
 * so their order matters.
 */
#include "logic/game/card_picks.h"
#include "logic/game/opponents/ai_bowler_selection_algorithm.h"
#include "tests/logic/ear.h"
#include "tests/logic/game/match_fixture.h"

using namespace Logic;

namespace {

TEST_F(MatchTest, CardPicksAreSentAndTheirTimesAreRecordedForBothPlayers) {
    using Times = std::vector<float>;
    const auto server = Tech::New<TutorialLocalServer>();
    const ScriptedMatch match(server, RoundBasedMode(3), {}, {});
    const auto model = std::make_shared<GameScreenModel>();
    model->GameRunner = match.Runner;
    WatchedSide side;
    const auto picks = Tech::New<CardPicks>(*match.Human, side, model, server);
    const auto& opponent = match.Bot->PlayerData->PlayerSessionID;
    std::vector<std::uint32_t> levels; // of the cards that this device has sent
    Ear ear;
    ear.On(server->PacketManager().MessageReceived, [&](const Tech::Networking::NetworkMessage& message) {
        if (TypeOf(*message.Packet) == PacketType::BowlerSelection) {
            const auto pick = Read<BowlerSelectionData>(*message.Packet);
            // The test sends the opponent's bowler picks through the same server, so they must be
            // left out here. Bat picks need no such check because only this device sends them.
            if (pick.PlayerSessionID != opponent) levels.push_back(pick.SelectedBowlerLevel);
        } else if (TypeOf(*message.Packet) == PacketType::BatSelection) {
            levels.push_back(Read<BatSelectionData>(*message.Packet).SelectedBatLevel);
        }
    });

    server->Send(BowlerSelectionData{opponent, 1, 1}); // the opponent's pick arrives before this device shows the cards
    picks->StartStopwatch();
    step(1, 3.25f);
    picks->SetNewBowler(2, 3);
    picks->SendBowler();
    EXPECT_TRUE(match.Runner->IsBowlerSent);
    // The stopwatch now shows 3.25 + 0.51 = 3.76 s, which is recorded as 3.8, so times are rounded
    // to tenths and not cut off. The tie at 3.25 goes to the even digit, 3.2.
    step(1, 0.51f);
    server->Send(BowlerSelectionData{opponent, 1, 1});
    EXPECT_EQ(side.BowlerSelectionTimings, Times{3.2f}) << "a pick after 3.25 s wasn't recorded as 3.2 s";
    EXPECT_EQ(side.OpponentBowlerSelectionTimings, (Times{0, 3.8f}));

    picks->StartStopwatch();
    step(1, 1);
    // No bat has been chosen yet, so the level of the deck's first card is sent.
    picks->SendBat();
    picks->SetNewBat(7, 2);
    EXPECT_FALSE(match.Runner->IsBatSent) << "a newly chosen card is marked as already sent to the opponent";
    step(1, 1);
    picks->SendBat();
    EXPECT_EQ(side.BatterSelectionTimings, (Times{1, 2}));
    EXPECT_TRUE(side.OpponentBatterSelectionTimings.empty()) << "this player's own pick was recorded as the opponent's pick";
    EXPECT_EQ(levels, (std::vector<std::uint32_t>{3, match.Human->PlayerData->CardDeck.CharacterDeckLevels.front(), 2}));
}

TEST_F(MatchTest, APickedCardCantBePickedAgainInTheNextOvers) {
    const auto server = Tech::New<TutorialLocalServer>();
    const auto side = Tech::New<ScriptedSide>(ScriptedMatch::player("Asha", PlayerType::Human), server, nullptr);
    const auto pick = [&](std::uint32_t card, const GameMode& mode) {
        side->SelectedBowlerID = card;
        side->ValidateSelectedBowler(mode);
        return side->SelectedBowlerID;
    };
    // Card ids in the deck: 1, 7, 13, 19, 25, 31, 37, 43.
    for (const auto card : {1u, 7u, 13u, 19u}) EXPECT_EQ(pick(card, RoundBasedMode(5)), card);
    // Cards 1, 7, 13 and 19 are resting, so 7 is replaced by 25, the first card in the deck that
    // is still free.
    EXPECT_EQ(pick(7, RoundBasedMode(5)), 25u);
    EXPECT_EQ(pick(1, HeadToHeadMode(5)), 1u); // after four picks in this mode, only the last card rests
    EXPECT_EQ(pick(1, HeadToHeadMode(5)), 7u);
    EXPECT_EQ(side->GetPreviousBowlerIDs().size(), 7u);
}

TEST_F(MatchTest, TheBestUnusedBowlerIsSuggested) {
    const auto deck = PlayerCardDeck::CreateDefaultPlayerDeck();
    // Returns a slot of the deck, not a card id; `worth` and the loop below translate it through
    // `CharacterDeckCardIDs`.
    const auto choose = [&deck](const std::vector<std::uint32_t>& used, std::uint32_t stadium = 1) {
        return AIBowlerSelectionAlgorithm::GetSelectBowlerIndexForOver(false, deck, used, 1, 0, 1, nullptr, stadium, 5);
    };
    const auto worth = [&deck](std::size_t slot) {
        return MetaData::Instance->CardCharacterStatsData.At(deck.CharacterDeckCardIDs[slot])->Entries.front().BowlingEffectiveness;
    };
    std::vector<std::uint32_t> used;
    // The deck has eight cards, so the loop uses up all of them. The huge start value lets the
    // first comparison pass; after that, no suggestion may be better than the one before.
    for (float before = 1e9f; used.size() < 8;) {
        const auto slot = choose(used);
        EXPECT_LE(worth(slot), before);
        before = worth(slot);
        used.push_back(deck.CharacterDeckCardIDs[slot]);
    }
    EXPECT_EQ(choose(used), 0u) << "there is no fallback if all bowlers have been used";
    EXPECT_THROW(choose({}, 4000), Tech::WendrockException); // there is no stadium 4000
}

}
