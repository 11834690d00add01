// The app ends at any moment of a purchase for money, from the touch until the store has its confirmation. Whatever the player has paid by then
// he gets, once; what he hasn't paid he doesn't get, and he can buy again.
//   PURCHASE_KILLS=1000 build/debug/test_journeys --gtest_filter='*KilledPurchase*'    after every frame that left another disk behind
#include "engine/core/json.h"
#include "tests/journeys/kills.h"
#include "tests/journeys/purchases.h"

using namespace Engine;
using Logic::Globals;

namespace {

struct Kind {
    const char* Name;
    Ware (*Bought)();
    const char* AnswersAfter; // the web service
};

struct KilledPurchase : BuyingTest, testing::WithParamInterface<Kind> {
    ~KilledPurchase() override { Config::Set(PaceKey, "0"); }
    static constexpr const char* PaceKey = "script.web_service.seconds";
};

TEST_P(KilledPurchase, GivesWhatWasPaidOnceWhereverItIsKilled) {
    StartInMenu();
    ASSERT_TRUE(Ui::StepUntil(IsStoreOpen));
    ASSERT_TRUE(Settle());
    const auto ware = GetParam().Bought();
    const auto before = ware.Has(), after = before + ware.Gives;
    const auto save = Globals::RemotePlayerData->SaveAsync();
    ASSERT_TRUE(Ui::StepUntil([&] { return save->IsDeleted(); }));
    Wait(1);

    Config::Set(PaceKey, GetParam().AnswersAfter);
    int frame = 0, paidAt = 0;
    auto watch = std::make_unique<Moments>([&](bool) {
        ++frame;
        if (paidAt == 0 && Files::Exists("standin-store.json") && Files::ReadText("standin-store.json").find(ware.Product) != std::string::npos)
            paidAt = frame;
    });
    ASSERT_TRUE(Buy(ware));
    ASSERT_TRUE(Ui::StepUntil([] { return Globals::PopUps->IsShowing(Logic::PopUpScreenType::PurchaseConfirmation); }));
    Wait(0.5f);
    Globals::PopUps->DismissCurrentPopup();
    Wait(3);
    ASSERT_EQ(ware.Has(), after);
    ASSERT_GT(paidAt, 0);
    const auto moments = std::exchange(watch->All, {});
    watch.reset();
    End();
    Config::Set(PaceKey, "0");

    const char* wanted = std::getenv("PURCHASE_KILLS");
    const auto look = [&](const Moment& moment) {
        if (!WaitFor(Logic::SectionType::FrontEnd, 60) || !Ui::StepUntil(IsStoreOpen)) return 1;
        Pass(1);
        if (moment.Frame < paidAt) { // nobody paid, so the store is silent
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
    StartAgainAfter(moments, wanted ? std::stoul(wanted) : 3, look,
                    "1: the game doesn't open, 2: it waits for ever, 3: paid and not given, 4: another amount, 5: no next purchase");
}
INSTANTIATE_TEST_SUITE_P(ForMoney, KilledPurchase,
                         testing::Values(Kind{"Gems", Wares::Gems, "0"}, Kind{"GemsOnASilentNetwork", Wares::Gems, "1000"},
                                         Kind{"Offer", Wares::Offer, "0"}, Kind{"OfferOnASlowNetwork", Wares::Offer, "1"},
                                         Kind{"Attempts", Wares::Attempts, "0"}),
                         [](const auto& one) { return std::string(one.param.Name); });

/// The same product twice: one order waits for somebody's consent while the next one is paid.
struct KilledTwice : BuyingTest {};

TEST_F(KilledTwice, GivesBothPaymentsWhereverItIsKilled) {
    StartInMenu();
    ASSERT_TRUE(Ui::StepUntil(IsStoreOpen));
    ASSERT_TRUE(Settle());
    const auto ware = Wares::Gems();
    const auto before = ware.Has();
    std::set<std::string> orders;
    std::vector<std::int64_t> ordered; // after each frame
    auto watch = std::make_unique<Moments>([&](bool isNew) {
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
    const auto moments = std::exchange(watch->All, {});
    watch.reset();
    End();

    const char* wanted = std::getenv("PURCHASE_KILLS");
    const auto look = [&](const Moment& moment) {
        if (!WaitFor(Logic::SectionType::FrontEnd, 60) || !Ui::StepUntil(IsStoreOpen)) return 1;
        Pass(2);
        Clock::Jump(36 * 60); // a wish that never reached the store
        Pass(75);
        if (!Settle(8)) return 2;
        return ware.Has() == before + ware.Gives * ordered.at(static_cast<std::size_t>(moment.Frame - 1)) ? 0 : 3; // all are agreed to in the end
    };
    StartAgainAfter(moments, wanted ? std::stoul(wanted) : 4, look, "1: the game doesn't open, 2: it waits for ever, 3: not what was paid");
}
}
