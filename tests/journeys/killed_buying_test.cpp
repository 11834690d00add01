// Kills the app at any moment of a purchase that the player pays with gems. After the next start, the player must either have paid and received the
// goods, or neither.
//   BUYING_KILLS=1000 build/debug/test_journeys --gtest_filter='*Buying*'    kills the app after each frame that has changed a file
#include "engine/scene/scenes.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/gacha_data_model.h"
#include "tests/journeys/kills.h"

using namespace Engine;
using Logic::ConsumableType;
using Logic::Globals;

namespace {

using Purse = std::array<std::int64_t, 3>; // gems, coins and copies of cards

Purse purse() {
    std::int64_t copies = 0;
    for (const auto& [id, card] : Logic::Saved<Logic::CardsDataModel>()->OwnedCards) copies += card->CardsCollected;
    return {Globals::ConsumablesManager->GetHardCurrencyAmount(), Globals::ConsumablesManager->GetSoftCurrencyAmount(), copies};
}

struct ShelfWare {
    const char *Name, *Tab, *Shelf, *Where, *Button;
    std::size_t Place = 0; // index of the item on its shelf; the item must cost gems
};

struct Buying : GameTest, testing::WithParamInterface<ShelfWare> {};

TEST_P(Buying, PaymentAndGoodsAreSavedTogetherNoMatterWhenTheAppIsKilled) {
    StartInMenu();
    Logic::Saved<Logic::WalletDataModel>()->Consumables.At(ConsumableType::HardCurrency).Value = 5000;
    const auto save = Globals::RemotePlayerData->SaveAsync();
    ASSERT_TRUE(Ui::StepUntil([&] { return save->IsDeleted(); }));
    const auto press = [](const std::string& root, const std::string& below) {
        PressButton(Scenes::Find(root).Child(below).Path());
        Wait(0.6f);
    };
    press("BottomNavigationButtons", "StoreButton");
    ASSERT_TRUE(Ui::StepUntil([] { return Scenes::Find("ShopScreen").IsActiveInScene(); }));
    Wait(1);
    press("ShopScreen", std::string("Tabs/") + GetParam().Tab);
    const auto before = purse();
    Moments moments;
    const std::string shelf = std::string("Page/Content/") + GetParam().Shelf + "/Shelf/Content/";
    press("ShopScreen",
          shelf + Scenes::Find("ShopScreen").Child(shelf.substr(0, shelf.size() - 1)).Children().at(GetParam().Place).Name() + "/PurchaseButton");
    press(GetParam().Where, GetParam().Button);
    Wait(3);
    const auto after = purse();
    ASSERT_LT(after[0], before[0]);
    ASSERT_GT(after[1] + after[2], before[1] + before[2]);
    End();

    const auto look = [&](const Moment&) {
        if (!Ui::StepUntil(HasStarted, 60)) return 1;
        return purse() == before || purse() == after ? 0 : 2;
    };
    StartAgainAfter(moments.Take(), KillsWanted("BUYING_KILLS", 3), look,
                    "1: the game doesn't start, 2: only the payment or only the goods were saved");
    Start();
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd));
    EXPECT_EQ(purse(), after) << "the purchase was lost when the app was closed";
}
INSTANTIATE_TEST_SUITE_P(Wares, Buying,
                         testing::Values(ShelfWare{"Coins", "CoinsButton", "SoftCurrencyPanel", "ConfirmSoftPurchasePopUpScreen",
                                                   "Panel/Footer/PurchaseButton"},
                                         ShelfWare{"Card", "CardsButton", "CardsPanel", "ShopScreen", "CardDetail/BuyObject/PurchaseButton"},
                                         ShelfWare{"Bag", "GachaButton", "BagsPanel", "KitBagContentsPopUp", "Panel/Footer/PurchaseButton", 1}),
                         [](const auto& one) { return std::string(one.param.Name); });
}
