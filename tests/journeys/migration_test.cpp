// Tests the migration of a player from the standard edition to the partner's edition.
#include "logic/account/process_deep_link_manager.h"
#include "logic/account/remote_user_migration.h"
#include "logic/gacha/gacha_manager.h"
#include "tests/journeys/purchases.h"
#include "tests/journeys/two_phones.h"

using namespace Engine;
using Logic::Globals;
using Logic::PopUpScreenType;
using Ui::StepUntil;

namespace {

struct MigrationTest : TwoPhones {
    /// Returns whether the pop-up is open that sends the player to the partner's edition. It also appears before his migration, but then he can close
    /// it.
    static bool isSentAway() { return isOpen(PopUpScreenType::GameRetired); }
    /// Returns whether a new player is in the first lesson of the partner's edition again, because he wasn't migrated.
    static bool isBackAtLesson() { return isSettled() && IsShown("SocialLoginPanel") && !Globals::PopUps->CurrentPopUp; }
    /// Tells the web service that the player has moved to the partner's edition, as that edition does.
    static void reportMove() {
        const auto report = Logic::RemoteDataWebRequestHelper::MakeSetRequestAsync("{\"PlayerId\":\"" + id() + "\"}",
                                                                                   Logic::RemoteUserMigration::MigrationAPIName, true);
        ASSERT_TRUE(happens([&] { return report->IsDeleted(); }));
        ASSERT_EQ(report->Value.Result, Logic::RemoteDataResult::Success);
    }
    /// Starts the standard edition, which announces that it will be closed. The phone doesn't have the partner's edition.
    void startWithAnnouncement() {
        enableMigration(false, true);
        take("standard");
        Start();
        ASSERT_TRUE(appears("CloseButtonA"));
    }
    /// Like `startWithAnnouncement`. The player then closes the announcement, and can buy gems.
    void startBeforeClosure() {
        startWithAnnouncement();
        PressWhenShown("CloseButtonA");
        ASSERT_TRUE(menuOpens());
        ASSERT_TRUE(StepUntil(BuyingTest::IsStoreOpen));
        ASSERT_TRUE(BuyingTest::Settle());
    }
    /// The web service's reply to this request, delayed by `seconds`.
    HttpReply lateReply(const HttpRequest& request, float seconds) {
        auto reply = Service.Answer(request);
        reply.Seconds = seconds;
        return reply;
    }
};

}

TEST_F(MigrationTest, ALinkWithAPlayerIdIsIgnoredIfThePlayerHasntRequestedAMigration) {
    const auto player = playOn("standard");
    usePartnerEdition(true);
    take("partner");
    begin();
    App::OpenLink(replyLink("a\"b/../c"));
    Wait(0.1f);
    EXPECT_EQ(Globals::ProcessDeepLinkManager->PlayerID, "") << "an invalid player id from a link was accepted";
    App::OpenLink(replyLink(player));
    PressWhenShown("DeepLinkButton"); // the other edition doesn't respond
    EXPECT_TRUE(happens(isBackAtLesson));
}

TEST_F(MigrationTest, APlayerCanMigrateHisSaveToTheOtherEditionOrDecline) {
    const auto gone = playOn("moved before");
    Logic::Saved<Logic::PlayerDataModel>()->Migrated = true;
    save();
    const auto player = playOn("standard"), called = name();

    usePartnerEdition(true);
    take("partner");
    begin();
    requestMigration(gone);
    ASSERT_TRUE(happens(isBackAtLesson)); // the player isn't asked, because this save was migrated before
    EXPECT_TRUE(IsShown("WendrockIntro"));
    EXPECT_NE(id(), gone);

    take("partner");
    begin();
    requestMigration(player);
    PressWhenShown("CancelMigrationButton");
    PressWhenShown("YesAccountConfirmationButton");
    ASSERT_TRUE(happens(isBackAtLesson));
    EXPECT_TRUE(IsShown("WendrockIntro"));
    EXPECT_NE(name(), called);

    take("partner");
    migrate(player);
    ASSERT_TRUE(menuOpens());
    EXPECT_EQ(id(), player);
    EXPECT_EQ(name(), called);
    EXPECT_EQ(coins(), 4321);
    PressWhenShown("ClaimRewardButton");
    ASSERT_TRUE(StepUntil([] { return Logic::Saved<Logic::PlayerDataModel>()->Migrated; }));
}

