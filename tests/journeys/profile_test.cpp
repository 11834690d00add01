// Tests the player's profile, the settings, and requests for feedback.
#include "engine/core/picture.h"
#include "engine/core/services.h"
#include "engine/core/services/review.h"
#include "engine/scene/assets.h"
#include "engine/ui/image.h"
#include "engine/ui/text_input.h"
#include "host/open_screen.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/settings_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "logic/screens/popups/rate_game_prompt_handler.h"
#include "tests/journeys/game_fixture.h"

using Engine::Scenes::Find;
using Engine::Ui::StepUntil;
using Logic::FrontEndScreenType;
using Logic::Globals;
using Logic::PopUpScreenType;

namespace {

/// A rating dialog that fails, so the game requests it again later.
struct BrokenReview final : Engine::Review {
    // Counts calls of `Launch`, too, because that calls `Request`.
    int Asked = 0;
    std::function<void()> Meanwhile; // set: the next request succeeds after this call
    Engine::Task<> Request() override {
        ++Asked;
        Engine::Task<> task;
        // Without `Meanwhile`, the task has already failed when the caller gets it. Otherwise it
        // finishes in a posted call, and `std::exchange` empties `Meanwhile`, so that the request
        // after that fails again.
        if (!Meanwhile) task.Fail({"Offline", ""});
        else
            Engine::App::Post([task, meanwhile = std::exchange(Meanwhile, {})] {
                meanwhile();
                task.Finish();
            });
        return task;
    }
    // A call is a failure of the test in itself, whatever becomes of the task.
    Engine::Task<> Launch() override {
        ADD_FAILURE() << "the rating dialog covers another screen";
        return Request();
    }
};

// The tests compare two things that can differ: the text in the name field, from `written`, and
// the saved name, from `playerName`. A rejected or declined name must leave both unchanged.
struct Profile : GameTest {
    static std::string written(const std::string& name) { return Find(name).Get<Engine::TextInput>()->Value(); }
    // The extra half second passes even if the pop-up hasn't come; the result tells whether it was
    // shown.
    static bool waitUntilStill(PopUpScreenType popUp) {
        const bool isShown = WaitFor(popUp);
        Wait(0.5f);
        return isShown;
    }
    // A failed `ASSERT_TRUE` ends only this helper, not the test that called it. The same holds
    // for `rename`.
    static void open(FrontEndScreenType screen) {
        ASSERT_TRUE(GoTo(screen));
        Wait(0.5f);
    }
    static void press(const std::string& name) {
        PressButton(FindObject(name).Path());
        Wait(0.5f);
    }
    static std::string playerName() { return Logic::Saved<Logic::PlayerDataModel>()->PlayerName; }
    /// Types a name, and presses this button when the game asks whether the name is right; "": the back key.
    static void rename(const std::string& name, const std::string& answer) {
        ASSERT_TRUE(Engine::Ui::Type("NameInputField", name));
        ASSERT_TRUE(waitUntilStill(PopUpScreenType::YesNo)) << name;
        if (answer.empty()) PressBack();
        else press(answer);
    }
};

TEST_F(Profile, APlayerKeepsHisNameIfTheNewOneIsRejectedDeclinedOrEmpty) {
    StartInMenu();
    open(FrontEndScreenType::PlayerProfileDisplay);
    const std::string first = playerName();
    // The game asks about these names first, and rejects them only after the player has confirmed
    // them.
    for (const std::string bad : {"damn", "कमीना"}) {
        rename(bad, "YesButton");
        ASSERT_TRUE(waitUntilStill(PopUpScreenType::OKError)) << bad;
        EXPECT_TRUE(IsShown("NameInputInvalidIndicator"));
        press("OKButton");
        EXPECT_EQ(written("NameInputField"), first);
    }
    // Declining with the button and leaving the question with the back key must have the same
    // effect.
    for (const std::string answer : {"NoButton", ""}) {
        rename("Anita", answer);
        EXPECT_EQ(written("NameInputField"), first);
    }
    // For these inputs not even the question may appear: the unchanged name, nothing, only spaces,
    // and only emoji.
    for (const std::string& ignored : {first, std::string(), std::string("   "), std::string("👑👩‍🚀")}) {
        ASSERT_TRUE(Engine::Ui::Type("NameInputField", ignored));
        Wait(0.5f);
        EXPECT_FALSE(Globals::PopUps->CurrentPopUp) << "the game asks the player to confirm his old name, or a name without letters: " << ignored;
        EXPECT_EQ(written("NameInputField"), first);
    }
    EXPECT_EQ(playerName(), first);
    // A player can change his name only once, so failed attempts must not use up that change.
    EXPECT_EQ(Logic::Saved<Logic::PlayerDataModel>()->NameChangeCount, 0u);
}

TEST_F(Profile, APlayerCanChangeHisNameOnlyOnce) {
    StartInMenu();
    open(FrontEndScreenType::PlayerProfileDisplay);
    // The emoji are removed and the letters stay, so "👑Anita🏏" is saved as "Anita".
    rename("👑Anita🏏", "YesButton");
    EXPECT_EQ(playerName(), "Anita");
    EXPECT_EQ(Logic::Saved<Logic::PlayerDataModel>()->NameChangeCount, 1u);
    // The result of `Type` isn't checked, because what counts is that no question appears and that
    // the field shows the saved name afterwards.
    Engine::Ui::Type("NameInputField", "Again");
    Wait(0.5f);
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp) << "the name can be changed a second time";
    EXPECT_EQ(written("NameInputField"), "Anita");

