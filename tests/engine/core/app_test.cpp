/*
 * Runs the application's frame loop step by step and checks when callbacks, posted work, log
 * lines, links, pauses and input arrive. Most events are queued and delivered by the next
 * `App::Step`, so many tests check that nothing has happened yet, run a frame and check again.
 * Callbacks append short texts to one shared string, whose order then shows the order of the
 * calls. The fixture sets the clock to a fixed time, so durations don't depend on the speed of the
 * computer.
 */
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/console.h"
#include "engine/core/input.h"
#include "engine/core/task.h"
#include <gtest/gtest.h>
#include <thread>

using namespace Engine;

namespace {

// The destructor's body runs before the members are destroyed. `App::Reset` is thus called while
// `ear` and `log`, which the callbacks use, still exist.
struct AppTest : testing::Test {
    AppTest() { Clock::Set(DateTime(2027, 1, 1)); }
    ~AppTest() override { App::Reset(); }
    // Makes `On` public, so the tests can listen through a member instead of deriving from
    // `Listener`.
    struct Ear : Listener {
        using Listener::On;
    } ear;
    std::string log;
};

// The name of the type is part of the logged text, such as "Mistake: in a component", so renaming
// it changes what the tests must expect.
struct Mistake : std::runtime_error {
    using std::runtime_error::runtime_error;
};

TEST_F(AppTest, FramePhasesRunInOrderAndAnExceptionEndsOnlyTheCallbackThatThrewIt) {
    const auto say = [&](Phase phase, const char* text) { return App::During(phase, [this, text](float) { log += text; }); };
    // Registered in a different order than they must run, so that the phases alone can produce the
    // expected sequence.
    const auto draw = say(Phase::Draw, "d"), input = say(Phase::Input, "i"), late = say(Phase::Late, "l");
    const auto bad = App::During(Phase::Components, [](float) { throw Mistake("in a component"); });
    std::vector<std::string> written;
    ear.On(Console::Written, [&](const LogLine& line) { written.push_back(line.Text); });
    App::Post([this] { log += "p"; });
    App::Step(0.1f);
    App::Step(0.1f);
    // The posted work runs once, before the input phase of the first frame. Each of the two frames
    // then adds "ild", and the late and draw phases run although a component threw before them.
    EXPECT_EQ(log, "pildild");
    EXPECT_EQ(written, std::vector<std::string>(2, "Mistake: in a component"));
}

TEST_F(AppTest, WorkPostedByOtherThreadsRunsInOrderInTheNextFrame) {
    std::thread([this] {
        for (const char c : {'a', 'b'}) App::Post([this, c] { log += c; });
        Console::Write(LogKind::Info, "from elsewhere");
    }).join();
    // Added after the other thread wrote its line, but the line still arrives here, because lines
    // from other threads wait for the next frame like posted work.
    ear.On(Console::Written, [&](const LogLine& line) { log += line.Text; });
    EXPECT_EQ(log, "");
    App::Step(0.1f);
    EXPECT_EQ(log, "abfrom elsewhere");
}

TEST_F(AppTest, AListenerAddedToAFinishedTaskIsCalledInTheNextFrame) {
    const Task<int> task;
    task.Finish(4);
    task.Finish(5); // has no effect
    ear.On(task.Done(), [&] { log += std::to_string(task.Result()); });
    // The listener isn't called from within `On`, even though the result is already there. Callers
    // can rely on their own code after `On` running first.
    EXPECT_EQ(log, "");
    App::Step(0.1f);
    EXPECT_EQ(log, "4");
}

TEST_F(AppTest, TheLogEntryOfAnExceptionContainsTheCallStackWhereItWasCaught) {
    ear.On(Console::Written, [&](const LogLine& line) { log = line.Stack; });
    App::Post([] { throw Mistake("posted"); });
    App::Step(0.1f);
    // `Step` catches what posted work throws, so its name must appear in the stack.
    EXPECT_NE(log.find("Engine::App::Step(float)"), std::string::npos) << log;
}

TEST_F(AppTest, AnExceptionInOneListenerOfATaskDoesntStopTheOtherListeners) {
    std::vector<std::string> written;
    ear.On(Console::Written, [&](const LogLine& line) {
        written.push_back(line.Text);
        throw Mistake("in the log's handler"); // this exception must not reach the caller of `Console::Write`
    });
    const Task<> task;
    ear.On(task.Done(), [] { throw Mistake("in a waiter"); });
    ear.On(task.Done(), [&] { log += "told"; });
    task.Finish();
    EXPECT_EQ(log, "told");
    // A single entry is expected: the exception of the log's handler isn't logged in turn, which
    // would call the same handler again without end.
    EXPECT_EQ(written, std::vector<std::string>{"Mistake: in a waiter"});
}

TEST_F(AppTest, GuardCatchesAndReportsWhateverACallbackThrows) {
    ear.On(Console::Written, [&](const LogLine& line) { log += line.Text; });
    EXPECT_TRUE(App::Guard([] {}));
    // An `int` has no message and no base class `std::exception`, so a general text is logged in
    // its place.
    EXPECT_FALSE(App::Guard([] { throw 5; }));
    EXPECT_EQ(log, "Something that is no error was thrown");
}

TEST_F(AppTest, SettingThePhonesClockChangesTheDateButNotTheUptime) {
    Clock::Set(DateTime(2027, 1, 1), TimeSpan::FromHours(5.5));
    const double start = Clock::Uptime();
    App::Step(0.5f);
    Clock::Jump(3600);
    EXPECT_EQ(Clock::Uptime(), start + 0.5) << "setting the phone's clock changed the uptime";
    Clock::Advance(60);
    EXPECT_EQ(Clock::Uptime(), start + 60.5);
    // From midnight, 0.5 seconds of frame time, the jump of 3,600 and the advance of 60 add up to
    // 01:01:00.5. Local time is 5.5 hours later, 06:31. The uptime has counted just 60.5 of these
    // seconds.
    EXPECT_EQ(Clock::UtcNow().ToText("HH:mm:ss.f"), "01:01:00.5");
    EXPECT_EQ(Clock::LocalNow().ToText("HH:mm"), "06:31");
    Clock::UseSystem();
    const auto before = Clock::UtcNow();
    Clock::Jump(86400);
    // The system clock keeps running between the two readings, so the difference can be slightly
    // more than a day, but not less.
    EXPECT_GE((Clock::UtcNow() - before).TotalHours(), 24);
}

TEST_F(AppTest, TheMeasuredFrameTimeIsLimitedAndExcludesTimeInTheBackground) {
    App::StepMeasured();
    // The first measured frame has no earlier one to measure from, so its duration is 0.
    EXPECT_EQ(App::FrameSeconds(), 0);
    Clock::Advance(0.05);
    App::StepMeasured();
    EXPECT_FLOAT_EQ(App::FrameSeconds(), 0.05f);
    Clock::Advance(5);
    App::StepMeasured();
    // Five seconds are cut to 0.2, so a long freeze can't move the game forward in one large step.
    EXPECT_FLOAT_EQ(App::FrameSeconds(), 0.2f);
    App::Pause(true);
    Clock::Advance(3600);
    App::Pause(false);
    App::StepMeasured();
    // After a pause the measurement starts anew, as for the first frame. The hour isn't even
    // counted as the limit of 0.2.
    EXPECT_EQ(App::FrameSeconds(), 0);
}

TEST_F(AppTest, TheLinkThatStartedTheAppIsKeptAndLaterLinksRaiseAnEvent) {
    App::OpenLink("wendrock://one");
    EXPECT_EQ(App::LaunchLink(), "wendrock://one");
    ear.On(App::LinkOpened, [&](const std::string& link) { log += link; });
    App::Step(0.1f);
    App::OpenLink("wendrock://two");
    // Shows two things: the launch link raised no event in the frame before, and the second link
    // waits for the next frame.
    EXPECT_EQ(log, "");
    App::Step(0.1f);
    EXPECT_EQ(log, "wendrock://two");
    EXPECT_EQ(App::LaunchLink(), "wendrock://one");
}

TEST_F(AppTest, NoFrameRunsInTheBackground) {
    App::Pause(true);
    const auto frame = App::FrameNumber();
    App::Step(0.1f);
    EXPECT_EQ(App::FrameNumber(), frame);
}

TEST_F(AppTest, APauseIsReportedImmediatelyAndItsEndInTheNextFrame) {
    ear.On(App::Paused, [&](bool on) { log += on ? "pause " : "back "; });
    App::Pause(true);
    EXPECT_EQ(log, "pause ") << "the listeners of `Paused` weren't called immediately when the app went to the background";
    App::Pause(false);
    EXPECT_EQ(log, "pause ");
    App::Step(0.1f);
    EXPECT_EQ(log, "pause back ");
    log.clear();
    // The first pause is reported at once. Its end is still waiting when the second pause begins,
    // so that one adds nothing, and the next frame reports one return.
    for (const bool on : {true, false, true, false}) App::Pause(on);
    App::Step(0.1f);
    EXPECT_EQ(log, "pause back ") << "two short pauses between two frames weren't reported as one";
}

void touchAt(float x, TouchPhase phase, int finger = 0) { Input::TouchAt({x, 0}, phase, finger); }

/// Runs frames, and returns the touches of each frame, such as "B5M3 ": one began at x = 5, and one has moved to x = 3.
std::string touchesOfNextFrames(int frames) {
    std::string seen;
    for (; frames > 0; --frames) {
        App::Step(0.1f);
        // The phase serves as an index into "BME", so the letters must stay in the order of the
        // enumeration. A frame without touches adds just a space.
        for (const auto& touch : Input::Touches()) seen += "BME"[static_cast<int>(touch.Phase)] + std::to_string(static_cast<int>(touch.Position.X));
        seen += " ";
    }
    return seen;
}

TEST_F(AppTest, ATapShorterThanAFrameEndsInTheNextFrame) {
    touchAt(5, TouchPhase::Began);
    touchAt(5, TouchPhase::Ended);
    // Both events arrive before the first frame, but a touch has one phase in each frame, so its
    // end is held back until the second. The third frame is empty.
    EXPECT_EQ(touchesOfNextFrames(3), "B5 E5  ");
}

TEST_F(AppTest, TouchEventsOfEachFingerKeepTheirOrder) {
    touchAt(1, TouchPhase::Began);
    App::Step(0.1f);
    touchAt(2, TouchPhase::Moved);
    touchAt(3, TouchPhase::Moved);
    touchAt(3, TouchPhase::Ended);
    touchAt(7, TouchPhase::Began);
    touchAt(8, TouchPhase::Moved); // this event must arrive after the delayed events
    touchAt(50, TouchPhase::Began, 1);
    // Frame 1 combines both moves into M3. E3 follows in frame 2, and B7 has to wait for frame 3,
    // because the same finger can't end and begin in one frame. M8 comes last and repeats while
    // the finger stays down. Finger 1 isn't delayed by any of this.
    EXPECT_EQ(touchesOfNextFrames(5), "M3B50 E3M50 M50B7 M50M8 M50M8 ");
}

TEST_F(AppTest, AKeyIsPressedDuringExactlyOneFrame) {
    Input::Press(Key::Back);
    // The key counts as pressed from the next frame on, not from the call, so all code in that
    // frame sees the same state.
    EXPECT_FALSE(Input::Pressed(Key::Back));
    App::Step(0.1f);
    EXPECT_TRUE(Input::Pressed(Key::Back));
    App::Step(0.1f);
    EXPECT_FALSE(Input::Pressed(Key::Back));
}

TEST_F(AppTest, OfTheTapsOfAFingerDuringAFreezeOnlyTheFirstIsPlayedBack) {
    touchAt(1, TouchPhase::Began);
    App::Step(0.1f);
    touchAt(1, TouchPhase::Ended);
    for (const float x : {2.f, 3.f, 4.f}) {
        touchAt(x, TouchPhase::Began);
        touchAt(x, TouchPhase::Ended);
    }
    touchAt(5, TouchPhase::Began, 1);
    touchAt(6, TouchPhase::Began); // still down when the freeze ends
    // Frame 1 ends the old touch, and frames 2 and 3 play back the tap at 2. The taps at 3 and 4
    // and the touch at 6 are dropped, so frame 4 contains just finger 1.
    EXPECT_EQ(touchesOfNextFrames(4), "E1B5 M5B2 M5E2 M5 ");
    touchAt(7, TouchPhase::Moved); // the rest of the ignored touch
    touchAt(7, TouchPhase::Ended);
    touchAt(8, TouchPhase::Began);
    // The move and the end at 7 belong to the dropped touch at 6 and must not appear without a
    // beginning. The touch at 8 is new and arrives without delay.
    EXPECT_EQ(touchesOfNextFrames(2), "M5B8 M5M8 ");
}

}