TEST_F(MigrationTest, UnsentProgressIsMigratedToTheOtherEdition) {
    const auto isAnswered = [this] { return Opened == replyLink(id()); };
    const auto player = playOn("standard", 2000);
    enableMigration(true);
    take("standard");
    Start();
    ASSERT_TRUE(happens(isSentAway));

    earnOffline(6000);
    const auto saves = address() + "/api/tarvel/data/set";
    AnswerAt(saves, noReply(60));
    App::OpenLink(RequestLink);
    Wait(5);
    EXPECT_EQ(Opened, "");
    EXPECT_TRUE(happens(isAnswered, 1)) << "on a weak network, the other edition gets no reply within 6 s";
    StopAnsweringAt(saves);
    Wait(60); // until the unanswered request has failed

    earnOffline(1000);
    Opened.clear();
    App::OpenLink(RequestLink);
    ASSERT_TRUE(happens(isAnswered, 10));

    take("partner");
    migrate(player);
    ASSERT_TRUE(menuOpens());
    EXPECT_EQ(coins(), 9000);
}

/// The player presses the button that opens the other edition while the game is still starting. At this point, no other code asks him which save to
/// keep. Without this question, the button would have no effect.
TEST_F(MigrationTest, APlayerWithTwoDifferentSavesChoosesWhichOneIsMigrated) {
    const auto player = signInOn("old");
    for (const bool keepsOwn : {true, false}) {
        SCOPED_TRACE(keepsOwn);
        enableMigration(true);
        take("old");
        Start();
        ASSERT_TRUE(happens(isSentAway));
        earnOffline(1000);
        const auto own = coins();
        besideThisOne(keepsOwn ? "second" : "third", [&] {
            disableMigration();
            goOnHereWithCoins(own + 3);
        });
        Opened.clear();
        PressWhenShown("OpenButtonB1");
        choose(keepsOwn ? "Current" : "Other");
        ASSERT_TRUE(happens([&] { return Opened == replyLink(player); }, 30));
        EXPECT_EQ(coins(), keepsOwn ? own : own + 3);
        EXPECT_FALSE(Globals::RemotePlayerData->HasBackUpFile())
            << "the save that the player has chosen for the migration wasn't sent to the web service";
        EXPECT_TRUE(isSentAway());
    }
}

TEST_F(MigrationTest, ASignInOffersTheSaveOfTheOtherEdition) {
    Script("social.id", "1000002");
    signInOn("moved before");
    Logic::Saved<Logic::PlayerDataModel>()->Migrated = true;
    save();
    Script("social.id", "1000001");
    signInOn("standard");
    signInAtGamesService();
    coins() = 4321;
    save();
    const auto player = id(), called = name();

    meanwhile("refuses", [&] {
        usePartnerEdition(false);
        begin();
        PressWhenShown("GamesServiceLoginButton");
        PressWhenShown("CancelMigrationButton");
        PressWhenShown("YesAccountConfirmationButton");
        ASSERT_TRUE(happens(isSettled));
        EXPECT_TRUE(IsShown("WendrockIntro"));
        EXPECT_NE(id(), player);
    });
    meanwhile("has moved before", [&] {
        usePartnerEdition(false);
        begin();
        Script("social.id", "1000002");
        PressWhenShown("SocialLoginButton");
        ASSERT_TRUE(happens(isSettled)); // the player isn't asked, because this save was migrated before
        EXPECT_TRUE(IsShown("WendrockIntro"));
    });
    meanwhile("accepts", [&] {
        usePartnerEdition(false);
        begin();
        PressWhenShown("SocialLoginButton");
        PressWhenShown("DoMigrationButton");
        ASSERT_TRUE(appears("ClaimRewardButton"));
        ::_exit(HasFailure() ? 1 : 0); // the app ends before the player can press this button
    });

    comeBack(60);
    ASSERT_TRUE(happens(isSentAway));
    Wait(5);
    EXPECT_TRUE(isSentAway()) << "the pop-up that blocks the old edition after a migration was closed";

    usePartnerEdition(false);
    take("accepts");
    Start();
    PressWhenShown("ClaimRewardButton");
    EXPECT_EQ(id(), player);
    EXPECT_EQ(name(), called);
    EXPECT_GE(coins(), 4321);
    save();
    take("accepts");
    continueGame();
    Wait(3);
    EXPECT_FALSE(IsShown("ClaimRewardButton")) << "the reward for the migration is offered again after a restart";
}

