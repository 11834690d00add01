// Tests one player who uses several phones at the same time: the web service must get the progress of all of them, and each purchase only once.
// `leaving_the_phone_test.cpp` contains a table of moments at which he changes to another phone.
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/gacha_data_model.h"
#include "logic/data/models/league_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/data/remote/remote_save_player_data_cache.h"
#include "logic/screens/loading_screen_presenter.h"
#include "tests/journeys/purchases.h"
#include "tests/journeys/two_phones.h"

using namespace Engine;
using Logic::Globals;
using Logic::PopUpScreenType;
using Ui::StepUntil;

/// Returns the player's wallet, cards, kit bags, league and statistics as text.
static std::string belongings() {
    using namespace Logic;
    return *RemoteSavePlayerDataCache().BuildSetRequest(
        {Saved<WalletDataModel>(), Saved<CardsDataModel>(), Saved<GachaDataModel>(), Saved<LeagueDataModel>(), Saved<StatsDataModel>()}, "");
}

/// Waits until the store has delivered all unconfirmed purchases again, and the game has handled them.
static void receivePurchases() {
    ASSERT_TRUE(StepUntil(BuyingTest::IsStoreOpen));
    ASSERT_TRUE(BuyingTest::Settle());
}

TEST_F(TwoPhones, APlayerCanContinueOnANewPhoneAndThenOnTheOldOne) {
    take("old");
    StartInMenu();
    Host::Robot robot(20, 2); // an event and a match
    robot.DoChores(); // so that he also gets items that a match and an event don't give
    ASSERT_TRUE(PlayUntil(robot, [&] { return robot.IsOver(); }));
    Wait(2);
    closePopUps(); // closes pop-ups of the menu, such as his new place in the league
    signInAtSettings();
    save();
    const auto player = id(), called = name(), owned = belongings();
    const auto before = coins();
    EXPECT_EQ(Logic::Saved<Logic::StatsDataModel>()->TotalMatches, 1);
    EXPECT_GT(Logic::Saved<Logic::CardsDataModel>()->OwnedCards.size(), 8u) << "the automatic player has won no new card";

    meanwhile("new", [&] {
        goOnHere();
        EXPECT_EQ(id(), player);
        EXPECT_EQ(name(), called);
        EXPECT_EQ(belongings(), owned);
        coins() += 77;
        save();
    });
    comeBack(60);
    ASSERT_TRUE(happens([&] { return coins() == before + 77; })) << coins() - before;
    ASSERT_TRUE(menuOpens());
    coins() += 5;
    save();

    take("old");
    continueGame();
    EXPECT_EQ(coins(), before + 82);
}

TEST_F(TwoPhones, PurchasesOnAPhoneSurviveChangesOnAnOpenTablet) {
    signInOn("tablet");
    const auto before = Wares::gems();
    besideThisOne("phone", [&] {
        goOnHere();
        receivePurchases();
        for (const auto& ware : {Wares::Gems(), Wares::Offer()}) {
            ASSERT_TRUE(BuyingTest::Buy(ware));
            ASSERT_TRUE(BuyingTest::Settle());
        }
        save();
        ASSERT_GT(Wares::gems(), before);
    });
    const auto after = before + Wares::Gems().Gives + Wares::Offer().Gives;
    for (int times = 0; times < 2; ++times) {
        // The tablet saves other changes, and the player chooses to keep its save, which lacks the purchases. The phone must add them again.
        coins() += 5;
        Globals::RemotePlayerData->SaveAsync();
        choose("Current");
        ASSERT_TRUE(happens([] { return !Globals::RemotePlayerData->HasBackUpFile(); }));
        besideThisOne("phone", [&] {
            continueGame();
            receivePurchases();
            EXPECT_EQ(Wares::gems(), after);
            save();
            take("phone");
            continueGame();
            receivePurchases();
            EXPECT_EQ(Wares::gems(), after) << "the number of gems has changed after a restart";
        });
    }
    take("tablet");
    continueGame();
    receivePurchases();
    EXPECT_EQ(Wares::gems(), after);
}

TEST_F(TwoPhones, AnOldPhoneDoesntDeliverAPurchaseAgainAfterManyPurchasesOnANewPhone) {
    signInOn("old");
    GoTo(Logic::FrontEndScreenType::MainMenu);
    receivePurchases();
    ASSERT_TRUE(BuyingTest::Buy(Wares::Gems()));
    ASSERT_TRUE(BuyingTest::Settle());
    save();
    const auto gems = Wares::gems();
    besideThisOne("new", [&] {
        goOnHere();
        for (int i = 0; i < 900; ++i) // a save stores up to 1,000 payments
            BuyingTest::Shop().NoteGranted("payment " + std::to_string(i));
        save();
    });
    take("old");
    continueGame();
    receivePurchases();
    EXPECT_EQ(Wares::gems(), gems);
}

