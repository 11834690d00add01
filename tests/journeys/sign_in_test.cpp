// Tests sign-ins: in the first lesson, in the settings, and on a borrowed phone.
#include "engine/core/picture.h"
#include "engine/core/services/sign_in.h"
#include "tests/journeys/fault.h"
#include "tests/journeys/purchases.h"
#include "tests/journeys/two_phones.h"
#include "view/platform/apple_user_login.h"
#include "view/platform/social_friend_handler.h"

using namespace Engine;
using Logic::Globals;
using Logic::PopUpScreenType;
using Ui::StepUntil;

namespace {

// Adds to the two-phone fixture the steps that several sign-in tests share. Each `take` decides on
// which phone the next steps run, so one test can play several people by taking several phones,
// and compares the ids they get.
struct SignInTest : TwoPhones {
    // Proves that the lesson still reacts after whatever a test has done to the sign-in: the
    // button must be shown, and pressing it must move the saved tutorial state on. If a sign-in
    // had reset the tutorial, this state would not be reached.
    static void endFirstLesson() {
        PressWhenShown("WendrockMain/ScreenCanvas/Screens/Default/TutorialGameScreen/WendrockIntro/StateButton");
        EXPECT_EQ(Logic::Saved<Logic::OnBoardingDataModel>()->OnBoardingState, Logic::OnBoardingStates::PracticeRightHit);
    }
    /// Starts a game on a friend's phone, where he signs in at the games service. Returns his id.
    std::string friendSignsIn() {
        take("friend's");
        StartInMenu();
        openSettings();
        signInAtGamesService();
        save();
        return id();
    }
    /// Restarts the game on a phone that has the player's save, and opens the settings.
    void startInSettings(const std::string& phone) {
        take(phone);
        continueGame();
        // Gives the menu time to open its pop-ups. Without this wait, `closePopUps` could run
        // before there is anything to close, and a later pop-up would cover the settings.
        Wait(2);
        closePopUps(); // closes pop-ups of the menu, such as offers
        openSettings();
    }
};

}

TEST_F(SignInTest, AFailedSignInDoesntEndTheTutorialStepThatOffersIt) {
    take("new");
    begin();
    // In this first part nothing can be reached, so both buttons must end in a reported failure,
    // and its pop-up has to be closed before the next button can be pressed.
    reach(Nowhere);
    for (const auto* button : {"SocialLoginButton", "GamesServiceLoginButton"}) {
        PressWhenShown(button);
        ASSERT_TRUE(happens(hasSignInFailed, 120));
        closePopUps();
    }
    reach(address());
    // Now the web service can be reached, but the social network's own sign-in fails. That must
    // end quietly, without a pop-up. For "never" no answer comes at all, so the sign-in has to
    // give up by itself within the 70 s.
    for (const auto* answer : {"error", "never"}) {
        Script("social.sign_in", answer);
        PressWhenShown("SocialLoginButton");
        ASSERT_TRUE(happens(isSettled, 70)) << answer;
        EXPECT_FALSE(Globals::PopUps->CurrentPopUp);
    }
    Script("social.sign_in", "ok");
    PressWhenShown("SocialLoginButton"); // he has no earlier save, so he continues with the lessons, signed in
    ASSERT_TRUE(happens(isSettled));
    EXPECT_FALSE(IsShown("SocialLoginPanel"));
    endFirstLesson();
}

TEST_F(SignInTest, ANewPlayerWhoDeclinesAFoundGameLeavesItsAccountToItsOwner) {
    // The social account stays the same for all phones of this test. So the child's sign-in finds
    // the parent's game, and the parent's next phone must find it again.
    const auto parent = signInOn("parent");
    take("child");
    begin();
    PressWhenShown("SocialLoginButton");
    PressWhenShown("AccountFoundDeclineButton");
    ASSERT_TRUE(happens(isSettled));
    // A wrongly reported error could open its pop-up a little after the sign-in has settled.
    // Without this wait, the check below could pass too early.
    Wait(0.5f);
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp) << "the player's choice was reported as an error";
    EXPECT_TRUE(IsShown("SocialLoginPanel"));
    endFirstLesson();
    take("parent's next phone");
    goOnHere();
    // If declining had linked the account to the child's save, the sign-in on this third phone
    // would lead to the child's id instead of the parent's.
    EXPECT_EQ(id(), parent);
}

