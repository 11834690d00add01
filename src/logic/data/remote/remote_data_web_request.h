#pragma once
#include "engine/core/http.h"
#include "logic/data/remote/remote_data_response.h"
#include "tech/flow/flow.h"

namespace Logic {

/// One request, and the future of its answer. Sent at most twice; used once.
class RemoteDataWebRequest : public Tech::Flow::Future<RemoteDataResponse> {
public:
    using Headers = std::vector<std::pair<std::string, std::string>>;

    /// With false the whole reply is the data.
    const bool ParseJsonForData;
    const int TimeOutInSeconds;
    /// A longer reply is cut off while it comes in, and counts as none.
    std::size_t MostReplyBytes = 16 << 20;

    explicit RemoteDataWebRequest(bool parseJsonForData);
    void MakeRequestAsync(std::string url, std::string jsonPayload, Headers headers);

private:
    Tech::Flow::Routine send(std::string url, std::string body, Headers headers);
    /// False: it is worth another try.
    bool finish(const std::string& url, const Engine::HttpReply& reply);

    bool _hasMadeRequest = false;
    int _requestAttemptCounter = 0;
};

}