/// The pop-up with the purchase's result is open when the player leaves. The reload closes this pop-up. If the game saved then, the player would have
/// to choose between two saves.
TEST_F(TwoPhones, AnOpenPurchasePopUpDoesntOverwriteProgressMadeOnATablet) {
    signInOn("phone");
    GoTo(Logic::FrontEndScreenType::MainMenu);
    ASSERT_TRUE(StepUntil(BuyingTest::IsStoreOpen));
    const auto gems = Wares::gems();
    ASSERT_TRUE(BuyingTest::Buy(Wares::Gems()));
    ASSERT_TRUE(appears(PopUpScreenType::PurchaseConfirmation));
    ASSERT_TRUE(happens([] { return !Globals::RemotePlayerData->HasBackUpFile(); }));
    meanwhile("tablet", [&] { goOnHereWithCoins(9000); });
    comeBack(600);
    ASSERT_TRUE(happens([] { return coins() == 9000; })) << "the tablet's progress wasn't loaded, so the next save would overwrite it";
    ASSERT_TRUE(BuyingTest::Settle());
    EXPECT_EQ(Wares::gems(), gems + Wares::Gems().Gives);
}

/// On the next day, the shop gets new cards and saves them in the first frame, and the store may report a payment when the player returns.
TEST_F(TwoPhones, TheFirstSaveOfADayDoesntOverwriteProgressOnATablet) {
    for (const bool isOnline : {true, false}) {
        SCOPED_TRACE(isOnline ? "online" : "offline");
        const std::string name = isOnline ? "first" : "second";
        Script("social.id", isOnline ? "1000001" : "1000002");
        signInOn(name);
        GoTo(Logic::FrontEndScreenType::MainMenu);
        Wait(1); // while the loading overlay is shown, a return to the app reloads the save only in the background
        save();
        const auto gems = Wares::gems();
        meanwhile(name + " tablet", [&] { goOnHereWithCoins(9000); });
        if (!isOnline) reach(Nowhere);
        comeBack(86400);
        ASSERT_TRUE(StepUntil([] { return Globals::LoadingScreenPresenter->IsActive(); }, 5));
        Globals::PurchaseManager->PurchaseProcessed.Raise({Wares::Gems().Product, "GPA.7", ""}, true, "", "");
        if (!isOnline) {
            ASSERT_TRUE(appears("ServerIssuesPopup"));
            reach(address());
            retry();
        }
        ASSERT_TRUE(happens([] { return coins() == 9000; }));
        ASSERT_TRUE(appears(PopUpScreenType::PurchaseConfirmation)) << lastHeard();
        ASSERT_TRUE(BuyingTest::Settle());
        EXPECT_EQ(Wares::gems(), gems + Wares::Gems().Gives);
        EXPECT_EQ(coins(), 9000);
    }
}

/// If a save hasn't reached the web service when the player locks the phone, the game tries to send it when he returns.
TEST_F(TwoPhones, AnUnsentSaveDoesntOverwriteProgressOnATablet) {
    const auto saves = address() + "/api/tarvel/data/set";
    const auto earn = [] {
        coins() += 7;
        Globals::RemotePlayerData->SaveAsync();
    };
    const auto earnAndWait = [&](int frames) {
        return [=] {
            earn();
            for (int frame = 0; frame < frames; ++frame) App::Step(1 / 60.f);
        };
    };
    const auto earnOverWeakNetwork = [&] {
        AnswerAt(saves, noReply(5));
        earn();
        Wait(2);
    };
    const auto reloadUnsent = [&] {
        earnOffline(7);
        BeAway(60);
        App::Step(1 / 60.f);
    };
    const auto restartUnsent = [&] {
        earnOffline(7);
        take("phone");
        Start();
        ASSERT_TRUE(StepUntil(hasId));
    };
    const std::pair<const char*, std::function<void()>> moments[] = {{"in the frame in which he earns coins", earnAndWait(0)},
                                                                     {"a frame later", earnAndWait(1)},
                                                                     {"three frames later", earnAndWait(3)},
                                                                     {"while a save is sent over a weak network", earnOverWeakNetwork},
                                                                     {"while the menu reloads, with an unsent save", reloadUnsent},
                                                                     {"while the game starts, with an unsent save", restartUnsent}};
    signInOn("phone");
    for (const auto& [name, leave] : moments) {
        SCOPED_TRACE(name);
        closePopUps();
        GoTo(Logic::FrontEndScreenType::MainMenu);
        const auto before = coins();
        leave();
        App::Pause(true);
        besideThisOne("tablet", [&] {
            StopAnsweringAt(saves);
            if (Files::Exists("LocalPlayerData.sav")) continueGame();
            else goOnHere();
            coins() += 9000;
            save();
        });
        ASSERT_FALSE(HasFailure());
        StopAnsweringAt(saves);
        comeBack(86400);
        const auto isAsked = [] { return isOpen(PopUpScreenType::ProfileSelect); };
        const auto hasAll = [&] { return Globals::RemotePlayerData && coins() >= before + 9000; };
        ASSERT_TRUE(happens([&] { return isAsked() || hasAll(); })) << coins() << " coins";
        const bool wasAsked = isAsked();
        if (wasAsked) choose("Other");
        ASSERT_TRUE(happens(hasAll)) << coins() << " coins";
        ASSERT_TRUE(menuOpens());
        EXPECT_TRUE(wasAsked || coins() == before + 9007) << "coins earned on this phone are lost, and the player wasn't asked which save to keep";
        save();
    }
}