    End(); // without leaving the screen first
    Start();
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd));
    EXPECT_EQ(playerName(), "Anita");
}

TEST_F(Profile, ATapOnAButtonWhileTypingANameOpensOnlyTheConfirmationPopUp) {
    StartInMenu();
    const std::string first = playerName();
    for (const std::string answer : {"NoButton", "YesButton"})
        for (const std::string way : {"PlayerProfileDisplayScreen/CloseButton", "HomeButton", "StoreButton"}) {
            // Both values are reset in each of the six rounds. A round with "YesButton" saves "x"
            // and uses up the only change, so the next one would get no question.
            Logic::Saved<Logic::PlayerDataModel>()->PlayerName = first;
            Logic::Saved<Logic::PlayerDataModel>()->NameChangeCount = 0;
            open(FrontEndScreenType::PlayerProfileDisplay);
            press("NameInputField");
            // The first letter replaces the whole old name, which is why "x" alone is expected
            // after a confirmation.
            Engine::TextInput::Focused()->Insert("x");
            press(way);
            EXPECT_TRUE(Globals::PopUps->IsShowing(PopUpScreenType::YesNo)) << way;
            press(answer);
            // The tap that ended the typing must not also have worked as a press of the button:
            // after either answer, the profile is still open.
            EXPECT_EQ(Logic::CurrentFrontEndScreen(), FrontEndScreenType::PlayerProfileDisplay) << way;
            EXPECT_EQ(playerName(), answer == "YesButton" ? "x" : first) << way;
            EXPECT_EQ(written("NameInputField"), playerName()) << way;
            // Now that no name is being typed, the same button must leave the profile.
            press(way);
            EXPECT_NE(Logic::CurrentFrontEndScreen(), FrontEndScreenType::PlayerProfileDisplay) << way;
            open(FrontEndScreenType::MainMenu);
        }
}

TEST_F(Profile, TheQuestionAboutANewNameWaitsUntilAnotherPopUpIsClosed) {
    StartInMenu();
    open(FrontEndScreenType::PlayerProfileDisplay);
    press("NameInputField");
    Engine::TextInput::Focused()->Insert("y");
    Globals::PopUps->Show(PopUpScreenType::FreeRewards);
    ASSERT_TRUE(waitUntilStill(PopUpScreenType::FreeRewards));
    // Typing ends while the other pop-up is open. The question can't be shown at this moment, and
    // it must not get lost either.
    Engine::TextInput::Focused()->End();
    Globals::PopUps->DismissCurrentPopup();
    EXPECT_TRUE(waitUntilStill(PopUpScreenType::YesNo));
}

