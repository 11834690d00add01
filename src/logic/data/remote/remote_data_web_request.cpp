/*
 * Sends a JSON body by POST and completes itself, as a future, with the parsed reply or a
 * description of the error. `MakeRequestAsync` starts the coroutine `send`, which loops until
 * `finish` has set a value. `finish` alone decides whether to repeat, using the attempt counter. A
 * reply that arrives intact ends the loop even if its content is a refusal or invalid JSON.
 */
#include "logic/data/remote/remote_data_web_request.h"
#include "engine/core/console.h"
#include "engine/core/settings.h"
#include "logic/data/remote/remote_data_web_request_helper.h"
#include "logic/meta/meta_data.h"
#include "tech/general/log.h"

namespace Logic {

using Engine::LogKind;
using Engine::Console::Write;

/// Returns the timeout from the table of constants; 10 s if the table hasn't been loaded, for example when a failed start is reported.
static int timeOutInSeconds() {
    const auto constants = MetaData::Instance ? MetaData::Instance->ParsedConstantData : nullptr;
    // Ignores a timeout of 0 in the remote configuration, because every request would fail.
    return constants && constants->WebRequestTimeout > 0 ? constants->WebRequestTimeout : 10;
}

// The timeout is fixed at construction, so constants that are loaded later affect only new
// requests.
RemoteDataWebRequest::RemoteDataWebRequest(bool parseJsonForData) : ParseJsonForData(parseJsonForData), TimeOutInSeconds(timeOutInSeconds()) {}

void RemoteDataWebRequest::MakeRequestAsync(std::string url, std::string jsonPayload, Headers headers) {
    // The flag is set before anything is sent and is never reset, because the attempt counter and
    // the future's value belong to a single request.
    if (std::exchange(_hasMadeRequest, true))
        throw std::logic_error("You are attempting to reuse this request. Please make a new request.");
    // For a url that ends in "/api/tarvel/data/get", the name ends in "/data/get".
    Name = "Future: MakeRequestAsync -" + url.substr(url.find("/api/tarvel") + std::string_view("/api/tarvel").size());
    Write(LogKind::Info, "RemoteDataWebRequest.makeRequestAsync => Make request to url: " + url);
    headers.emplace_back("Content-Type", "application/json");
    EndWith(*NewCoroutine(send(std::move(url), std::move(jsonPayload), std::move(headers))));
}

Tech::Routine RemoteDataWebRequest::send(std::string url, std::string body, Headers headers) {
    for (bool isDone = false; !isDone;) {
        // `Send` takes the request by move, so each attempt builds a new one. The url, headers and
        // body are copied, not moved, because the second attempt needs them again.
        Engine::HttpRequest request;
        request.Method = "POST";
        request.Url = url;
        request.Headers = headers;
        request.Body = Engine::ToBytes(body);
        request.TimeoutSeconds = static_cast<float>(TimeOutInSeconds);
        request.MaxReplyBytes = MostReplyBytes;
        const auto exchange = Engine::Http::Send(std::move(request));
        co_await exchange;
        Write(LogKind::Info, "RemoteDataWebRequest.makeRequestAsync => Status Code: " + std::to_string(exchange.Result().Status));
        isDone = finish(url, exchange.Result());
    }
}

static std::string errorOf(Engine::HttpOutcome outcome) {
    switch (outcome) {
    case Engine::HttpOutcome::Ok: return "";
    case Engine::HttpOutcome::NoConnection: return "ConnectionError";
    case Engine::HttpOutcome::BadStatus: return "ProtocolError";
    case Engine::HttpOutcome::BadReply: return "DataProcessingError";
    }
    return "";
}

bool RemoteDataWebRequest::finish(const std::string& url, const Engine::HttpReply& reply) {
    if (reply.Outcome == Engine::HttpOutcome::Ok) {
        // Without parsing, the response is a `Success` whatever the "Result" in the text says.
        SetValue(ParseJsonForData ? RemoteDataResponseParser::GetRemoteDataResponseFromJsonResponse(reply.Text(), _requestAttemptCounter)
                                  : RemoteDataResponse{RemoteDataResult::Success, reply.Text(), true, "", _requestAttemptCounter});
        return true;
    }
    const auto kind = errorOf(reply.Outcome);
    Tech::Log::Error("RemoteDataWebRequest.makeRequestAsync => Failed! With response " + kind + " and code " + kind);
    // The counter goes from 0 to 1 at the first failure, which asks for a repeat, and from 1 to 2
    // at the second, which ends the request. A success therefore reports 0 or 1 failed attempts,
    // and a final failure reports 2.
    const bool isFirst = _requestAttemptCounter++ == 0;
    Tech::Log::Info("RemoteDataWebRequest.makeRequestAsync => " + url + (isFirst ? " => Try again!" : " => Do not try again!"));
    if (isFirst) return false;
    // `PlayerIDRequest` shortens this message at the word "Make", so a new wording changes its
    // diagnosis too.
    SetValue({RemoteDataResult::Failed, reply.Text(), false,
              "Failed to Make Web Request with status code: " + std::to_string(reply.Status) + " / and error: " + kind,
              _requestAttemptCounter});
    return true;
}

}
