#pragma once
#include "engine/core/files.h"
#include "engine/core/task.h"

namespace Engine {

enum class HttpOutcome { Ok, NoConnection, BadStatus, BadReply };

struct HttpRequest {
    std::string Method = "GET";
    std::string Url;
    std::vector<std::pair<std::string, std::string>> Headers;
    Bytes Body;
    float TimeoutSeconds = 30;
    std::size_t MaxReplyBytes = 16 << 20;
};

struct HttpReply {
    HttpOutcome Outcome = HttpOutcome::NoConnection;
    int Status = 0;
    Bytes Body; // also filled if the status is an error
    /// Delay before a reply from a `Handler` arrives, in seconds of frame time. If the delay is longer than the request's timeout, the request fails.
    float Seconds = 0;
    std::string Text() const { return ToString(Body); }
};

/// Requests over the network, or to handlers inside the process. Never retries. Without a network, all requests fail, even those to handlers. Only
/// http and https addresses are requested, because some come from other players and remote tables. A redirect to another host or port is followed
/// without the request's headers. A redirect from https to http is refused, because it could lead to a device in the player's home.
namespace Http {
Task<HttpReply> Get(const std::string& url);
Task<HttpReply> Send(HttpRequest request);

/// True if `url` is `base` or an address below it. "http://host" includes neither "http://host.elsewhere" nor another port.
bool IsBelow(const std::string& url, const std::string& base);

/// Handles requests to `base` and to all addresses below it inside the process. The reply arrives in a later frame.
using Handler = std::function<HttpReply(const HttpRequest&)>;
void Answer(const std::string& base, Handler handler);
void StopAnswering(const std::string& base);

/// A client, such as `HttpClient`, sends the requests to all other addresses. Without a client, these requests fail.
using Client = std::function<void(HttpRequest, Task<HttpReply>)>;
void Use(Client client);
}

}