TEST_F(MigrationTest, AMigrationIsReportedUntilTheServiceConfirmsItAndSurvivesAReinstall) {
    const auto player = playOn("standard");
    const auto shop = [] { return Logic::Saved<Logic::ShopDataModel>(); };
    using State = Logic::PendingPurchaseDataState;
    const auto order = [&](const char* product, State state, const char* transaction) {
        const auto purchase =
            std::make_shared<Logic::PendingPurchaseData>(product, 2, "FromStore", Clock::UtcNow() + TimeSpan::FromMinutes(35), state, transaction);
        purchase->UpdatePendingPurchaseDataHardCurrency(500);
        shop()->PendingPurchases.Set(product, purchase);
    };
    order("com.orvane.wendrocktarvel.hard2", State::Authorised, "GPA.1"); // paid, but not delivered yet
    order("com.orvane.wendrocktarvel.hard3", State::Pending, ""); // not approved by a parent yet
    save();
    const auto before = Wares::gems();

    meanwhile("partner", [&] {
        AnswerAt(address() + "/api/tarvel/migration/set", [](const HttpRequest&) { return HttpReply{HttpOutcome::BadStatus, 500, {}}; });
        migrate(player);
        ASSERT_TRUE(appears(PopUpScreenType::PurchaseConfirmation));
        closePopUps();
        EXPECT_EQ(Wares::gems(), before + 500);
        EXPECT_FALSE(shop()->ArePurchasesPending()) << "a purchase is still pending after the migration";
        openSettings();
        GoTo(Logic::FrontEndScreenType::MainMenu); // at each visit, the menu shows only one reward
        PressWhenShown("ClaimRewardButton");
        ASSERT_TRUE(StepUntil([] { return Logic::Saved<Logic::PlayerDataModel>()->Migrated; }));
        save();
    });
    comeBack(60);
    Wait(5);
    EXPECT_FALSE(isSentAway()) << "the old edition knows about the migration, although it wasn't reported yet";
    meanwhile("partner", [&] {
        usePartnerEdition(true);
        continueGame();
        Wait(1);
        coins() = 7777;
        save();
    });
    comeBack(60);
    EXPECT_TRUE(happens(isSentAway));

    meanwhile("partner, installed again", [&] {
        migrate(player);
        ASSERT_TRUE(menuOpens());
        EXPECT_EQ(id(), player);
        EXPECT_EQ(coins(), 7777) << "the standard edition's save has replaced the partner edition's";
        Wait(3);
        EXPECT_FALSE(IsShown("ClaimRewardButton")) << "the reward for the migration is offered again after a reinstall";
    });
}

/// Before each purchase, the old edition asks the web service whether the player has migrated.
TEST_F(MigrationTest, TheOldEditionSellsGemsBeforeTheMigrationUnlessTheServicesReplyIsNonsense) {
    playOn("standard");
    startBeforeClosure();
    const auto gems = Wares::Gems();

    for (const auto& [status, isSold] : {std::pair(Status::Up, true), {Status::Refusing, true}, {Status::TalkingNonsense, false}}) {
        SCOPED_TRACE(static_cast<int>(status));
        const auto before = gems.Has();
        Service.CurrentStatus = status;
        EXPECT_TRUE(BuyingTest::Buy(gems));
        EXPECT_TRUE(isOpen(PopUpScreenType::Waiting)) << "no waiting pop-up is shown after a tap on a price";
        EXPECT_FALSE(BuyingTest::Buy(gems)) << "a second purchase was accepted during the first one";
        ASSERT_TRUE(appears(isSold ? PopUpScreenType::PurchaseConfirmation : PopUpScreenType::OKError));
        Service.CurrentStatus = Status::Up;
        ASSERT_TRUE(BuyingTest::Settle());
        EXPECT_EQ(gems.Has(), before + (isSold ? gems.Gives : 0));
    }
}

