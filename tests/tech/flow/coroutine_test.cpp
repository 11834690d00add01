/*
 * Checks in which frame a coroutine continues, and what happens when it, its owner or something it
 * waits for ends early. A test starts coroutines on a `Walker`, advances time with `step`, and
 * compares the letters they have added to `Log`. The first step of a coroutine normally runs at
 * once, and each later one inside `step`, which also passes on the exceptions that coroutines
 * throw.
 */
#include "tests/tech/flow/flow_fixture.h"

using namespace Tech;

namespace {

// What `Walker::Await` waits for. The order matters: values from `Object` on start a separate
// coroutine first.
enum class Awaited { Routine, RoutineThatFailsAtOnce, Object, EndedObject, CaughtObject, EndOfObject, BarrierOfObject };

struct Walker : Service {
    using Listener::On;
    std::string Log;
    Ref<Future<int>> Answer;

    Routine Wait(int milliseconds) {
        Log += "a";
        co_await Milliseconds(milliseconds);
        Log += "b";
    }
    Routine WaitForAnswer() {
        // The local reference keeps the future that was current at the start, even if a test
        // replaces `Answer` during the wait.
        const auto answer = Answer;
        co_await answer;
        // A deleted future also ends the wait, but has no value to read.
        Log += answer->HasValueBeenSet ? std::to_string(answer->Value) : "none";
    }
    Routine Nested() {
        co_await Wait(0);
        Log += "c";
        co_await NextFrame();
        Log += "d";
    }
    Routine Fail() {
        co_await NextFrame();
        throw WendrockException("inside");
    }
    Routine FailAtOnce() {
        throw WendrockException("at once");
        co_return; // makes this function a coroutine
    }
    // Waits in the given way for a coroutine that fails. The log then holds the message if the
    // exception arrived here, and `!` if this coroutine reached its end. Only `CaughtObject` gives
    // both.
    Routine Await(Awaited what) {
        try {
            if (what == Awaited::Routine) co_await Fail();
            if (what == Awaited::RoutineThatFailsAtOnce) co_await FailAtOnce();
            if (what >= Awaited::Object) {
                const auto other = NewCoroutine(Fail());
                // Gives `other` time to fail first, so that the wait below meets a coroutine that
                // has already ended.
                if (what == Awaited::EndedObject) co_await Milliseconds(100);
                if (what == Awaited::EndOfObject) {
                    co_await EndOf(other);
                } else if (what == Awaited::BarrierOfObject) {
                    const auto barrier = NewBarrier("All", {other});
                    co_await barrier;
                } else {
                    co_await other;
                }
            }
        } catch (const WendrockException& error) {
            Log += error.what();
            // Throwing again makes this coroutine break off too, which passes the failure on to
            // whoever waits for it.
            if (what != Awaited::CaughtObject) throw;
        }
        Log += "!";
    }
};

struct CoroutineTest : FlowTest {
    Ref<Walker> walker = New<Walker>();
};

// A frame lasts 31.25 ms. Three frames make 93.75 ms, too little for the wait, and four make 125
// ms.
TEST_F(CoroutineTest, AWaitOf100MsAt32FramesPerSecondEndsInTheFifthFrame) {
    walker->NewCoroutine(walker->Wait(100));
    EXPECT_EQ(walker->Log, "a") << "the first step of a coroutine didn't run immediately";
    step(0.03125f, 4); // 125 ms: the wait's timer elapses in the fourth frame, and the coroutine continues in the next one
    EXPECT_EQ(walker->Log, "a");
    step();
    EXPECT_EQ(walker->Log, "ab");
}

TEST_F(CoroutineTest, DeletingTheOwnerDeletesItsCoroutineWithAllWaits) {
    const auto before = Transient::Count();
    const auto owner = New<Service>();
    owner->NewCoroutine([w = walker]() -> Routine { // now there are four new objects: the owner, two coroutines and a timer
        co_await w->Wait(50);
        w->Log += "never";
    });
    EXPECT_EQ(Transient::Count(), before + 4);
    owner->Delete();
    EXPECT_EQ(Transient::Count(), before);
    // Three seconds are far more than the wait of 50 ms, so a timer or coroutine that had survived
    // would have added to the log.
    step(1, 3);
    EXPECT_EQ(walker->Log, "a");
}

TEST_F(CoroutineTest, ACoroutineContinuesInTheFrameAfterANestedCoroutineHasEnded) {
    const auto coroutine = walker->NewCoroutine(walker->Nested());
    std::vector<std::string> seen{walker->Log};
    // The limit of nine entries ends the loop if the coroutine never does.
    while (!coroutine->IsDeleted() && seen.size() < 9) {
        step();
        seen.push_back(walker->Log);
    }
    // A wait of 0 ms lasts until the next frame. The outer coroutine continues in the frame after the inner one has ended.
    EXPECT_EQ(seen, (std::vector<std::string>{"a", "ab", "abc", "abcd"}));
}

TEST_F(CoroutineTest, AWaitForAFutureEndsWhenTheFutureIsSetOrDeleted) {
    for (const bool set : {true, false}) {
        walker->Log.clear();
        walker->Answer = walker->NewFuture<int>();
        walker->NewCoroutine(walker->WaitForAnswer());
        step();
        EXPECT_EQ(walker->Log, "");
        set ? walker->Answer->SetValue(7) : walker->Answer->Delete();
        step();
        EXPECT_EQ(walker->Log, set ? "7" : "none");
    }
}

TEST_F(CoroutineTest, ACoroutineContinuesWhenItsFutureIsSetEvenIfAListenerThrows) {
    walker->Answer = New<Future<int>>();
    const auto other = New<Walker>();
    // This handler is registered before the coroutine starts to wait. If its exception kept later
    // listeners from being called, the coroutine would wait forever.
    other->On(walker->Answer->Arrived, [] { throw WendrockException("in a handler"); });
    walker->NewCoroutine(walker->WaitForAnswer());
    EXPECT_THROW(walker->Answer->SetValue(5), WendrockException);
    step();
    EXPECT_EQ(walker->Log, "5");
}

TEST_F(CoroutineTest, ACoroutineThatThrowsIsDeletedInTheNextFrame) {
    const auto failing = walker->NewCoroutine(walker->Fail());
    // The exception leaves `step` in the frame in which it is thrown, while the coroutine object
    // exists for one more frame.
    EXPECT_THROW(step(), WendrockException);
    EXPECT_FALSE(failing->IsDeleted());
    step();
    EXPECT_TRUE(failing->IsDeleted());
}

TEST_F(CoroutineTest, ACoroutineCanDeleteItsOwner) {
    const auto owner = New<Service>();
    const Link<Service> link(owner);
    const auto coroutine = owner->NewCoroutine([link]() -> Routine {
        const std::string local(100, 'x'); // must exist until this step of the coroutine ends
        co_await NextFrame();
        // Deletes the owner and with it the coroutine that is running right now. The current step
        // still goes on to the next `co_await`, so its locals must stay valid until then.
        link->Delete();
        EXPECT_EQ(local.size(), 100u);
        co_await Seconds(1);
        ADD_FAILURE() << "the coroutine continued after its deletion";
    });
    step(1, 4);
    EXPECT_TRUE(coroutine->IsDeleted());
}

TEST_F(CoroutineTest, ACoroutineKeepsItsLambdaAlive) {
    std::string log;
    const std::string text(100, 'x'); // too long for the small buffer of a string, so the lambda's copy is on the heap
    walker->NewCoroutine([text, &log]() -> Routine {
        co_await NextFrame();
        log = text;
    });
    step();
    EXPECT_EQ(log, text);
}

/// Only a lambda that was passed to a coroutine stays alive until the coroutine ends.
TEST_F(CoroutineTest, CallingACoroutinesLambdaDirectlyThrows) {
    const auto direct = []() -> Routine { co_return; };
    EXPECT_THROW(direct(), std::logic_error);
}

TEST_F(CoroutineTest, AnExceptionAlsoEndsAwaitingCoroutinesUnlessTheyUseEndOfOrABarrier) {
    // `Log` is what `Await` must have written, and `Errors` is what must have come out of `step`,
    // with a semicolon after each exception.
    struct Case {
        Awaited What;
        const char *Log, *Errors;
    };
    for (const auto& [what, log, errors] : {Case{Awaited::Routine, "inside", "inside;"}, Case{Awaited::RoutineThatFailsAtOnce, "at once", "at once;"},
                                            Case{Awaited::Object, "inside", "inside;"}, Case{Awaited::EndedObject, "inside", "inside;"},
                                            Case{Awaited::CaughtObject, "inside!", "inside;"}, Case{Awaited::EndOfObject, "!", "inside;"},
                                            Case{Awaited::BarrierOfObject, "!", "inside;"}}) {
        SCOPED_TRACE(static_cast<int>(what));
        walker->Log.clear();
        // Adds one more level: `Fail` can end `Await`, which can end this outer coroutine.
        const auto outer = walker->NewCoroutine([what = what, w = walker]() -> Routine { co_await w->NewCoroutine(w->Await(what)); });
        std::string thrown; // contains each exception once, even if it ends several coroutines
        // The exception is caught within each frame, so the remaining frames still run and would
        // reveal a second report of the same one.
        for (int frame = 0; frame < 8; ++frame) try {
                step();
            } catch (const WendrockException& error) {
                thrown += error.what() + std::string(";");
            }
        EXPECT_EQ(walker->Log, log);
        // Even an exception that `Await` has caught, or never saw because of `EndOf` or a barrier,
        // is reported once by `step`, since the separate coroutine has failed.
        EXPECT_EQ(thrown, errors);
        EXPECT_TRUE(outer->IsDeleted());
        EXPECT_EQ(outer->HasBrokenOff(), walker->Log.back() != '!');
    }
}

TEST_F(CoroutineTest, DeletedIsRaisedBeforeBrokenOffAndLateListenersAreCalledImmediately) {
    // Registers for `BrokenOff` first. If the log nevertheless begins with `deleted;`, that order
    // comes from the events and not from the registration.
    const auto logEndOf = [this](const Ref<Coroutine>& routine) {
        walker->On(routine->BrokenOff, [w = walker] { w->Log += "broken off;"; });
        walker->On(routine->Deleted, [w = walker] { w->Log += "deleted;"; });
    };
    // With `false`, the first step waits for the next frame. The exception therefore comes out of
    // `step`, and the listeners can be registered before it.
    const auto failing = walker->NewCoroutine(walker->FailAtOnce(), false);
    logEndOf(failing);
    EXPECT_THROW(step(), WendrockException);
    step();
    logEndOf(failing);
    // The first two entries are the events themselves. The last two come from the late
    // registration, where each listener is called at once, so `broken off;` is first there.
    EXPECT_EQ(walker->Log, "deleted;broken off;broken off;deleted;");

    for (const bool isDeleted : {false, true}) {
        walker->Log.clear();
        const auto ending = walker->NewCoroutine(walker->Wait(10));
        logEndOf(ending);
        if (isDeleted) ending->Delete();
        step(0.1f, 2);
        logEndOf(ending);
        // Neither a normal end nor a deletion counts as breaking off. The `b` is missing after a
        // deletion because the wait never ended.
        EXPECT_EQ(walker->Log, isDeleted ? "adeleted;deleted;" : "abdeleted;deleted;");
    }
}

TEST_F(CoroutineTest, ACoroutineThatThrowsAfterDeletingItselfDoesntRaiseBrokenOff) {
    Ref<Coroutine> routine;
    // Captured by reference, because `routine` is still empty when the lambda is created. It is
    // set by the time the coroutine continues after its first wait.
    routine = walker->NewCoroutine([&routine]() -> Routine {
        co_await NextFrame();
        routine->Delete();
        throw WendrockException("after that");
    });
    walker->On(routine->BrokenOff, [w = walker] { w->Log += "broken off"; });
    EXPECT_THROW(step(), WendrockException);
    step();
    EXPECT_EQ(walker->Log, "");
}

TEST_F(CoroutineTest, DestructorsOfADeletedCoroutinesLocalsCanUseItsCaptures) {
    std::string log;
    // Reads a captured string while it is being destroyed. This works only if the coroutine's
    // locals are destroyed before the lambda that holds the captures.
    struct Farewell {
        ~Farewell() { Log = Text; }
        std::string& Log;
        const std::string& Text;
    };
    const std::string captured(100, 'x');
    const auto coroutine = walker->NewCoroutine([&log, captured]() -> Routine {
        const Farewell farewell{log, captured};
        co_await Seconds(1);
    });
    coroutine->Delete();
    step();
    EXPECT_EQ(log, captured);
}

TEST_F(CoroutineTest, ACoroutineContinuesWhileItsOwnerIsPaused) {
    walker->NewCoroutine(walker->Wait(10));
    walker->Pause();
    step(0.1f, 2);
    EXPECT_EQ(walker->Log, "ab");
}

/// A coroutine that shows a pop-up pauses its own screen, and then waits for the player's answer.
TEST_F(CoroutineTest, PausingAndResumingTheOwnerDoesntEndACoroutinesWaitEarly) {
    walker->Answer = New<Future<int>>();
    walker->NewCoroutine([w = walker]() -> Routine {
        const auto answer = w->Answer;
        co_await NextFrame();
        w->Pause();
        co_await answer;
        w->Log += std::to_string(answer->Value);
        w->Pause();
        co_await Seconds(1);
        w->Log += "!";
    });
    step();
    // The coroutine has paused its owner and now waits for the answer. Resuming the owner must not
    // be mistaken for that answer, even after three more frames.
    walker->Resume();
    step(1, 3);
    EXPECT_EQ(walker->Log, "") << "the coroutine stopped waiting for the answer when its owner was paused and resumed";
    walker->Answer->SetValue(7);
    step();
    walker->Resume();
    // These two frames make 0.8 s, less than the second that the coroutine waits. The timer
    // elapses in the third frame, at 1.2 s, and the coroutine continues in the fourth.
    step(0.4f, 2);
    EXPECT_EQ(walker->Log, "7");
    step(0.4f, 2);
    EXPECT_EQ(walker->Log, "7!");
}

TEST_F(CoroutineTest, ACoroutineCanWaitForATask) {
    const Engine::Task<int> task;
    // The lambda has its own copy of the task. Finishing the original below must reach it, so
    // copies of a task share their state.
    walker->NewCoroutine([task, w = walker]() -> Routine {
        co_await task;
        w->Log = std::to_string(task.Result());
    });
    step(1, 2);
    EXPECT_EQ(walker->Log, "");
    task.Finish(3);
    step();
    EXPECT_EQ(walker->Log, "3");
}

}