TEST_F(SignInTest, AMessageAppearsIfTheMenuCantOpenAfterASignInInTheFirstLesson) {
    signInOn("old");
    take("new");
    begin();
    if (!Fault::CanHappen) GTEST_SKIP() << "needs a debug build";
    // Must exist before the buttons are pressed, and stays in force until the end of the test. The
    // sign-in itself succeeds; only the step that leaves the lesson for the menu fails.
    const Fault fault("leaveForMenu onboarding_game_screen_view.cpp", 3); // 3: after the first wait
    PressWhenShown("SocialLoginButton");
    PressWhenShown("AccountFoundAcceptButton");
    EXPECT_TRUE(appears("DataIssuesErrorPopup"));
    // The exception was caused on purpose, so its text is removed from the collected faults.
    Faults.clear();
}

/// On the second phone, the search before the sign-in finds the first phone's account, which has no progress. The save is reloaded after the sign-in
/// has ended.
TEST_F(SignInTest, TheFirstLessonContinuesAfterACancelledSignInThatHasFoundAnEmptyAccount) {
    Device().AdvertisingId = AdvertisingId;
    Script("social.sign_in", "cancel");
    for (const std::string phone : {"old", "new"}) {
        take(phone);
        Service.CurrentStatus = Status::Down; // the search at the start must fail, so that it is repeated before the sign-in
        begin();
        Service.CurrentStatus = Status::Up;
        PressWhenShown("SocialLoginButton");
        ASSERT_TRUE(happens(isSettled));
        // The reload of the save comes after the sign-in has settled. Without this second, the
        // lesson could be finished before the reload, and a tutorial that was set back by it would
        // go unnoticed.
        Wait(1);
        endFirstLesson();
    }
}

/// A sign-in reloads the save, which must not set the tutorial back to its start.
TEST_F(SignInTest, TheFirstLessonContinuesAfterALateFailureOfASignInAndBeforeTheProfileImageHasLoaded) {
    for (const bool fails : {true, false}) {
        SCOPED_TRACE(fails ? "the sign-in fails late" : "the profile image loads slowly");
        take(fails ? "first" : "second");
        begin();
        // Each round slows down another address. Without a reply from the game's own search, the
        // sign-in fails, and an error pop-up opens. Without one from the social network's host,
        // only the profile image is late, and the player is signed in all the same.
        const auto slow = fails ? address() + "/api/tarvel/player/find" : "https://" + Config::Get("social.graph_host");
        AnswerAt(slow, noReply(20));
        PressWhenShown("SocialLoginButton");
        ASSERT_TRUE(happens([&] { return fails ? isOpen(PopUpScreenType::OKError) : IsShown("SignedInDisplay"); }, 120));
        closePopUps();
        endFirstLesson();
        // Ends the slow replies before the next round. Otherwise the search would also fail in the
        // second round, which expects a successful sign-in.
        StopAnsweringAt(slow);
    }
}

TEST_F(SignInTest, APlayerWithAnUnsentSaveCanSignInAgainWithoutChoosingASave) {
    signInOn("phone");
    const auto before = coins();
    reach(Nowhere);
    PressWhenShown("SocialLogoutButton");
    earnOffline(5);
    PressWhenShown("SocialLoginButton"); // the service returns this player's save, but without the latest changes
    // No save is chosen between the press and this check. If the game asked which save to keep,
    // the sign-in would wait for an answer, and this line would fail.
    ASSERT_TRUE(happens(isSignedIn));
    // The service's copy still has `before` coins, while the phone's save has five more. So the
    // sum shows that the phone's save was kept and not replaced by the older copy.
    EXPECT_EQ(coins(), before + 5);
}

