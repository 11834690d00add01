// Tests how a new player gets his id, and how the game finds his earlier save before that: by the advertising id of his phone, or when he signs in.
#include "tests/journeys/two_phones.h"
#include <regex>

using namespace Engine;
using Logic::Globals;
using Logic::PopUpScreenType;
using Ui::StepUntil;

namespace {

struct EarlierSaveTest : TwoPhones {
    /// Returns whether the player has an id, and the search for an earlier save has ended.
    static bool hasFinalId() { return hasId() && isSettled(); }
    /// Does what the game does at the end of a new player's first match.
    static void endFirstMatch() {
        Logic::Saved<Logic::OnBoardingDataModel>()->UpdateOnBoardingState(Logic::OnBoardingStates::Tutorial_Match_Complete, false, true);
        Globals::AssignPlayerIDDoRemoteSaveGlobals(true);
    }
    static bool isAsked() { return isOpen(PopUpScreenType::ProfileSelect); }
    /// A new player completes his first match while the web service is down. When the service is available again, the menu asks him which game he
    /// wants to continue.
    void findEarlierSaveInMenu() {
        take("new");
        Service.CurrentStatus = Status::Down;
        begin();
        endFirstMatch();
        ASSERT_TRUE(appears("ServerIssuesPopup", 120));
        Service.CurrentStatus = Status::Up;
        retry();
        ASSERT_TRUE(StepUntil([] { return !IsShown("WendrockMain/ScreenCanvas/LoadingScreen"); }, 20))
            << "the loading screen covers the result of the match, so the player can't continue";
        Wait(1);
        EXPECT_FALSE(isAsked()) << "the match's rewards would be added to the save that the player chooses";
        returnToMenu();
        ASSERT_TRUE(happens([] { return isAsked() && IsShown("UnlockGacha"); })); // behind the question, the menu shows a new player's lesson
    }
    /// From now on, this search returns a save that can't be read: a damaged one, or one of a newer version of the game.
    void spoilFoundSave(const std::string& search, bool isNewer) {
        AnswerAt(search, [this, isNewer](const HttpRequest& sent) {
            auto reply = Service.Answer(sent);
            auto text = std::regex_replace(reply.Text(), std::regex("\"OwnedCardIDs\""), "\"Cards\"");
            if (isNewer) text = std::regex_replace(text, std::regex("\"DataVersion\":"), "\"DataVersion\":9"); // version 2 becomes 92
            reply.Body = ToBytes(text);
            return reply;
        });
    }
};

}

TEST_F(EarlierSaveTest, AFirstStartFindsAnEarlierSaveByTheAdvertisingId) {
    Device().AdvertisingId = AdvertisingId;
    const auto player = playOn("old");
    take("declines");
    Start();
    PressWhenShown("AccountFoundDeclineButton");
    ASSERT_TRUE(appears("WendrockIntro"));
    EXPECT_NE(id(), player);
    take("accepts");
    Start();
    PressWhenShown("AccountFoundAcceptButton");
    ASSERT_TRUE(menuOpens());
    EXPECT_EQ(id(), player);
    EXPECT_EQ(coins(), 4321);
}

TEST_F(EarlierSaveTest, AnUnansweredSearchForAnEarlierSaveIsRepeatedAtTheNextStart) {
    Device().AdvertisingId = AdvertisingId;
    for (const bool isPartner : {false, true}) {
        SCOPED_TRACE(isPartner ? "partner's edition" : "standard edition");
        Edition::Set(false, isPartner);
        const std::string old = isPartner ? "partner old" : "old", phone = isPartner ? "partner new" : "new";
        const auto player = playOn(old);

        take(phone);
        Service.CurrentStatus = Status::Down;
        begin();
        Service.CurrentStatus = Status::Up;
        take(phone);
        Start();
        ASSERT_TRUE(appears("AccountFoundAcceptButton"))
            << "the second start hasn't searched for an earlier save, although the first start got no reply";
        take(phone); // he closes the app without an answer, so he must be asked again
        Start();
        PressWhenShown("AccountFoundDeclineButton");
        ASSERT_TRUE(appears("WendrockIntro"));
        take(phone);
        Start();
        if (isPartner) { // this edition asks at each start until the player has an id
            PressWhenShown("AccountFoundAcceptButton");
            ASSERT_TRUE(menuOpens());
            EXPECT_EQ(id(), player);
        } else {
            EXPECT_TRUE(appears("WendrockIntro")) << "the player was asked again, although he has declined the old game";
        }
    }
}

/// If the new game got a player id first, the service would link the advertising id to the new game, and the old game couldn't be found again.
TEST_F(EarlierSaveTest, AfterAnUnansweredSearchTheEarlierSaveIsSearchedAgainBeforeThePlayerGetsAnId) {
    Device().AdvertisingId = AdvertisingId;
    const auto player = playOn("old");
    findEarlierSaveInMenu();
    PressWhenShown("AccountFoundAcceptButton");
    ASSERT_TRUE(happens(hasFinalId));
    EXPECT_EQ(id(), player);
    EXPECT_EQ(coins(), 4321);
    EXPECT_FALSE(IsShown("UnlockGacha")) << "a lesson for new players covers the menu of the old game";
}

