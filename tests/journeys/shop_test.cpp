/*
 * Plays the shop like a player, by pressing objects found by their paths, and compares the wallet,
 * the requested purchases, the shelves and the pop-ups with what is expected. Tests that begin
 * with `startWith` get a chosen balance and a `Till`, which notes purchases but never completes
 * them. Tests that begin with `StartInMenu` keep the fixture's own purchase manager, and some of
 * them follow a purchase up to its confirmation. Many tests change the shared `MetaData` tables or
 * the saved models, mostly before they open the shop, so that the page is built from the changed
 * values. Between presses they wait, because pop-ups load and pages move over several frames.
 */
#include "engine/core/language.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_area.h"
#include "engine/ui/surface.h"
#include "engine/ui/text.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/gacha_rewards_screen_model.h"
#include "logic/screens/popups/bundle_pop_up_presenter.h"
#include "logic/screens/popups/pop_ups.h"
#include "logic/shop/offers.h"
#include "logic/shop/purchase_manager.h"
#include "tests/blank_painter.h"
#include "tests/journeys/game_fixture.h"
#include "view/screens/popups/store_pop_up_views.h"

using Engine::Scenes::Find;
using Engine::Ui::Press;
using Engine::Ui::StepUntil;
using Logic::ConsumableType;
using Logic::FrontEndScreenType;
using Logic::Globals;
using Logic::PopUpScreenType;

namespace {

/// Records requested purchases instead of sending them to the store.
struct Till final : Logic::IPurchaseManager {
    // Reports itself as ready from the start, so prices and purchase buttons work without waiting
    // for a connection.
    bool HasFinishedInitialising() const override { return true; }
    void InitializePurchasing() override {}
    bool IsProductAvailable(const std::string&) const override { return true; }
    std::string GetPrice(const std::string&) const override { return "₹89"; }
    bool AttemptPurchase(const Logic::PendingPurchaseData& purchase) override {
        // An entry is the product's ID, a space and the place of purchase, for example an ID
        // followed by " FromStore". Tests compare the whole text or just the number of entries.
        Asked.push_back(purchase.ProductID + " " + purchase.PurchaseLocationData);
        return true;
    }
    void ConfirmPendingPurchase(const std::string&, const std::string&) override {}
    std::vector<std::string> Asked;
};

struct Shop : GameTest {
    void startWith(int gems, int coins = 100'000) {
        StartInMenu();
        Globals::PurchaseManager = till;
        Logic::Saved<Logic::WalletDataModel>()->Consumables.At(ConsumableType::HardCurrency).Value = gems;
        Logic::Saved<Logic::WalletDataModel>()->Consumables.At(ConsumableType::SoftCurrency).Value = coins;
        // The balances are written straight into the wallet, so the event is raised here for
        // everything that displays them.
        Logic::ConsumableManager::ConsumablesChanged.Raise();
    }
    static int gems() { return Globals::ConsumablesManager->GetHardCurrencyAmount(); }
    /// `path`: as for `FindObject`. If it is only a name, and several objects have this name, presses the visible one.
    static void press(const std::string& path) { PressButton(path.find('/') == path.npos ? path : FindObject(path).Path()); }
    static void open() {
        press("StoreButton");
        ASSERT_TRUE(WaitFor(FrontEndScreenType::Shop));
        Wait(0.5f);
    }
    static Engine::SceneObject panel(const std::string& name) { return Find("ShopScreen").Child("Page/Content/" + name); }
    static std::string item(const std::string& shelf, int index) {
        // The index counts hidden items too. An index beyond the last item throws instead of
        // pressing something else.
        return panel(shelf).Child("Shelf/Content").Children().at(static_cast<std::size_t>(index)).Path();
    }
    /// Opens the details of the first card on this shelf.
    static void openFirstCard(const std::string& shelf) {
        press("ShopScreen/Tabs/CardsButton");
        Wait(0.5f);
        press(item(shelf, 0) + "/PurchaseButton");
        Wait(0.5f);
    }
    // Stops after the press on the price, because the outcome depends on the balance: the caller
    // waits either for the reward screen or, through `pressGo`, for the pop-up that leads to the
    // shop.
    static void buyBag(int index) {
        press("GachaButton");
        Wait(0.5f);
        press(item("BagsPanel", index) + "/PurchaseButton");
        ASSERT_TRUE(WaitFor(PopUpScreenType::Gacha));
        Wait(0.5f);
        press("KitBagContentsPopUp/Panel/Footer/PurchaseButton");
    }
    /// Presses "Go" in the pop-up that leads a player with too few coins or gems to the shop.
    static void pressGo() {
        ASSERT_TRUE(WaitFor(PopUpScreenType::Go));
        Wait(0.5f);
        press("GoButton");
    }
    /// Returns the topmost shelf that isn't cut off at its upper edge.
    static std::string shelf() {
        // Y grows upwards, so a shelf's upper edge is `Max.Y`, and the greatest value that isn't
        // above the header's lower edge wins. The result is empty if no active shelf qualifies.
        std::string first;
        float highest = -1e9f;
        // On a display 1,125 pixels high the header takes 140 pixels, so a shelf whose upper edge
        // is above 985 counts as cut off. On one 2,250 pixels high it takes 280.
        const float headerHeight = Engine::Display().Size.Y * 140 / 1125; // 140 of the canvas's 1,125 units
        for (const auto& one : Find("ShopScreen").Child("Page/Content").Children()) {
            const float top = Engine::Rect::Of(one).OnScreen().Max.Y;
            if (!one.Active() || top > Engine::Display().Size.Y - headerHeight || top < highest) continue;
            highest = top;
            first = one.Name();
        }
        return first;
    }
    /// Taps several objects in the same frame, each with a different finger.
    static void touchAll(const std::vector<std::string>& paths) {
        for (const auto phase : {Engine::TouchPhase::Began, Engine::TouchPhase::Ended}) {
            // The numbers start again at 10 in the second phase, so each finger that went down is
            // also the one that is lifted. They stay clear of finger 1, with which a test scrolls
            // at the same time.
            int finger = 10;
            for (const auto& path : paths) {
                // The position is read again for each phase, so the finger is lifted over the
                // object even if it has moved since the touch began. The same path given twice
                // means two fingers on one object.
                const auto box = Engine::Rect::Of(FindObject(path)).OnScreen();
                Engine::Input::TouchAt((box.Min + box.Max) / 2, phase, finger++);
            }
            Engine::App::Step(1 / 60.f);
        }
    }