TEST_F(Profile, TheFirstLetterTypedReplacesTheOldName) {
    StartInMenu();
    open(FrontEndScreenType::PlayerProfileDisplay);
    const auto model = Logic::Saved<Logic::PlayerDataModel>();
    press("NameInputField");
    // The field has the focus, but nothing has been typed yet, so a newly loaded name may still
    // replace its text.
    model->PlayerName = "Guest2"; // as if another phone's save had been loaded
    model->PlayerProfileUpdated.Raise();
    EXPECT_EQ(written("NameInputField"), "Guest2") << "the name field still shows the old name after another name was loaded";
    const auto field = Engine::TextInput::Focused();
    // An empty input must not count as the first letter, or it would clear the old name.
    field->Insert("");
    EXPECT_EQ(written("NameInputField"), "Guest2");
    field->Insert("A");
    press("NameInputField"); // a second tap doesn't restart typing
    model->PlayerProfileUpdated.Raise(); // as when the player's profile image has loaded
    // Typing has begun, so this letter is appended to "A". If the tap or the event above had reset
    // the field, the result would be "n" or "Guest2n".
    field->Insert("n");
    EXPECT_EQ(written("NameInputField"), "An");
    // Once the player has typed something himself, the delete key removes a single letter.
    field->EraseLast();
    EXPECT_EQ(written("NameInputField"), "A");
    // Ends the typing and declines the name, so that the next tap on the field begins anew with
    // the old name in it.
    press("HomeButton");
    press("NoButton");
    press("NameInputField");
    Engine::TextInput::Focused()->EraseLast();
    EXPECT_EQ(written("NameInputField"), "") << "the delete key hasn't cleared the whole old name when the player began to type again";
}

TEST_F(Profile, TheOpenProfileIsUpdatedWhenAProfileImageOrAnotherSaveHasLoaded) {
    StartInMenu();
    open(FrontEndScreenType::PlayerProfileDisplay);
    const std::string photo = "PlayerProfileDisplayScreen/Who/Photo";
    EXPECT_FALSE(IsShown(photo));
    // Four bytes per pixel, all 255, make a white opaque image. The open screen must show it
    // without any event raised by the test.
    Logic::Saved<Logic::PlayerDataModel>()->SetAvatar(Engine::Texture(100, 100, Engine::Bytes(4 * 100 * 100, 255)).ToPng());
    EXPECT_TRUE(IsShown(photo));
    // Changing the number alone isn't enough for this test; the event below tells the screen that
    // other data has been loaded.
    Logic::Saved<Logic::StatsDataModel>()->TotalRuns = 4321;
    Globals::RemotePlayerData->Updated.Raise(); // as if another phone's save had been loaded
    EXPECT_EQ(TextOf("PlayerProfileDisplayScreen/Career/Figures/TotalRuns/Figure"), "4321");
}

TEST_F(Profile, TheSettingsShowAWarningForGuestsTheVersionAndAnIdThatCanBeCopied) {
    StartInMenu();
    open(FrontEndScreenType::Settings);
    // The ID is read from the data saved on this device, and both the text and the clipboard must
    // match it. The clipboard gets the bare ID, without the "User ID: " in front of it.
    const std::string id = Logic::SavedHere<Logic::LocalPlayerDataModel>()->PlayerID;
    EXPECT_TRUE(IsShown("GuestWarningDisplay"));
    EXPECT_EQ(TextOf("VersionText"), Engine::App::Version() + " (2050)");
    EXPECT_EQ(TextOf("UserIdText"), "User ID: " + id);
    press("CopyUserIDButton");
    EXPECT_EQ(Engine::App::Clipboard(), id);
}

TEST_F(Profile, SettingsAreKeptAfterARestart) {
    Engine::Edition::Set(false, true); // only the partner's edition has a button for the language
    StartInMenu();
    open(FrontEndScreenType::Settings);
    // One press each must switch off sound and vibration and select Hindi. The same three results
    // are checked again after the restart.
    for (const std::string name : {"SoundOnOffButton", "VibrationOnOffButton", "LanguageChangeButton"}) press(name);
    EXPECT_TRUE(IsShown("SoundOnOffButton/Off"));
    EXPECT_TRUE(IsShown("VibrationOnOffButton/Off"));
    EXPECT_EQ(Engine::Language::Selected(), Engine::Language::Hindi) << "the first press of the language button hasn't changed the language";
    Wait(1);
    End();
    Engine::Language::Select(Engine::Language::English); // the selected language survives in the process, which would hide that it wasn't saved
    Start();
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd));
    EXPECT_FALSE(Logic::SavedHere<Logic::SettingsDataModel>()->PlayingSounds);
    EXPECT_FALSE(Logic::SavedHere<Logic::SettingsDataModel>()->PlayingVibrations);
    EXPECT_EQ(Engine::Language::Selected(), Engine::Language::Hindi) << "the chosen language wasn't saved";
}