TEST_F(TwoPhones, AnAcceptedSaveIncludesProgressMadeSinceItWasOffered) {
    const auto playOnAtTheOldOne = [&](std::int64_t amount) {
        besideThisOne("old", [&] {
            Edition::Set(false, false);
            disableMigration(); // otherwise the standard edition would ask him to migrate
            continueGame();
            coins() = amount;
            save();
        });
    };
    const auto loads = [](std::int64_t amount) { return happens([&] { return coins() == amount && !Globals::LoadingScreenPresenter->IsActive(); }); };
    const auto player = signInOn("old");
    coins() = 2000;
    save();

    take("new");
    begin();
    PressWhenShown("SocialLoginButton");
    ASSERT_TRUE(appears("AccountFoundAcceptButton"));
    playOnAtTheOldOne(9000);
    PressWhenShown("AccountFoundAcceptButton");
    EXPECT_TRUE(loads(9000)) << coins() << " coins";

    take("with a game of its own");
    StartInMenu();
    openSettings();
    PressWhenShown("SocialLoginButton");
    ASSERT_TRUE(appears(PopUpScreenType::ProfileSelect));
    playOnAtTheOldOne(9100);
    choose("Other");
    EXPECT_TRUE(loads(9100)) << coins() << " coins";

    take("partner");
    usePartnerEdition(true);
    begin();
    const auto copy = *Logic::RemoteSavePlayerDataCache().BuildSetRequest(Globals::RemotePlayerData->GetAllDataModels(), player);
    const auto sent = Logic::RemoteDataWebRequestHelper::MakeSetRequestAsync(copy, Logic::RemoteSavePlayerData::UploadAPIName);
    ASSERT_TRUE(happens([&] { return sent->IsDeleted(); })); // as if an earlier migration had failed after it had sent its copy
    requestMigration(player);
    ASSERT_TRUE(appears("DoMigrationButton"));
    playOnAtTheOldOne(9200);
    PressWhenShown("DoMigrationButton");
    EXPECT_TRUE(loads(9200)) << coins() << " coins";
}

TEST_F(TwoPhones, ThePlayerIsAskedBeforeAnUnsentSaveOverwritesNewerProgress) {
    const auto player = signInOn("phone");
    earnOffline(5);
    take("tablet");
    goOnHereWithCoins(2000);

    take("phone");
    Clock::Jump(3 * 86400.0);
    App::SetVersion("9.9.9"); // the game was updated in the meantime
    Start();
    choose("Other");
    ASSERT_TRUE(menuOpens());
    EXPECT_EQ(id(), player);
    EXPECT_EQ(coins(), 2000);
    save();
    take("phone");
    Start();
    ASSERT_TRUE(menuOpens()) << "the player is asked again which save to keep, although he has already chosen";
}