/// A purchase in the old edition would be missing in the edition that the player now uses.
TEST_F(MigrationTest, TheOldEditionSellsNothingAfterTheMigration) {
    const auto player = playOn("standard");
    startBeforeClosure();
    save();
    const auto gems = Wares::Gems();
    const auto before = gems.Has();
    const auto loads = address() + "/api/tarvel/data/get";
    AnswerAt(loads, [this](const HttpRequest& request) { return lateReply(request, 2); });
    ASSERT_TRUE(BuyingTest::Buy(gems));
    Wait(1); // the reply is delayed, and will be outdated when it arrives
    StopAnsweringAt(loads);
    meanwhile("partner", [&] {
        migrate(player);
        ASSERT_TRUE(appears("ClaimRewardButton"));
    });
    comeBack(10);
    ASSERT_TRUE(happens(isSentAway));
    EXPECT_TRUE(IsShown("GameRetiredB2Panel")) << "the pop-up after a migration allows the player to continue in the old edition";
    EXPECT_FALSE(Logic::Saved<Logic::ShopDataModel>()->ArePurchasesPending());
    Globals::PurchaseManager->PurchaseProcessed.Raise({gems.Product, "GPA.7", ""}, true, "", ""); // a payment of last week
    Wait(5);
    EXPECT_TRUE(isSentAway()) << "a payment has closed the pop-up that blocks the old edition after a migration";
    EXPECT_EQ(gems.Has(), before);
}

/// The player leaves the app while the announcement is open, and moves to the other edition.
TEST_F(MigrationTest, APlayerWhoHasMovedCantCloseTheAnnouncementAndPlayOnInTheOldEdition) {
    const auto player = playOn("standard");
    for (const auto status : {Status::Up, Status::Down}) { // he hasn't moved, or it is unknown
        SCOPED_TRACE(status == Status::Up);
        startWithAnnouncement();
        BeAway(5);
        Service.CurrentStatus = status;
        PressWhenShown("CloseButtonA");
        EXPECT_TRUE(menuOpens());
        Service.CurrentStatus = Status::Up;
    }

    startWithAnnouncement();
    meanwhile("partner", [&] {
        migrate(player);
        ASSERT_TRUE(appears("ClaimRewardButton"));
    });
    comeBack(5);
    PressWhenShown("CloseButtonA");
    ASSERT_TRUE(appears("GameRetiredB2Panel"));
    Wait(3);
    EXPECT_TRUE(isSentAway());
    EXPECT_NE(Logic::CurrentSectionType(), Logic::SectionType::FrontEnd);
}

TEST_F(MigrationTest, LeavingTheAppTwiceDuringTheAnnouncementDoesntLetAPlayerWhoHasMovedPlayOn) {
    playOn("standard");
    startWithAnnouncement();
    reportMove();
    BeAway(5);
    int loads = 0; // only the first load gets a reply
    AnswerAt(address() + "/api/tarvel/data/get", [&](const HttpRequest& request) { return ++loads > 1 ? HttpReply{} : lateReply(request, 3); });
    PressWhenShown("CloseButtonA");
    ASSERT_TRUE(StepUntil([&] { return loads == 1; }));
    BeAway(5);
    EXPECT_TRUE(appears("GameRetiredB2Panel"));
}

TEST_F(MigrationTest, APlayerWhoHasMovedWithHisOtherPhoneCantPlayOnAfterHeHasSeenTheContentsOfHisKitBag) {
    playOn("phone");
    Logic::Saved<Logic::GachaDataModel>()->CurrentFreeGachaCount = 1;
    Globals::GachasManager->FreeGachaManager->Open();
    ASSERT_TRUE(WaitFor(Logic::FrontEndScreenType::GachaReward));
    Wait(3);
    save();
    reportMove();
    BeAway(60);
    EXPECT_FALSE(StepUntil(isSentAway, 10)) << "the player couldn't see the contents of his kit bag";
    GoTo(Logic::FrontEndScreenType::MainMenu);
    EXPECT_TRUE(happens(isSentAway));
}

TEST_F(MigrationTest, APlayerWhoHasMovedWithHisOtherPhoneCantPlayOnAfterALongPauseAtTheResultOfAMatch) {
    playOn("phone");
    reportMove();
    const auto menu = Globals::ScreenModels->GetDataModel<Logic::MainMenuScreenModel>();
    menu->WasInGame = true;
    menu->RewardsScreenReachedTimeStamp = Clock::LocalNow() - TimeSpan::FromDays(1);
    Globals::SectionController->DeleteCurrentSection(); // the menu is already open, so a transition to it would throw an exception
    returnToMenu();
    EXPECT_TRUE(happens(isSentAway));
}