TEST_F(Profile, AProfileImageIsCroppedToASquareAndADamagedOneIsReplacedByTheBuiltInOne) {
    StartInMenu();
    const auto tall = Engine::Texture(100, 160, Engine::Bytes(4 * 100 * 160, 255)).ToPng();
    auto damaged = tall;
    // A PNG file begins with 33 bytes for its signature and its header, which contains the size.
    // These stay readable, so the damage shows only when the pixels are decoded.
    std::fill(damaged.begin() + 45, damaged.end() - 20, std::uint8_t{0xFF}); // the pixels; the rest of the file is intact
    const auto builtIn = Engine::Assets::LoadNow<Engine::Sprite>("Miscellaneous/Players/ProfilePic_default");
    // Each pair names a screen and the object on it that shows the player's picture.
    for (const auto& [screen, image] :
         {std::pair("Settings", "ProfilePicOn"),
          {"Campaign", "Lantern_CampaignScreen/Map/View/Content/Here1/Face/Picture"},
          {"ProfileSelect:found", "ProfileSelectPopUpScreen/Panel/Body/Content/AccountFoundSceneObject/Found/Portrait/Picture"}}) {
        SCOPED_TRACE(screen);
        // The damaged file comes second, so it has to replace an image that was fine. It differs
        // from `tall` in content, which is how the expected size is chosen below: 100 x 160 is
        // cropped to 100 x 100, and the damaged one gives the size of the built-in picture.
        for (const auto& file : {tall, damaged}) {
            // Leaves the screen of the previous round, so that it is opened afresh with the new
            // file.
            open(FrontEndScreenType::PlayerProfileDisplay);
            Logic::Saved<Logic::PlayerDataModel>()->SetAvatar(file);
            const auto opened = Host::OpenScreen(screen);
            ASSERT_TRUE(StepUntil([&] { return opened->IsDeleted(); }));
            EXPECT_EQ(FindObject(image).Get<Engine::Image>()->Picture()->Size, file == tall ? (Engine::Vector2{100, 100}) : builtIn->Size);
        }
    }
}

TEST_F(Profile, TheBackKeyClosesTheLegalNoticeBeforeItLeavesTheSettings) {
    StartInMenu();
    open(FrontEndScreenType::Settings);
    press("DisclaimerButton");
    EXPECT_TRUE(IsShown("DisclaimerScreen"));
    // The first press may close only the notice; the settings below it must stay open.
    PressBack();
    Wait(0.5f);
    EXPECT_FALSE(IsShown("DisclaimerScreen"));
    EXPECT_TRUE(IsShown("SettingsScreen"));
    press("DisclaimerButton");
    // When the notice disappears in this way, it must give up the back key. Otherwise, the press
    // of the back key at the end of this test wouldn't leave the settings.
    open(FrontEndScreenType::MainMenu); // another screen opens while the notice is shown
    open(FrontEndScreenType::Settings);
    press("CreditsButton"); // unlike the legal notice, the credits don't reserve the back key
    PressBack();
    EXPECT_TRUE(WaitFor(FrontEndScreenType::MainMenu));
}