TEST_F(TwoPhones, APaymentMadeInAnotherAppIsDeliveredEvenWithoutTheWebService) {
    signInOn("phone");
    GoTo(Logic::FrontEndScreenType::Shop);
    ASSERT_TRUE(StepUntil(BuyingTest::IsStoreOpen));
    // `seconds`: from his return until the store reports the payment
    for (const auto& [seconds, isSilent] : {std::pair(1, false), {6, false}, {10, false}, {20, false}, {1, true}}) {
        SCOPED_TRACE(std::to_string(seconds) + (isSilent ? ", and the web service never responds" : ""));
        const auto gems = Wares::gems();
        Script("store.delay", std::to_string(seconds + 1));
        ASSERT_TRUE(BuyingTest::Buy(Wares::Gems()));
        Wait(1);
        if (isSilent) AnswerAt(Nowhere, noReply(1000));
        reach(Nowhere);
        BeAway(40);
        const auto isThanked = [] { return isOpen(PopUpScreenType::PurchaseConfirmation); };
        ASSERT_TRUE(happens([&] { return isThanked() || IsShown("ServerIssuesPopup"); }, static_cast<float>(seconds) + 6));
        EXPECT_TRUE(isThanked()) << Ui::Read();
        closePopUps();
        Script("store.delay", "");
        EXPECT_EQ(Wares::gems(), gems + Wares::Gems().Gives);
        StopAnsweringAt(Nowhere);
        reach(address());
        save();
        Wait(6); // until no reload is running
    }
}

TEST_F(TwoPhones, ASuspendedMatchDoesntOverwriteANewerSave) {
    for (const bool isOnline : {true, false}) {
        SCOPED_TRACE(isOnline ? "reloaded during the match" : "reloaded in the menu");
        const std::string name = isOnline ? "first" : "second", tablet = name + " tablet";
        Script("social.id", isOnline ? "1000001" : "1000002");
        signInOn(name);
        GoTo(Logic::FrontEndScreenType::MainMenu);
        Host::Robot robot(20, 1);
        ASSERT_TRUE(PlayUntil(robot, [] { return Logic::CurrentSectionType() == Logic::SectionType::Game; }));
        const double end = Clock::Uptime() + 30;
        ASSERT_TRUE(PlayUntil(robot, [&] { return Clock::Uptime() > end; }));
        meanwhile(tablet, [&] { goOnHereWithCoins(9000); });
        if (!isOnline) reach(Nowhere);
        comeBack(60);
        const auto hasLeft = [] { return Logic::CurrentSectionType() == Logic::SectionType::FrontEnd; };
        ASSERT_TRUE(PlayUntil(robot, hasLeft)) << Ui::Read();
        if (!isOnline) {
            ASSERT_TRUE(appears("ServerIssuesPopup"));
            reach(address());
            retry();
        }
        // The player has lost the match by leaving it, so both this phone's save and the tablet's save have changed.
        choose("Other");
        ASSERT_TRUE(menuOpens());
        EXPECT_GE(coins(), 9000);
        save();
        take(tablet);
        continueGame();
        EXPECT_GE(coins(), 9000);
    }
}

TEST_F(TwoPhones, LeavingTheAppWhileAStadiumLoadsDoesntOverwriteProgressMadeOnATablet) {
    signInOn("phone");
    GoTo(Logic::FrontEndScreenType::MainMenu);
    Host::Robot robot(20, 1);
    Script("content.seconds", "20");
    ASSERT_TRUE(PlayUntil(robot, [] { return Logic::RemoteDataBackgroundLoader::IsDownloading(); }));
    Wait(1);
    App::Pause(true);
    besideThisOne("tablet", [&] {
        Script("content.seconds", "");
        goOnHereWithCoins(9000);
    });
    comeBack(60);
    ASSERT_TRUE(PlayUntil(robot, [&] { return robot.IsOver(); })) << Ui::Read();
    EXPECT_GE(coins(), 8900); // the match has cost an entry fee
}

TEST_F(TwoPhones, ADeletionCanBeCancelledOnEitherPhoneAndIsCarriedOutOnBoth) {
    const auto date = [] { return Logic::SavedHere<Logic::LocalPlayerDataModel>()->AccountDeleteDate; };
    const auto answer = [](const std::string& button) {
        Globals::PopUps->Show(PopUpScreenType::DeleteInformation);
        PressWhenShown(button);
        save();
        closePopUps();
    };
    const auto player = signInOn("old");
    answer("OkButton");
    const auto first = date();
    meanwhile("new", [&] {
        goOnHere();
        PressWhenShown("RestoreButton"); // cancels the deletion, in the pop-up that the menu has opened
        closePopUps();
        answer("OkButton");
    });
    comeBack(60);
    ASSERT_TRUE(happens([&] { return date() > first; })) << lastHeard();
    ASSERT_TRUE(menuOpens());
    answer("RestoreButton");

    meanwhile("new", [&] {
        continueGame();
        EXPECT_EQ(date(), DateTime());
        answer("OkButton");
    });
    comeBack(8 * 86400);
    ASSERT_TRUE(happens([&] { return id() != player; }));
    meanwhile("new", [&] {
        begin();
        EXPECT_NE(id(), player);
    });
}
