/*
 * Tests the objects that report an end: timers that elapse as frames add up, barriers that end
 * when their blockers have ended, and futures that deliver one value. A listener object subscribes
 * to their events, and the tests then step frames, delete objects or set values. Most checks
 * concern order: which event comes first, and what a listener gets that subscribes too late.
 */
#include "tests/tech/flow/flow_fixture.h"

using namespace Tech;

namespace {

struct TimerTest : FlowTest {
    struct Ear : Transient {
        using Listener::On;
    };
    Ref<Ear> ear = New<Ear>();
};

TEST_F(TimerTest, ATimerElapsesInTheFrameThatReachesItsDuration) {
    // Four frames of 0.25 s reach 1 s exactly and leave 0. With 0.3 s, three frames give 0.9 and
    // the fourth gives 1.2, so -0.2 remains: the remaining time isn't cut off at zero.
    for (const auto& [frame, rest] : {std::pair{0.25f, 0.0f}, std::pair{0.3f, -0.2f}}) {
        const auto timer = Timer::CreateTimerForDurationInSeconds(1);
        std::vector<float> remaining;
        ear->On(timer->Elapsed, [&](Timer& t) { remaining.push_back(t.RemainingTimeInSeconds()); });
        step(frame, 3);
        EXPECT_TRUE(remaining.empty());
        // The first of these two frames ends the timer; the second shows that it doesn't report
        // twice.
        step(frame, 2);
        ASSERT_EQ(remaining.size(), 1u);
        EXPECT_NEAR(remaining[0], rest, 1e-4f);
        EXPECT_TRUE(timer->IsDeleted());
    }
}

TEST_F(TimerTest, ATimerOfZeroSecondsEndsImmediatelyAndANegativeDurationThrows) {
    EXPECT_TRUE(ear->NewTimerInSeconds(0)->IsDeleted());
    EXPECT_THROW(ear->NewTimerInMilliSeconds(-1), std::invalid_argument);
    // NaN compares as false with every number, so a plain check for less than zero would let it
    // through.
    EXPECT_THROW(ear->NewTimerInSeconds(std::nanf("")), std::invalid_argument);
}

TEST_F(TimerTest, ATimerDeletedInItsLastFrameDoesntElapse) {
    // answer is created first and so has its turn first; its listener deletes timeOut in the very
    // frame in which timeOut would elapse.
    const auto answer = ear->NewTimerInSeconds(1), timeOut = ear->NewTimerInSeconds(1);
    ear->On(answer->Elapsed, [timeOut] { timeOut->Delete(); });
    const auto ended = ear->NewTimerInSeconds(1); // deleted by its own listener
    // Tick is raised before Elapsed, so a listener can still delete the timer when its progress
    // has reached 1.
    ear->On(ended->Tick, [ended] {
        if (ended->NormalisedProgress() >= 1) ended->Delete();
    });
    for (const auto& one : {timeOut, ended}) ear->On(one->Elapsed, [] { ADD_FAILURE() << "a deleted timer has reported that it elapsed"; });
    step(0.6f, 2);
    EXPECT_TRUE(timeOut->IsDeleted() && ended->IsDeleted());
}

TEST_F(TimerTest, ABarrierWaitsForAllItsBlockers) {
    const auto a = New<Future<bool>>(), b = New<Future<bool>>();
    const auto barrier = ear->NewBarrier("Barrier", {a, b});
    EXPECT_THROW(barrier->AddBlocker(a), WendrockException);
    // The value false ends the blocker just as true does; the barrier waits for the end of a
    // future, not for its result.
    a->SetValue(false);
    EXPECT_FALSE(barrier->IsDeleted());
    b->SetValue(true);
    EXPECT_TRUE(barrier->IsDeleted());

    EXPECT_TRUE(ear->NewBarrier("Barrier", {a, b})->IsDeleted()) << "a barrier didn't end immediately, although all its blockers had ended";
    // A barrier created without blockers doesn't end at once, and adding a blocker that has
    // already ended doesn't end it either.
    const auto empty = ear->NewBarrier();
    empty->AddBlocker(a);
    EXPECT_FALSE(empty->IsDeleted());
}

TEST_F(TimerTest, AFutureAcceptsOneValueAndReportsItToLateListenersToo) {
    const auto future = New<Future<std::string>>("Future: LoadAsync");
    std::string log;
    ear->On(future->Deleted, [&] { log += "deleted "; });
    ear->On(future->Arrived, [&](std::string& value) { log += value + " "; });
    // Arrived is raised before Deleted, although the listener for Deleted was added first.
    future->SetValue("first");
    ear->On(future->Arrived, [&](std::string& value) { log += "late " + value; });
    EXPECT_EQ(log, "first deleted late first");
    try {
        future->SetValue("second");
        FAIL();
    } catch (const std::logic_error& error) {
        // The message puts its own prefix before the name, and this name starts with the same
        // word, hence the repetition.
        EXPECT_STREQ(error.what(), "Value has already been set for Future: Future: LoadAsync");
    }
    EXPECT_EQ(future->Value, "first");

    // A future deleted without a value has nothing to deliver, so a late listener must not be
    // called.
    const auto abandoned = New<Future<int>>();
    abandoned->Delete();
    ear->On(abandoned->Arrived, [&] { ADD_FAILURE(); });
}

}