TEST_F(SignInTest, APlayerIsShownAsSignedInOnlyWhileHisAccountBelongsToThisSave) {
    take("old");
    StartInMenu();
    openSettings();
    // The sign-in at the social network succeeds here, but the profile can't be loaded. The
    // restart below then shows whether the game has wrongly remembered this half-finished sign-in.
    Script("social.profile", "none");
    PressWhenShown("SocialLoginButton");
    ASSERT_TRUE(happens(hasSignInFailed));
    Script("social.profile", "ok");
    closePopUps();
    startInSettings("old");
    Wait(1);
    EXPECT_FALSE(isShownAsSignedIn()) << "the player is shown as signed in, although his profile couldn't be loaded";
    signInAtSettings();
    save();
    const auto player = id();

    take("new");
    StartInMenu();
    openSettings();
    PressWhenShown("SocialLoginButton");
    ASSERT_TRUE(appears(PopUpScreenType::ProfileSelect));
    startInSettings("new"); // without having chosen a save
    Wait(1);
    EXPECT_FALSE(isShownAsSignedIn()) << "the player is shown as signed in before he has chosen a save";
    // Only now is the save chosen. The id in the settings must follow the switch, since it was
    // first filled in for the save that was open before.
    switchTo(player);
    EXPECT_EQ(TextOf("UserIdText"), "User ID: " + player) << "the id that players send to the support belongs to another save";

    take("third");
    StartInMenu();
    openSettings();
    PressWhenShown("SocialLoginButton");
    // Choosing the current save moves the account from the first phone's save to the third's. That
    // is what makes the old phone a guest again in the checks further down.
    choose("Current");
    EXPECT_TRUE(WaitFor(PopUpScreenType::Waiting, 0.2f)) << "the player can press buttons while his choice is stored";
    ASSERT_TRUE(happens(isSignedIn));
    save();
    startInSettings("old");
    // The old phone keeps its own save and id; it loses only the link to the account. Because it
    // learns this from the web service after the start, the next check allows it 10 s.
    EXPECT_EQ(id(), player);
    EXPECT_TRUE(StepUntil([] { return !isShownAsSignedIn() && IsShown("GuestWarningDisplay"); }, 10))
        << "the player is still shown as signed in, although his account now belongs to the third phone's save";
}

TEST_F(SignInTest, TheFirstWordOfTheAccountsNameReplacesAGuestsNameButNotAChosenName) {
    Script("social.name", "🏏 Asha Verma");
    signInOn("phone");
    // The name is "🏏 Asha Verma", so its first part between spaces is only a picture. The expected
    // "Asha" shows that such a part is skipped, and that the family name is left out.
    EXPECT_EQ(name(), "Asha");
    Logic::Saved<Logic::PlayerDataModel>()->SetPlayerName("Anita", false, true, true);
    save();
    PressWhenShown("SocialLogoutButton");
    // The account offers the same name again, but the player has chosen "Anita" in the meantime.
    // Only a guest's name may be replaced.
    PressWhenShown("SocialLoginButton");
    ASSERT_TRUE(happens(isSignedIn));
    EXPECT_EQ(name(), "Anita");
}

TEST_F(SignInTest, ACancelledSocialSignInKeepsTheProfileImageOfTheGamesService) {
    take("phone");
    StartInMenu();
    openSettings();
    signInAtGamesService();
    // Sets an address that can be recognised later, as if the games service had supplied it. The
    // cancelled sign-in must leave it untouched.
    Logic::Saved<Logic::PlayerDataModel>()->SetPlayerAvatarURI("https://games.example/asha.png");
    Script("social.sign_in", "cancel");
    PressWhenShown("SocialLoginButton");
    ASSERT_TRUE(happens(isSettled));
    EXPECT_EQ(Logic::Saved<Logic::PlayerDataModel>()->GetPlayerData()->PlayerAvatarURI, "https://games.example/asha.png");
}

TEST_F(SignInTest, ASignInThatLoadsAnotherGameDoesntShowItsCoinsAsJustEarned) {
    const auto player = signInOn("old");
    coins() = 1284150;
    save();
    take("new");
    StartInMenu();
    Wait(2); // the top bar has shown this game's coins
    openSettings();
    switchTo(player);
    ASSERT_EQ(coins(), 1284150);
    ASSERT_TRUE(GoTo(Logic::FrontEndScreenType::MainMenu));
    // `StepUntil` returns false only after the whole 5 s have passed without the text, so this
    // also catches an animation that begins late. The jump to 1284150 coins comes from another
    // save and isn't a reward.
    EXPECT_FALSE(StepUntil([] { return IsShown("SoftCurrencyEarnedText"); }, 5));
}