TEST_F(EarlierSaveTest, APlayerWhoHasDeclinedHisEarlierGameIsntAskedAgainEvenIfTheRequestForANewIdFails) {
    Device().AdvertisingId = AdvertisingId;
    const auto player = playOn("old");
    findEarlierSaveInMenu();
    const auto newIds = address() + "/api/tarvel/newplayer/set";
    AnswerAt(newIds, noReply());
    PressWhenShown("AccountFoundDeclineButton");
    Wait(1);
    take("new");
    StopAnsweringAt(newIds);
    Start();
    ASSERT_TRUE(happens([] { return hasFinalId() || isAsked(); }));
    EXPECT_FALSE(isAsked());
    EXPECT_NE(id(), player);
}

TEST_F(EarlierSaveTest, AfterAnUnansweredSearchASignInFirstSearchesForTheEarlierSave) {
    Device().AdvertisingId = AdvertisingId;
    const auto player = playOn("old");
    for (const bool accepts : {true, false}) {
        const std::string phone = accepts ? "accepts" : "declines";
        SCOPED_TRACE(phone);
        take(phone);
        Service.CurrentStatus = Status::Down;
        begin();
        // two different ids; otherwise, the second sign-in would find the game of the first
        Script("social.id", accepts ? "1000001" : "1000002");
        PressWhenShown("SocialLoginButton");
        ASSERT_TRUE(happens(hasSignInFailed, 120));
        closePopUps();
        Service.CurrentStatus = Status::Up;
        PressWhenShown("SocialLoginButton");
        PressWhenShown(accepts ? "AccountFoundAcceptButton" : "AccountFoundDeclineButton");
        EXPECT_TRUE(WaitFor(PopUpScreenType::Waiting, 0.2f)) << "the player can press buttons while the sign-in continues";
        ASSERT_TRUE(happens(isSettled));
        EXPECT_EQ(id() == player, accepts);
        EXPECT_EQ(Logic::Saved<Logic::PlayerDataModel>()->PlayerIDs.StandardIDs.GetID("FacebookAppScopedID"), accepts ? "1000001" : "1000002");
        if (accepts) {
            EXPECT_TRUE(menuOpens());
        }
    }
}

TEST_F(EarlierSaveTest, AReinstalledGameOnAReturnedPhoneFindsTheOwnersSaveInsteadOfHisFriends) {
    Device().AdvertisingId = "5d3b1c52-0f0e-4b5e-9d5f-3f1f2c9a7e11";
    Script("social.id", "1000002");
    const auto friendsId = signInOn("friend's");
    Device().AdvertisingId = AdvertisingId;
    Script("social.id", "1000001");
    const auto ownersId = signInOn("owner's");
    for (const auto& [who, player] : {std::pair("1000002", friendsId), {"1000001", ownersId}}) { // the friend borrows the phone and returns it
        PressWhenShown("SocialLogoutButton");
        Script("social.id", who);
        switchTo(player);
    }
    take("owner's, installed again");
    Start();
    PressWhenShown("AccountFoundAcceptButton");
    ASSERT_TRUE(menuOpens());
    EXPECT_EQ(id(), ownersId);
}

TEST_F(EarlierSaveTest, AnEarlierSaveThatCouldntBeReadIsFoundWhenAnUpdatedGameCanReadIt) {
    Device().AdvertisingId = AdvertisingId;
    playOn("old");
    const auto search = address() + "/api/tarvel/player/find";
    spoilFoundSave(search, false);
    take("new");
    begin();
    StopAnsweringAt(search);
    take("new");
    Start();
    EXPECT_TRUE(appears("AccountFoundAcceptButton"));
}

TEST_F(EarlierSaveTest, ANewGameGetsAnIdIfTheEarlierSaveIsDamagedAndAsksForAnUpdateIfItIsNewer) {
    Device().AdvertisingId = AdvertisingId;
    playOn("old");
    const auto isUpdateDue = [] { return IsShown("ForceStorePopUpScreen"); };
    for (const auto& [isPartner, isNewer] : {std::pair(false, true), {false, false}, {true, true}, {true, false}}) {
        const std::string phone = std::string(isPartner ? "partner's edition, " : "standard edition, ") + (isNewer ? "newer" : "damaged");
        SCOPED_TRACE(phone);
        if (isPartner) usePartnerEdition(false);
        spoilFoundSave(address() + (isPartner ? "/api/tarvel/migration/get" : "/api/tarvel/player/find"), isNewer);
        take(phone);
        begin();
        endFirstMatch();
        Wait(1);
        EXPECT_FALSE(isUpdateDue()) << "the player can't see the result of his first match";
        returnToMenu();
        EXPECT_TRUE(happens([&] { return isUpdateDue() || hasFinalId(); }));
        EXPECT_EQ(isUpdateDue(), isNewer);
        if (hasFinalId()) save(); // the next phone's search finds this new game, so the service needs its complete save
    }
}

