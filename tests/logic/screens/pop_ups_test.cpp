/*
 * Checks how pop-ups load, appear, replace each other and close, and how they pause and resume the
 * screen behind them. Tests set how long a fake view loads, or that it fails, then request pop-ups
 * and let frames of 0.05 s pass. The returned futures tell whether a request was met: one that is
 * refused or cancelled must be deleted, or a coroutine would wait for it forever. The tests at the
 * end write dismissals and answers into a string, because their order matters.
 */
#include "tests/logic/screens/screens_fixture.h"

using enum PopUpScreenType;

namespace {

struct PopUps : ScreensTest {};

TEST_F(PopUps, TheScreenBehindAPopUpIsPausedUntilThePopUpIsDismissed) {
    view(OK).LoadSeconds = 0.3f;
    const auto shown = popUps().Show(OK);
    // 3 frames are 0.15 s, half of the loading time. Until the pop-up appears, the screen must
    // keep running.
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
    // No frame has passed since `Show`, so the instance from the first display must have been
    // kept.
    EXPECT_TRUE(view(OK).IsShown) << "a pop-up that is already loaded isn't shown immediately";
}

TEST_F(PopUps, WhileAPopUpIsShownFurtherRequestsToShowAPopUpAreRefused) {
    const auto first = get<Logic::OkPopUpPresenter>();
    first->SetUI("one", "", "OK");
    popUps().Show(first);
    const auto refused = popUps().Show(Go);
    EXPECT_TRUE(refused->IsDeleted()) << "the future of a refused pop-up wasn't deleted, so coroutines wait for it forever";
    EXPECT_FALSE(refused->HasValueBeenSet);
    step(2);
    EXPECT_FALSE(view(Go).IsShown);

    // The second setup must not leave the pop-up in need of a second dismissal, even though its
    // `Show` is refused.
    first->SetUI("two", "", "OK"); // another caller sets up the same pop-up and tries to show it
    EXPECT_TRUE(popUps().Show(first)->IsDeleted());
    view(OK).Dismissed.Raise();
    EXPECT_FALSE(popUps().CurrentPopUp) << "a pop-up that was set up twice is still open after its dismissal";
    EXPECT_TRUE(isScreenRunning());
}

TEST_F(PopUps, AllCallersThatRequestALoadingPopUpGetTheSameInstance) {
    view(Go).LoadSeconds = 0.3f;
    const auto one = popUps().GetPopup(Go), two = popUps().GetPopup(Go);
    step(10);
    EXPECT_TRUE(one->HasValueBeenSet);
    // Both futures give the same object, and the view was loaded once, although the second request
    // came before the first had ended.
    EXPECT_EQ(one->Value, two->Value);
    EXPECT_EQ(view(Go).Loads, 1);
}

TEST_F(PopUps, APopUpThatFailedToLoadCanBeShownAtTheNextAttempt) {
    view(Go).Fails = true;
    view(Go).LoadSeconds = 0.1f;
    const auto get = popUps().GetPopup(Go), show = popUps().Show(Go);
    // The exception leaves `step` in the middle of a frame, so the remaining frames are skipped.
    // The extra `step()` below gives the manager a whole frame to clean up.
    EXPECT_THROW(step(5), std::runtime_error); // in the game, the engine logs the error and continues
    step();
    EXPECT_TRUE(get->IsDeleted() && show->IsDeleted())
        << "the future of a pop-up that failed to load wasn't deleted, so coroutines wait for it forever";
    EXPECT_FALSE(get->HasValueBeenSet || show->HasValueBeenSet);
    popUps().Show(Go); // shows a new instance, with a view that doesn't fail
    step(5);
    EXPECT_TRUE(popUps().IsShowing(Go)) << "a pop-up that failed to load once can't be shown at the next attempt";
}

TEST_F(PopUps, IfTwoPopUpsLoadAtTheSameTimeTheLastOneToFinishIsShown) {
    view(OK).LoadSeconds = 0.2f;
    view(Go).LoadSeconds = 0.4f;
    popUps().Show(Go);
    const auto first = popUps().Show(OK);
    // After 0.3 s, OK (0.2 s) has loaded, but Go (0.4 s) hasn't. Six more frames bring Go in,
    // which replaces OK and raises its `Dismissed`.
    step(6);
    ASSERT_TRUE(popUps().IsShowing(OK));
    bool isDismissed = false;
    On(first->Value->Dismissed, [&isDismissed] { isDismissed = true; });
    step(6);
    EXPECT_TRUE(isDismissed);
    EXPECT_TRUE(popUps().IsShowing(Go));
    EXPECT_FALSE(view(OK).IsShown);
    popUps().DismissCurrentPopup();
    // One dismissal is enough, although two pop-ups were shown: the replacement must not pause the
    // screen a second time.
    EXPECT_TRUE(isScreenRunning());
}

TEST_F(PopUps, ThePleaseWaitPopUpIsntReplacedWhenAnotherPopUpFinishesLoading) {
    // Loaded in advance, so that it is already on display when Go finishes after 0.3 s.
    get<Logic::WaitingPopUpPresenter>();
    view(Go).LoadSeconds = 0.3f;
    const auto late = popUps().Show(Go);
    popUps().Show(Waiting);
    step(10);
    EXPECT_TRUE(popUps().IsShowing(Waiting));
    EXPECT_TRUE(late->IsDeleted() && !late->HasValueBeenSet) << "the future of a refused pop-up wasn't deleted, so coroutines wait for it forever";
}

TEST_F(PopUps, ADismissalAlsoCancelsTheDisplayOfPopUpsThatAreStillLoading) {
    view(OK).LoadSeconds = view(Go).LoadSeconds = 0.3f;
    const auto show = popUps().Show(OK);
    popUps().Show(Go);
    // Nothing is shown yet, so this call affects only the two waiting requests.
    popUps().DismissCurrentPopup();
    EXPECT_TRUE(show->IsDeleted());
    step(10);
    EXPECT_FALSE(popUps().CurrentPopUp);
    EXPECT_TRUE(isScreenRunning());
    popUps().Show(OK);
    // Shown without another frame: the dismissal cancelled the display, but the loading went on to
    // its end.
    EXPECT_TRUE(popUps().IsShowing(OK)) << "a pop-up whose display was cancelled while it was loading can't be shown afterwards";
}

TEST_F(PopUps, AListenerOfADismissalCanShowAnotherPopUp) {
    const auto ok = get<Logic::OkPopUpPresenter>();
    popUps().Show(ok);
    view(Go).LoadSeconds = 0.3f;
    // This request is made during the dismissal. It must not be cancelled along with the requests
    // that came before it.
    On(ok->Dismissed, [] { popUps().Show(Go); });
    popUps().DismissCurrentPopup();
    step(15);
    EXPECT_TRUE(popUps().IsShowing(Go));
}

TEST_F(PopUps, DismissingTheFrontPopUpKeepsThePopUpBehindItOpen) {
    get<Logic::YesNoPopUpPresenter>();
    popUps().ShowInFront(YesNo);
    EXPECT_TRUE(isScreenRunning()) << "a pop-up opened with `ShowInFront` has paused the screen behind it";
    popUps().DismissCurrentPopup();
    EXPECT_FALSE(popUps().CurrentPopUp);

    popUps().Show(OK);
    step(2);
    popUps().ShowInFront(YesNo);
    EXPECT_TRUE(view(OK).IsShown);
    // If this opened the pop-up twice, the single dismissal below wouldn't uncover OK.
    popUps().ShowInFront(YesNo); // a second call has no effect
    popUps().DismissCurrentPopup();
    EXPECT_TRUE(popUps().IsShowing(OK));
    EXPECT_FALSE(isScreenRunning());

    popUps().ShowInFront(YesNo);
    view(OK).Dismissed.Raise(); // the lower of the two pop-ups is dismissed first
    // The front pop-up must survive the dismissal of the one behind it, and its own dismissal must
    // then leave the screen running, not paused on behalf of OK.
    EXPECT_TRUE(popUps().IsShowing(YesNo));
    popUps().DismissCurrentPopup();
    EXPECT_FALSE(popUps().CurrentPopUp);
    EXPECT_TRUE(isScreenRunning());

    popUps().Show(OK);
    popUps().ShowInFront(YesNo);
    // Closes a pop-up by its type even though another one is in front of it.
    popUps().Dismiss(OK);
    EXPECT_FALSE(view(OK).IsShown);
    EXPECT_TRUE(popUps().IsShowing(YesNo));
}

TEST_F(PopUps, APopUpThatClosesImmediatelyDoesntBlockTheScreen) {
    // The view asks to be closed while it is still being shown, so the pause must not be left
    // behind.
    view(Go).ClosesAtOnce = true;
    popUps().Show(Go);
    step(2);
    EXPECT_FALSE(popUps().CurrentPopUp);
    EXPECT_TRUE(isScreenRunning());
}

TEST_F(PopUps, AfterAScreenChangeBehindAPopUpBothScreensContinueWhenThePopUpIsDismissed) {
    popUps().Show(OK);
    step(2);
    // The pop-up has paused the first screen, and now a second one becomes active behind it. The
    // dismissal has to resume both, which the way back to the first screen shows.
    Screens->TransitionToScreen(1, false);
    popUps().DismissCurrentPopup();
    EXPECT_TRUE(isScreenRunning());
    Screens->TransitionBackAScreen();
    EXPECT_TRUE(isScreenRunning()) << "the first screen is still paused although the pop-up is dismissed";
}

TEST_F(PopUps, ANewSectionStartsWithoutPopUps) {
    New<Tech::Coroutine>(popUps().LoadAsync()); // loads the please-wait pop-up
    step(2);
    const auto ok = get<Logic::OkPopUpPresenter>();
    popUps().Show(OK);
    // Clearing must come to an end with no pop-up left, although this listener asks for a new one
    // at each dismissal.
    On(ok->Dismissed, [] { popUps().Show(OK); }); // a pop-up that shows itself again
    get<Logic::YesNoPopUpPresenter>();
    popUps().ShowInFront(YesNo);
    const auto waiting = Made->Views.at(Waiting);

    popUps().ClearPopups();
    EXPECT_FALSE(popUps().CurrentPopUp);
    // The pop-ups of the old section are deleted, but the please-wait pop-up is kept for the next
    // one.
    EXPECT_TRUE(ok->IsDeleted());
    EXPECT_EQ(Made->Views.at(Waiting), waiting) << "the please-wait pop-up was created again when the pop-ups of a section were cleared";
    view(Go).LoadSeconds = 0.3f;
    popUps().Show(Go);
    // Go is still loading here. Its request must end with the old section, although the loading
    // time runs out in the new one.
    popUps().ClearPopups();
    open(Logic::SectionType::Game, {5, 4});
    step(10);
    EXPECT_FALSE(popUps().CurrentPopUp) << "a pop-up of the previous section appeared in the new section";
    EXPECT_TRUE(isScreenRunning());
    popUps().Show(OK);
    step(2);
    EXPECT_TRUE(popUps().IsShowing(OK));
}

TEST_F(PopUps, APopUpRequestedBetweenTwoSectionsAppearsInTheNextSection) {
    Globals::SectionController->DeleteCurrentSection();
    // No section is open, so the request is neither met nor dropped, but held until the next
    // section opens.
    popUps().Show(OK);
    step(2);
    EXPECT_FALSE(popUps().CurrentPopUp) << "a pop-up appeared while no section was open";
    open(Logic::SectionType::FrontEnd, {0});
    step(4);
    EXPECT_TRUE(popUps().IsShowing(OK));
}

TEST_F(PopUps, ThePleaseWaitPopUpIsDismissedAtTheEndOfItsSection) {
    get<Logic::WaitingPopUpPresenter>();
    popUps().Show(Waiting);
    popUps().ClearPopups();
    open(Logic::SectionType::Game, {5, 4});
    // The instance outlives the section, so it has to be hidden explicitly and must not stay on
    // display.
    EXPECT_FALSE(popUps().CurrentPopUp || view(Waiting).IsShown);
    EXPECT_TRUE(isScreenRunning());
}

// ---- answers

struct Answers : ScreensTest {
    /// Adds "D" to `Story` when the pop-up is dismissed, or "d" if a pop-up is still shown then.
    template <class T> void recordDismissal(const Ref<T>& popUp) {
        // The capital letter shows that the pop-up was already gone when its listeners were
        // called.
        On(popUp->Dismissed, [this] { Story += popUps().CurrentPopUp ? "d" : "D"; });
    }
    /// Shows a question. The answer Yes adds `letter` to `Story`.
    Ref<Logic::YesNoPopUpPresenter> ask(const std::string& letter) {
        const auto question = get<Logic::YesNoPopUpPresenter>();
        // Must come before the listeners are added: the setup drops those of the previous
        // question. Otherwise the answer to the second question would also add the first one's
        // letter.
        question->SetPopUp("exit_game", "exit_confirm", "Yes", "No");
        On(question->Confirmed, [this, letter] { Story += letter; });
        popUps().Show(question);
        recordDismissal(question);
        return question;
    }
    std::string Story;
};

TEST_F(Answers, TheAnswerYesIsReportedAfterThePopUpWasDismissed) {
    ask("1");
    popUps().DismissCurrentPopup();
    ask("2");
    view(YesNo).Confirmed.Raise();
    // The first D comes from the dismissal of question 1. Yes to question 2 then adds D, because
    // the pop-up closes first, and 2 for the answer.
    EXPECT_EQ(Story, "DD2") << "a listener of the first question got the answer to the second question";
}

TEST_F(Answers, TheAnswerNoClosesAPopUpThatHasNoListenerForThisAnswer) {
    ask("1");
    view(YesNo).Declined.Raise();
    EXPECT_EQ(Story, "D") << "the answer No hasn't closed a pop-up that has no listener for this answer";
    Story.clear();
    const auto question = ask("2");
    // With a listener, the decision to close is left to that listener, so no D is added.
    On(question->Declined, [this] { Story += "N"; });
    view(YesNo).Declined.Raise();
    EXPECT_EQ(Story, "N");
    EXPECT_TRUE(popUps().IsShowing(YesNo)) << "the answer No has closed a pop-up, although a listener handles this answer";
}

TEST_F(Answers, TheTryAgainPopUpIsDismissedBeforeItReportsTheAnswer) {
    const auto popUp = get<Logic::TryAgainPopUpPresenter>();
    // The local name hides the member function `view`, hence the `this->`.
    auto& view = this->view(TryAgain);
    const std::vector<std::pair<std::function<void()>, std::string>> presses{
        {[&] { view.TryAgain.Raise(); }, "DT"},
        {[&] { view.Dismissed.Raise(); }, "DN"},
        {[&] { popUp->GoingBack.Raise(); }, "DN"}};
    for (const auto& [press, story] : presses) {
        Story.clear();
        // Drops the listeners of the previous round; without this, the second round would add its
        // letters twice.
        popUp->Setup("try_again_description");
        On(popUp->TryAgainPressed, [this] { Story += "T"; });
        On(popUp->NoPressed, [this] { Story += "N"; });
        popUps().Show(popUp);
        recordDismissal(popUp);
        press();
        EXPECT_EQ(Story, story);
    }
}

}
