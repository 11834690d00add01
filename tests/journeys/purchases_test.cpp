// Tests that a player gets what he has paid for exactly once, whatever happens between payment and delivery. A player who hasn't paid gets nothing,
// and can buy again.
#include "engine/core/services.h"
#include "engine/services/stand_ins.h"
#include "host/open_screen.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/shop/offers.h"
#include "tests/journeys/purchases.h"

using namespace Engine;
using Logic::Globals;

namespace {

// One scenario for the test below: `Store` is applied just before the order, `Meanwhile` runs
// between the order and the final Settle, and `Deliveries` multiplies the ware's amount to give
// the expected gain.
struct Story {
    // Becomes part of the test's name, so GoogleTest needs it to be unique and made of letters,
    // digits and underscores.
    const char* Name;
    std::map<std::string, std::string> Store; // the settings "script.store.*"
    // A function instead of a finished Ware, because the table is built before a game runs, while
    // the functions in Wares read the loaded tables and the save.
    Ware (*Bought)();
    std::function<void(BuyingTest&)> Meanwhile;
    int Deliveries;
};

/// Lets all pending purchases expire, and waits until the next check marks them as declined.
void waitForTimeOut() {
    // The jump of 2160 s exceeds the 2100 s by a minute, so even a purchase made just before it is
    // expired.
    Clock::Jump(36 * 60); // a purchase expires after 35 minutes
    BuyingTest::Pass(75);
}

// A failed ASSERT leaves only this helper, so a caller continues with its next statement.
void start(BuyingTest& test) {
    test.Start();
    ASSERT_TRUE(GameTest::WaitFor(Logic::SectionType::FrontEnd));
}

void startAgain(BuyingTest& test) {
    test.End();
    start(test);
}

/// Restarts the game when the store has received the order.
void leaveAndComeBack(BuyingTest& test) {
    BuyingTest::Pass(2);
    startAgain(test);
}

void openSectionOfMatch() {
    const auto opened = Host::OpenScreen("GameRewards");
    ASSERT_TRUE(Ui::StepUntil([&] { return opened->IsDeleted(); }));
    ASSERT_EQ(Logic::CurrentSectionType(), Logic::SectionType::Game);
}

void comeBackFromMatch() {
    Globals::SectionController->TransitionToSection(Logic::SectionType::FrontEnd, "Test");
    ASSERT_TRUE(GameTest::WaitFor(Logic::SectionType::FrontEnd));
}

bool shows(Logic::PopUpScreenType popUp) { return Globals::PopUps->IsShowing(popUp); }

/// The phone's disk is full, so only the web service has the save with the purchase. Then the player continues with another save, which doesn't
/// contain the purchase. `hasStartedSince`: the game was started once in between.
void continueWithOtherSave(BuyingTest& test, bool hasStartedSince) {
    // Read before any further frame runs, so this copy predates the handling of the purchase. It
    // is written back at the end.
    const auto otherSave = Files::Read("webservice.db");
    Files::OnStep([](std::string_view step, const std::string& path) {
        if (step == "write" && path.find("standin-store") == std::string::npos) throw FileError("No space left");
    });
    EXPECT_TRUE(BuyingTest::Settle());
    BuyingTest::Pass(3); // until the web service has the save
    test.End();
    // The disk stays full until the game has ended, so that nothing written on the way out can
    // save the purchase on the phone.
    Files::OnStep({});
    if (hasStartedSince) {
        start(test);
        BuyingTest::Pass(3); // until the store has delivered the unconfirmed purchase again
        test.End();
    }
    // Must happen between End and start: no running game can then replace the file, and the next
    // start finds the other save.
    Files::Write("webservice.db", otherSave);
    start(test);
}

/// The file of the stand-in for the store, if it has no unconfirmed and no deferred purchases.
constexpr const char* EverythingConfirmed = R"({"paid":{},"put_off":{}})";

const Story stories[] = {
    {"Immediately", {}, Wares::Gems, {}, 1},
    {"AfterAMinute",
     {{"delay", "70"}},
     Wares::Gems,
     [](auto&) {
         // The store answers after 70 s. The checks fall at 50 s (still waiting), 65 s (the player
         // is free again, without an answer) and 75 s (the late answer is shown all the same).
         BuyingTest::Pass(50);
         EXPECT_TRUE(shows(Logic::PopUpScreenType::Waiting));
         BuyingTest::Pass(15);
         EXPECT_FALSE(Globals::PopUps->IsShowingPopUp()) << "a store that doesn't respond blocks the player for longer than a minute";
         BuyingTest::Pass(10);
         EXPECT_TRUE(shows(Logic::PopUpScreenType::PurchaseConfirmation));
     },
     1},
    {"InAMatch",
     {{"delay", "8"}},
     Wares::Gems,
     [](auto&) {
         // The answer comes after 8 s, within the 12 s spent in the match's section. It must stay
         // silent there and wait for the menu.
         openSectionOfMatch();
         BuyingTest::Pass(12);
         EXPECT_FALSE(Globals::PopUps->IsShowingPopUp());
         comeBackFromMatch();
         EXPECT_TRUE(GameTest::WaitFor(Logic::PopUpScreenType::PurchaseConfirmation)) << "the menu doesn't show the result of the purchase";
     },
     1},
    {"InTheNextRun", {{"buy", "next_run"}}, Wares::Offer, leaveAndComeBack, 1},
    {"Twice", {{"buy", "twice"}}, Wares::Gems, {}, 1},
    {"TwiceWithTheResultClosedInBetween",
     {{"buy", "twice"}},
     Wares::Offer,
     [](auto&) {
         // Closing the result here, before Settle does, lets a repeated delivery meet a purchase
         // that the player has already received. It must not add the contents again.
         EXPECT_TRUE(GameTest::WaitFor(Logic::PopUpScreenType::PurchaseConfirmation));
         Globals::PopUps->DismissCurrentPopup();
     },
     1},
    {"Never", {{"buy", "never"}}, Wares::Gems, [](auto&) { waitForTimeOut(); }, 0},
    {"NeverWithTheClockSetBack",
     {{"buy", "never"}},
     Wares::Gems,
     [](auto&) {
         // The later jump of 36 minutes doesn't make up for these 400 days, so the purchase still
         // seems to lie in the future. The final Settle succeeds only if the game gives up such a
         // purchase too.
         Clock::Jump(-400 * 86400.0);
         BuyingTest::Pass(75);
         waitForTimeOut();
     },
     0},
    {"Declined", {{"buy", "decline"}}, Wares::Gems, {}, 0},
    {"Cancelled",
     {{"buy", "cancel"}},
     Wares::Attempts,
     [](auto&) {
         // Checked before the test's own Settle, which closes pop-ups without complaint and would
         // hide an unwanted message.
         BuyingTest::Pass(2);
         EXPECT_FALSE(Globals::PopUps->IsShowingPopUp()) << "the player has closed the store's window, and reads a message about a failure";
         EXPECT_FALSE(BuyingTest::Shop().ArePurchasesPending());
     },
     0},
    {"AgainAfterTheDeliveryWasLost",
     {{"buy", "next_run"}},
     Wares::Gems,
     [](BuyingTest& test) {
         // The first order must expire and be settled, since a new one is refused while a purchase
         // is pending. Two orders but one payment explain the single delivery.
         waitForTimeOut();
         EXPECT_TRUE(BuyingTest::Settle());
         test.Script("store.buy", "deliver");
         EXPECT_TRUE(BuyingTest::Buy(Wares::Gems())); // the store delivers the first payment instead of taking a second one
         BuyingTest::Pass(2);
     },
     1},
    {"WithAnErrorInTheStore", {{"buy", "throw"}}, Wares::Gems, {}, 0},
    {"PostponedAndApproved",
     {{"buy", "defer"}, {"decides", "30"}},
     Wares::Attempts,
     [](auto&) {
         // The approval comes 30 s after the order: 3 s pass before the checks and 35 s after
         // them, 38 s in all.
         BuyingTest::Pass(3);
         EXPECT_TRUE(shows(Logic::PopUpScreenType::PendingTransaction));
         Globals::PopUps->DismissCurrentPopup();
         EXPECT_FALSE(BuyingTest::Buy(Wares::Gems())) << "a second purchase was accepted while the first one is pending";
         BuyingTest::Pass(35);
     },
     1},
    {"PostponedAndRefused", {{"buy", "defer"}, {"decides", "5"}, {"decision", "refuse"}}, Wares::Gems, [](auto&) { BuyingTest::Pass(10); }, 0},
    {"PostponedAndApprovedInTheNextRun", {{"buy", "defer"}}, Wares::Gems, leaveAndComeBack, 1},
    {"ApprovedWhileItsRefusalIsShown",
     {{"buy", "defer"}, {"decides", "110"}},
     Wares::Gems,
     [](auto&) {
         // Some 75 s pass here, which leaves the approval at 110 s still to come although the game
         // has already given up the purchase.
         waitForTimeOut();
         Globals::PopUps->DismissCurrentPopup();
         BuyingTest::GoTo(Logic::FrontEndScreenType::CardInventory);
         BuyingTest::GoTo(Logic::FrontEndScreenType::MainMenu);
         BuyingTest::Pass(1);
         // At little more than 76 s the refusal is on show. The next 40 s lead past 110 s, and the
         // open pop-up must then switch from the declined to the approved panel.
         EXPECT_TRUE(shows(Logic::PopUpScreenType::PurchaseConfirmation));
         EXPECT_TRUE(GameTest::IsShown("DeclinedPanel"));
         BuyingTest::Pass(40);
         EXPECT_TRUE(GameTest::IsShown("ApprovedPanel"));
     },
     1},
    {"ApprovedWhileAPopUpNeedsAnAnswer",
     {{"buy", "defer"}, {"decides", "10"}},
     Wares::Gems,
     [](auto&) {
         // The approval at 10 s falls into the 12 s during which the other pop-up is open. The
         // result has to queue behind it and appear once it is closed.
         BuyingTest::Pass(2);
         Globals::PopUps->DismissCurrentPopup();
         Globals::PopUps->Show(Logic::PopUpScreenType::DeleteInformation);
         BuyingTest::Pass(12);
         EXPECT_TRUE(shows(Logic::PopUpScreenType::DeleteInformation))
             << "a completed purchase has closed the pop-up about the deletion of the account";
         Globals::PopUps->DismissCurrentPopup();
         BuyingTest::Pass(2);
         EXPECT_TRUE(shows(Logic::PopUpScreenType::PurchaseConfirmation))
             << "the result of a purchase isn't shown after the pop-up that delayed it was closed";
     },
     1},
    {"ApprovedWhileACampaignIsAnnounced",
     {{"delay", "3"}},
     Wares::Gems,
     [](auto&) {
         // The store answers at 3 s, while the announcement is open from about 1 s to 6 s. The
         // result isn't expected right after the back button; the final Settle collects the
         // purchase.
         BuyingTest::Pass(1);
         Globals::PopUps->DismissCurrentPopup();
         Logic::Saved<Logic::CampaignDataModel>()->HasShownInitialCampaignLaunch = false;
         Globals::PopUps->Show(Logic::PopUpScreenType::Campaign);
         BuyingTest::Pass(5);
         EXPECT_TRUE(shows(Logic::PopUpScreenType::Campaign)) << "the result of a purchase has replaced the announcement of a campaign";
         GameTest::PressBack();
         EXPECT_FALSE(Globals::PopUps->IsShowingPopUp());
     },
     1},
    {"ResultClosedUnderTheLoadingScreen",
     {},
     Wares::Gems,
     [](auto&) {
         // Closing a result that is covered by the loading screen must not use it up: it has to
         // appear again when the screen is gone.
         Globals::LoadingScreenPresenter->SetActive(true);
         BuyingTest::Pass(2);
         EXPECT_TRUE(shows(Logic::PopUpScreenType::PurchaseConfirmation));
         Globals::PopUps->DismissCurrentPopup();
         BuyingTest::Pass(2);
         Globals::LoadingScreenPresenter->SetActive(false);
         BuyingTest::Pass(2);
         EXPECT_TRUE(shows(Logic::PopUpScreenType::PurchaseConfirmation)) << "the player has closed the result, but doesn't get what he has bought";
     },
     1},
    {"ApprovedWhileTheSameProductWasBoughtAgain",
     {{"buy", "defer"}, {"decides", "120"}},
     Wares::Attempts,
     [](BuyingTest& test) {
         // The first payment is approved at 120 s, after it has expired here and the second order
         // has been delivered. The player has paid twice, so both payments count and the story
         // expects two deliveries.
         waitForTimeOut();
         EXPECT_TRUE(BuyingTest::Settle());
         test.Script("store.buy", "deliver");
         EXPECT_TRUE(BuyingTest::Buy(Wares::Attempts()));
         BuyingTest::Pass(60);
         EXPECT_TRUE(shows(Logic::PopUpScreenType::PurchaseConfirmation))
             << "the result of a purchase isn't shown if an earlier purchase has timed out";
     },
     2},
    {"PaidWhileAnotherPaymentForTheProductIsRefused",
     {},
     Wares::Gems,
     [](auto&) {
         BuyingTest::Pass(2);
         EXPECT_TRUE(shows(Logic::PopUpScreenType::PurchaseConfirmation));
         // Reports a failure for the same product but with a different second value than the
         // successful payment. A match by product alone would turn the paid purchase into a
         // refused one.
         Globals::PurchaseManager->PurchaseProcessed.Raise({Wares::Gems().Product, "refused", ""}, false, "", "");
     },
     1},
    {"ApprovedAfterOfferAndPurchaseHaveExpired",
     {{"buy", "defer"}, {"decides", "100"}},
     Wares::Offer,
     [](auto&) {
         // After 40 days neither the offer nor the pending purchase is left. About 76 s have
         // passed when Settle returns, so the last 30 s lead past the approval at 100 s.
         Clock::Jump(40 * 86400.0);
         BuyingTest::Pass(75);
         EXPECT_TRUE(BuyingTest::Settle());
         BuyingTest::Pass(30);
     },
     1},
    {"OfferRemovedFromTheTables",
     {{"delay", "5"}},
     Wares::Offer,
     [](auto&) {
         // The delivery at 5 s falls into the 6 s without offers, so the contents have to come
         // from the purchase itself. The table belongs to a shared instance and is put back for
         // the checks that follow.
         auto& offers = Logic::MetaData::Instance->AllSpecialOffers;
         const auto all = std::exchange(offers, {});
         BuyingTest::Pass(6);
         EXPECT_TRUE(BuyingTest::Settle());
         offers = all;
     },
     1},
    {"OfferWhoseContentsAreMissingInTheSavedPurchase",
     {},
     [] {
         auto offer = Wares::Offer();
         // The capture calls the old `Order` before the assignment replaces it. The new order
         // keeps only the IDs and leaves out the bundle, so the contents must be found through the
         // offer.
         offer.Order = [full = offer.Order()] { return Logic::PendingPurchaseData(full.ProductID, full.RewardID, "FromPopup"); };
         return offer;
     },
     {},
     1},
    {"ApprovedWhenThePlayerCanNoLongerUseTheOffersCards",
     {{"buy", "defer"}, {"decides", "10"}},
     Wares::Offer,
     [](auto&) {
         const auto offer = BuyingTest::Shop().GetSpecialOffersForSale().at(0);
         const auto& card = Logic::Saved<Logic::CardsDataModel>()->OwnedCards.begin()->second;
         offer->CardID = card->CardID;
         // One copy more than the card can still take: if it needs 4, the offer holds 5. The count
         // below confirms that the offer no longer runs, yet the paid gems must arrive.
         offer->CardQuantity = static_cast<std::uint32_t>(card->CopiesNeeded() + 1);
         EXPECT_EQ(std::ranges::count(Logic::Offers::Running(), offer), 0);
         BuyingTest::Pass(12);
     },
     1},
    {"ApprovedAfterTheEvent",
     {{"buy", "defer"}, {"decides", "10"}},
     Wares::Attempts,
     [](auto&) {
         // One second past the end of the event, before the approval at 10 s. Attempts that were
         // paid for must be added even then.
         Clock::Jump(Logic::Saved<Logic::LimitedAttemptDataModel>()->GetEventFinishTime().TotalSeconds() + 1);
         BuyingTest::Pass(12);
     },
     1},
    {"WebServiceDown",
     {},
     Wares::Offer,
     [](BuyingTest& test) {
         // The service returns only after the game has ended, so the purchase must survive the
         // restart through what was saved on the phone.
         test.Script("web_service", "down");
         EXPECT_TRUE(BuyingTest::Settle());
         test.End();
         test.Script("web_service", "");
         start(test);
     },
     1},
    {"DiskFullAndWebServiceDown",
     {},
     Wares::Gems,
     [](BuyingTest& test) {
         test.Script("web_service", "down");
         BuyingTest::FillDisk("RemoteSaveBackUp");
         EXPECT_TRUE(BuyingTest::Settle());
         // With neither place to save, the purchase must stay unconfirmed at the store. The next
         // start, with disk and service restored, then gets it delivered again.
         EXPECT_NE(Files::ReadText("standin-store.json"), EverythingConfirmed)
             << "the store has received the confirmation, although the purchase isn't saved anywhere";
         test.End();
         Files::OnStep({});
         test.Script("web_service", "");
         start(test);
     },
     1},
    {"DiskFullThenAnotherSave", {}, Wares::Gems, [](BuyingTest& test) { continueWithOtherSave(test, false); }, 1},
    {"DiskFullThenAnotherSaveAfterARestart", {}, Wares::Gems, [](BuyingTest& test) { continueWithOtherSave(test, true); }, 1},
    {"SaveReloadedMeanwhile",
     {{"delay", "3"}},
     Wares::Gems,
     [](auto&) {
         // Each call of `load` starts a new read and runs frames until it is done. The first meets
         // a purchase without an answer, the second a result that the player hasn't closed yet.
         const auto load = [] { return Ui::StepUntil([read = Globals::RemotePlayerData->LoadAsync()] { return read->IsDeleted(); }, 30); };
         EXPECT_TRUE(load());
         BuyingTest::Pass(4);
         EXPECT_TRUE(shows(Logic::PopUpScreenType::PurchaseConfirmation));
         EXPECT_TRUE(load());
     },
     1},
};

// WithParamInterface adds only the parameter, because the fixture already derives from
// testing::Test through GameTest.
struct Purchases : BuyingTest, testing::WithParamInterface<Story> {};

TEST_P(Purchases, APurchaseIsDeliveredExactlyOnceIfItWasPaid) {
    const Story& story = GetParam();
    StartInMenu();
    ASSERT_TRUE(Ui::StepUntil(IsStoreOpen));
    // Closes what the start has opened, so that the amount read next isn't changed by anything but
    // the story.
    ASSERT_TRUE(Settle());
    const Ware ware = story.Bought();
    const auto before = ware.Has();
    // Set only now, so that the start and the first Settle run with a store that behaves normally.
    for (const auto& [key, value] : story.Store) Script("store." + key, value);
    const bool isStoreBroken = story.Store.contains("buy") && story.Store.at("buy") == "throw";
    EXPECT_EQ(Buy(ware), !isStoreBroken);
    if (story.Meanwhile) story.Meanwhile(*this);
    EXPECT_TRUE(Settle());
    // If a pack holds 100 gems, two deliveries must add exactly 200 and a refused payment 0.
    EXPECT_EQ(ware.Has() - before, ware.Gives * story.Deliveries);
    // Each story that buys the offer expects one delivery, so the offer must be gone by now.
    EXPECT_TRUE(std::ranges::none_of(Shop().GetSpecialOffersForSale(), [&](const auto& offer) { return offer->ProductID == ware.Product; }))
        << "an offer that can be bought once is still on sale";

    // The next purchase must work, and the store must not deliver completed purchases again.
    for (const auto& [key, value] : story.Store) Script("store." + key, "");
    const auto gems = Wares::Gems();
    const auto had = gems.Has();
    EXPECT_TRUE(Buy(gems));
    EXPECT_TRUE(Settle());
    EXPECT_EQ(gems.Has() - had, gems.Gives);
    Pass(2);
    startAgain(*this);
    EXPECT_TRUE(Settle());
    // The same difference as before the restart: less means that the save lost the gems, more that
    // the store delivered them again.
    EXPECT_EQ(gems.Has() - had, gems.Gives);
    EXPECT_EQ(Files::ReadText("standin-store.json"), EverythingConfirmed);
    EXPECT_TRUE(Shop().HasMadePurchaseThatDisablesAds) << "the player has paid, but still sees ads";
}
INSTANTIATE_TEST_SUITE_P(ForMoney, Purchases, testing::ValuesIn(stories), [](const auto& one) { return std::string(one.param.Name); });

/// Until the player has closed the result, the store delivers the purchase again at each start.
TEST_F(BuyingTest, APurchaseIsReportedOnceToEachServiceEvenIfItIsDeliveredSeveralTimes) {
    std::vector<std::string> analysed, attributed;
    const auto end = [&] {
        const auto& purchases = dynamic_cast<Engine::StandIns::AnalyticsOf<SecondAnalytics>&>(Services::Get<SecondAnalytics>()).Purchases;
        analysed.insert(analysed.end(), purchases.begin(), purchases.end());
        for (const auto& event : dynamic_cast<Engine::StandIns::Attribution&>(Services::Get<Attribution>()).Events)
            if (event.Name == "purchase") attributed.push_back(std::get<std::string>(event.Parameters.at(0).second));
        End();
    };
    StartInMenu();
    ASSERT_TRUE(Ui::StepUntil(IsStoreOpen));
    ASSERT_TRUE(Settle());
    const auto gems = Wares::Gems();
    StoreProduct delivered;
    On(Services::Get<Store>().Delivered, [&](const StoreProduct& product) { delivered = product; });
    ASSERT_TRUE(Buy(gems));
    // The result is left open in three runs, so the purchase stays unconfirmed. Settle closes it
    // in the fourth.
    for (int starts = 0; starts < 3; ++starts) {
        ASSERT_TRUE(WaitFor(Logic::PopUpScreenType::PurchaseConfirmation, 30)) << starts;
        Pass(1);
        end();
        start(*this);
    }
    ASSERT_TRUE(Settle());
    Services::Get<Store>().Delivered.Raise(delivered); // as if the store hadn't received the confirmation
    Pass(2);
    end();
    // A single entry over four runs and one extra delivery: comparing whole lists catches both a
    // missing and a repeated report.
    EXPECT_EQ(analysed, std::vector{gems.Product});
    EXPECT_EQ(attributed, std::vector{gems.Product});
}
}