    /// Path of the offer that the shop shows.
    static inline const std::string Offer = "ShopScreen/Page/Content/SpecialOffersPanel/Bundle/Offer";
    // GoogleTest creates a new fixture for each test, so `Asked` starts empty. The fixture shares
    // ownership of the till and can read it after handing it to the game.
    const Engine::Ref<Till> till = std::make_shared<Till>();
};

TEST_F(Shop, TheButtonsForCoinsGemsAndOffersAlwaysOpenTheirPartOfTheShop) {
    startWith(500, 10);
    // The second visit shows that the shop doesn't return to the part that was open last.
    for (int visit = 0; visit < 2; ++visit) {
        SCOPED_TRACE(visit);
        for (const auto& [touch, wanted] : {std::pair("TopConsumablesScreen/Coins/PlusButton", "SoftCurrencyPanel"),
                                            {"TopConsumablesScreen/Gems/PlusButton", "HardCurrencyPanel"},
                                            {"Offers/BundleButton", "SpecialOffersPanel"}}) {
            SCOPED_TRACE(touch);
            // Only the first pass starts in the main menu. The later ones begin in the shop, where
            // the previous pass ended.
            if (!IsAt(FrontEndScreenType::MainMenu)) press("HomeButton");
            ASSERT_TRUE(WaitFor(FrontEndScreenType::MainMenu));
            press(touch);
            ASSERT_TRUE(WaitFor(FrontEndScreenType::Shop));
            Wait(0.5f);
            EXPECT_EQ(shelf(), wanted);
        }
    }
    // The shop is already open here, so no screen changes and the page itself has to move to the
    // gems.
    press("TopConsumablesScreen/Gems/PlusButton");
    Wait(0.5f);
    EXPECT_EQ(shelf(), "HardCurrencyPanel") << "the plus button beside the gems doesn't show the gems while the shop is open";
    press("HomeButton");
    Wait(0.5f);
    open();
    EXPECT_EQ(shelf(), "SpecialOffersPanel") << "the shop doesn't open at the offers after an earlier visit to the gems";
}

TEST_F(Shop, EachKitBagIsShownOnceEvenIfTheTableIsSortedDifferently) {
    startWith(500);
    // Sorted before the shop opens, so that the shelf is filled from the reordered rows. The
    // stable sort keeps the order of rows that belong to the same stadium.
    std::ranges::stable_sort(Logic::MetaData::Instance->AllBoxCurrency, {}, [](const auto& row) { return row->StadiumLevelOrder; });
    open();
    EXPECT_EQ(panel("BagsPanel").Child("Shelf/Content").Children().size(), 4u);
}

TEST_F(Shop, CoinPacksNotLargerThanTheNextFreeRewardAreHidden) {
    startWith(500);
    // All rows get the same value, so it doesn't matter which free reward comes next.
    for (const auto& row : Logic::MetaData::Instance->AllFreeRewardsData) row->FreeRewardValue = 25'000;
    open();
    std::vector<bool> shown;
    for (const auto& pack : panel("SoftCurrencyPanel").Child("Shelf/Content").Children()) shown.push_back(pack.Active());
    // A pack exactly as large as the reward is hidden as well: 25,000 isn't more than 25,000, so
    // the first two packs disappear and the other four stay.
    EXPECT_EQ(shown, (std::vector<bool>{false, false, true, true, true, true}))
        << "the wrong coin packs are hidden: only the packs with 2,000 and 25,000 coins aren't larger than the reward";
}

/// From the sixth stadium on, at least one type of kit bag contains more coins per gem than the best coin pack.
TEST_F(Shop, APlayerWithTooFewCoinsIsLedToTheTabWithTheMostCoinsPerGem) {
    // With 10 coins the player can pay neither for a bag nor for the entry to a match, so all
    // three ways below end in the shop.
    startWith(500, 10);
    const auto expectTab = [](const std::string& wanted, const char* from) {
        ASSERT_TRUE(WaitFor(FrontEndScreenType::Shop)) << from;
        Wait(0.5f);
        EXPECT_TRUE(FindObject("ShopScreen/Tabs/" + wanted).Child("Chosen").IsActiveInScene()) << from;
        // When the bags are the better deal, the shelf with the coins and its tab must be hidden
        // altogether, and not just left unselected.
        EXPECT_EQ(panel("SoftCurrencyPanel").Active(), wanted == "CoinsButton") << from;
        EXPECT_EQ(FindObject("ShopScreen/Tabs/CoinsButton").Active(), wanted == "CoinsButton") << from;
    };
    // Stadiums 5 and 6 lie on both sides of the change from coins to bags, and 10 shows that the
    // result stays the same further on.
    for (const auto& [stadium, wanted] : {std::pair(5, "CoinsButton"), {6, "GachaButton"}, {10, "GachaButton"}}) {
        SCOPED_TRACE(stadium);
        Logic::Saved<Logic::StadiumsDataModel>()->HighestStadiumOrderUnlocked = stadium;
        press("TopConsumablesScreen/Coins/PlusButton");
        expectTab(wanted, "from the coin counter");
        buyBag(0);
        pressGo();
        expectTab(wanted, "from a bag that costs coins");
        press("HomeButton");
        ASSERT_TRUE(WaitFor(FrontEndScreenType::MainMenu));
        press("PlayButton");
        ASSERT_TRUE(WaitFor(FrontEndScreenType::LevelSelect));
        Wait(1);
        press(StadiumButton(1));
        pressGo();
        expectTab(wanted, "from the entry fee of a match");
        press("HomeButton");
        ASSERT_TRUE(WaitFor(FrontEndScreenType::MainMenu));
    }
    // The tenth stadium is still unlocked from the last pass, so only the hundredfold coin packs
    // can bring the coins back as the better deal.
    for (const auto& pack : Logic::MetaData::Instance->AllSoftCurrency) pack->Quantity *= 100;
    press("TopConsumablesScreen/Coins/PlusButton");
    expectTab("CoinsButton", "with better coin packs");
}

TEST_F(Shop, TheMenusOfferButtonOpensTheOfferThatItShows) {
    startWith(500);
    const auto offers = Logic::Offers::Running();
    ASSERT_GT(offers.size(), 2u);
    Wait(14); // the menu now shows the second offer
    const auto name = TextOf("Offers/BundleButton/BundleNameText");
    press("BundleButton");
    ASSERT_TRUE(WaitFor(FrontEndScreenType::Shop));
    Wait(0.5f);
    EXPECT_EQ(TextOf(Offer + "/BundleNameText"), name);
    press(Offer + "/PurchaseButton");
    // The second offer has index 1, so the shop must request the product that the menu showed and
    // not the first one of the list.
    EXPECT_EQ(till->Asked, std::vector<std::string>{offers.at(1)->ProductID + " FromStore"});
    Wait(0.5f);
    // Touches the name by its position, because it isn't the purchase button itself but should act
    // like it.
    touchAll({Offer + "/BundleNameText"});
    EXPECT_EQ(till->Asked.size(), 2u) << "a tap on the offer's name hasn't started the purchase";
}

TEST_F(Shop, TheSameOfferIsStillShownAfterItsPurchaseHasFailed) {
    startWith(500);
    const auto offers = Logic::Offers::Running();
    ASSERT_GT(offers.size(), 2u);
    open();
    const auto showNext = [] {
        press(panel("SpecialOffersPanel").Child("Bundle/nextButton").Path());
        Wait(0.5f);
    };
    showNext();
    // With the first offer gone, the one on display moves from index 1 to index 0. If the shop
    // kept only the index, it would now show the third offer. `offers` is a separate list and
    // keeps the old order for the comparisons below.
    std::erase(Logic::MetaData::Instance->AllSpecialOffers, offers.front()); // an earlier offer ends
    const auto shop = Logic::Saved<Logic::ShopDataModel>();
    const auto& product = offers.at(1)->ProductID;
    // A pending purchase that is added and then removed, without any goods, stands for a purchase
    // that has failed. The waits let the open shop react to each of the two changes.
    shop->AddPendingPurchase(std::make_shared<Logic::PendingPurchaseData>(product, 1, "FromStore"));
    Wait(0.1f);
    shop->ConsumePendingPurchase(product);
    Wait(0.1f);
    EXPECT_EQ(TextOf(Offer + "/BundleNameText"), offers.at(1)->BundleTitle());
    // From the second offer of the old list the button must lead to the third. None may be skipped
    // or repeated, although the list is now shorter.
    showNext();
    EXPECT_EQ(TextOf(Offer + "/BundleNameText"), offers.at(2)->BundleTitle());
}

TEST_F(Shop, APlayerCanSpendHisLastGemsOnCoinsAndIsThenLedToTheGems) {
    startWith(60, 0); // the price of the smallest coin pack
    open();
    press("CoinsButton");
    Wait(0.5f);
    // Looks up the text again at each call, so it returns the current colour even if the shelf has
    // been rebuilt. White means that the player can afford the price.
    const auto price = [] { return Find(item("SoftCurrencyPanel", 0) + "/PurchaseButton/Price/Text").Get<Engine::Text>()->Tint(); };
    EXPECT_EQ(price(), (Engine::Colour{1, 1, 1, 1}));
    press(item("SoftCurrencyPanel", 0) + "/PurchaseButton");
    ASSERT_TRUE(WaitFor(PopUpScreenType::StoreSoftCurrency));
    Wait(0.5f);
    press(Find("ConfirmSoftPurchasePopUpScreen").FindBelow("PurchaseButton").Path());
    // The 60 gems pay for the pack exactly, so a balance equal to the price must be enough.
    EXPECT_EQ(gems(), 0);
    EXPECT_EQ(Globals::ConsumablesManager->GetSoftCurrencyAmount(), 2000);
    EXPECT_NE(price(), (Engine::Colour{1, 1, 1, 1})) << "the price isn't marked as too high, although the player has no gems left";

    Wait(0.5f);
    // The same button that opened the confirmation before must now lead to the pop-up for players
    // with too few gems.
    press(item("SoftCurrencyPanel", 0) + "/PurchaseButton");
    pressGo();
    Wait(0.5f);
    EXPECT_EQ(shelf(), "HardCurrencyPanel");
}

TEST_F(Shop, AllContentsOfABoughtBagFitOnTheScreenAndTheShopReopensAtTheBags) {
    startWith(5000);
    Logic::Saved<Logic::StadiumsDataModel>()->HighestStadiumOrderUnlocked = 3;
    Engine::Display().Size = {1104, 920}; // an almost square screen, as of an unfolded phone
    open();
    buyBag(1);
    ASSERT_TRUE(WaitFor(FrontEndScreenType::GachaReward));
    Wait(1);
    const auto row = Find("GachaRewardsScreen").Child("RewardItemScrollRect");
    const auto things = row.Child("Content").Children().size();
    ASSERT_EQ(things, 6u) << "this test needs a bag with six items, because a row with fewer items always fits";
    // The bag holds six items. When the first one is on display, five are left, which is the
    // number in the text below.
    for (int tap = 0; tap < 2; ++tap) press("NextButton");
    EXPECT_EQ(Find("GachaRewardsScreen").Child("Left/Text").Get<Engine::Text>()->Value(), "5")
        << "the second tap on a closed bag must show the first item at once, and not skip it";
    // Starts at 1 because the first item is already visible, so five presses reveal the other
    // five.
    for (std::size_t i = 1; i < things; ++i) {
        Wait(2);
        press("NextButton");
    }
    Wait(2);
    // Measured when all six items are laid out side by side, which is when the row is at its
    // widest.
    EXPECT_LE(Engine::Rect::Of(row.Child("Content")).Size().X, Engine::Rect::Of(row).Size().X);
    press("NextButton");
    ASSERT_TRUE(WaitFor(FrontEndScreenType::Shop));
    Wait(0.5f);
    // The last press returns to the shop, which has to show the bags again and not start at the
    // offers.
    EXPECT_TRUE(FindObject("ShopScreen/Tabs/GachaButton").Child("Chosen").IsActiveInScene());
}

TEST_F(Shop, ATabCanBePressedWhileAnotherFingerScrollsThePage) {
    startWith(5000);
    open();
    Engine::Vector2 thumb = Engine::Display().Size * 0.5f;
    Engine::Input::TouchAt(thumb, Engine::TouchPhase::Began, 1);
    // Finger 1 moves 80 pixels in ten frames and stays down, so the page is still being dragged
    // when the tab is pressed. It is lifted only after the check.
    for (int i = 0; i < 10; ++i) {
        Engine::App::Step(1 / 60.f);
        Engine::Input::TouchAt(thumb += {0, 8}, Engine::TouchPhase::Moved, 1);
    }
    press("GemsButton");
    Wait(0.5f);
    EXPECT_EQ(shelf(), "HardCurrencyPanel");
    Engine::Input::TouchAt(thumb, Engine::TouchPhase::Ended, 1);
}

TEST_F(Shop, SimultaneousTapsBuyOnceAndDragsBuyNothing) {
    startWith(5000);
    open();
    press("GemsButton");
    Wait(0.5f);
    // Both touches end in the same frame and hit different packs, so a rule that only ignores a
    // second tap on the same button wouldn't be enough.
    touchAll({item("HardCurrencyPanel", 0) + "/PurchaseButton", item("HardCurrencyPanel", 1) + "/PurchaseButton"});
    EXPECT_EQ(till->Asked.size(), 1u) << "two taps in one frame have requested two purchases";
    Wait(1);
    ASSERT_TRUE(Engine::Ui::Drag(item("HardCurrencyPanel", 0) + "/PurchaseButton", {0, -60}));
    // There is no wait after the drag, so this touch meets a page that is still moving and must
    // only stop it.
    touchAll({item("HardCurrencyPanel", 2) + "/PurchaseButton"});
    EXPECT_EQ(till->Asked.size(), 1u) << "a drag, or the tap that stops the scrolling page, has requested a purchase";
    Wait(2);
    // Once the page rests, the same button has to work. This shows that the earlier tap was
    // ignored because of the scrolling and not because the pack can't be bought.
    press(item("HardCurrencyPanel", 2) + "/PurchaseButton");
    EXPECT_EQ(till->Asked.size(), 2u);
}

TEST_F(Shop, ACardsPriceRisesWithEachPurchaseUntilMidnight) {
    startWith(5000);
    Logic::Saved<Logic::StadiumsDataModel>()->HighestStadiumOrderUnlocked = 3;
    open();
    const auto shop = Logic::Saved<Logic::ShopDataModel>();
    // A copy of today's list, so it can still be compared with the new one after midnight.
    const auto today = shop->GetCardsforSale();
    const int first = shop->GetPriceForIndex(0);
    openFirstCard("CardsPanel");
    const auto buy = Find("ShopScreen").Child("CardDetail/BuyObject/PurchaseButton").Path();
    // Both fingers touch the same button. Only one purchase may be charged, and the price of that
    // purchase is the one read before.
    touchAll({buy, buy});
    EXPECT_EQ(gems(), 5000 - first) << "two taps in one frame have bought two cards";
    EXPECT_TRUE(Logic::Saved<Logic::CardsDataModel>()->OwnedCards.Has(today[0]->ID));
    Wait(0.5f);
    const int second = shop->GetPriceForIndex(0);
    // The base price grows by the card's increase, and the cast drops the fraction. With a base of
    // 25 and an increase of 0.5, the second copy costs 37.5, which becomes 37.
    EXPECT_EQ(second, static_cast<int>((today[0]->CardStoreIncrease + 1) * static_cast<float>(today[0]->CardStoreBase)));
    press(buy);
    EXPECT_EQ(gems(), 5000 - first - second);

    // Lands one second after the reset. A single step must then be enough to close the details and
    // to fill the shelf with the new cards.
    Engine::Clock::Jump((shop->ResetTime - Engine::Clock::LocalNow()).TotalSeconds() + 1);
    Engine::App::Step(1 / 60.f);
    EXPECT_FALSE(Find("ShopScreen").Child("CardDetail").Active()) << "a card's details are still open, although the card is no longer on sale";
    const auto tomorrow = shop->GetCardsforSale();
    EXPECT_NE(tomorrow[0]->ID, today[0]->ID);
    EXPECT_EQ(TextOf(item("CardsPanel", 0) + "/PurchaseButton/Card/Name/Text"), tomorrow[0]->CardName());
}

TEST_F(Shop, ACardThatCantBeBoughtShowsTheReason) {
    startWith(5000);
    open();
    press("ShopScreen/Tabs/CardsButton");
    Wait(0.5f);
    const auto shop = Logic::Saved<Logic::ShopDataModel>();
    const auto card = shop->GetCardsforSale().at(0);
    // The player has to own a copy first, because `At` below refers to the entry in the
    // collection. `mine` is a reference, so later changes apply to the saved card itself.
    Logic::Saved<Logic::CardsDataModel>()->AddCards(card->ID, 1);
    auto& mine = *Logic::Saved<Logic::CardsDataModel>()->OwnedCards.At(card->ID);
    const auto expectReason = [&](const char* key) {
        // The card is changed behind the shop's back, so this event makes the open page show the
        // new state.
        Logic::ConsumableManager::ConsumablesChanged.Raise();
        EXPECT_FALSE(Find(item("CardsPanel", 0) + "/PurchaseButton/Card/Price").Active()) << key;
        press(item("CardsPanel", 0) + "/PurchaseButton");
        Wait(0.5f);
        EXPECT_EQ(TextOf("ShopScreen/CardDetail/BuyObject/Remaining/Text"), Engine::Language::Get(key));
        EXPECT_FALSE(Press(FindObject("ShopScreen/CardDetail/BuyObject/PurchaseButton").Path())) << key;
        // Closes the details, so that the next call can press the card on the shelf again.
        PressBack();
        Wait(0.5f);
    };
    // The three states add up, because none is undone. The card is still sold out when it can be
    // upgraded, and still has its copies when it reaches level 10, so each later reason must take
    // precedence over the earlier ones.
    shop->CardPurchaseTallys[0] = card->CardStoreLimit;
    expectReason("sold_out");
    mine.CardsCollected = 10'000;
    expectReason("can_be_upgraded");
    mine.CardLevel = 10;
    expectReason("all_cards_collected");
}

TEST_F(Shop, TheMenuAndTheCardsScreenMarkOnlyCardsThatThePlayerCanBuy) {
    startWith(5000);
    Logic::Saved<Logic::WalletDataModel>()->Consumables.At(ConsumableType::Trophies).Value = 4000; // enough for three cards a day
    const auto shop = Logic::Saved<Logic::ShopDataModel>();
    // The trophies decide how many cards are on sale, so today's selection is drawn again after
    // they have changed.
    shop->Reset();
    const auto today = shop->GetCardsforSale();
    ASSERT_EQ(today.size(), 3u);
    // Goes through the whole tree below an object and counts the visible ones named "Sale". It is
    // a `std::function` because the lambda has to call itself.
    std::function<std::size_t(const Engine::SceneObject&)> marks = [&](const Engine::SceneObject& object) {
        std::size_t count = object.Name() == "Sale" && object.IsActiveInScene();
        for (const auto& child : object.Children()) count += marks(child);
        return count;
    };
    const auto cards = Logic::Saved<Logic::CardsDataModel>();
    // Completes one more of the three cards in each pass, so the number in the menu goes 3, 2, 1,
    // and then the badge disappears.
    for (std::size_t complete = 0; complete <= today.size(); ++complete) {
        if (complete > 0) {
            cards->AddCards(today[complete - 1]->ID, 1);
            // A card at level 10 can't be bought any more, even though it is still in today's
            // selection.
            cards->OwnedCards.At(today[complete - 1]->ID)->CardLevel = 10;
        }
        Wait(0.1f);
        EXPECT_EQ(Find("StoreNewOfferNotifObject").IsActiveInScene(), complete < 3);
        if (complete < 3) {
            EXPECT_EQ(TextOf("StoreNewOfferNotifObject/Text"), std::to_string(3 - complete));
        }
        press("CardsButton");
        ASSERT_TRUE(WaitFor(FrontEndScreenType::CardInventory));
        EXPECT_EQ(marks(Find("CardsScreen")), 3 - complete);
        press("HomeButton");
        ASSERT_TRUE(WaitFor(FrontEndScreenType::MainMenu));
    }
}

TEST_F(Shop, EachEventSellsItsOwnCardUntilTheEventEnds) {
    startWith(5000);
    Logic::Saved<Logic::StadiumsDataModel>()->HighestStadiumOrderUnlocked = 10;
    const auto attempts = Logic::Saved<Logic::LimitedAttemptDataModel>();
    const auto card = Logic::MetaData::Instance->CardCharacterData.At(attempts->GetCurrentActiveLimitedAttemptData()->BowlerID);
    // Read before the purchase, because the price of a card can rise with each copy that is
    // bought.
    const int price = Logic::Saved<Logic::ShopDataModel>()->GetPriceForCard(*card);
    // Jumps to the event's last hour. It contains no local midnight, at which the shop's daily reset, instead of the event's end, would hide the
    // card.
    Engine::Clock::Jump(attempts->GetEventFinishTime().TotalSeconds() - 3600);
    open();
    openFirstCard("LimitedAttemptPanel");
    const auto detail = Find("ShopScreen").Child("CardDetail");
    press(detail.Child("BuyObject/PurchaseButton").Path());
    EXPECT_EQ(gems(), 5000 - price);
    EXPECT_TRUE(Logic::Saved<Logic::CardsDataModel>()->OwnedCards.Has(card->ID));
    // One second after the end, both the shelf and the open details must be gone, although the
    // player has pressed nothing.
    Engine::Clock::Jump(attempts->GetEventFinishTime().TotalSeconds() + 1);
    Wait(0.5f);
    EXPECT_FALSE(panel("LimitedAttemptPanel").Active());
    EXPECT_FALSE(detail.Active());

    // A reference, so the check after the next event has begun reads the current number and not
    // the one from now.
    const auto& sold = Logic::Saved<Logic::ShopDataModel>()->CardPurchaseTallys;
    EXPECT_EQ(sold.at(Logic::ShopDataModel::LimitedAttemptTally), 1);
    // Goes forward one day (86,400 s) at a time until another event is active, and gives up after
    // 60 days so that a missing event fails the test instead of blocking it.
    for (int days = 0; days < 60 && !attempts->GetCurrentActiveLimitedAttemptData(); ++days) {
        Engine::Clock::Jump(86400);
        LearnDate();
    }
    ASSERT_TRUE(attempts->GetCurrentActiveLimitedAttemptData());
    EXPECT_EQ(sold.at(Logic::ShopDataModel::LimitedAttemptTally), 0) << "the card of the next event counts as sold";
}

TEST_F(Shop, PricesAppearInTheShopWhenTheAppStoreIsConnected) {
    // Set before the game starts, so that it applies to the first connection. The test doesn't use
    // `startWith`, because a `Till` would have a price at once.
    Script("store.open", "8");
    StartInMenu();
    open();
    const auto price = [] { return TextOf(Offer + "/PurchaseButton/Label"); };
    EXPECT_EQ(price(), "N/A");
    EXPECT_TRUE(StepUntil([&] { return price() != "N/A"; }, 10));
}

TEST_F(Shop, AnOfferAppearsInTheOpenShopAndDisappearsWhenItEnds) {
    startWith(500);
    auto& all = Logic::MetaData::Instance->AllSpecialOffers;
    // Emptied before the shop opens, so that the page starts without a shelf for offers and with a
    // tab that can't be pressed.
    all.clear();
    const auto& reward = *Logic::MetaData::Instance->AllRewardOrders.front();
    const auto shop = Logic::Saved<Logic::ShopDataModel>();
    open();
    EXPECT_FALSE(panel("SpecialOffersPanel").Active());
    EXPECT_FALSE(Press(FindObject("ShopScreen/Tabs/BundleButton").Path()));
    const auto topOfCoins = [] { return Engine::Rect::Of(panel("SoftCurrencyPanel")).OnScreen().Max.Y; };
    const float before = topOfCoins();
    shop->AddRewardedOfferBundle(reward);
    EXPECT_TRUE(panel("SpecialOffersPanel").Active()) << "an offer that was added while the shop is open isn't shown";
    Wait(0.1f);
    // The coins lie below the offers and Y grows upwards, so they must move down by more than 100
    // pixels. A smaller shift would mean that the empty shelf had already taken up its space.
    EXPECT_LT(topOfCoins(), before - 100) << "a hidden offer takes up space in the shop";
    // Ends the offer one second from now, while the shop is open. The shelf has to disappear
    // without a press, and the entry has to be removed as well.
    shop->RewardOffersEndUtcTimes.At(reward.ID) = Engine::Clock::UtcNow() + Engine::TimeSpan::FromSeconds(1);
    Wait(1.1f);
    EXPECT_FALSE(panel("SpecialOffersPanel").Active());
    EXPECT_FALSE(shop->RewardOffersEndUtcTimes.Has(reward.ID));
}

TEST_F(Shop, TheOffersPopUpClosesWhenTheShownOfferEnds) {
    StartInMenu();
    const auto& reward = Logic::MetaData::Instance->AllRewardOrders.front();
    const auto popUp = Globals::PopUps->GetPopup<Logic::BundlePopUpScreenPresenter>();
    ASSERT_TRUE(StepUntil([&] { return popUp->IsDeleted(); }));
    popUp->Value->SetupForLevelReveal(reward);
    Globals::PopUps->Show(popUp->Value);
    Wait(0.5f);
    ASSERT_TRUE(Globals::PopUps->IsShowing(PopUpScreenType::Bundle));
    // The end is moved after the pop-up has opened, so the pop-up has to follow the current end
    // time and not one that it read at the start.
    Logic::Saved<Logic::ShopDataModel>()->RewardOffersEndUtcTimes.At(reward->ID) = Engine::Clock::UtcNow() + Engine::TimeSpan::FromSeconds(1);
    Wait(1.1f);
    EXPECT_FALSE(Globals::PopUps->IsShowingPopUp());
}

TEST_F(Shop, AnOfferWhoseExtraValueIsZeroOrUnknownIsCalledLimited) {
    startWith(500);
    const auto offer = std::dynamic_pointer_cast<Logic::SpecialOfferData>(Logic::Offers::Running().front());
    ASSERT_TRUE(offer);
    Logic::MetaData::Instance->AllSpecialOffers = {offer};
    offer->_SashMessage = "en-US;{value}% MORE!;";
    // `{value}` is replaced by the percentage, or the whole text gives way to "LIMITED TIME" when
    // there is none to show.
    offer->HardCurrency = 600;
    offer->SoftCurrency = 0;
    offer->KitBagIndex = 0;
    // 600 gems instead of the usual 500 are 100 more, which is 20%. With a usual value of 600 the
    // extra is 0%, and with 0 there is nothing to compare with. Coins and bag are set to 0 above,
    // so only the gems count.
    for (const auto& [usualGems, sash] : {std::pair(500u, "20% MORE!"), std::pair(600u, "LIMITED TIME"), std::pair(0u, "LIMITED TIME")}) {
        offer->BaseGemsValue = usualGems;
        // The shop is left and opened again for each value, so that the offer is displayed anew.
        ASSERT_TRUE(GoTo(FrontEndScreenType::Shop));
        EXPECT_EQ(TextOf(Offer + "/Sash/Text"), sash) << usualGems;
        ASSERT_TRUE(GoTo(FrontEndScreenType::MainMenu));
    }
}

TEST_F(Shop, TheContentsOfAnOfferCanBeViewedButNotBoughtSeparately) {
    startWith(5000);
    // A reference into the table, so the card becomes part of the reward itself. This has to
    // happen before the offer is added to the shop.
    auto& reward = *Logic::MetaData::Instance->AllRewardOrders.front();
    reward.CardID = 2;
    reward.CardQuantity = 2;
    reward.CardIndex = 4; // the card is the last of the four parts
    Logic::Saved<Logic::ShopDataModel>()->AddRewardedOfferBundle(reward);
    open();
    EXPECT_EQ(TextOf(Offer + "/Parts/Row/Part2/InfoButton/AmountText"), std::to_string(reward.HardCurrency));
    press(Offer + "/Parts/Row/Part1/InfoButton");
    ASSERT_TRUE(WaitFor(PopUpScreenType::Gacha));
    EXPECT_TRUE(Find("CoinsEarnedText").IsActiveInScene()) << "the coins in the offer's bag aren't shown";
    Globals::PopUps->DismissCurrentPopup();
    Wait(0.5f);
    press(Offer + "/Parts/Row/Part4/InfoButton");
    Wait(0.5f);
    const auto detail = Find("ShopScreen").Child("CardDetail");
    EXPECT_TRUE(detail.Active());
    // The card belongs to the offer, so its details open without the part that has the price and
    // the purchase button.
    EXPECT_FALSE(detail.Child("BuyObject").Active());
    PressBack(); // agreed: only the details of a card that is for sale reserve the back key
    ASSERT_TRUE(WaitFor(FrontEndScreenType::MainMenu)) << "the back key hasn't led from a card's details in the shop to the main menu";
    Wait(0.5f);
    open();
    // Leaving the shop must also close the details, or they would cover the page on the next
    // visit.
    EXPECT_FALSE(detail.Active());
}

TEST_F(Shop, TheKitBagOfAnOfferDoesntOpenInTheMenuIfThePlayerLeavesTheShopWhileItLoads) {
    StartInMenu();
    Logic::Saved<Logic::ShopDataModel>()->AddRewardedOfferBundle(*Logic::MetaData::Instance->AllRewardOrders.front());
    open();
    // Both taps end in the same frame, so the bag's pop-up is requested just as the player leaves
    // the shop.
    touchAll({Offer + "/Parts/Row/Part1/InfoButton", "HomeButton"});
    ASSERT_TRUE(WaitFor(FrontEndScreenType::MainMenu));
    // Gives the late pop-up one second to appear. `WaitFor` has to run out of time here.
    EXPECT_FALSE(WaitFor(PopUpScreenType::Gacha, 1));
}

/// The player taps the offer's kit bag and its price at the same time, so the bag's pop-up is still loading when the purchase begins.
TEST_F(Shop, NoOtherPopUpReplacesThePopUpThatWaitsForTheStore) {
    StartInMenu();
    Logic::Saved<Logic::ShopDataModel>()->AddRewardedOfferBundle(*Logic::MetaData::Instance->AllRewardOrders.front());
    open();
    touchAll({Offer + "/Parts/Row/Part1/InfoButton", Offer + "/PurchaseButton"});
    ASSERT_TRUE(WaitFor(PopUpScreenType::Waiting));
    bool hasBag = false;
    ASSERT_TRUE(StepUntil([&] {
        // Looks at each step and remembers what it sees, because a bag that appears briefly and is
        // replaced would be missed by a single check at the end.
        hasBag |= Globals::PopUps->IsShowing(PopUpScreenType::Gacha);
        return Globals::PopUps->IsShowing(PopUpScreenType::PurchaseConfirmation);
    }));
    EXPECT_FALSE(hasBag);
    Globals::PopUps->DismissCurrentPopup();
    // The bag must not turn up late either, after the confirmation has been closed.
    Wait(1);
    EXPECT_FALSE(Globals::PopUps->IsShowingPopUp());

    View::GoToStorePopUpHelper::DisplayGoToStoreForGemsPopUp(false); // is still loading when the pop-up that waits for the store opens
    Globals::PopUps->Show(PopUpScreenType::Waiting);
    Wait(0.5f);
    EXPECT_TRUE(Globals::PopUps->IsShowing(PopUpScreenType::Waiting));
}

TEST_F(Shop, ABoughtOfferGivesItsCoinsAndItsBagAndCantBeBoughtAgain) {
    StartInMenu();
    const auto& bought = *Logic::MetaData::Instance->AllRewardOrders.front();
    Logic::Saved<Logic::ShopDataModel>()->AddRewardedOfferBundle(bought);
    const auto coins = Globals::ConsumablesManager->GetSoftCurrencyAmount();
    open();
    press(Offer + "/PurchaseButton");
    ASSERT_TRUE(WaitFor(PopUpScreenType::PurchaseConfirmation));
    Globals::PopUps->DismissCurrentPopup();
    Wait(1);
    // The bag isn't opened at once but queued for the reward screen, so its type can be checked
    // without looking at its random contents.
    const auto& bags = Globals::ScreenModels->GetDataModel<Logic::GachaRewardsScreenModel>()->GachaOpenings;
    ASSERT_EQ(bags.size(), 1u);
    EXPECT_EQ(bags.front().Box().BoxType, bought.KitBagType);
    EXPECT_GE(Globals::ConsumablesManager->GetSoftCurrencyAmount(), coins + bought.SoftCurrency); // the bag also contains coins
    EXPECT_FALSE(Logic::Saved<Logic::ShopDataModel>()->RewardOffersEndUtcTimes.Has(bought.ID));
}

/// Returns the number of draw calls that the current screen needs.
int drawCalls() {
    // Each call of `Add` counts as one draw call. Nothing has to be painted, so everything else is
    // left to `BlankPainter`.
    struct Counter final : BlankPainter {
        void Add(const Engine::UiDraw&) override { ++Draws; }
        int Draws = 0;
    } counter;
    Engine::Surface::Current().Draw(counter);
    return counter.Draws;
}

TEST_F(Shop, TheShopPageNeedsAtMost60DrawCallsAtAnyScrollPosition) {
    startWith(5000);
    Logic::Saved<Logic::ShopDataModel>()->AddRewardedOfferBundle(*Logic::MetaData::Instance->AllRewardOrders.front());
    open();
    // A wide and a narrower display of the same height, because the width decides how many items
    // are visible side by side.
    for (const float width : {2500.f, 1500.f}) {
        Engine::Display().Size = {width, 1125};
        for (int i = 0; i <= 10; ++i) {
            // Eleven positions from 0 to 1 in steps of 0.1. The step that follows applies the
            // position before the calls are counted.
            Find("ShopScreen").Child("Page").Get<Engine::ScrollArea>()->SetScrollPosition({0, static_cast<float>(i) / 10});
            Engine::App::Step(1 / 60.f);
            EXPECT_LE(drawCalls(), 60) << width << " pixels wide: too many draw calls at this scroll position (in tenths of the page): " << i;
        }
    }
}

TEST_F(Shop, TheBackKeyClosesAPopUpThenTheCardsDetailsBehindItAndThenTheShop) {
    startWith(5000);
    open();
    openFirstCard("CardsPanel");
    // Both objects are found once and kept, so the checks below can ask for their state even while
    // they are hidden.
    const auto card = Find("ShopScreen").Child("CardDetail"), bubble = card.Child("Figures/Inside/Help/tipPopupObject");
    Globals::PopUps->Show(PopUpScreenType::PurchaseConfirmation); // as when a postponed payment arrives while the card is open
    ASSERT_TRUE(WaitFor(PopUpScreenType::PurchaseConfirmation));
    PressBack();
    EXPECT_FALSE(Globals::PopUps->IsShowingPopUp());
    EXPECT_TRUE(card.Active()) << "the back key has closed a card's details together with the pop-up in front of them";

    Wait(0.5f);
    press("ShopScreen/CardDetail/Figures/Inside/Help/tipPopupButton");
    Wait(0.5f);
    EXPECT_TRUE(bubble.IsActiveInScene());
    PressBack();
    Wait(0.6f);
    EXPECT_FALSE(card.Active());
    // Asks for the bubble's own state. `IsActiveInScene` would be false anyway once the card
    // around it is hidden, but the bubble would be back when the next card opens.
    EXPECT_FALSE(bubble.Active()) << "the help text is still open after its card was closed";
    PressBack();
    EXPECT_TRUE(WaitFor(FrontEndScreenType::MainMenu));
}

TEST_F(Shop, AllContentsOfAnOfferAreGreyWhileAPurchaseIsPending) {
    StartInMenu();
    auto& reward = *Logic::MetaData::Instance->AllRewardOrders.front();
    reward.CardID = 14;
    reward.CardQuantity = 5;
    reward.CardIndex = 4;
    Logic::Saved<Logic::ShopDataModel>()->AddRewardedOfferBundle(reward);
    open();
    // The pending product isn't the offer's own, so any pending purchase has to turn the offer
    // grey.
    Logic::Saved<Logic::ShopDataModel>()->AddPendingPurchase(std::make_shared<Logic::PendingPurchaseData>("another", 1, "FromStore"));
    Wait(0.1f);
    const auto greyParts = [](const Engine::SceneObject& offer) {
        int grey = 0;
        for (const auto& part : offer.Child("Parts/Row").Children())
            for (const char* picture : {"InfoButton/Picture", "InfoButton/Card/Ground/Picture"})
                if (part.Child(picture).IsActiveInScene() && part.Child(picture).Get<Engine::Image>()->Shading()) ++grey;
        return grey;
    };
    EXPECT_EQ(greyParts(FindObject(Offer)), 4) << "not all four parts of the offer are grey: bag, gems, coins and card";
    EXPECT_LE(drawCalls(), 60) << "the grey images need too many draw calls";

    // The pop-up may still be loading, so it is filled and shown when it arrives. It has to be
    // grey from the start, because the purchase was already pending before it opened.
    On(Globals::PopUps->GetPopup<Logic::BundlePopUpScreenPresenter>()->Arrived, [](const Engine::Ref<Logic::BundlePopUpScreenPresenter>& popUp) {
        popUp->SetupMultiOfferUpsell(Logic::Offers::Running());
        Globals::PopUps->Show(popUp);
    });
    Wait(0.5f);
    EXPECT_EQ(greyParts(Find("BundlePopUpScreen").Child("Bundle/Offer")), 4);
}

/// Each event contains the player's balance, which would be wrong if the contents were logged first.
TEST_F(Shop, ThePriceOfABagIsLoggedBeforeItsContents) {
    Engine::Device().Platform = Engine::Platform::Android; // analytics are sent only on phones
    startWith(5000);
    open();
    auto& events = AnalyticsService().Events;
    // Drops what was logged up to here, so the order below comes from the purchase of the bag
    // alone.
    events.clear();
    buyBag(1);
    ASSERT_TRUE(WaitFor(FrontEndScreenType::GachaReward));
    std::string order;
    for (const auto& event : events)
        if (event.Name.ends_with("_virtual_currency")) order += event.Name.front();
    EXPECT_TRUE(order.starts_with("se")) << order; // spend, earn
}

TEST_F(Shop, AnOfferDisappearsWhenThePlayerBuysACardThatMakesItsCardsUseless) {
    startWith(50'000);
    // Without other offers, the shelf is visible only because of the reward that is added below.
    Logic::MetaData::Instance->AllSpecialOffers.clear();
    const auto card = Logic::Saved<Logic::ShopDataModel>()->GetCardsforSale().at(0);
    const auto cards = Logic::Saved<Logic::CardsDataModel>();
    cards->AddCards(card->ID, 1);
    auto& reward = *Logic::MetaData::Instance->AllRewardOrders.front();
    reward.CardID = card->ID;
    // The offer contains exactly as many copies as the player still needs. After buying one copy
    // the player needs one fewer, so the offer would contain a copy too many.
    reward.CardQuantity = static_cast<std::uint32_t>(cards->OwnedCards.At(card->ID)->CopiesNeeded());
    Logic::Saved<Logic::ShopDataModel>()->AddRewardedOfferBundle(reward);
    open();
    EXPECT_TRUE(panel("SpecialOffersPanel").Active());
    openFirstCard("CardsPanel");
    press("ShopScreen/CardDetail/BuyObject/PurchaseButton");
    // The shop stays open during the purchase, so the shelf has to disappear in response to it and
    // not on the next visit.
    EXPECT_FALSE(panel("SpecialOffersPanel").Active());
}
}
