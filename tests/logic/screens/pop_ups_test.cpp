#include "tests/logic/screens/screens_fixture.h"

using enum PopUpScreenType;

namespace {

struct PopUps : ScreensTest {};

TEST_F(PopUps, TheScreenBehindWaitsForTheAnswer) {
    view(OK).LoadSeconds = 0.3f;
    const auto shown = popUps().Show(OK);
    step(3);
    EXPECT_FALSE(popUps().CurrentPopUp);
    EXPECT_TRUE(isScreenRunning());
    step(6);
    EXPECT_TRUE(shown->HasValueBeenSet);
    EXPECT_TRUE(popUps().IsShowing(OK));
    EXPECT_TRUE(view(OK).IsShown);
    EXPECT_FALSE(isScreenRunning());
    int dismissed = 0;
    On(shown->Value->Dismissed, [&dismissed] { ++dismissed; });
    view(OK).Dismissed.Raise();
    EXPECT_EQ(dismissed, 1);
    EXPECT_FALSE(popUps().CurrentPopUp);
    EXPECT_FALSE(view(OK).IsShown);
    EXPECT_TRUE(isScreenRunning());
    popUps().Show(OK);
    EXPECT_TRUE(view(OK).IsShown) << "it has loaded, so it comes at once";
}

TEST_F(PopUps, ARefusedShowEndsItsFutureAndLeavesTheCurrentOneAlone) {
    const auto first = get<Logic::OkPopUpPresenter>();
    first->SetUI("one", "", "OK");
    popUps().Show(first);
    const auto refused = popUps().Show(Go);
    EXPECT_TRUE(refused->IsDeleted()) << "who waits for it goes on";
    EXPECT_FALSE(refused->HasValueBeenSet);
    EXPECT_FALSE(view(Go).IsShown);

    first->SetUI("two", "", "OK"); // somebody else has an error too, and wants the same pop-up
    EXPECT_TRUE(popUps().Show(first)->IsDeleted());
    view(OK).Dismissed.Raise();
    EXPECT_FALSE(popUps().CurrentPopUp) << "the setup must not cut the manager off";
    EXPECT_TRUE(isScreenRunning());
}

TEST_F(PopUps, AllWhoAskWhileItLoadsGetIt) {
    view(Go).LoadSeconds = 0.3f;
    const auto one = popUps().GetPopup(Go), two = popUps().GetPopup(Go);
    step(10);
    EXPECT_TRUE(one->HasValueBeenSet);
    EXPECT_EQ(one->Value, two->Value);
    EXPECT_EQ(view(Go).Loads, 1);

    popUps().ClearPopups();
    view(Go).Fails = true;
    view(Go).LoadSeconds = 0.1f;
    const auto get = popUps().GetPopup(Go), show = popUps().Show(Go);
    EXPECT_THROW(step(5), std::runtime_error); // the engine writes it to the console and goes on
    step();
    EXPECT_TRUE(get->IsDeleted() && show->IsDeleted()) << "who waits goes on";
    EXPECT_FALSE(get->HasValueBeenSet || show->HasValueBeenSet);
    popUps().Show(Go);
    step(5);
    EXPECT_TRUE(popUps().IsShowing(Go)) << "another try may work, with a new one";
}

TEST_F(PopUps, OfTwoThatLoadTheLastOneStays) {
    view(OK).LoadSeconds = 0.2f;
    view(Go).LoadSeconds = 0.4f;
    popUps().Show(Go);
    const auto first = popUps().Show(OK);
    step(6);
    ASSERT_TRUE(popUps().IsShowing(OK));
    bool isToldSo = false;
    On(first->Value->Dismissed, [&isToldSo] { isToldSo = true; });
    step(6);
    EXPECT_TRUE(isToldSo);
    EXPECT_TRUE(popUps().IsShowing(Go));
    EXPECT_FALSE(view(OK).IsShown);
    popUps().DismissCurrentPopup();
    EXPECT_TRUE(isScreenRunning());
}

TEST_F(PopUps, WhatHoldsHimUpGivesWayToNoneThatStillLoaded) {
    popUps().LoadAsync();
    get<Logic::WaitingPopUpPresenter>();
    view(Go).LoadSeconds = 0.3f;
    const auto late = popUps().Show(Go);
    popUps().Show(Waiting);
    step(10);
    EXPECT_TRUE(popUps().IsShowing(Waiting));
    EXPECT_TRUE(late->IsDeleted() && !late->HasValueBeenSet) << "who waits for it goes on";
}

TEST_F(PopUps, AShowThatStillLoadsIsCalledOff) {
    view(OK).LoadSeconds = view(Go).LoadSeconds = 0.3f;
    const auto show = popUps().Show(OK);
    popUps().Show(Go);
    popUps().DismissCurrentPopup();
    EXPECT_TRUE(show->IsDeleted());
    step(10);
    EXPECT_FALSE(popUps().CurrentPopUp);
    EXPECT_TRUE(isScreenRunning());
    popUps().Show(OK);
    EXPECT_TRUE(popUps().IsShowing(OK)) << "the load ran on";
}

TEST_F(PopUps, ADismissalMayLeadToTheNextOne) {
    const auto ok = get<Logic::OkPopUpPresenter>();
    popUps().Show(ok);
    view(Go).LoadSeconds = 0.3f;
    On(ok->Dismissed, [] { popUps().Show(Go); });
    popUps().DismissCurrentPopup();
    step(15);
    EXPECT_TRUE(popUps().IsShowing(Go));
}

TEST_F(PopUps, OneInFrontGivesWayToTheOneBehind) {
    get<Logic::YesNoPopUpPresenter>();
    popUps().ShowInFront(YesNo);
    EXPECT_TRUE(isScreenRunning()) << "only shown in front";
    popUps().DismissCurrentPopup();
    EXPECT_FALSE(popUps().CurrentPopUp);

    popUps().Show(OK);
    step(2);
    popUps().ShowInFront(YesNo);
    EXPECT_TRUE(view(OK).IsShown);
    popUps().ShowInFront(YesNo); // twice
    popUps().DismissCurrentPopup();
    EXPECT_TRUE(popUps().IsShowing(OK));
    EXPECT_FALSE(isScreenRunning());

    popUps().ShowInFront(YesNo);
    view(OK).Dismissed.Raise(); // the one behind goes first
    EXPECT_TRUE(popUps().IsShowing(YesNo));
    popUps().DismissCurrentPopup();
    EXPECT_FALSE(popUps().CurrentPopUp);
    EXPECT_TRUE(isScreenRunning());

    popUps().Show(OK);
    popUps().ShowInFront(YesNo);
    popUps().Dismiss(OK);
    EXPECT_FALSE(view(OK).IsShown);
    EXPECT_TRUE(popUps().IsShowing(YesNo));
}

TEST_F(PopUps, OneThatClosesAtOnceHoldsNothingUp) {
    view(Go).ClosesAtOnce = true;
    popUps().Show(Go);
    step(2);
    EXPECT_FALSE(popUps().CurrentPopUp);
    EXPECT_TRUE(isScreenRunning());
}

TEST_F(PopUps, AScreenChangedBehindRunsAndSoDoesTheOneThatWasLeft) {
    popUps().Show(OK);
    step(2);
    Screens->TransitionToScreen(1, false);
    popUps().DismissCurrentPopup();
    EXPECT_TRUE(isScreenRunning());
    Screens->TransitionBackAScreen();
    EXPECT_TRUE(isScreenRunning()) << "it was paused for a pop-up that is long gone";
}

TEST_F(PopUps, ANewSectionBeginsWithoutThem) {
    popUps().LoadAsync();
    const auto ok = get<Logic::OkPopUpPresenter>();
    popUps().Show(OK);
    On(ok->Dismissed, [] { popUps().Show(OK); }); // as one that insists does
    view(Go).LoadSeconds = 0.3f;
    get<Logic::YesNoPopUpPresenter>();
    popUps().ShowInFront(YesNo);
    const auto waiting = Made->Views.at(Waiting);

    popUps().ClearPopups();
    EXPECT_FALSE(popUps().CurrentPopUp);
    EXPECT_TRUE(ok->IsDeleted());
    EXPECT_EQ(Made->Views.at(Waiting), waiting) << "kept for the whole run";
    popUps().Show(Go);
    popUps().ClearPopups();
    open(Logic::SectionType::Game, {5, 4});
    step(10);
    EXPECT_FALSE(popUps().CurrentPopUp) << "it was asked for in the section before";
    EXPECT_TRUE(isScreenRunning());
    popUps().Show(OK);
    step(2);
    EXPECT_TRUE(popUps().IsShowing(OK));

    popUps().DismissCurrentPopup();
    Globals::SectionController->DeleteCurrentSection();
    popUps().Show(OK);
    step(2);
    EXPECT_FALSE(popUps().CurrentPopUp) << "no section, no pop-up";
    open(Logic::SectionType::FrontEnd, {0});
    step(1);
    EXPECT_TRUE(popUps().IsShowing(OK));
}

TEST_F(PopUps, WaitingEndsWithTheSectionOfWhoeverWaited) {
    popUps().LoadAsync();
    get<Logic::WaitingPopUpPresenter>();
    popUps().Show(Waiting);
    popUps().ClearPopups();
    open(Logic::SectionType::Game, {5, 4});
    EXPECT_FALSE(popUps().CurrentPopUp || view(Waiting).IsShown);
    EXPECT_TRUE(isScreenRunning());
}

// ---- answers

struct Answers : ScreensTest {
    /// Writes "D" when the pop-up is gone and told so, then a letter for the answer.
    template <class T> void hear(const Ref<T>& popUp) {
        On(popUp->Dismissed, [this] { Story += popUps().CurrentPopUp ? "d" : "D"; });
    }
    std::string Story;
};

TEST_F(Answers, YesComesAfterThePopUpHasGone) {
    const auto question = get<Logic::YesNoPopUpPresenter>();
    const auto ask = [&](const std::string& letter) {
        question->SetPopUp("exit_game", "exit_confirm", "Yes", "No");
        On(question->Confirmed, [this, letter] { Story += letter; });
        popUps().Show(question);
        hear(question);
    };
    ask("1");
    popUps().DismissCurrentPopup();
    ask("2");
    view(YesNo).Confirmed.Raise();
    EXPECT_EQ(Story, "DD2") << "the first question is over";

    Story.clear();
    ask("3");
    view(YesNo).Declined.Raise();
    EXPECT_EQ(Story, "D") << "nobody wants to know, so it closes";
    ask("4");
    On(question->Declined, [this] { Story += "N"; });
    view(YesNo).Declined.Raise();
    EXPECT_EQ(Story, "DN");
    EXPECT_TRUE(popUps().IsShowing(YesNo)) << "who listens closes it";
}

TEST_F(Answers, TryingAgainOrNot) {
    const auto popUp = get<Logic::TryAgainPopUpPresenter>();
    auto& view = this->view(TryAgain);
    const std::vector<std::pair<std::function<void()>, std::string>> presses{
        {[&] { view.TryAgain.Raise(); }, "DT"},
        {[&] { view.Dismissed.Raise(); }, "DN"},
        {[&] { popUp->GoingBack.Raise(); }, "DN"}};
    for (const auto& [press, story] : presses) {
        Story.clear();
        popUp->Setup("try_again_description");
        On(popUp->TryAgainPressed, [this] { Story += "T"; });
        On(popUp->NoPressed, [this] { Story += "N"; });
        popUps().Show(popUp);
        hear(popUp);
        press();
        EXPECT_EQ(Story, story);
    }
}

}
