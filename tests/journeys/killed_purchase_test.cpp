// Kills the app at any moment of a purchase for real money, from the tap until the store has received the confirmation. After the next start, the
// player must get what he has paid for exactly once, and nothing else, and can buy again.
//   PURCHASE_KILLS=1000 build/debug/test_journeys --gtest_filter='*KilledPurchase*'    kills the app after each frame that has changed a file
#include "engine/core/json.h"
#include "tests/journeys/kills.h"
#include "tests/journeys/purchases.h"

using namespace Engine;
using Logic::Globals;

namespace {

struct Kind {
    const char* Name;
    Ware (*Bought)();
    const char* AnswersAfter; // response time of the web service in seconds
};

struct KilledPurchase : BuyingTest, testing::WithParamInterface<Kind> {};

TEST_P(KilledPurchase, APaymentIsDeliveredExactlyOnceNoMatterWhenTheAppIsKilled) {
    StartInMenu();
    ASSERT_TRUE(Ui::StepUntil(IsStoreOpen));
    ASSERT_TRUE(Settle());
    const auto ware = GetParam().Bought();
    const auto before = ware.Has(), after = before + ware.Gives;
    const auto save = Globals::RemotePlayerData->SaveAsync();
    ASSERT_TRUE(Ui::StepUntil([&] { return save->IsDeleted(); }));
    Wait(1);

    Script("web_service.seconds", GetParam().AnswersAfter);
    int paidAt = 0; // the frame in which the store has received the payment
    Moments moments([&](bool) {
        if (paidAt == 0 && Files::Exists("standin-store.json") && Files::ReadText("standin-store.json").find(ware.Product) != std::string::npos)
            paidAt = moments.Frames();
    });
    ASSERT_TRUE(Buy(ware));
    ASSERT_TRUE(WaitFor(Logic::PopUpScreenType::PurchaseConfirmation));
    Wait(0.5f);
    Globals::PopUps->DismissCurrentPopup();
    Wait(3);
    ASSERT_EQ(ware.Has(), after);
    ASSERT_GT(paidAt, 0);
    End();
    Script("web_service.seconds", "0");

    const auto look = [&](const Moment& moment) {
        if (!WaitFor(Logic::SectionType::FrontEnd, 60) || !Ui::StepUntil(IsStoreOpen)) return 1;
        Pass(1);
        if (moment.Frame < paidAt) { // nothing was paid, so the store reports nothing: wait until the purchase expires
            Clock::Jump(36 * 60);
            Pass(75);
        }
        if (!Settle()) return 2;
        const auto has = ware.Has();
        if (has != (moment.Frame < paidAt ? before : after)) return has == before ? 3 : 4;
        const auto gems = Wares::Gems();
        const auto had = gems.Has();
        return Buy(gems) && Settle() && gems.Has() == had + gems.Gives ? 0 : 5;
    };
    StartAgainAfter(
        moments.Take(), KillsWanted("PURCHASE_KILLS", 3), look,
        "1: the game doesn't start, 2: the purchase stays pending, 3: the product was paid but not delivered, 4: the delivered amount is wrong, "
        "5: the next purchase fails");
}
INSTANTIATE_TEST_SUITE_P(ForMoney, KilledPurchase,
                         testing::Values(Kind{"Gems", Wares::Gems, "0"}, Kind{"GemsOnASilentNetwork", Wares::Gems, "1000"},
                                         Kind{"Offer", Wares::Offer, "0"}, Kind{"OfferOnASlowNetwork", Wares::Offer, "1"},
                                         Kind{"Attempts", Wares::Attempts, "0"}),
                         [](const auto& one) { return std::string(one.param.Name); });

/// The player buys the same product twice. When he pays the second time, the first payment still waits for approval, for example by a parent.
struct KilledTwice : BuyingTest {};

TEST_F(KilledTwice, TwoPaymentsForTheSameProductAreBothDeliveredNoMatterWhenTheAppIsKilled) {
    StartInMenu();
    ASSERT_TRUE(Ui::StepUntil(IsStoreOpen));
    ASSERT_TRUE(Settle());
    const auto ware = Wares::Gems();
    const auto before = ware.Has();
    std::set<std::string> orders;
    std::vector<std::int64_t> ordered; // number of orders that the store had received after each frame
    Moments moments([&](bool isNew) {
        if (isNew && Files::Exists("standin-store.json")) {
            const auto store = Json::Parse(Files::ReadText("standin-store.json"));
            for (const char* kind : {"paid", "put_off"})
                for (const auto& [transaction, product] : store.At(kind).Members) orders.insert(transaction);
        }
        ordered.push_back(static_cast<std::int64_t>(orders.size()));
    });
    Script("store.buy", "defer");
    Script("store.decides", "120");
    ASSERT_TRUE(Buy(ware));
    Clock::Jump(36 * 60);
    Pass(75);
    ASSERT_TRUE(Settle());
    Script("store.buy", "deliver");
    ASSERT_TRUE(Buy(ware));
    Pass(60);
    ASSERT_TRUE(Settle());
    Wait(3);
    ASSERT_EQ(ware.Has(), before + 2 * ware.Gives);
    End();

    const auto look = [&](const Moment& moment) {
        if (!WaitFor(Logic::SectionType::FrontEnd, 60) || !Ui::StepUntil(IsStoreOpen)) return 1;
        Pass(2);
        Clock::Jump(36 * 60); // a purchase that never reached the store expires
        Pass(75);
        if (!Settle(8)) return 2;
        // by now, all payments have been approved
        return ware.Has() == before + ware.Gives * ordered.at(static_cast<std::size_t>(moment.Frame - 1)) ? 0 : 3;
    };
    StartAgainAfter(moments.Take(), KillsWanted("PURCHASE_KILLS", 4), look,
                    "1: the game doesn't start, 2: a purchase stays pending, 3: the delivered amount doesn't match the payments");
}
}