TEST_F(SignInTest, ASignInThatFailsWithAnExceptionCanBeRetried) {
    take("phone");
    StartInMenu(); // the fixture's last checks need a running game
    if (!Fault::CanHappen) GTEST_SKIP() << "needs a debug build";
    openSettings();
    // Each text names a function and its source file. The fault belongs to one round only, because
    // it is destroyed at the end of the loop's body, so the next round meets just its own.
    for (const auto* place : {"attempt base_user_login.cpp", "retrieve social_user_login.cpp", "Sync remote_save_sync.cpp"}) {
        SCOPED_TRACE(place);
        const Fault fault(place);
        PressWhenShown("SocialLoginButton");
        ASSERT_TRUE(happens(hasSignInFailed, 20));
        EXPECT_FALSE(isShownAsSignedIn());
        closePopUps();
    }
    const Fault fault("downloadPicture base_user_login.cpp"); // the sign-in must succeed without the profile image
    PressWhenShown("SocialLoginButton");
    ASSERT_TRUE(happens(isSignedIn, 20));
    // Without this check, the test would also pass if the download of the image were never tried,
    // and so would prove nothing about its failure.
    EXPECT_TRUE(fault.HasHappened());
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp);
    Faults.clear();
}

/// Before the partner's edition can use the friend's save, the save must be migrated from the standard edition.
TEST_F(SignInTest, TheOwnerOfABorrowedPhoneGetsHisSaveBackWhenHeSignsIn) {
    const auto friends = friendSignsIn();
    for (const bool isPartner : {false, true}) {
        SCOPED_TRACE(isPartner ? "partner's edition" : "standard edition");
        if (isPartner) usePartnerEdition(false);
        // Each round needs an owner with an account of his own. With the same id, the second round
        // would find the first owner's game instead of creating a new one.
        Script("social.id", isPartner ? "1000003" : "1000002");
        const auto owners = signInOn(isPartner ? "partner" : "standard");
        PressWhenShown("GamesServiceLoginButton");
        if (isPartner) {
            // The friend's save is still in the standard edition, so the partner's edition offers
            // a migration where the standard edition lets the player choose between two saves.
            ASSERT_TRUE(appears("DoMigrationButton"));
            EXPECT_EQ(migrationQuestion(), Language::Get("migration_found_replaces"));
            PressWhenShown("DoMigrationButton");
        } else {
            choose("Other");
        }
        ASSERT_TRUE(happens([&] { return id() == friends && isSettled(); }));
        save();
        switchTo(owners);

        Script("games.id", isPartner ? "g2000003" : "g2000002");
        signInAtGamesService(); // the owner signs in with his own account
        EXPECT_EQ(id(), owners);
        // The next round begins with the friend's sign-in again, so the account has to be set back
        // after the owner has used his.
        Script("games.id", "g2000001"); // the friend's account
    }
}

TEST_F(SignInTest, AfterARestartTheOwnerOfABorrowedPhoneSignsInWithHisOwnAccount) {
    const auto account = [] { return Logic::Saved<Logic::PlayerDataModel>()->PlayerIDs.StandardIDs.GetID("GooglePlayGamesProviderID"); };
    const auto friends = friendSignsIn();
    Script("social.id", "1000002");
    const auto owners = signInOn("owner's");
    ASSERT_TRUE(StepUntil(BuyingTest::IsStoreOpen));
    // The purchase is made and settled before the friend signs in. After his save has been loaded,
    // no confirmation of it may appear in his game.
    ASSERT_TRUE(BuyingTest::Buy(Wares::Gems()));
    ASSERT_TRUE(BuyingTest::Settle());
    save();
    openSettings();
    PressWhenShown("GamesServiceLoginButton");
    choose("Other");
    ASSERT_TRUE(happens([&] { return id() == friends && isSettled(); }));
    ASSERT_TRUE(GoTo(Logic::FrontEndScreenType::MainMenu));
    Wait(2);
    EXPECT_FALSE(isOpen(PopUpScreenType::PurchaseConfirmation)) << "the friend gets what the phone's owner has bought";
    openSettings();
    save();
    switchTo(owners);

    startInSettings("owner's");
    Script("games.id", "g2000002");
    signInAtGamesService();
    // The scripted id changed while the phone was still the owner's. Getting the new id proves
    // that the service asked again and didn't reuse the friend's sign-in.
    EXPECT_EQ(account(), "g2000002") << "the games service has signed in the friend instead of showing its sign-in window";
    EXPECT_EQ(id(), owners);
    save();

    // The refusal lasts only for the restart, so just the automatic sign-in fails. It is lifted
    // before the button is pressed, which must then bring back the account used before.
    Script("games.sign_in", "refuse");
    startInSettings("owner's");
    Script("games.sign_in", "ok");
    Script("games.id", "g2000003"); // would sign in if the window appeared
    signInAtGamesService();
    EXPECT_EQ(account(), "g2000002") << "a player whose automatic sign-in had failed was signed out";
}

