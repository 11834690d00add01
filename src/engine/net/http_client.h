#pragma once
#include "engine/core/http.h"

namespace Engine {

/// Sends what `Http` is asked for over the network, as long as it lives. Looks after its requests once a frame and never blocks.
class HttpClient {
public:
    HttpClient();
    /// Requests under way end as if the connection had gone.
    ~HttpClient();
    HttpClient(const HttpClient&) = delete;

private:
    struct State;
    std::shared_ptr<State> _state;
    Ref<void> _hold;
};

}