TEST_F(EarlierSaveTest, AGuestsGameInTheStandardEditionIsOfferedAfterHisFirstMatchIfTheRemoteTablesArriveLate) {
    Device().AdvertisingId = AdvertisingId;
    const auto player = playOn("standard");
    usePartnerEdition(false);
    take("partner");
    Script("remote.fetch", "never");
    Start();
    // the free rewards are the last table that is loaded
    const auto haveTablesLoaded = [] { return Logic::MetaData::Instance && !Logic::MetaData::Instance->AllFreeRewardsData.empty(); };
    ASSERT_TRUE(happens(haveTablesLoaded)) << "the built-in tables don't load after the first attempt to fetch the remote tables";
    Script("remote.fetch", "ok");
    ASSERT_TRUE(appears("WendrockIntro"));
    endFirstMatch();
    Wait(1);
    returnToMenu();
    PressWhenShown("DoMigrationButton");
    EXPECT_TRUE(happens([&] { return id() == player && isSettled(); }));
}

TEST_F(EarlierSaveTest, InThePartnersEditionANewPlayerGetsAnIdAfterARetryEvenIfTheStandardEditionsServiceNeverReplies) {
    Device().AdvertisingId = AdvertisingId;
    const auto search = address() + "/api/tarvel/migration/get";
    AnswerAt(search, noReply());
    usePartnerEdition(false);
    take("partner");
    begin();
    endFirstMatch();
    returnToMenu();
    ASSERT_TRUE(appears("ServerIssuesPopup", 120));
    EXPECT_FALSE(hasId()) << "after a single attempt, the player can't be offered his earlier game any more";
    retry();
    EXPECT_TRUE(happens(hasFinalId));
}

/// After the lost reply, the service has an empty account with this phone's advertising id.
TEST_F(EarlierSaveTest, ANewPlayerKeepsTheProgressOfHisFirstMatchIfTheReplyWithHisIdIsLost) {
    Device().AdvertisingId = AdvertisingId;
    for (const bool isPartner : {false, true}) {
        SCOPED_TRACE(isPartner ? "partner's edition" : "standard edition");
        Edition::Set(false, isPartner);
        const std::string phone = isPartner ? "partner" : "standard";
        const auto request = address() + (isPartner ? "/partner" : "") + "/api/tarvel/newplayer/set";
        AnswerAt(request, [this](const HttpRequest& sent) {
            Service.Answer(sent);
            return HttpReply{HttpOutcome::NoConnection, 0, {}};
        });
        take(phone);
        Set("debug.DisableTutorial", "true"); // as if he had just completed his first match
        Start();
        ASSERT_TRUE(happens([] { return Logic::CurrentSectionType() == Logic::SectionType::FrontEnd; }));
        coins() = 777;
        Globals::RemotePlayerData->SaveAsync();
        Wait(1);
        EXPECT_FALSE(hasId());

        take(phone);
        StopAnsweringAt(request);
        Set("debug.DisableTutorial", "");
        Start();
        ASSERT_TRUE(menuOpens()) << "the tutorial has started again, although the player has completed his first match";
        EXPECT_EQ(coins(), 777);
        save(); // fails if the service doesn't accept his progress
    }
}

/// The disk becomes full after the player's first start, which has written `LocalPlayerData.sav` without an id.
TEST_F(EarlierSaveTest, ANewPlayerOnAFullPhoneKeepsHisGameIfHeFreesUpSpaceWhileTheAppIsClosed) {
    for (const bool isOnline : {true, false}) {
        const std::string phone = isOnline ? "online" : "offline";
        SCOPED_TRACE(phone);
        // two different ids; otherwise, the second phone would find the game of the first
        Device().AdvertisingId = isOnline ? AdvertisingId : "38400000-8cf0-11bd-b23e-10b96e40000e";
        take(phone);
        begin();
        FillDisk("LocalPlayerData");
        if (!isOnline) Service.CurrentStatus = Status::Down;
        coins() = 777;
        endFirstMatch();
        Wait(3);
        const auto player = id();
        EXPECT_EQ(hasId(), isOnline);

        take(phone);
        Files::OnStep({});
        Service.CurrentStatus = Status::Up;
        Start();
        ASSERT_TRUE(menuOpens()) << "the player has lost his first match";
        EXPECT_EQ(coins(), 777);
        if (isOnline) {
            EXPECT_EQ(id(), player);
        }
    }
}

TEST_F(EarlierSaveTest, APlayerWhoReinstallsTheGameOnAFullPhoneCanFreeUpSpaceAndContinue) {
    Device().AdvertisingId = AdvertisingId;
    const auto player = playOn("old");
    take("reinstalled");
    FillDisk(".sav");
    Start();
    PressWhenShown("AccountFoundAcceptButton");
    PressWhenShown("YesButton");
    Wait(1);
    Files::OnStep({});
    PressWhenShown("YesButton"); // was asked again, because the phone was still full
    ASSERT_TRUE(menuOpens());
    EXPECT_EQ(id(), player);
    EXPECT_EQ(coins(), 4321);
}
