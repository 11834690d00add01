#pragma once
#include "engine/core/http.h"
#include "logic/data/remote/remote_data_response.h"
#include "tech/flow/flow.h"

namespace Logic {

/// A request to the web service, and the future of its reply. After a connection or HTTP error, the request is sent a second time. Each instance can
/// be used only once.
class RemoteDataWebRequest : public Tech::Future<RemoteDataResponse> {
public:
    using Headers = std::vector<std::pair<std::string, std::string>>;

    /// False: `JsonData` gets the whole reply, not only its "Data" object.
    const bool ParseJsonForData;
    const int TimeOutInSeconds;
    /// Maximum size of the reply. The download of a larger reply is cancelled and counts as a failed attempt.
    std::size_t MostReplyBytes = 16 << 20;

    explicit RemoteDataWebRequest(bool parseJsonForData);
    void MakeRequestAsync(std::string url, std::string jsonPayload, Headers headers);

private:
    Tech::Routine send(std::string url, std::string body, Headers headers);
    /// Returns false if the request should be sent again.
    bool finish(const std::string& url, const Engine::HttpReply& reply);

    bool _hasMadeRequest = false;
    int _requestAttemptCounter = 0;
};

}
