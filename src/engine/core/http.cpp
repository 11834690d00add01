#include "engine/core/http.h"
#include "engine/core/app.h"
#include "engine/core/device.h"

namespace Engine::Http {

namespace {
struct Answering {
    std::string Base;
    Handler Answer;
};
std::vector<Answering> answering;

/// Finishes the task after `reply.Seconds` of frame time. If that is longer than `timeout`, the request fails.
void finishLater(const Task<HttpReply>& task, HttpReply reply, float timeout) {
    if (reply.Seconds > timeout) reply = {HttpOutcome::NoConnection, 0, {}, timeout};
    if (reply.Seconds <= 0) return task.Finish(std::move(reply));
    App::Post([task, timeout, reply = std::move(reply)]() mutable {
        reply.Seconds -= App::FrameSeconds();
        finishLater(task, std::move(reply), timeout);
    });
}

Handler handlerOf(const std::string& url) {
    const auto place = std::ranges::find_if(answering, [&](const auto& one) { return IsBelow(url, one.Base); });
    return place == answering.end() ? nullptr : place->Answer;
}

Client client;
}

bool IsBelow(const std::string& url, const std::string& base) {
    if (!url.starts_with(base)) return false;
    return url.size() == base.size() || base.ends_with('/') || std::string_view("/?#").find(url[base.size()]) != std::string_view::npos;
}

Task<HttpReply> Get(const std::string& url) {
    HttpRequest request;
    request.Url = url;
    return Send(std::move(request));
}

Task<HttpReply> Send(HttpRequest request) {
    Task<HttpReply> task("Http");
    if (Network::Reach() == Reach::None) {
        App::Post([task] { task.Finish({}); });
        return task;
    }
    if (handlerOf(request.Url)) {
        App::Post([task, request = std::move(request)] {
            const auto answer = handlerOf(request.Url);
            if (!answer) return task.Finish({}); // `StopAnswering` was called in the meantime
            HttpReply reply;
            if (!App::Guard([&] { reply = answer(request); })) reply = {HttpOutcome::BadStatus, 500, {}};
            if (reply.Outcome == HttpOutcome::Ok && reply.Status >= 400) reply.Outcome = HttpOutcome::BadStatus;
            if (reply.Body.size() > request.MaxReplyBytes) reply = {HttpOutcome::BadReply, reply.Status, {}, reply.Seconds};
            finishLater(task, std::move(reply), request.TimeoutSeconds);
        });
    } else if (client && (request.Url.starts_with("http://") || request.Url.starts_with("https://"))) {
        client(std::move(request), task);
    } else {
        App::Post([task] { task.Finish({}); });
    }
    return task;
}

void Answer(const std::string& base, Handler handler) {
    StopAnswering(base);
    answering.push_back({base, std::move(handler)});
}

void StopAnswering(const std::string& base) {
    std::erase_if(answering, [&](const auto& one) { return one.Base == base; });
}

void Use(Client other) { client = std::move(other); }

}
