/*
 * Checks how HTTP requests are routed and when their replies arrive, without a network. `Answer`
 * registers a handler for an address and `Use` replaces the client for other requests. Replies are
 * delivered through the frames of `App`, so a test must call `App::Step` before a task can be
 * done.
 */
#include "engine/core/app.h"
#include "engine/core/http.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

struct HttpTest : testing::Test {
    ~HttpTest() override {
        Http::StopAnswering("http://game");
        App::Reset();
    }
    /// Runs frames of 0.1 s until the reply arrives. Returns the number of frames.
    static int framesTo(const Task<HttpReply>& task) {
        int frames = 0;
        // The limit of 100 frames, or 10 s of game time, lets a test fail instead of hanging if a
        // reply never arrives.
        for (; !task.IsDone() && frames < 100; ++frames) App::Step(0.1f);
        return frames;
    }
};

TEST_F(HttpTest, RepliesOfAHandlerInTheSameProcessArriveInALaterFrame) {
    Http::Answer("http://game", [](const HttpRequest& request) {
        // The end of the address selects the behaviour: an exception, status 404, or a delay of
        // 0.5 s in the last field of the reply.
        if (request.Url.ends_with("bad")) throw std::runtime_error("the service broke");
        return HttpReply{HttpOutcome::Ok, request.Url.ends_with("none") ? 404 : 200, request.Body, request.Url.ends_with("slow") ? 0.5f : 0};
    });
    const auto quick = Http::Send({"POST", "http://game/x", {}, ToBytes("hello")});
    // Even an immediate answer isn't there when `Send` returns, so callers can rely on one order
    // of events for handlers and real servers.
    EXPECT_FALSE(quick.IsDone());
    EXPECT_EQ(framesTo(quick), 1);
    EXPECT_EQ(quick.Result().Text(), "hello");

    const auto none = Http::Get("http://game/none"), bad = Http::Get("http://game/bad"), slow = Http::Get("http://game/slow");
    HttpRequest hasty{"GET", "http://game/slow"};
    // Shorter than the delay of 0.5 s, so the request ends as `NoConnection` before its reply is
    // due.
    hasty.TimeoutSeconds = 0.2f;
    const auto late = Http::Send(hasty);
    // 0.5 s take five frames of 0.1 s, or one more if the sum of the floats stays just below 0.5.
    EXPECT_GE(framesTo(slow), 5);
    EXPECT_EQ(slow.Result().Outcome, HttpOutcome::Ok);
    EXPECT_EQ(none.Result().Outcome, HttpOutcome::BadStatus);
    EXPECT_EQ(bad.Result().Outcome, HttpOutcome::BadStatus);
    EXPECT_EQ(late.Result().Outcome, HttpOutcome::NoConnection);
}

TEST_F(HttpTest, AHandlerGetsTheRequestsToItsAddressAndTheClientAllOtherHttpRequests) {
    Http::Answer("http://game", [](const HttpRequest&) { return HttpReply{HttpOutcome::Ok, 200}; });
    std::vector<std::string> asked;
    Http::Use([&](HttpRequest request, Task<HttpReply> task) {
        asked.push_back(request.Url);
        // Captures the task by value, because the parameter is gone when the posted function runs.
        App::Post([task] { task.Finish({}); });
    });
    // The address must match as a whole: a longer host name or another port goes to the client, a
    // query directly after the host doesn't. The `file` address isn't HTTP and must not reach the
    // client.
    for (const char* url : {"http://game.elsewhere/", "http://game:81/", "file:///etc/hostname", "http://game?x"}) framesTo(Http::Get(url));
    Http::Use({});
    EXPECT_EQ(asked, (std::vector<std::string>{"http://game.elsewhere/", "http://game:81/"}));
}

}
