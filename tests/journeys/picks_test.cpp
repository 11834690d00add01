/*
 * Checks which cards a player may pick between overs, when a pick is sent, and what is sent if he
 * doesn't confirm one. Each test opens the screen with `Open`, lets time pass with `Wait`, and
 * then compares the runner's flags and the player's list of earlier picks with the expected cards.
 * Cards are addressed by their slot in the deck, 0 to 7. `Open` must come first, because the
 * helpers dereference the current match without a check.
 */
#include "host/open_screen.h"
#include "logic/game/client_game_runner.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/game_screen_model.h"
#include "tests/journeys/game_fixture.h"

using Logic::Globals;

namespace {

/// Opens the screen between overs, where players pick their bowler and batter, with sample data. The screen shows the deck in reverse order.
struct Picks : GameTest {
    void Open(const std::string& state) {
        StartInMenu();
        const auto opened = Host::OpenScreen("OverInterstitial" + state);
        ASSERT_TRUE(Engine::Ui::StepUntil([&] { return opened->IsDeleted(); }));
        Wait(0.1f);
    }
    static Logic::ClientGameRunner& match() { return *Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameRunner; }
    static Logic::BasePlayerView& me() { return *match().HumanPlayerView; }
    static std::uint32_t card(std::size_t slot) { return me().PlayerData->CardDeck.CharacterDeckCardIDs.at(slot); }

    // Slot 0 is at `_bowlerlocation8Object` and slot 7 at `_bowlerlocation1Object`, in the panel
    // for batters, too. Returns true if nothing was in the way of the tap.
    static bool touch(const std::string& panel, std::size_t slot) {
        const auto place =
            Engine::Scenes::Find("WendrockMain/ScreenCanvas").FindBelow(panel).FindBelow("_bowlerlocation" + std::to_string(8 - slot) + "Object");
        return Engine::Ui::Press(place.FindBelow("Cell").Path()).InTheWay.empty();
    }
    /// Returns the strongest card of the deck that isn't resting.
    static std::uint32_t best(float Logic::CardCharacterStatsEntry::* strength, const std::vector<std::uint32_t>& resting) {
        const auto& deck = me().PlayerData->CardDeck;
        // The map sorts by strength, so its last entry is the strongest card; of equally strong
        // cards, the one in the higher slot remains. At least one card must not be resting.
        std::map<float, std::uint32_t> all;
        for (std::size_t i = 0; i < 8; ++i)
            if (std::ranges::count(resting, card(i)) == 0)
                all[Logic::MetaData::Instance->CardCharacterStatsData.At(card(i))->GetCardStatForLevel(
                        static_cast<int>(deck.CharacterDeckLevels[i])).*
                    strength] = card(i);
        return all.rbegin()->second;
    }
};

TEST_F(Picks, IfThePlayerPicksNoBowlerTheBestOneIsSentAfterFiveSeconds) {
    Open("");
    // With the 0.1 s in `Open`, about 4.8 s have passed here, and 5.3 s after the next wait: just
    // before and just after the limit.
    Wait(4.7f);
    EXPECT_FALSE(match().IsBowlerSent);
    Wait(0.5f);
    EXPECT_TRUE(match().IsBowlerSent);
    EXPECT_EQ(me().GetPreviousBowlerIDs(), Logic::CardIDs{best(&Logic::CardCharacterStatsEntry::BowlingEffectiveness, {})});
}

TEST_F(Picks, APickedBowlerIsSentOnceAndCantBePickedAgain) {
    Open(":third");
    EXPECT_FALSE(touch("BowlerSelectPanel", 7)) << "the bowler of the first over could be picked again";
    EXPECT_FALSE(touch("BowlerSelectPanel", 6)) << "the bowler of the second over could be picked again in the next over";
    // This pick is replaced by slot 4 below, so only the card picked last may be sent.
    ASSERT_TRUE(touch("BowlerSelectPanel", 2));
    EXPECT_FALSE(match().IsBowlerSent) << "the picked bowler was sent before the player has confirmed the pick";
    ASSERT_TRUE(touch("BowlerSelectPanel", 4));
    PressButton("PlayerBowlerSelectButton");
    const Logic::CardIDs bowlers{card(7), card(6), card(4)};
    EXPECT_EQ(me().GetPreviousBowlerIDs(), bowlers);
    // Longer than the limit of 5 s, so an automatic pick would have come by now.
    Wait(6);
    EXPECT_EQ(me().GetPreviousBowlerIDs(), bowlers) << "the picked bowler was sent again when the time limit for the pick was over";
}

TEST_F(Picks, TheCurrentBowlerAndEarlierBattersCantBePickedToBat) {
    Open(":batter");
    const auto bowler = match().GetCurrentPlayerBowlerID();
    std::vector<std::uint32_t> resting{card(0), card(1), bowler};
    // Every accepted tap also changes the selection. After the loop, the last accepted slot is
    // selected, and it must be sent without a confirmation.
    for (std::size_t slot = 0; slot < 8; ++slot) EXPECT_EQ(touch("BatSelectPanel", slot), std::ranges::count(resting, card(slot)) == 0) << slot;
    const auto last = me().SelectedBatterID;
    Wait(5.2f);
    EXPECT_TRUE(match().IsBatSent);
    EXPECT_EQ(me().GetPreviousBatIDs().back(), last);
}

}