TEST_F(Profile, FeedbackIsConfirmedOnlyWhenTheServiceHasReceivedIt) {
    StartInMenu();
    open(FrontEndScreenType::Settings);
    press("FeedbackButton");
    ASSERT_TRUE(waitUntilStill(PopUpScreenType::FeedbackForm));
    press("SendFeedbackButton");
    EXPECT_TRUE(IsShown("FeedbackPopupSceneObject/Problem")) << "the feedback form reports no problem, although both fields are empty";

    ASSERT_TRUE(Engine::Ui::Type("EmailInputField", "meera@wendrock.example"));
    ASSERT_TRUE(Engine::Ui::Type("FeedbackInputField", "More sixes!"));
    // From here on, the web service can't be reached, until the script is emptied below.
    Script("web_service", "down");
    press("SendFeedbackButton");
    // The form must be there again after the failed attempt, with its text, so that the player can
    // simply press the button once more.
    ASSERT_TRUE(WaitFor(PopUpScreenType::FeedbackForm, 60));
    EXPECT_FALSE(IsShown("FeedbackSentConfirmationSceneObject"));
    EXPECT_EQ(written("FeedbackInputField"), "More sixes!") << "the text of the feedback was lost when sending it failed";

    Script("web_service", "");
    // Nothing is typed again: the second attempt sends what the form has kept.
    press("SendFeedbackButton");
    EXPECT_TRUE(StepUntil([] { return IsShown("FeedbackSentConfirmationSceneObject"); }, 30));
    press("ConfirmCloseButton");
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp);
}

TEST_F(Profile, APlayerWhoDislikesTheGameIsOfferedTheFeedbackForm) {
    StartInMenu();
    // A handler of the test's own, working on the game's real pop-ups, so that the question can be
    // asked without winning matches first.
    Logic::RateGamePromptHandler rating(*Globals::PopUps);
    // "YesButton" must come last, because it leaves the feedback form open, which would cover the
    // next question.
    for (const std::string answer : {"NoButton", "YesButton"}) {
        rating.AskWhatWentWrong();
        ASSERT_TRUE(waitUntilStill(PopUpScreenType::YesNo));
        press(answer);
        EXPECT_EQ(Globals::PopUps->IsShowing(PopUpScreenType::FeedbackForm), answer == "YesButton");
    }
}

TEST_F(Profile, ARatingIsRequestedAfterTheSecondFourthAndSixthWinButOnlyInTheMenuAndNotOverAPopUp) {
    StartInMenu();
    const auto review = std::make_shared<BrokenReview>();
    // Must happen before the first match, so that every request reaches this object and is
    // counted.
    Engine::Services::Use<Engine::Review>(review);
    // The expected number of requests so far, at index `wins - 1`. The second win gives 1, the
    // fourth 2, the sixth 3 and the seventh 4; the eighth adds none.
    const int asked[] = {0, 1, 1, 2, 2, 3, 4, 4}; // again after the seventh win, because the player leaves the menu after the sixth
    for (int wins = 1; wins <= 8; ++wins) {
        // The sixth request succeeds, but only after the player has gone to the shop. It therefore
        // doesn't count as done, and another follows after the seventh win.
        if (wins == 6) review->Meanwhile = [] { Logic::GotoFrontEndScreen(FrontEndScreenType::Shop); };
        // The number of wins is set directly; the match is opened and left only because the
        // request comes on the return to the menu.
        Logic::Saved<Logic::StatsDataModel>()->TotalWins = wins;
        OpenMatch();
        ReturnFromMatch();
        ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd));
        if (wins == 2) {
            // The player leaves the menu before the request is made. It must wait for his return,
            // so `Asked` is still 0 after 2 s in the shop and becomes 1 only in the menu.
            open(FrontEndScreenType::Shop);
            Wait(2);
            EXPECT_EQ(review->Asked, 0) << "a rating was requested on another screen";
            open(FrontEndScreenType::MainMenu);
        }
        if (wins == 4) {
            // Here the request is held back by a pop-up: `Asked` stays at 1 while it is open, and
            // becomes 2 after it is dismissed.
            Globals::PopUps->Show(PopUpScreenType::FreeRewards);
            ASSERT_TRUE(waitUntilStill(PopUpScreenType::FreeRewards));
            Wait(2);
            EXPECT_EQ(review->Asked, 1) << "a rating was requested while a pop-up was open";
            Globals::PopUps->DismissCurrentPopup();
        }
        // Gives a request that is due the time to come, and would also reveal one too many.
        Wait(2);
        EXPECT_EQ(review->Asked, asked[wins - 1]) << wins << " wins";
        while (Globals::PopUps->CurrentPopUp) Globals::PopUps->DismissCurrentPopup();
    }
}

}