/// The social network gives each edition another id for the same person.
TEST_F(SignInTest, InThePartnersEditionTheOwnersAccountStaysLinkedWhenAFriendBorrowsHisPhone) {
    const auto account = [] { return Logic::Saved<Logic::PlayerDataModel>()->PlayerIDs.StandardIDs.GetID("FacebookAppScopedID"); };
    // Builds both ids of one person: "000001" becomes "5000001" in the partner's edition and
    // "1000001" in the standard one. The second is the id with which the owner signed in before
    // the migration, and lets the game recognise him.
    const auto useAccount = [this](const std::string& who) {
        Script("social.id", "5" + who);
        Script("social.standard_id", "1" + who);
    };
    const auto signInAs = [&](const char* who) {
        useAccount(who);
        PressWhenShown("SocialLoginButton");
    };
    const auto signOutAndInAs = [&](const char* who) {
        PressWhenShown("SocialLogoutButton");
        signInAs(who);
    };
    Script("social.id", "1000004");
    // This game stays in the standard edition until its owner signs in near the end of the test,
    // where it has to be migrated first.
    const auto newcomers = signInOn("standard, friend's");
    Script("social.id", "1000001");
    const auto owners = signInOn("standard");
    take("friend's");
    usePartnerEdition(true);
    useAccount("000002");
    StartInMenu();
    signInAtSettings();
    save();
    const auto friends = id();

    take("owner's");
    migrate(owners);
    PressWhenShown("ClaimRewardButton");
    ASSERT_TRUE(menuOpens());
    Wait(3);
    openSettings();
    signInAs("000001");
    ASSERT_TRUE(happens(isSignedIn)) << "the owner was taken for another person, because he had another id in the standard edition";
    EXPECT_EQ(account(), "5000001");
    save();

    // This account has no save, so accepting the question would link the owner's save to it. After
    // "No", the account stored before must still be there.
    signOutAndInAs("000003"); // a friend without a game
    ASSERT_TRUE(appears(PopUpScreenType::YesNo)) << "the owner's save was linked to his friend's account without a question";
    PressWhenShown("WendrockMain/ScreenCanvas/PopUp/YesNoPopUpScreen/Panel/Footer/NoButton");
    ASSERT_TRUE(happens(isSettled));
    EXPECT_EQ(account(), "5000001");

    signInAs("000002"); // a friend with a game
    choose("Other");
    ASSERT_TRUE(happens([&] { return id() == friends && isSignedIn(); }));
    save();
    // The friend's sign-in has replaced the owner's save on this phone. The owner can get it back
    // only if his account is still linked to it at the web service.
    signOutAndInAs("000001");
    choose("Other");
    ASSERT_TRUE(happens([&] { return id() == owners && isSignedIn(); })) << "the owner's account no longer leads to his save";
    save();

    PressWhenShown("SocialLogoutButton");
    // A tiny image that can be told apart from whatever the friend's game brings. It is compared
    // again after the switch.
    const auto face = Texture(1, 1, Bytes(4)).ToPng();
    Logic::Saved<Logic::PlayerDataModel>()->SetAvatar(face); // as if the sign-in had expired, which keeps the image
    signInAs("000004"); // a friend whose game is still in the standard edition
    PressWhenShown("DoMigrationButton");
    ASSERT_TRUE(happens([&] { return id() == newcomers && isSettled(); }));
    EXPECT_FALSE(Logic::Saved<Logic::PlayerDataModel>()->GetAvatar() == face) << "the friend's game shows the owner's profile image";

    take("owner's, installed again");
    migrate(owners);
    ASSERT_TRUE(menuOpens());
    EXPECT_EQ(account(), "5000001") << "a second migration has removed the account that was linked after the first";
}

