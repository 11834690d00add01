/*
 * Checks which stadium the game suggests, when a stadium counts as unlocked and how many trophies
 * are at stake there. The tests write coins, trophies and progress straight into the models of the
 * remote save and then call `StadiumChoice`, which takes the player's state from there. Fees and
 * limits come from the stadium table through `stadium`, so few amounts are fixed here. The steps
 * within a test build on each other: a stadium that was filled stays full for the lines below.
 */
#include "logic/screens/menu/stadium_choice.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/game/ball/hit_assist.h"
#include "tests/logic/player_fixture.h"

namespace StadiumChoice = Logic::StadiumChoice;

namespace {

struct StadiumChoiceTest : PlayerTest {
    // Orders begin at 1 and indexes at 0, so the table must be sorted by order without gaps. Order
    // 0 would become a huge index, for which `at` throws.
    static const Logic::Stadium& stadium(int order) { return *Logic::MetaData::Instance->AllStadiums.at(static_cast<std::size_t>(order - 1)); }
    static void own(Logic::ConsumableType type, std::int64_t amount) { remote<Logic::WalletDataModel>()->Consumables.At(type).Value = amount; }
    static void fill(int order) {
        // This list is indexed by the stadium's ID, not by its order.
        remote<Logic::StadiumsDataModel>()->EarnedTrophiesForStadiums.at(stadium(order).ID - 1) = static_cast<int>(stadium(order).MaxTrophies);
    }
};

TEST_F(StadiumChoiceTest, TheBestStadiumIsTheHighestAffordableStadiumWhereTrophiesCanStillBeWon) {
    remote<Logic::StadiumsDataModel>()->HighestStadiumOrderUnlocked = 3;
    // One coin more than the fee, so that paying it leaves the player something.
    own(Logic::ConsumableType::SoftCurrency, stadium(3).EntryFee + 1);
    EXPECT_EQ(StadiumChoice::Best()->Order, 3u);
    own(Logic::ConsumableType::SoftCurrency, stadium(3).EntryFee);
    EXPECT_EQ(StadiumChoice::Best()->Order, 2u) << "the entry fee of the chosen stadium takes all of the player's coins";
    EXPECT_TRUE(StadiumChoice::CanPay(stadium(3)));
    fill(2);
    EXPECT_EQ(StadiumChoice::Best()->Order, 1u);
    fill(1);
    // Stadiums 1 and 2 are full and 3 is too expensive. In this fallback, a fee that takes all
    // coins is accepted.
    own(Logic::ConsumableType::SoftCurrency, stadium(2).EntryFee);
    EXPECT_EQ(StadiumChoice::Best()->Order, 2u) << "the player has earned all trophies of the stadiums that he can afford, but the highest of these stadiums wasn't chosen";
    own(Logic::ConsumableType::SoftCurrency, 0);
    EXPECT_EQ(StadiumChoice::Best()->Order, 3u) << "the player can't pay any fee, but the lowest stadium where he can still earn trophies wasn't chosen";
    fill(3);
    EXPECT_EQ(StadiumChoice::Best()->Order, 3u) << "all trophies are won and no fee can be paid, but the highest stadium wasn't chosen";
}

TEST_F(StadiumChoiceTest, AStadiumIsUnlockedWithEnoughTrophiesAndStaysUnlockedIfTrophiesAreLost) {
    EXPECT_FALSE(StadiumChoice::IsOpen(stadium(2)));
    own(Logic::ConsumableType::Trophies, stadium(2).TrophyUnlock);
    EXPECT_TRUE(StadiumChoice::IsOpen(stadium(2)));
    // The hint for beginners ends somewhere above 0 trophies and at 11 at the latest.
    own(Logic::ConsumableType::Trophies, 11);
    EXPECT_FALSE(Logic::HitAssist::IsShownAt(stadium(2)));
    own(Logic::ConsumableType::Trophies, 0);
    EXPECT_TRUE(Logic::HitAssist::IsShownAt(stadium(2))) << "beginners don't see when to tap";
    // The player still has 0 trophies, so only the stored highest order can keep the stadium open.
    remote<Logic::StadiumsDataModel>()->HighestStadiumOrderUnlocked = 2;
    EXPECT_TRUE(StadiumChoice::IsOpen(stadium(2)));
}

TEST_F(StadiumChoiceTest, APlayerCantWinMoreTrophiesThanAStadiumHasLeftOrLoseMoreThanHeEarnedThere) {
    // A reference into the save, so the assignment below changes what `StakeAt` reads.
    auto& earned = remote<Logic::StadiumsDataModel>()->EarnedTrophiesForStadiums.at(stadium(2).ID - 1);
    EXPECT_EQ(StadiumChoice::StakeAt(stadium(2)).Loss, 0);
    EXPECT_EQ(StadiumChoice::StakeAt(stadium(2)).Win, stadium(2).TrophiesWin);
    // Two trophies are left to win, which caps the gain at 2, while enough are earned for the full
    // loss.
    earned = static_cast<int>(stadium(2).MaxTrophies) - 2;
    EXPECT_EQ(StadiumChoice::StakeAt(stadium(2)).Win, 2);
    EXPECT_EQ(StadiumChoice::StakeAt(stadium(2)).Loss, stadium(2).TrophiesLoss);
}

}
