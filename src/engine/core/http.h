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
    Bytes Body; // kept also with a bad status
    /// How long an answer from inside the process takes; beyond the request's time-out there is none.
    float Seconds = 0;
    std::string Text() const { return ToString(Body); }
};

/// Never retries; without a network nothing answers. Only http and https, also after a redirect, which drops our headers on another host and never
/// leads from https to http, such as to a device in the player's home: addresses come from other players and remote tables.
namespace Http {
Task<HttpReply> Get(const std::string& url);
Task<HttpReply> Send(HttpRequest request);

/// Serves every address that begins with `base` inside the process; the reply arrives in a later frame.
using Handler = std::function<HttpReply(const HttpRequest&)>;
void Answer(const std::string& base, Handler handler);
void StopAnswering(const std::string& base);

/// The client behind all other addresses; the room that has one fills it in at start.
using Client = std::function<void(HttpRequest, Task<HttpReply>)>;
void Use(Client client);
}

}