// ---- features that no edition offers yet

namespace {

/// Accepts every sign-in.
struct FriendlyPhone final : PhoneSignIn {
    std::vector<std::string> Nonces;
    PhoneCredential::State Now = PhoneCredential::State::Authorised;
    Task<PhoneCredential> known() const {
        const Task<PhoneCredential> task("known");
        task.Finish({Now, "phone-7", "phone-token", "", "Tova", "Brenn", "tova@mail.example"});
        return task;
    }
    // Doesn't record a nonce, unlike the two methods below. So the automatic logins later in the
    // test leave the number of nonces at one.
    Task<PhoneCredential> Credential(const std::string&) override { return known(); }
    Task<PhoneCredential> QuickSignIn(const std::string& nonce) override { return SignIn({}, nonce); }
    Task<PhoneCredential> SignIn(const std::vector<std::string>&, const std::string& nonce) override {
        Nonces.push_back(nonce);
        return known();
    }
};

}

TEST_F(SignInTest, ThePhonesOwnSignInStoresTheUserAndLogsNoSecret) {
    take("phone");
    StartInMenu();
    const auto phone = std::make_shared<FriendlyPhone>();
    Services::Use<PhoneSignIn>(phone);
    const auto login = Tech::New<View::AppleUserLogin>();
    login->AppleSignIn = Tech::New<View::AppleSignIn>();
    Wait(0.1f);
    EXPECT_FALSE(login->IsLoggedIn());
    login->Login("FromSettingsScreen");
    ASSERT_TRUE(happens([&] { return login->IsLoggedIn() && isSettled(); }));
    EXPECT_EQ(login->GetUserID(), "phone-7");
    EXPECT_EQ(name(), "TovaBrenn");
    login->LogOut("FromSettingsScreen");
    EXPECT_TRUE(login->IsLoggedIn()) << "signing out in the app has also ended the phone's own sign-in";
    // The same user is returned in both rounds; only the state differs. A login may be renewed for
    // an authorised user, but not for a transferred one.
    for (const auto state : {PhoneCredential::State::Authorised, PhoneCredential::State::Transferred}) {
        phone->Now = state;
        const auto known = login->DoAutoLoginAsync();
        ASSERT_TRUE(StepUntil([&] { return known->IsDeleted(); }));
        EXPECT_EQ(known->Value, state == PhoneCredential::State::Authorised);
    }

    ASSERT_EQ(phone->Nonces.size(), 1u);
    EXPECT_EQ(phone->Nonces[0].size(), 64u);
    // The nonce isn't known before the sign-in, so the secrets can be listed only here. The log is
    // searched for them after the test's body.
    Secrets.insert(Secrets.end(), {phone->Nonces[0], "phone-token", "tova@mail.example"});
}

TEST(NonceGenerator, ARawNonceHasTheRequestedLengthAndOnlyAllowedCharacters) {
    // With 64 allowed characters, 500 draws give about eight of each on average, so a wrong
    // character in the set would hardly be missed.
    const auto raw = View::NonceGenerator::GenerateRawNonce(500);
    EXPECT_EQ(raw.size(), 500u);
    // 64 characters: "W" is left out
    EXPECT_EQ(raw.find_first_not_of("0123456789ABCDEFGHIJKLMNOPQRSTUVXYZabcdefghijklmnopqrstuvwxyz-._"), raw.npos);
}

TEST_F(SignInTest, SigningOutRevokesThePermissionForTheListOfFriends) {
    signInOn("phone");
    // The handler is created before the sign-out and is never called by the test. It has to notice
    // the sign-out by itself and drop the permission.
    const auto friends = Tech::New<View::SocialFriendHandler>();
    friends->HasFriendsPermission = true;
    PressWhenShown("SocialLogoutButton");
    EXPECT_FALSE(friends->HasFriendsPermission);
}
