// Tests the screen with the team and all cards. This command kills the app after each frame of an upgrade that has changed a file:
//   UPGRADE_KILLS=1000 build/debug/test_journeys --gtest_filter='Collection.*Killed'
#include "engine/ui/button.h"
#include "engine/ui/scroll_area.h"
#include "engine/ui/text.h"
#include "engine/ui/theme.h"
#include "host/robot.h"
#include "logic/data/consumable_manager.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/game/client_game_runner.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/game_screen_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "tests/journeys/hardships.h"
#include "tests/journeys/kills.h"
#include "view/screens/menu/inventory_screen_view.h"

using namespace Engine;
using Logic::Globals;

namespace {

/// The player has the eight starter cards, and `Card` with enough copies for two upgrades. `Better` is a card of the same category, which he lacks.
struct Collection : GameTest {
    static constexpr std::uint32_t Card = 2, Better = 3;
    void SetUp() override {
        StartInMenu();
        cards().AddCards(Card, 13);
        setCoins(50'000);
        // The cards and coins must be on disk before a test begins, because the test that kills
        // the app compares the restarted game with them.
        const auto save = Globals::RemotePlayerData->SaveAsync();
        ASSERT_TRUE(Ui::StepUntil([&] { return save->IsDeleted(); }));
        Wait(1); // waits until the screen with the cards has loaded in the background
        ASSERT_TRUE(Pressed("CardsButton"));
        Wait(1);
    }
    static Logic::CardsDataModel& cards() { return *Logic::Saved<Logic::CardsDataModel>(); }
    static const Logic::InventoryCardData& card() { return *cards().OwnedCards.At(Card); }
    static std::int64_t coins() { return Globals::ConsumablesManager->GetSoftCurrencyAmount(); }
    // Writes the saved value directly. The test that expects the open screen to react to new coins
    // uses `AddConsumable` instead.
    static void setCoins(int amount) { Logic::Saved<Logic::WalletDataModel>()->Consumables.At(Logic::ConsumableType::SoftCurrency).Value = amount; }
    /// From the table, because `CardUpgrade::Next` is tested, too.
    static int upgradeCost() {
        // The table is asked for the level to be reached: for a card at level 1, this is the cost
        // of level 2.
        const int next = static_cast<int>(card().CardLevel) + 1;
        return Logic::MetaData::Instance->CardCharacterUpgradesData.At(Card)->GetCardUpgradeForLevel(next).CardUpgradeCost;
    }
    // Finds the card's place on the screen by the name it displays, in whichever group it is. The
    // search includes places that are scrolled out of view.
    static SceneObject tile(std::uint32_t id = Card) {
        const auto name = Logic::MetaData::Instance->CardCharacterData.At(id)->CardName();
        for (const auto& group : *Scenes::Find("CardsScreen").Get<View::InventoryScreenLayout>()->Groups)
            for (const auto& tile : *group->cards)
                if (tile.Child("Card/Name/Text").Get<Text>()->Value() == name) return tile;
        // Unlike FAIL, ADD_FAILURE can be used in a function that returns a value. The caller gets
        // an empty object.
        ADD_FAILURE() << name << " has no card on the screen";
        return {};
    }
    /// Opens the card like a tap, even if the card is scrolled out of view.
    static void open(std::uint32_t id = Card) { tile(id).Child("Card").Get<Button>()->Clicked.Raise(); }
    /// Leaves the screen and opens it again.
    static void reopenScreen() {
        PressBack();
        Wait(1);
        ASSERT_TRUE(Pressed("CardsButton"));
        Wait(1);
    }
    static std::string detail(const std::string& part) { return Scenes::Find("CardsScreen").Path() + "/Detail/" + part; }
};

TEST_F(Collection, ACardCanBeUpgradedAsSoonAsThePlayerHasEnoughCoins) {
    // One coin is missing, so the press must open a pop-up and leave the card at level 1. The
    // single coin added below makes the amount exactly equal to the cost, which must be enough.
    setCoins(upgradeCost() - 1);
    open();
    Wait(0.5f);
    PressButton(detail("Compare/Selected/UpgradeButton"));
    EXPECT_TRUE(WaitFor(Logic::PopUpScreenType::Go));
    EXPECT_EQ(card().CardLevel, 1u);
    Wait(0.5f);
    Globals::PopUps->DismissCurrentPopup();
    // The card stays open while the coin arrives, so the price has to change its colour without
    // the screen being opened again.
    const auto price = Scenes::Find(detail("Compare/Selected/UpgradeButton/Price/Text")).Get<Text>();
    const auto tooDear = price->Tint();
    Globals::ConsumablesManager->AddConsumable(Logic::ConsumableType::SoftCurrency, 1, false);
    EXPECT_NE(price->Tint().G, tooDear.G) << "the colour of the price didn't change after the player received enough coins";
    Wait(0.5f);
    PressButton(detail("Compare/Selected/UpgradeButton"));
    EXPECT_EQ(card().CardLevel, 2u);
}

TEST_F(Collection, TwoTapsUpgradeACardAndAddItToTheTeamOnlyOnce) {
    const int cost = upgradeCost();
    // The player could pay for a second upgrade, and has the copies for it, so only the handling
    // of the second tap can prevent it. If the cost were 100, 1000 coins would have to become 900.
    setCoins(10 * cost);
    open();
    Wait(0.5f);
    PressTwice(detail("Compare/Selected/UpgradeButton"));
    EXPECT_EQ(card().CardLevel, 2u);
    EXPECT_EQ(coins(), 9 * cost) << "a second tap on the upgrade button has bought another upgrade";

    // The first tap puts the card into the team and closes the details. The second one must
    // neither take it out again nor open anything.
    PressTwice(detail("Compare/UseButton"));
    EXPECT_TRUE(card().IsInDeck);
    Wait(0.5f);
    EXPECT_FALSE(IsShown(detail("BackButton")));
    const auto& team = *Scenes::Find("CardsScreen").Get<View::InventoryScreenLayout>()->PlayerBowlerDeckCardParents;
    // The card's index in the deck is also its slot on the screen, so the slot must show this
    // card's name.
    const auto slot = static_cast<std::size_t>(card().DeckIndex);
    EXPECT_EQ(team.at(slot).Child("Card/Name/Text").Get<Text>()->Value(), card().CardData().CardName());
}

TEST_F(Collection, OnlyCardsThatThePlayerLacksShowWhereToFindThem) {
    const std::string hint = detail("Compare/Selected/Elsewhere");
    open();
    EXPECT_FALSE(IsShown(hint));
    PressBack();
    open(Better);
    EXPECT_TRUE(IsShown(hint));
}

/// The last comparison may belong to another save, because the screen isn't created again when the save changes.
TEST_F(Collection, ACardInTheTeamCanBeUpgradedIfTheSaveLacksTheCardOfTheLastComparison) {
    constexpr std::uint32_t Compared = 1; // the card of the same category in a new player's team
    // This first visit makes the team's card the one of the last comparison. The next two lines
    // replace it in the team and remove it from the save, so the screen remembers a card that the
    // player no longer has.
    open();
    PressBack();
    cards().PutCardInDeck(Logic::CardType::CardCharacter, Card, Compared);
    cards().OwnedCards.Remove(Compared);
    open();
    Wait(0.5f);
    // A card that is itself in the team has no rival to be compared with, so its button is in the
    // single view.
    PressButton(detail("Single/UpgradeButton"));
    EXPECT_EQ(tile().Child("Card/Level/Text").Get<Text>()->Value(), "2") << "the list doesn't show the card's new level";
}

TEST_F(Collection, ACardAddedToTheTeamIsInTheDeckOfTheNextMatch) {
    open();
    Wait(0.5f);
    // The order matters: the details close once the card is used, so the upgrade has to come
    // first.
    for (const char* button : {"Compare/Selected/UpgradeButton", "Compare/UseButton"}) PressButton(detail(button));
    Wait(0.5f);
    PressBack();
    Host::Robot robot(0, 0);
    const auto match = [] { return Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameRunner; };
    // The runner, the player's view and its data appear one after the other while the match loads,
    // so each is checked before the next is read.
    const auto hasDeck = [&] { return match() && match()->HumanPlayerView && match()->HumanPlayerView->PlayerData; };
    ASSERT_TRUE(PlayUntil(robot, hasDeck, 60)) << Ui::Read();
    const auto& deck = match()->HumanPlayerView->PlayerData->CardDeck;
    // If the card isn't found, the position equals the size of the list, which the assertion below
    // catches. The levels are in the same order as the IDs: the card at position 3 has its level
    // at position 3 of the other list.
    const auto place = std::ranges::find(deck.CharacterDeckCardIDs, Card) - deck.CharacterDeckCardIDs.begin();
    ASSERT_LT(place, std::ssize(deck.CharacterDeckCardIDs)) << "a card added to the team isn't in the deck of the next match";
    EXPECT_EQ(deck.CharacterDeckLevels.at(static_cast<std::size_t>(place)), 2u);
}

/// `tools/careers` relies on this order.
TEST_F(Collection, TheRobotOpensBagsAndUpgradesCardsBeforeItPlays) {
    Logic::Saved<Logic::WalletDataModel>()->Consumables.At(Logic::ConsumableType::HardCurrency).Value = 200;
    const auto bags = [] { return Globals::GachasManager->GachaSlotManager; };
    // Every slot is emptied and gets a new bag. Only the first bag is then made ready to open, so
    // the robot has one bag to open and others to start unlocking.
    for (const auto& slot : bags()->Slots()) {
        slot->SlotState = Logic::GachaSlotState::Empty;
        slot->GiveSlotGacha(Logic::GachaFactory::CreateGacha(Logic::BoxTypes::Bag4, 1, ""));
    }
    bags()->Slots()[0]->SlotState = Logic::GachaSlotState::BoxReadyToOpen;
    Host::Robot robot(0, 0);
    robot.DoChores();
    // The robot reports its chores on the standard output. The test captures it to look for
    // "can't", which marks a chore that failed.
    testing::internal::CaptureStdout();
    const bool plays = Ui::StepUntil([&] { robot.Step(); return Logic::CurrentSectionType() == Logic::SectionType::Game; }, 600);
    const auto told = testing::internal::GetCapturedStdout();
    EXPECT_TRUE(plays) << told << Ui::Read();
    EXPECT_EQ(told.find("can't"), told.npos) << "the robot couldn't do a chore, or couldn't pay for a match\n" << told;
    EXPECT_FALSE(bags()->ReadyToOpen());
    EXPECT_TRUE(bags()->IsUnlocking());
    // A card in the team that isn't a starter card shows that the robot has also used its new
    // cards.
    EXPECT_TRUE(std::ranges::any_of(cards().GetCharacterCardDeck(),
                                    [](const auto& one) { return one->CardData().CardRarity != Logic::CardRarity::Starter; }));
    EXPECT_GT(card().CardLevel, 1u);
    EXPECT_LT(Globals::ConsumablesManager->GetHardCurrencyAmount(), 200) << "the robot has started a match without spending any gems";
}

/// If a category has more cards than the screen's template, the screen must add places for them.
TEST_F(Collection, EveryCardInTheDataTablesIsShownAndHasAnImage) {
    // Multisets keep duplicates, so two cards that share a name must also appear twice on the
    // screen.
    std::multiset<std::string> all, shown;
    for (const auto& one : Logic::MetaData::Instance->AllCardCharacterData)
        if (one->ID != Logic::CardsDataModel::EventBatter) {
            all.insert(one->CardName());
            const auto picture = "/content/pictures/Miscellaneous/CardSprites/CollectedCardVisual/" + one->CardVisualString + ".png";
            EXPECT_TRUE(std::filesystem::exists(App::HomeFolder() + picture)) << picture;
        }
    for (const auto& group : *Scenes::Find("CardsScreen").Get<View::InventoryScreenLayout>()->Groups)
        for (const auto& place : *group->cards)
            if (place.IsActiveInScene()) shown.insert(place.Child("Card/Name/Text").Get<Text>()->Value());
    EXPECT_EQ(shown, all);
}

TEST_F(Collection, TheCardsScreenOpensScrolledToANewCard) {
    // `SetUp` has added this card, so it is still marked as new and would compete with `Better`
    // for the scroll position.
    cards().NewCardSeen(Card);
    cards().PutCardInDeck(Logic::CardType::CardCharacter, Card, 1); // otherwise, the list would scroll to it as an upgradable card
    cards().AddCards(Better, 1);
    reopenScreen();
    PressButton(tile(Better).Child("Card").Path()); // fails if the card is scrolled out of view
}

TEST_F(Collection, TheNamesOfCardCategoriesFollowTheLanguage) {
    const auto& first = *Logic::MetaData::Instance->CardCharacterCategoryData.At(8); // the uppermost category on the screen
    for (const int language : {Language::English, Language::Hindi}) {
        Language::Select(language);
        // The screen is opened again so that it writes its texts in the language just selected.
        reopenScreen();
        EXPECT_EQ(Scenes::Find("CardsScreen").FindBelow("groupNameText").Get<Text>()->Value(), first.Name());
    }
}

TEST_F(Collection, TheTextsAndButtonsOfACardComparisonAreLargeEnoughOnEveryPhone) {
    for (const int language : {Language::English, Language::Hindi}) {
        Language::Select(language);
        reopenScreen();
        open();
        // The set names the texts and buttons that are too small, so an empty set means that every
        // phone passes.
        EXPECT_EQ(Hardships::OnEveryPhone(), std::set<std::string>{});
        PressBack();
    }
}

/// Moves cards between the categories, so that some have seven, eight and nine cards instead of six.
TEST_F(GameTest, TextsAndButtonsAreLargeEnoughOnEveryPhoneIfACardCategoryHasMoreThanSixCards) {
    StartInMenu();
    const auto& cards = Logic::MetaData::Instance->CardCharacterData;
    // Each key is a card whose category receives the cards listed after it. With six cards in each
    // category, this makes 6 + 2 = 8, 6 + 1 = 7 and 6 + 3 = 9.
    const std::map<std::uint32_t, std::vector<std::uint32_t>> newcomers{{43, {32, 33}}, {37, {34}}, {7, {26, 27, 28}}};
    // The categories change before the test first waits, because the cards screen loads in the
    // background while the menu is open. This is also why the test doesn't use `Collection`, whose
    // `SetUp` has already opened that screen.
    for (const auto& [beginner, others] : newcomers)
        for (const auto id : others) cards.At(id)->CardCategory = cards.At(beginner)->CardCategory;
    for (const int language : {Language::English, Language::Hindi}) {
        Language::Select(language);
        ASSERT_TRUE(Pressed("CardsButton"));
        Wait(1);
        const auto& groups = *Scenes::Find("CardsScreen").Get<View::InventoryScreenLayout>()->Groups;
        EXPECT_EQ(groups.front()->cards->size(), 8u) << "the screen doesn't show the cards that were moved to its uppermost category";
        EXPECT_EQ(Hardships::OnEveryPhone(), std::set<std::string>{});
        PressBack();
        Wait(1);
    }
}

TEST_F(Collection, ACardIsntMarkedAsNewAfterThePlayerHasOpenedIt) {
    const auto mark = tile().Child("Card/New");
    EXPECT_TRUE(mark.IsActiveInScene());
    open();
    PressBack();
    EXPECT_FALSE(mark.IsActiveInScene());
}

TEST_F(Collection, ACardThatAnotherSaveLacksLosesTheMarksForTheTeamAndForNewCards) {
    const auto card = tile().Child("Card");
    // The mark is set by hand, as if the card had been in the team of the previous save. Reopening
    // the screen must remove it, although the new save has no data for this card.
    card.Child("InTeam").SetActive(true);
    EXPECT_TRUE(card.Child("New").IsActiveInScene());
    cards().OwnedCards.Remove(Card);
    reopenScreen();
    EXPECT_FALSE(card.Child("InTeam").IsActiveInScene());
    EXPECT_FALSE(card.Child("New").IsActiveInScene());
}

/// Cards of the team are visible without scrolling.
TEST_F(Collection, TheListScrollsToAnUpgradableCardOnlyIfItIsntInTheTeam) {
    // The position is 1 at the top of the list and smaller further down.
    const auto positionAfterReopening = [] {
        reopenScreen();
        return Scenes::Find("CardsScreen").Child("Cards").Get<ScrollArea>()->ScrollPosition().Y;
    };
    cards().NewCardSeen(Card); // otherwise, the list would scroll to it as a new card
    EXPECT_LT(positionAfterReopening(), 1) << "the list isn't scrolled to the card that can be upgraded";
    // Now the card is in the team and visible at the top. It can still be upgraded, but the list
    // must stay at 1.
    cards().PutCardInDeck(Logic::CardType::CardCharacter, Card, 1);
    EXPECT_EQ(positionAfterReopening(), 1);
}

TEST_F(Collection, TheListOfCardsEndsAboveTheTabsAndCanBeDragged) {
    const auto list = Scenes::Find("CardsScreen").Child("Cards").Get<ScrollArea>();
    // The list starts at the top, so that the drag has somewhere to go and any movement makes the
    // position smaller than 1.
    list->SetScrollPosition({0, 1});
    const auto screen = Display().Size;
    // On a screen of 1000 by 2000, this is the point (800, 160). If the list reached down beside
    // the tabs, one of its objects would be found here instead of the background.
    EXPECT_EQ(Ui::At({0.8f * screen.X, 0.08f * screen.Y}).Name(), "Evening"); // beside the tabs, only the menu's background
    EXPECT_TRUE(Ui::Drag(list->Object().Path(), {0, 0.3f * screen.Y}));
    EXPECT_LT(list->ScrollPosition().Y, 1);
}

/// If the card in the team is better, the screen highlights "Upgrade" instead of "Use". The player can open the better card from there.
TEST_F(Collection, TheHighlightedButtonDependsOnTheCardInTheTeam) {
    cards().AddCards(Better, 1);
    // The highlighted button is recognised by its picture, which it shares with the theme's main
    // button.
    const auto isMain = [](const char* button) { return Scenes::Find(detail(button)).Get<Image>()->Picture() == Theme::Picture("ButtonMain"); };
    const auto isShown = [](const char* part) { return IsShown(detail(part)); };
    open();
    EXPECT_TRUE(isMain("Compare/UseButton"));
    EXPECT_FALSE(isMain("Compare/Selected/UpgradeButton"));
    PressBack();
    // `Better` takes the place of card 1 in the team, so the same card is now compared with a
    // stronger rival and the highlight must move.
    cards().PutCardInDeck(Logic::CardType::CardCharacter, Better, 1);
    open();
    EXPECT_FALSE(isMain("Compare/UseButton"));
    EXPECT_TRUE(isMain("Compare/Selected/UpgradeButton"));

    Wait(0.5f);
    // A press on the rival's figures opens the team's card alone, on top of the comparison. The
    // back key must therefore be pressed twice, once for each of them.
    PressButton(detail("Compare/Selected/Figures/Rival"));
    EXPECT_TRUE(isShown("Single"));
    EXPECT_EQ(Scenes::Find(detail("Single/CardObject/Card/Name/Text")).Get<Text>()->Value(), cards().OwnedCards.At(Better)->CardData().CardName());
    PressBack();
    EXPECT_TRUE(isShown("Compare")) << "the back key didn't return from a single card to the comparison";
    PressBack();
    EXPECT_FALSE(isShown("BackButton"));
}

TEST_F(Collection, TheBackKeyClosesTheHelpThenTheCardThenTheScreen) {
    open();
    Wait(0.5f);
    PressButton(detail("Compare/Selected/Figures/Help/tipPopupButton"));
    Wait(0.5f);
    EXPECT_NE(Ui::Read().find("how many different balls"), std::string::npos);
    // Each press of the back key may close only one layer. The checks after it confirm that the
    // layer below is still open.
    PressBack();
    Wait(0.6f);
    EXPECT_EQ(Ui::Read().find("how many different balls"), std::string::npos);
    EXPECT_TRUE(IsShown(detail("BackButton"))) << "the back key has closed the card together with its help";
    PressBack();
    Wait(0.5f);
    EXPECT_FALSE(IsShown(detail("BackButton")));
    EXPECT_TRUE(Scenes::Find("CardsScreen").IsActiveInScene());
    PressBack();
    Wait(1);
    EXPECT_FALSE(Scenes::Find("CardsScreen").IsActiveInScene());
}

TEST_F(Collection, ThePaymentAndTheNewLevelOfAnUpgradeAreSavedTogetherNoMatterWhenTheAppIsKilled) {
    const auto before = coins();
    const int cost = upgradeCost();
    open();
    // Recording starts only after the card has been opened, so the moments cover the upgrade and
    // its saving, not the way there.
    Moments moments;
    PressTwice(detail("Compare/Selected/UpgradeButton")); // the second tap must not be saved as another upgrade
    Wait(2);
    End();
    const auto look = [&](const Moment&) {
        if (!Ui::StepUntil(HasStarted, 60)) return 1;
        // Each level above 1 must have cost exactly one payment. With 50,000 coins and a cost of
        // 100, level 1 requires 50,000 coins and level 2 requires 49,900. Both are allowed, since
        // the app may be killed before or after the upgrade is saved, but a mixture isn't.
        return coins() == before - cost * static_cast<int>(card().CardLevel - 1) ? 0 : 2;
    };
    StartAgainAfter(moments.Take(), KillsWanted("UPGRADE_KILLS", 2), look,
                    "1: the game doesn't start, 2: only the coins or only the level was saved");
    // The check above also accepts a game without the upgrade. This normal start, after the app
    // was closed without being killed, makes sure that the upgrade was saved at all.
    Start();
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd));
    EXPECT_EQ(card().CardLevel, 2u) << "the upgrade was lost when the app was closed";
}

}
