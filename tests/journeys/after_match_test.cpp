// Tests the screens after a match: its result, the summary, and the way back to the menu.
#include "engine/core/language.h"
#include "engine/ui/text.h"
#include "host/open_screen.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/meta/meta_data.h"
#include "logic/networking/internet_connectivity_action.h"
#include "logic/screens/back_button_handler.h"
#include "logic/screens/popups/pop_ups.h"
#include "tech/general/game_text.h"
#include "tests/journeys/match_fixture.h"
#include "view/game/cricketers/batter_physical.h"
#include "view/screens/game/head_to_head_game_rewards_screen_view.h"
#include "view/screens/game/limited_attempt_rewards_screen_view.h"

using Logic::Globals;

namespace {

// Each test opens the result screen through `Open` and compares its labels with the stadium table,
// the wallet or the match data. The helpers look their objects up again at each call, so they
// still work after the summary has covered the screen.
struct AfterMatch : MatchFixture {
    static constexpr int OwnTrophies = 62; // before the match of `Open("")`
    static constexpr int OpponentsTrophies = 58; // before each sample match

    // Opening a screen takes several frames, so this steps the game until the opening has ended.
    // An ASSERT that fails in here only leaves this function; the calling test goes on.
    void Open(const std::string& state) {
        StartInMenu();
        const auto opened = Host::OpenScreen("GameRewards:" + state);
        ASSERT_TRUE(Engine::Ui::StepUntil([&] { return opened->IsDeleted(); }));
        opened->ThrowIfBrokenOff();
    }
    // The path starts at the head-to-head result screen. The "event" state has a different view,
    // so this and the helpers built on it don't serve there.
    static Engine::SceneObject Part(const std::string& path) {
        return Engine::Scenes::Find("WendrockMain/ScreenCanvas").FindBelow("HeadToHeadGameRewardsScreen").Child(path);
    }
    static std::string Says(const std::string& path) { return Part(path).Get<Engine::Text>()->Value(); }
    static std::string Coins(std::uint32_t amount) {
        return Tech::RichTextIconUtility::GetSoftCurrencyIcon() + Tech::CurrencyFormatUtility::UIntToThousandsAndMillions(amount);
    }
    /// Returns the table row with the stadium's prize and trophies.
    static const Logic::Stadium& Stadium(std::uint32_t id) { return *Logic::MetaData::Instance->StadiumData.At(id); }
    /// Returns the trophies and coins that the screen shows, first the player's, then the opponent's.
    static std::string Result() {
        return Says("PlayerPanel/Trophies/Number/Text") + " " + Says("PlayerPanel/Coins/Number/Text") + " " + Says("Side/OpponenetPanel/Trophies") +
               " " + Says("Side/OpponenetPanel/Coins");
    }
    // Reads the match data instead of the labels, so a reward that is added twice is noticed even
    // if the screen doesn't show it.
    static std::pair<int, int> Trophies() { return {Match()->PlayersCurrentTrohies, Match()->OpponentCurrentTrohies}; }
};

TEST_F(AfterMatch, AfterAWinTrophiesAndCoinsCountUp) {
    Open("");
    const auto& stadium = Stadium(3); // where the sample match takes place
    const auto won = static_cast<int>(stadium.TrophiesWin), left = OpponentsTrophies - static_cast<int>(stadium.TrophiesLoss);
    EXPECT_TRUE(Part("PlayerPanel/Won").IsActiveInScene());
    EXPECT_EQ(Says("PlayerPanel/Trophies/Change"), "+" + std::to_string(won));
    EXPECT_EQ(Says("PlayerPanel/Trophies/Number/Text"), std::to_string(OwnTrophies));
    Wait(1.5f);
    // Now, 1.5 s after the opening, the prize is on its way: some coins have reached the player,
    // and some are still in the pot.
    EXPECT_NE(Says("PlayerPanel/Coins/Number/Text"), Coins(0));
    EXPECT_NE(Says("PlayerPanel/Coins/PotPrize/Text"), Coins(0));
    Wait(2);
    // After 3.5 s in all, the numbers are final. The winner has the whole prize, so both the
    // opponent and the pot show 0 coins. The player's label must agree with the wallet, while the
    // match data are checked on their own below.
    EXPECT_EQ(Result(), std::to_string(Globals::ConsumablesManager->GetTrophiesAmount()) + " " + Coins(stadium.Prize) + " " + std::to_string(left) +
                            " " + Coins(0));
    EXPECT_EQ(Says("PlayerPanel/Coins/PotPrize/Text"), Coins(0));
    EXPECT_TRUE(Part("PlayerPanel/Bag").IsActiveInScene());
    EXPECT_EQ(Trophies(), std::pair(OwnTrophies + won, left));
}

TEST_F(AfterMatch, ReturningFromTheMatchSummaryDoesntAddTheRewardsOfAWinAgain) {
    Open("");
    Wait(3.5f); // until all numbers have counted up
    const auto result = Result();
    const auto trophies = Trophies();
    // Tries both ways out of the summary on the same result screen, so the second round also
    // covers a repeated return.
    for (const bool byKey : {true, false}) {
        ASSERT_TRUE(Pressed(Part("Side/MatchSummaryButton").Path()));
        ASSERT_TRUE(IsAt(Logic::GameScreenType::MatchSummary));
        if (byKey) PressBack();
        else ASSERT_TRUE(Pressed(Engine::Scenes::Find("WendrockMain/ScreenCanvas").FindBelow("MatchSummaryScreen").Child("CloseButton").Path()));
        ASSERT_TRUE(IsAt(Logic::GameScreenType::GameRewards));
        // Gives a wrong second count time to begin; without this wait, the old numbers could still
        // be on the screen.
        Wait(0.5f);
        EXPECT_EQ(Trophies(), trophies);
        EXPECT_EQ(Result(), result);
    }

    ASSERT_TRUE(Pressed(Part("Side/ContinueButton").Path()));
    EXPECT_FALSE(Globals::BackButtonHandler->IsEventOnly()) << "the back key is still reserved for the result screen";
    EXPECT_TRUE(WaitFor(Logic::SectionType::FrontEnd));
}

/// For a moment after the summary has opened, its pages still move into their place.
TEST_F(AfterMatch, ASwipeTurnsThePageEvenIfTheMatchSummaryHasJustOpened) {
    Open("");
    Wait(1);
    ASSERT_TRUE(Pressed(Part("Side/MatchSummaryButton").Path()));
    const auto summary = Engine::Scenes::Find("WendrockMain/ScreenCanvas").FindBelow("MatchSummaryScreen");
    // No wait may come before this swipe, or the pages would already be in place and the test
    // would miss its case. The finger moves left by a fifth of the display's width, for example by
    // 200 of 1000 pixels.
    ASSERT_TRUE(Engine::Ui::Drag(summary.Child("Pages").Path(), {-0.2f * Engine::Display().Size.X, 0}));
    Wait(1);
    EXPECT_TRUE(summary.Child("Dots/Page1/On").Active());
}

TEST_F(AfterMatch, TheOverviewOfAMatchWithoutOversStillFitsAfterThePhoneIsUnfolded) {
    Open("");
    Wait(1);
    Match()->GameRunner->GameModel.CurrentOver = 1; // as if no over had been played, so that the summary has no other pages
    ASSERT_TRUE(Pressed(Part("Side/MatchSummaryButton").Path()));
    Wait(1);
    const auto pages = Engine::Scenes::Find("WendrockMain/ScreenCanvas").FindBelow("MatchSummaryScreen").Child("Pages");
    const auto width = [](const Engine::SceneObject& object) { return Engine::Rect::Of(object).Size().X; };
    // The margin must survive the change of size. If the view were 1000 wide and the page 960, the
    // margin would be 40, and a view of 1100 would need a page of 1060. The check that the view's
    // width has changed keeps the comparison from holding trivially.
    const float folded = width(pages), margin = folded - width(pages.Child("Content/Overview"));
    Engine::Display().Size = {1104, 920};
    Wait(0.1f);
    ASSERT_NE(width(pages), folded);
    EXPECT_NEAR(width(pages) - width(pages.Child("Content/Overview")), margin, 0.1f);
}

TEST_F(AfterMatch, TheBatterBesideTheResultIsHiddenOnNarrowScreens) {
    // `shape`: the display's width relative to its height
    const auto showsBatter = [](const auto& screen, float shape) {
        constexpr std::uint32_t AnyCard = 24;
        // a sample match has a batter only if the game is drawn
        const auto batter = screen->AddDependant(Tech::New<View::BatterPhysical>(*screen->SectionScope, AnyCard));
        const auto loaded = screen->NewCoroutine(batter->LoadAsync());
        EXPECT_TRUE(Engine::Ui::StepUntil([&] { return loaded->IsDeleted(); }));
        batter->Instantiate();
        // Tries the shape for a moment: 1.78 gives a display of 1780 x 1000. The old size returns
        // before the result is read, but no frame is stepped in between, so the answer still
        // belongs to the tried shape.
        const auto before = std::exchange(Engine::Display().Size, {1000 * shape, 1000});
        Wait(0.1f);
        Engine::Display().Size = before;
        return batter->SceneObject.IsActiveInScene();
    };
    Open("");
    const auto match = Tech::Transient::IterateOverTransients<View::HeadToHeadGameRewardsScreenView>().back();
    // The head-to-head screen's limit lies between 1.78 and 2, the event screen's between 1.5 and
    // 1.78. The shape 1.78 therefore gives opposite answers on the two screens.
    EXPECT_TRUE(showsBatter(match, 2));
    EXPECT_FALSE(showsBatter(match, 1.78f));
    End();
    Open("event"); // here, the panels leave more room for the batter
    const auto event = Tech::Transient::IterateOverTransients<View::LimitedAttemptRewardsScreenView>().back();
    EXPECT_TRUE(showsBatter(event, 1.78f));
    EXPECT_FALSE(showsBatter(event, 1.5f));
}

TEST_F(AfterMatch, AfterALossTheTrophiesCountDownAndTheBackKeyOpensTheMenu) {
    Open("lost");
    const auto& stadium = Stadium(1); // where the sample match takes place
    EXPECT_FALSE(Part("PlayerPanel/Won").IsActiveInScene());
    EXPECT_TRUE(Part("PlayerPanel/Lost").IsActiveInScene());
    EXPECT_EQ(Says("PlayerPanel/Trophies/Change"), "-" + std::to_string(stadium.TrophiesLoss));
    Wait(3.5f);
    // Compared with the wallet, not with `OwnTrophies` minus the change, because that constant
    // only holds for another sample match.
    EXPECT_EQ(Says("PlayerPanel/Trophies/Number/Text"), std::to_string(Globals::ConsumablesManager->GetTrophiesAmount()));
    EXPECT_EQ(Says("PlayerPanel/Coins/Number/Text"), Coins(0));
    EXPECT_EQ(Says("Side/OpponenetPanel/Coins"), Coins(stadium.Prize));
    EXPECT_EQ(Says("Side/OpponenetPanel/Trophies"), std::to_string(OpponentsTrophies + stadium.TrophiesWin));
    EXPECT_FALSE(Part("PlayerPanel/Bag").IsActiveInScene());
    PressBack();
    PressBack(); // a second press must do nothing
    EXPECT_TRUE(WaitFor(Logic::SectionType::FrontEnd));
}

TEST_F(AfterMatch, AnOpponentAboveTheTrophyLimitLosesNoTrophiesWhenHeWins) {
    StartInMenu();
    // One above the limit is enough: if the game simply capped the winner's sum, he would drop by
    // one trophy.
    const int aboveLimit = Logic::StadiumsDataModel::GetMaxPossibleTrophies() + 1;
    const auto opened = Host::OpenScreen("GameRewards:lost");
    ASSERT_TRUE(Engine::Ui::StepUntil([&] {
        // Runs at each step, because the sample match sets its 58 trophies at some point during
        // the opening. Only this value is replaced, so a result that the game calculates
        // afterwards stays as it is and can be checked. `Open` would give no chance to do this.
        if (Match()->OpponentCurrentTrohies == OpponentsTrophies) Match()->OpponentCurrentTrohies = aboveLimit; // before the result is calculated
        return opened->IsDeleted();
    }));
    EXPECT_EQ(Match()->OpponentCurrentTrohies, aboveLimit);
    Wait(3.5f);
    // the screen adds the change, here 0, to the trophies of the sample match
    EXPECT_EQ(Says("Side/OpponenetPanel/Trophies"), std::to_string(OpponentsTrophies));
}

TEST_F(AfterMatch, AfterALossTheResultScreenShowsAHintThatFitsTheSituation) {
    for (const auto& [state, words] : {std::pair("lost", "rewards_next_time"),
                                       {"noughts_without_line", "rewards_next_time"},
                                       {"lost_full", "rewards_slots_full"}, // the slots are also full in the next row, but its hint is more important
                                       {"noughts", "rewards_tap_at_line"}}) {
        Open(state);
        EXPECT_EQ(Says("PlayerPanel/Well/NextTime"), Engine::Language::Get(words)) << state;
        End();
    }
}

TEST_F(AfterMatch, TheBackKeyFirstClosesThePopUpAboutALostConnection) {
    Open("left");
    Globals::PopUps->Show(Logic::PopUpScreenType::NetworkConnection);
    ASSERT_TRUE(WaitFor(Logic::PopUpScreenType::NetworkConnection));
    PressBack();
    // Long enough for a wrong change of section to begin. The first press may only reach the
    // pop-up, so the player must still be in the match's section.
    Wait(1);
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp);
    EXPECT_EQ(Logic::CurrentSectionType(), Logic::SectionType::Game);
    PressBack();
    EXPECT_TRUE(WaitFor(Logic::SectionType::FrontEnd));
}

TEST_F(AfterMatch, TheBackKeyDoesntSkipTheResultWhileTheLoadingScreenCoversIt) {
    Open("");
    Script("web_service", "down");
    // Reads the script at each call, so the request fails while the service is down and succeeds
    // when the retry button runs it again.
    Logic::InternetConnectivityAction::Action request = [] { // stands for the request at the end of a new player's first match
        const auto succeeded = Tech::New<Tech::Future<bool>>("Future: request");
        succeeded->SetValue(Engine::Config::Get("script.web_service") != "down");
        return succeeded;
    };
    Tech::New<Tech::Coroutine>(Logic::InternetConnectivityAction::RunAction(request, "PlayerIDRequest"));
    const auto popUp = [] { return Engine::Scenes::Find("WendrockMain/ScreenCanvas/ServerIssuesPopup"); };
    ASSERT_TRUE(Engine::Ui::StepUntil([&] { return popUp().IsActiveInScene(); }, 60));
    // This press must have no effect on the covered result. The win must still be visible after
    // the retry, and only the next press may open the menu.
    PressBack();
    Wait(31); // the retry button is locked for 30 s
    Script("web_service", "");
    ASSERT_TRUE(Pressed(popUp().FindBelow("RetryButton").Path()));
    Wait(1);
    EXPECT_TRUE(Part("PlayerPanel/Won").IsActiveInScene());
    PressBack();
    EXPECT_TRUE(WaitFor(Logic::SectionType::FrontEnd));
}

}
